/*
 * Tests what the server grants per day by sending a player's requests and comparing the answer,
 * the account's records and the events told to the client. The base class supplies the account,
 * the caller and the clock, which starts so close to midnight that a few seconds reach the next
 * day. Progress that would take long to earn is written straight into the records through
 * Server.Do. Restart stands for a server that was down for the given hours, so whatever is checked
 * after it has outlived a stop. Claim, Farm and Visit wrap the requests and turn a refusal into a
 * nonzero code, an empty array or null.
 */
using System.Globalization;
using System.Text.Json;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What every day brings, on the server: check-ins, quests, the guild and the pig farm.</summary>
public sealed class DailyTests : PlayerTests
{
    /// <summary>
    /// 16:59:50 UTC is 23:59:50 at UTC+7, so Server.Pass(11) lands one second after midnight. Tests
    /// that pass 11 or 20 seconds to change the day rely on this start.
    /// </summary>
    public DailyTests()
        : base(new(2026, 3, 4, 16, 59, 50, TimeSpan.Zero))
    {
        // Ten seconds before midnight in Vietnam.
    }

    /// <summary>
    /// The id of the first board in the content file, read from there so that the tests follow the
    /// content that is deployed beside them.
    /// </summary>
    private static string Board => AttendanceBaseData.ReadAll(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", AttendanceBaseData.File)))[0].id;

    [Fact]
    public void Three_weeks_of_check_ins_begin_anew_after_a_missed_day_and_after_the_last()
    {
        // Holds the count from each accepted check-in, not the day's number: 21 days with one left
        // out give 20 entries.
        var days = new List<int>();
        for (int day = 0; day < 21; day++)
        {
            // Leaving out day 3 puts two days between the third and the fourth check-in, which
            // ends the run at 3 and lets the next one start at 1.
            if (day != 3)
            {
                long coins = Account[CurrencyType.Coin];
                // Only the very first check-in says that a video was watched, because the list is
                // still empty then. The later ones are plain.
                var answer = Ask(OperationCode.AttendanceCheckIn, (0, Account.Id), (1, Board), (2, days.Count == 0));
                days.Add(JsonDocument.Parse(answer.GetString(Key.Attandance)!).RootElement.GetProperty("AttendanceList")[0].GetProperty("checkInCount").GetInt32());
                if (days.Count == 1)
                {
                    // Twice as much for a video.
                    Assert.Equal(coins + 60_000, Account[CurrencyType.Coin]);
                }

                coins = Account[CurrencyType.Coin];
                // A second check-in on the same day has to be refused even with a video, and must
                // leave the coins as they were.
                Assert.NotEqual(0, Ask(OperationCode.AttendanceCheckIn, (0, Account.Id), (1, Board), (2, true)).GetShort(Key.Result));
                Assert.Equal(coins, Account[CurrencyType.Coin]);
            }

            // Runs on the missed day too. As the server stops between any two check-ins, the run
            // can only go on from what was stored.
            Restart(hours: 24);
        }

        // 3 days before the gap, then a full run of 14, then 3 days of the next run: 3 + 14 + 3 =
        // 20 check-ins.
        Assert.Equal([1, 2, 3, .. Enumerable.Range(1, 14), 1, 2, 3], days);
    }

    [Fact]
    public void At_midnight_the_quests_begin_anew_for_who_is_playing()
    {
        // Fulfils only the quest that Claim(0, 3) asks for. The three claims refused below show
        // that the other rewards stay closed.
        Server.Do(() => Account.Edit(PlayerRecords.Quest).CountQuest(QuestType.BasicD0, 10));
        var (coins, skins) = (Account[CurrencyType.Coin], Account[CurrencyType.PigSkin]);
        Assert.NotEqual(0, Claim(0, 2));
        Assert.NotEqual(0, Claim(1, 0));
        Assert.NotEqual(0, Claim(-1, -1));
        Assert.Equal(0, Claim(0, 3, hasWatched: true));
        // The repeated claim is accepted as well, but the sum below is for both claims together,
        // so the pair is worth 15,000 coins and 20 skins and no more.
        Assert.Equal(0, Claim(0, 3));
        Assert.Equal((coins + 15_000, skins + 20), (Account[CurrencyType.Coin], Account[CurrencyType.PigSkin]));

        // Without clearing, the search below could find a quest event from before midnight and
        // read yesterday's state.
        Caller.Events.Clear();
        Server.Pass(11);
        Caller.Hear();
        var told = new CustomParameter(Caller.Events.Last(static e => e.Parameters.ContainsKey(Key.UserDailyQuest)).Parameters).GetCustomParameters(Key.UserDailyQuest)!;
        // The quest is back at 0 and not done, while the login quest already stands at 1: the
        // player who stayed connected over midnight need not log in again for it.
        Assert.Equal((0, false, 1), (told.GetInt(Key.BasicD0), told.GetBool(Key.BasicD0 + 1, true), told.GetInt(Key.LoginD0)));
        Assert.NotEqual(0, Claim(0, 3));

        // A video stands for what is left, and the reward is then taken like any other.
        Assert.Equal(0, Ask(OperationCode.CompleteAndReceiveMissionDailyQuest, (Key.MainId, 0), (Key.ChildId, 3)).GetShort(Key.Result));
        // The tuple is evaluated from left to right, so the coins are read before the claim runs.
        // They are still at 15,000 above the start, which shows that the video only completed the
        // quest and paid nothing itself.
        Assert.Equal((coins + 15_000, 0), (Account[CurrencyType.Coin], Claim(0, 3)));
        Assert.Equal(coins + 30_000, Account[CurrencyType.Coin]);
    }

    /// <summary>A video that was begun in time ends some seconds after midnight.</summary>
    [Fact]
    public void What_a_video_has_carried_over_midnight_is_paid_for_the_day_before()
    {
        // The thirteenth day in a row, and right after it the fourteenth.
        Server.Do(() => Account.Edit(AttendanceRecord.Document).Boards[Board] = new() { Count = 12, TsLast = Server.Game.Clock.Now - Clock.Day });
        // Has to be counted before the clock moves on, so that the quest belongs to the day that
        // is about to end.
        Server.Do(() => Account.Edit(PlayerRecords.Quest).CountQuest(QuestType.BasicD0, 10));
        Server.Pass(20);
        // The clock goes from 23:59:50 to 00:00:10. The first check-in is still booked on the old
        // day (12 + 1 = 13), the second on the new one (14), and for the third no day is left.
        Assert.Equal([13, 14, -1], [CheckIn(), CheckIn(), CheckIn()]);

        // The client claims twice after a video. The quests of the new day are still to be done.
        var (coins, skins) = (Account[CurrencyType.Coin], Account[CurrencyType.PigSkin]);
        // The two calls differ in their flags: the first says that the reward is doubled and that
        // a video was watched, the second only that a video was watched. Both succeed, but
        // together they pay once.
        Assert.Equal((0, 0), (Claim(0, 3, hasWatched: true), Claim(0, 3, isWatchAds: true)));
        Assert.Equal((coins + 15_000, skins + 20), (Account[CurrencyType.Coin], Account[CurrencyType.PigSkin]));
        // Yesterday's reward is used up now, so a further claim is measured against the new day,
        // where the quest is not done.
        Assert.NotEqual(0, Claim(0, 3, hasWatched: true));
        Assert.False(Account.Read(PlayerRecords.Quest).Quests[(int)QuestType.BasicD0].IsDone);

        // Who comes much later has missed the day.
        Server.Do(() => Account.Edit(PlayerRecords.Quest).CountQuest(QuestType.BasicD0, 10));
        // The clock stands at about 00:00:40, so 47.8 hours lead to about 23:48:40 on the
        // following day. The 900 seconds then cross midnight with the server running, and the
        // check-in comes some three and a half minutes after it, too late to count for the day
        // before.
        Restart(hours: 47.8);
        Server.Pass(900);
        Restart();
        Assert.Equal(1, CheckIn());
        Assert.NotEqual(0, Claim(0, 3, hasWatched: true));

        int CheckIn()
        {
            var answer = Ask(OperationCode.AttendanceCheckIn, (0, Account.Id), (1, Board), (2, true));
            // Ten seconds between the calls keep the three check-ins within the first minute after
            // midnight.
            Server.Pass(10);
            // An accepted answer carries the board as JSON, from which the new count is read. A
            // refusal gives -1, which can't be mistaken for a count.
            return answer.GetShort(Key.Result) == 0
                ? JsonDocument.Parse(answer.GetString(Key.Attandance)!).RootElement.GetProperty("AttendanceList")[0].GetProperty("checkInCount").GetInt32()
                : -1;
        }
    }

    /// <summary>Who checked in by the wrong date would have missed days by the right one.</summary>
    [Fact]
    public void A_clock_that_is_behind_for_a_moment_ends_no_run_of_check_ins()
    {
        Server.Do(() => Account.Edit(AttendanceRecord.Document).Boards[Board] = new() { Count = 12, TsLast = Server.Game.Clock.Now - Clock.Day });
        // The last check-in now lies about two days in the future. The request has to be refused
        // instead of being stored under the wrong date, as that would break the run once the clock
        // is right again.
        Time.Set(TimeSpan.FromDays(-3));
        Assert.NotEqual(0, CheckIn().GetShort(Key.Result));
        // Shifts add up, so this one undoes the first. The run goes on from 12 to 13 as if nothing
        // had happened.
        Time.Set(TimeSpan.FromDays(3));
        Assert.Equal(13, JsonDocument.Parse(CheckIn().GetString(Key.Attandance)!).RootElement.GetProperty("AttendanceList")[0].GetProperty("checkInCount").GetInt32());

        CustomParameter CheckIn() => Ask(OperationCode.AttendanceCheckIn, (0, Account.Id), (1, Board), (2, false));
    }

    /// <summary>Behind as after an empty battery, until the time has come over the network, or ahead since somebody has mistyped the date.</summary>
    [Theory]
    [InlineData(0, -3)]
    [InlineData(0, -7000)]
    [InlineData(11, 40)]
    public void A_clock_that_is_wrong_for_a_moment_costs_no_progress_and_ends_no_season(int minutes, int wrong)
    {
        var timetable = Server.Game.Get<Timetable>();
        // Three rounds of 20 seconds make a minute. The cases with 0 minutes test a server that
        // has only just started, the one with 11 a server that has been running for a while.
        Stay(minutes * 3);
        // Puts each event at its last phase, the point from which a wrong date could most easily
        // start another season.
        Server.Do(() => Array.ForEach([.. TimedEvent.All], timed => timetable.Enter(timed, EventPhase.Over)));
        // By the end of this round midnight has passed in every case, so the counts set below
        // belong to the new day and are not cleared by an ordinary change of day.
        Stay(1);
        Server.Do(() => Account.Edit(AttendanceRecord.Document).Boards[Board] = new() { Count = 12, TsLast = Server.Game.Clock.Now - Clock.Day });
        Server.Do(() => Account.Edit(PlayerRecords.Quest).CountQuest(QuestType.GoWhiteW1));
        Server.Do(() => Account.Edit(PlayerRecords.Quest).CountQuest(QuestType.BasicD0, 4));
        var seasons = Seasons();
        // The first shift makes the clock wrong and the second puts it right again. Each is
        // followed by a check-in and five minutes of play.
        foreach (int forward in (int[])[wrong, -wrong])
        {
            Time.Set(TimeSpan.FromDays(forward));
            // The answer is left unchecked here. What matters is the count at the end: 13 means
            // that one of the two requests was booked and that the run was not broken.
            Ask(OperationCode.AttendanceCheckIn, (0, Account.Id), (1, Board), (2, false));
            Stay(15);
        }

        var quests = Account.Read(PlayerRecords.Quest).Quests;
        // One quest with a weekly and one with a daily name are checked, so neither kind of reset
        // may have run because of the wrong date.
        Assert.Equal((1, 4), (quests[(int)QuestType.GoWhiteW1].Count, quests[(int)QuestType.BasicD0].Count));
        Assert.Equal(13, Account.Read(AttendanceRecord.Document).Boards[Board].Count);
        // Number and times are both compared, so a season that was merely moved would fail as well
        // as one that was replaced.
        Assert.Equal(seasons, Seasons());

        void Stay(int times)
        {
            for (int i = 0; i < times; i++)
            {
                Caller.AskAll(Message.KeepAlive(0));
                Server.Pass(20);
            }
        }

        (int?, EventTimes?)[] Seasons() => [.. TimedEvent.All.Select(timetable.Current).Select(static s => (s?.Number, s?.Times))];
    }

    /// <summary>A new player's first minutes, and a pack that somebody has paid for.</summary>
    [Theory]
    [InlineData(40)]
    [InlineData(-40)]
    public void While_a_date_is_mistyped_the_day_goes_on(int wrong)
    {
        // 33 rounds of 20 seconds are 11 minutes, so the server has been running for a while
        // before the date jumps.
        Stay(33);
        Server.Do(() => GemPackPlan.Weekly.Extend(Account.Edit(PlayerRecords.Offer).Weekly, Server.Game.Clock.Utc, 50));
        Time.Set(TimeSpan.FromDays(wrong));
        // The pack has to count as owned and stay claimable, although the date is 40 days off in
        // either direction.
        Assert.Equal(((short)ShopErrorCode.AlreadyPossess, (short)0), (Ask(OperationCode.PendingWeeklyGemPack).GetShort(Key.Result), Ask(OperationCode.ClaimWeeklyGemPack).GetShort(Key.Result)));
        var caller = Server.Call();
        // This account is created while the date is wrong, so its first daily reset is at risk of
        // being set by that date.
        var guest = Server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        Server.Do(() => guest.Edit(PlayerRecords.Quest).CountQuest(QuestType.BasicD0, 4));
        Server.Do(() => guest.Edit(PlayerRecords.Achievement).BattleCount += 8);
        Assert.Equal(0, new CustomParameter(caller.Ask(OperationCode.NewYearChallengesClaimDailyQuest, new() { [ClaimKey.Id] = "hands" }).Parameters).GetShort(Key.Result));
        Time.Set(TimeSpan.FromDays(-wrong));
        Stay(33);
        var quests = guest.Read(PlayerRecords.Quest);
        Assert.Equal(4, quests.Quests[(int)QuestType.BasicD0].Count);
        // The next reset must lie within one day of the corrected time. Had it been taken from the
        // mistyped date, it would be about 40 days ahead or already past.
        Assert.InRange(quests.TsNextDaily - Server.Game.Clock.Now, 1, Clock.Day);

        void Stay(int times)
        {
            for (int i = 0; i < times; i++)
            {
                Caller.AskAll(Message.KeepAlive(0));
                Server.Pass(20);
            }
        }
    }

    /// <summary>
    /// Claim(-1, -1) is the reward that depends on other quests. On the first day it is granted
    /// after the three of tier 0, although the rank rises in between. On the next day it is refused
    /// until Claim(1, 0) has been made too.
    /// </summary>
    [Fact]
    public void A_higher_rank_asks_for_more_quests_only_from_the_next_day_on()
    {
        Server.Do(() =>
        {
            var record = Account.Edit(PlayerRecords.Quest);
            Array.ForEach(record.Quests, static q => q.Count = 99);
            record.GuildPigSkin = Needed(4);
        });
        Assert.Equal([0, 0, 0], [Claim(0, 1), Claim(0, 2), Claim(0, 3)]);
        Server.Do(() => Account.Edit(PlayerRecords.Quest).GuildPigSkin = Needed(5));
        Assert.Equal((0, 0), (Claim(-1, -1), Claim(1, 0)));

        Server.Pass(11);
        // The counts have to be set again because the change of day has cleared them.
        Server.Do(() => Array.ForEach(Account.Edit(PlayerRecords.Quest).Quests, static q => q.Count = 99));
        Assert.Equal([0, 0, 0], [Claim(0, 1), Claim(0, 2), Claim(0, 3)]);
        Assert.NotEqual(0, Claim(-1, -1));
        Assert.Equal((0, 0), (Claim(1, 0), Claim(-1, -1)));

        // Flattens the guild's configuration and gives the total of skins at which the rank is
        // reached, so the test holds no such numbers itself.
        int Needed(int rank) => Server.Game.Get<Configuration>().Rows(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys)
            .SelectMany(static t => t.ChildHunterGuildItems).First(r => r.HunterRankLevel == rank).TotalPsRequireToTurnIn;
    }

    /// <summary>The machine's clock was ahead for a while, and all that was taken then put off the next by weeks.</summary>
    [Fact]
    public void A_clock_that_was_ahead_makes_nobody_wait()
    {
        Take();
        // After 40 days forward and 39 back, the clock is one day on from where it would have
        // been. The rewards are due again by then, although the last ones were taken at a date
        // weeks ahead.
        Time.Set(TimeSpan.FromDays(40));
        Restart();
        Take();
        Time.Set(TimeSpan.FromDays(-39));
        // Eleven minutes of play give the server time to notice that the clock has gone back and
        // to tell the client.
        for (int i = 0; i < 33; i++)
        {
            Server.Pass(20);
            Caller.AskAll(Message.KeepAlive(0));
        }

        // The time told for the guild's chest must not lie in the future, or the client would go
        // on waiting for it.
        Assert.InRange((long)Caller.Events.Last(static e => e.Parameters.ContainsKey(Key.TsDailyCoinBonus)).Parameters[Key.TsDailyCoinBonus]!, 0, Server.Game.Clock.Now);
        Take();

        void Take()
        {
            (string Name, OperationCode Code, (byte, object?)[] Told)[] rewards =
            [
                ("refill", OperationCode.RefillCoin, []),
                ("check-in", OperationCode.AttendanceCheckIn, [(0, Account.Id), (1, Board), (2, false)]),
                ("guild chest", OperationCode.ReceiveDailyCoinBonus, []),
                ("coins for a video", OperationCode.ReceiveRewardVideoCoinBonus, []),
                ("energy for a video", OperationCode.ReceiveRewardVideoEnergyBonus, []),
                ("chest at home", OperationCode.ReceiveRewardVideoBonusInHome, []),
                ("pack", OperationCode.ClaimWeeklyGemPack, []),
                ("envelope", OperationCode.EventCalendarCheckIn, []),
                ("wheel", OperationCode.SpinLuckyWheel, [(LuckyWheelKey.IsFree, true)]),
            ];
            // The quest was marked as done in the previous round, so this also checks that the
            // daily reset has run since then, even after the clock went back.
            Assert.False(Account.Read(PlayerRecords.Quest).Quests[(int)QuestType.BasicD0].IsDone);
            Server.Do(() =>
            {
                Account.Edit(PlayerRecords.Quest).Quests[(int)QuestType.BasicD0].IsDone = true;
                Account.ChangeBalance(CurrencyType.VipExp, 200, "Test");
                // Brings the coins to exactly 0, so that the refill is asked for by a player who
                // has none.
                Account.ChangeBalance(CurrencyType.Coin, -Account[CurrencyType.Coin], "Test");
                GemPackPlan.Weekly.Extend(Account.Edit(PlayerRecords.Offer).Weekly, Server.Game.Clock.Utc, 50);
                Energy.Take(Account.Edit(PlayerRecords.Energy), 90, Server.Game.Clock.Now);
                foreach (var timed in (TimedEvent[])[TimedEvent.CalendarCheckIn, TimedEvent.LuckyWheel])
                {
                    Server.Game.Get<Timetable>().Enter(timed, EventPhase.Running);
                }
            });
            // Where runs the requests one by one in the order of the array, so the refill comes
            // before the check-in brings new coins. Comparing the names of the refused ones makes
            // a failure say which they were.
            Assert.Equal("", string.Join(", ", rewards.Where(IsRefused).Select(static r => r.Name)));
            Server.Pass(5 * 3600);
            Restart();
            // 90 energy was taken above. After five hours and a restart it must have grown back to
            // at least 40, which would not happen if its time still lay in the future.
            Assert.InRange(Energy.Now(Account.Read(PlayerRecords.Energy), Server.Game.Clock.Now), 40, 100);

            bool IsRefused((string Name, OperationCode Code, (byte, object?)[] Told) reward)
            {
                // A video takes its time.
                Server.Pass(9);
                return Ask(reward.Code, reward.Told).GetShort(Key.Result) != 0;
            }
        }
    }

    /// <summary>
    /// Turning in 155 skins lifts the player over two ranks at once, and the coin rewards of both
    /// rank 2 and rank 3 are expected.
    /// </summary>
    [Fact]
    public void Pig_skins_raise_the_rank_and_each_rank_on_the_way_pays_once()
    {
        Server.Do(() => Server.Game.Get<Gifts>().AddCurrency(Account, CurrencyType.PigSkin, 160, "Test"));
        long coins = Account[CurrencyType.Coin];
        var refused = Ask(OperationCode.TurnInPigSkin, (Key.PigSkin, 900));
        Assert.Equal((short)PlayerInfomationErrorCode.UserNotEnoughtPigSkin, refused.GetShort(Key.Result));
        Assert.Equal(0, Ask(OperationCode.TurnInPigSkin, (Key.PigSkin, 155)).GetShort(Key.Result));
        var ranks = Server.Game.Get<Configuration>().Rows(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys).SelectMany(static t => t.ChildHunterGuildItems);
        Assert.Equal(3, Server.Game.Get<Privileges>().HunterRankOf(Account).HunterRankLevel);
        Assert.Equal(coins + ranks.Where(static r => r.HunterRankLevel is 2 or 3).Sum(static r => r.CoinReward), Account[CurrencyType.Coin]);

        // The chest of the day, once.
        coins = Account[CurrencyType.Coin];
        Assert.Equal(0, Ask(OperationCode.ReceiveDailyCoinBonus).GetShort(Key.Result));
        Assert.NotEqual(0, Ask(OperationCode.ReceiveDailyCoinBonus).GetShort(Key.Result));
        Assert.Equal(coins + Server.Game.Get<Privileges>().HunterRankOf(Account).DailyGoldRefresh, Account[CurrencyType.Coin]);
        // The total counts what was ever received, so it stays at 160 although only 5 skins are
        // left.
        Assert.Equal(160, Ask(OperationCode.GetStats).GetInt(Key.TotalPigSkin));

        // The last rank takes what it needs, and then nothing more.
        Server.Do(() =>
        {
            Account.Edit(PlayerRecords.Quest).GuildPigSkin = ranks.Max(static r => r.TotalPsRequireToTurnIn) - 20;
            Server.Game.Get<Gifts>().AddCurrency(Account, CurrencyType.PigSkin, 95, "Test");
        });
        // The player holds 5 + 95 = 100 skins and the last rank lacks 20. The first offer of 50 is
        // accepted but takes only 20, the second is refused, and 80 remain.
        Assert.Equal([0, (short)PlayerInfomationErrorCode.ItemInvalid], new[] { 50, 50 }.Select(n => Ask(OperationCode.TurnInPigSkin, (Key.PigSkin, n)).GetShort(Key.Result)));
        Assert.Equal(80, Account[CurrencyType.PigSkin]);
    }

    /// <summary>
    /// With Vessok at 12 the first two levels are within reach. Level 1 is refused before level 0
    /// is taken, level 0 pays only once, and level 2 stays closed although it would be next.
    /// </summary>
    [Fact]
    public void Levels_of_an_achievement_are_paid_in_order_and_once()
    {
        Server.Do(() => Account.Edit(PlayerRecords.Achievement).Vessok = 12);
        long coins = Account[CurrencyType.Coin];
        (int Level, bool HasWatched, bool IsPaid)[] claims = [(1, false, false), (0, false, true), (0, false, false), (1, true, true), (2, false, false)];
        // The requests are sent while the two sequences are compared, in the order of the array,
        // and that order decides which of them are paid.
        Assert.Equal(claims.Select(static c => c.IsPaid), claims.Select(c =>
            Ask(OperationCode.ReceiveAchievementGift, (Key.MainId, 0), (Key.ChildId, c.Level), (Key.X2, c.HasWatched), (Key.IsWatchAds, c.HasWatched)).GetShort(Key.Result) == 0));
        Assert.Equal(coins + 10_000 + 80_000, Account[CurrencyType.Coin]);

        // The highest rating counts only for players with a rank.
        Server.Do(() => Account.Edit(PlayerRecords.Achievement).HighestMMR = 9_999);
        Assert.NotEqual(0, Ask(OperationCode.ReceiveAchievementGift, (Key.MainId, 8), (Key.ChildId, 0), (Key.X2, false), (Key.IsWatchAds, false)).GetShort(Key.Result));
    }

    /// <summary>
    /// Follows one pig through its 24 hours, with the server stopped during most of them. Growth
    /// must therefore come from stored times and not from a running timer.
    /// </summary>
    [Fact]
    public void A_pig_grows_from_piglet_to_harvest_also_while_the_server_is_down()
    {
        Assert.Equal([PigstyStatus.Unlocked, PigstyStatus.Locked], Farm("GetMyFarmDetails").Take(2).Select(static p => p.Status));
        long coins = Account[CurrencyType.Coin];
        Assert.Empty(Farm("Harvest", 0));
        Assert.Empty(Farm("Unlock", 1));
        var pig = Farm("Buy", 0)[0];
        Assert.Equal((PigstyStatus.Growing, coins - 8_000), (pig.Status, Account[CurrencyType.Coin]));
        Assert.Equal((24f, 4f), (pig.PigDetails!.GrowTimeRemainingHours, pig.PigDetails.NextFeedAllowedAfterHours));
        Assert.Empty(Farm("Feed", 0));
        Assert.Empty(Farm("Harvest", 0));

        Restart(hours: 5);
        // 24 hours less the 5 that have passed leave 19, and the feed takes off 3 more.
        Assert.Equal(16f, Farm("Feed", 0)[0].PigDetails!.GrowTimeRemainingHours);

        // 16 less 15.995 hours leave 18 seconds, so the pig is not quite grown yet, and the 21
        // seconds below are enough.
        Restart(hours: 15.995);
        Assert.Equal(PigstyStatus.Growing, Farm("GetMyFarmDetails")[0].Status);
        Server.Pass(21);
        pig = Farm("GetMyFarmDetails")[0];
        long skins = Account[CurrencyType.PigSkin];
        Assert.Equal(PigstyStatus.ReadyToHarvest, pig.Status);
        var after = Farm("Harvest", 0)[0].Status;
        // Whether the pig is golden is read from the details fetched before the harvest. Both
        // outcomes are allowed, as is a pen that breaks, since neither is fixed by the test.
        Assert.Equal(skins + (pig.PigDetails!.IsGolden ? 90 : 14), Account[CurrencyType.PigSkin]);
        Assert.True(after is PigstyStatus.Unlocked or PigstyStatus.Broken);

        // A broken pen is mended for coins, and is empty then.
        Server.Do(() => Account.Edit(FarmRecord.Document).Pens[0].IsBroken = true);
        coins = Account[CurrencyType.Coin];
        Assert.Empty(Farm("Buy", 0));
        // On a broken pen, Harvest does the mending: it costs 5,000 coins and leaves the pen
        // unlocked.
        Assert.Equal((PigstyStatus.Unlocked, coins - 5_000), (Farm("Harvest", 0)[0].Status, Account[CurrencyType.Coin]));
    }

    [Fact]
    public void Friends_look_after_each_others_farms_once_a_day()
    {
        // Computer players have farms too. However many friends there are, those who need help come first.
        Server.Do(() =>
        {
            foreach (var one in Server.Game.Get<Tables>().Computers.All.Take(60))
            {
                Account.Edit(FriendRecord.Document).Players[one.Id] = FriendStatus.Ok;
                // Odd and even ids get different times, so that the list holds farms that need
                // help as well as farms that don't.
                one.Edit(FarmRecord.Document).TsNextDay = int.Parse(one.Id, CultureInfo.InvariantCulture) % 2 == 0 ? Server.Game.Clock.Tomorrow : 0;
            }
        });
        var farms = Visit("GetFriendsData")!.Friends;
        var computer = farms[0];
        Assert.InRange(farms.Length, 60, 70);
        Assert.True(computer.NeedsHelp && !farms[^1].NeedsHelp);
        // The sort is stable, so the two sequences are equal only if the farms in need already
        // came first.
        Assert.Equal(farms.OrderByDescending(static f => f.NeedsHelp), farms);
        long skins = Account[CurrencyType.PigSkin];
        Assert.True(Visit(computer)!.Friends.Single(f => f.UserId == computer.UserId).IsVisited);
        Assert.Equal(skins + 2, Account[CurrencyType.PigSkin]);
        Assert.Null(Visit(computer));

        // Another player, whose pig is full at first.
        string id = Server.Call().Login().GetString(Key.UserId)!;
        Assert.Null(Visit("Help", id));
        Server.Do(() =>
        {
            Account.Edit(FriendRecord.Document).Players[id] = FriendStatus.Ok;
            Friend().Edit(FriendRecord.Document).Players[Account.Id] = FriendStatus.Ok;
            long now = Server.Game.Clock.Now;
            // The pig gets hungry after 3,000,000 ms, which is 50 minutes. Help is refused now and
            // accepted after the hour below.
            Friend().Edit(FarmRecord.Document).Pens = [new() { IsOpen = true, TsGrown = now + (10 * 3_600_000), TsHungry = now + 3_000_000 }];
        });
        Assert.Null(Visit("Help", id));
        Restart(hours: 1);
        Assert.Null(Visit("Hunt", id));
        Assert.NotNull(Visit("Help", id));
        // Helper and owner get 2 skins each. The 4 for this account include the 2 from the
        // computer's farm.
        Assert.Equal((2, skins + 4), (Friend()[CurrencyType.PigSkin], Account[CurrencyType.PigSkin]));
        // Of 10 hours, one has passed and at most 6 may be left, so the help has taken off 3, as
        // much as the owner's own feed.
        Assert.InRange(Friend().Read(FarmRecord.Document).Pens[0].TsGrown - Server.Game.Clock.Now, 0, 6 * 3_600_000);

        Server.Do(() => Friend().Edit(FarmRecord.Document).Pens[0].IsBroken = true);
        // This friend has been helped today already, so even a broken pen has to wait for the next
        // day.
        Assert.Null(Visit("Hunt", id));
        Restart(hours: 24);
        Assert.NotNull(Visit("Hunt", id));
        Assert.False(Friend().Read(FarmRecord.Document).Pens[0].IsBroken);

        // Ten friends a day.
        int more = 0;
        // The visit just made to the other player is the first of the ten, so nine more succeed
        // before the limit is reached.
        for (; Visit("GetFriendsData")! is { IsEnough: false } now; more++)
        {
            Assert.NotNull(Visit(now.Friends[0]));
        }

        Assert.Equal(9, more);
        Assert.Null(Visit(Visit("GetFriendsData")!.Friends[0]));
        // The command, run with 24, has to open the day's visits again.
        Server.Do(() => Server.Game.Get<Quests>().ConsoleCommands[0].Run([Account.Id, "24"]));
        Assert.False(Visit("GetFriendsData")!.IsEnough);

        Account Friend() => Server.Game.Accounts.Find(id)!;
    }

    private FriendFarms? Visit(FriendFarm farm) => Visit(farm.IsHungry ? "Help" : "Hunt", farm.UserId);

    /// <summary>The friends' farms; none after a refusal.</summary>
    private FriendFarms? Visit(string method, string? friend = null)
    {
        // The two calls name the friend differently, friendId for Help and targetUserId otherwise.
        // Without a friend the arguments stay empty.
        var answer = Ask(OperationCode.PigFarmCall, (1, method), (2, friend == null ? new Dictionary<string, object?>() : new() { [method == "Help" ? "friendId" : "targetUserId"] = friend }));
        return answer.GetShort(Key.Result) == 0 ? JsonSerializer.Deserialize(answer.GetString(200)!, PigFarmJson.Default.FriendFarms) : null;
    }

    /// <summary>
    /// Gives the result code, 0 when accepted. A doubled claim always counts as watched too, while
    /// isWatchAds alone asks for no doubling.
    /// </summary>
    private short Claim(int tier, int id, bool hasWatched = false, bool isWatchAds = false) =>
        Ask(OperationCode.ReceiveMissionDailyQuest, (Key.MainId, tier), (Key.ChildId, id), (Key.X2, hasWatched), (Key.IsWatchAds, hasWatched || isWatchAds)).GetShort(Key.Result);

    /// <summary>The pens; none after a refusal.</summary>
    private PigstyDetails[] Farm(string method, int? pen = null)
    {
        // The index is sent only for calls that concern one pen.
        var answer = Ask(OperationCode.PigFarmCall, (1, method), (2, pen == null ? new Dictionary<string, object?>() : new() { ["pigstyIndex"] = pen }));
        return answer.GetShort(Key.Result) == 0 ? JsonSerializer.Deserialize(answer.GetString(200)!, PigFarmJson.Default.FarmDetails)!.Pigsties : [];
    }
}
