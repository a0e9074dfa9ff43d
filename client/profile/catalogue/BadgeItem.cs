using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A badge that players earn and wear.</summary>
public sealed class BadgeItem : BadgeRow
{
    public static readonly RowMap<BadgeItem> Keys = Map<BadgeItem>();

    public Bitmap Frame0 => Content.Picture(Name);
    public bool Owned { get => field || IsFree; set; }
}
