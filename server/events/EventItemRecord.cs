using System.Text.Json.Serialization;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>What a player has found in the event of the season.</summary>
public sealed class EventItemRecord
{
    public int Item { get; set; }
    public int TotalItem { get; set; }

    /// <summary>How often each reward was taken.</summary>
    public int[] ItemRewards { get; set; } = [];
    public long TsItemReset { get; set; }
}

public static partial class PlayerRecords
{
    public static readonly Document<EventItemRecord> EventItem = new("event_item", EventItemJson.Default.EventItemRecord);

    internal static readonly OwnPart[] EventItemParts =
    [
        EventItem.Part(Key.UserEventItem, static x => Map(
            (Key.Item, x.Item), (Key.TotalItem, x.TotalItem), (Key.RewardUserEventItems, List(x.ItemRewards)), (Key.TsNextTimeReset, x.TsItemReset))),
    ];
}

[JsonSerializable(typeof(EventItemRecord))]
internal sealed partial class EventItemJson : JsonSerializerContext;
