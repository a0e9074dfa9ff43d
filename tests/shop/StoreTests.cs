/*
 * Plays purchases in a headless game against a test server and checks that each payment brings its
 * goods once, through kills, lost links, a full disk and damaged files. Start builds a world over
 * the device folder and logs in, Buy presses a button in the store's window, Kill carries only the
 * files on disk to a new folder, and Settle waits until no payment is open. The server's records
 * outlive the game's restarts, so they show what was given for what was paid. One test drives
 * Receipts directly, with Counter as both its store and its sender.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Money paid against goods received, whatever breaks on the way.</summary>
public sealed class StoreTests : IDisposable
{
    private const string Records = "preferences.json";
    private const string Payments = "test-store.json";
    private readonly TestServer server = new();
    /// <summary>
    /// Kill replaces this folder with a copy, so paths have to be built from the field anew each
    /// time.
    /// </summary>
    private DirectoryInfo folder = Directory.CreateTempSubdirectory("device");
    private World? world;

    public void Dispose()
    {
        world?.Dispose();
        server.Dispose();
        // The data folder is shared by the whole process, and a fresh one keeps later tests from
        // reading this device's files.
        DataFolder.Use(Directory.CreateTempSubdirectory("data-").FullName);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    /// <summary>The game is killed a frame later each time, until the purchase was through before it.</summary>
    [AvaloniaTheory]
    [InlineData(IAPProductType._199usd, 1, false)]
    [InlineData(IAPProductType._bundle299usd, 0, true)]
    [InlineData(IAPProductType._weeklyGemPack, 1, true)]
    [InlineData(IAPProductType._dailyChest499, 0, false)]
    public void Killed_at_any_moment_the_game_brings_what_was_paid_for_once(IAPProductType type, int id, bool isServerKilled)
    {
        Start();
        string me = Me.UserId;
        int paid = 0;
        // The counter is both the round and the number of steps between paying and the kill: round
        // 0 kills at once, round 3 after three steps. Each round buys once more, so the receipts
        // add up.
        for (bool wasThrough = false; !wasThrough; paid++)
        {
            Assert.InRange(paid, 0, 30);
            BeginAnew(me);
            Buy(type, id);
            for (int i = 0; i < paid; i++)
            {
                Step();
            }

            // Read before the restart, since Settle ends only when nothing is under way and would
            // make the answer the same in every round.
            wasThrough = !IsUnderWay;
            Kill();
            if (isServerKilled)
            {
                server.Kill();
            }

            Start();
            Settle();
            // After round 2 the server must have answered three receipts; two would mean a lost
            // payment and four a double one. The repeated number only shows the round when the
            // check fails.
            Assert.Equal((paid + 1, paid + 1), (paid + 1, Given(me)));
        }

        // With fewer than three rounds, at most one kill would have hit an open purchase.
        Assert.InRange(paid, 3, 30);
    }

    [AvaloniaFact]
    public void What_is_paid_while_the_server_is_away_comes_when_it_is_back()
    {
        Start();
        string me = Me.UserId;
        var web = Http.Local;
        Http.Local = static (_, _, _, _) => Task.FromException<HttpReply>(new HttpRequestException("Nobody answers."));
        Buy(IAPProductType._199usd, 1);
        world!.Pass(59);
        // Until a minute is over the same product still answers ProductPending but opens no
        // window; after one more second it is sold again.
        Assert.Equal(IAPBuyState.ProductPending, IAPManager.BuyProduct(1, IAPProductType._199usd));
        Assert.Null(Till);
        world.Pass(1);
        Buy(IAPProductType._199usd, 1);
        Buy(IAPProductType._099usd, 0, TestStoreChoice.Cancel);
        Assert.Equal(0, Given(me));

        // Now the link is lost too, with the store's window open; a player who is logged out can't buy.
        IAPManager.BuyProduct(2, IAPProductType._499usd);
        // The window of the last purchase stays open through the logout, so its payment is made
        // while nobody is logged in and still has to reach the player who began it.
        world.IsServerDown = true;
        world.Link!.IsCut = true;
        world.StepUntil(static () => Me.UserId.Length == 0, 60);
        Till!.payBtn.Press();
        Assert.Equal(IAPBuyState.UnInitialized, IAPManager.BuyProduct(0, IAPProductType._099usd));
        world.Pass(10);

        (Http.Local, world.IsServerDown) = (web, false);
        world.StepUntil(static () => NetworkingPeer.connected, 60);
        SelectLoginPopup.Begin();
        Until(() => Given(me) == 3);
        Settle();
        // 100 gems from the start, 400 for the first purchase of pack 1, 210 for its second and
        // 1000 for pack 2 make 1710; the cancelled pack 0 adds nothing.
        Assert.Equal((100 + 400 + 210 + 1000, 0, 2, 1), (Me.UserCurrency.Gem, IAPCount(0), IAPCount(1), IAPCount(2)));
        Assert.False(Me.FirstIAPOffer.isCanShowFirstIAPOffer);
    }

    [AvaloniaFact]
    public void What_is_paid_later_waits_for_its_buyer_whoever_plays_meanwhile()
    {
        Start();
        var (me, key) = (Me.UserId, StoredIdentity.SigningKey);
        Buy(IAPProductType._firstIAP, 1, TestStoreChoice.Later);
        world!.Pass(2);
        Assert.False(PopupManager.instance!.loadingController.IsVisible);
        Kill();

        Start(static () => StoredIdentity.Clear());
        string other = Me.UserId;
        Assert.NotEqual(me, other);
        world!.Pass(70);
        Buy(IAPProductType._firstIAP, 1);
        // Settle would not return here, because the first player's payment is still open in this
        // device's files.
        Until(() => Given(other) == 1);
        Assert.Equal((0, 400), (Given(me), Gems(other)));
        Kill();

        Start(() => StoredIdentity.Replace(key));
        Settle();
        Assert.Equal((me, 1, 1, 400, 400), (Me.UserId, Given(me), Given(other), Me.UserCurrency.Gem, Gems(other)));
        Assert.False(Me.FirstIAPOffer.isCanShowFirstIAPOffer);
    }

    /// <summary>The store's window doesn't tell what is in the pack.</summary>
    [AvaloniaFact]
    public void Nobody_pays_for_a_pack_that_the_operator_changes_while_the_store_asks_for_the_money()
    {
        Start();
        Assert.Equal(IAPBuyState.ProductPending, IAPManager.BuyProduct(1, IAPProductType._199usd));
        server.Publish(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, """{"Content": [{}, {"Gem": 7}]}""");
        world!.Pass(62);
        Till!.payBtn.Press();
        Assert.Equal((false, false, PopupType.MessageBox), (IsUnderWay, PopupManager.instance!.loadingController.IsVisible, PopupManager.currentPopup?.popupType));

        Buy(IAPProductType._199usd, 1);
        Settle();
        // Only the second purchase counts, and it follows the new list: the pack of 7 gems brings
        // 14 here, on top of the 100 from the start.
        Assert.Equal((1, 100 + 14), (Given(Me.UserId), Me.UserCurrency.Gem));
    }

    /// <summary>The server's disk is full for a moment.</summary>
    [AvaloniaFact]
    public void What_the_server_could_not_keep_is_asked_for_again_in_a_minute()
    {
        Start();
        Fill();
        Buy(IAPProductType._199usd, 1);
        // The first try fails within this time, and the player is no longer kept waiting at its
        // end. The next one must succeed within the 15 allowed after Empty, so about a minute
        // after the payment.
        world!.Pass(50);
        Assert.Equal((0, false), (Given(Me.UserId), PopupManager.instance!.loadingController.IsVisible));
        Empty();
        world.StepUntil(() => Given(Me.UserId) == 1, 15);
        Settle();
        Assert.Equal(500, Me.UserCurrency.Gem);
    }

    /// <summary>Another player on this computer deletes his account.</summary>
    [AvaloniaFact]
    public void A_receipt_on_its_way_outlasts_what_others_do_on_this_computer()
    {
        Start();
        var (me, key) = (Me.UserId, StoredIdentity.SigningKey);
        Fill();
        Buy(IAPProductType._199usd, 1);
        world!.Pass(2);
        Kill();
        Empty();

        Start(static () => StoredIdentity.Clear());
        world!.Pass(6);
        var dialog = (DeleteAccountPopup)PopupManager.ShowPopup(PopupType.DeleteAccount, [false])!;
        dialog.inputField.Text = Me.DisplayName;
        world.Click(dialog.buttonDelete);
        world.StepUntil(static () => PopupManager.currentPopup == null, 5);
        // Written at once, since Kill keeps only what is on the disk, and a deletion that wiped
        // too much would otherwise go unseen.
        DataFolder.Save();
        Kill();

        Start(() => StoredIdentity.Replace(key));
        Settle();
        Assert.Equal((me, 1, 500), (Me.UserId, Given(me), Me.UserCurrency.Gem));
    }

    /// <summary>The disk can lose either of the two files, or bring back an older one.</summary>
    [AvaloniaFact]
    public void Lost_damaged_and_old_notes_cost_nobody_anything()
    {
        Start();
        string me = Me.UserId;
        Buy(IAPProductType._199usd, 1);
        // The store's file with the payment still open, put back below to play a disk that returns
        // an older state.
        string paid = Text(Payments);
        Kill();
        File.Delete(Path.Combine(folder.FullName, Records));
        Start();
        Settle();
        Assert.Equal((1, 500), (Given(me), Me.UserCurrency.Gem));

        // The store brings it again: what was captured is not sent, and when that is forgotten too, the server knows.
        foreach (bool isForgotten in (bool[])[false, true])
        {
            Kill();
            File.WriteAllText(Path.Combine(folder.FullName, Payments), paid);
            if (isForgotten)
            {
                File.Delete(Path.Combine(folder.FullName, Records));
            }

            Start();
            Settle();
            Assert.Equal((isForgotten, 1, 500), (isForgotten, Given(me), Me.UserCurrency.Gem));
        }

        // A record that can't be read keeps nothing out.
        Preferences.Current.Set($"{me}_DelayReceipt_com.dorvik.velmora.gems199usd", "{\"UserId\":");
        // The same product as in the broken record, which must not stand in the way: 500 gems and
        // 210 for a repeated purchase make 710.
        Buy(IAPProductType._199usd, 1);
        Until(() => Given(me) == 2);
        Settle();
        Assert.Equal(710, Me.UserCurrency.Gem);
    }

    /// <summary>Several puzzles can be sold as one product.</summary>
    [AvaloniaFact]
    public void Payments_that_wait_bring_what_each_was_made_for()
    {
        world = new World();
        var counter = new Counter();
        var puzzle = IAPProductItem.ReadAll(Runtime.Content.Text(IAPProductItem.File)!).First(static p => p.Class == PurchaseClass.PuzzleBundle);
        var receipts = new Receipts([puzzle], counter, counter, new Preferences());
        foreach (int id in (int[])[1, 2, 3])
        {
            receipts.Begin(puzzle, id, id * 60_000);
            receipts.Defer(puzzle, new($"{id}", puzzle.productId, ""));
        }

        receipts.Begin(puzzle, 4, 240_000);
        receipts.Drop(puzzle);
        foreach (int id in (int[])[2, 3, 1])
        {
            Assert.Equal(Delivery.Kept, receipts.TakePurchase(puzzle, new($"{id}", puzzle.productId, $"receipt {id}")));
            world.Step(2);
        }

        // The receipts came in another order than the purchases, so matching by age would pair
        // purchase 1 with receipt 2. Purchase 4 was dropped and must not turn up for any of them.
        Assert.Equal(["2: receipt 2", "3: receipt 3", "1: receipt 1"], counter.Brought);
    }

    /// <summary>From here on the server can sign a receipt, but give nothing for it.</summary>
    private void Fill()
    {
        server.Game.Failed = static _ => { };
        // New rows still go in, so a receipt can be signed, but the update that would record its
        // answer fails. A temporary trigger lasts only as long as its database connection.
        server.Store.Write("CREATE TEMP TRIGGER full BEFORE UPDATE ON receipt BEGIN SELECT RAISE(FAIL, 'The disk is full.'); END");
    }

    /// <summary>
    /// Needs a Fill before it, as dropping a trigger that doesn't exist is an error in SQLite.
    /// </summary>
    private void Empty() => server.Store.Write("DROP TRIGGER full");

    /// <summary>
    /// Looks at the files and not at the game, and counts the open payments of all players of this
    /// device. An empty JSON list or object is two characters long and a missing file reads as
    /// empty text, so only a longer text means an open payment.
    /// </summary>
    private bool IsUnderWay => Text(Payments).Length > 2 || Text(Records).Contains("_DelayReceipt");

    private string Text(string file) => Path.Combine(folder.FullName, file) is var path && File.Exists(path) ? File.ReadAllText(path) : "";

    /// <summary>How many payments of this player the server has answered with goods.</summary>
    private int Given(string player) => server.Store.First("SELECT count(*) FROM receipt WHERE account=?1 AND verdict=0", static r => r.GetInt32(0), player);

    private int Gems(string player) => (int)server.Game.Accounts.Find(player)![CurrencyType.Gem];

    private static int IAPCount(int pack) => IngameManager.instance.configGame.shopGemInAppPurchaseItems[pack].IAPCount;

    /// <summary>
    /// The data folder is set before Preferences are taken for the world, and identify runs before
    /// the connection, so that the login uses the key it has stored or cleared.
    /// </summary>
    private void Start(Action? identify = null)
    {
        DataFolder.Use(folder.FullName);
        world = new World(preferences: Preferences.Current, secrets: Preferences.Protected, server: server);
        Ground.Use(world.Game.Stage);
        identify?.Invoke();
        world.Connect();
        SelectLoginPopup.Begin();
        world.StepUntil(static () => IAPManager.HasInit, 20);

        // Preferences are written half a second late, and no player buys sooner than that.
        DataFolder.Save();
    }

    /// <summary>Kills the game: only what had reached the disk is left. The server still does what it was asked, but nobody hears the answer.</summary>
    private void Kill()
    {
        server.Game.RunPending();
        var next = Directory.CreateTempSubdirectory("device");
        // Copied before the world is disposed, so that whatever it may still write on its way out
        // stays behind in the old folder. Subfolders are not copied.
        foreach (var file in folder.EnumerateFiles())
        {
            file.CopyTo(Path.Combine(next.FullName, file.Name));
        }

        world!.Dispose();
        (world, folder) = (null, next);
    }

    /// <summary>
    /// Returns once the button is pressed, with the purchase still on its way; Until or Settle
    /// waits for the goods.
    /// </summary>
    private void Buy(IAPProductType type, int id, TestStoreChoice choice = TestStoreChoice.Pay)
    {
        Assert.Equal(IAPBuyState.ProductPending, IAPManager.BuyProduct(id, type));
        world!.StepUntil(() => Till != null, 5);
        (choice == TestStoreChoice.Pay ? Till!.payBtn : choice == TestStoreChoice.Later ? Till!.laterBtn : Till!.cancelBtn).Press();
    }

    private TestStoreView? Till => world!.Game.Stage.Top.Children.OfType<TestStoreView>().FirstOrDefault();

    /// <summary>The web answers in time of its own.</summary>
    private void Step()
    {
        world!.Step();
        Thread.Sleep(1);
    }

    /// <summary>
    /// Checks before the first step, so a condition that already holds costs no time. One that
    /// never holds fails the test after 4,001 steps instead of hanging it.
    /// </summary>
    private void Until(Func<bool> done)
    {
        for (int i = 0; !done(); i++)
        {
            Assert.InRange(i, 0, 4_000);
            Step();
        }
    }

    /// <summary>Steps until nothing is open any more, and what has flown has landed.</summary>
    private void Settle()
    {
        Until(() => !IsUnderWay);
        world!.Pass(1);
        Assert.Equal(Gems(Me.UserId), Me.UserCurrency.Gem);
    }

    /// <summary>Offers that can be had once are for sale again.</summary>
    private void BeginAnew(string player) => Assert.Contains("done", new ServerConsole(server.Game).Run($"offers {player} new"));

    /// <summary>A store and a server that do what they are asked at once.</summary>
    private sealed class Counter : IStore, IReceiptSender
    {
        public List<string> Brought { get; } = [];

        public string UserId => "me";

        public int? ItemOf(IAPProductItem product) => null;

        /// <summary>
        /// Decides inside the call, so Receipts hears onDecided before Send returns, and onSilence
        /// is never used.
        /// </summary>
        public void Send(IAPProductItem product, ReceiptRecord record, Action onDecided, Action onSilence)
        {
            Brought.Add($"{record.Id}: {record.Receipt}");
            onDecided();
        }

        public void Open(IReadOnlyList<IAPProductItem> products, IStoreListener listener)
        {
        }

        public StoreProduct? Find(string productId) => null;

        public void Buy(string productId)
        {
        }

        public void Deliver()
        {
        }
    }
}
