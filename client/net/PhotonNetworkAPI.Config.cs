using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The configuration tables.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>Asks for the documents that have changed since these versions.</summary>
    public void GetConfigGame(
        Dictionary<byte, int> versions,
        bool isNewVersion,
        bool isNewVersion2,
        AnswerCallback? onCallbackSuccess = null,
        ErrorCallback? onCallbackError = null,
        int retryTime = 1) => SendOperationRequest(
            new(OperationCode.GetConfigGame, new() { [ConfigKey.Versions] = versions, [ConfigKey.IsPreview] = isNewVersion, [ConfigKey.IsText] = isNewVersion2 }),
            false,
            onCallbackSuccess,
            onCallbackError,
            retryTime,

            // The tables may change twice in a moment.
            delayNextRequestTime: 0);
}
