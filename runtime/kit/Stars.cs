/*
 * Draws Max copies of one star shape side by side, choosing the brush for each by its place in the
 * row. The width follows Max and not Count, so lighting another star repaints the row without a
 * new layout.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>Stars in a row, the first <see cref="Count"/> of them lit.</summary>
public class Stars : Control
{
    public static readonly StyledProperty<int> CountProperty = AvaloniaProperty.Register<Stars, int>(nameof(Count));
    public static readonly StyledProperty<int> MaxProperty = AvaloniaProperty.Register<Stars, int>(nameof(Max), 5);
    public static readonly StyledProperty<double> SizeProperty = AvaloniaProperty.Register<Stars, double>(nameof(Size), 20);
    public static readonly StyledProperty<IBrush?> FillProperty = Meter.FillProperty.AddOwner<Stars>();
    public static readonly StyledProperty<IBrush?> TrackProperty = Meter.TrackProperty.AddOwner<Stars>();
    /// <summary>
    /// Size is divided by this to scale the shape: at Size 20 the factor is 20/24, about 0.83.
    /// </summary>
    private const double Units = 24;

    static Stars()
    {
        AffectsRender<Stars>(CountProperty, FillProperty, TrackProperty);
        AffectsMeasure<Stars>(MaxProperty, SizeProperty);
    }

    public int Count { get => GetValue(CountProperty); set => SetValue(CountProperty, value); }
    public int Max { get => GetValue(MaxProperty); set => SetValue(MaxProperty, value); }
    public double Size { get => GetValue(SizeProperty); set => SetValue(SizeProperty, value); }
    public IBrush? Fill { get => GetValue(FillProperty); set => SetValue(FillProperty, value); }
    public IBrush? Track { get => GetValue(TrackProperty); set => SetValue(TrackProperty, value); }

    public override void Render(DrawingContext context)
    {
        var star = Content.Sign("star");
        for (int i = 0; i < Max; i++)
        {
            // Scaling comes first, so the shift stays in unscaled units: at Size 20 the third star
            // starts at 40.
            using (context.PushTransform(Matrix.CreateScale(Size / Units, Size / Units) * Matrix.CreateTranslation(i * Size, 0)))
            {
                // With Count 3 and Max 5 the places 0 to 2 get Fill, 3 and 4 get Track. A Count
                // above Max lights the whole row, zero or less lights none.
                context.DrawGeometry(i < Count ? Fill : Track, null, star);
            }
        }
    }

    protected override Size MeasureOverride(Size availableSize) => new(Max * Size, Size);
}
