using System.Text.Json;
using Microsoft.Extensions.Time.Testing;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What every day brings, on the server: check-ins, quests, the guild and the pig farm.</summary>
public sealed class DailyTests : IDisposable
{
    /// <summary>Ten seconds before midnight in Vietnam.</summary>
    private readonly TestServer server = new(new FakeTimeProvider(new DateTimeOffset(2026, 3, 4, 16, 59, 50, TimeSpan.Zero)));
    private Caller caller;
    private Account account;
    private string key = "";

    public DailyTests() => (caller, account) = Enter();

    private static string Board => AttendanceBaseData.ReadAll(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", AttendanceBaseData.File)))[0].id;

    [Fact]
    public void Three_weeks_of_check_ins_begin_anew_after_a_missed_day_and_after_the_last()
    {
        var days = new List<int>();
        for (int day = 0; day < 21; day++)
        {
            if (day != 3)
            {
                long coins = account[CurrencyType.Coin];
                var answer = Ask(OperationCode.AttendanceCheckIn, (0, account.Id), (1, Board), (2, days.Count == 0));
                days.Add(JsonDocument.Parse(answer.GetString(Key.Attandance)!).RootElement.GetProperty("AttendanceList")[0].GetProperty("checkInCount").GetInt32());
                if (days.Count == 1)
                {
                    // Twice as much for a video.
                    Assert.Equal(coins + 60_000, account[CurrencyType.Coin]);
                }

                coins = account[CurrencyType.Coin];
                Assert.NotEqual(0, Ask(OperationCode.AttendanceCheckIn, (0, account.Id), (1, Board), (2, true)).GetShort(Key.Result));
                Assert.Equal(coins, account[CurrencyType.Coin]);
            }

            server.Kill(hours: 24);
            (caller, account) = Enter();
        }

        Assert.Equal([1, 2, 3, .. Enumerable.Range(1, 14), 1, 2, 3], days);
    }

    [Fact]
    public void At_midnight_the_quests_begin_anew_for_who_is_playing()
    {
        Do(() => account.Edit(PlayerRecords.Quest).Count(QuestType.BasicD0, 10));
        var (coins, skins) = (account[CurrencyType.Coin], account[CurrencyType.PigSkin]);
        Assert.NotEqual(0, Claim(0, 2));
        Assert.NotEqual(0, Claim(1, 0));
        Assert.NotEqual(0, Claim(-1, -1));
        Assert.Equal(0, Claim(0, 3, hasWatched: true));
        Assert.Equal(0, Claim(0, 3));
        Assert.Equal((coins + 15_000, skins + 20), (account[CurrencyType.Coin], account[CurrencyType.PigSkin]));

        caller.Events.Clear();
        server.Pass(11);
        caller.Hear();
        var told = new CustomParameter(caller.Events.Last(static e => e.Parameters.ContainsKey(Key.UserDailyQuest)).Parameters).GetCustomParameters(Key.UserDailyQuest)!;
        Assert.Equal((0, false, 1), (told.GetInt(Key.BasicD0), told.GetBool(Key.BasicD0 + 1, true), told.GetInt(Key.LoginD0)));
        Assert.NotEqual(0, Claim(0, 3));

        // A video stands for what is left, and the reward is then taken like any other.
        Assert.Equal(0, Ask(OperationCode.CompleteAndReceiveMissionDailyQuest, (Key.MainId, 0), (Key.ChildId, 3)).GetShort(Key.Result));
        Assert.Equal((coins + 15_000, 0), (account[CurrencyType.Coin], Claim(0, 3)));
        Assert.Equal(coins + 30_000, account[CurrencyType.Coin]);
    }

    [Fact]
    public void Pig_skins_raise_the_rank_and_each_rank_on_the_way_pays_once()
    {
        Do(() => server.Game.Get<Gifts>().Add(account, CurrencyType.PigSkin, 160, "Test"));
        long coins = account[CurrencyType.Coin];
        var refused = Ask(OperationCode.TurnInPigSkin, (Key.PigSkin, 900));
        Assert.Equal((short)PlayerInfomationErrorCode.UserNotEnoughtPigSkin, refused.GetShort(Key.Result));
        Assert.Equal(0, Ask(OperationCode.TurnInPigSkin, (Key.PigSkin, 155)).GetShort(Key.Result));
        var ranks = server.Game.Get<Configuration>().Rows(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys).SelectMany(static t => t.ChildHunterGuildItems);
        Assert.Equal(3, server.Game.Get<Privileges>().HunterRankOf(account).HunterRankLevel);
        Assert.Equal(coins + ranks.Where(static r => r.HunterRankLevel is 2 or 3).Sum(static r => r.CoinReward), account[CurrencyType.Coin]);

        // The chest of the day, once.
        coins = account[CurrencyType.Coin];
        Assert.Equal(0, Ask(OperationCode.ReceiveDailyCoinBonus).GetShort(Key.Result));
        Assert.NotEqual(0, Ask(OperationCode.ReceiveDailyCoinBonus).GetShort(Key.Result));
        Assert.Equal(coins + server.Game.Get<Privileges>().HunterRankOf(account).DailyGoldRefresh, account[CurrencyType.Coin]);
        Assert.Equal(160, Ask(OperationCode.GetStats).GetInt(Key.TotalPigSkin));
    }

    [Fact]
    public void Levels_of_an_achievement_are_paid_in_order_and_once()
    {
        Do(() => account.Edit(PlayerRecords.Achievement).Vessok = 12);
        long coins = account[CurrencyType.Coin];
        (int Level, bool HasWatched, bool IsPaid)[] claims = [(1, false, false), (0, false, true), (0, false, false), (1, true, true), (2, false, false)];
        Assert.Equal(claims.Select(static c => c.IsPaid), claims.Select(c =>
            Ask(OperationCode.ReceiveAchievementGift, (Key.MainId, 0), (Key.ChildId, c.Level), (Key.X2, c.HasWatched), (Key.IsWatchAds, c.HasWatched)).GetShort(Key.Result) == 0));
        Assert.Equal(coins + 10_000 + 80_000, account[CurrencyType.Coin]);

        // The highest rating counts only for who has a rank.
        Do(() => account.Edit(PlayerRecords.Achievement).HighestMMR = 9_999);
        Assert.NotEqual(0, Ask(OperationCode.ReceiveAchievementGift, (Key.MainId, 8), (Key.ChildId, 0), (Key.X2, false), (Key.IsWatchAds, false)).GetShort(Key.Result));
    }

    [Fact]
    public void A_pig_grows_from_piglet_to_harvest_also_while_the_server_is_down()
    {
        Assert.Equal([PigstyStatus.Unlocked, PigstyStatus.Locked], Farm("GetMyFarmDetails").Take(2).Select(static p => p.Status));
        long coins = account[CurrencyType.Coin];
        Assert.Empty(Farm("Harvest", 0));
        Assert.Empty(Farm("Unlock", 1));
        var pig = Farm("Buy", 0)[0];
        Assert.Equal((PigstyStatus.Growing, coins - 8_000), (pig.Status, account[CurrencyType.Coin]));
        Assert.Equal((24f, 4f), (pig.PigDetails!.GrowTimeRemainingHours, pig.PigDetails.NextFeedAllowedAfterHours));
        Assert.Empty(Farm("Feed", 0));
        Assert.Empty(Farm("Harvest", 0));

        server.Kill(hours: 5);
        (caller, account) = Enter();
        Assert.Equal(16f, Farm("Feed", 0)[0].PigDetails!.GrowTimeRemainingHours);

        server.Kill(hours: 15.995);
        (caller, account) = Enter();
        Assert.Equal(PigstyStatus.Growing, Farm("GetMyFarmDetails")[0].Status);
        server.Pass(21);
        pig = Farm("GetMyFarmDetails")[0];
        long skins = account[CurrencyType.PigSkin];
        Assert.Equal(PigstyStatus.ReadyToHarvest, pig.Status);
        var after = Farm("Harvest", 0)[0].Status;
        Assert.Equal(skins + (pig.PigDetails!.IsGolden ? 90 : 14), account[CurrencyType.PigSkin]);
        Assert.True(after is PigstyStatus.Unlocked or PigstyStatus.Broken);

        // A broken pen is mended for coins, and is empty then.
        Do(() => account.Edit(FarmRecord.Document).Pens[0].IsBroken = true);
        coins = account[CurrencyType.Coin];
        Assert.Empty(Farm("Buy", 0));
        Assert.Equal((PigstyStatus.Unlocked, coins - 5_000), (Farm("Harvest", 0)[0].Status, account[CurrencyType.Coin]));
    }

    public void Dispose() => server.Dispose();

    private (Caller Caller, Account Account) Enter()
    {
        var next = server.Call();
        var reply = key.Length == 0 ? next.Login() : next.Login((Key.SigningKey, key));
        key = reply.GetString(Key.SigningKey, key)!;
        return (next, server.Game.Accounts.Find(reply.GetString(Key.UserId)!)!);
    }

    private void Do(Action action)
    {
        server.Game.Post(action);
        server.Game.RunPending();
    }

    private short Claim(int tier, int id, bool hasWatched = false) =>
        Ask(OperationCode.ReceiveMissionDailyQuest, (Key.MainId, tier), (Key.ChildId, id), (Key.X2, hasWatched), (Key.IsWatchAds, hasWatched)).GetShort(Key.Result);

    /// <summary>The pens; none after a refusal.</summary>
    private PigstyDetails[] Farm(string method, int? pen = null)
    {
        var answer = Ask(OperationCode.PigFarmCall, (1, method), (2, pen == null ? new Dictionary<string, object?>() : new() { ["pigstyIndex"] = pen }));
        return answer.GetShort(Key.Result) == 0 ? JsonSerializer.Deserialize(answer.GetString(200)!, PigFarmJson.Default.FarmDetails)!.Pigsties : [];
    }

    private CustomParameter Ask(OperationCode code, params (byte Key, object? Value)[] parameters) =>
        new(caller.Ask(code, parameters.ToDictionary(static p => p.Key, static p => p.Value)).Parameters);
}
