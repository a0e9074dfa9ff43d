/*
 * Plays through quick and ranked play on a World, which runs the game and a seeded server
 * together. The constructor logs the player in and waits until the season data has arrived; each
 * test then opens a screen, sets coins, rating or energy directly on the client's data, presses a
 * button and steps the world until the result shows. Top tells which popup is above the others,
 * and Data.IsMatching whether a search is running.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

/// <summary>Quick and ranked play from the tap to the table, with the real server.</summary>
public sealed class PlayTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public PlayTests()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        // The tests press the play buttons at once, and ranked play depends on the season. Without
        // this wait they could press before its data is there.
        world.StepUntil(static () => Data.Rank.IsInit, 20);
        world.Pass(6);
    }

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Player => Data.applicationUser;
    private static PopupType? Top => PopupManager.currentPopup?.popupType;
    /// <summary>
    /// Looked up afresh at each use. Single makes the test fail if the stage holds no banner or
    /// more than one.
    /// </summary>
    private MatchMakingController Banner => world.Game.Stage.GetVisualDescendants().OfType<MatchMakingController>().Single();

    /// <summary>
    /// One body serves both buttons. They differ in the explanation they show, the stake of the
    /// table and the game mode of the room.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(false, 10_000)]
    [InlineData(true, 2_000)]
    public void One_tap_leads_to_a_table_and_the_way_out_leads_back(bool isDemLa, long stake)
    {
        var screen = Open<ThirteenCardPlayNowPopup>(PopupType.ThirteenCardPlayNow);
        var button = isDemLa ? screen.cardCountBtn : screen.playBtn;
        Player.UserCurrency.Coin = 10_000;

        // The first time the mode explains itself. A player who closes the explanation doesn't play.
        button.Press();
        Assert.Equal(isDemLa ? PopupType.WarningWTA : PopupType.Warning1234, Top);
        PopupManager.instance!.PressBack();
        world.Pass(1);
        Assert.Equal((PopupType.ThirteenCardPlayNow, false), (Top, PhotonNetworkAPI.instance.InRoom));

        // One coin short of 10_000 leads to the offer with both buttons, although the card count
        // table has a stake of 2_000. The limit is therefore not the stake itself.
        Player.UserCurrency.Coin = 9_999;
        button.Press();
        var warning = (WarningPopup)PopupManager.currentPopup!;
        // Once the player has ticked the box and confirmed, the later presses no longer stop at
        // the explanation.
        warning.IsTicked = true;
        warning.PressOk();
        world.Pass(1);
        Assert.Equal((PopupType.GetCoin, false), (Top, PhotonNetworkAPI.instance.InRoom));
        PopupManager.HideCurrentPopup();

        // A VIP who has lost everything gets the coins that are due, also after having closed that offer once.
        (Player.UserCurrency.Coin, Player.UserVip.Exp) = (0, 100);
        // With no coins, the experience of 100 makes the difference: this press opens RefillCoin,
        // where the one before opened GetCoin.
        button.Press();
        Assert.Equal(PopupType.RefillCoin, Top);
        PopupManager.HideCurrentPopup();

        (Player.UserCurrency.Coin, Player.UserVip.Exp) = (10_000, 0);
        button.Press();
        world.StepUntil(static () => Top == PopupType.ThirteenCardRoom, 5);
        // The mode is stored as an object, and a boxed byte never equals a boxed int, so the
        // expected value has to be a byte too.
        Assert.Equal((stake, isDemLa ? (byte)1 : (byte)0), (PhotonNetworkAPI.instance.Room!.Coin, PhotonNetworkAPI.instance.Room.CustomRoomProperties![RoomProperty.GameMode]));
        ((ThirteenCardRoomPopup)PopupManager.currentPopup!).LeaveRoom(false);
        world.StepUntil(static () => Top == PopupType.ThirteenCardPlayNow, 60);
    }

    /// <summary>
    /// Goes through one search that is cancelled and a second that ends at a table, because the
    /// same button both starts and stops a search.
    /// </summary>
    [AvaloniaFact]
    public void Ranked_play_waits_under_a_banner_can_be_cancelled_and_finds_a_table()
    {
        var screen = Open<UIPlayRanking>(PopupType.UIPlayRanking);
        screen.playRankButton.Press();
        world.StepUntil(static () => Data.IsMatching, 2);
        world.Pass(2);
        Assert.True(Banner.IsVisible);
        // The banner counts the seconds of waiting, and two have passed since the search began.
        Assert.Contains("02", Banner.contentTxt.Text, StringComparison.Ordinal);

        // While the player waits for opponents, no other game can be started.
        IngameManager.instance.IsWarningWTA = false;
        // With this off, the press has to reach the refusal in a message box instead of the
        // explanation of the mode.
        screen.cardCountBtn.Press();
        Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
        PopupManager.HideCurrentPopup();

        // A player who waits can always stop, even without energy or rating.
        (Player.UserStatistic.MMR, Player.UserEnergy.TsLastUpdate) = (0, Data.CurrentMillitime + 1_000_000_000);
        // A rating of 0 keeps a player from starting a search, as the next test shows with a
        // message box. Here the press has to get past that check, because a search is running.
        screen.playRankButton.Press();
        world.StepUntil(static () => !Data.IsMatching, 2);
        Assert.Equal((PopupType.UIPlayRanking, false), (Top, Banner.IsVisible));

        (Player.UserStatistic.MMR, Player.UserEnergy.TsLastUpdate) = (-10_000, 0);
        world.Pass(3);
        screen.playRankButton.Press();
        world.StepUntil(static () => Data.IsMatching, 2);
        world.StepUntil(static () => Top == PopupType.ThirteenCardRoom, 10);
        Assert.False(Banner.IsVisible);

        // The hand is played to its end first.
        ((ThirteenCardRoomPopup)PopupManager.currentPopup!).LeaveRoom(false);
        // Asks whether the screen is visible and not whether it is on top, so a popup lying over
        // it doesn't prolong the wait. The high limit leaves time for the rest of the hand.
        world.StepUntil(static () => PopupManager.GetPopup(PopupType.UIPlayRanking)!.IsVisible, 600);
    }

    [AvaloniaFact]
    public void Who_is_out_or_tired_is_told_before_anything_is_asked()
    {
        // An empty popup takes the place of the energy shop, so the test can see that it opens
        // without its content. The manager is replaced before Open, so that the screen belongs to
        // the new one.
        PopupManager.instance = new(world.Game.Stage, Screens.All.ExceptBy([PopupType.EnergyShop], static s => s.popupType).Append(new(PopupType.EnergyShop, static () => new PopupBase())));
        var screen = Open<UIPlayRanking>(PopupType.UIPlayRanking);
        Player.UserStatistic.MMR = 0;
        Assert.Equal((PopupType.MessageBox, false), Press());

        // Half of the energy is enough; below, there is one offer a day.
        Player.UserStatistic.MMR = -10_000;
        // Leaves 49 of 100, just under half. The first press brings the offer; the second starts
        // the search with the same energy, so the offer doesn't bar the way.
        Spend(51);
        Assert.Equal((PopupType.EnergyShop, false), Press());
        Assert.Equal(CustomDateTime.Tomorrow0hMillitime(), PlayPopup.NextTimeCanShowEnergyShopType1);
        Assert.Equal((PopupType.UIPlayRanking, true), Press());
        // The button would otherwise cancel the running search at the next press instead of
        // checking the energy.
        MatchMakingManager.CancelMatchMaking();
        world.StepUntil(static () => !Data.IsMatching, 2);
        // With 1 unit left the shop opens again, though the offer of the day is used up: here
        // energy is lacking, and no search starts.
        Spend(99);
        Assert.Equal((PopupType.EnergyShop, false), Press());

        Spend(0);
        world.Pass(3);
        Data.Rank.IsRepairing = true;
        Assert.Equal((PopupType.UIPlayRanking, false), Press());
        Assert.Contains(FloatingTextController.instance!.listFloatingText, static t => t.IsVisible && t.text.Text == LocalizationManager.GetText("popup_currently_is_repairing_txt"));
        Data.Rank.IsRepairing = false;

        // The end of the season ends the search.
        Assert.Equal((PopupType.UIPlayRanking, true), Press());
        // Play closes 2_000 before Stop, so the search has to end about half a second from now,
        // well within the 1.5 seconds that pass.
        Data.Rank.Stop = Data.CurrentMillitime + 2_500;
        world.Pass(1.5);
        Assert.Equal((false, false), (Data.IsMatching, screen.playRankButton.IsEnabled));

        (PopupType?, bool) Press()
        {
            screen.playRankButton.Press();
            world.Pass(0.3);
            // Taken before the popups are closed, since closing them changes Top. The loop then
            // clears the way for the next press and counts on the ranking screen lying underneath.
            var seen = (Top, Data.IsMatching);
            while (Top != PopupType.UIPlayRanking)
            {
                PopupManager.HideCurrentPopup();
            }

            return seen;
        }
    }

    [AvaloniaFact]
    public void An_emblem_moves_when_it_appears_and_once_a_minute_and_else_the_screen_rests()
    {
        // The steps that the game takes when the server tells the minute, and that somebody says something in the world chat.
        const int Events = 5 * 8;
        // The four stretches add up: 3 + 50 seconds end at 53, the next 10 reach over the full
        // minute, and the last 50 end at 113, before the second minute. Movement is therefore
        // expected in the first and third alone.
        PopupManager.Replace(PopupType.UIPlayRanking);
        world.Window.UpdateLayout();
        Assert.InRange(Moving(3), 60, 180);
        Assert.InRange(Moving(50), 0, Events);
        Assert.InRange(Moving(10), 60, 180);
        Assert.InRange(Moving(50), 0, Events);

        // Counts the steps after which the game loop reports movement. The result is a number of
        // frames, not of seconds.
        int Moving(double seconds)
        {
            int steps = 0;
            for (double time = 0; time < seconds; time += World.Frame.TotalSeconds)
            {
                world.Step();
                steps += world.Game.Loop.IsMoving ? 1 : 0;
            }

            return steps;
        }
    }

    public void Dispose() => world.Dispose();

    private static T Open<T>(PopupType type)
        where T : PopupBase => (T)PopupManager.ShowPopup(type)!;

    /// <summary>Leaves so much of the energy missing.</summary>
    private static void Spend(int units) => Player.UserEnergy.TsLastUpdate = Data.CurrentMillitime - 1 + (units * (long)Data.TimerForOneEnergy);
}
