using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>How a player stands to others, by their ids.</summary>
public sealed class FriendRecord : IAwaiting
{
    public static readonly Document<FriendRecord> Document = new("friends", SocialJson.Default.FriendRecord);

    public Dictionary<string, FriendStatus> Players { get; set; } = [];

    /// <summary>When requests are counted anew.</summary>
    public long TsNextCount { get; set; }
    public int RequestsToday { get; set; }

    /// <summary>The player has got computer players as first friends.</summary>
    public bool HasCompany { get; set; }

    public FriendStatus this[string id] => Players.GetValueOrDefault(id, FriendStatus.Who);

    void IAwaiting.Correct(Clock clock) => TsNextCount = Clock.Awaited(TsNextCount, clock.Now);

    public int CountPlayers(FriendStatus status) => Players.Values.Count(s => s == status);
}

/// <summary>Whom a player does not want to hear, and since when by the server's clock.</summary>
public sealed class BlockRecord
{
    public static readonly Document<BlockRecord> Document = new("blocks", SocialJson.Default.BlockRecord);

    public Dictionary<string, long> Players { get; set; } = [];
}

[JsonSerializable(typeof(FriendRecord))]
[JsonSerializable(typeof(BlockRecord))]
internal sealed partial class SocialJson : JsonSerializerContext;
