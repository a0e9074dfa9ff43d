/*
 * Sets up the lists about money: a player's currency changes, tournament chips and points, shop
 * receipts and web payments. MoneyLog gives both currency logs their columns and row reader, and
 * its subclasses add a Query and the Filters. The receipts and logs go through Query and Read as
 * operation requests, while the transactions use Web and ReadWeb, which call the web side and read
 * JSON. For these, the Web lambda notes the player in owner before it calls, and ReadWeb uses that
 * note for each row of the answer.
 */
using System.Globalization;
using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Where a player's money came from and went to.</summary>
public abstract class MoneyLog : AdminList<CurrencyLogRow>
{
    /// <summary>
    /// Sets what both logs share. Query is left out, so a subclass must assign it in its own
    /// constructor, which runs after this one.
    /// </summary>
    protected MoneyLog(string caption)
        : base(caption)
    {
        NeedsArguments = true;
        Read = CurrencyLogRow.Read;
        Opens = static _ => { };
        // Amount is written in the row's own currency, while the balances before and after are
        // plain numbers. The reason may take two lines because it is free text from the log.
        Columns =
        [
            new(1.3, Currency(static r => r.Amount, static r => r.CurrencyType)) { Heading = "report_amount" },
            new(1.2, Number(static r => r.Before)) { Heading = "report_before" },
            new(1.2, Number(static r => r.After)) { Heading = "report_after" },
            new(3.2, Text(static r => r.Log, lines: 2)) { Heading = "adtool_reason" },
            new(1.6, Date(static r => r.TsCreate, AdminTime.Second)) { Heading = "report_time" },
        ];
    }

    /// <summary>
    /// One shared instance that accepts every row. It stands at the head of the filters and again
    /// inside the MMR filter, so it must hold no state of a single list.
    /// </summary>
    protected static ListFilter<CurrencyLogRow> All { get; } = new("report_all", static _ => true);

    /// <summary>
    /// Accepts the rows of one currency; the inner filters are handed on as a finer choice beneath
    /// it. Without any, params gives an empty array and not null.
    /// </summary>
    protected static ListFilter<CurrencyLogRow> Of(string caption, CurrencyType currency, params ListFilter<CurrencyLogRow>[] inner) => new(caption, r => r.CurrencyType == currency, inner);
}

/// <summary>All changes of a month, or what was bought.</summary>
public sealed class GetCurrencyLogUserPopup : MoneyLog
{
    public GetCurrencyLogUserPopup()
        : base("adtool_currency_log")
    {
        // Argument 1 chooses the log: true asks for the shop log and sends no month, false asks
        // for all changes of the month in argument 2. That argument is read only in the second
        // case, and a null is sent as an empty text.
        Query = () => Argument<bool>(1)
            ? About(new(AdminToolCommand.GetShopCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 })
            : About(new(AdminToolCommand.GetCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0, [AdminKey.Month] = Argument<string>(2) ?? "" });
        // Only MMR has inner filters, by game mode. They search the log text for a fixed phrase,
        // such as "đếm lá", with an ordinal comparison, so case and accents must match exactly. If
        // the wording of the log changes, these filters find nothing until the phrases here are
        // changed too.
        Filters =
        [
            All,
            Of("currency_Coin", CurrencyType.Coin),
            Of("currency_Gem", CurrencyType.Gem),
            Of("currency_PigSkin", CurrencyType.PigSkin),
            Of("report_mmr", CurrencyType.MMR, All, Mode("playnow_cardcount_txt", "đếm lá"), Mode("playnow_classic_txt", "1 2 3 4")),
            Of("currency_VipExp", CurrencyType.VipExp),
            Of("currency_Key", CurrencyType.Key),
            Of("report_trophy", CurrencyType.Trophy),
            Of("report_vipcoin", CurrencyType.VipCoin),
        ];
    }

    /// <summary>
    /// Reads the same argument as Query, so the title and the rows speak of the same log.
    /// </summary>
    protected override string Caption => Argument<bool>(1) ? "adtool_shop_log" : base.Caption;

    /// <summary>The log names the mode in its text.</summary>
    private static ListFilter<CurrencyLogRow> Mode(string caption, string name) => new(caption, r => r.Log.Contains(name, StringComparison.Ordinal));
}

/// <summary>A player's chips and points in tournaments.</summary>
public sealed class GetTournamentCurrencyLogUserPopup : MoneyLog
{
    public GetTournamentCurrencyLogUserPopup()
        : base("adtool_tournament_log")
    {
        Query = () => About(new(AdminToolCommand.GetTournamentCurrencyLogUser) { [AdminKey.Limit] = 1000, [AdminKey.Skip] = 0 });
        // Chips and points have their own filters; a row of another currency, if one comes, is
        // seen only under All.
        Filters = [All, Of("report_chip", CurrencyType.Chip), Of("report_point", CurrencyType.Point)];
    }
}

