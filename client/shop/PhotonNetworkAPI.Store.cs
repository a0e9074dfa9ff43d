/*
 * Sends the requests around purchases for real money. An offer that is held goes through up to
 * three steps: a Pending call before the store asks for the money, then either a Buy call with the
 * store's receipt or a RemovePending call when the payment fails. The caller has to keep this
 * order, since nothing here remembers which offer is held. The methods differ in operation code
 * and parameters and leave sending, retries and callbacks to Call; Receipt and DailyItem build the
 * parameter tables that several of them share.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Buying in the store, for real money.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>The chest id that means all items of the day together.</summary>
    private const string AllDailyItems = "0";

    /// <summary>Something paid for in the store: the server checks the receipt.</summary>
    public void InAppPurchase(string userId, int id, string receipt, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.InAppPurchase, Receipt(userId, id, receipt), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// The parameters are those of InAppPurchase, built by Receipt; the operation code is the only
    /// difference in the request.
    /// </summary>
    public void BuySpecialBundle(string userId, int id, string receipt, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.BuySpecialBundle, Receipt(userId, id, receipt), onCallbackSuccess, onCallbackError, retryTime);

    public void BuyPuzzleBundle(string userId, int id, string receipt, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.BuyPuzzleBundle, Receipt(userId, id, receipt), onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// The server holds each of these offers for the player while the store asks for the money, and releases it when the money doesn't come.
    /// </summary>
    public void PendingFirstIAPOffer(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.PendingFirstIAPOffer, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Has to be called for the same user as PendingFirstIAPOffer. Only the user id is sent, so the
    /// operation code alone names the offer to release.
    /// </summary>
    public void RemovePendingFirstIAPOffer(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.RemovePendingFirstIAPOffer, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Sends the receipt but no item id, which is why it can't use Receipt: the operation code
    /// already says what was bought.
    /// </summary>
    public void BuyFirstIAPOffer(string userId, string receipt, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.BuyFirstIAPOffer, new() { [ShopKey.UserId] = userId, [ShopKey.Receipt] = receipt }, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// From here on the calls pass isShowLoading as false, while the purchases and first-offer
    /// calls above leave it out and get the default of Call.
    /// </summary>
    public void PendingWeeklyGemPack(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.PendingWeeklyGemPack, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void RemovePendingWeeklyGemPack(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.RemovePendingWeeklyGemPack, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void BuyWeeklyGemPack(string userId, string receipt, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.BuyWeeklyGemPack, new() { [ShopKey.UserId] = userId, [ShopKey.Receipt] = receipt }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// Needs no receipt, unlike BuyWeeklyGemPack: it fetches something from a pack and pays for
    /// nothing. If there is nothing to fetch, that shows only in the server's answer, as no check
    /// is made here.
    /// </summary>
    public void ClaimWeeklyGemPack(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ClaimWeeklyGemPack, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// The four monthly calls mirror the weekly ones in parameters and options, with operation
    /// codes of their own, so a change to one set most likely belongs in the other too.
    /// </summary>
    public void PendingMonthlyGemPack(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.PendingMonthlyGemPack, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void RemovePendingMonthlyGemPack(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.RemovePendingMonthlyGemPack, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void BuyMonthlyGemPack(string userId, string receipt, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.BuyMonthlyGemPack, new() { [ShopKey.UserId] = userId, [ShopKey.Receipt] = receipt }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    public void ClaimMonthlyGemPack(string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ClaimMonthlyGemPack, new() { [ShopKey.UserId] = userId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// The id "0" picks the operation for all items of the day, and another id, such as "12", the
    /// one for a single item. DailyItem sends the id in both cases.
    /// </summary>
    public void PendingDailySpecialItem(string userId, string chestId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        chestId == AllDailyItems ? OperationCode.PendingAllDailySpecialItem : OperationCode.PendingDailySpecialItem,
        DailyItem(userId, chestId),
        onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// Chooses by the same test as PendingDailySpecialItem, and the two have to stay alike: what
    /// was held with "0" must be released by the operation for all items. Pass the same chestId
    /// that was held.
    /// </summary>
    public void RemovePendingDailySpecialItem(string userId, string chestId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        chestId == AllDailyItems ? OperationCode.RemovePendingAllDailySpecialItem : OperationCode.RemovePendingDailySpecialItem,
        DailyItem(userId, chestId),
        onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// DailyItem brings no receipt, so its table is copied into a new one and the receipt is added.
    /// With "0" the operation is BuyAllDailySpecialItem, and the request holds the user id, the
    /// chest table with "0" and the receipt.
    /// </summary>
    public void BuyDailySpecialItem(string userId, string chestId, string receipt, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        chestId == AllDailyItems ? OperationCode.BuyAllDailySpecialItem : OperationCode.BuyDailySpecialItem,
        new(DailyItem(userId, chestId)) { [ShopKey.Receipt] = receipt },
        onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// Serves InAppPurchase, BuySpecialBundle and BuyPuzzleBundle, so a key changed here changes
    /// all three requests. Each call makes a new table, and no two requests share one.
    /// </summary>
    private static Dictionary<byte, object?> Receipt(string userId, int id, string receipt) =>
        new() { [ShopKey.UserId] = userId, [ShopKey.Id] = id, [ShopKey.Receipt] = receipt };

    /// <summary>
    /// The chest id sits one level deeper than the user id: Code.DailyChest leads to a second table
    /// that holds it under PackKey.ItemId. It stays a string, so "0" is sent as text and not as a
    /// number.
    /// </summary>
    private static Dictionary<byte, object?> DailyItem(string userId, string chestId) =>
        new() { [ShopKey.UserId] = userId, [Code.DailyChest] = new Dictionary<byte, object?> { [PackKey.ItemId] = chestId } };
}
