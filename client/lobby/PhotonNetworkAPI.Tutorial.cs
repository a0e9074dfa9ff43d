/*
 * Asks for and reports tutorial progress through Call, without a loading display. Reading and
 * updating build on the entries that Mine supplies.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The chapters of the tutorial that a player has been through.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// What was read reaches the caller only through onCallbackSuccess, as nothing is returned.
    /// </summary>
    public void GetTutorialData(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.RequestTutorialInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>A chapter of the tutorial is done.</summary>
    public void SetTutorialData(string tutorialId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.UpdateTutorialInfo, new(Mine(tutorialId)) { [ClaimKey.Step] = 0 }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// Sends no parameters, so unlike SetTutorialData it names no chapter: it speaks for the
    /// tutorial as a whole.
    /// </summary>
    public void DoneTutorial(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.DoneTutorial, [], onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false, track: []);
}
