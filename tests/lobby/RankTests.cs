/*
 * Follows ranked play from three sides. The first test plays stacked hands against a real server
 * and watches the rating and the shield popup; the second shows the popup directly for chosen
 * pairs of ranks; the third works on the server alone and lets a season end for three players.
 * Ratings move in two fields: MMR is the current value, and OldMMR the one that the player has
 * been shown.
 */
using Avalonia.Headless.XUnit;
using Avalonia.Media;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The ladder of ranked play, from the hands on the server to what the player sees.</summary>
public class RankTests
{
    /// <summary>The player holds every rank from 3 to 2 and wins each hand as it is dealt.</summary>
    private const string Lucky = "3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS 2S";

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    /// <summary>
    /// Null when nothing is on top or when it is another kind of popup, so the tests can wait for
    /// the shield as well as for its absence.
    /// </summary>
    private static ShieldPopup? Shown => PopupManager.currentPopup as ShieldPopup;

    [AvaloniaFact]
    public void Ten_hands_bring_the_first_rank_and_the_next_win_the_one_above()
    {
        using var world = new World { ServerSettings = new() { Seed = 3, StackedDeck = Lucky } };
        // Must come before Connect. A stored identity could bring back an earlier player, and the
        // count of hands has to start from nothing.
        StoredIdentity.Clear();
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => Me.UserId.Length > 0, 10);
        Api.MatchMaking("Rank", "3", 4, false, true, 10_000, new() { [0] = (byte)0, [1] = (byte)0, [2] = true }, GameRoomType.Velmora);
        world.StepUntil(static () => Api.InRoom, 10);

        // Nine hands leave the rating at -10_000 and show no popup, although the player wins them
        // all.
        for (int hands = 1; hands < 10; hands++)
        {
            world.StepUntil(() => Me.UserStatistic.RankBattleCount == hands, 60);
            Assert.Equal((-10_000, 0, null), (Me.UserStatistic.MMR, Me.UserStatistic.OldMMR, Shown));
        }

        world.StepUntil(static () => Shown != null, 60);
        // The tenth hand places the player at 1079. The popup plays the sound of a rise, yet
        // isRankUp is false, because a first rank isn't a promotion.
        Assert.Equal((MusicType.RankUpSFX, false, 1000, 1079, 10), (Shown!.musicType, Shown.isRankUp, Me.UserStatistic.OldMMR, Me.UserStatistic.MMR, Me.UserStatistic.RankBattleCount));

