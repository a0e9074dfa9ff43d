/*
 * Draws progress as a straight bar or a round ring, from a share between 0 and 1. Meter holds that
 * share and the two brushes and repaints when they change; Bar and Ring each add a property of
 * their own and a Render that lays the track first and the fill over it. Sizes are worked out anew
 * from the bounds at each drawing.
 */
using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>What meters have in common: a part from 0 to 1 of a track.</summary>
public abstract class Meter : Control
{
    /// <summary>
    /// NaN, as from 0.0 / 0, needs its own case because Math.Clamp would let it through; 1.3
    /// becomes 1.
    /// </summary>
    public static readonly StyledProperty<double> ValueProperty = AvaloniaProperty.Register<Meter, double>(nameof(Value), coerce: static (_, v) => double.IsNaN(v) ? 0 : Math.Clamp(v, 0, 1));
    public static readonly StyledProperty<IBrush?> FillProperty = AvaloniaProperty.Register<Meter, IBrush?>(nameof(Fill));
    public static readonly StyledProperty<IBrush?> TrackProperty = AvaloniaProperty.Register<Meter, IBrush?>(nameof(Track));

    static Meter()
    {
        AffectsRender<Meter>(ValueProperty, FillProperty, TrackProperty);
        ClipToBoundsProperty.OverrideDefaultValue<Meter>(false);
    }

    /// <summary>From 0 to 1.</summary>
    public double Value { get => GetValue(ValueProperty); set => SetValue(ValueProperty, value); }

    public IBrush? Fill { get => GetValue(FillProperty); set => SetValue(FillProperty, value); }
    public IBrush? Track { get => GetValue(TrackProperty); set => SetValue(TrackProperty, value); }
}

/// <summary>A straight progress bar; a text may stand on it ("4/6"). Colours by class: gold, blue, red; green without one.</summary>
public class Bar : Meter
{
    public static readonly StyledProperty<string?> TextProperty = AvaloniaProperty.Register<Bar, string?>(nameof(Text));

    /// <summary>White reads on gold only with a dark edge: how thick it is, as a part of the height.</summary>
    private const double EdgeWidth = 0.07;

    static Bar() => AffectsRender<Bar>(TextProperty);

    public string? Text { get => GetValue(TextProperty); set => SetValue(TextProperty, value); }

    public override void Render(DrawingContext context)
    {
        var box = new Rect(Bounds.Size);
        double corner = box.Height / 2;
        context.DrawRectangle(Track, null, new RoundedRect(box, corner));
        var full = box.Deflate(Math.Min(2, box.Height / 5));
        if (Value > 0)
        {
            // The fill is never narrower than it is high, so its ends stay round: a bar of 100 by
            // 20 has 96 by 16 inside, and a Value of 0.1 draws 16 wide, not 9.6.
            var done = full.WithWidth(Math.Max(full.Height, full.Width * Value));
            context.DrawRectangle(Fill, null, new RoundedRect(done, done.Height / 2));
        }

        // The font size is a part of the height, so a height of 0 would ask for a font of size 0.
        if (!string.IsNullOrEmpty(Text) && box.Height > 0)
        {
            FormattedText Words(IBrush brush) => new(Text, CultureInfo.CurrentCulture, FlowDirection.LeftToRight, new Typeface(TextElement.GetFontFamily(this), FontStyle.Normal, FontWeight.Bold), box.Height * 0.68, brush);
            var (words, edge) = (Words(Brushes.White), Words(Track ?? Brushes.Black));
            var place = new Point((box.Width - words.Width) / 2, (box.Height - words.Height) / 2);
            // Eight copies in the track's colour, each moved by 0.07 of the height (1.4 at 20),
            // make the edge; the white words must come last to lie on top.
            foreach (var direction in GameText.Round)
            {
                context.DrawText(edge, place + (direction * box.Height * EdgeWidth));
            }

            context.DrawText(words, place);
        }
    }
}

/// <summary>A round progress bar, clockwise from the top: time left round a portrait, a loading share.</summary>
public class Ring : Meter
{
    public static readonly StyledProperty<double> ThicknessProperty = AvaloniaProperty.Register<Ring, double>(nameof(Thickness), 6);

    static Ring() => AffectsRender<Ring>(ThicknessProperty);

    public double Thickness { get => GetValue(ThicknessProperty); set => SetValue(ThicknessProperty, value); }

    public override void Render(DrawingContext context)
    {
        var centre = new Rect(Bounds.Size).Center;
        // A pen draws half its thickness to each side of the line, so the radius is drawn in by
        // that half: 100 across with a thickness of 6 gives 47, and the outer rim meets the bounds
        // at 50.
        double radius = (Math.Min(Bounds.Width, Bounds.Height) - Thickness) / 2;
        if (radius <= 0)
        {
            return;
        }

        context.DrawEllipse(null, new Pen(Track, Thickness), centre, radius, radius);
        var pen = new Pen(Fill, Thickness, lineCap: PenLineCap.Round);
        // A full turn would end the arc where it began and leave nothing to draw, so it is an
        // ellipse instead.
        if (Value >= 1)
        {
            context.DrawEllipse(null, pen, centre, radius, radius);
        }
        else if (Value > 0)
        {
            context.DrawGeometry(null, pen, Arc(centre, radius, Value));
        }
    }

    private static StreamGeometry Arc(Point centre, double radius, double part)
    {
        var arc = new StreamGeometry();
        // Disposing the pencil as the method returns completes the geometry before the caller
        // draws it.
        using var pencil = arc.Open();
        double angle = 2 * Math.PI * part;
        pencil.BeginFigure(centre - new Point(0, radius), isFilled: false);
        // The angle runs from the top and y grows downwards, hence sine across and minus cosine
        // down: a part of 0.25 ends level with the centre at its right. Above 0.5 the large arc
        // must be asked for, or the short one between the same points is drawn.
        pencil.ArcTo(centre + new Point(radius * Math.Sin(angle), -radius * Math.Cos(angle)), new Size(radius, radius), 0, part > 0.5, SweepDirection.Clockwise);
        pencil.EndFigure(isClosed: false);
        return arc;
    }
}
