/*
 * Registers named samples of the staff tool's popups for schedules, letters and statistics, filled
 * with made-up data. Registration happens when the assembly loads, but the game is touched only
 * when a sample's delegate runs. Set writes fixed event windows into the shared DataCenter before
 * it opens a form, and About opens a popup for the first sample player. Statistics, Box and Player
 * supply ready results. What a sample writes into DataCenter is not undone afterwards.
 */
using System.Runtime.CompilerServices;
using System.Text.Json;
using Velmora.Client;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The staff's schedules, letters and statistics.</summary>
internal static class ScheduleSamples
{
    /// <summary>
    /// Looked up at each use, so registering the samples needs no GameManager yet.
    /// </summary>
    private static DataCenter Data => GameManager.instance.dataCenter;

    /// <summary>
    /// The runtime calls a module initializer by itself, so no test has to call Add. Building the
    /// list only hands over delegates.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("schedule-events", static _ => AdminSamples.Open(PopupType.A_SetEvents)),
        new("schedule-tournament", static _ => Set(PopupType.A_SetTournamentInfo)),
        new("schedule-rank", static _ => Set(PopupType.A_SetRankInfo)),
        new("schedule-krostel", static _ => Set(PopupType.A_SetKrostelInfo)),
        new("schedule-items", static _ => Set(PopupType.A_SetEventItemInfo)),
        new("schedule-bundles", static _ => Set(PopupType.A_SetSpecialBundleInfo)),
        new("schedule-gifting", static _ => Set(PopupType.A_SetGiftingEventInfo)),
        new("schedule-puzzle", static _ => Set(PopupType.A_SetPuzzleInfo)),
        new("schedule-newyear", static _ => Set(PopupType.A_SetNewYearChallenges)),
        new("schedule-close", static _ =>
        {
            // 120,000 ms puts the closing two minutes ahead. It is written before the popup opens,
            // so that the popup can find it.
            Data.TsClose = ServerCloseManager.GetGMT7Miliseconds() + 120_000;
            AdminSamples.Open(PopupType.A_SetServerClose);
        }),
        new("schedule-wrong", static w =>
        {
            // Set returns a form whose times are filled in, so that PressClear has something to
            // clear before OK is pressed.
            var form = (AdminForm)Set(PopupType.A_SetKrostelInfo);
            form.PressClear();
            w.Step(2);
            form.PressOk();
        }),
        new("schedule-info", static _ => AdminSamples.Open(PopupType.A_GetEventInfo)),
        new("schedule-info-box", static _ =>
        {
            // Tell takes its text from Data, so the windows are written first.
            Times();
            AdminSamples.Open(PopupType.A_GetEventInfo);
            AdminCall.TellStaff(ToolAdminGetEventInfoPopup.Boxes[3].Tell(Data), ToolAdminGetEventInfoPopup.Boxes[3].Caption);
        }),
        new("schedule-news", static _ => AdminSamples.Open(PopupType.A_AddNews)),
        new("schedule-mail", static _ => AdminSamples.Open(PopupType.A_SendMail, AdminSamples.Players(1)[0])),
        new("schedule-notice", static _ => AdminSamples.Open(PopupType.A_NotifyInGame)),
        new("schedule-giftcode", static _ => AdminSamples.Open(PopupType.A_CreateGiftCode)),
        new("schedule-update", static _ => About(PopupType.A_ForceUpdate)),
        new("schedule-bundle", static _ => About(PopupType.A_AddSpecialBundleUser)),
        new("schedule-puzzle-gift", static _ => About(PopupType.A_AddPuzzleBundleUser)),
        new("schedule-statistics", static _ => Statistics(ToolAdminGetStatisticsPopup.NewYear(JsonDocument.Parse(
            """{"Season":3,"dailyQuests":{"hands":{"Day 1":412,"Day 2":380},"pigs":{"Day 1":97,"Day 2":121},"ranked":{"Day 1":205}},"rewardsClaimed":{"Day 1":88,"Day 2":61}}""").RootElement))),
        new("schedule-statistics-hands", static _ => Box("adtool_statistics_hands", ToolAdminGetStatisticsPopup.Hands([18, 9_204, 2_417, 640]))),
        new("schedule-statistics-rooms", static _ => Box("adtool_statistics_rooms", ToolAdminGetStatisticsPopup.Rooms([41, 12, 9, 2, 1, 6, 4, 6, 1]))),
        new("schedule-statistics-lootbox", static _ => Box("adtool_statistics_lootbox", ToolAdminGetStatisticsPopup.LootBoxes([612, 240, 98, 37, 13, 320, 210, 180, 286, 4]))),
        new("schedule-player", static _ =>
        {
            ((AdminText)About(PopupType.A_GetPlayerStat)).ShowLines(Player());
            PopupManager.ShowLoading(false);
        }),
        new("schedule-log-newyear", static _ => AdminSamples.Fill(
            EventClaims.NewYear.Read(JsonDocument.Parse(
                """
                {"daysClaimed":[{"day":1,"rewards":[{"type":0,"value":50000}],"timeClaim":1800000000000}],
                "questsClaimed":[{"questType":0,"goalCount":8,"day":1,"rewards":[{"type":0,"value":20000}],"timeClaim":1800000100000},{"questType":1,"goalCount":3,"day":1,"rewards":[{"type":0,"value":30000},{"type":2,"value":10}],"timeClaim":1800000200000}]}
                """).RootElement),
            PopupType.A_GetEventNewYearChallenges, AdminToolCommand.GetEventNewYearChallenges, AdminSamples.Players(1)[0])),
        new("schedule-log-gems", static _ => AdminSamples.Fill(
            EventClaims.SpentGems.Read(JsonDocument.Parse("""{"TierClaimed":[{"tier":1,"day":2,"rewards":[{"type":1,"value":5}],"timeClaim":1800000000000}]}""").RootElement),
            PopupType.A_GetEventSpendGems, AdminToolCommand.GetEventSpendGems, AdminSamples.Players(1)[0])));

    /// <summary>
    /// Only for popups whose screen is an AdminForm, since any other fails at the cast.
    /// </summary>
    private static ToolAdmin Set(PopupType type)
    {
        Times();
        var screen = AdminSamples.Open(type);
        // One filled entry is enough to leave the form alone. Without time entries All is true as
        // well, and the loop does nothing.
        if (((AdminForm)screen).Entries.OfType<TimeEntry>().All(static e => e.Text.Length == 0))
        {
            foreach (var (i, entry) in ((AdminForm)screen).Entries.OfType<TimeEntry>().Index())
            {
                // Entries lie a week apart: the first gets 1798736400000, the second 604800000
                // more, 1799341200000. The L matters from the fifth entry on, where 2419200000 no
                // longer fits an int.
                entry.Text = $"{1_798_736_400_000 + (i * 7 * 86_400_000L)}";
            }
        }

        return screen;
    }

    /// <summary>
    /// Watch lies one day before Start, Stop nine days after Start, and Final twelve hours after
    /// Stop. The tournament, rank and Krostel times are not set here; if their forms open blank,
    /// Set fills them.
    /// </summary>
    private static void Times()
    {
        // The cast gives the list its element type. EventWindow is a reference type, so assigning
        // through the loop variable changes DataCenter's own objects.
        foreach (var window in (EventWindow[])[Data.EventItem, Data.SpecialBundle, Data.GiftingEvent, Data.Puzzle, Data.NewYearChallenges])
        {
            (window.Watch, window.Start, window.Stop, window.Final, window.Season) = (1_798_650_000_000, 1_798_736_400_000, 1_799_514_000_000, 1_799_557_200_000, 4);
        }

        (Data.EventNameKey, Data.EventItemNameKey) = ("event_item_season", "event_item_name");
    }

    /// <summary>
    /// Passes the unit found by the player's id, where the mail and log samples pass the id itself.
    /// </summary>
    private static ToolAdmin About(PopupType type) => AdminSamples.Open(type, PhotonNetworkAPI.instance.GetUserUnitFromUserId(AdminSamples.Players(1)[0]));

    private static void Statistics(string words) => ((AdminMenu)AdminSamples.Open(PopupType.A_GetStatistics)).Words = words;

    /// <summary>
    /// Unlike Statistics, this leaves the menu's Words alone and tells the text through AdminCall
    /// once the menu is open.
    /// </summary>
    private static void Box(string caption, string words)
    {
        AdminSamples.Open(PopupType.A_GetStatistics);
        AdminCall.TellStaff(words, caption);
    }

    /// <summary>
    /// The outer key decides what an inner key means: PigSkin is 340 under Currency but 4780 under
    /// Guild. Coin, GainCoin and the timestamps carry an L because a boxed int cannot be unboxed as
    /// a long.
    /// </summary>
    private static CustomParameter Player() => new(new()
    {
        [StatKey.Currency] = new Dictionary<byte, object?>
        {
            [Key.Coin] = 12_480_000L,
            [Key.Gem] = 1_260,
            [Key.PigSkin] = 340,
            [Key.TotalPigSkin] = 5_120,
            [StatKey.PhoneNumber] = new Dictionary<byte, object?> { [Key.Value] = "0901 234 567" },
        },
        [StatKey.Achievement] = new Dictionary<byte, object?> { [Key.BattleCount] = 2_481, [Key.HighestMMR] = 1_870, [Key.GainCoin] = 240_000_000L },
        [StatKey.Guild] = new Dictionary<byte, object?> { [Key.PigSkin] = 4_780 },
        [StatKey.Statistic] = new Dictionary<byte, object?> { [Key.WinCount] = 1_104, [Key.LoseCount] = 1_377, [Key.Rank14] = 88 },
        [StatKey.Tournament] = new Dictionary<byte, object?> { [Key.BattleCount] = 31 },
        [StatKey.Vip] = new Dictionary<byte, object?> { [Key.Exp] = 2_400 },
        [StatKey.IsRate] = true,
        [StatKey.Language] = 39,
        [StatKey.TsLastSeen] = 1_798_736_400_000L,
        [StatKey.TsCreate] = 1_760_000_000_000L,
        [StatKey.IpAddress] = "203.0.113.7",
        [StatKey.Versions] = new object?[] { new object?[] { "Android", 128 } },
    });
}
