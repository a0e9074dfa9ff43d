using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The ribbon under a badge tells its kind.</summary>
public sealed class BadgeTitleItem : BadgeTitleRow
{
    public static readonly RowMap<BadgeTitleItem> Keys = Map<BadgeTitleItem>();

    public Bitmap Spr => Content.Picture(Name);
}
