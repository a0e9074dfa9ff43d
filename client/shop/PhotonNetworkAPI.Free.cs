/*
 * Sends the requests for free rewards: the daily coins, the rewards for watched videos and the
 * coin refill. Each method picks an operation code and its parameters and leaves the sending,
 * retryTime and both callbacks to Call. No request names an amount, so a change to the size of a
 * reward doesn't belong here.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What a player gets for nothing, or for a video that was watched.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// The flag goes out twice: as a bool in the request and as the text True or False in the
    /// tracking data.
    /// </summary>
    public void ReceiveDailyCoinBonus(bool x2, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveDailyCoinBonus, new() { [Code.X2] = x2 }, onCallbackSuccess, onCallbackError, retryTime, track: [("X2", x2.ToString())]);

    /// <summary>The player has watched a video; the server knows what for, how much and how often.</summary>
    public void ReceiveRewardVideoCoinBonus(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoCoinBonus, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    /// <summary>
    /// Sends the same parameters as ReceiveRewardVideoCoinBonus; only the operation code tells the
    /// server which of the two is meant.
    /// </summary>
    public void ReceiveRewardVideoCoinBonusVer2(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoCoinBonusVer2, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void ReceiveRewardVideoGemBonus(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoGemBonus, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void ReceiveRewardVideoEnergyBonus(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveRewardVideoEnergyBonus, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime, track: []);

    public void ReceiveRewardVideoBonusInHome(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        Call(OperationCode.ReceiveRewardVideoBonusInHome, new() { [Code.IsRewardVideo] = true }, onCallbackSuccess, onCallbackError, retryTime);
        // Runs once Call has returned and waits for neither callback, so it counts requests and
        // not rewards received. It stands in for the track list that the other methods here pass,
        // and its name says Chest where the operation says InHome.
        FabricTrackingManager.CustomEvent("ReceiveRewardVideoChestBonus");
    }

    /// <summary>
    /// The parameter table is empty: the operation code alone says what is wanted.
    /// </summary>
    public void RefillCoin(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.RefillCoin, [], onCallbackSuccess, onCallbackError, retryTime, track: []);
}
