using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>For the staff.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// For the staff: what a command may do and to whom, the server decides. Where it refuses that, <paramref name="onCallbackError"/> gets the refusal.
    /// </summary>
    public void AdminTool(
        AdminToolCommand command,
        Dictionary<byte, object?> parameters,
        AnswerCallback? onCallbackSuccess = null,
        ErrorCallback? onCallbackError = null,
        int retryTime = 1,
        int window = DoubleTaps.UsualWindow)
    {
        var request = new CustomOperationRequest(OperationCode.AdminTool, new() { [AdminKey.Command] = (byte)command, [AdminKey.Parameters] = parameters });
        var answer = request.CustomOperationResponse;
        ErrorCallback? onError = onCallbackError == null ? null : repeated => onCallbackError(repeated ?? (answer.ReturnCode == ErrorCode.OperationNotAuthorized ? answer : null));
        SendOperationRequest(request, true, onCallbackSuccess, onError, retryTime, window);
    }

    /// <summary>What a player did in the new year's challenges.</summary>
    public void NewYearChallengesRequestInfoLog(
        AdminToolCommand command, string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.AdminTool, AdminLog(command, userId), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>What a player got for spent gems.</summary>
    public void EventSpendGemsRequestInfoLog(
        AdminToolCommand command, string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.AdminTool, AdminLog(command, userId), onCallbackSuccess, onCallbackError, retryTime);

    private static Dictionary<byte, object?> AdminLog(AdminToolCommand command, string userId) => new()
    {
        [ClaimKey.UserId] = userId,
        [AdminKey.Command] = (byte)command,
        [AdminKey.Parameters] = new Dictionary<byte, object?> { [AdminKey.UserId] = userId },
    };
}
