/*
 * Shows payments that come as JSON from the web interface, not from an admin command. The popup
 * fetches them in pages, for one player or for all, and turns each element into a
 * TransactionHistoryItem. Reading is lenient: a missing or ill-typed field gets a default, so an
 * amount becomes 0, a time becomes now and a status becomes 2, failed.
 */
using System.Globalization;
using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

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
    /// A missing key, a JSON null or a number gives an empty text. The element itself must be a
    /// JSON object, since TryGetProperty throws on anything else.
    /// </summary>
    private static string Text(JsonElement json, string key) => json.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";

    /// <summary>
    /// Only whole numbers that fit a long are taken: 12 is read, while 12.5 or "12" in quotes gives
    /// the value for absent.
    /// </summary>
    private static long Number(JsonElement json, string key, long absent) => json.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt64(out long number) ? number : absent;
}

/// <summary>The payments of all players, or of one.</summary>
public sealed class GetTransactionHistoryPopup : AdminWebList<TransactionHistoryItem>
{
    /// <summary>
    /// Serves both as WebLimit and as the size asked of the web side; the two should stay equal so
    /// that pages line up.
    /// </summary>
    private const int MostRows = 100;

    public GetTransactionHistoryPopup()
        : base("adtool_transactions")
    {
        (UserIdAt, Pause) = (0, 10);
        WebLimit = MostRows;
        // The player is looked up at each fetch, and skip is handed on unchanged to whichever call
        // is made.
        Web = (skip, onSuccess, onError) =>
        {
            if (userUnit is { } owner)
            {
                Api.GetTransactionHistoryByUserIdAnonymous(owner.UserId, skip, MostRows, onSuccess, onError);
            }
            else
            {
                Api.GetTransactionHistoryAnonymous(skip, MostRows, onSuccess, onError);
            }
        };
        // If the list is about one player, that id is used for every row and the one in the JSON
        // is ignored.
        ReadWeb = json => TransactionHistoryItem.Read(json, userUnit?.UserId);
        // Amounts are divided by 100 before they are written, so 1999 becomes 19.99. A pack name
        // that is no known product type is shown as it stands, and a status outside 0 to 2 gives
        // an empty text.
        Columns =
        [
            new(1.7, Player(static r => r.UserId)) { Heading = "adtool_player" },
            new(2.4, Text(static r => r.Token, lines: 2), Text(static r => r.BankTransId, "report_number")) { Heading = "report_payment" },
            new(1.8, Text(static r => Enum.TryParse<IAPProductType>(r.GemPackName, out var product) ? ProductNames.Of(product) : r.GemPackName), Text(static r => r.GemPackId)) { Heading = "report_product" },
            new(1.3, Text(static r => IAPProductItem.WritePrice(r.Amount / 100m)), Currency(static r => r.Gem, static _ => CurrencyType.Gem)) { Heading = "report_paid" },
            new(1.5, Word(static r => r.Status switch { 0 => "report_paid_ok", 1 => "report_paid_pending", 2 => "report_paid_failed", _ => "" }), Date(static r => r.TsCreated, AdminTime.Minute)) { Heading = "report_time" },
        ];
    }
}
