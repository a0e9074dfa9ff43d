/*
 * Checks what the server pays for rewarded videos and when it refuses: during the pause after a
 * reward, past the daily limit, and for a second refill of coins in a day. Watch asks as the
 * logged-in player and returns the answer, Command changes the account through the server's
 * console, and Pass moves the time on and logs in again over a new link. The constructor keeps the
 * signing key for this, so the account stays the same while caller changes.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What the server pays for videos, and to players who have nothing left.</summary>
public sealed class VideoTests : IDisposable
{
    /// <summary>
    /// Also the answer when the refill is refused for the player's coins or VIP experience, not
    /// only for the time.
    /// </summary>
    private const short TooEarly = (short)PlayerInfomationErrorCode.TimeInvalid;

    /// <summary>The reward, the time of the next one and its pause in ms.</summary>
    private static readonly (OperationCode Code, byte NextKey, CurrencyType Currency, int Amount, long Pause)[] Kinds =
    [
        (OperationCode.ReceiveRewardVideoCoinBonus, Key.TsNextTimeRewardVideoCoin, CurrencyType.Coin, 30_000, 3_600_000),
        (OperationCode.ReceiveRewardVideoGemBonus, Key.TsNextTimeRewardVideoGem, CurrencyType.Gem, 1, 10_800_000),
        (OperationCode.ReceiveRewardVideoCoinBonusVer2, Key.TsNextTimeRewardVideoCoinInLobby, CurrencyType.Coin, 10_000, 600_000),
        (OperationCode.ReceiveRewardVideoEnergyBonus, Key.TsNextTimeRewardVideoEnergy, CurrencyType.Energy, 4, 300_000),
        (OperationCode.ReceiveRewardVideoBonusInHome, Key.TsNextTimeRewardVideoInHome, CurrencyType.Coin, 10_000, 600_000),
    ];

    private readonly TestServer server = new();
    private readonly string id;
    private readonly string key;
    private Caller caller;

    public VideoTests()
    {
        caller = server.Call();
        var record = caller.Login();
        (id, key) = (record.GetString(Key.UserId)!, record.GetString(Key.SigningKey)!);
    }

    private Account Me => server.Game.Accounts.Find(id)!;
    private Clock Clock => server.Game.Clock;

    public void Dispose() => server.Dispose();

    [Fact]
    public void Each_video_pays_what_is_promised_and_who_asks_too_early_nothing()
    {
        foreach (var (code, nextKey, currency, amount, pause) in Kinds)
        {
            // The second turn shows that the reward can be had again as soon as the pause is over.
            for (int turn = 0; turn < 2; turn++)
            {
                long before = Balance(currency);
                var answer = Watch(code);
                long gained = Balance(currency) - before;
                Assert.Equal((code, 0, Now(code) + pause), (code, answer.GetShort(Key.Result), answer.GetLong(nextKey)));
                // The video at home may pay its 10,000 several times over, so 20,000 passes and
                // 25,000 does not; the others must pay their exact amount.
                Assert.True(code == OperationCode.ReceiveRewardVideoBonusInHome ? gained >= amount && gained % amount == 0 : gained == amount, $"{code} gave {gained}.");

                // One second before the end, for gems after 10,799 of 10,800 seconds, the refusal
                // must leave both the balance and the due time as they were.
                Pass((pause / 1000.0) - 1);
                answer = Watch(code);
                Assert.Equal((code, TooEarly, Now(code) + 1_000, before + gained), (code, answer.GetShort(Key.Result), answer.GetLong(nextKey), Balance(currency)));
                Pass(1);
            }
        }

        Assert.Equal(2 * Kinds.Length, Me.Read(PlayerRecords.Quest).Quests[(int)QuestType.RewardVideoD0].Count);
    }

    [Fact]
    public void After_the_last_video_of_the_day_the_next_is_tomorrows()
    {
        // With 19 videos counted the next is the twentieth, and its answer moves all kinds to
        // tomorrow, not only gems.
        Command($"videos {id} 19");
        var last = Watch(OperationCode.ReceiveRewardVideoGemBonus);
        long rest = Clock.Tomorrow - Clock.Now;
        Assert.All(Kinds, k => Assert.Equal(Now(k.Code) + rest, last.GetLong(k.NextKey)));
        Assert.All(Kinds, k => Assert.Equal(TooEarly, Watch(k.Code).GetShort(Key.Result)));
        Pass(rest / 1000.0);
        foreach (var (code, _, _, _, _) in Kinds)
        {
            Assert.Equal((code, 0), (code, Watch(code).GetShort(Key.Result)));
            Pass(9);
        }

        // Energy has a number of its own.
        Command($"videos {id} 0");
        // The pause is over after the fifth video too, so the refusal of the sixth comes from the
        // daily number of energy videos, while coins are still paid.
        for (int i = 0; i < 5; i++, Pass(300))
        {
            Assert.Equal(0, Watch(OperationCode.ReceiveRewardVideoEnergyBonus).GetShort(Key.Result));
        }

        Assert.Equal((TooEarly, 0), (Watch(OperationCode.ReceiveRewardVideoEnergyBonus).GetShort(Key.Result), Watch(OperationCode.ReceiveRewardVideoCoinBonus).GetShort(Key.Result)));
    }

    [Fact]
    public void Who_has_lost_everything_is_helped_out_once_a_day()
    {
        (int VipExp, int Coins, short Result, int Left)[] cases =
            [(0, 0, TooEarly, 0), (100, 100, TooEarly, 100), (100, 99, 0, 10_099), (100, 0, TooEarly, 0)];
        // Refused without VIP experience, refused with 100 coins, paid with 99 (99 + 10,000 =
        // 10,099), and refused with none because the day's help is used up.
        foreach (var (vipExp, coins, result, left) in cases)
        {
            Command($"balance {id} vipexp {vipExp}");
            // Set after the experience, because reaching a VIP level pays coins that would change
            // the balance.
            Command($"balance {id} coin {coins}");
            Assert.Equal((vipExp, coins, result, left), (vipExp, coins, Watch(OperationCode.RefillCoin).GetShort(Key.Result), (int)Me[CurrencyType.Coin]));
        }

        Pass((Clock.Tomorrow - Clock.Now) / 1000.0);
        var answer = Watch(OperationCode.RefillCoin);
        Assert.Equal(((short)0, 10_000L, Clock.Tomorrow), (answer.GetShort(Key.Result), answer.GetCustomParameters(Key.UserCurrency)!.GetLong(Key.Coin), answer.GetLong(Key.TsCoinRefill)));
    }

    /// <summary>
    /// The video at home is timed by Utc and the others by Now, so each due time is compared with
    /// its own clock.
    /// </summary>
    private long Now(OperationCode code) => code == OperationCode.ReceiveRewardVideoBonusInHome ? Clock.Utc : Clock.Now;

    private long Balance(CurrencyType currency) => currency == CurrencyType.Energy ? Energy.Now(Me.Read(PlayerRecords.Energy), Clock.Now) : Me[currency];

    private CustomParameter Watch(OperationCode code) => new(caller.Ask(code, new() { [Key.IsRewardVideo] = true }).Parameters);

    /// <summary>Nobody waits so long on one link.</summary>
    private void Pass(double seconds)
    {
        server.Pass(seconds);
        caller = server.Call();
        caller.Login((Key.SigningKey, key));
    }

    /// <summary>
    /// The line is queued for the game and run before this returns, so the next step of a test sees
    /// its effect.
    /// </summary>
    private void Command(string line)
    {
        server.Game.Post(() => new ServerConsole(server.Game).Run(line));
        server.Game.RunPending();
    }
}
