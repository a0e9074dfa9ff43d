using System.Text.Json;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What every day brings, on the server: check-ins, quests, the guild and the pig farm.</summary>
public sealed class DailyTests : PlayerTests
{
    public DailyTests()
        : base(new(2026, 3, 4, 16, 59, 50, TimeSpan.Zero))
    {
        // Ten seconds before midnight in Vietnam.
    }

    private static string Board => AttendanceBaseData.ReadAll(File.ReadAllText(Path.Combine(AppContext.BaseDirectory, "content", AttendanceBaseData.File)))[0].id;

    [Fact]
    public void Three_weeks_of_check_ins_begin_anew_after_a_missed_day_and_after_the_last()
    {
        var days = new List<int>();
        for (int day = 0; day < 21; day++)
        {
            if (day != 3)
            {
                long coins = Account[CurrencyType.Coin];
                var answer = Ask(OperationCode.AttendanceCheckIn, (0, Account.Id), (1, Board), (2, days.Count == 0));
                days.Add(JsonDocument.Parse(answer.GetString(Key.Attandance)!).RootElement.GetProperty("AttendanceList")[0].GetProperty("checkInCount").GetInt32());
                if (days.Count == 1)
                {
                    // Twice as much for a video.
                    Assert.Equal(coins + 60_000, Account[CurrencyType.Coin]);
                }

                coins = Account[CurrencyType.Coin];
                Assert.NotEqual(0, Ask(OperationCode.AttendanceCheckIn, (0, Account.Id), (1, Board), (2, true)).GetShort(Key.Result));
                Assert.Equal(coins, Account[CurrencyType.Coin]);
            }

            Restart(hours: 24);
        }

        Assert.Equal([1, 2, 3, .. Enumerable.Range(1, 14), 1, 2, 3], days);
    }

    [Fact]
    public void At_midnight_the_quests_begin_anew_for_who_is_playing()
    {
        Server.Do(() => Account.Edit(PlayerRecords.Quest).Count(QuestType.BasicD0, 10));
        var (coins, skins) = (Account[CurrencyType.Coin], Account[CurrencyType.PigSkin]);
        Assert.NotEqual(0, Claim(0, 2));
        Assert.NotEqual(0, Claim(1, 0));
        Assert.NotEqual(0, Claim(-1, -1));
        Assert.Equal(0, Claim(0, 3, hasWatched: true));
        Assert.Equal(0, Claim(0, 3));
        Assert.Equal((coins + 15_000, skins + 20), (Account[CurrencyType.Coin], Account[CurrencyType.PigSkin]));

        Caller.Events.Clear();
        Server.Pass(11);
        Caller.Hear();
        var told = new CustomParameter(Caller.Events.Last(static e => e.Parameters.ContainsKey(Key.UserDailyQuest)).Parameters).GetCustomParameters(Key.UserDailyQuest)!;
        Assert.Equal((0, false, 1), (told.GetInt(Key.BasicD0), told.GetBool(Key.BasicD0 + 1, true), told.GetInt(Key.LoginD0)));
        Assert.NotEqual(0, Claim(0, 3));

        // A video stands for what is left, and the reward is then taken like any other.
        Assert.Equal(0, Ask(OperationCode.CompleteAndReceiveMissionDailyQuest, (Key.MainId, 0), (Key.ChildId, 3)).GetShort(Key.Result));
        Assert.Equal((coins + 15_000, 0), (Account[CurrencyType.Coin], Claim(0, 3)));
        Assert.Equal(coins + 30_000, Account[CurrencyType.Coin]);
    }

    [Fact]
    public void Pig_skins_raise_the_rank_and_each_rank_on_the_way_pays_once()
    {
        Server.Do(() => Server.Game.Get<Gifts>().Add(Account, CurrencyType.PigSkin, 160, "Test"));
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
        Assert.Equal(160, Ask(OperationCode.GetStats).GetInt(Key.TotalPigSkin));
    }

    [Fact]
    public void Levels_of_an_achievement_are_paid_in_order_and_once()
    {
        Server.Do(() => Account.Edit(PlayerRecords.Achievement).Vessok = 12);
        long coins = Account[CurrencyType.Coin];
        (int Level, bool HasWatched, bool IsPaid)[] claims = [(1, false, false), (0, false, true), (0, false, false), (1, true, true), (2, false, false)];
        Assert.Equal(claims.Select(static c => c.IsPaid), claims.Select(c =>
            Ask(OperationCode.ReceiveAchievementGift, (Key.MainId, 0), (Key.ChildId, c.Level), (Key.X2, c.HasWatched), (Key.IsWatchAds, c.HasWatched)).GetShort(Key.Result) == 0));
        Assert.Equal(coins + 10_000 + 80_000, Account[CurrencyType.Coin]);

        // The highest rating counts only for players with a rank.
        Server.Do(() => Account.Edit(PlayerRecords.Achievement).HighestMMR = 9_999);
        Assert.NotEqual(0, Ask(OperationCode.ReceiveAchievementGift, (Key.MainId, 8), (Key.ChildId, 0), (Key.X2, false), (Key.IsWatchAds, false)).GetShort(Key.Result));
    }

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
        Assert.Equal(16f, Farm("Feed", 0)[0].PigDetails!.GrowTimeRemainingHours);

        Restart(hours: 15.995);
        Assert.Equal(PigstyStatus.Growing, Farm("GetMyFarmDetails")[0].Status);
        Server.Pass(21);
        pig = Farm("GetMyFarmDetails")[0];
        long skins = Account[CurrencyType.PigSkin];
        Assert.Equal(PigstyStatus.ReadyToHarvest, pig.Status);
        var after = Farm("Harvest", 0)[0].Status;
        Assert.Equal(skins + (pig.PigDetails!.IsGolden ? 90 : 14), Account[CurrencyType.PigSkin]);
        Assert.True(after is PigstyStatus.Unlocked or PigstyStatus.Broken);

        // A broken pen is mended for coins, and is empty then.
        Server.Do(() => Account.Edit(FarmRecord.Document).Pens[0].IsBroken = true);
        coins = Account[CurrencyType.Coin];
        Assert.Empty(Farm("Buy", 0));
        Assert.Equal((PigstyStatus.Unlocked, coins - 5_000), (Farm("Harvest", 0)[0].Status, Account[CurrencyType.Coin]));
    }

    private short Claim(int tier, int id, bool hasWatched = false) =>
        Ask(OperationCode.ReceiveMissionDailyQuest, (Key.MainId, tier), (Key.ChildId, id), (Key.X2, hasWatched), (Key.IsWatchAds, hasWatched)).GetShort(Key.Result);

    /// <summary>The pens; none after a refusal.</summary>
    private PigstyDetails[] Farm(string method, int? pen = null)
    {
        var answer = Ask(OperationCode.PigFarmCall, (1, method), (2, pen == null ? new Dictionary<string, object?>() : new() { ["pigstyIndex"] = pen }));
        return answer.GetShort(Key.Result) == 0 ? JsonSerializer.Deserialize(answer.GetString(200)!, PigFarmJson.Default.FarmDetails)!.Pigsties : [];
    }
}
