/*
 * Keeps a player's puzzle progress as the document "puzzle" and turns it into the value of
 * Key.UserPuzzle, one array for each entry.
 */
using System.Text.Json.Serialization;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>How far a player is in each puzzle.</summary>
public sealed class PuzzleRecord : IAwaiting
{
    public List<Puzzle> Puzzles { get; set; } = [];

    /// <summary>
    /// Each reset time is replaced by what Clock.Awaited makes of it and the present time; an empty
    /// list stays empty.
    /// </summary>
    void IAwaiting.Correct(Clock clock) => Puzzles.ForEach(p => p.TsNextTimeReset = Clock.Awaited(p.TsNextTimeReset, clock.Now));

    public sealed class Puzzle
    {
        public byte Id { get; set; }
        public int PlayCount { get; set; }
        public int HighestTimer { get; set; }
        public int StarId { get; set; }
        public long TsNextTimeReset { get; set; }
    }
}

public static partial class PlayerRecords
{
    public static readonly Document<PuzzleRecord> Puzzle = new("puzzle", PuzzleJson.Default.PuzzleRecord);

    /// <summary>
    /// The inner arrays carry no keys, so position alone tells the values apart: Id first,
    /// TsNextTimeReset fifth.
    /// </summary>
    internal static readonly OwnPart[] PuzzleParts =
    [
        Puzzle.Part(Key.UserPuzzle, static x => Map((
            Key.Result,
            x.Puzzles.Select(static object? (p) => new object?[] { p.Id, p.PlayCount, p.HighestTimer, p.StarId, p.TsNextTimeReset }).ToArray()))),
    ];
}

[JsonSerializable(typeof(PuzzleRecord))]
internal sealed partial class PuzzleJson : JsonSerializerContext;
