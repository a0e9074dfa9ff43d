/*
 * Plays the tournament lobby through the client's own popups against a server that runs inside the
 * test. The constructor logs a player in and waits until the client knows the tournament; the
 * tests then open the lobby and mostly work its big button. Enter and Give change the server
 * through Game.Post and let time pass afterwards, because the client's Data, Own and Purse show
 * such a change only once the server has told it.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>A tournament as a player goes through it, with the real server.</summary>
public sealed class TournamentPlayTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3, Tournament = TournamentMinutes.Usual } };

    public TournamentPlayTests()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => Data.Tournament.IsInit, 20);
        world.Pass(6);
        // With this chapter noted as finished, the lobby's introduction does not come up over the
        // buttons that the tests press.
        Data.FinishedChapters = [nameof(TutorialMainStep.Tut_FirstTime_ThirteenCard)];
    }

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static UserTournamentInfo Own => Data.applicationUser.UserTournamentInfo;
    private static UserCurrency Purse => Data.applicationUser.UserCurrency;
    private static PopupType? Top => PopupManager.currentPopup?.popupType;
    /// <summary>
    /// Fetched by type and not taken from the top, so it can be read while a dialog lies over it.
    /// </summary>
    private static ThirteenCardPlayRankPopup Lobby => (ThirteenCardPlayRankPopup)PopupManager.GetPopup(PopupType.ThirteenCardPlayRank)!;

    [AvaloniaFact]
    public void The_big_button_leads_in_out_in_again_and_to_a_table()
    {
        PopupManager.Replace(PopupType.ThirteenCardPlayRank, isAll: true);
        world.Pass(1);
        // Only the client's copy of the purse is lowered, to one coin below the fee. The dialog
        // then stays open and nothing is registered.
        Purse.Coin = IngameManager.instance.configGame.coinToFirstRegister - 1;
        SignUp();
        Assert.Equal((PopupType.RegisterTournament, TournamentRules.NotRegistered), (Top, Own.RegisterCount));
        PopupManager.HideCurrentPopup();

        Give(CurrencyType.Coin, 300_000);
        // Read after Give, because the balance that Give makes the server send replaces the number
        // set by hand above.
        long coins = Purse.Coin;
        SignUp();
        Assert.Equal((PopupType.ThirteenCardPlayRank, 1, 60, coins - 100_000, "You’re in"), (Top, Own.RegisterCount, Own.Chip, Purse.Coin, Lobby.stateBtn.Content));
        Lobby.stateBtn.Press();
        ((UnRegisterTournamentPopup)PopupManager.currentPopup!).okBtn.Press();
        world.Pass(2.5);
        Assert.Equal((TournamentRules.NotRegistered, coins, "Sign up"), (Own.RegisterCount, Purse.Coin, Lobby.stateBtn.Content));
        // Leaving has paid the whole fee back, so signing up again takes 100,000 from the same sum
        // and counts as registration 1, not 2.
        SignUp();
        Assert.Equal((1, coins - 100_000), (Own.RegisterCount, Purse.Coin));

        Enter(EventPhase.Running);
        Assert.Equal("Play now", Lobby.stateBtn.Content);
        Lobby.stateBtn.Press();
        world.StepUntil(static () => Top == PopupType.ThirteenCardRoom, 5);
        world.StepUntil(static () => PhotonNetworkAPI.instance.Room!.CurrentPlayerCount == 4, 15);

        // The last chips are lost: there is a way back in, and the player is told of it.
        world.Server.Game.Post(() => world.Server.Game.Get<Tournaments>().AddChips(world.Server.Game.Accounts.Find(Data.applicationUser.UserId)!, TournamentRules.Stake - 60, "Test"));
        // The player had 60 chips, so adding Stake - 60 leaves exactly one Stake. The long limit
        // covers the play until that is lost too.
        world.StepUntil(static () => Top == PopupType.MessageBox, 300);
        Assert.Equal((LocalizationManager.GetText("popup_notenough_chip_kick"), "Buy back in"), (((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text, Lobby.stateBtn.Content));
    }

    [AvaloniaFact]
    public void Who_leaves_the_lobby_and_comes_back_at_once_still_sees_the_pools_grow()
    {
        PopupManager.Replace(PopupType.ThirteenCardPlayRank, isAll: true);
        world.Pass(1);
        PopupManager.Replace(PopupType.MainScreen);
        world.Pass(0.3);
        PopupManager.Replace(PopupType.ThirteenCardPlayRank);
        world.Pass(1);
        // Noted after the return, so the growth awaited next must have reached the reopened lobby.
        var (players, coins) = (Data.TotalPlayerCount, Data.TotalCoin);
        world.StepUntil(() => Data.TotalPlayerCount > players && Data.TotalCoin > coins, 30);
        // The list holds at most 50 places: 68 players give 50 rows, 30 players give 30.
        world.StepUntil(() => IngameManager.instance.tournamentBoard.Rows.Count == Math.Min(50, Data.TotalPlayerCount));
    }

    [AvaloniaFact]
    public void Each_place_has_won_what_the_list_promised()
    {
        // Kept from before the end, since closing the tournament moves the client on to the next
        // season.
        int season = Data.Tournament.Season;
        Enter(EventPhase.Over);
        Assert.Equal(season + 1, Data.Tournament.Season);

        // Who looks at the page is told of the pools when those who were still to come are in.
        PopupManager.Replace(PopupType.ThirteenCardPlayRank, isAll: true);
        world.Pass(5);
        var promised = Data.LastTournament.Prizes(isWhole: true);
        IngameManager.instance.lastTournamentBoard.AskPlaces(Data.LastTournamentKey);
        world.StepUntil(static () => IngameManager.instance.lastTournamentBoard.Rows.Count > 0);
        var rows = IngameManager.instance.lastTournamentBoard.Rows;
        // Each prize range is unrolled to one entry per place, so a range from 4 to 6 gives three
        // equal strings. The counts match only if the ranges run from place 1 without gaps to the
        // last paid place.
        Assert.Equal(promised.SelectMany(static p => Enumerable.Repeat(Told(p.Gifts), p.Last - p.First + 1)), rows.Take(promised[^1].Last).Select(static r => Told(r.Prizes)));
        Assert.All(rows.Skip(promised[^1].Last), static r => Assert.Empty(r.Prizes));

        // Gifts of zero are dropped, so a promised 0 equals a prize that is not listed.
        static string Told(Gift[] gifts) => string.Join(' ', gifts.Where(static g => g.Value > 0).Select(static g => $"{g._GiftType} {g.Value}"));
    }

    /// <summary>The operator raises the fee while the player is still being asked.</summary>
    [AvaloniaFact]
    public void The_fee_that_is_named_is_the_one_that_is_taken()
    {
        PopupManager.Replace(PopupType.ThirteenCardPlayRank, isAll: true);
        Give(CurrencyType.Coin, 500_000);
        long coins = Purse.Coin;
        Lobby.stateBtn.Press();
        world.Server.Publish(ConfigGameType.TournamentSystemConfigVersion, """{"CoinToFirstRegister": 400000}""");
        world.Pass(62);
        var dialog = (RegisterTournamentPopup)PopupManager.currentPopup!;
        Assert.Equal(("400,000", "400,000"), (dialog.coinTxt.Text, Lobby.tournamentInfoController.feeTxt.Text));
        dialog.okBtn.Press();
        world.Pass(2.5);
        Assert.Equal(coins - 400_000, Purse.Coin);
    }

    /// <summary>Operators may leave days for the registration.</summary>
    [AvaloniaFact]
    public void The_clock_counts_beyond_a_day()
    {
        PopupManager.Replace(PopupType.ThirteenCardPlayRank, isAll: true);
        world.Pass(1);
        // 100 hours and 65 seconds ahead must read 100:01:05, with the hours not folded into days.
        // The extra 500 ms outlast the 0.3 seconds that pass before the reading; without them the
        // seconds would already show 04.
        Data.Tournament.LastEntry = Data.CurrentMillitime + (((100 * 60 * 60) + 65) * 1000) + 500;
        world.Pass(0.3);
        Assert.Equal("100:01:05", $"{Lobby.hourTxt.Text}:{Lobby.minuteTxt.Text}:{Lobby.secondTxt.Text}");
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Needs the lobby open and its button offering registration, or the cast of the current popup
    /// fails.
    /// </summary>
    private void SignUp()
    {
        Lobby.stateBtn.Press();
        ((RegisterTournamentPopup)PopupManager.currentPopup!).okBtn.Press();
        world.Pass(2.5);
    }

    private void Enter(EventPhase phase)
    {
        world.Server.Game.Post(() => world.Server.Game.Get<Timetable>().Enter(TimedEvent.Tournament, phase));
        world.Pass(1);
    }

    private void Give(CurrencyType currency, long amount)
    {
        world.Server.Game.Post(() =>
        {
            var account = world.Server.Game.Accounts.Find(Data.applicationUser.UserId)!;
            account.ChangeBalance(currency, amount, "Test");
            // ChangeBalance alters the account on the server only; this sends the purse on, so
            // that the client's copy follows.
            account.TellParts(PlayerParameterCode.UserCurrency);
        });
        world.Pass(1);
    }
}
