/*
 * Holds a player's achievement counters between the wire and the achievements list. Keys fills and
 * writes them, Counts lays them out as one array, and Reset puts them back to zero. The setters
 * are plain and raise no event, so a view has to read the numbers again after a change.
 */
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What counts for the achievements.</summary>
public sealed class UserAchievement
{
    /// <summary>
    /// No line has a fallback: a whole record that lacks one of these keys is refused and leaves
    /// the counters as they were, while a merge takes just the keys that came.
    /// </summary>
    public static readonly RecordMap<UserAchievement> Keys = new RecordMap<UserAchievement>()
        .Int(Code.Vessok, static r => r.Vessok, static (r, v) => r.Vessok = v)
        .Int(Code.BattleCount, static r => r.BattleCount, static (r, v) => r.BattleCount = v)
        .Int(Code.CatchPig, static r => r.CatchPig, static (r, v) => r.CatchPig = v)
        .Int(Code.FirstWin, static r => r.FirstWin, static (r, v) => r.FirstWin = v)
        .Int(Code.GoWhite, static r => r.GoWhite, static (r, v) => r.GoWhite = v)
        .Long(Code.GainCoin, static r => r.GainCoin, static (r, v) => r.GainCoin = v)
        .Int(Code.SpendGem, static r => r.SpendGem, static (r, v) => r.SpendGem = v)
        .Int(Code.TournamentWin, static r => r.TournamentWin, static (r, v) => r.TournamentWin = v)
        .Int(Code.HighestMMR, static r => r.HighestMMR, static (r, v) => r.HighestMMR = v);

    public int Vessok { get; set; }
    public int CatchPig { get; set; }
    public int GoWhite { get; set; }
    public int BattleCount { get; set; }
    public int FirstWin { get; set; }
    public long GainCoin { get; set; }
    public int SpendGem { get; set; }
    public int TournamentWin { get; set; }
    public int HighestMMR { get; set; }

    /// <summary>In the order of the achievements. The highest rating counts only for players with a rank.</summary>
    public long[] Counts(bool hasRank) => [Vessok, CatchPig, GoWhite, BattleCount, FirstWin, GainCoin, SpendGem, TournamentWin, hasRank ? HighestMMR : 0];

    /// <summary>
    /// Clears every value that Counts reads, so a new counter has to be added here too.
    /// </summary>
    public void Reset()
    {
        (Vessok, CatchPig, GoWhite, BattleCount, FirstWin) = (0, 0, 0, 0, 0);
        (GainCoin, SpendGem, TournamentWin, HighestMMR) = (0, 0, 0, 0);
    }
}
