/*
 * Checks when a changed balance counts and what the player sees until then. The constructor gives
 * the wallet 1,000 coins, 10 gems and 3 keys and puts a chest on the stage, from which gains fly
 * to the top bar. Tests change balances through a server answer, a mail or the wallet itself, let
 * the time of the headless world pass, and compare the wallet with the screen. The expected
 * numbers start from that wallet, and Wallet and Bar look up the game's singletons anew at each
 * use.
 */
using System.Net;
using System.Text;
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>How balances change before the player's eyes.</summary>
public sealed class CurrencyTests : IDisposable
{
    private readonly World world = new();
    /// <summary>
    /// A transparent background still takes clicks in Avalonia, while a missing one would let them
    /// through. One test clicks the chest as a place outside the bar.
    /// </summary>
    private readonly View chest = new() { Width = 50, Height = 50, Background = Avalonia.Media.Brushes.Transparent };

    public CurrencyTests()
    {
        (Wallet.Coin, Wallet.Gem, Wallet.Key) = (1_000, 10, 3);
        IngameManager.instance.ShowTopBarCurrency = true;
        world.Game.Stage.Views.Children.Add(chest);
        // The frames give the chest and the bar a layout, so that flights have places on the
        // screen to start and end.
        world.Step(2);
    }

    private static UserCurrency Wallet => GameManager.instance.dataCenter.applicationUser.UserCurrency;
    private static TopBarCurrencyController Bar => IngameManager.instance.topBarCurrencyController;

    /// <summary>An answer brings a balance, which flies from there.</summary>
    internal static void Win(Control from, byte balance, long value)
    {
        var answer = new CustomOperationResponse();
        // The value is the new total and not the gain: 1,500 coins told to a wallet of 1,000 make
        // 500 fly.
        answer.SetOperationResponse(Message.Reply(OperationCode.RefillCoin, ErrorCode.Ok, null, new() { [PlayerParameterCode.UserCurrency] = new Dictionary<byte, object?> { [balance] = value } }));
        IngameManager.instance.currencyManager.TakeWinnings(answer, from).Fly(from);
    }

    /// <summary>
    /// Seconds is when the callback is due: 0 means within the call itself, one frame means that
    /// there was nothing to show, and 0.5 is the full flight. A chest that goes away in mid-flight
    /// neither shortens the wait nor swallows the callback.
    /// </summary>
    [AvaloniaFact]
    public void Whoever_waits_for_a_flight_hears_once_whatever_becomes_of_it()
    {
        (string Case, long Amount, CurrencyType Type, Action? Before, Action? Meanwhile, double Seconds)[] cases =
        [
            ("nothing to fly", 0, CurrencyType.Coin, null, null, 0),
            ("a loss", -5, CurrencyType.Coin, null, null, 0),
            ("a flight", 5_000_000_000, CurrencyType.Coin, null, null, 0.5),
            ("its start goes away on the way", 5, CurrencyType.Gem, null, Leave, 0.5),
            ("its start has gone before", 5, CurrencyType.Gem, Leave, null, World.Frame.TotalSeconds),
            ("no picture of it", 5, CurrencyType.GemPack, null, null, World.Frame.TotalSeconds),
        ];
        foreach (var (name, amount, type, before, meanwhile, seconds) in cases)
        {
            before?.Invoke();
            int heard = 0;
            CurrencyEffectManager.SetCurrencyEffect(chest, Bar.Target(type)!, amount, 0.5, type, () => heard++);
            meanwhile?.Invoke();
            // A callback heard before any step counts as 0 s. Otherwise the steps taken are turned
            // into seconds, and the check below allows 0.04 s either way because time moves in
            // whole frames.
            double waited = heard > 0 ? 0 : world.StepUntil(() => heard > 0, 2) * World.Frame.TotalSeconds;
            Assert.True(Math.Abs(waited - seconds) < 0.04, $"{name}: heard after {waited} s.");
            // One more second gives a wrong second callback the time to show up.
            world.Pass(1);
            Assert.Equal((name, 1), (name, heard));
            // Two cases take the chest off the stage. It goes back so that the next case starts
            // from the same place.
            if (!chest.IsAttachedToVisualTree())
            {
                world.Game.Stage.Views.Children.Add(chest);
            }
        }

        void Leave() => world.Game.Stage.Views.Children.Remove(chest);
    }

