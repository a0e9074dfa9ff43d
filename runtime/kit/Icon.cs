/*
 * Draws a named sign as a geometry, scaled and centred, over a drop in the inherited edge colour
 * if there is one. Render fetches the geometry when first needed and keeps it in shape; a new Sign
 * clears that field and asks for a repaint, which fetches again. Size is what measuring asks for,
 * while Render also keeps within the bounds it was given.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>A small sign in one colour: that of the text round it, unless Fill says another.</summary>
public class Icon : Control
{
    public static readonly StyledProperty<string?> SignProperty = AvaloniaProperty.Register<Icon, string?>(nameof(Sign));
    public static readonly StyledProperty<double> SizeProperty = AvaloniaProperty.Register<Icon, double>(nameof(Size), 24);
    public static readonly StyledProperty<IBrush?> FillProperty = AvaloniaProperty.Register<Icon, IBrush?>(nameof(Fill));
    private const double Units = 24;
    private Geometry? shape;

    static Icon()
    {
        // Render reads the foreground and the edge as inherited values, so a change of either must
        // repaint too.
        AffectsRender<Icon>(SignProperty, SizeProperty, FillProperty, TextElement.ForegroundProperty, GameText.EdgeProperty);
        AffectsMeasure<Icon>(SizeProperty);
        SignProperty.Changed.AddClassHandler<Icon>(static (icon, _) => icon.shape = null);
        ClipToBoundsProperty.OverrideDefaultValue<Icon>(false);
    }

    /// <summary>The name of the sign, see <see cref="Content.Sign"/>.</summary>
    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }

    public double Size { get => GetValue(SizeProperty); set => SetValue(SizeProperty, value); }

    public IBrush? Fill { get => GetValue(FillProperty); set => SetValue(FillProperty, value); }

    public override void Render(DrawingContext context)
    {
        if (string.IsNullOrEmpty(Sign))
        {
            return;
        }

        shape ??= Content.Sign(Sign);
        double size = Math.Min(Size, Math.Min(Bounds.Width, Bounds.Height));
        // Scales first, then centres: Size 48 in bounds of 60 by 48 gives a scale of 2 and a shift
        // of 6 across, 0 down.
        var middle = Matrix.CreateScale(size / Units, size / Units) * Matrix.CreateTranslation((Bounds.Width - size) / 2, (Bounds.Height - size) / 2);
        if (GameText.GetEdge(this) is { } edge)
        {
            // Added after the scaling, so the drop is 1.5 at any Size. It is drawn first for the
            // sign to cover it.
            using (context.PushTransform(middle * Matrix.CreateTranslation(0, 1.5)))
            {
                context.DrawGeometry(edge, null, shape);
            }
        }

        using (context.PushTransform(middle))
        {
            context.DrawGeometry(Fill ?? GetValue(TextElement.ForegroundProperty), null, shape);
        }
    }

    protected override Size MeasureOverride(Size availableSize) => new(Size, Size);
}
