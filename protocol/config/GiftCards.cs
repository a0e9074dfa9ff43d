namespace Velmora.Protocol;

/// <summary>What a player gets for giving, once so many points are reached in a season.</summary>
public class GiftForMeItem
{
    public static readonly RowMap<GiftForMeItem> Keys = Map<GiftForMeItem>(leastPoints: 1);

    public int Id { get; set; }
    public int GiftingPoint { get; set; }
    public Gift[] Gifts { get; set; } = [];

    protected static RowMap<T> Map<T>(int? leastPoints = null)
        where T : GiftForMeItem, new() => new RowMap<T>()
        .Int("Id", static (r, v) => r.Id = v)
        .Int("GiftingPoint", static (r, v) => r.GiftingPoint = v, least: leastPoints)
        .Value(static json => json.Gifts("Gifts"), static (r, v) => r.Gifts = v);
}

/// <summary>A card to send to another player, with what is in it.</summary>
public sealed class GiftForMyFriendItem : GiftForMeItem
{
    public static new readonly RowMap<GiftForMyFriendItem> Keys = Map<GiftForMyFriendItem>()
        .Text("ItemName", static (r, v) => r.ItemName = v, absent: "")
        .Int("Gem", static (r, v) => r.Gem = v, absent: 0)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v, absent: false)
        .Text("Name", static (r, v) => r.Name = v, absent: "")
        .Text("CardName", static (r, v) => r.CardName = v, absent: "");

    /// <summary>The key of its name.</summary>
    public string ItemName { get; set; } = "";
    public int Gem { get; set; }

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }

    /// <summary>Address of the small picture, and of the whole card.</summary>
    public string Name { get; set; } = "";
    public string CardName { get; set; } = "";
}
