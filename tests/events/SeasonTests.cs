/*
 * Checks the timed events on the server from one player's side, starting ten seconds before
 * midnight UTC, so that a short Pass or Advance begins the next day. What the player does is
 * counted into the account through Server.Do, and claims go through Ask, whose Result is compared:
 * 0 is paid, another number a refusal. The same number can mean different things in different
 * operations. Timetable.Enter moves an event between its phases, and Restart lets the server die
 * and come back, if need be with an action that runs just before.
 */
using System.Text.Json;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The events of the board, on the server.</summary>
public sealed class SeasonTests : PlayerTests
{
    public SeasonTests()
        : base(new(2026, 3, 4, 23, 59, 50, TimeSpan.Zero))
    {
        // Ten seconds before midnight UTC.
    }

    /// <summary>
    /// Asked for at each use, as a kept one could belong to the game before a restart.
    /// </summary>
    private Timetable Timetable => Server.Game.Get<Timetable>();
    private PuzzleRecord.Puzzle Mine => Account.Read(PlayerRecords.Puzzle).Puzzles.Single();

    [Fact]
    public void The_hunt_pays_milestones_at_once_and_places_at_its_end_also_when_the_server_dies_meanwhile()
    {
        Server.Do(() => Server.Game.Get<Hunt>().CountPigs(Account, 3));
        Caller.Hear();
        var told = (object?[])Caller.Events.Last(static e => e.Parameters.GetValueOrDefault(Key.MilestoneRewards) is object[]).Parameters[Key.MilestoneRewards]!;
        Assert.Equal((3, 3), (told[0], told[1]));

        long coins = Account[CurrencyType.Coin];
        // Three pigs reach milestones 1 and 2. A second claim gives 4, the unreached third 5 and
        // the unknown 99 gives 6; quests and tiers use 5 and 6 the other way round.
        Assert.Equal([0, 4, 0, 5, 6], new[] { 1, 1, 2, 3, 99 }.Select(Claim));
        Assert.Equal(coins + 10_000, Account[CurrencyType.Coin]);

        int season = Timetable.Current(TimedEvent.Krostel)!.Number;
        Server.Do(() => Server.Game.Get<Hunt>().CountPigs(Account, 100_000));
        Server.Do(() => Timetable.Enter(TimedEvent.Krostel, EventPhase.Over));
        // The minute's work is done once before the server dies and twice after it, and still just
        // one letter may come.
        Restart(() => Timetable.OnMinute());
        Server.Do(Server.Game.Get<Timetable>().OnMinute);
        Server.Do(Server.Game.Get<Timetable>().OnMinute);
        Assert.Equal(1, Letters("mailbox_krostel_event_title"));
        Progress(OperationCode.MilestoneRewardsRequestInfo, Key.MilestoneRewards);
        Assert.Equal(1, Letters("mailbox_hunt_rest_title"));

        // All but the first, which was claimed.
        Assert.Contains("[0,2680000]", Server.Store.First("SELECT gifts FROM mail WHERE title='mailbox_hunt_rest_title'", static r => r.GetString(0)));
        Assert.Equal((season + 1, 2), (Timetable.Current(TimedEvent.Krostel)!.Number, Claim(3)));
        Server.Do(() => Timetable.Enter(TimedEvent.Krostel, EventPhase.Running));
        // 5 and a count of 0: the 100,003 pigs of the last season are not carried over.
        Assert.Equal((5, 0), (Claim(1), Progress(OperationCode.MilestoneRewardsRequestInfo, Key.MilestoneRewards).GetProperty("pigCount").GetInt32()));

        int Claim(int id) => Ask(OperationCode.MilestoneRewardsClaim, (ClaimKey.Id, id)).GetShort(Key.Result);
    }

