using System.Text.Json;
using Microsoft.Extensions.Time.Testing;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The events of the board, on the server.</summary>
public sealed class SeasonTests : IDisposable
{
    /// <summary>Ten seconds before midnight UTC.</summary>
    private readonly TestServer server = new(new FakeTimeProvider(new DateTimeOffset(2026, 3, 4, 23, 59, 50, TimeSpan.Zero)));
    private Caller caller;
    private Account account;
    private string key = "";

    public SeasonTests() => (caller, account) = Enter();

    private Timetable Timetable => server.Game.Get<Timetable>();

    [Fact]
    public void The_hunt_pays_milestones_at_once_and_places_at_its_end_also_when_the_server_dies_meanwhile()
    {
        Do(() => server.Game.Get<Hunt>().Count(account, 4));
        caller.Hear();
        var told = (object?[])caller.Events.Last(static e => e.Parameters.GetValueOrDefault(Key.MilestoneRewards) is object[]).Parameters[Key.MilestoneRewards]!;
        Assert.Equal((4, 4), (told[0], told[1]));

        long coins = account[CurrencyType.Coin];
        Assert.Equal([0, 4, 0, 5, 6], new[] { 1, 1, 2, 3, 99 }.Select(Claim));
        Assert.Equal(coins + 10_000, account[CurrencyType.Coin]);

        int season = Timetable.Current(TimedEvent.Krostel)!.Number;
        Do(() => server.Game.Get<Hunt>().Count(account, 100_000));
        Do(() => Timetable.Enter(TimedEvent.Krostel, EventPhase.Over));
        server.Kill(() => Timetable.OnMinute());
        (caller, account) = Enter();
        Do(server.Game.Get<Timetable>().OnMinute);
        Do(server.Game.Get<Timetable>().OnMinute);
        Assert.Equal(1, Letters("mailbox_krostel_event_title"));
        Assert.Equal((season + 1, 2), (Timetable.Current(TimedEvent.Krostel)!.Number, Claim(3)));
        Do(() => Timetable.Enter(TimedEvent.Krostel, EventPhase.Running));
        Assert.Equal((5, 0), (Claim(1), Progress(OperationCode.MilestoneRewardsRequestInfo, Key.MilestoneRewards).GetProperty("pigCount").GetInt32()));

        int Claim(int id) => Ask(OperationCode.MilestoneRewardsClaim, (ClaimKey.Id, id)).GetShort(Key.Result);
    }

    [Fact]
    public void A_day_whose_quests_were_all_taken_has_a_reward_of_its_own_and_the_next_begins_at_0()
    {
        Do(() =>
        {
            var (done, statistic) = (account.Edit(PlayerRecords.Achievement), account.Edit(PlayerRecords.Statistic));
            (done.BattleCount, done.FirstWin, done.CatchPig, statistic.RankWin) = (done.BattleCount + 8, done.FirstWin + 3, done.CatchPig + 1, statistic.RankWin + 2);
            account.Edit(PlayerRecords.Quest).Count(QuestType.RewardVideoD0, 2);
        });
        string[] quests = ["hands", "wins", "pigs", "ranked", "videos", "hands", "nothing"];
        Assert.Equal([0, 0, 6, 0, 0, 4, 5], quests.Select(Claim));
        Assert.Equal(8, ClaimDay(1));
        Do(() => account.Edit(PlayerRecords.Achievement).CatchPig++);
        Assert.Equal((0, 0, 4, 8), (Claim("pigs"), ClaimDay(1), ClaimDay(1), ClaimDay(2)));

        // Midnight, told without a question.
        caller.Events.Clear();
        server.Pass(11);
        Do(server.Game.Get<NewYear>().OnMinute);
        caller.Hear();
        string state = (string)caller.Events.Last(static e => e.Code == (byte)EventCode.OnNewYearChallengesUpdate).Parameters[Key.NewYearChallenges]!;
        Assert.All(JsonDocument.Parse(state).RootElement.GetProperty("TodayQuests").EnumerateArray(), static q => Assert.Equal((0, false), (q.GetProperty("achievedCount").GetInt32(), q.GetProperty("isClaimed").GetBoolean())));
        Assert.Equal(6, Claim("hands"));

        short Claim(string id) => Ask(OperationCode.NewYearChallengesClaimDailyQuest, (ClaimKey.Id, id)).GetShort(Key.Result);
        short ClaimDay(int day) => Ask(OperationCode.NewYearChallengesClaimFinalReward, (ClaimKey.Day, day)).GetShort(Key.Result);
    }

