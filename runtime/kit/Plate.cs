/*
 * Paints a raised surface behind one child and moves the child along when that surface is pressed.
 * Render lays shadow, ring, lip, face and rim over each other in that order, working from two
 * rectangles: the body, which is lip and face together, and the face alone. MeasureOverride
 * reserves Depth below the child, and ArrangeOverride puts the child on the face, so it must
 * compute the same rectangle as Render. Shadow and ring lie outside the bounds and take no room in
 * the layout.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>
/// The body of everything raised (buttons, tiles, ribbons): a soft shadow, a darker lip, and a face with a light edge
/// that holds the child. One visual instead of four borders.
/// </summary>
public class Plate : Decorator
{
    public static readonly StyledProperty<IBrush?> FaceProperty = AvaloniaProperty.Register<Plate, IBrush?>(nameof(Face));
    public static readonly StyledProperty<IBrush?> LipProperty = AvaloniaProperty.Register<Plate, IBrush?>(nameof(Lip));
    public static readonly StyledProperty<IBrush?> RimProperty = AvaloniaProperty.Register<Plate, IBrush?>(nameof(Rim));
    public static readonly StyledProperty<double> RimWidthProperty = AvaloniaProperty.Register<Plate, double>(nameof(RimWidth), 1.5);
    public static readonly StyledProperty<double> CornerProperty = AvaloniaProperty.Register<Plate, double>(nameof(Corner), 16);
    public static readonly StyledProperty<double> DepthProperty = AvaloniaProperty.Register<Plate, double>(nameof(Depth), 4);
    public static readonly StyledProperty<double> SinkProperty = AvaloniaProperty.Register<Plate, double>(nameof(Sink));
    public static readonly StyledProperty<double> ShadowProperty = AvaloniaProperty.Register<Plate, double>(nameof(Shadow), 8);
    public static readonly StyledProperty<Color> ShadowColourProperty = AvaloniaProperty.Register<Plate, Color>(nameof(ShadowColour), Color.FromArgb(0x80, 0, 0x10, 0x0A));
    public static readonly StyledProperty<IBrush?> RingProperty = AvaloniaProperty.Register<Plate, IBrush?>(nameof(Ring));

    static Plate()
    {
        AffectsRender<Plate>(FaceProperty, LipProperty, RimProperty, RimWidthProperty, CornerProperty, DepthProperty, SinkProperty, ShadowProperty, ShadowColourProperty, RingProperty);
        AffectsMeasure<Plate>(DepthProperty);
        // Sink moves the child within an unchanged size, so a press needs a new arrange but no new
        // measure.
        AffectsArrange<Plate>(SinkProperty);
        // Shadow and ring are painted beyond the bounds and would be cut off by clipping.
        ClipToBoundsProperty.OverrideDefaultValue<Plate>(false);
    }

    public IBrush? Face { get => GetValue(FaceProperty); set => SetValue(FaceProperty, value); }
    public IBrush? Lip { get => GetValue(LipProperty); set => SetValue(LipProperty, value); }
    public IBrush? Rim { get => GetValue(RimProperty); set => SetValue(RimProperty, value); }
    public double RimWidth { get => GetValue(RimWidthProperty); set => SetValue(RimWidthProperty, value); }

    /// <summary>Radius of the corners; more than half the height makes round ends.</summary>
    public double Corner { get => GetValue(CornerProperty); set => SetValue(CornerProperty, value); }

    /// <summary>How much of the lip shows below the face.</summary>
    public double Depth { get => GetValue(DepthProperty); set => SetValue(DepthProperty, value); }

    /// <summary>How far the face is pressed into the lip.</summary>
    public double Sink { get => GetValue(SinkProperty); set => SetValue(SinkProperty, value); }

    /// <summary>How far the shadow reaches.</summary>
    public double Shadow { get => GetValue(ShadowProperty); set => SetValue(ShadowProperty, value); }

    public Color ShadowColour { get => GetValue(ShadowColourProperty); set => SetValue(ShadowColourProperty, value); }

    /// <summary>A ring just outside, for the keyboard's focus.</summary>
    public IBrush? Ring { get => GetValue(RingProperty); set => SetValue(RingProperty, value); }

    public override void Render(DrawingContext context)
    {
        double width = Bounds.Width;
        double height = Bounds.Height;
        // Depth caps the sink, which keeps the face from being pushed out below the bounds. At
        // height 50, Depth 4 and Sink 3 the face runs from 3 to 49, and 1 of the lip stays
        // visible.
        double top = Math.Min(Sink, Depth);
        var body = new Rect(0, top, width, Math.Max(0, height - top));
        var face = new Rect(0, top, width, Math.Max(0, height - Depth));
        // Held to half the face's shorter side: on a face of 100 by 40 a Corner of 99 becomes 20.
        double corner = Math.Min(Corner, Math.Min(face.Width, face.Height) / 2);
        // Shifted down by half its reach: at Shadow 8 it extends 4 above the body and 12 below.
        SoftShadow.Draw(context, body.Translate(new Vector(0, Shadow / 2)), corner, Shadow, ShadowColour);
        if (Ring is { } ring)
        {
            // The pen straddles its path, so the ring covers 1.75 to 4.25 outside the body; the
            // larger radius keeps the gap even round the corners.
            context.DrawRectangle(null, new Pen(ring, 2.5), new RoundedRect(body.Inflate(3), corner + 3));
        }

        if (Depth > 0)
        {
            context.DrawRectangle(Lip, null, new RoundedRect(body, corner));
        }

        context.DrawRectangle(Face, null, new RoundedRect(face, corner));
        if (Rim is { } rim)
        {
            // Moves the path in by half the pen, so that the rim's outer edge falls on the face's
            // edge instead of beyond it.
            double inset = RimWidth / 2;
            context.DrawRectangle(null, new Pen(rim, RimWidth), new RoundedRect(face.Deflate(inset), Math.Max(0, corner - inset)));
        }
    }

    protected override Size MeasureOverride(Size availableSize)
    {
        // The child is offered what padding and lip leave over, and both are added back to what it
        // asks for; without a child they make up the whole size.
        var edges = Padding + new Thickness(0, 0, 0, Depth);
        Child?.Measure(availableSize.Deflate(edges));
        return (Child?.DesiredSize ?? default).Inflate(edges);
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        double top = Math.Min(Sink, Depth);
        Child?.Arrange(new Rect(0, top, finalSize.Width, Math.Max(0, finalSize.Height - Depth)).Deflate(Padding));
        return finalSize;
    }
}
