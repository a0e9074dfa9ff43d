using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>A row of tabs. By class: side (a column at the left of a dialog), segment (a small choice of equal parts), bar (the bottom bar of a screen).</summary>
public class Tabs : TabStrip
{
}

/// <summary>One tab: text, and if wanted a sign or picture and a badge.</summary>
public class Tab : TabStripItem
{
    public static readonly StyledProperty<string?> SignProperty = GameButton.SignProperty.AddOwner<Tab>();
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<Tab>();
    public static readonly StyledProperty<int> BadgeProperty = GameButton.BadgeProperty.AddOwner<Tab>();

    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }
    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
    public int Badge { get => GetValue(BadgeProperty); set => SetValue(BadgeProperty, value); }
}
