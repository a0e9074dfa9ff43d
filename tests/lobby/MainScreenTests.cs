/*
 * Tests the main screen against a running server. xUnit makes a new instance for each test, so the
 * constructor logs a fresh world in and waits until both leaderboards have come, and Dispose ends
 * that world. The tests then press buttons or tabs, let time pass and compare the popups, the
 * bottom bar and the client's data with what is expected or what the server holds. Waiting goes
 * through WaitUntil, since answers come after the call that asked for them.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>The main screen after a real login.</summary>
public sealed class MainScreenTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public MainScreenTests()
    {
        world.LogIn();
        Wait(static () => Data.mainLeaderboardItemDic.Count == 2);
        world.Pass(1);
    }

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static MainScreenPopup Main => MainScreenPopup.instance!;
    private static UIHomeSharingLayout Bar => IngameManager.instance.hud.BottomBar;

    [AvaloniaFact]
    public void Every_button_leads_somewhere_or_says_that_it_will()
    {
        Assert.True(Main.Announcement.Badge == 0 || PopupManager.instance!.popupDic.ContainsKey(PopupType.AnnouncementBoard), "Nothing can put this badge out.");
        // The list is fixed before the first press, because showing popups changes the visual tree
        // that is being searched.
        foreach (var button in Main.GetVisualDescendants().OfType<GameButton>().Where(static b => b.IsEffectivelyVisible && b.Name is { Length: > 0 }).ToArray())
        {
            button.Press();
            world.Pass(0.5);
            Assert.True(PopupManager.currentPopup is { IsVisible: true }, $"{button.Name} leads to nothing.");
            // Back to the main screen, so that the next button is pressed from where it is shown.
            PopupManager.Replace(PopupType.MainScreen, isAll: true);
            world.Pass(0.5);
        }

        // The way back leads out, after a question.
        PopupManager.instance!.PressBack();
        Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
    }

    [AvaloniaFact]
    public void The_bar_follows_the_homes_and_leads_back_from_those_without_a_tab()
    {
        string Seen() => $"{Bar.currentLayout}/{Bar.sharingButtonList.SelectedIndex} {PopupManager.currentPopup?.popupType}";
        Assert.Equal("Home/0 MainScreen", Seen());
        Main.PlayNow.Press();
        world.Pass(1);
        Assert.Equal("PlayNow/1 ThirteenCardPlayNow", Seen());
        Tap(0);
        Assert.Equal("Home/0 MainScreen", Seen());
        Main.Ranking.Press();
        world.Pass(1);
        Assert.Equal("Ranking/2 UIPlayRanking", Seen());
        // Tapping the tab that is already open changes nothing.
        Tap(2);
        Assert.Equal("Ranking/2 UIPlayRanking", Seen());

        PopupManager.instance!.PressBack();
        world.Pass(1);
        Tap(3);
        Assert.Equal("Tournament/3 ThirteenCardPlayRank", Seen());
    }

    [AvaloniaFact]
    public void The_board_shows_the_best_and_the_players_own_place()
    {
        // What is expected is worked out from the server's accounts, the ten richest of them, and
        // not from anything the client holds.
        var accounts = world.Server.Game.Get<Velmora.Server.Tables>().Computers.All;
        var best = accounts.OrderByDescending(static a => a[CurrencyType.Coin]).Take(10).Select(static a => (a.Id, a.DisplayName, a[CurrencyType.Coin]));
        var board = Data.mainLeaderboardItemDic[LeaderboardType.Coin];
        Assert.Equal(best, board.leaderboardItems.Select(static i => (i.UserId, i.UserUnit!.DisplayName, i.Special)));
        // One more than the number of accounts that are richer, so equal wealth shares the better
        // place.
        int place = 1 + accounts.Count(static a => a[CurrencyType.Coin] > Data.applicationUser.UserCurrency.Coin);
        Assert.Equal((Data.applicationUser.UserId, place, 50_000), (board.mineLeaderboardItem!.UserId, board.mineLeaderboardItem.RankId, board.mineLeaderboardItem.Special));

        // Nobody has a rank in the ratings before having played for one.
        Main.Board.SelectLeaderboardType(LeaderboardType.MMR);
        world.Pass(1);
        Assert.Equal((-1, 0), (Main.Board.mineLeaderboardItemController.Item!.RankId, Main.Board.mineLeaderboardItemController.Item.Special));
        // With winAfterMMR battles the player gets a rank, where it read -1 before. The place may
        // be one behind the last of the accounts, hence Count + 1.
        Data.applicationUser.UserStatistic.RankBattleCount = IngameManager.instance.configGame.winAfterMMR;
        Main.Board.Show();
        Assert.InRange(Main.Board.mineLeaderboardItemController.Item.RankId, 1, accounts.Count + 1);
    }

    [AvaloniaFact]
    public void Who_was_given_something_while_away_sees_it_after_the_login()
    {
        Assert.False(Main.giftingCountNotify.IsVisible);
        // Writes the gift straight into the server's store, so it gets there without a message to
        // the client.
        world.Server.Store.Write(
            "INSERT INTO gift(id, sender, receiver, card, season, message, ts) VALUES('g', ?1, ?2, 0, ?3, '', 0)",
            world.Server.Game.Get<Velmora.Server.Tables>().Computers.All.First().Id,
            Data.applicationUser.UserId,
            Data.GiftingEvent.Season);
        Data.GiftingEvent.IsInit = false;
        // Cutting the link makes the client log in anew, which brings the gift.
        world.Link!.Dispose();
        Wait(static () => Main.giftingCountNotify.IsVisible);
        Assert.Single(Data.GiftingItems);
    }

    [AvaloniaFact]
    public void An_answer_reaches_all_who_wait_for_that_board_and_nobody_else()
    {
        var log = new List<string>();
        // Notes who was answered and which board came, or none if the answer or its content is
        // null.
        void Ask(int type, string name, int limit = 100) =>
            LeaderBoardManager.SendRequest_GetLeaderBoard(type, 0, limit, "", false, answer => log.Add($"{name} {answer?.Content?.GetProperty("LeaderBoard").GetString() ?? "none"}"));

        Ask(99, "unknown");
        Ask(BoardType.Trophy, "trophies");
        Ask(BoardType.Standing, "standing");
        Ask(BoardType.Standing, "standing again");
        Wait(() => log.Count == 4);
        // Sorted, since the answers may come in another order than the questions. Both who asked
        // for standing get board 4, and the unknown type gets none.
        Assert.Equal(["standing 4", "standing again 4", "trophies 5", "unknown none"], log.Order());

        // The same request within a moment is not sent, but answered from memory.
        log.Clear();
        Ask(BoardType.Standing, "at once");
        Wait(() => log.Count > 0);
        Assert.Equal(["at once 4"], log);
        Assert.Equal(100, Data.MMRMemberDic.Count);

        log.Clear();
        world.IsServerDown = true;
        // The limit of 7 sets this request apart from those above, so memory can't answer it; with
        // the server down it ends in none, and the ten rows already held stay.
        Ask(BoardType.Coin, "down", limit: 7);
        Wait(() => log.Count > 0);
        Assert.Equal(["down none"], log);
        Assert.Equal(10, Data.mainLeaderboardItemDic[LeaderboardType.Coin].leaderboardItems.Count);
    }

    public void Dispose() => world.Dispose();

    private void Wait(Func<bool> done) => world.WaitUntil(done);

    private void Tap(int tab)
    {
        world.Click((Tab)Bar.sharingButtonList.Items[tab]!);
        world.Pass(1);
    }
}
