/*
 * Holds a player's figures for the running tournament and, separately, the totals over all
 * tournaments. In both records a static map ties each wire key to a getter, for writing, and a
 * setter, for reading. Filling a record through its map therefore runs the same setters as an
 * assignment elsewhere in the client. Those hand the new value and the matching event to
 * Observable.Set, so listeners need not know where a change came from.
 */
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>How a player stands in the running tournament.</summary>
public sealed class UserTournamentInfo
{
    /// <summary>
    /// RegisterCount is a long but is written as an int, capped instead of wrapped: 3,000,000,000
    /// goes out as 2,147,483,647. WireValue.Long reads it back from a byte, short, int or long.
    /// </summary>
    public static readonly RecordMap<UserTournamentInfo> Keys = new RecordMap<UserTournamentInfo>()
        .Int(Code.Chip, static r => r.Chip, static (r, v) => r.Chip = v)
        .Int(Code.Point, static r => r.Point, static (r, v) => r.Point = v)
        .Long(Code.TsLastRegister, static r => r.TsLastRegister, static (r, v) => r.TsLastRegister = v)
        .Value(Code.RegisterCount, static r => int.CreateSaturating(r.RegisterCount), WireValue.Long, static (r, v) => r.RegisterCount = v);

    public event Action? OnUpdateChip;
    public event Action? OnUpdatePoint;
    public event Action? OnUpdateTsLastRegister;
    public event Action? OnUpdateRegisterCount;

    public int Chip { get; set => Observable.Set(ref field, value, OnUpdateChip); }
    public int Point { get; set => Observable.Set(ref field, value, OnUpdatePoint); }
    public long TsLastRegister { get; set => Observable.Set(ref field, value, OnUpdateTsLastRegister); }
    public long RegisterCount { get; set => Observable.Set(ref field, value, OnUpdateRegisterCount); }
}

/// <summary>The results of all tournaments.</summary>
public sealed class UserTournamentStatistic
{
    /// <summary>
    /// UserStatistic.Keys uses Code.WinCount too, so the map that reads the value decides which
    /// record it lands in.
    /// </summary>
    public static readonly RecordMap<UserTournamentStatistic> Keys = new RecordMap<UserTournamentStatistic>()
        .Int(Code.BattleCount, static r => r.BattleCount, static (r, v) => r.BattleCount = v)
        .Int(Code.TopWin, static r => r.TopWin, static (r, v) => r.TopWin = v)
        .Int(Code.WinCount, static r => r.WinCount, static (r, v) => r.WinCount = v)
        .Long(Code.TopCoinWin, static r => r.TopCoinWin, static (r, v) => r.TopCoinWin = v);

    public event Action? OnUpdateBattleCount;
    public event Action? OnUpdateTopWin;
    public event Action? OnUpdateWinCount;
    public event Action? OnUpdateTopCoinWin;

    public int BattleCount { get; set => Observable.Set(ref field, value, OnUpdateBattleCount); }
    public int TopWin { get; set => Observable.Set(ref field, value, OnUpdateTopWin); }
    public int WinCount { get; set => Observable.Set(ref field, value, OnUpdateWinCount); }
    public long TopCoinWin { get; set => Observable.Set(ref field, value, OnUpdateTopCoinWin); }
}