    [Fact]
    public void A_day_whose_quests_were_all_taken_has_a_reward_of_its_own_and_the_next_begins_at_0()
    {
        Server.Do(() =>
        {
            // 8 hands, 3 wins, 2 ranked wins and, below, 2 videos are enough for their quests; one
            // pig is not, and its claim gives 6.
            var (done, statistic) = (Account.Edit(PlayerRecords.Achievement), Account.Edit(PlayerRecords.Statistic));
            (done.BattleCount, done.FirstWin, done.CatchPig, statistic.RankWin) = (done.BattleCount + 8, done.FirstWin + 3, done.CatchPig + 1, statistic.RankWin + 2);
            Account.Edit(PlayerRecords.Quest).CountQuest(QuestType.RewardVideoD0, 2);
        });
        string[] quests = ["hands", "wins", "pigs", "ranked", "videos", "hands", "nothing"];
        Assert.Equal([0, 0, 6, 0, 0, 4, 5], quests.Select(ClaimQuest));
        Assert.Equal(8, ClaimDay(1));
        Server.Do(() => Account.Edit(PlayerRecords.Achievement).CatchPig++);
        // A tuple is worked out from left to right: claiming pigs completes the day, which makes
        // its reward payable once. Day 2 gives 8, as day 1 did before it was complete.
        Assert.Equal((0, 0, 4, 8), (ClaimQuest("pigs"), ClaimDay(1), ClaimDay(1), ClaimDay(2)));

        // Midnight, told without a question.
        Caller.Events.Clear();
        Server.Pass(10);
        Caller.Hear();
        string state = (string)Caller.Events.Last(static e => e.Code == (byte)EventCode.OnNewYearChallengesUpdate).Parameters[Key.NewYearChallenges]!;
        Assert.All(JsonDocument.Parse(state).RootElement.GetProperty("TodayQuests").EnumerateArray(), static q => Assert.Equal((0, false), (q.GetProperty("achievedCount").GetInt32(), q.GetProperty("isClaimed").GetBoolean())));
        Assert.Equal(6, ClaimQuest("hands"));

        short ClaimDay(int day) => Ask(OperationCode.NewYearChallengesClaimFinalReward, (ClaimKey.Day, day)).GetShort(Key.Result);
    }

    [Fact]
    public void Spent_gems_come_back_in_tiers_until_the_results_are_gone()
    {
        Server.Do(() =>
        {
            Server.Game.Get<Gifts>().AddCurrency(Account, CurrencyType.Gem, 100, "Test");
            Server.Game.Get<Till>().Sell(Account, CurrencyType.Gem, 65, "Test");
        });
        // 65 gems reach tiers 1 and 2. The second claim of tier 1 gives 4, the third tier is out
        // of reach with 6, and 77 does not exist.
        Assert.Equal([0, 4, 0, 6, 5], new byte[] { 1, 1, 2, 3, 77 }.Select(ClaimTier));
        Server.Do(() => Timetable.Enter(TimedEvent.SpendGems, EventPhase.Over));
        // That the event is Over comes before the question whether the tier was reached: 3, not 6.
        Assert.Equal(3, ClaimTier(3));

        // The next season begins at 0, whatever was spent on the same day.
        Server.Do(() => Server.Game.Get<Till>().Sell(Account, CurrencyType.Gem, 35, "Test"));
        Ask(OperationCode.EventSpendGemsRequestInfo);
        Server.Do(() => Timetable.Enter(TimedEvent.SpendGems, EventPhase.Running));
        // The 35 spent between the seasons, and the 65 before, count for nothing in the new one.
        Assert.Equal(6, ClaimTier(1));
    }

    /// <summary>Behind until the time has come over the network, or mistyped while the server runs.</summary>
    [Theory]
    [InlineData(0, -1)]
    [InlineData(11, 1)]
    [InlineData(11, 40)]
    public void A_clock_that_is_wrong_for_a_moment_ends_no_day_of_an_event(int minutes, int wrong)
    {
        // Three rounds of 20 seconds make a minute, with a sign of life in each to hold the link.
        // After 11 minutes it is 00:10:50 on the next day; with 0 the test stays ten seconds
        // before midnight.
        for (int i = 0; i < minutes * 3; i++)
        {
            Caller.AskAll(Message.KeepAlive(0));
            Server.Pass(20);
        }

        Reach();
        Assert.Equal((0, 0), (ClaimQuest("hands"), ClaimTier(1)));
        foreach (int days in (int[])[wrong, -wrong])
        {
            Time.Set(TimeSpan.FromDays(days));
            Server.Do(Server.Game.Get<NewYear>().OnMinute);
            Server.Do(Server.Game.Get<SpentGems>().OnMinute);
        }

        // 4 shows that the claims of the day are remembered, 0 that the rest can still be claimed:
        // the day was neither ended nor begun anew.
        Assert.Equal((4, 0, 4, 0), (ClaimQuest("hands"), ClaimQuest("wins"), ClaimTier(1), ClaimTier(2)));
    }

