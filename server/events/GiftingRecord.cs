using System.Text.Json.Serialization;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What a player has given to others.</summary>
public sealed class GiftingRecord
{
    public int GiftingPoint { get; set; }
}

public static partial class PlayerRecords
{
    public static readonly Document<GiftingRecord> Gifting = new("gifting", GiftingJson.Default.GiftingRecord);

    internal static readonly OwnPart[] GiftingParts =
    [
        Gifting.Part(Key.UserGifting, static x => Map((Key.GiftingPoint, x.GiftingPoint))),
    ];
}

[JsonSerializable(typeof(GiftingRecord))]
internal sealed partial class GiftingJson : JsonSerializerContext;
