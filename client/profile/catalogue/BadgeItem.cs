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