    /// <summary>The player reaches five quests and two tiers a day, and claims the first of each on the first day.</summary>
    [Fact]
    public void What_was_reached_on_a_day_and_not_claimed_comes_by_mail_once()
    {
        Reach();
        Assert.Equal((0, 0), (ClaimQuest("hands"), ClaimTier(1)));

        // Whoever presses right after midnight is too late, and then the server dies.
        Time.Advance(TimeSpan.FromSeconds(10));
        Assert.Equal((6, 6), (ClaimQuest("wins"), ClaimTier(2)));
        Restart();
        // A whole day is worth 90,000 coins in tiers and 50,000 in quests. The claimed tier 1 took
        // 30,000 of them and the claimed hands 20,000, which leaves 60,000 and 30,000.
        Assert.Equal("gems [[0,60000],[2,30]], newyear [[0,30000],[2,40],[1,5]]", Rest());

        // Two days later the server dies with the letters written, but not kept.
        Reach();
        // The action writes the letters just before the server dies. They must be there after the
        // next start, and the second Restart must not double them, which Rest would show as a
        // further entry.
        Restart(() =>
        {
            Time.Advance(TimeSpan.FromHours(50));
            Server.Game.Get<NewYear>().OnCounted(Account);
            Server.Game.Get<SpentGems>().OnCounted(Account);
            Assert.Equal((1, 1), (Letters("mailbox_newyear_rest_title"), Letters("mailbox_gems_rest_title")));
        });
        Restart();
        Assert.Equal("gems [[0,90000],[2,30]], newyear [[0,50000],[2,40],[1,5]]", Rest());

        // Both days count. The gift of the second is taken, and that of the first comes at the end.
        Assert.Equal([0, 4, 8], new[] { 2, 2, 3 }.Select(day => Ask(OperationCode.NewYearChallengesClaimFinalReward, (ClaimKey.Day, day)).GetShort(Key.Result)));
        Server.Do(() => Timetable.Enter(TimedEvent.NewYearChallenges, EventPhase.Over));
        Server.Do(() => Timetable.Enter(TimedEvent.SpendGems, EventPhase.Over));
        Restart(hours: 50);
        // The 50,000 that are left are the reward for the first day with all quests reached.
        Assert.Equal("newyear [[0,50000]]", Rest());
    }

