/*
 * Holds the player's progress in time-limited extras: event items, bundles, gifting, the lucky
 * wheel and puzzles. All but the puzzles travel as maps through their Keys, and values with an
 * event raise it at every store. A puzzle is an immutable row instead, turned to and from an array
 * by its own Write and Read.
 */
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What the player has collected in the season of the event items.</summary>
public sealed class UserEventItem
{
    /// <summary>
    /// The time is stored last, so a listener to OnUpdateTsNextTimeResetReward sees the whole new
    /// state, while one to OnUpdateItem still sees the old total and rewards.
    /// </summary>
    public static readonly RecordMap<UserEventItem> Keys = new RecordMap<UserEventItem>()
        .Int(Code.Item, static r => r.Item, static (r, v) => r.Item = v)
        .Int(Code.TotalItem, static r => r.TotalItem, static (r, v) => r.TotalItem = v)
        .Ints(Code.RewardUserEventItems, static r => r.RewardUserEventItems, static (r, v) => r.RewardUserEventItems = v)
        .Long(Code.TsNextTimeReset, static r => r.TsNextTimeResetReward, static (r, v) => r.TsNextTimeResetReward = v);

    public event Action? OnUpdateItem;
    public event Action? OnUpdateTotalItem;
    public event Action? OnUpdateTsNextTimeResetReward;

    public int Item { get; set => Observable.Set(ref field, value, OnUpdateItem); }
    public int TotalItem { get; set => Observable.Set(ref field, value, OnUpdateTotalItem); }

    /// <summary>How often the reward of each tier was taken.</summary>
    public int[] RewardUserEventItems { get; set; } = [];
    public long TsNextTimeResetReward { get; set => Observable.Set(ref field, value, OnUpdateTsNextTimeResetReward); }
}

/// <summary>The bundle on offer and those that were bought.</summary>
public sealed class UserSpecialBundle
{
    /// <summary>
    /// RewardUserSpecialBundles has no event of its own; it is stored after CurrentId and before
    /// the time, so the time's event is the one that finds it up to date. A list that comes
    /// replaces the old one entirely, also in a merge.
    /// </summary>
    public static readonly RecordMap<UserSpecialBundle> Keys = new RecordMap<UserSpecialBundle>()
        .Int(Code.CurrentId, static r => r.CurrentId, static (r, v) => r.CurrentId = v)
        .Ints(Code.RewardUserSpecialBundles, static r => r.RewardUserSpecialBundles, static (r, v) => r.RewardUserSpecialBundles = v)
        .Long(Code.TsNextTimeReset, static r => r.TsNextTimeResetReward, static (r, v) => r.TsNextTimeResetReward = v);

    public event Action? OnUpdateCurrentId;
    public event Action? OnUpdateTsNextTimeResetReward;

    public int CurrentId { get; set => Observable.Set(ref field, value, OnUpdateCurrentId); }
    public int[] RewardUserSpecialBundles { get; set; } = [];
    public long TsNextTimeResetReward { get; set => Observable.Set(ref field, value, OnUpdateTsNextTimeResetReward); }
}

public sealed class UserGifting
{
    /// <summary>
    /// Its single key is required in a whole record.
    /// </summary>
    public static readonly RecordMap<UserGifting> Keys = new RecordMap<UserGifting>()
        .Int(Code.GiftingPoint, static r => r.GiftingPoint, static (r, v) => r.GiftingPoint = v);

    public event Action? OnUpdateGiftingPoint;

    public int GiftingPoint { get; set => Observable.Set(ref field, value, OnUpdateGiftingPoint); }
}

public sealed class UserLuckyWheel
{
    /// <summary>
    /// Both times are optional, so even an empty map is a valid whole record and changes nothing.
    /// Neither setter raises an event.
    /// </summary>
    public static readonly RecordMap<UserLuckyWheel> Keys = new RecordMap<UserLuckyWheel>()
        .Long(Code.TsNextTimeFreeSpin, static r => r.TsNextTimeFreeSpin, static (r, v) => r.TsNextTimeFreeSpin = v).OrKept()
        .Long(Code.TsNextTimeRewardSpin, static r => r.TsNextTimeRewardSpin, static (r, v) => r.TsNextTimeRewardSpin = v).OrKept();

    public long TsNextTimeFreeSpin { get; set; }
    public long TsNextTimeRewardSpin { get; set; }
}

/// <summary>How far the player came in one puzzle.</summary>
public sealed record UserPuzzle(int Id, int PlayCount, int HighestTimer, int StarId, long TsNextTimeReset)
{
    /// <summary>The row in which it travels.</summary>
    public object?[] Write() => [(byte)Id, PlayCount, HighestTimer, StarId, TsNextTimeReset];

    /// <summary>
    /// Reads the columns in the order in which Write lays them down, so both must change together.
    /// A puzzle 7 played 3 times travels as 7, 3, timer, star, time. The id is written as a byte,
    /// which limits it to 0 to 255, and the time is a long.
    /// </summary>
    public static UserPuzzle Read(object? value)
    {
        var row = WireValue.Row(value, 5);
        return new(WireValue.Int(row[0]), WireValue.Int(row[1]), WireValue.Int(row[2]), WireValue.Int(row[3]), WireValue.Long(row[4]));
    }
}
