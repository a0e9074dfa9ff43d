/*
 * Registers the pictures of the guild, the achievements, the check-in calendar and the pig farm,
 * all without a server. A sample sets the player and the data first, opens its popup, and then
 * Settle lets the layout finish and removes the loading sign. What a server would send is put in
 * by hand: before the popup for the calendar, and after it for the farm and the guild's totals.
 * The player and the configuration are shared by all samples, so Be writes the mission flags anew
 * each time.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The guild, the achievements, the calendar of check-ins and the pig farm.</summary>
internal static class DailySamples
{
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    /// <summary>
    /// Runs by itself when the assembly is first used, so the samples are there before anyone looks
    /// for them.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("guild-1-new", static w => Guild(w, 0, 0)),
        new("guild-1-rank-15", static w => Guild(w, 90_000, 0)),
        new("guild-2-quests", static w => Guild(w, 900, 1)),
        new("guild-3-ranks", static w => Guild(w, 900, 2)),
        new("guild-4-rank-up", static w =>
        {
            // The guild screen must be open first, since its own rank part shows the step from
            // level 5 to 6.
            var (screen, config) = (Guild(w, 900, 0), IngameManager.instance.configGame);
            screen.rank.ShowLevelRankUp(config.GetChildHunterGuildItemByLevel(5), config.GetChildHunterGuildItemByLevel(6));
        }),
        new("achievement-1-guild", static w => Achievements(w, 900, 0)),
        new("achievement-2-quests", static w => Achievements(w, 900, 1)),
        new("achievement-3-new", static w => Achievements(w, 0, 2)),
        new("achievement-3-rank-15", static w =>
        {
            var config = IngameManager.instance.configGame;
            // Marks all levels of one group and the first four of another as done, so finished and
            // unfinished ones can be seen together.
            foreach (var level in config.mainAchievementItems[3].ChildAchievementItems.Concat(config.mainAchievementItems[0].ChildAchievementItems.Take(4)))
            {
                level.IsDone = true;
            }

            var done = Me.UserAchievement;
            (done.Vessok, done.CatchPig, done.BattleCount, done.FirstWin, done.GainCoin, done.SpendGem) = (1_200, 64, 900, 300, 184_000_000, 2_400);
            // Comes last: it counts the badges and shows the popup, and both have to find the
            // values set above.
            Achievements(w, 90_000, 2);
        }),
        new("attendance-1-video", static w => Calendar(w, 2, isToday: false)),
        new("attendance-2-plain", static w => Calendar(w, 5, isToday: false)),
        new("attendance-3-claimed", static w => Calendar(w, 9, isToday: true)),
        new("farm-1", static w =>
        {
            MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
            var farm = (PigFarmPopup)PopupManager.ShowPopup(PopupType.PigFarm)!;
            Settle(w);
            // Given only after Settle, in place of the server's answer. The two growing pens
            // differ in one thing: the first also has a wait until the next feeding, the second
            // has none and can be fed.
            farm.Setup(new()
            {
                Pigsties =
                [
                    new() { Status = PigstyStatus.ReadyToHarvest, PigDetails = new() { IsGolden = true } },
                    new() { Status = PigstyStatus.Growing, PigDetails = new() { GrowTimeRemainingHours = 17.4f, NextFeedAllowedAfterHours = 1.2f } },
                    new() { Status = PigstyStatus.Growing, PigDetails = new() { GrowTimeRemainingHours = 3.1f } },
                    new() { Status = PigstyStatus.Broken },
                    new() { Status = PigstyStatus.Unlocked },
                    new() { Status = PigstyStatus.Locked },
                ],
            });
        }),
        new("farm-3-friends", static w =>
        {
            MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
            // Must come before Known is read, because the friends' ids are taken from the coin
            // leaderboard that this fills.
            MainScreenSamples.FillBoards();
            var farm = (PigFarmPopup)PopupManager.ShowPopup(PopupType.PigFarm)!;
            farm.tabs.SelectedIndex = 1;
            Settle(w);
            PigstyDetails full = new() { Status = PigstyStatus.Growing, PigDetails = new() { GrowTimeRemainingHours = 17.4f, NextFeedAllowedAfterHours = 1.2f } };
            PigstyDetails hungry = new() { Status = PigstyStatus.Growing, PigDetails = new() { GrowTimeRemainingHours = 6.1f } };
            PigstyDetails broken = new() { Status = PigstyStatus.Broken }, locked = new() { Status = PigstyStatus.Locked };
            // The pens vary with the friend's position, so neighbours differ. Number 2 gets a full
            // pen in second place and a broken one in third, number 7 a hungry and a full one.
            // From number 6 on, the farms count as visited.
            farm.friendFarms.Setup(new()
            {
                Friends = [.. Known().Select((id, i) => new FriendFarm { UserId = id, Pigsties = [full, i % 3 == 2 ? full : hungry, i % 2 == 0 ? broken : full, locked, locked, locked], IsVisited = i > 5 })],
            });

            static IEnumerable<string> Known() => GameManager.instance.dataCenter.mainLeaderboardItemDic[LeaderboardType.Coin].leaderboardItems.Select(static r => r.UserId);
        }),
        new("farm-2-pens", static w =>
        {
            MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
            var farm = (PigFarmPopup)PopupManager.ShowPopup(PopupType.PigFarm)!;
            Settle(w);
            // One pen for each status, in the order of their values. A growing one is shown as
            // unlockable instead, so no pen here needs growing times, and only the one ready for
            // harvest has a pig.
            farm.Setup(new() { Pigsties = [.. Enum.GetValues<PigstyStatus>().Order().Select(static s => new PigstyDetails { Status = s == PigstyStatus.Growing ? PigstyStatus.Unlockable : s, PigDetails = s == PigstyStatus.ReadyToHarvest ? new() : null })] });
        }));

    /// <summary>No server answers here.</summary>
    private static void Settle(World world)
    {
        world.Step(2);
        PopupManager.ShowLoading(false);
    }

    /// <summary>
    /// Sets the player for the guild and the achievements. With no pig skins the quests are left
    /// untouched, which gives the look of a new player.
    /// </summary>
    private static void Be(int pigSkins)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
        (Me.UserHunterGuild.PigSkin, Me.UserCurrency.PigSkin) = (pigSkins, 186);
        var quests = Me.UserDailyQuest;
        if (pigSkins > 0)
        {
            (quests.BasicD0.Count, quests.CardCountD0.Count, quests.RewardVideoD0.Count) = (10, 3, 3);
            (quests.RewardVideoD0.IsDone, quests.RewardVideoD0.IsDoneNormal) = (true, true);
        }

        // The screens read the flags from the configuration's missions, which outlive a sample.
        // Copying them from the quests each time also clears what an earlier sample had set.
        foreach (var mission in IngameManager.instance.configGame.mainHunterGuildItems.SelectMany(static t => t.THGMissionItems))
        {
            (mission.IsDone, mission.IsDoneNormalReward) = (quests.Of(mission)!.IsDone, quests.Of(mission)!.IsDoneNormal);
        }

        // The badges are counted last, from the flags just copied.
        LoginPopup.CheckTHGNotify();
        LoginPopup.CheckAchievementNotify();
    }

    /// <summary>
    /// Opens the guild on the given tab. The two totals are written into the screen as text, since
    /// no server sends them.
    /// </summary>
    private static THGPopup Guild(World world, int pigSkins, int tab)
    {
        Be(pigSkins);
        var screen = (THGPopup)PopupManager.ShowPopup(PopupType.THG)!;
        screen.tabs.SelectedIndex = tab;
        (screen.TotalEarnedPigSkinTxt.Text, screen.TotalEarnedGoldTxt.Text) = ($"{1_240:N0}", "18.4M");
        Settle(world);
        return screen;
    }

    private static void Achievements(World world, int pigSkins, int tab)
    {
        Be(pigSkins);
        ((AchievementPopup)PopupManager.ShowPopup(PopupType.Archievement)!).tabs.SelectedIndex = tab;
        Settle(world);
    }

    private static void Calendar(World world, int days, bool isToday)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
        // This screen counts in .NET ticks of 100 nanoseconds, not in milliseconds as the event
        // windows do. The moment is fixed, so the picture doesn't depend on the day it is made.
        long now = new DateTime(2026, 3, 4, 18, 20, 0, DateTimeKind.Utc).Ticks;
        PopupManager.ShowPopup(PopupType.MainScreen);
        // Plays the server's answer, and has to come before the popup that shows it. The last
        // check-in is either this very moment or exactly one day earlier, which decides whether
        // today can still be claimed.
        IngameManager.instance.attendanceManager.OnReceiveAttendanceInfo(
            $$"""{"AttendanceList": [{"id": "{{AttendanceManager.MainBoard}}", "lastCheckInTime": {{(isToday ? now : now - TimeSpan.TicksPerDay)}}, "checkInCount": {{days}}}], "ServerTime": {{now}}}""");
        var screen = (AttendancePopup)PopupManager.ShowPopup(PopupType.Attendance)!;
        Settle(world);
        // Shows the content and enables the buttons by hand, so the picture has the finished
        // screen.
        screen.rootContent.Opacity = 1;
        screen.buttons.IsEnabled = true;
    }
}
