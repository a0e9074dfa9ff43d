/*
 * Keeps a player's tournament numbers in one JSON document and shows them to the client as two
 * parts, each built from the record by a map of its own.
 */
using System.Text.Json.Serialization;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The tournaments: the running one and all together.</summary>
public sealed class TournamentRecord
{
    public int Chip { get; set; }
    public int Point { get; set; }
    public long TsLastRegister { get; set; }
    public int RegisterCount { get; set; }
    public int BattleCount { get; set; }
    public int TopWin { get; set; }
    public int WinCount { get; set; }
    public long TopCoinWin { get; set; }
}

public static partial class PlayerRecords
{
    public static readonly Document<TournamentRecord> Tournament = new("tournament", TournamentJson.Default.TournamentRecord);

    /// <summary>
    /// The two maps share out the record's eight fields, four each and none twice. A field added to
    /// the record is saved with it, but stays out of these parts until one of the maps names it.
    /// </summary>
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
