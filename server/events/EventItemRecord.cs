using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The event of the season. What a player has found and not yet exchanged is a balance, <see cref="CurrencyType.EventItem"/>.</summary>
public sealed class EventItemRecord : IAwaiting
{
    public int Season { get; set; }

    /// <summary>All that was found.</summary>
    public int TotalItem { get; set; }

    /// <summary>What was found since <see cref="TsItemReset"/> was set: it is told to administrators.</summary>
    public int ItemToday { get; set; }

    /// <summary>How often each reward was taken.</summary>
    public int[] ItemRewards { get; set; } = [];
    public long TsItemReset { get; set; }

    void IAwaiting.Correct(Clock clock) => TsItemReset = Clock.Awaited(TsItemReset, clock.Now);
}

public static partial class PlayerRecords
{
    public static readonly Document<EventItemRecord> EventItem = new("event_item", EventItemJson.Default.EventItemRecord);

    internal static readonly OwnPart[] EventItemParts =
    [
        new(Key.UserEventItem, static a => EventItems(a, a.Read(EventItem))),
    ];

    private static Dictionary<byte, object?> EventItems(Account a, EventItemRecord x) => Map(
        (Key.Item, (int)a[CurrencyType.EventItem]), (Key.ItemToday, x.ItemToday), (Key.TotalItem, x.TotalItem), (Key.RewardUserEventItems, List(x.ItemRewards)), (Key.TsNextTimeReset, x.TsItemReset));
}

[JsonSerializable(typeof(EventItemRecord))]
internal sealed partial class EventItemJson : JsonSerializerContext;
