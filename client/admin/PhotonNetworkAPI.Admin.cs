using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>For the staff.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>For the staff: what a command may do and to whom, the server decides.</summary>
    public void AdminTool(
        AdminToolCommand command,
        Dictionary<byte, object?> parameters,
        AnswerCallback? onCallbackSuccess = null,
        ErrorCallback? onCallbackError = null,
        int retryTime = 1,
        int window = DoubleTaps.UsualWindow) =>
        Call(OperationCode.AdminTool, new() { [AdminKey.Command] = (byte)command, [AdminKey.Parameters] = parameters }, onCallbackSuccess, onCallbackError, retryTime, window: window);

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
