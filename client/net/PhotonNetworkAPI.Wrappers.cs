using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// Operations whose answer is read by the screen that asked; by family in the files beside this one. Each is a line over
/// <see cref="Call"/>.
/// </summary>
public sealed partial class PhotonNetworkAPI
{
    public void GetTutorialData(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.RequestTutorialInfo, Mine(), onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>A chapter of the tutorial is done.</summary>
    public void SetTutorialData(string tutorialId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.UpdateTutorialInfo, new(Mine(tutorialId)) { [ClaimKey.Step] = 0 }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void DoneTutorial(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.DoneTutorial, [], onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false, track: []);

    /// <summary>Which looks of tables and cards the player owns, and which one is chosen.</summary>
    public void GetTableSet(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.GetTableSet, Mine(), onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>For the staff: what a command may do and to whom, the server decides.</summary>
    public void AdminTool(
        AdminToolCommand command, Dictionary<byte, object?> parameters, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.AdminTool, new() { [AdminKey.Command] = (byte)command, [AdminKey.Parameters] = parameters }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>What a player did in the new year's challenges.</summary>
    public void NewYearChallengesRequestInfoLog(
        AdminToolCommand command, string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.AdminTool, AdminLog(command, userId), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>What a player got for spent gems.</summary>
    public void EventSpendGemsRequestInfoLog(
        AdminToolCommand command, string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.AdminTool, AdminLog(command, userId), onCallbackSuccess, onCallbackError, retryTime);

    // Who is shown a chat, the news, the mails or the tournament gets all of it; everybody else only hears that there is something.
    public void SubscriberTournament(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberTournament, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberTournament(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberTournament, onCallbackSuccess, onCallbackError, retryTime);

    public void SubscriberWorldChat(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberWorldChat, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberWorldChat(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberWorldChat, onCallbackSuccess, onCallbackError, retryTime);

    public void SubscriberNews(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberNews, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberNews(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberNews, onCallbackSuccess, onCallbackError, retryTime);

    public void SubscriberMail(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.SubscriberMail, onCallbackSuccess, onCallbackError, retryTime);

    public void UnsubscriberMail(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Subscribe(OperationCode.UnsubscriberMail, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>For the direct way, where nobody is told of a failure that the caller does not want to hear.</summary>
    private static void NobodyHears(CustomOperationResponse? response)
    {
    }

    /// <summary>The parameters of the younger features: who asks and, for most, what for.</summary>
    private static Dictionary<byte, object?> Mine() => new() { [ClaimKey.UserId] = Me };

    private static Dictionary<byte, object?> Mine(object id) => new() { [ClaimKey.UserId] = Me, [ClaimKey.Id] = id };

    private static Dictionary<byte, object?> AdminLog(AdminToolCommand command, string userId) => new()
    {
        [ClaimKey.UserId] = userId,
        [AdminKey.Command] = (byte)command,
        [AdminKey.Parameters] = new Dictionary<byte, object?> { [AdminKey.UserId] = userId },
    };

    private void Subscribe(OperationCode code, AnswerCallback? onSuccess, ErrorCallback? onError, int retryTime) =>
        Call(code, [], onSuccess, onError, retryTime, isShowLoading: false);

    /// <summary>Asks the common way.</summary>
    /// <param name="track">What the analytics hear, also of a double tap: an event with the name of the operation. Null is nothing.</param>
    private void Call(
        OperationCode code,
        Dictionary<byte, object?> parameters,
        AnswerCallback? onSuccess,
        ErrorCallback? onError,
        int retryTime = 1,
        bool isShowLoading = true,
        int window = DoubleTaps.UsualWindow,
        (string Name, object? Value)[]? track = null)
    {
        SendOperationRequest(new(code, parameters), isShowLoading, onSuccess, onError, retryTime, window);
        if (track != null)
        {
            FabricTrackingManager.CustomEvent(code.ToString(), track);
        }
    }
}