    [Fact]
    public void Spent_gems_come_back_in_tiers_until_the_results_are_gone()
    {
        Do(() =>
        {
            server.Game.Get<Gifts>().Add(account, CurrencyType.Gem, 100, "Test");
            server.Game.Get<Till>().Sell(account, CurrencyType.Gem, 65, "Test");
        });
        Assert.Equal([0, 4, 0, 6, 5], new byte[] { 1, 1, 2, 3, 77 }.Select(Claim));
        Do(() => Timetable.Enter(TimedEvent.SpendGems, EventPhase.Over));
        Assert.Equal(3, Claim(3));

        short Claim(byte tier) => Ask(OperationCode.EventSpendGemsClaimTier, (ClaimKey.Id, tier)).GetShort(Key.Result);
    }

    [Fact]
    public void Found_items_are_exchanged_as_often_as_the_offers_say_and_end_with_the_season()
    {
        Do(() => server.Game.Get<EventItems>().ConsoleCommands[0].Run([account.Id, "44"]));
        long coins = account[CurrencyType.Coin];
        Assert.Equal([0, 0, 0, 0, 0, 1, 0, 2], new[] { 0, 0, 0, 0, 0, 0, 2, 1 }.Select(Exchange));
        Assert.Equal((coins + 50_000, 4L), (account[CurrencyType.Coin], account[CurrencyType.EventItem]));

        // The results can be seen, and exchanges made; then it is over.
        Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Ended));
        Assert.Equal(2, Exchange(1));
        Do(() => Timetable.Enter(TimedEvent.EventItem, EventPhase.Over));
        Do(Timetable.OnMinute);
        Assert.Equal((1, 0L, 1), (Letters("mailbox_event_item_title"), account[CurrencyType.EventItem], Exchange(0)));

        short Exchange(int id) => Ask(OperationCode.ReceiveEventItemGift, (Key.ChildId, id)).GetShort(Key.Result);
    }

    [Fact]
    public void One_envelope_and_two_spins_a_day()
    {
        Assert.Equal([0, 4], new[] { 0, 0 }.Select(_ => Ask(OperationCode.EventCalendarCheckIn).GetShort(Key.Result)));
        Assert.Equal(1, Progress(OperationCode.EventCalendarCheckInRequestInfo, Key.EventCalendarCheckIn).GetProperty("checkInInfo").GetArrayLength());
        server.Pass(11);
        Assert.Equal(0, Ask(OperationCode.EventCalendarCheckIn).GetShort(Key.Result));

        bool[] spins = [true, true, false, false];
        Assert.Equal([true, false, true, false], spins.Select(free => Ask(OperationCode.SpinLuckyWheel, (LuckyWheelKey.IsFree, free)).GetShort(Key.Result) == 0));
        Do(() => Timetable.Enter(TimedEvent.LuckyWheel, EventPhase.Over));
        server.Kill(hours: 17);
        (caller, account) = Enter();
        Assert.NotEqual(0, Ask(OperationCode.SpinLuckyWheel, (LuckyWheelKey.IsFree, true)).GetShort(Key.Result));
    }

    public void Dispose() => server.Dispose();

    private (Caller Caller, Account Account) Enter()
    {
        var next = server.Call();
        var reply = key.Length == 0 ? next.Login() : next.Login((Key.SigningKey, key));
        key = reply.GetString(Key.SigningKey, key)!;
        return (next, server.Game.Accounts.Find(reply.GetString(Key.UserId)!)!);
    }

    private int Letters(string title) => server.Store.First("SELECT count(*) FROM mail_player p JOIN mail m ON m.id=p.mail WHERE p.account=?1 AND m.title=?2", static r => r.GetInt32(0), account.Id, title);

    private void Do(Action action)
    {
        server.Game.Post(action);
        server.Game.RunPending();
    }

    private JsonElement Progress(OperationCode code, byte part) => JsonDocument.Parse(Ask(code).GetString(part)!).RootElement;

    private CustomParameter Ask(OperationCode code, params (byte Key, object? Value)[] parameters) =>
        new(caller.Ask(code, parameters.ToDictionary(static p => p.Key, static p => p.Value)).Parameters);
}
