/*
 * Registers the tournament's screens as named samples, each a lambda that gets a World and leaves
 * the wanted screen open. Lobby does the groundwork: it fixes the clock, lays the timetable around
 * it, sets the player's entry, opens the popup and has Fill put invented places on both boards.
 * Many samples then press a button or change a tab to reach a dialog or page. The settings go into
 * the client's shared Data, so a field that Lobby does not set keeps the value it had.
 */
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The tournament as players find it: before, while and after it is played.</summary>
internal static class TournamentSamples
{
    private const long Minute = 60_000;
    private static readonly string[] Names =
        ["Thanh Cà Phê", "Ngọc Sơn", "Bánh Mì Sốt", "Hải Yến 92", "Giang Hồ Tứ Xứ", "Phương Nam", "Út Cà Mau", "Trà Đá 3K", "Khánh An", "Đông Triều", "Nguyễn Hoàng Bảo Châu", "Sáu Lúa"];

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static UserTournamentInfo Own => Data.applicationUser.UserTournamentInfo;

    /// <summary>
    /// A module initializer runs by itself before other code of the assembly is used, so nothing
    /// has to call Add. The lambdas are only stored here.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("tour-01-before", static w => Lobby(w, -2)),
        new Sample("tour-02-register", static w => Lobby(w, 4)) { Large = true },
        new("tour-03-waiting", static w => Lobby(w, 8, registered: 1, chip: 60)),
        new("tour-04-closed", static w => Lobby(w, 16)),
        new Sample("tour-05-play", static w => Lobby(w, 16, registered: 1, chip: 84, place: 6)) { Large = true },
        new("tour-06-buyback", static w => Lobby(w, 16, registered: 1, chip: 8, place: 11)),
        new("tour-07-out", static w => Lobby(w, 20, registered: 2, chip: 0, place: 230)),
        new("tour-08-eliminated", static w => Lobby(w, 20, registered: 4, chip: 0, place: 230)),
        new("tour-09-summary", static w => Lobby(w, 26, registered: 1, chip: 84, place: 2)),
        new("tour-10-finished", static w => Lobby(w, 29, place: 2)),
        new("tour-11-repairing", static w =>
        {
            // Set before Lobby, which does not touch this flag, so the popup already opens in the
            // repairing state.
            Data.Tournament.IsRepairing = true;
            Lobby(w, 16);
        }),
        new("tour-12-prizes", static w => Lobby(w, 16, registered: 1, chip: 84, place: 6).tabs.SelectedIndex = 1),
        new("tour-13-points", static w => Lobby(w, 16).pointBtn.Press()),
        new("tour-20-sign-up", static w => Lobby(w, 4).stateBtn.Press()),
        new("tour-21-buy-back", static w => Lobby(w, 16, registered: 1, chip: 8).stateBtn.Press()),
        new("tour-22-leave", static w => Lobby(w, 8, registered: 1, chip: 60).stateBtn.Press()),
        new("tour-30-rewards", static w => Lobby(w, 16).rewardBtn.Press()),
        new("tour-31-results", static w => Lobby(w, -2, place: 2).rewardBtn.Press()),
        new("tour-32-last-results", static w =>
        {
            // The second tab is chosen first and the rows are put in again afterwards, so that
            // what Fill supplies is the last thing the boards take.
            Lobby(w, 4, place: 2).rewardBtn.Press();
            ((ThirteenCardTournamentRewardInfoPopup)PopupManager.currentPopup!).tabs.SelectedIndex = 1;
            w.Step(3);
            Fill(2);
        }),
        new("tour-40-help", static w => Help(w, 0)),
        new("tour-41-help-points", static w => Help(w, 1)),
        new("tour-42-help-prizes", static w => Help(w, 2)),
        new("tour-50-tutorial", static w =>
        {
            Lobby(w, 4).tutorial.Begin(ThirteenCardPlayRankPopup.Introduce_ThirteenCard);
            w.Pass(4);
        }),
        new("tour-60-at-table", static w =>
        {
            Lobby(w, 16, registered: 1, chip: 84, place: 6);
            PopupManager.ShowPopup(PopupType.TournamentLeaderboard);
        }));

    /// <param name="minute">Since the registration opened.</param>
    /// <param name="place">The player's, from 0.</param>
    private static ThirteenCardPlayRankPopup Lobby(World world, int minute, int registered = int.MaxValue, int chip = 0, int place = -1)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 1_320_000, 540);
        long now = new DateTimeOffset(2026, 3, 4, 19, 20, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        Data.SetCurrentMillitime(now);
        // Registration opened that many minutes ago, less 8 seconds; a negative minute puts it in
        // the future. With 4, Watch is 3:52 back and LastEntry 11:08 ahead. With 16, LastEntry
        // passed 52 seconds ago and Stop is 9:08 ahead. With 29 even Final is over.
        var tournament = Data.Tournament;
        (tournament.IsInit, tournament.Season, tournament.Watch) = (true, 128, now - (minute * Minute) + 8_000);
        (tournament.Start, tournament.LastEntry, tournament.Stop, tournament.Final) =
            (tournament.Watch + (10 * Minute), tournament.Watch + (15 * Minute), tournament.Watch + (25 * Minute), tournament.Watch + (28 * Minute));
        // The last tournament lay directly before this one: 28 minutes is the span from Watch to
        // Final.
        Data.LastStartRegisterMillisecond = tournament.Watch - (28 * Minute);
        (Data.TotalPlayerCount, Data.TotalCoin, Data.TotalGem, Data.TotalPigSkin) = (68, 8_800_000, 300, 1_000);
        (Data.OldTotalPlayerCount, Data.OldTotalCoin, Data.OldTotalGem, Data.OldTotalPigSkin) = (231, 25_100_000, 300, 1_000);
        (Own.RegisterCount, Own.Chip, Own.Point) = (registered, chip, 12);
        IngameManager.instance.configGame.TournamentInfoEnable = true;
        Data.FinishedChapters = [nameof(TutorialMainStep.Tut_FirstTime_ThirteenCard)];
        var lobby = (ThirteenCardPlayRankPopup)PopupManager.ShowPopup(PopupType.ThirteenCardPlayRank)!;
        world.Step(3);
        Fill(place);
        return lobby;
    }

    private static void Help(World world, int page)
    {
        Lobby(world, 4).helpBtn.Press();
        ((TournamentInfoPopup)PopupManager.currentPopup!).ChangeButtonStage(page);
    }

    /// <summary>Both boards, as the web API tells them.</summary>
    private static void Fill(int place)
    {
        // Both boards take the same rows, but the place travels as "Rank" for the running
        // tournament and as "Top" for the last one.
        foreach (var (board, key) in ((TournamentBoard, string)[])[(IngameManager.instance.tournamentBoard, "Rank"), (IngameManager.instance.lastTournamentBoard, "Top")])
        {
            // Prizes are divided by i + 1, so the second place gets 3,137,500 coins; gems and pig
            // skins end after the tenth. A place of 230 lies beyond the twelve names: the player
            // is then in no row and known only from RankUser.
            var rows = Names.Select((name, i) => new JsonObject
            {
                [key] = i,
                ["UserId"] = i == place ? "me" : name,
                ["DisplayName"] = i == place ? Data.applicationUser.DisplayName : name,
                ["EndPoint"] = 46.4 - (i * 2.6),
                ["Coin"] = 6_275_000 / (i + 1),
                ["Gem"] = i < 10 ? 75 / (i + 1) : 0,
                ["PigSkin"] = i < 10 ? 250 / (i + 1) : 0,
            });
            var own = place < 0 ? [] : new JsonObject { [key] = place, ["EndPoint"] = 3.2 };
            // Result and RankUser are strings that hold JSON themselves, hence the inner
            // ToJsonString calls. Without a place RankUser is an empty object.
            board.TakePlaces(JsonElement.Parse(new JsonObject { ["Result"] = new JsonArray([.. rows]).ToJsonString(), ["RankUser"] = own.ToJsonString() }.ToJsonString()));
            foreach (string name in Names)
            {
                // The picture follows from the length of the name and so is the same on each run:
                // 8 characters give 40, 14 give 0.
                GameManager.instance.gameCache.EntryOf(name).Data!.UserAvatar.Value = $"{name.Length * 5 % 70}";
            }
        }
    }
}
