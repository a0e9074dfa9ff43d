/*
 * Redeems receipts of the test store on a TestServer and checks what they bring. Player plays the
 * client's part: Pay gets a receipt over the web interface, Redeem exchanges it for goods, and Ask
 * sends the operations that need no receipt, such as holding an offer or claiming a day's gems.
 * All three log in again first, because the tests kill the server or let long times pass. Payment
 * and redemption are separate steps, and the tests put lost answers, changed tables, other players
 * and long delays between them.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>What the server gives for receipts, and for which it gives nothing.</summary>
public sealed class StoreSaleTests : IDisposable
{
    /// <summary>
    /// The store wants the full product name, while the tests use only the part after this.
    /// </summary>
    private const string Prefix = "com.dorvik.velmora.";

    /// <summary>How each product is redeemed, as what, and the gems, coins and keys that it brings: the first time and later.</summary>
    private static readonly (string Product, OperationCode Code, int Id, int Gems, int Again, long Coins, int Keys)[] Sold =
    [
        ("gems099usd", OperationCode.InAppPurchase, 0, 200, 100, 0, 0),
        ("gems1999usd", OperationCode.InAppPurchase, 4, 4_000, 2_400, 0, 0),
        ("bundle299usd", OperationCode.BuySpecialBundle, 0, 300, 300, 500_000, 2),
        ("bundle9999usd", OperationCode.BuySpecialBundle, 5, 10_000, 10_000, 45_000_000, 110),
        ("first099usd", OperationCode.BuyFirstIAPOffer, 1, 300, 300, 1_500_000, 5),
        ("weekly499usd", OperationCode.BuyWeeklyGemPack, 1, 300, 300, 0, 0),
        ("monthly1499usd", OperationCode.BuyMonthlyGemPack, 1, 900, 900, 0, 0),
        ("chest199usd", OperationCode.BuyDailySpecialItem, 2, 250, 250, 1_000_000, 0),
        ("chests499usd", OperationCode.BuyAllDailySpecialItem, 0, 770, 770, 3_000_000, 0),
    ];

    /// <summary>
    /// Comes before me, which logs in to it from the constructor.
    /// </summary>
    private readonly TestServer server = new();
    private readonly Player me;

    public StoreSaleTests() => me = new(server);

    /// <summary>
    /// Static, so that numbers go on across the instances that xUnit makes for each test. A
    /// repeated number would give an earlier receipt again instead of a new one.
    /// </summary>
    private static int transactions;
    /// <summary>
    /// Raised before each table that Change publishes, so a later table has a higher version than
    /// the one before: 11, 12 and so on.
    /// </summary>
    private int version = 10;

    public void Dispose() => server.Dispose();

    [Fact]
    public void Whatever_is_paid_for_comes_once_also_when_the_answer_was_lost()
    {
        foreach (var (product, code, id, gems, again, coins, keys) in Sold)
        {
            // Every product is bought twice. The first purchase of gems099usd brings 200 gems and
            // the second 100, while a bundle brings the same both times.
            foreach (int expected in (int[])[gems, again])
            {
                var before = me.Balances;
                string receipt = me.Pay(product);
                var answer = me.Redeem(code, id, receipt);
                Assert.Equal((product, 0), (product, answer.GetShort(Key.Result)));
                Assert.Equal((product, before.Gems + expected, before.Coins + coins, before.Keys + keys), (product, me.Balances.Gems, me.Balances.Coins, me.Balances.Keys));

                var after = me.Balances;
                // Killing the server stands for an answer that never arrived. What the redeemed
                // receipt brought must have been stored by then, or the second try would pay out
                // again.
                server.Kill();
                me.Enter();
                var repeated = me.Redeem(code, id, receipt);
                Assert.Equal((product, after), (product, me.Balances));
                // The repeated answer has to tell the client the same as the first, apart from the
                // number of the request. What remains is the list of keys that differ, so that a
                // failure names them.
                string[] lost = [.. repeated.Parameters.Keys.Where(k => k != Key.RequestId).Select(k => Told(answer, k) == Told(repeated, k) ? "" : $"{k}")];
                Assert.Equal((product, ""), (product, string.Concat(lost)));
            }
        }
    }

    /// <summary>
    /// Turns one value into text, so that nested maps and arrays are compared by content and not by
    /// reference. A key that is missing counts as null.
    /// </summary>
    private static string Told(CustomParameter answer, byte key) => ParameterText.Of(new Map { [key] = answer.Parameters.GetValueOrDefault(key) });

    [Fact]
    public void Forged_altered_and_foreign_receipts_and_those_for_something_else_bring_nothing()
    {
        var other = new Player(server);
        string small = me.Pay("gems099usd");
        var before = (me.Balances, other.Balances);
        // A receipt has two parts with a dot between them: the order, in Base64Url, and its
        // signature.
        string[] parts = small.Split('.');
        string altered = System.Buffers.Text.Base64Url.EncodeToString(System.Text.Encoding.UTF8.GetBytes(
            System.Text.Encoding.UTF8.GetString(System.Buffers.Text.Base64Url.DecodeFromChars(parts[0])).Replace("gems099usd", "gems9999usd")));
        // Among them are an order without a signature, an altered order under the old signature,
        // and the true order under a signature of the right length but of zeros. All ask for row
        // 6, the largest pack.
        foreach (string forged in (string[])["", ".", "{}", parts[0], $"{parts[0]}.", $"{altered}.{parts[1]}", $"{parts[0]}.{new string('0', parts[1].Length)}"])
        {
            Assert.Equal((forged, (short)ShopErrorCode.ReceiptInvalid), (forged, me.Redeem(OperationCode.InAppPurchase, 6, forged).GetShort(Key.Result)));
        }

        // It does not pay for anything of another kind.
        foreach (var code in (ReadOnlySpan<OperationCode>)[OperationCode.BuySpecialBundle, OperationCode.BuyMonthlyGemPack, OperationCode.BuyAllDailySpecialItem])
        {
            // The receipt is genuine here, so the result is about the goods and not about the
            // receipt. The refusal must not use it up, since the buyer redeems it further down.
            Assert.Equal((code, (short)ShopErrorCode.IdInvalid), (code, me.Redeem(code, 0, small).GetShort(Key.Result)));
        }

        Assert.Equal(before, (me.Balances, other.Balances));

        // One payment is for one thing, also when the store is asked to sign for another.
        Assert.Equal(me.Pay("gems099usd", "mine"), me.Pay("gems099usd", "mine"));
        Assert.Equal("", me.Pay("gems9999usd", "mine"));

        // A player who brings another one's receipt gets nothing. The buyer gets the smallest pack once, whatever number is told.
        Assert.Equal((short)ShopErrorCode.ReceiptInvalid, other.Redeem(OperationCode.InAppPurchase, 0, small).GetShort(Key.Result));
        // All three answers report success, but only the first one pays. The requests are sent
        // while Assert.Equal reads the sequence, and so before the balances are compared.
        Assert.Equal([0, 0, 0], new[] { 6, -1, 99 }.Select(id => me.Redeem(OperationCode.InAppPurchase, id, small).GetShort(Key.Result)));
        Assert.Equal((before.Item1.Gems + 200, before.Item2), (me.Balances.Gems, other.Balances));
    }

    /// <summary>The signed product decides, not the number of its row.</summary>
    [Fact]
    public void What_was_paid_for_comes_also_when_the_tables_have_changed_meanwhile()
    {
        // Everything is paid for before the tables change, in the order of the expected rows
        // below, with the puzzle last.
        string[] paid = [.. new[] { "gems9999usd", "gems4999usd", "bundle299usd", "bundle499usd", "puzzle099usd" }.Select(p => me.Pay(p))];
        // The position in the list is the new Id and the number is the shipped row. Id 6 now holds
        // shipped row 0, the smallest pack, and shipped row 5 is gone, yet the receipts for both
        // large packs must bring their own gems.
        Change(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, 6, 1, 2, 3, 4, 1, 0);
        // Id 0 now holds the most expensive bundle and shipped row 1 is missing. A receipt for
        // bundle299usd with Id 0 must still bring 300 gems and not 10,000.
        Change(ConfigGameType.ShopSpecialBundleItemConfigVersion, 5, 0, 2, 3, 4, 5);
        Change(ConfigGameType.PuzzleSystemConfigVersion, 0, 0, 2);
        server.Pass(60);

        (OperationCode Code, int Id, int Gems, long Coins)[] expected =
        [
            (OperationCode.InAppPurchase, 6, 20_000, 0), (OperationCode.InAppPurchase, 5, 10_000, 0),
            (OperationCode.BuySpecialBundle, 0, 300, 500_000), (OperationCode.BuySpecialBundle, 1, 500, 1_000_000),
        ];
        foreach (var (i, (code, id, gems, coins)) in expected.Index())
        {
            var before = me.Balances;
            // Each receipt is redeemed twice and succeeds twice, but the balances below rise once.
            // The default of -1 keeps a missing result from looking like success.
            Assert.Equal((i, 0, 0), (i, me.Redeem(code, id, paid[i]).GetShort(Key.Result, -1), me.Redeem(code, id, paid[i]).GetShort(Key.Result, -1)));
            Assert.Equal((i, before.Gems + gems, before.Coins + coins), (i, me.Balances.Gems, me.Balances.Coins));
        }

        // There is no such puzzle now. Without a result the client keeps the receipt until there is.
        Assert.False(me.Redeem(OperationCode.BuyPuzzleBundle, 1, paid[^1]).ContainsKey(Key.Result));
        // Shipped row 1 is back, but as Id 2. The client still sends 1, and the receipt finds its
        // puzzle all the same.
        Change(ConfigGameType.PuzzleSystemConfigVersion, 0, 0, 1);
        server.Pass(60);
        Assert.Equal(0, me.Redeem(OperationCode.BuyPuzzleBundle, 1, paid[^1]).GetShort(Key.Result, -1));

        // The rows of the shipped table, in another order.
        void Change(ConfigGameType type, params int[] rows)
        {
            // Read from the shipped file each time, so that one change does not build on the last.
            var document = JsonNode.Parse(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", "config", $"{type}.json")))!;
            var shipped = document["Content"]!.AsArray();
            document["Version"] = ++version;
            document["Content"] = new JsonArray([.. rows.Select((from, to) =>
            {
                // A JsonNode can have only one parent, and a row may be listed twice, so each
                // place gets its own copy.
                var row = shipped[from]!.DeepClone();
                row["Id"] = to;
                return row;
            })]);
            server.Publish(type, document.ToJsonString());
        }
    }

    [Fact]
    public void Offers_are_held_for_ten_minutes_and_paid_ones_come_however_late()
    {
        (OperationCode Hold, OperationCode LetGo, OperationCode Buy, int Id, string Product)[] offers =
        [
            (OperationCode.PendingFirstIAPOffer, OperationCode.RemovePendingFirstIAPOffer, OperationCode.BuyFirstIAPOffer, 1, "first099usd"),
            (OperationCode.PendingWeeklyGemPack, OperationCode.RemovePendingWeeklyGemPack, OperationCode.BuyWeeklyGemPack, 1, "weekly499usd"),
            (OperationCode.PendingDailySpecialItem, OperationCode.RemovePendingDailySpecialItem, OperationCode.BuyDailySpecialItem, 3, "chest299usd"),
        ];
        foreach (var (hold, letGo, buy, id, product) in offers)
        {
            Assert.Equal((hold, 0), (hold, me.Ask(hold, id)));
            Assert.Equal((hold, (short)ShopErrorCode.TransactionIsUnderProcess), (hold, me.Ask(hold, id)));
            // One second before the end the offer is still held, and at 600 seconds it is free.
            // The refused requests in between do not prolong the hold.
            server.Pass(599);
            Assert.Equal((hold, (short)ShopErrorCode.TransactionIsUnderProcess), (hold, me.Ask(hold, id)));
            server.Pass(1);
            Assert.Equal((hold, 0), (hold, me.Ask(hold, id)));
            // Letting go frees the offer at once, without waiting for the ten minutes.
            Assert.Equal((letGo, 0), (letGo, me.Ask(letGo, id)));
            Assert.Equal((hold, 0), (hold, me.Ask(hold, id)));

            string late = me.Pay(product);
            // The hold has long run out when the receipt is redeemed, but the payment still
            // counts. After that the offer is owned, so it can't be held again.
            server.Pass(3_600);
            Assert.Equal((buy, 0), (buy, me.Redeem(buy, id, late).GetShort(Key.Result)));
            Assert.Equal((hold, (short)ShopErrorCode.AlreadyPossess), (hold, me.Ask(hold, id)));
        }

        // One chest is open: all of them together are not for sale today.
        Assert.Equal((short)ShopErrorCode.CannotBuy, me.Ask(OperationCode.PendingAllDailySpecialItem, 0));
        me.LetPass(days: 1);
        Assert.Equal(0, me.Ask(OperationCode.PendingAllDailySpecialItem, 0));
        // Holding all the chests together blocks each single one as well, or one could be paid for
        // twice.
        Assert.Equal((short)ShopErrorCode.TransactionIsUnderProcess, me.Ask(OperationCode.PendingDailySpecialItem, 1));
    }

    /// <summary>The operator ends a sale, while some have paid and the answer was lost.</summary>
    [Fact]
    public void What_was_paid_for_comes_as_it_was_sold()
    {
        (string Product, OperationCode Code, int Id, int Gems)[] sold =
        [
            ("gems099usd", OperationCode.InAppPurchase, 0, 200), ("first099usd", OperationCode.BuyFirstIAPOffer, 1, 300), ("weekly499usd", OperationCode.BuyWeeklyGemPack, 1, 300),
            ("chest199usd", OperationCode.BuyDailySpecialItem, 2, 250), ("chests499usd", OperationCode.BuyAllDailySpecialItem, 0, 770),
        ];
        string[] paid = [.. sold.Select(s => me.Pay(s.Product))];
        // The new tables promise 7 gems everywhere, and chest 2 is no longer listed. Any 7 in a
        // balance would show that a receipt was read against the present table instead of what was
        // sold.
        server.Publish(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, """{"Content": [{"Gem": 7}]}""");
        server.Publish(ConfigGameType.FirstIAPOfferConfigVersion, """{"Content": {"Gem": 7}}""");
        server.Publish(ConfigGameType.WeeklyGemPackConfigVersion, """{"Content": {"GemClaimNow": 7, "GemPerDay": 7}}""");
        server.Publish(ConfigGameType.DailySpecialItemConfigVersion, """{"Content": [{"ID": "1", "Gem": 7}]}""");
        server.Pass(60);
        foreach (var ((product, code, id, gems), receipt) in sold.Zip(paid))
        {
            int before = me.Balances.Gems;
            Assert.Equal((product, 0, gems), (product, me.Redeem(code, id, receipt).GetShort(Key.Result, -1), me.Balances.Gems - before));
        }

        int bought = me.Balances.Gems;
        // The daily gems were part of the sale too, so the claim brings the 50 of the day of
        // payment. The claim is made first, and the balance is read after it.
        Assert.Equal((0, bought + 50), (me.Ask(OperationCode.ClaimWeeklyGemPack), me.Balances.Gems));
    }

    /// <summary>A client may still show what the operator has just put away, or its store asks for the money already.</summary>
    [Fact]
    public void Nobody_pays_for_what_is_no_longer_there()
    {
        server.Publish(ConfigGameType.ShopSpecialBundleItemConfigVersion, $$"""{"Content": [{"ProductId": "{{Prefix}}bundle299usd", "GemReward": 300}]}""");
        server.Publish(ConfigGameType.DailySpecialItemConfigVersion, """{"Content": [{"ID": "1", "Gem": 120}, {"ID": "3", "Gem": 400}]}""");
        server.Pass(60);
        Assert.Equal([0, (short)ShopErrorCode.CannotBuy, 0], new[] { 1, 2, 3 }.Select(id => me.Ask(OperationCode.PendingDailySpecialItem, id)));
        // Lets the holds on chests 1 and 3 run out, so that the next refusal is due to the missing
        // chest 2 and not to a hold.
        server.Pass(600);
        Assert.Equal((short)ShopErrorCode.CannotBuy, me.Ask(OperationCode.PendingAllDailySpecialItem, 0));
        // The store itself refuses, and Pay then gives an empty text. Chest 1 and the remaining
        // bundle can still be paid for, so they are not in the list.
        string[] unpaid = [.. new[] { "chest099usd", "chest199usd", "chests499usd", "bundle299usd", "bundle499usd" }.Where(p => me.Pay(p).Length == 0)];
        Assert.Equal(["chest199usd", "chests499usd", "bundle499usd"], unpaid);
    }

    [Fact]
    public void A_pack_gives_each_of_its_days_once_and_then_is_for_sale_again()
    {
        // A minute before midnight UTC.
        var now = server.Time.GetUtcNow();
        // The time left until midnight, less one minute: at 15:00 that is 8 hours and 59 minutes.
        // The pack is then bought at 23:59, and the 61 seconds below lead into the next day.
        server.Time.Advance(now.Date.AddDays(1) - now.DateTime - TimeSpan.FromMinutes(1));
        Assert.Equal(0, me.Redeem(OperationCode.BuyWeeklyGemPack, 1, me.Pay("weekly499usd")).GetShort(Key.Result));
        int bought = me.Balances.Gems;
        server.Pass(61);
        // The day of purchase passes without a claim, and seven days still follow. With 50 gems a
        // day, the seventh ends at 350 above the balance after the purchase. The second claim of a
        // day is refused and brings nothing.
        for (int day = 1; day <= 7; day++)
        {
            Assert.Equal((day, 0), (day, me.Ask(OperationCode.ClaimWeeklyGemPack)));
            Assert.Equal((day, (short)ShopErrorCode.CannotBuy, bought + (50 * day)), (day, me.Ask(OperationCode.ClaimWeeklyGemPack), me.Balances.Gems));
            me.LetPass(days: 1);
        }

        Assert.Equal(((short)ShopErrorCode.CannotBuy, (short)0), (me.Ask(OperationCode.ClaimWeeklyGemPack), me.Ask(OperationCode.PendingWeeklyGemPack)));
    }

    [Fact]
    public void Bundles_open_one_after_the_other_and_their_counters_last_a_day()
    {
        Assert.Equal("0: 0 0 0 0 0 0", Bundles());
        me.Redeem(OperationCode.BuySpecialBundle, 0, me.Pay("bundle299usd"));
        me.Redeem(OperationCode.BuySpecialBundle, 0, me.Pay("bundle299usd"));
        me.Redeem(OperationCode.BuySpecialBundle, 1, me.Pay("bundle499usd"));
        // The number in front is the bundle now open, and the others count today's purchases by
        // bundle. Buying the first one twice and the second one once opens the one with Id 2.
        Assert.Equal("2: 2 1 0 0 0 0", Bundles());
        me.LetPass(days: 1);
        me.Redeem(OperationCode.BuySpecialBundle, 0, me.Pay("bundle299usd"));
        // A new day clears the counters but keeps the open bundle. Buying the first one again does
        // not set it back.
        Assert.Equal("2: 1 0 0 0 0 0", Bundles());

        // The next season begins with the first one again.
        Assert.True(server.Game.Get<Timetable>().Enter(TimedEvent.SpecialBundle, EventPhase.Running));
        Assert.Equal("0: 0 0 0 0 0 0", Bundles());

        string Bundles()
        {
            // Taken from a fresh login, so it is what a client is told and not the server's own
            // record.
            var told = me.Enter().GetCustomParameters(Key.UserSpecialBundle)!;
            return $"{told.GetInt(Key.CurrentId)}: {string.Join(' ', told.GetObjects(Key.RewardUserSpecialBundles)!)}";
        }
    }

    [Fact]
    public void Players_from_before_the_store_are_offered_all_of_it()
    {
        // Replaces the stored offers by a document in which everything is empty or false. The
        // server has to be killed afterwards, so that it reads this and does not go on with what
        // it has in memory.
        server.Store.Write("INSERT OR REPLACE INTO document(account, kind, json) VALUES(?1, 'offer', ?2)", me.Id, """{"GemPacks":{},"IsCanShowFirstIAPOffer":false,"BoughtBundles":[],"Weekly":null,"Monthly":null,"Daily":null}""");
        server.Kill();
        var told = me.Enter();
        Assert.Equal(
            (true, 6, "None", "None", 3),
            (told.GetBool(Key.IsCanShowFirstIAPOffer), told.GetCustomParameters(Key.UserSpecialBundle)!.GetObjects(Key.RewardUserSpecialBundles)!.Length, Pack(Key.WeeklyGemPack), Pack(Key.MonthlyGemPack),
                told.GetCustomParameters(Key.DailyChest)!.GetObjects(PackKey.Items)!.Length));

        string? Pack(byte key) => told.GetCustomParameters(key)!.GetString(PackKey.Status);
    }

    /// <summary>A player with a device, and with the credential that the login gives for the web.</summary>
    private sealed class Player
    {
        private readonly TestServer server;
        /// <summary>
        /// Empty until the first login, which makes the account. Later logins send it and so come
        /// back to the same account.
        /// </summary>
        private string key = "";
        private Caller caller = null!;
        private string credential = "";

        public Player(TestServer server)
        {
            this.server = server;
            Enter();
        }

        public (int Gems, long Coins, int Keys) Balances
        {
            get
            {
                // Looked up anew at each use, since an account object from before a kill would no
                // longer be the server's.
                var account = server.Game.Accounts.Find(Id)!;
                return ((int)account[CurrencyType.Gem], account[CurrencyType.Coin], (int)account[CurrencyType.Key]);
            }
        }

        public string Id { get; private set; } = "";

        /// <summary>Logs in, also after the server was killed or has closed the silent link.</summary>
        public CustomParameter Enter()
        {
            caller = server.Call();
            // The key is kept when the answer brings none, while the web credential is taken from
            // the latest login.
            var record = key.Length == 0 ? caller.Login() : caller.Login((Key.SigningKey, key));
            (Id, key, credential) = (record.GetString(Key.UserId)!, record.GetString(Key.SigningKey) ?? key, record.GetString(Key.WebCredential)!);
            return record;
        }

        /// <summary>Pays in the test store; gives the receipt, or nothing if the store refuses.</summary>
        public string Pay(string product, string? transaction = null)
        {
            Enter();
            // Without a given transaction each call is a new payment. With one, the caller can
            // repeat a payment or try to use it for another product.
            var order = new JsonObject { ["Transaction"] = transaction ?? $"t{++transactions}", ["Product"] = Prefix + product };
            var answer = server.Game.Web.AnswerAsync("POST", $"/api/1/StoreReceipt/{Id}", credential, order.ToJsonString());
            // The server does its work when its queue is run, so this has to come before Result,
            // which waits for the answer.
            server.Game.RunPending();
            return (string?)JsonNode.Parse(answer.Result.Body)!["Content"]?["Receipt"] ?? "";
        }

        public CustomParameter Redeem(OperationCode code, int id, string receipt)
        {
            Enter();
            // The number is sent in two forms, as the Id of a row and as the text of a chest's
            // item, so that one method serves all kinds of goods.
            return new(caller.Ask(code, new() { [ShopKey.UserId] = Id, [ShopKey.Receipt] = receipt, [ShopKey.Id] = id, [Key.DailyChest] = new Map { [PackKey.ItemId] = $"{id}" } }).Parameters);
        }

        /// <summary>As the operator can.</summary>
        public void LetPass(int days) => Assert.Contains("done", new ServerConsole(server.Game).Run($"offers {Id} {days}"));

        /// <summary>
        /// Sends no receipt and gives only the result code. The default of 1 suits the weekly
        /// claim, which has no number of its own.
        /// </summary>
        public short Ask(OperationCode code, int id = 1)
        {
            Enter();
            return new CustomParameter(caller.Ask(code, new() { [ShopKey.UserId] = Id, [Key.DailyChest] = new Map { [PackKey.ItemId] = $"{id}" } }).Parameters).GetShort(Key.Result);
        }
    }
}
