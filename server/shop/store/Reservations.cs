using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// Offers that can be bought only once, or once a day, are held for a player while the store asks for the money. If nobody lets go of one, it ends
/// by itself. It only keeps players from paying for the same thing twice: whatever was paid is given all the same.
/// </summary>
internal sealed class Reservations(GameServer server) : Feature(server)
{
    private const long Patience = 10 * 60 * 1000;

    /// <summary>Until when each is held.</summary>
    private readonly Dictionary<(string Account, IAPProductType Offer), long> held = [];

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.PendingFirstIAPOffer, r => Hold(r, IAPProductType._firstIAP, static o => o.TsFirstIAPOffer)),
        new(OperationCode.PendingWeeklyGemPack, r => Hold(r, IAPProductType._weeklyGemPack, static o => o.Weekly.LastTimePurchase)),
        new(OperationCode.PendingMonthlyGemPack, r => Hold(r, IAPProductType._monthlyGemPack, static o => o.Monthly.LastTimePurchase)),
        new(OperationCode.PendingDailySpecialItem, r => Hold(r, Chest(r), static _ => -1)),
        new(OperationCode.PendingAllDailySpecialItem, r => Hold(r, IAPProductType._dailyChest499, static _ => -1)),
        new(OperationCode.RemovePendingFirstIAPOffer, r => LetGo(r, IAPProductType._firstIAP)),
        new(OperationCode.RemovePendingWeeklyGemPack, r => LetGo(r, IAPProductType._weeklyGemPack)),
        new(OperationCode.RemovePendingMonthlyGemPack, r => LetGo(r, IAPProductType._monthlyGemPack)),
        new(OperationCode.RemovePendingDailySpecialItem, r => LetGo(r, Chest(r))),
        new(OperationCode.RemovePendingAllDailySpecialItem, r => LetGo(r, IAPProductType._dailyChest499)),
    ];

    private long Utc => Server.Clock.Utc;

    public override void OnMinute()
    {
        foreach (var (offer, _) in held.Where(h => h.Value <= Utc))
        {
            held.Remove(offer);
        }
    }

    /// <summary>It was paid for, or will not be.</summary>
    public void LetGo(Account account, IAPProductType offer) => held.Remove((account.Id, offer));

    private static IAPProductType Chest(Request request)
    {
        request.Enter(Key.DailyChest);
        return int.TryParse(request.Text(PackKey.ItemId, 1), NumberStyles.None, CultureInfo.InvariantCulture, out int id) && id is >= 1 and <= 3
            ? IAPProductType._dailyChest099 + id - 1
            : throw new RefusedException((short)ShopErrorCode.CannotBuy);
    }

    private void Hold(Request request, IAPProductType offer, Func<OfferRecord, long> lastBought)
    {
        var account = request.Account;
        var record = account.Read(PlayerRecords.Offer);
        if (Refusal(record, offer) is { } refusal)
        {
            throw new RefusedException((short)refusal);
        }

        if (Overlapping(offer).Any(o => held.TryGetValue((account.Id, o), out long until) && Clock.Awaited(until, Utc, Patience) > Utc))
        {
            throw new RefusedException((short)ShopErrorCode.TransactionIsUnderProcess);
        }

        held[(account.Id, offer)] = Utc + Patience;
        request.Answer(0, new() { [Key.LastTimePurchase] = lastBought(record) });
    }

    private void LetGo(Request request, IAPProductType offer)
    {
        LetGo(request.Account, offer);
        request.Answer((short)(Refusal(request.Account.Read(PlayerRecords.Offer), offer) ?? ShopErrorCode.Ok));
    }

    private ShopErrorCode? Refusal(OfferRecord record, IAPProductType offer)
    {
        bool isOwned = offer switch
        {
            IAPProductType._firstIAP => record.HasBought,
            IAPProductType._weeklyGemPack => GemPackPlan.IsRunning(record.Weekly, Utc),
            IAPProductType._monthlyGemPack => GemPackPlan.IsRunning(record.Monthly, Utc),
            IAPProductType._dailyChest499 => record.Daily.TrueForAll(IsBoughtToday),
            _ => IsBoughtToday(record.Daily[offer - IAPProductType._dailyChest099]),
        };

        // All chests are sold together or not at all. And the store would take the money also for what the operator has put away.
        bool isOffered = (offer != IAPProductType._dailyChest499 || !record.Daily.Exists(IsBoughtToday)) && StoreGoods.RowOf(Server, ReceiptDesk.Sold.First(p => p.iapProductType == offer)) != null;
        return isOwned ? ShopErrorCode.AlreadyPossess : isOffered ? null : ShopErrorCode.CannotBuy;
    }

    private bool IsBoughtToday(OfferRecord.DailyItem chest) => chest.Status == PackStatus.Bought && chest.LastTimePurchase / Clock.Day == Utc / Clock.Day;

    /// <summary>A player who pays for all chests pays for each of them.</summary>
    private static IAPProductType[] Overlapping(IAPProductType offer) => offer switch
    {
        IAPProductType._dailyChest499 => [IAPProductType._dailyChest099, IAPProductType._dailyChest199, IAPProductType._dailyChest299, offer],
        >= IAPProductType._dailyChest099 => [offer, IAPProductType._dailyChest499],
        _ => [offer],
    };
}
