using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A badge that players earn and wear.</summary>
public sealed class BadgeItem : BadgeRow
{
    public static readonly RowMap<BadgeItem> Keys = Map<BadgeItem>();

    /// <summary>That of the first badge until its own has come.</summary>
    public Bitmap Frame0 => Content.Picture(Content.Exists(Name) ? Name : IngameManager.instance.badgeConfigGame.badgeItems[0].Name);

    public bool Owned { get => field || IsFree; set; }
}