/// <summary>The receipts that players have brought, or one of them.</summary>
public sealed class GetIAPReceiptPopup : AdminList<ReceiptRow>
{
    public GetIAPReceiptPopup()
        : base("adtool_receipts")
    {
        (UserIdAt, Pause, IsPauseStrict) = (0, 10, true);
        // Asks for the first 100 receipts. About wraps the request when it is built, so the player
        // is looked up at each call and not at construction.
        Query = () => About(new(AdminToolCommand.GetIAPReceipt) { [AdminKey.Skip] = 0, [AdminKey.Limit] = 100 });
        Read = ReceiptRow.Read;
        (Total, Missing, Failure) = (static n => $"IAPReceipt: {n}", "IAPReceipt: ???", "IAPReceipt: FAIL");
        // The row carries only an amount of gems, so the currency is given as a constant that
        // ignores the row.
        Columns =
        [
            new(1.8, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(1.4, Member(static r => r.Product), Currency(static r => r.GemAdd, static _ => CurrencyType.Gem)) { Heading = "report_product" },
            new(2.6, Text(static r => r.Receipt), Text(static r => r.ReturnCode)) { Heading = "report_receipt" },
            new(1.4, Date(static r => r.TsCreate, AdminTime.Minute)) { Heading = "report_time" },
        ];
    }
}

/// <summary>A payment, as the web side tells of it.</summary>
/// <param name="Status">0 ok, 1 pending, 2 failed.</param>
public sealed record TransactionHistoryItem(
    string UserId, string Token, string BankTransId, string GemPackId, string GemPackName, int Amount, int Gem, long TsCreated, int Status)
{
    /// <param name="owner">Whose payments were asked for.</param>
    public static TransactionHistoryItem Read(JsonElement json, string? owner) => new(
        owner ?? Text(json, "userId"), Text(json, "token"), Text(json, "bankTransId"), Text(json, "gemPackId"), Text(json, "gemPackName"), (int)Number(json, "amount", 0),
        (int)Number(json, "gem", 0), Number(json, "tsCreated", CustomDateTime.CurrentMillitime()), (int)Number(json, "status", 2));

    /// <summary>
    /// Gives an empty text when the key is absent or the value is not a string: the number 12
    /// becomes "" and not "12". The element itself must be a JSON object, as TryGetProperty throws
    /// on other kinds.
    /// </summary>
    private static string Text(JsonElement json, string key) => json.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";

    /// <summary>
    /// Gives the caller's fallback when the key is absent or the value is no whole number that fits
    /// a long; "5" in quotes and 1.5 both fall back. Read makes use of this so that a payment
    /// without a status becomes 2, failed, and one without a time gets the present time.
    /// </summary>
    private static long Number(JsonElement json, string key, long absent) => json.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt64(out long number) ? number : absent;
}

/// <summary>The payments of all players, or of one.</summary>
public sealed class GetTransactionHistoryPopup : AdminList<TransactionHistoryItem>
{
    /// <summary>
    /// Bounds both web calls, so the lists for one player and for all are cut at the same length.
    /// </summary>
    private const int MostRows = 100;

    /// <summary>Whose payments were asked for: by the time of the answer it may be open for another player.</summary>
    private string? owner;

    public GetTransactionHistoryPopup()
        : base("adtool_transactions")
    {
        (UserIdAt, Pause) = (0, 10);
        // Used in place of Query, because the payments come from the web side. The two callbacks
        // are handed straight to the call.
        Web = (onSuccess, onError) =>
        {
            // Must be set before the call, as ReadWeb reads it when the answer comes. It is set
            // anew at each request, also to null when no player is chosen, so that no earlier
            // player's id is put on the rows of everybody.
            owner = userUnit?.UserId;
            if (owner != null)
            {
                Api.GetTransactionHistoryByUserIdAnonymous(owner, 0, MostRows, onSuccess, onError);
            }
            else
            {
                Api.GetTransactionHistoryAnonymous(0, MostRows, onSuccess, onError);
            }
        };
        // With an owner, each row gets that id whatever the JSON holds. With null, the id comes
        // from "userId" in the row, or is empty if that is absent.
        ReadWeb = json => TransactionHistoryItem.Read(json, owner);
        (Total, Missing, Failure) = (static n => string.Create(CultureInfo.CurrentCulture, $"TransactionHistory: {n:N0}"), "TransactionHistory: FAIL", "TransactionHistory: FAIL ");
        // Status 0, 1 and 2 have words; any other number leaves the line empty but still shows the
        // time.
        Columns =
        [
            new(1.7, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2.4, Text(static r => r.Token, "Token: "), Text(static r => r.BankTransId, "BankTransId: ")) { Heading = "report_payment" },
            new(2.4, Text(static r => r.GemPackId, "GamePackId: "), Text(static r => r.GemPackName, "GemPackName: ")) { Heading = "report_product" },
            new(1.3, Number(static r => r.Amount, "Amount: "), Currency(static r => r.Gem, static _ => CurrencyType.Gem)) { Heading = "report_paid" },
            new(1.5, Text(static r => r.Status switch { 0 => "Ok", 1 => "Pending", 2 => "Failed", _ => "" }), Date(static r => r.TsCreated, AdminTime.Minute)) { Heading = "report_time" },
        ];
    }
}
