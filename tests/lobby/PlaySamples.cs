/*
 * Registers samples of the play screens with Sample.Add. Each sample is a function that first puts
 * the shared game data into a certain state and then shows a popup; Show does the common part, and
 * a sample adjusts the data before or after it.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>Quick and ranked play, as players at different points see them.</summary>
internal static class PlaySamples
{
    private const long Hour = 3_600_000;

    private static DataCenter Data => GameManager.instance.dataCenter;

    /// <summary>
    /// The runtime calls this when the module is loaded, before other code in it runs, so no test
    /// has to register the samples.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("play-1-quick", static _ => Show(PopupType.ThirteenCardPlayNow, rating: 1_650, games: 128)) { Large = true },
        new("play-2-new", static _ => Show(PopupType.ThirteenCardPlayNow, rating: -10_000, games: 3)),
        new Sample("play-3-ranked", static _ => Show(PopupType.UIPlayRanking, rating: 2_950, games: 1_204)) { Large = true },
        new("play-4-matching", static w =>
        {
            // Matching comes after Show, so the screen is already there when the handler is
            // called. The start lies 6 seconds back on the game clock, as if the player had waited
            // that long.
            Show(PopupType.UIPlayRanking, rating: -10_000, games: 7);
            (Data.IsMatching, Data.StartMatchingAtFloat) = (true, w.Game.Loop.Time - 6);
            Data.OnUpdateMatchMaking!();
        }),
        new("play-5-closed", static _ =>
        {
            // Has to precede Show, which fills in Start only when it is 0. Show sets the clock to
            // hour 1_000, so this season begins 30 hours later.
            Data.Rank.Start = 1_030 * Hour;
            Show(PopupType.ThirteenCardPlayNow, rating: 1_100, games: 40);
        }),
        new("play-6-table", static _ =>
        {
            Show(PopupType.UIPlayRanking, rating: -10_000, games: 7);
            // Set before the room, whose initialiser takes this same player as master and as
            // client.
            PhotonNetworkAPI.instance.LocalPlayer = new(Data.applicationUser);
            PhotonNetworkAPI.instance.Room = new()
            {
                RoomId = 1024,
                MaxPlayer = 4,
                Coin = 10_000,
                MasterClientRoom = PhotonNetworkAPI.instance.LocalPlayer,
                ClientsRoom = { ["me"] = PhotonNetworkAPI.instance.LocalPlayer },
                CustomRoomProperties = new() { [RoomProperty.IsRank] = true },
            };
            PopupManager.ShowPopup(PopupType.ThirteenCardRoom);
        }));

    /// <summary>
    /// Fixes the clock first, because the season and the energy are reckoned from it. The screen
    /// comes last, so that it opens on complete data. With 422_000 for each unit, the energy lacks
    /// 40 units, the next of them due in 272 seconds.
    /// </summary>
    private static void Show(PopupType screen, int rating, int games)
    {
        Data.SetCurrentMillitime(1_000 * Hour);
        if (Data.Rank.Start == 0)
        {
            Data.Rank.Start = Data.CurrentMillitime - Hour;
        }

        (Data.Rank.IsInit, Data.Rank.Season, Data.Rank.Stop) = (true, 12, Data.CurrentMillitime + (413 * Hour));
        IngameManager.instance.configGame.HandbookButtonEnable = true;
        var me = Data.applicationUser;
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 128_450, 1_260);
        MainScreenSamples.FillBoards();
        (me.UserEnergy.MaxEnergy, me.UserEnergy.TsLastUpdate) = (100, Data.CurrentMillitime + (40 * 422_000L) - 150_000);
        // The wins are a whole number: 128 games give 51, and 7 give 2. A rating that isn't
        // positive goes with a RankMMR of -1.
        var statistic = me.UserStatistic;
        (statistic.RankBattleCount, statistic.RankWinCount, statistic.RankMMR) = (games, games * 2 / 5, rating > 0 ? 41 : -1);
        (statistic.OldMMR, statistic.MMR) = (rating, rating);
        PopupManager.ShowPopup(screen);
    }
}
