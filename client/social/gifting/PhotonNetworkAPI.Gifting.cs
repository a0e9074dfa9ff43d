/*
 * Sends the gifting requests and keeps the local list of received gifts. A full list goes through
 * TakeGifts, which replaces everything, and a single gift through TakeGift, which adds it unless
 * it is known. Both read rows with ReadGift, then announce the change and have the badge counted
 * again, in that order. The other requests only pass the answer to their callbacks.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Gifts from player to player.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>Rows of gifts have grown longer since.</summary>
    private const int ShortestGift = 12;

    /// <summary>The gifts that other players have sent.</summary>
    public void GetListGifting(int skip = 0, int limit = 100, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.GetListGifting,
        new() { [PageKey.Skip] = skip, [PageKey.Limit] = limit },
        response =>
        {
            // Comes before the caller's callback, which therefore finds the new list in place.
            TakeGifts(response);
            onCallbackSuccess?.Invoke(response);
        },
        onCallbackError, retryTime, isShowLoading: false);

    /// <summary>
    /// Changes nothing locally; what happens after sending is left to the callbacks.
    /// </summary>
    public void GivingGift(string friendUserId, int giftId, string message, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Call(
        OperationCode.GivingGift,
        new() { [GiftingKey.FriendId] = friendUserId, [GiftingKey.GiftId] = giftId, [GiftingKey.Message] = message },
        onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Does not mark the gift as received; the caller does that when the answer comes, as
    /// GiftingUserDisplayController shows.
    /// </summary>
    public void ReceiveGift(GiftingItem gift, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.ReceiveGifting, new() { [GiftingKey.GiftOId] = gift.GiftOId }, onCallbackSuccess, onCallbackError, retryTime, isShowLoading: false, track: [("UserId", Me.UserId)]);

    /// <summary>Takes a gift that was thrown into the chat, if the player is the first. After that it is gone, also for the same player.</summary>
    public void LootGifting(string giftOId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.LootGifting, new() { [GiftingKey.GiftOId] = giftOId }, onCallbackSuccess, onCallbackError, retryTime, window: DoubleTaps.NoWindow);

    public void GetGiftingPointLeaderboard(int skip, int limit, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Call(OperationCode.GetGiftingPointLeaderboard, new() { [PageKey.Skip] = skip, [PageKey.Limit] = limit }, onCallbackSuccess, onCallbackError, retryTime);

    private static void TakeGifts(CustomOperationResponse response)
    {
        // A failed request keeps the gifts that were there.
        if (response.Result != 0)
        {
            return;
        }

        // Entries that are no rows or are too short are dropped. ToArray reads all the others
        // before the old list is cleared, so a value that cannot be read leaves that list whole.
        var gifts = (response.ScriptData!.GetObjects(GiftingKey.Gifts) ?? []).OfType<object?[]>().Where(static row => row.Length >= ShortestGift).Select(ReadGift).ToArray();
        // The same list object is emptied and refilled, so whoever holds it sees the new gifts.
        Data.GiftingItems.Clear();
        Data.GiftingItems.AddRange(gifts);
        Data.OnUpdateGiftingItems?.Invoke();
        LoginPopup.CheckGiftingCountNotify();
    }

    private static void TakeGift(CustomParameter e)
    {
        var gift = ReadGift(e.Need<object?[]>(SocialKey.Gift));
        // The gift may already have come with the full list; a second entry would show it twice
        // and could count twice on the badge.
        if (Data.GiftingItems.Exists(g => g.GiftOId == gift.GiftOId))
        {
            return;
        }

        Data.GiftingItems.Add(gift);
        Data.OnUpdateGiftingItems?.Invoke();
        LoginPopup.CheckGiftingCountNotify();
    }

    /// <summary>A card with gifts, as it comes alone and in the list of all. Texts may be missing.</summary>
    private static GiftingItem ReadGift(object?[] row)
    {
        // TakeGift passes its row on without the length filter of TakeGifts, so the length is
        // dealt with here before the fixed indexes are used.
        WireValue.Row(row, ShortestGift);
        // Indexes 0 to 11 must be there, 12 and 13 need not be. A row of 12 values leaves CardName
        // empty, and the display then falls back to the event's card.
        var gift = new GiftingItem
        {
            GiftOId = WireValue.Of<string>(row[0]),
            GiftId = WireValue.Int(row[1]),
            FriendUserId = row[2] as string ?? "",
            Message = row[3] as string ?? "",
            Season = WireValue.Int(row[4]),
            TsSend = WireValue.Long(row[5]),
            IsDelete = WireValue.Of<bool>(row[6]),
            IsRecv = WireValue.Of<bool>(row[7]),
            ItemName = row[8] as string ?? "",
            Name = row[9] as string ?? "",
            BundleName = row[10] as string ?? "",
            CardName = row.ElementAtOrDefault(12) as string ?? "",
            SmallCardName = row.ElementAtOrDefault(13) as string ?? "",
        };
        // Index 11 is the last value that the shortest row has; it holds the rewards, each read by
        // ReadReward.
        gift.Gifts.AddRange(WireValue.List(row[11], ReadReward));
        return gift;
    }

    /// <summary>
    /// A reward is a pair, first the type as a number and then the amount.
    /// </summary>
    private static Gift ReadReward(object? value)
    {
        var row = WireValue.Row(value, 2);
        return new((GiftType)WireValue.Int(row[0]), WireValue.Int(row[1]));
    }
}