    [AvaloniaFact]
    public void The_newest_word_of_the_server_about_a_balance_holds()
    {
        // Two gains one after the other: both land, the second last.
        Win(chest, PlayerParameterCode.Coin, 1_500);
        world.Pass(0.2);
        Win(chest, PlayerParameterCode.Coin, 1_800);
        // The first gain started 0.55 s ago and has landed, while the second is 0.35 s on its way.
        // After 0.3 s more the second has landed too.
        world.Pass(0.35);
        Assert.Equal(1_500, Wallet.Coin);
        world.Pass(0.3);
        Assert.Equal(1_800, Wallet.Coin);

        // Spent while the gain was under way.
        Win(chest, PlayerParameterCode.Gem, 60);
        world.Pass(0.2);
        // The answer told 60, a gain of 50 on 10 gems. When it lands, setting the told total would
        // give 60 and adding the gain 90, but the newer 40 has to stay.
        Wallet.Gem = 40;
        world.Pass(1);
        Assert.Equal(40, Wallet.Gem);

        // A loss told after a gain counts at once and stays.
        Win(chest, PlayerParameterCode.Key, 9);
        // 1 is below the 3 keys in the wallet, so it is a loss and does not fly. The 9 still under
        // way must not overwrite it on landing.
        Win(chest, PlayerParameterCode.Key, 1);
        Assert.Equal(1, Wallet.Key);
        world.Pass(1);
        Assert.Equal(1, Wallet.Key);
    }

    /// <summary>
    /// The same changes are sent in two forms, ToStore and ToFly, and both must leave the client
    /// with the balances of the server's account.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Client_and_server_agree_on_every_balance_after_a_deal(bool isByName)
    {
        StoredIdentity.Clear();
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        var user = GameManager.instance.dataCenter.applicationUser;
        world.StepUntil(() => user.UserId.Length > 0, 10);
        var game = world.Server.Game;
        var account = game.Accounts.Find(user.UserId)!;
        var answer = new CustomOperationResponse();
        game.Post(() =>
        {
            game.Get<Gifts>().Give(account, Enum.GetValues<GiftType>().Select(static type => new Gift(type, 7)), "Test");
            game.Get<Till>().Sell(account, CurrencyType.Gem, 100, "Test");
            answer.SetOperationResponse(Message.Reply(OperationCode.RefillCoin, ErrorCode.Ok, null, isByName ? account.Changes.ToStore() : account.Changes.ToFly()));
        });
        // The posted work both changes the account and fills the answer, so it has to run before
        // the answer is taken below.
        world.Step();
        IngameManager.instance.currencyManager.TakeWinnings(answer, chest).Fly(chest);
        world.Pass(1);
        var shared = Balance.All.Where(static b => b.Value.Key != 0).ToArray();
        // Each amount is paired with its key, so a failure shows which balance differs. Balances
        // with key 0 are left out above.
        Assert.Equal(shared.Select(b => (b.Key, account[b.Key])), shared.Select(b => (b.Key, b.Value.Get(user))));
        // The 100 gems sold are in both numbers: alone as gems spent, and in the experience
        // together with a gift of 7.
        Assert.Equal((107, 100), (user.UserVip.Exp, user.UserAchievement.SpendGem));
    }

