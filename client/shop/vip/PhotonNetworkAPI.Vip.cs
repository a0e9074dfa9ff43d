/*
 * Sends the requests for purchases with gems, trophies and VIP coins, for loot boxes and for the
 * VIP wheel. The methods pick an operation code, pack their arguments under the matching keys and
 * leave the sending to Call. No balance is changed here: outcomes reach the caller's callbacks, or
 * a listener such as the one in VipWheelManager.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The VIP levels and their wheel, loot boxes and the trophy room.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// Only OpenLootBox passes a window; the other requests keep the default of Call.
    /// </summary>
    private const int LootBoxWindow = 500;

    public void BuyVipExpByGem(int id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.BuyVipExpByGem, new() { [ShopKey.Id] = id }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// The article goes under ShopKey.Id here, but under ShopKey.Article together with the user's
    /// id in BuyItemByVipCoin, so the two dictionaries can't be swapped.
    /// </summary>
    public void BuyItemByTrophy(string id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.BuyFrameAndAvatarByTrophy, new() { [ShopKey.Id] = id }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>Portraits, frames and table sets for VIP coins.</summary>
    public void BuyItemByVipCoin(string id, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.BuyItemVipShopByVipCoin,
        new() { [ShopKey.UserId] = Data.applicationUser.UserId, [ShopKey.Article] = id },
        onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>How many free spins are left comes with the answer.</summary>
    public void AskForVipWheel() => Call(OperationCode.VipWheelRequestInfo, Mine(), null, null, 1, isShowLoading: false);

    /// <summary>Boxes may be opened quickly one after the other.</summary>
    public void OpenLootBox(int id, int type, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.OpenLootBox,
        new() { [Code.ChildId] = id, [ShopKey.LootBoxType] = type },
        onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false, window: LootBoxWindow);

    /// <summary>
    /// The wheel's controller passes 1 or SharedRules.VipWheelTurns, and one request covers the
    /// whole amount.
    /// </summary>
    public void VipWheelSpin(int amountTimes, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.VipWheelSpin, Mine(amountTimes), onCallbackSuccess, onCallbackError, retryTime);

    public void ResetDataVipWheel(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ResetDataVipWheel, Mine(), onCallbackSuccess, onCallbackError, retryTime);
}
