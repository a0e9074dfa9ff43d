using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>A player's name and what they have, on dark glass: below a portrait at the table.</summary>
public class NamePlate : TemplatedControl
{
    public static readonly StyledProperty<string?> TitleProperty = AvaloniaProperty.Register<NamePlate, string?>(nameof(Title));
    public static readonly StyledProperty<string?> AmountProperty = AvaloniaProperty.Register<NamePlate, string?>(nameof(Amount));
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<NamePlate>();

    public string? Title { get => GetValue(TitleProperty); set => SetValue(TitleProperty, value); }

    /// <summary>The second line, in gold.</summary>
    public string? Amount { get => GetValue(AmountProperty); set => SetValue(AmountProperty, value); }

    /// <summary>What the amount is of.</summary>
    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
}
