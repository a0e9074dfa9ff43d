using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Rewards in a line of text: a small picture of each, and how many.</summary>
public sealed class GiftLine : WrapPanel
{
    public GiftLine() => (ItemSpacing, LineSpacing) = (12, 4);

    /// <summary>The height of the pictures.</summary>
    public double Size { get; set; } = 24;

    public void Show(IEnumerable<Gift> gifts)
    {
        Children.Clear();
        foreach (var gift in gifts.Where(static g => GiftKind.All.ContainsKey(g._GiftType)))
        {
            var kind = GiftKind.Of(gift._GiftType);
            var picture = new Image { Source = kind.Picture(gift.Value) is { } address ? Content.Picture(address) : null, Width = Size, Height = Size, Stretch = Stretch.Uniform };
            if (gift._GiftType == GiftType.AvatarItem)
            {
                // Portraits are squares that are made to be shown in a circle.
                picture.Clip = new EllipseGeometry(new Rect(0, 0, Size, Size));
            }

            var part = new StackPanel { Orientation = Orientation.Horizontal, Spacing = 4, Children = { picture } };
            if (kind.IsAmount)
            {
                part.Children.Add(new TextBlock { Classes = { "number" }, FontSize = Size * 0.66, Text = CommonHelper.CoinToString(gift.Value), VerticalAlignment = VerticalAlignment.Center });
            }

            Children.Add(part);
        }
    }
}
