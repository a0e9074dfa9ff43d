using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The results of all games, and the rank rating.</summary>
public sealed class UserStatistic
{
    public static readonly RecordMap<UserStatistic> Keys = new RecordMap<UserStatistic>()
        .Int(Code.OldMMR, static r => r.OldMMR, static (r, v) => r.OldMMR = v)
        .Int(Code.MMR, static r => r.MMR, static (r, v) => r.MMR = v)
        .Int(Code.VessokCount, static r => r.VessokCount, static (r, v) => r.VessokCount = v).OrKept()
        .Int(Code.HoldPigCount, static r => r.HoldPigCount, static (r, v) => r.HoldPigCount = v).OrKept()
        .Int(Code.WinCount, static r => r.WinCount, static (r, v) => r.WinCount = v).OrKept()
        .Int(Code.LoseCount, static r => r.LoseCount, static (r, v) => r.LoseCount = v).OrKept()
        .Int(Code.RankMMR, static r => r.RankMMR, static (r, v) => r.RankMMR = v).OrKept()
        .Int(Code.RankBattleCount, static r => r.RankBattleCount, static (r, v) => r.RankBattleCount = v).Or(0)
        .Int(Code.RankWinCount, static r => r.RankWinCount, static (r, v) => r.RankWinCount = v).Or(0);

    public event Action? OnUpdateMMR;
    public event Action? OnUpdateVessokCount;
    public event Action? OnUpdateHoldPigCount;
    public event Action? OnUpdateWinCount;
    public event Action? OnUpdateLoseCount;
    public event Action? OnUpdateRankWinCount;
    public event Action? OnUpdateRankBattleCount;

    /// <summary>The place on the rating board, from 0; -1 is none.</summary>
    public int RankMMR { get; set; }
    public int MMR { get; set => Observable.Set(ref field, value, OnUpdateMMR); }

    /// <summary>The rating that the shown rank follows from.</summary>
    public int OldMMR { get; set; }

    /// <summary>How often the player beat a two.</summary>
    public int VessokCount { get; set => Observable.Set(ref field, value, OnUpdateVessokCount); }
    public int HoldPigCount { get; set => Observable.Set(ref field, value, OnUpdateHoldPigCount); }
    public int WinCount { get; set => Observable.Set(ref field, value, OnUpdateWinCount); }
    public int LoseCount { get; set => Observable.Set(ref field, value, OnUpdateLoseCount); }
    public int RankWinCount { get; set => Observable.Set(ref field, value, OnUpdateRankWinCount); }
    public int RankBattleCount { get; set => Observable.Set(ref field, value, OnUpdateRankBattleCount); }

    /// <summary>Takes the rank as the server has it now.</summary>
    public void TakeRank(UserStatistic fresh)
    {
        (RankMMR, OldMMR) = (fresh.RankMMR, fresh.OldMMR);

        // Last of the three, because whoever shows the rank redraws at this event.
        MMR = fresh.MMR;
    }
}