    /// <summary>The operator puts up the goals of the next season while the results can be seen or later, before a player comes back who has reached some in the last.</summary>
    [Theory]
    [InlineData(EventPhase.Ended)]
    [InlineData(EventPhase.Over)]
    public void What_was_reached_in_a_season_comes_as_it_was_promised_there(EventPhase phase)
    {
        Reach();
        Progress(OperationCode.MilestoneRewardsRequestInfo, Key.MilestoneRewards);
        Server.Do(() => Server.Game.Get<Hunt>().CountPigs(Account, 2));
        Server.Kill();
        Enter(phase);
        // The new goals are out of reach at 99 and pay 1, so a letter worked out from them would
        // be missing or show amounts of 1.
        Server.Publish(ConfigGameType.MilestoneRewardsConfigVersion, """{"Content": [{"Id": 1, "EarnPoint": 99, "Rewards": [{"Type": 0, "Amount": 1}]}]}""");
        Server.Publish(ConfigGameType.EventSpendGemsConfigVersion, """{"Content": [{"Tier": 1, "Description": "spend_gems_tier", "GoalCount": 99, "Rewards": [{"Type": 0, "Amount": 1}]}]}""");
        Server.Publish(ConfigGameType.NewYearChallengesConfigVersion, """{"CommonQuests": [{"id": "hands", "type": "hands", "description": "newyear_quest_hands", "goalCount": 99, "rewards": [{"type": 0, "amount": 1}]}]}""");
        Server.Pass(61);
        Enter(EventPhase.Over);
        Restart();
        Progress(OperationCode.MilestoneRewardsRequestInfo, Key.MilestoneRewards);
        // Nothing was claimed: 90,000 for the tiers, and 50,000 for the quests with 50,000 for the
        // whole day makes 100,000.
        Assert.Equal("gems [[0,90000],[2,30]], newyear [[0,100000],[2,40],[1,5]]", Rest());
        Assert.Equal("[[0,10000],[2,20]]", Server.Store.First("SELECT gifts FROM mail WHERE title='mailbox_hunt_rest_title'", static r => r.GetString(0)));

        void Enter(EventPhase phase)
        {
            Server.Do(() => Array.ForEach([TimedEvent.Krostel, TimedEvent.NewYearChallenges, TimedEvent.SpendGems], timed => Timetable.Enter(timed, phase)));
            Server.Do(Timetable.OnMinute);
        }
    }

    /// <summary>What has come by mail since the last time.</summary>
    private string Rest()
    {
        // Sorted by reason, so gems stand before newyear. The letters are deleted after reading,
        // which makes a later call show new ones alone. The hunt's letter has a reason of another
        // form and is read by its title.
        string letters = string.Join(", ", Server.Store.Read(
            "SELECT reason || ' ' || gifts FROM mail m JOIN mail_player p ON p.mail=m.id WHERE p.account=?1 AND reason LIKE '% rest' ORDER BY reason", static r => r.GetString(0), Account.Id));
        Server.Store.Write("DELETE FROM mail WHERE reason LIKE '% rest'");
        return letters.Replace(" rest", "", StringComparison.Ordinal);
    }

