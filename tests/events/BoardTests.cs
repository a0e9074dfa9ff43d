/*
 * Checks that rewards taken on the screens match what the server books, and that fields and lists
 * behave when they are used again. Before each test the constructor logs in a new player and gives
 * the account enough progress for something to be claimable on each screen under test. The tests
 * then open popups, press what a player would press and compare the account on the server with the
 * client's own balances. Do changes the server at once, and it takes a Pass of the world until the
 * client knows of it.
 */
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>What a player can take every day and in the events, on the screens and against the real server.</summary>
public sealed class BoardTests : IDisposable
{
    private static readonly CurrencyType[] Counted =
        [CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin, CurrencyType.Key, CurrencyType.Trophy, CurrencyType.VipCoin, CurrencyType.EventItem];

    /// <summary>
    /// The fixed seed makes the server's draws, such as the wheel, come out the same on each run.
    /// </summary>
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };
    private readonly Account account;

    public BoardTests()
    {
        world.LogIn();
        // Only known after the login, which gives the client its user id.
        account = world.Server.Game.Accounts.Find(Me.UserId)!;
        // One action for all the preparations, which run in order: the 25 gems that are spent come
        // out of the 100 given just before. The achievements and quests are edited directly, so
        // TellParts has to send them to the client.
        Do(() =>
        {
            var (game, done) = (world.Server.Game, account.Edit(PlayerRecords.Achievement));
            (done.Vessok, done.BattleCount) = (5, 10);
            account.Edit(PlayerRecords.Quest).CountQuest(QuestType.BasicD0, 10);
            account.TellParts(PlayerParameterCode.UserAchievement, PlayerParameterCode.UserDailyQuest);
            game.Get<Gifts>().Give(account, [new(GiftType.Gem, 100), new(GiftType.PigSkin, 60)], "Test");
            game.Get<Till>().Sell(account, CurrencyType.Gem, 25, "Test");
            // Gives 12 event items through the first console command, so this relies on that
            // command staying first.
            game.Get<EventItems>().ConsoleCommands[0].Run([account.Id, "12"]);
            game.Get<Hunt>().CountPigs(account, 2);
            game.OnCounted(account);
        });
        // Time for the client to receive all of this, before a test reads its balances.
        world.Pass(2);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    [AvaloniaFact]
    public void What_is_taken_on_the_screens_is_what_the_server_pays()
    {
        // The badges before anything is taken, to be compared at the end.
        string[] badges = [Badges];
        (PopupType Screen, int Tab, string Button, bool IsAsked)[] ways =
        [
            (PopupType.THG, 0, "dailyRequestBtn", false), (PopupType.THG, 0, "ButtonPigSkinTurnIn", false), (PopupType.THG, 1, "claimBtn", false),
            (PopupType.Archievement, 2, "claimBtn", false), (PopupType.Attendance, 0, "buttonClaim", false),
            (PopupType.AnnouncementBoard, 1, "doiBtn", true), (PopupType.AnnouncementBoard, 3, "buttonClaim", false), (PopupType.AnnouncementBoard, 4, "buttonOpen", false),
            (PopupType.AnnouncementBoard, 5, "buttonClaim", false), (PopupType.AnnouncementBoard, 6, "buttonClaim", false), (PopupType.AnnouncementBoard, 7, "freeSpinBtn", false),
        ];
        // Each row is one way to be paid: the screen, its tab, the name of the button and whether
        // the game asks back first. The rows share one account, so a later one starts from what
        // the earlier ones left.
        foreach (var (type, tab, name, isAsked) in ways)
        {
            var screen = PopupManager.ShowPopup(type)!;
            world.Pass(1);
            // Takes the first tabs found, which are the screen's outer ones. A screen without tabs
            // is left as it is.
            screen.GetVisualDescendants().OfType<Tabs>().FirstOrDefault()?.SelectedIndex = tab;
            world.Pass(1);
            // Copied into an array at once. A lazy query would read the account again later and
            // never differ from it.
            var before = Counted.Select(c => account[c]).ToArray();
            // The name alone isn't enough, since rows of a list repeat it: the first one that can
            // be seen and pressed is taken.
            screen.GetVisualDescendants().OfType<GameButton>().First(b => b.Name == name && b is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true }).Press();
            world.Step(2);
            if (isAsked)
            {
                // The question's button is found by its caption in the current language.
                string yes = LocalizationManager.GetText("general_accept_btn");
                PopupManager.currentPopup!.GetVisualDescendants().OfType<GameButton>().First(b => (string?)b.Content == yes).Press();
            }

            // Long enough for the slowest way, the wheel, to stop turning and pay.
            world.Pass(8);
            Assert.True(!before.SequenceEqual(Counted.Select(c => account[c])), $"{type} {tab} {name} paid nothing.");
            // No message or other popup may be left on top once the reward is there.
            Assert.Same(screen, PopupManager.currentPopup);

            // Also what would only be counted when the player takes it from the screen.
            PopupManager.HideCurrentPopup();
            world.Pass(1);
            // The client's balances must equal the server's. The button's name is in both pairs
            // only so that a failure tells which way it was.
            Assert.Equal((name, string.Join(' ', Counted.Select(c => account[c]))), (name, string.Join(' ', Counted.Select(static c => Balance.All[c].Get(Me)))));
        }

        Assert.NotEqual(badges[0], Badges);
    }

    [AvaloniaFact]
    public void Who_empties_the_field_first_turns_in_as_many_pig_skins_as_are_typed_then()
    {
        var guild = (THGPopup)PopupManager.ShowPopup(PopupType.THG)!;
        world.Pass(1);
        world.Click(guild.turnIn.inputField);
        world.Window.KeyPressQwerty(PhysicalKey.Backspace, RawInputModifiers.None);
        world.Window.KeyTextInput("23");
        Assert.Equal(23, PigSkinToTurn.Amount);
        // Empties the field again and then presses the button. The server still gets 23, so an
        // empty field keeps the last amount that was typed.
        world.Window.KeyPressQwerty(PhysicalKey.A, RawInputModifiers.Control);
        world.Window.KeyPressQwerty(PhysicalKey.Backspace, RawInputModifiers.None);
        world.Click(guild.turnIn.ButtonPigSkinTurnIn);
        world.Pass(2);
        Assert.Equal(23, account.Read(PlayerRecords.Quest).GuildPigSkin);

        // More than there are: the field shows how many go.
        int rest = (int)account[CurrencyType.PigSkin];
        world.Click(guild.turnIn.inputField);
        world.Window.KeyPressQwerty(PhysicalKey.A, RawInputModifiers.Control);
        world.Window.KeyTextInput("1234");
        Assert.Equal((rest, $"{rest}"), (PigSkinToTurn.Amount, guild.turnIn.inputField.GetVisualDescendants().OfType<TextBox>().Single().Text));
    }

    [AvaloniaFact]
    public void A_list_that_is_opened_again_begins_at_its_top_where_rewards_wait()
    {
        (PopupType Screen, int Tab)[] lists =
        [
            (PopupType.Archievement, 1), (PopupType.Archievement, 2), (PopupType.AnnouncementBoard, 1), (PopupType.AnnouncementBoard, 3),
            (PopupType.AnnouncementBoard, 5), (PopupType.AnnouncementBoard, 6), (PopupType.THG, 1),
        ];
        // Gathers the lists that fail, so one run names them all and doesn't stop at the first.
        var far = new List<string>();
        foreach (var (type, tab) in lists)
        {
            RowList[] open = Open();
            // Without this, a tab that shows no list would pass unnoticed.
            Assert.NotEmpty(open);
            // A fraction of 1 is the very end. After closing and opening again, a list that isn't
            // back at 0 is reported.
            Array.ForEach(open, static l => l.ScrollTo(1));
            world.Pass(1);
            PopupManager.HideCurrentPopup();
            world.Pass(1);
            far.AddRange(Open().Where(static l => l.Fraction > 0).Select(_ => $"{type} {tab}"));
            PopupManager.HideCurrentPopup();
            world.Pass(1);

            // Leaves the popup open for the caller, who has to hide it before the next call.
            RowList[] Open()
            {
                var screen = PopupManager.ShowPopup(type)!;
                world.Pass(1);
                screen.GetVisualDescendants().OfType<Tabs>().First().SelectedIndex = tab;
                world.Pass(1);
                return [.. screen.GetVisualDescendants().OfType<RowList>().Where(static l => l.IsEffectivelyVisible)];
            }
        }

        Assert.Empty(far);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Three counts in one text, read anew on each use, so that two moments can be compared as
    /// strings.
    /// </summary>
    private static string Badges => $"{NotificationManager.instance.THGCount} {NotificationManager.instance.AchievementDontCount} {NotificationManager.instance.AnnouncementCount}";

    /// <summary>
    /// RunPending carries the action out before this returns, so no time has to pass on the
    /// server's side.
    /// </summary>
    private void Do(Action action)
    {
        world.Server.Game.Post(action);
        world.Server.Game.RunPending();
    }
}
