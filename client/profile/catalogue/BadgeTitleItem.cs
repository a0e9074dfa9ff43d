using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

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
