/*
 * Holds the numbers and ids of what a player owns, with what everybody has from the start, and
 * turns each collection into a part for the client. Looks and Badges check choices against it, and
 * Badges adds to it.
 */
using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What a player owns beyond the balances, by number.</summary>
public sealed class OwnedRecord
{
    /// <summary>
    /// With 8, the portraits 0 to 7 are there from the start.
    /// </summary>
    public const int FreePortraits = 8;

    public SortedSet<int> Emoji { get; set; } = [0];
    public SortedSet<int> Badges { get; set; } = [];

    /// <summary>The built-in portraits; the first ones belong to everybody.</summary>
    public SortedSet<int> Portraits { get; set; } = [.. Enumerable.Range(0, FreePortraits)];
    public SortedSet<int> Frames { get; set; } = [0];
    /// <summary>
    /// Compared by exact text, capitals included.
    /// </summary>
    public HashSet<string> TableSets { get; set; } = [SharedRules.UsualTableSet];
}

public static partial class PlayerRecords
{
    public static readonly Document<OwnedRecord> Owned = new("owned", OwnedJson.Default.OwnedRecord);

    /// <summary>
    /// The table sets are built from the whole account, because their text also names the set in
    /// use, which is kept in the profile.
    /// </summary>
    internal static readonly OwnPart[] OwnedParts =
    [
        Owned.Part(Key.OwnedEmoji, static x => List(x.Emoji)),
        Owned.Part(Key.OwnedBadges, static x => List(x.Badges)),
        Owned.Part(Key.UserSelectAvatarItemJson, static x => List(x.Portraits)),
        Owned.Part(Key.UserAvatarFrameItemJson, static x => List(x.Frames)),
        new(Key.TableSet, Looks.TableSetsOf),
    ];
}

[JsonSerializable(typeof(OwnedRecord))]
internal sealed partial class OwnedJson : JsonSerializerContext;
