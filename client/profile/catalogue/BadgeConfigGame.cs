using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A badge that players earn and wear.</summary>
public sealed class BadgeItem
{
    public static readonly RowMap<BadgeItem> Keys = new RowMap<BadgeItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Int("TitleId", static (r, v) => r.TitleId = v, absent: 0)
        .Text("Name", static (r, v) => r.Name = v, absent: "")
        .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v, absent: "")
        .Bool("IsFree", static (r, v) => r.IsFree = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
        .Text("NameKey", static (r, v) => r.NameKey = v)
        .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v);

    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the picture.</summary>
    public string Name { get; set; } = "";
    public Bitmap Frame0 => Content.Picture(Name);
    public string SpineAnimation { get; set; } = "";

    /// <summary>The kind that it belongs to, by its place.</summary>
    public int TitleId { get; set; }
    public bool Owned { get; set; }

    /// <summary>Everybody has it.</summary>
    public bool IsFree
    {
        get;
        set
        {
            field = value;
            Owned |= value;
        }
    }

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }
    public string NameKey { get; set; } = "";
    public string DescriptionKey { get; set; } = "";
}

/// <summary>The ribbon under a badge tells its kind.</summary>
public sealed class BadgeTitleItem
{
    public static readonly RowMap<BadgeTitleItem> Keys = new RowMap<BadgeTitleItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Text("Name", static (r, v) => r.Name = v, absent: "")
        .Text("NameKey", static (r, v) => r.NameKey = v, absent: "")
        .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v, absent: "");

    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the ribbon.</summary>
    public string Name { get; set; } = "";

    /// <summary>What is written on it.</summary>
    public string NameKey { get; set; } = "";
    public Bitmap Spr => Content.Picture(Name);
    public string SpineAnimation { get; set; } = "";
}

/// <summary>The badges and their kinds.</summary>
public sealed class BadgeConfigGame
{
    public BadgeConfigGame()
    {
        Catalogue.Table(ConfigGameType.BadgeItemConfigVersion2, badgeItems, BadgeItem.Keys);
        Catalogue.Table(ConfigGameType.BadgeTitleItemConfigVersion, badgeTitleItems, BadgeTitleItem.Keys);
        Api.AddPlayerParameterListener(PlayerParameterCode.OwnedBadges, value => SetOwned(WireValue.List(value, WireValue.Int)));
    }

    public List<BadgeItem> badgeItems { get; } = [];
    public List<BadgeTitleItem> badgeTitleItems { get; } = [];

    /// <summary>None for an empty slot, whose number is negative.</summary>
    public BadgeItem? GetBadgeItem(int id) => id < 0 || badgeItems.Count == 0 ? null : Catalogue.At(badgeItems, id);

    public BadgeTitleItem GetBadgeTitleItem(int titleId) => Catalogue.At(badgeTitleItems, titleId);

    /// <summary>The player has these, and those that everybody has.</summary>
    public void SetOwned(IEnumerable<int> places)
    {
        var owned = places.ToHashSet();
        for (int i = 0; i < badgeItems.Count; i++)
        {
            badgeItems[i].Owned = badgeItems[i].IsFree || owned.Contains(i);
        }
    }
}

public sealed partial class IngameManager
{
    public BadgeConfigGame badgeConfigGame { get; } = new();
}
