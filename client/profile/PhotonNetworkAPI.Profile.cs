/*
 * Sends the player's changes of portrait, name, frame and badge, and reports about others, through
 * Call. The portrait, name and frame requests wrap the caller's callback in ChangeShown, which
 * writes the change into the cached record on success and then passes the answer on. Badge and
 * report requests hand the callback over unwrapped, so nothing here changes a record for them.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>How the player looks to others, and reports about them. Taking something off and putting it on again at once is no double tap.</summary>
public sealed partial class PhotonNetworkAPI
{
    public void ChangeUserAvatar(int avatarType, string value, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.ChangeUserAvatar,
        new() { [Code.AvatarType] = (byte)avatarType, [Code.Value] = value },
        ChangeShown((u, _) => (u.UserAvatar.AvatarType, u.UserAvatar.Value) = ((UserAvatarType)avatarType, value), onCallbackSuccess),
        onCallbackError, retryTime, window: DoubleTaps.NoWindow, track: [("AvatarType", ((UserAvatarType)avatarType).ToString()), ("Value", value)]);

    /// <summary>
    /// The record takes the name from the server's answer, not from the argument. Unlike the
    /// portrait and frame calls, this one leaves the double tap window at Call's default.
    /// </summary>
    public void ChangeDisplayNameVer2(
        string displayName, CurrencyType currency, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.ChangeDisplayNameVer2,
        new() { [Code.DisplayName] = displayName, [ShopKey.Currency] = (byte)currency },
        ChangeShown(static (u, answer) => u.DisplayName = answer.GetString(Code.DisplayName, "")!, onCallbackSuccess),
        onCallbackError, retryTime, track: [("DisplayName", displayName), ("CurrencyType", currency.ToString())]);

    public void ChangeAvatarFrame(int id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.ChangeAvatarFrame,
        new() { [Code.AvatarFrame] = id },
        ChangeShown((u, _) => u.AvatarFrame = id, onCallbackSuccess),
        onCallbackError, retryTime, isShowLoading: false, window: DoubleTaps.NoWindow, track: [("AvatarFrame", id)]);

    public void EquipUserBadge(int equipId, int childId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.EquipUserBadge, new() { [Code.BadgeSlot] = (byte)equipId, [Code.ChildId] = childId }, onCallbackSuccess, onCallbackError, retryTime, window: DoubleTaps.NoWindow);

    public void ReportUser(
        bool isSub, string reportId, string userId, byte reportType, string reason, string note, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) => Call(
        OperationCode.ReportUser,
        new()
        {
            [ReportKey.IsSub] = isSub,
            [ReportKey.ReportId] = reportId,
            [ReportKey.UserId] = userId,
            [ReportKey.Type] = reportType,
            [ReportKey.Reason] = reason,
            [ReportKey.Note] = note,
        },
        onCallbackSuccess, onCallbackError, isShowLoading: false);

    /// <summary>Once the server has agreed, the record that all views of the player share follows; then the caller hears of it.</summary>
    private static AnswerCallback ChangeShown(Action<UserUnit, CustomParameter> change, AnswerCallback? next) => response =>
    {
        // Evaluated when the answer arrives, so the user id and the cache entry are those of that
        // moment, not of the sending. After ChangeAvatarFrame with id 7, Result 0 sets AvatarFrame
        // to 7; another Result, or no cached record, leaves everything as it was.
        if (response.Result == 0 && Cache.userUnitCache.GetValueOrDefault(Me.UserId)?.Data is { } shown)
        {
            change(shown, response.ScriptData!);
        }

        // Outside the check, so a caller also gets answers with another Result and has to look at
        // it; on success the record is already changed by then.
        next?.Invoke(response);
    };
}
