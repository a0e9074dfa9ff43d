/*
 * Sends purchases that are paid from the player's balance. Each method packs an id or a count and,
 * except in BuyKeyByGem, the currency as a byte, and passes them to Call under its own operation
 * code with the two callbacks. Only BuyEmojiVer2 also hands over a retryTime and tracking data.
 */
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>Buying with the money of the game.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>A purchase with the game's own money is sent only once. If no answer comes, the balance tells the player whether it was paid.</summary>
    public void BuyCoinByCurrencyType(int id, CurrencyType currency, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) =>
        Call(OperationCode.BuyCoinByCurrencyType, new() { [ShopKey.Id] = id, [ShopKey.Currency] = (byte)currency }, onCallbackSuccess, onCallbackError);

    public void BuyEnergyByCurrencyType(int id, CurrencyType currency, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) =>
        Call(OperationCode.BuyEnergyByCurrencyType, new() { [ShopKey.Id] = id, [ShopKey.Currency] = (byte)currency }, onCallbackSuccess, onCallbackError);

    /// <summary>
    /// Sends a number of keys and no currency; the operation itself stands for gems.
    /// </summary>
    public void BuyKeyByGem(int count, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) =>
        Call(OperationCode.BuyKeyByGem, new() { [ShopKey.Count] = count }, onCallbackSuccess, onCallbackError);

    /// <summary>
    /// The id goes under Code.ChildId, not under ShopKey.Id as for coins and energy. The currency
    /// is the caller's choice, whatever the method's name says.
    /// </summary>
    public void BuyKeyByGemVer2(int id, CurrencyType currency, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) =>
        Call(OperationCode.BuyKeyByGemVer2, new() { [Code.ChildId] = id, [ShopKey.Currency] = (byte)currency }, onCallbackSuccess, onCallbackError);

    /// <summary>
    /// childId goes out twice, as a parameter of the request and as tracking data.
    /// </summary>
    public void BuyEmojiVer2(int childId, CurrencyType currency, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.BuyEmojiVer2,
        new() { [Code.ChildId] = childId, [ShopKey.Currency] = (byte)currency },
        onCallbackSuccess, onCallbackError, retryTime, track: [("ChildId", childId)]);
}
