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

    private static string Text(JsonElement json, string key) => json.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.String ? value.GetString()! : "";

    private static long Number(JsonElement json, string key, long absent) => json.TryGetProperty(key, out var value) && value.ValueKind == JsonValueKind.Number && value.TryGetInt64(out long number) ? number : absent;
}

/// <summary>The payments of all players, or of one.</summary>
public sealed class GetTransactionHistoryPopup : AdminList<TransactionHistoryItem>
{
    private const int MostRows = 100;

    /// <summary>The player whose payments were asked for. When the answer comes, the screen may be open for another one.</summary>
    private string? owner;

    public GetTransactionHistoryPopup()
        : base("adtool_transactions")
    {
        (UserIdAt, Pause) = (0, 10);
        Web = (onSuccess, onError) =>
        {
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
        ReadWeb = json => TransactionHistoryItem.Read(json, owner);
        (Total, Missing, Failure) = (static n => string.Create(CultureInfo.CurrentCulture, $"TransactionHistory: {n:N0}"), "TransactionHistory: FAIL", "TransactionHistory: FAIL ");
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