    [AvaloniaFact]
    public void The_bar_counts_gains_up_and_shows_all_else_at_once()
    {
        var coins = Bar.GetVisualDescendants().OfType<CurrencyPill>().First().Counter;
        Assert.Equal("1K", coins.Text);
        Wallet.Coin = 9_500;
        world.Pass(0.2);
        // After 0.2 s the counter is between the old 1,000 and the new 9,500. The number is kept
        // to prove that the next gain does not start over from below it.
        long reached = coins.Shown;
        Assert.InRange(reached, 1_001, 9_499);

        // A newer gain goes on from there.
        Wallet.Coin = 20_000;
        world.Step(2);
        Assert.InRange(coins.Shown, reached, 19_999);
        world.Pass(0.6);
        Assert.Equal("20K", coins.Text);

        Wallet.Coin = 50_000;
        world.Pass(0.1);
        Wallet.Coin = 700;
        // No step lies between the loss and this check, so the counter has to drop at once. The
        // second that follows proves that the count towards 50,000 does not go on.
        Assert.Equal("700", coins.Text);
        world.Pass(1);
        Assert.Equal("700", coins.Text);

        // What changed behind another screen is no news when the bar comes back.
        IngameManager.instance.ShowTopBarCurrency = false;
        Wallet.Coin = 5_000;
        IngameManager.instance.ShowTopBarCurrency = true;
        Assert.Equal("5K", coins.Text);
    }

    /// <summary>
    /// The text follows a new balance without a step, while a change of language gets a frame
    /// before the check. Only the separators differ between the two languages.
    /// </summary>
    [AvaloniaFact]
    public void A_full_number_follows_its_balance_and_the_language()
    {
        var text = new ShowFullNumberCurrency { Currency = CurrencyType.PigSkin };
        world.Game.Stage.Views.Children.Add(text);
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Step();
        Wallet.PigSkin = 1_234_567;
        Assert.Equal("1,234,567", text.Text);
        LocalizationManager.ChooseLanguage(SystemLanguage.Vietnamese);
        world.Step();
        Assert.Equal("1.234.567", text.Text);
    }

    [AvaloniaFact]
    public void A_description_closes_at_any_press()
    {
        var pills = Bar.GetVisualDescendants().OfType<CurrencyPill>().ToArray();
        // Each press is paired with the index expected after it: pill 0 opens, pill 1 takes over,
        // pill 1 again closes and gives -1, and pill 3 opens.
        int[] presses = [0, 1, 1, 3], open = [0, 1, -1, 3];
        // Select is lazy, so the clicks happen one by one as the comparison walks through the
        // sequence.
        Assert.Equal(open, presses.Select(i =>
        {
            world.Click(pills[i]);
            return Bar.indexGroupCurrency;
        }));
        world.Click(chest);
        Assert.Equal(-1, Bar.indexGroupCurrency);
    }

    [AvaloniaFact]
    public void A_gift_by_mail_touches_only_the_balances_it_names()
    {
        (Wallet.Trophy, Wallet.PigSkin) = (4, 70);
        Answer("Mail");
        // With no mail popup open, coins and trophies both count at once. With one open, the
        // second answer leaves the coins at 1,000 until they have flown, while the trophy counts
        // right away.
        Assert.Equal((2_000, 5), (Wallet.Coin, Wallet.Trophy));
        (Wallet.Coin, Wallet.Trophy) = (1_000, 4);
        PopupManager.ShowPopup(new PopupItem(PopupType.Mail, static () => new PopupBase()));
        Answer("Mail");
        Assert.Equal((1_000, 5), (Wallet.Coin, Wallet.Trophy));
        world.Pass(1);
        // Gems, pig skins and keys are not in the mail and keep their amounts; a missing name must
        // not be read as zero.
        Assert.Equal((2_000, 10, 70, 3), (Wallet.Coin, Wallet.Gem, Wallet.PigSkin, Wallet.Key));

        void Answer(string operation)
        {
            Http.Local = (_, _, _, _) =>
            {
                byte[] text = Encoding.UTF8.GetBytes("""{"OperationCode": "$", "Content": {"Currency": {"Coin": 2000, "Trophy": 5}}}""".Replace("$", operation, StringComparison.Ordinal));
                return Task.FromResult(new HttpReply(HttpStatusCode.OK, text));
            };
            Task? request = null;
            // The request is null until the delegate has run, so the wait below relies on Enter
            // running it before it returns.
            world.Game.Loop.Enter(() => request = AWSManager.Instance.SendRequestAsync("Mail/", "{}", delayNextRequestTime: 0));
            world.WaitUntil(() => request!.IsCompleted);
            world.Step();
        }
    }

    public void Dispose() => world.Dispose();
}
