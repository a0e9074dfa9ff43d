using System.Text.Json.Serialization;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What a player has given to others.</summary>
public sealed class GiftingRecord : IAwaiting
{
    /// <summary>Of all seasons.</summary>
    public int GiftingPoint { get; set; }

    public int Season { get; set; }
    public int SeasonPoint { get; set; }

    /// <summary>How many rewards of the season were sent.</summary>
    public int PaidTiers { get; set; }

    /// <summary>Gifts taken from the chat today.</summary>
    public int Looted { get; set; }
    public long TsNextLoot { get; set; }

    void IAwaiting.Correct(Clock clock) => TsNextLoot = Clock.Awaited(TsNextLoot, clock.Now);
}

public static partial class PlayerRecords
{
    public static readonly Document<GiftingRecord> Gifting = new("gifting", GiftingJson.Default.GiftingRecord);

    internal static readonly OwnPart[] GiftingParts =
    [
        Gifting.Part(Key.UserGifting, static x => Map((Key.GiftingPoint, x.SeasonPoint))),
    ];
}

[JsonSerializable(typeof(GiftingRecord))]
internal sealed partial class GiftingJson : JsonSerializerContext;
