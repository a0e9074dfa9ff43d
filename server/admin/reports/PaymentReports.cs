/*
 * Lists the rows of the receipt table, newest first, in two shapes: as wire rows for the staff
 * tool and as JSON for the web. Both paths take their SQL from Newest and turn each row into a
 * Paid through Payment; then Row or Write shapes it. The kind and price are not stored with the
 * receipt but looked up in ReceiptDesk.Sold at each reading.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Microsoft.Data.Sqlite;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What players have paid in the store, refused and pending payments too: as receipts, and as the transactions that staff read on the web.</summary>
internal sealed class PaymentReports(GameServer server) : Feature(server)
{
    private const int MostRows = 200;

    /// <summary>Stands for the product of a forged receipt, which has paid for nothing.</summary>
    private const IAPProductType Unknown = (IAPProductType)byte.MaxValue;

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<StaffCommand> StaffCommands => [new(AdminToolCommand.GetIAPReceipt, GetReceipts)];

    public override IReadOnlyList<WebRoute> Routes =>
    [
        new("api/payment/game_tool_admin/get_transaction_history", c => c.Arguments is [var skip, var limit] ? Read(c, null, skip, limit) : throw Malformed, WebAccess.Staff, IsRead: true),
        new("api/payment/game_tool_admin/get_transaction_history_by_user_id", c => c.Arguments is [var id, var skip, var limit] ? Read(c, id, skip, limit) : throw Malformed, WebAccess.Staff, IsRead: true),
    ];

    private static WebException Malformed => new(1, "ArgumentsInvalid");

    /// <summary>
    /// The id of the player never enters the text: callers append LIMIT ?1 OFFSET ?2 and pass the
    /// player third.
    /// </summary>
    private static string Newest(string? player) =>
        $"SELECT id, account, product, transaction_id, verdict, gem, ts FROM receipt {(player == null ? "" : "WHERE account=?3")} ORDER BY id DESC";

    /// <summary>The receipt itself is worth money: staff see the number of the transaction.</summary>
    private void GetReceipts(Request request)
    {
        string? player = request.Subject()?.Id;
        request.AnswerRows(MostRows, Newest(player), r => Row(Payment(r)).Wire, player);
    }

    private JsonArray Read(WebCall call, string? player, string skip, string limit)
    {
        // NumberStyles.None takes digits only, so "-1" is malformed. That matters for the limit,
        // because SQLite reads a negative LIMIT as no limit at all.
        if (!int.TryParse(skip, NumberStyles.None, CultureInfo.InvariantCulture, out int first) || !int.TryParse(limit, NumberStyles.None, CultureInfo.InvariantCulture, out int most))
        {
            throw Malformed;
        }

        // A smaller role number stands higher, so nobody reads the payments of somebody above
        // them. For an id without an account the comparison with null is false, and the reading
        // goes on.
        if (player != null && Server.Accounts.Find(player)?.Role < call.Player.Role)
        {
            throw new WebException(403, "NotAuthorized");
        }

        // The limit is bound before the offset, the reverse of the arguments' order; a limit of
        // 500 becomes 200.
        return [.. Server.Store.Read($"{Newest(player)} LIMIT ?1 OFFSET ?2", r => Write(Payment(r)), Math.Min(most, MostRows), first, player)];
    }

    private static ReceiptRow Row(Paid paid) => new(paid.Player, paid.Kind, paid.Transaction, $"{paid.Verdict}", paid.Gems, paid.Ts);

    private static JsonNode? Write(Paid paid) => new JsonObject
    {
        ["userId"] = paid.Player,
        ["token"] = paid.Transaction,
        ["bankTransId"] = $"{paid.Id}",
        ["gemPackId"] = paid.Product,
        ["gemPackName"] = $"{paid.Kind}",
        ["amount"] = paid.Cents,
        ["gem"] = paid.Gems,
        ["tsCreated"] = paid.Ts,
        ["status"] = paid.Verdict switch { ShopErrorCode.Ok => 0, ReceiptDesk.Pending => 1, _ => 2 },
    };

    /// <summary>
    /// Reads by position in the order of Newest. A product not found among those sold gets Unknown
    /// and costs 0; otherwise a price of 2 becomes 200 cents, and the cast drops any part of a
    /// cent.
    /// </summary>
    private Paid Payment(SqliteDataReader r)
    {
        string name = r.GetString(2);
        var product = Array.Find(ReceiptDesk.Sold, p => p.productId == name);
        return new(
            r.GetInt64(0), r.GetString(1), name, product?.iapProductType ?? Unknown, (int)((product?.Price ?? 0) * 100), r.GetString(3), (ShopErrorCode)r.GetInt32(4), r.GetInt32(5), r.GetInt64(6));
    }

    private sealed record Paid(long Id, string Player, string Product, IAPProductType Kind, int Cents, string Transaction, ShopErrorCode Verdict, int Gems, long Ts);
}
