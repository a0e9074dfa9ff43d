using System.Buffers.Text;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What a receipt says was paid.</summary>
/// <param name="Product">The store's name of it.</param>
/// <param name="Buyer">The player who has paid.</param>
internal sealed record StoreReceipt(string Transaction, string Product, string Buyer);

/// <summary>
/// The test store's half that no player can reach: it signs a receipt for whoever pays, and knows its own signature. The key never leaves the
/// server. Where test identities don't count the store is closed, and what it once signed is worth nothing.
/// </summary>
internal sealed class ReceiptDesk(GameServer server) : Feature(server)
{
    public static readonly Schema Tables = new(
        "store",
        """
        CREATE TABLE store_key(key BLOB NOT NULL);

        -- Every receipt that was ever brought, with the verdict (ShopErrorCode) and the gems that came of it; ts is by the server's clock.
        CREATE TABLE receipt(
            id INTEGER PRIMARY KEY,
            account TEXT NOT NULL,
            product TEXT NOT NULL,
            transaction_id TEXT NOT NULL,
            verdict INTEGER NOT NULL,
            gem INTEGER NOT NULL,
            ts INTEGER NOT NULL
        );
        CREATE INDEX receipt_account ON receipt(account, id);

        -- What was paid for comes once.
        CREATE UNIQUE INDEX receipt_granted ON receipt(account, transaction_id) WHERE verdict=0;
        """,

        // What the table said of the product when it was paid.
        "ALTER TABLE receipt ADD COLUMN sold TEXT NOT NULL DEFAULT ''");

    public const ShopErrorCode Pending = ShopErrorCode.TransactionIsUnderProcess;
    private const int KeyLength = 32;
    private const int LongestTransaction = 64;
    private const int MostOfPlayer = 60;

    /// <summary>Rows that nothing was given for: whoever wants to hide something among them gets no more for a while.</summary>
    private readonly Quota unpaid = new(server.Time, MostOfPlayer, TimeSpan.FromHours(1));

    public override IReadOnlyList<Operation> Operations => [];

    public override IReadOnlyList<WebRoute> Routes => [new("StoreReceipt", Sign)];

    /// <summary>All that the store sells.</summary>
    public static IAPProductItem[] Sold { get; } = IAPProductItem.ReadAll(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", IAPProductItem.File)));

    private bool IsOpen => !Server.Get<TestIdentities>().IsOff;

    private byte[] Key => Server.Store.First("SELECT key FROM store_key", static r => r.GetFieldValue<byte[]>(0)) ?? NewKey();

    /// <summary>None when the store has never written this.</summary>
    public StoreReceipt? Read(string text)
    {
        if (!IsOpen || text.Split('.') is not [var content, var signature] || !CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(Signature(content)), Encoding.UTF8.GetBytes(signature)))
        {
            return null;
        }

        return JsonSerializer.Deserialize(Base64Url.DecodeFromChars(content), ReceiptJson.Default.StoreReceipt);
    }

    /// <summary>What the table said of the product when it was paid; empty if that isn't known.</summary>
    public string SoldAs(StoreReceipt receipt) =>
        Server.Store.First("SELECT sold FROM receipt WHERE account=?1 AND transaction_id=?2 AND sold<>''", static r => r.GetString(0), receipt.Buyer, receipt.Transaction) ?? "";

    /// <summary>Keeps what has become of a receipt. One that was signed and not brought yet is <see cref="Pending"/>.</summary>
    public void Note(Account account, StoreReceipt receipt, ShopErrorCode verdict, long gems = 0, string sold = "")
    {
        if (verdict == ShopErrorCode.Ok && Server.Store.Write(
            "UPDATE receipt SET verdict=?3, gem=?4 WHERE account=?1 AND transaction_id=?2 AND verdict=?5", account.Id, receipt.Transaction, (int)verdict, gems, (int)Pending) > 0)
        {
            return;
        }

        if (verdict is not (ShopErrorCode.Ok or Pending) && !unpaid.TryUse(account.Id))
        {
            return;
        }

        Server.Store.Write(
            "INSERT INTO receipt(account, product, transaction_id, verdict, gem, ts, sold) VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7)",
            account.Id, receipt.Product, receipt.Transaction, (int)verdict, gems, Server.Clock.Now, sold);
    }

    /// <summary>The player has pressed "pay". Asked again for the same transaction, the answer is the same.</summary>
    private JsonObject Sign(WebCall call)
    {
        var (transaction, name) = (call.Text("Transaction"), call.Text("Product"));
        if (!IsOpen || transaction.Length is 0 or > LongestTransaction || Array.Find(Sold, p => p.productId == name) is not { } product)
        {
            throw new WebException(1, "StoreIsClosed");
        }

        string? known = Server.Store.First(
            "SELECT product FROM receipt WHERE account=?1 AND transaction_id=?2 AND verdict IN (?3, ?4)",
            static r => r.GetString(0), call.Player.Id, transaction, (int)ShopErrorCode.Ok, (int)Pending);
        if (known == null ? !unpaid.TryUse(call.Player.Id) : known != name)
        {
            throw new WebException(2, known == null ? WebError.TooMany : "ProductInvalid");
        }

        // From here on the money counts as taken: what for must outlast a power cut.
        Server.Store.FlushOnCommit();
        var receipt = new StoreReceipt(transaction, name, call.Player.Id);
        string content = Base64Url.EncodeToString(JsonSerializer.SerializeToUtf8Bytes(receipt, ReceiptJson.Default.StoreReceipt));
        string signature = Signature(content);
        if (known == null)
        {
            // The operator may have put it away while the store asked for the money: nobody pays for what doesn't come.
            Note(call.Player, receipt, Pending, sold: StoreGoods.RowOf(Server, product) ?? throw new WebException(3, "ProductIsGone"));
        }

        return new() { ["Receipt"] = $"{content}.{signature}" };
    }

    private string Signature(string content) => Convert.ToHexString(HMACSHA256.HashData(Key, Encoding.UTF8.GetBytes(content)));

    private byte[] NewKey()
    {
        byte[] key = RandomNumberGenerator.GetBytes(KeyLength);
        Server.Store.FlushOnCommit();
        Server.Store.Write("INSERT INTO store_key(key) VALUES(?1)", key);
        return key;
    }
}

[JsonSerializable(typeof(StoreReceipt))]
internal sealed partial class ReceiptJson : JsonSerializerContext;
