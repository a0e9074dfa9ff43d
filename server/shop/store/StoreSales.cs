/*
 * Turns store receipts into goods, pays out the shares of the weekly and monthly gem packs, and
 * lets staff and the console change what a player has bought. Operations that bring a receipt go
 * through Redeem: ReceiptDesk reads it, StoreGoods tells what the product brings, and Give hands
 * that over and notes the payment. Whether a payment has been given is decided by the receipt
 * table, not by the player's OfferRecord. Grant gives the same kind of goods without a receipt,
 * while Claim, ResetPack, LetPass and BeginAnew start from the OfferRecord.
 */
using System.Globalization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// Gives what players have paid for with money: once for each payment, and always, whatever has become of the offer meanwhile. A client that
/// has not heard the answer asks again and gets the same one.
/// </summary>
internal sealed class StoreSales(GameServer server) : Feature(server)
{
    private const int LongestReceipt = 2000;

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.InAppPurchase, r => Redeem(r, PurchaseClass.GemPack, r.Get<int>(ShopKey.Id))),
        new(OperationCode.BuySpecialBundle, r => Redeem(r, PurchaseClass.SpecialBundle, r.Get<int>(ShopKey.Id))),
        new(OperationCode.BuyPuzzleBundle, r => Redeem(r, PurchaseClass.PuzzleBundle, r.Get<int>(ShopKey.Id))),
        new(OperationCode.BuyFirstIAPOffer, r => Redeem(r, PurchaseClass.FirstOffer)),
        new(OperationCode.BuyWeeklyGemPack, r => Redeem(r, PurchaseClass.WeeklyPack)),
        new(OperationCode.BuyMonthlyGemPack, r => Redeem(r, PurchaseClass.MonthlyPack)),
        new(OperationCode.BuyDailySpecialItem, r => Redeem(r, PurchaseClass.DailyChest, Chest(r))),
        new(OperationCode.BuyAllDailySpecialItem, r => Redeem(r, PurchaseClass.DailyChest)),
        new(OperationCode.ClaimWeeklyGemPack, r => Claim(r, GemPackPlan.Weekly)),
        new(OperationCode.ClaimMonthlyGemPack, r => Claim(r, GemPackPlan.Monthly)),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.AddSpecialBundle, r => Grant(r, PurchaseClass.SpecialBundle, Key.UserSpecialBundle)),
        new(AdminToolCommand.AddPuzzleBundle, r => Grant(r, PurchaseClass.PuzzleBundle, Key.UserPuzzle), UserRole.Administrator),
        new(AdminToolCommand.GetFTBUser, static r => r.AnswerRows(Staff.Target(r).Read(PlayerRecords.Offer).GemPacks.Select(static p => new BoughtPackRow(p.Key, p.Value).Wire))),
        new(AdminToolCommand.ResetFTBUser, ResetPack),
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands =>
    [
        new("offers PLAYER DAYS", "let so many days pass for the packs, chests and bundles that a player has bought", LetPass),
        new("offers PLAYER new", "as if nothing had ever been bought for money", BeginAnew),
    ];

    /// <summary>
    /// Takes digits only, so a sign or a space is malformed. The range is not checked here: the
    /// number does not choose the goods, since the product in the receipt tells which chest, or all
    /// of them, was paid for.
    /// </summary>
    private static int Chest(Request request) =>
        request.Get<Dictionary<byte, object?>>(Key.DailyChest).GetValueOrDefault(PackKey.ItemId) is string name && int.TryParse(name, NumberStyles.None, CultureInfo.InvariantCulture, out int id)
            ? id
            : throw Request.Malformed();

    /// <summary>
    /// The id matters only when several table rows sell the same product, to tell which of them is
    /// meant. With a single row StoreGoods.Of ignores it, so operations without a choice leave it
    /// at 0.
    /// </summary>
    private void Redeem(Request request, PurchaseClass purchase, int id = 0)
    {
        var account = request.Account;
        var desk = Server.Get<ReceiptDesk>();
        if (desk.Read(request.Text(ShopKey.Receipt, LongestReceipt)) is not { } receipt || Server.Accounts.Find(receipt.Buyer) is not { } buyer)
        {
            request.Answer((short)ShopErrorCode.ReceiptInvalid);
            return;
        }

        // What was bought stands in the receipt: not what the client says, or the smallest pack would pay for the largest.
        var product = Array.Find(ReceiptDesk.Sold, p => p.productId == receipt.Product);
        // A product that is not in Sold passes this check on purpose: it has no goods, so it ends
        // in the refusal below, which leaves the receipt with the client, and not in a final
        // IdInvalid.
        if (product != null && product.Class != purchase)
        {
            Note(account, receipt, ShopErrorCode.IdInvalid);
            request.Answer((short)ShopErrorCode.IdInvalid);
            return;
        }

        // Asked for the buyer named in the receipt, not for the account that sent it, so a receipt
        // brought by several accounts still counts as one payment.
        bool isGiven = IsGiven(buyer, receipt);
        var goods = product == null ? null : StoreGoods.Of(Server, product, id, desk.SoldAs(receipt));
        if (goods == null && !isGiven)
        {
            // Without a result the client keeps the receipt, and asks again.
            Server.Warn($"{receipt.Buyer} has paid for {receipt.Product}, which no table sells now: it comes as soon as one does.");
            throw new RefusedException(ErrorCode.OperationInvalidInServer);
        }

        if (!isGiven)
        {
            // The client forgets the receipt as soon as it hears the answer.
            Server.Store.FlushOnCommit();
            // Both are set here: without goods a payment not yet given was refused above, and
            // there are no goods without a product.
            Give(buyer, receipt, product!, goods!);
        }

        if (buyer == account)
        {
            // The goods can be missing here if they were given earlier and can no longer be told
            // from the tables or the receipt. The answer is still 0, only without details.
            request.Answer(0, goods?.Tell(buyer));
            return;
        }

        // The buyer gets it now, since his client may never bring the receipt again. Whoever brought it gets nothing.
        Note(account, receipt, ShopErrorCode.ReceiptInvalid);
        request.Answer((short)ShopErrorCode.ReceiptInvalid);
    }

    /// <summary>Staff give what else is paid for.</summary>
    private void Grant(Request request, PurchaseClass purchase, byte part)
    {
        var (account, id, reason) = (Staff.Target(request), request.Get<int>(AdminKey.Selector), Staff.Reason(request));
        // The goods come from the first product of this class that the tables sell under the given
        // number now. No receipt is noted and HasBought stays as it is, so a grant does not use up
        // the first purchase offer.
        var products = ReceiptDesk.Sold.Where(p => p.Class == purchase);
        if (products.Select(p => StoreGoods.Of(Server, p, id)).FirstOrDefault(static g => g != null) is not { } goods)
        {
            throw Staff.Invalid();
        }

        goods.Give(account, account.Edit(PlayerRecords.Offer), reason, request.Account);
        Server.Accounts.Log(account, purchase.ToString(), 1, id, reason, request.Account);
        account.TellParts(part);
        request.Answer();
    }

    /// <summary>
    /// Only a row with verdict 0 counts. A receipt that was noted with a refusal can therefore
    /// still be redeemed later.
    /// </summary>
    private bool IsGiven(Account buyer, StoreReceipt receipt) =>
        Server.Store.First("SELECT 1 FROM receipt WHERE account=?1 AND transaction_id=?2 AND verdict=0", static _ => true, buyer.Id, receipt.Transaction);

    private void Give(Account buyer, StoreReceipt receipt, IAPProductItem product, StoreGoods goods)
    {
        // Must be read before the goods are given, as the receipt is noted with the difference:
        // 120 gems before and 620 after are noted as 500. Other currencies don't count.
        long before = buyer[CurrencyType.Gem];
        var offer = buyer.Edit(PlayerRecords.Offer);
        goods.Give(buyer, offer, $"{Reasons.Sale}Store {product.iapProductType}", null);
        Note(buyer, receipt, ShopErrorCode.Ok, buyer[CurrencyType.Gem] - before);
        // Ends the hold at once, which would otherwise block this offer until it runs out.
        Server.Get<Reservations>().LetGo(buyer, product.iapProductType);
        // Any payment sets this, not just one for the first offer, and Reservations then refuses
        // to hold the first offer as already possessed.
        if (!offer.HasBought)
        {
            offer.HasBought = true;
            buyer.TellParts(Key.IsCanShowFirstIAPOffer);
        }
    }

    private void Note(Account account, StoreReceipt receipt, ShopErrorCode verdict, long gems = 0) => Server.Get<ReceiptDesk>().Note(account, receipt, verdict, gems);

    /// <summary>The pack brings the bonus of a first purchase again.</summary>
    private void ResetPack(Request request)
    {
        var (target, id) = (Staff.Target(request), request.Get<int>(AdminKey.Selector));
        // A pack that was never bought, or was reset already, has a count of 0 and is refused. A
        // count of 3 is logged as -3, and the next purchase is worked out as if none came before
        // it.
        if (target.Read(PlayerRecords.Offer).GemPacks.GetValueOrDefault(id) is not (> 0 and var bought))
        {
            throw Staff.Invalid();
        }

        // Not taken out: clients are told of these packs only.
        target.Edit(PlayerRecords.Offer).GemPacks[id] = 0;
        Server.Accounts.Log(target, "FirstPurchase", -bought, id, "", request.Account);
        target.TellParts(Key.GemPackPurchaseCounts);
        request.Answer();
    }

    /// <summary>A player who has claimed it already learns from the answer when there is more.</summary>
    private void Claim(Request request, GemPackPlan plan)
    {
        var account = request.Account;
        var pack = plan.Of(account.Edit(PlayerRecords.Offer));
        if (!GemPackPlan.Claim(pack, Server.Clock.Utc))
        {
            request.Answer((short)ShopErrorCode.CannotBuy, OwnRecord.Parts(account, plan.Key));
            return;
        }

        // A table that promises less by now counts for the next buyers.
        int share = Math.Max(pack.Share, Server.Get<Configuration>().Read(plan.Table, plan.Read).GemPerDay);
        // With a share of 50 in the pack, a table that says 30 still brings 50, and one that says
        // 80 brings 80.
        Server.Get<Gifts>().AddCurrency(account, CurrencyType.Gem, share, request.Code.ToString());
        account.TellParts(plan.Key);
        request.Answer(0, account.Changes.ToFly());
    }

    /// <summary>
    /// Moves the player's stored times back instead of the clock forward, so other players are not
    /// touched. Returns null for words it can't use; the days must be plain digits, which rules out
    /// negative numbers and the word "new" that BeginAnew takes.
    /// </summary>
    private string? LetPass(string[] words)
    {
        if (words is not [var who, var count] || Server.Accounts.Find(who) is not { } account || !int.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out int days))
        {
            return null;
        }

        var offer = account.Edit(PlayerRecords.Offer);
        long time = days * Clock.Day;
        foreach (var pack in (OfferRecord.ClaimedPack[])[offer.Weekly, offer.Monthly])
        {
            (pack.NextTimeCanClaim, pack.FinalTimeClaim) = (pack.NextTimeCanClaim - time, pack.FinalTimeClaim - time);
        }

        // A chest counts as bought while its purchase falls on the current UTC day, so a shift by
        // one day is enough to free one bought today.
        offer.Daily.ForEach(chest => chest.LastTimePurchase -= time);
        offer.TsBundleReset -= time;
        return Shown(account);
    }

    /// <summary>
    /// Resets the OfferRecord but leaves the receipt table alone: a payment that was given before
    /// is not given again when its receipt comes back.
    /// </summary>
    private string? BeginAnew(string[] words)
    {
        if (words is not [var who, "new"] || Server.Accounts.Find(who) is not { } account)
        {
            return null;
        }

        var (offer, fresh) = (account.Edit(PlayerRecords.Offer), new OfferRecord());
        (offer.HasBought, offer.TsFirstIAPOffer, offer.GemPacks) = (false, fresh.TsFirstIAPOffer, []);
        (offer.Weekly, offer.Monthly, offer.Daily, offer.BundleSeason) = (fresh.Weekly, fresh.Monthly, fresh.Daily, 0);
        return Shown(account);
    }

    private static string Shown(Account account) => $"{account.DisplayName}: done, to be seen after the next login";
}