        // It never stands over the next hand.
        world.StepUntil(static () => Api.Room!.IsStartGame, 60);
        Assert.Null(Shown);
        world.StepUntil(static () => Shown != null, 60);
        // The win lifts 1079 to 1104, past 1080 where the rank with id 5 begins. OldMMR becomes
        // that threshold and not the rating itself.
        Assert.Equal((true, 5, 1080, 1104), (Shown!.isRankUp, Shown.rankItem!.Id, Me.UserStatistic.OldMMR, Me.UserStatistic.MMR));
        // Read before the number in the popup has counted up. The reward reaches the purse after
        // that, so the difference is exactly 40_000.
        long coins = Me.UserCurrency.Coin;
        world.StepUntil(static () => Shown!.coinTxt.Shown == 40_000, 5);
        Assert.Equal(coins + 40_000, Me.UserCurrency.Coin);
    }

    /// <summary>
    /// Risen holds the id of the rank that brings a promotion. It is null for a fall and also for a
    /// first rank, which nevertheless has the sound of a rise.
    /// </summary>
    [AvaloniaFact]
    public void Each_change_of_rank_has_its_sound_and_its_name_plate()
    {
        using var world = new World();
        var ranks = IngameManager.instance.configGame.rankItems;
        (int Old, int New, MusicType Sound, int? Risen, string OldPlate, string NewPlate)[] cases =
        [
            (6, 7, MusicType.RankUpSFX, 7, "gold", "gold"),
            (4, 5, MusicType.RankUpSFX, 5, "green", "gold"),
            (5, 4, MusicType.RankDownSFX, null, "gold", "green"),
            (0, 4, MusicType.RankUpSFX, null, "green", "green"),
        ];
        foreach (var (old, next, sound, risen, oldPlate, newPlate) in cases)
        {
            PopupManager.ShowPopup(PopupType.ShieldUp, [ranks[old], ranks[next]]);
            // Long enough for the change to finish: the checks below expect the new plate fully
            // visible and the old one gone.
            world.Pass(3);
            Assert.Equal((sound, risen, risen != null), (Shown!.musicType, Shown.rankItem?.Id, Shown.isRankUp));
            Assert.Equal((Plate(oldPlate), Plate(newPlate)), (Shown.imageBgNameRankOld.Source, Shown.imageBgNameRankNew.Source));
            Assert.Equal((1, 0, LocalizationManager.GetText(ranks[next].NameKey)), (Shown.newPlate.Opacity, Shown.oldPlate.Opacity, Shown.newText.Text));
        }

        static IImage? Plate(string colour) => Content.Picture($"ui/ribbon/{colour}.webp");
    }

    /// <summary>Three players end a season: one in Bronze II, one with nothing left, and one who has not played in it.</summary>
    [Fact]
    public void A_season_pays_its_players_wherever_they_are_and_lets_the_fallen_begin_anew()
    {
        // The first season of 59 days ends at midnight: in less than 12 hours.
        using var server = new TableServer(new() { Seed = 1, RankSeasonDays = 59 });
        // All three are online at first. Only good leaves before the season ends, so the test
        // covers a player who is told at once and one who learns of it at the next login.
        var (good, fallen, idle) = (server.Enter(), server.Enter(), server.Enter());
        server.Do(() =>
        {
            foreach (var (guest, rating) in new[] { (good, 1100), (fallen, 0), (idle, 1100) })
            {
                var statistic = guest.Account.Edit(PlayerRecords.Statistic);
                (statistic.IsPlaced, statistic.RankBattle, statistic.OldMMR) = (true, 30, 1000);
                guest.Account.ChangeBalance(CurrencyType.MMR, rating, "Test");
            }

            // The ladder is told about two of the players. The idle one has the same rating as
            // good but is left out here, and ends without mail or new coins.
            server.Game.Get<Ladder>().UpdateRank(good.Account, isComputer: false);
            server.Game.Get<Ladder>().UpdateRank(fallen.Account, isComputer: false);
        });

        // The rank pays once, however often it is reached.
        foreach (var (shown, coins) in new[] { (1080, 90_000), (1000, 90_000), (1080, 90_000) })
        {
            // The first report of 1080 raises the coins from 50_000 to 90_000. Going down to 1000
            // takes nothing away, and reaching 1080 again adds nothing.
            good.Ask(OperationCode.SetMMR, (Key.OldMMR, shown));
            Assert.Equal(coins, good.Account[CurrencyType.Coin]);
        }

        // Has to happen before the time passes, so that the season ends while this player is away.
        server.Lose(good);
        server.Step = 1;
        server.Pass(12 * 3600);
        // The player who is online gets the reset as an event. The request after it shows that a
        // rating of 0 no longer keeps this player from searching.
        Assert.Equal(-10_000, fallen.Last(EventCode.OnPlayerInfomationChange, Key.UserStatistic).GetCustomParameters(Key.UserStatistic)!.GetInt(Key.MMR));
        Assert.Equal(RoomErrorCode.WaitingMatching, fallen.Try(OperationCode.MatchMakingVer2));
        Assert.Equal((50_000, 50_000), (fallen.Account[CurrencyType.Coin], idle.Account[CurrencyType.Coin]));
        var back = server.Enter(good.Key);
        Assert.Equal(1080, back.Login.GetCustomParameters(Key.UserStatistic)!.GetInt(Key.OldMMR));
        // Entering a second time must not pay again: the query below expects a single mail, and
        // for this account.
        server.Enter(good.Key);
        Assert.Equal([(good.Account.Id, "[[0,80000],[1,3],[2,8]]")], server.Store.Read("SELECT account, gifts FROM mail JOIN mail_player ON mail=id WHERE reason LIKE 'RankSeason%'", static r => (r.GetString(0), r.GetString(1))));
    }
}
