/*
 * Keeps the times, in milliseconds, before which a player's free rewards are refused, together
 * with the day's video counters. Videos checks and moves the video and refill times: a reward is
 * due once the clock has reached the stored value, so 0 means at once. TsVideoInHome and TsVideo
 * hold true UTC, while the others are measured by the server's clock. RewardParts turns the record
 * into the entries that a client is sent.
 */
using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>When each free reward can be had again.</summary>
public sealed class RewardRecord : IAwaiting
{
    public long TsDailyCoinBonus { get; set; }
    /// <summary>
    /// Refill moves this to Clock.Tomorrow, which keeps it to once a day; the videos command puts
    /// it back to 0.
    /// </summary>
    public long TsCoinRefill { get; set; }
    public long TsVideoCoin { get; set; }
    public long TsVideoGem { get; set; }
    public long TsVideoCoinInLobby { get; set; }
    /// <summary>
    /// Two limits hold this back, the day's total of videos and the separate count for energy.
    /// Reaching either moves it to tomorrow.
    /// </summary>
    public long TsVideoEnergy { get; set; }

    /// <summary>Never 0: that hides the reward on the main screen.</summary>
    public long TsVideoInHome { get; set; } = 1;

    /// <summary>When the last one was watched, by true UTC.</summary>
    public long TsVideo { get; set; }

    /// <summary>Videos of this day, and those of them for energy.</summary>
    public int VideoCount { get; set; }
    /// <summary>
    /// Raised in Videos.Pay only after CountWatched, which may have zeroed both counters: the first
    /// energy video of a new day leaves 1 and 1.
    /// </summary>
    public int VideoEnergyCount { get; set; }

    /// <summary>When both begin anew.</summary>
    public long TsVideoEnergyReset { get; set; }
    public long TsFreeSpin { get; set; }
    public long TsRewardSpin { get; set; }

    /// <summary>
    /// TsVideo is left out, since CountWatched passes it through Clock.Awaited itself.
    /// </summary>
    void IAwaiting.Correct(Clock clock)
    {
        long now = clock.Now;
        (TsDailyCoinBonus, TsCoinRefill) = (Clock.Awaited(TsDailyCoinBonus, now), Clock.Awaited(TsCoinRefill, now));
        (TsFreeSpin, TsRewardSpin) = (Clock.Awaited(TsFreeSpin, now), Clock.Awaited(TsRewardSpin, now));
        (TsVideoCoin, TsVideoGem, TsVideoCoinInLobby) = (Clock.Awaited(TsVideoCoin, now), Clock.Awaited(TsVideoGem, now), Clock.Awaited(TsVideoCoinInLobby, now));
        (TsVideoEnergy, TsVideoEnergyReset) = (Clock.Awaited(TsVideoEnergy, now), Clock.Awaited(TsVideoEnergyReset, now));
        // Videos sets and compares this one by UTC, so it has to be checked against the same
        // clock.
        TsVideoInHome = Clock.Awaited(TsVideoInHome, clock.Utc);
    }
}

public static partial class PlayerRecords
{
    public static readonly Document<RewardRecord> Reward = new("reward", RewardJson.Default.RewardRecord);

    /// <summary>
    /// The UserVip entry is built directly because its values come from the account's balance and
    /// the wheel's record, not from RewardRecord. Videos.OnMinute tells players every key listed
    /// here once the clock is steady again, so an entry added here is sent then too.
    /// </summary>
    internal static readonly OwnPart[] RewardParts =
    [
        new(Key.UserVip, static a => Map((Key.Exp, (int)a[CurrencyType.VipExp]), (Key.FreeSpinAmountVipWheel, a.Read(VipWheelRecord.Document).FreeSpins))),
        Reward.Part(Key.TsDailyCoinBonus, static x => x.TsDailyCoinBonus),
        Reward.Part(Key.TsCoinRefill, static x => x.TsCoinRefill),
        Reward.Part(Key.TsNextTimeRewardVideoCoin, static x => x.TsVideoCoin),
        Reward.Part(Key.TsNextTimeRewardVideoGem, static x => x.TsVideoGem),
        Reward.Part(Key.TsNextTimeRewardVideoCoinInLobby, static x => x.TsVideoCoinInLobby),
        Reward.Part(Key.TsNextTimeRewardVideoEnergy, static x => x.TsVideoEnergy),
        Reward.Part(Key.TsNextTimeRewardVideoInHome, static x => x.TsVideoInHome),
        Reward.Part(Key.ResetBonusEnergy, static x => Map((Key.BonusCount, x.VideoEnergyCount), (Key.VideoCount, x.VideoCount), (Key.TsNextTimeReset, x.TsVideoEnergyReset))),
        Reward.Part(Key.UserLuckyWheel, static x => Map((Key.TsNextTimeFreeSpin, x.TsFreeSpin), (Key.TsNextTimeRewardSpin, x.TsRewardSpin))),
    ];
}

[JsonSerializable(typeof(RewardRecord))]
internal sealed partial class RewardJson : JsonSerializerContext;
