using System.Globalization;

namespace Velmora.Protocol;

/// <summary>Something to look at that is sold in one of the two shops for it: a portrait, a frame or a table set.</summary>
public sealed record CosmeticItem
{
    public const string Avatar = "Avatar";
    public const string AvatarFrame = "AvatarFrame";
    public const string TableSet = "TableSet";

    public static readonly RowMap<CosmeticItem> Keys = new RowMap<CosmeticItem>()
        .Text("Id", static (r, v) => r.id = v, absent: "", isNeeded: true)
        .Text("ItemType", static (r, v) => r.itemType = v, absent: "", isNeeded: true)
        .Text("ItemId", static (r, v) => r.itemId = v, absent: "", isNeeded: true)
        .Int("Cost", static (r, v) => r.cost = v);

    public string id { get; set; } = "";
    public string itemType { get; set; } = "";

    /// <summary>Its place in the catalogue; of a table set its name.</summary>
    public string itemId { get; set; } = "";
    public int cost { get; set; }

    /// <summary>The portrait or frame; none for a table set, and where the table names none.</summary>
    public Gift? Worn => itemType is Avatar or AvatarFrame && int.TryParse(itemId, NumberStyles.None, CultureInfo.InvariantCulture, out int place)
        ? new(itemType == Avatar ? GiftType.AvatarItem : GiftType.AvatarFrame, place)
        : null;
}
