/*
 * Registers samples of the rank change and of the season popup. Each sets up the player's data,
 * shows its popup and lets some time pass, so that the picture catches a chosen moment.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;

namespace Velmora.Tests;

/// <summary>Changes of rank at their best moment, and what a season is about.</summary>
internal static class RankSamples
{
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("rank-1-up", static w => Change(w, 11, 12, 1.6)) { Large = true },
        new("rank-2-up-begins", static w => Change(w, 7, 8, 0)),
        new("rank-3-down", static w => Change(w, 17, 16, 1.5)),
        new("rank-4-first", static w => Change(w, 0, 4, 1.6)),
        new("rank-5-first-begins", static w => Change(w, 0, 4, 0)),
        new("rank-6-season", static w => Season(w).PressOverview()),
        new Sample("rank-7-rewards", static w => Season(w).PressDetail()) { Large = true });

    /// <summary>
    /// The indexes point into the configured ranks. The popup opens while the player still has the
    /// old rating; the new one and the coins follow, and then the world runs on. With 0 seconds the
    /// beginning is seen.
    /// </summary>
    private static void Change(World world, int from, int to, double seconds)
    {
        var ranks = IngameManager.instance.configGame.rankItems;
        var me = GameManager.instance.dataCenter.applicationUser;
        me.UserStatistic.MMR = ranks[from].BaseMMR;
        PopupManager.ShowPopup(PopupType.ShieldUp, [ranks[from], ranks[to]]);
        me.UserStatistic.MMR = ranks[to].BaseMMR + 12;
        me.UserCurrency.Coin += ranks[to].RankUpCoinReward;
        world.Pass(seconds);
    }

    /// <summary>
    /// The clock is set well before Stop, so the season is still running. One step passes before
    /// the caller presses a button on the popup.
    /// </summary>
    private static SeasonDetailsPopup Season(World world)
    {
        var data = GameManager.instance.dataCenter;
        data.SetCurrentMillitime(1_000_000);
        (data.Rank.IsInit, data.Rank.Season, data.Rank.Stop) = (true, 3, 1_000_000_000);
        (data.applicationUser.UserStatistic.RankBattleCount, data.applicationUser.UserStatistic.OldMMR) = (42, 1080);
        var popup = (SeasonDetailsPopup)PopupManager.ShowPopup(PopupType.SeasonDetails)!;
        world.Step();
        return popup;
    }
}
