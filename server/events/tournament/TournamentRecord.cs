using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The tournaments: the one for which the player was there last, and all together.</summary>
public sealed class TournamentRecord
{
    public int Season { get; set; }
    public int Chip { get; set; }
    public int Point { get; set; }
    public int Hands { get; set; }

    /// <summary>The coins that were paid for it.</summary>
    public int Fee { get; set; }

    /// <summary>The gems that were paid to come back in.</summary>
    public int Gems { get; set; }
    public long TsLastRegister { get; set; }

    /// <summary>1, 2 after a buy-back, or <see cref="TournamentRules.NotRegistered"/>.</summary>
    public int RegisterCount { get; set; } = TournamentRules.NotRegistered;

    /// <summary>Hands of all tournaments.</summary>
    public int BattleCount { get; set; }

    /// <summary>Won hands.</summary>
    public int WinCount { get; set; }

    /// <summary>How often the place was worth a prize.</summary>
    public int TopWin { get; set; }

    /// <summary>The most coins that a place was worth.</summary>
    public long TopCoinWin { get; set; }
}

public static partial class PlayerRecords
{
    public static readonly Document<TournamentRecord> Tournament = new("tournament", TournamentJson.Default.TournamentRecord);

    internal static readonly OwnPart[] TournamentParts =
    [
        Tournament.Part(Key.UserTournamentStatistic, static x => Map(
            (Key.BattleCount, x.BattleCount), (Key.TopWin, x.TopWin), (Key.WinCount, x.WinCount), (Key.TopCoinWin, x.TopCoinWin))),
        Tournament.Part(Key.UserTournamentInfo, static x => Map(
            (Key.Chip, x.Chip), (Key.Point, x.Point), (Key.TsLastRegister, x.TsLastRegister), (Key.RegisterCount, x.RegisterCount))),
    ];
}

[JsonSerializable(typeof(TournamentRecord))]
internal sealed partial class TournamentJson : JsonSerializerContext;
