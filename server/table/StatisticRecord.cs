using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The results of all games.</summary>
public sealed class StatisticRecord
{
    /// <summary>The rating that the shown rank follows from.</summary>
    public int OldMMR { get; set; }

    /// <summary>Has played enough ranked hands to have a rank.</summary>
    public bool IsPlaced { get; set; }
    public int Vessok { get; set; }
    public int HoldPig { get; set; }
    public int Win { get; set; }
    public int Lose { get; set; }
    public int RankBattle { get; set; }
    public int RankWin { get; set; }

    /// <summary>How the ranked hands ended, see <see cref="RankPlaces"/>.</summary>
    public int[] Places { get; set; } = new int[RankPlaces.Length];
    public int RankWhite { get; set; }

    /// <summary>Place, number of players, and the key under which staff are told how often.</summary>
    internal static readonly (int Place, int Players, byte Key)[] RankPlaces =
    [
        (0, 2, Key.Rank12), (1, 2, Key.Rank22),
        (0, 3, Key.Rank13), (1, 3, Key.Rank23), (2, 3, Key.Rank33),
        (0, 4, Key.Rank14), (1, 4, Key.Rank24), (2, 4, Key.Rank34), (3, 4, Key.Rank44),
    ];
}

public static partial class PlayerRecords
{
    public static readonly Document<StatisticRecord> Statistic = new("statistic", StatisticJson.Default.StatisticRecord);

    internal static readonly OwnPart[] StatisticParts =
    [
        new(Key.UserStatistic, static a => Told(a, a.Read(Statistic))),
    ];

    private static Dictionary<byte, object?> Told(Account a, StatisticRecord x) => Map(
        (Key.MMR, x.IsPlaced ? (int)a[CurrencyType.MMR] : SharedRules.NotPlaced),
        (Key.VessokCount, x.Vessok),
        (Key.HoldPigCount, x.HoldPig),
        (Key.WinCount, x.Win),
        (Key.LoseCount, x.Lose),
        (Key.RankBattleCount, x.RankBattle),
        (Key.RankWinCount, x.RankWin));
}

[JsonSerializable(typeof(StatisticRecord))]
internal sealed partial class StatisticJson : JsonSerializerContext;
