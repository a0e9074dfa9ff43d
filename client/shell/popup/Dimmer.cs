using Avalonia;
using Avalonia.Controls;
using Avalonia.Markup.Xaml.MarkupExtensions;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Darkens what lies below, out to the window's edges, and keeps the pointer from it.</summary>
public sealed class Dimmer : Control
{
    private static readonly StyledProperty<IBrush?> FillProperty = AvaloniaProperty.Register<Dimmer, IBrush?>("Fill");

    static Dimmer()
    {
        AffectsRender<Dimmer>(FillProperty);
        ClipToBoundsProperty.OverrideDefaultValue<Dimmer>(false);
    }

    public Dimmer() => this[!FillProperty] = new DynamicResourceExtension("Dim");

    // Further than any window reaches beyond the stage.
    public override void Render(DrawingContext context) => context.DrawRectangle(GetValue(FillProperty), null, new Rect(Bounds.Size).Inflate(Stage.StageWidth));
}
