/*
 * Checks the numbers on the lobby's badges by filling the data that the counting methods of
 * BadgeCounts and BoardTab read, and comparing the results at chosen moments. Data builds a
 * DataCenter with its two clocks at Now for tests that need no window; the event board test uses a
 * World, because it counts from the running game's data and the stored preferences. Times are
 * given as offsets from Now, many of them placed on or beside a limit.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>What the badges of the lobby count.</summary>
public class LobbyBadgeTests
{
    private const long Now = 1_000_000;

    /// <summary>
    /// A call lasts until the player looks at or after the moment it is for. With the registration
    /// at -300 and the start at -100, a look at -300 has seen the registration but not the start,
    /// so 1; a look at -100 has seen both, so 0.
    /// </summary>
    [Theory]
    [InlineData(100, 200, 0, 0)]
    [InlineData(-100, 200, 0, 1)]
    [InlineData(-100, 200, -100, 0)]
    [InlineData(-300, -100, -300, 1)]
    [InlineData(-300, -100, -100, 0)]
    public void A_tournament_calls_once_for_its_registration_and_once_for_its_start(long register, long start, long seen, int count)
    {
        var data = Data(d => (d.Tournament.IsInit, d.Tournament.Watch, d.Tournament.Start) = (true, Now + register, Now + start));
        Assert.Equal(count, BadgeCounts.Tournament(data, seen == 0 ? 0 : Now + seen));
        data.Tournament.IsInit = false;
        Assert.Equal(0, BadgeCounts.Tournament(data, 0));
    }

    /// <summary>Waiting are gifts of the seasons 6, 7 and 7; one of season 7 was opened.</summary>
    [Theory]
    [InlineData(-100, 100, 2)]
    [InlineData(0, 100, 0)]
    [InlineData(-100, 0, 0)]
    [InlineData(-9_000, -5_000, 0)]
    [InlineData(-9_000, -5_001, 3)]
    public void Gifts_wait_for_the_end_of_their_event_to_be_sorted(long start, long end, int count)
    {
        // While the event runs, the two unopened gifts of season 7 count. On either limit and
        // until 5,000 after the end nothing does; at 5,001 the one of season 6 joins them and
        // makes 3. The opened gift and that of season 5 stay out.
        var data = Data(d => (d.GiftingEvent.IsInit, d.GiftingEvent.Season, d.GiftingEvent.Start, d.GiftingEvent.Final) = (true, 7, Now + start, Now + end));
        data.GiftingItems.AddRange([new() { Season = 6 }, new() { Season = 7 }, new() { Season = 7 }, new() { Season = 7, IsRecv = true }, new() { Season = 5 }]);
        Assert.Equal(count, BadgeCounts.Gifts(data));
    }

    [Fact]
    public void A_mission_tells_once_that_it_was_reached_and_the_last_one_opens_the_reward_for_all()
    {
        var told = new List<int>();
        var quests = new UserDailyQuest();
        THGMissionItem Mission(int id, THGMissionType type = THGMissionType.Daily) => new() { Id = id, ValueToDone = 3, ChildTHGMissionType = type, OnNotifyIngame = () => told.Add(id) };
        THGMissionItem[] missions = [Mission(1), Mission(2), Mission(3, THGMissionType.Weekly)];
        var all = new THGMissionItem { IsAll = true, OnNotifyIngame = () => told.Add(99) };
        int Count() => BadgeCounts.Missions(missions, [.. missions.Take(2)], all, quests);

        Assert.Equal(0, Count());
        quests.RewardVideoD0.Count = quests.BasicD0.Count = 3;
        Assert.Equal((1, 1), (Count(), Count()));
        (quests.RewardVideoD0.Count, _, quests.RewardVideoD0.Count) = (0, Count(), 3);
        Assert.Equal(1, Count());
        // With both daily missions done, the 1 is now the reward for all; the weekly one isn't
        // needed for it.
        missions[0].IsDone = missions[1].IsDone = true;
        Assert.Equal(1, Count());
        all.IsDone = true;
        Assert.Equal(0, Count());
        Assert.Equal([1, 99], told);
    }

    [AvaloniaFact]
    public void The_event_board_counts_what_is_new_and_what_can_be_taken()
    {
        using var world = new World();
        var (data, offers) = (GameManager.instance.dataCenter, IngameManager.instance.configGame.rewardEventItems);
        data.UTCTimeMilliseconds = Now;
        data.SetCurrentMillitime(Now);
        var (items, hunt, newYear, mine) = (data.EventItem, data.Krostel, data.NewYearChallenges, data.applicationUser.UserEventItem);
        (items.IsInit, items.Season, items.Watch, items.Start, items.Stop, items.Final) = (true, 4, 1, Now - 5_000, Now + 5_000, Now + 9_000);
        (hunt.IsInit, hunt.Season, hunt.Start, hunt.Stop) = (true, 2, Now - 5, Now);
        (newYear.Season, newYear.Start, newYear.Stop) = (1, Now - 5_000, Now + 50_000);
        data.playerDataNewYear = new() { DailyHistory = [new(1, true), new(2, false)] };

        // One can be had, one was had as often as it may, one is too dear; the player's record doesn't know the fourth yet.
        (mine.Item, mine.RewardUserEventItems) = (10, [0, 1, 0]);
        offers.Clear();
        offers.AddRange([new() { Id = 0, Max = 1, ValueToDone = 10 }, new() { Id = 1, Max = 1 }, new() { Id = 2, Max = 1, ValueToDone = 11 }, new() { Id = 3, Max = 1 }]);
        // The 4 is made of two new seasons, one offer that can be had and one day of the history.
        // See marks the seasons as seen, which leaves 2.
        Assert.Equal(4, Count());
        BoardTab.See();
        Assert.Equal(2, Count());

        // The next season is new also to who has not looked between the two; what was found can be exchanged while the results are shown.
        newYear.Season++;
        data.SetCurrentMillitime(Now + 6_000);
        Assert.Equal(3, Count());
        // Final is reached, so the offer drops out; the new season and the day remain.
        data.SetCurrentMillitime(Now + 9_000);
        Assert.Equal(2, Count());

        // A key that was not stored reads as -1, which is no season here, so an event not yet
        // looked at is new.
        static int Count() => BoardTab.CountNews(static key => Preferences.Current.GetInt(key, -1));
    }

    [Fact]
    public void An_achievement_counts_once_however_many_levels_were_reached()
    {
        ChildAchievementItem Level(long value, bool isDone = false) => new() { ValueToDone = value, IsDone = isDone };
        MainAchievementItem[] rows =
        [
            new() { ChildAchievementItems = [Level(1, isDone: true), Level(5), Level(6)] },
            new() { ChildAchievementItems = [Level(1)] },
            new() { ChildAchievementItems = [Level(0)], IsRepairing = true },
        ];
        // The value 6 reaches levels 5 and 6 of the first row, which count as one. The row under
        // repair has a level at 0 and still adds nothing.
        Assert.Equal(1, BadgeCounts.Achievements(rows, new UserAchievement { Vessok = 6, GoWhite = 3 }.Counts(hasRank: false)));
        // A mail counts until it is both read and received, so the first two do; the deleted one
        // doesn't.
        Assert.Equal(2, BadgeCounts.Mails([new() { IsRead = true }, new() { IsRecv = true }, new() { IsRead = true, IsRecv = true }, new() { IsDelete = true }]));
    }

    /// <summary>What a session knows at this moment, by both of the server's clocks.</summary>
    private static DataCenter Data(Action<DataCenter> fill)
    {
        _ = new Loop();
        var data = new DataCenter { UTCTimeMilliseconds = Now };
        data.SetCurrentMillitime(Now);
        fill(data);
        return data;
    }
}
