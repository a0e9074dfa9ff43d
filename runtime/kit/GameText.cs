using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.TextFormatting;

namespace Velmora.Runtime;

/// <summary>Text with a dark edge and a soft drop below, so that white letters read on any colour.</summary>
public class GameText : TextBlock
{
    /// <summary>The colour of the edge; handed down, so that a button sets it once for all that stands on it.</summary>
    public static readonly AttachedProperty<IBrush?> EdgeProperty = AvaloniaProperty.RegisterAttached<GameText, Control, IBrush?>("Edge", inherits: true);

    public static readonly StyledProperty<double> EdgeWidthProperty = AvaloniaProperty.Register<GameText, double>(nameof(EdgeWidth), 0.042);

    /// <summary>An edge is the text itself, moved this way and that.</summary>
    internal static readonly Vector[] Round = [.. Enumerable.Range(0, 8).Select(static i => new Vector(Math.Cos(i * Math.PI / 4), Math.Sin(i * Math.PI / 4)))];
    private TextLayout? edge;
    private TextLayout? edgeOf;

    static GameText()
    {
        AffectsRender<GameText>(EdgeProperty, EdgeWidthProperty);
        EdgeProperty.Changed.AddClassHandler<GameText>(static (text, _) => text.edgeOf = null);
    }

    /// <summary>How thick the edge is, as a part of the font size.</summary>
    public double EdgeWidth { get => GetValue(EdgeWidthProperty); set => SetValue(EdgeWidthProperty, value); }

    protected override Type StyleKeyOverride => typeof(TextBlock);

    public static IBrush? GetEdge(Control control) => control.GetValue(EdgeProperty);

    public static void SetEdge(Control control, IBrush? value) => control.SetValue(EdgeProperty, value);

    protected override void RenderTextLayout(DrawingContext context, Point origin)
    {
        if (GetEdge(this) is { } brush)
        {
            var layout = EdgeLayout(brush);
            double width = EdgeWidth * FontSize;
            foreach (var direction in Round)
            {
                layout.Draw(context, origin + (direction * width));
            }

            layout.Draw(context, origin + new Vector(0, 2 * width));
        }

        base.RenderTextLayout(context, origin);
    }

    private TextLayout EdgeLayout(IBrush brush)
    {
        var own = TextLayout;
        if (edge == null || edgeOf != own)
        {
            edge?.Dispose();
            edge = new TextLayout(
                Text, new Typeface(FontFamily, FontStyle, FontWeight, FontStretch), FontSize, brush, TextAlignment, TextWrapping, TextTrimming, null,
                FlowDirection, own.MaxWidth, own.MaxHeight, LineHeight, LetterSpacing, MaxLines);
            edgeOf = own;
        }

        return edge;
    }
}
