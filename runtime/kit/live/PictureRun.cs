using Avalonia;
using Avalonia.Media;
using Avalonia.Media.TextFormatting;

namespace Velmora.Runtime;

/// <summary>A picture within a line of text.</summary>
/// <param name="scale">How high it is, as a part of the font size.</param>
/// <param name="frameOf">Which picture of a moving one is shown; the first one if nobody says.</param>
internal sealed class PictureRun(PictureStrip strip, TextRunProperties look, double scale, Func<PictureStrip, int>? frameOf = null) : DrawableTextRun
{
    private readonly double side = look.FontRenderingEmSize * scale;

    public override TextRunProperties Properties => look;
    public override Size Size => new(side * 1.08, side);

    /// <summary>The middle of the picture stands at the middle of a capital letter.</summary>
    public override double Baseline => (side / 2) + (look.FontRenderingEmSize * 0.35);

    public override void Draw(DrawingContext drawingContext, Point origin) =>
        strip.Draw(drawingContext, frameOf?.Invoke(strip) ?? 0, new Rect(origin.X + (side * 0.04), origin.Y, side, side));
}