    [Fact]
    public void Found_items_are_exchanged_as_often_as_the_offers_say_and_end_with_the_season()
    {
        Server.Do(() => Server.Game.Get<EventItems>().ConsoleCommands[0].Run([Account.Id, "44"]));
        long coins = Account[CurrencyType.Coin];
        // 44 items pay for five exchanges of offer 0 and one of offer 2, and 4 are left. The sixth
        // of offer 0 gives 1, its number being used up; offer 1 gives 2, too dear for what is
        // left.
        Assert.Equal([0, 0, 0, 0, 0, 1, 0, 2], new[] { 0, 0, 0, 0, 0, 0, 2, 1 }.Select(Exchange));
        Assert.Equal((coins + 50_000, 4L), (Account[CurrencyType.Coin], Account[CurrencyType.EventItem]));

        // The results can be seen, and exchanges made; then it is over.
        Server.Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Ended));
        Assert.Equal(2, Exchange(1));
        Server.Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Over));
        Server.Do(Timetable.OnMinute);
        Assert.Equal((1, 0L, 1), (Letters("mailbox_event_item_title"), Account[CurrencyType.EventItem], Exchange(0)));

        short Exchange(int id) => Ask(OperationCode.ReceiveEventItemGift, (Key.ChildId, id)).GetShort(Key.Result);
    }

    /// <summary>The lucky wheel, bundles and staff give them too.</summary>
    [Fact]
    public void Items_count_on_the_board_wherever_they_come_from()
    {
        Give(7);
        Assert.Equal(7, Board?.Score);
        // 7 and twice the largest int would overflow; total and score stop at int.MaxValue.
        Give(int.MaxValue);
        Give(int.MaxValue);
        Assert.Equal((int.MaxValue, int.MaxValue), (Account.Read(PlayerRecords.EventItem).TotalItem, Board?.Score));

        // What comes after the end changes no place, and who was away when a season began keeps what that has brought.
        Server.Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Over));
        Server.Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Running));
        Give(5);
        Server.Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Ended));
        Give(3);
        // The 3 given after the end go to the balance and not to the score. The balance of 8 also
        // shows that the items of the season before are gone.
        Assert.Equal((5L, 8L), (Board?.Score, Account[CurrencyType.EventItem]));
        Caller.Ask(OperationCode.Logout);
        Server.Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Over));
        Server.Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Running));
        Give(4);
        Restart();
        Assert.Equal((4L, 4L), (Board?.Score, Account[CurrencyType.EventItem]));

        void Give(int items) => Server.Do(() => Server.Game.Get<Gifts>().Give(Account, [new(GiftType.EventItem, items)], "Test"));
    }

    /// <summary>Administrators read it at the table.</summary>
    [Fact]
    public void Items_found_today_are_told_and_begin_anew_with_the_day()
    {
        Assert.Equal([2, 5], new[] { 2, 3 }.Select(Find));
        Restart(hours: 24);
        Assert.Equal(1, Find(1));

        int Find(int items)
        {
            Server.Do(() => Server.Game.Get<EventItems>().ConsoleCommands[0].Run([Account.Id, $"{items}"]));
            Caller.Hear();
            return new CustomParameter(Caller.Events.Last(static e => e.Parameters.ContainsKey(Key.UserEventItem)).Parameters).GetCustomParameters(Key.UserEventItem)!.GetInt(Key.ItemToday);
        }
    }

    private EventPlace? Board => Timetable.Board(TimedEvent.EventItem).Of(Account);

    [Fact]
    public void One_envelope_and_two_spins_a_day()
    {
        // The operator wants longer waits than there are.
        Server.Publish(ConfigGameType.LuckyWheelSystemConfigVersion, """{"NextTimeSpinReward": 172800000}""");
        Assert.Equal([0, 4], new[] { 0, 0 }.Select(_ => Ask(OperationCode.EventCalendarCheckIn).GetShort(Key.Result)));
        Assert.Equal(1, Progress(OperationCode.EventCalendarCheckInRequestInfo, Key.EventCalendarCheckIn).GetProperty("checkInInfo").GetArrayLength());
        Server.Pass(11);
        Assert.Equal(0, Ask(OperationCode.EventCalendarCheckIn).GetShort(Key.Result));

        Server.Do(Server.Game.Get<NewYear>().OnMinute);
        Caller.Events.Clear();
        bool[] spins = [true, true, false, false];
        // One spin is free and one is had for a video; the second of either kind is refused.
        Assert.Equal([true, false, true, false], spins.Select(free => Ask(OperationCode.SpinLuckyWheel, (LuckyWheelKey.IsFree, free)).GetShort(Key.Result) == 0));

        // The video counts for the challenges, at once.
        Caller.Hear();
        Assert.Contains(Caller.Events, static e => e.Parameters.GetValueOrDefault(Key.NewYearChallenges) is string told && told.Contains("\"videos\",\"achievedCount\":1", StringComparison.Ordinal));
        Server.Do(() => Timetable.Enter(TimedEvent.LuckyWheel, EventPhase.Over));
        Restart(hours: 17);
        // By now it is past midnight in Vietnam, 17:00 UTC, and the free spin is still refused, as
        // the event is Over.
        Assert.NotEqual(0, Ask(OperationCode.SpinLuckyWheel, (LuckyWheelKey.IsFree, true)).GetShort(Key.Result));
    }

    /// <summary>Else a puzzle could be looked at as often as somebody likes.</summary>
    [Fact]
    public void A_play_is_given_back_once_a_day()
    {
        List<int> used = [];
        for (int i = 0; i < 4; i++)
        {
            Assert.Equal(0, Ask(OperationCode.StartPuzzleMiniGame, (PuzzleKey.Id, 0)).GetShort(Key.Result));
            Restart();
            // The first play lost with the restart is given back, so the count is 0; from the
            // second on each stays used.
            used.Add(Mine.PlayCount);
        }

        Assert.Equal([0, 1, 2, 3], used);
    }

    [Fact]
    public void Only_a_whole_picture_after_a_start_counts_and_what_is_sent_again_is_answered_like_the_first_time()
    {
        var puzzle = Server.Game.Get<Configuration>().Read(ConfigGameType.PuzzleSystemConfigVersion, PuzzleMiniGame.ReadAll)[0];
        object?[] whole = [.. puzzle.PuzzleItems.Select(static p => (object?)new object?[] { (byte)p.Id, (byte)p.X, (byte)p.Y })];
        // Both have the right number of 35 pieces: one names the first piece twice and leaves out
        // the last, the other puts the last in the wrong field.
        object?[] twice = [.. whole[..34], whole[0]], wrong = [.. whole[..34], new object?[] { (byte)34, (byte)0, (byte)0 }];
        Assert.Equal(4, End(whole, 35));
        Assert.Equal([1, 2, 0], new[] { 7, 1, 0 }.Select(Start));

        // The answer to the start was lost with the link: the play is not used up, unless it goes on.
        Restart(hours: 0.01);
        Assert.Equal((0, 0, 1), (Mine.PlayCount, Start(0), Mine.PlayCount));
        Restart();

        // The clock is the player's, not the link's.
        Restart(hours: 0.02);
        // Each of these is refused and leaves the play open, or the next line could not end it. 34
        // steps are too few for 35 pieces, as each needs one.
        Assert.Equal([1, 1, 1, 1], [End(whole[..34], 35), End(twice, 35), End(wrong, 35), End(whole, 34)]);
        Assert.Equal((0, 0), (End(whole, 35), End(whole, 35)));
        // 0.02 hours are 72 seconds, so the 72,000 milliseconds run from the last start over both
        // restarts. One letter and one play in spite of the second End show that it counted
        // nothing twice.
        Assert.Equal((72_000, 3, 1, 1), (Mine.HighestTimer, Mine.StarId, Mine.PlayCount, Letters("mailbox_puzzle_star_title")));
        // With the play just ended these four make five a day; the sixth is refused with 3.
        Assert.Equal([0, 0, 0, 0, 3], Enumerable.Range(0, 5).Select(_ => Start(0)));

        // Tomorrow there are plays again.
        Restart(hours: 24);
        Assert.Equal((0, 1), (Start(0), Mine.PlayCount));

        short Start(int id) => Ask(OperationCode.StartPuzzleMiniGame, (PuzzleKey.Id, id)).GetShort(Key.Result);
        short End(object?[] pieces, int steps) => Ask(OperationCode.EndPuzzleMiniGame, (PuzzleKey.Id, 0), (PuzzleKey.Pieces, pieces), (PuzzleKey.Steps, steps)).GetShort(Key.Result);
    }

    private short ClaimQuest(string id) => Ask(OperationCode.NewYearChallengesClaimDailyQuest, (ClaimKey.Id, id)).GetShort(Key.Result);

    private short ClaimTier(byte tier) => Ask(OperationCode.EventSpendGemsClaimTier, (ClaimKey.Id, tier)).GetShort(Key.Result);

    /// <summary>All quests of the new year's day, and two tiers of spent gems.</summary>
    private void Reach() => Server.Do(() =>
    {
        // Adds to the counts rather than setting them, so a second call reaches the same goals on
        // another day. The pigs go into the record alone, not through Hunt, so a test of the hunt
        // counts its own.
        var (done, statistic) = (Account.Edit(PlayerRecords.Achievement), Account.Edit(PlayerRecords.Statistic));
        (done.BattleCount, done.FirstWin, done.CatchPig, statistic.RankWin) = (done.BattleCount + 8, done.FirstWin + 3, done.CatchPig + 2, statistic.RankWin + 2);
        Account.Edit(PlayerRecords.Quest).CountQuest(QuestType.RewardVideoD0, 2);
        Server.Game.Get<Gifts>().AddCurrency(Account, CurrencyType.Gem, 100, "Test");
        Server.Game.Get<Till>().Sell(Account, CurrencyType.Gem, 65, "Test");
    });

    /// <summary>
    /// The JsonDocument is not disposed, because the element returned reads from it.
    /// </summary>
    private JsonElement Progress(OperationCode code, byte part) => JsonDocument.Parse(Ask(code).GetString(part)!).RootElement;
}
