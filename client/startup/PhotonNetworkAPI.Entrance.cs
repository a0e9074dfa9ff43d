/*
 * Builds the requests for logging out, the tutorial data, the table set and the version check, and
 * hands each to SendOperationRequest with the caller's callbacks and retry count. The tutorial and
 * table requests read the user id from Data when they are called, so the player's record must be
 * filled first, as SessionStart does.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Coming in and going.</summary>
public sealed partial class PhotonNetworkAPI
{
    public void Logout(Action<CustomOperationResponse>? onCallbackSuccess = null, Action<CustomOperationResponse?>? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.Logout), true, onCallbackSuccess, onCallbackError, retryTime);

    public void GetTutorialData(Action<CustomOperationResponse>? onCallbackSuccess = null, Action<CustomOperationResponse?>? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.RequestTutorialInfo, new() { [ClaimKey.UserId] = Data.applicationUser.UserId }), false, onCallbackSuccess, onCallbackError, retryTime);

    public void GetTableSet(Action<CustomOperationResponse>? onCallbackSuccess = null, Action<CustomOperationResponse?>? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.GetTableSet, new() { [ClaimKey.UserId] = Data.applicationUser.UserId }), false, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// The reply is dropped, so the first callback learns only that the request succeeded; it may
    /// be null, as when a seat is retaken.
    /// </summary>
    public void CheckAppVersion(Action? callbackDontNeedUpdate, Action<CustomOperationResponse?>? onCallbackError = null, int retryTime = 1) => SendOperationRequest(
        new(OperationCode.CheckAppVersion, new() { [VersionKey.Platform] = (byte)Platform.PC, [VersionKey.AppVersion] = GameManager.instance.serverConfig.appVersion }),
        false,
        _ => callbackDontNeedUpdate?.Invoke(),
        onCallbackError,
        retryTime);
}
