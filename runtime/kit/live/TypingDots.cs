using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>Three dots that hop one after the other: someone is typing, or thinks about a card.</summary>
public sealed class TypingDots : Control
{
    private const double Round = 1.1;
    private Tween? hopping;
    private double time;

    public TypingDots() => _ = new Life(this, OnLife);

    public override void Render(DrawingContext context)
    {
        var brush = TextElement.GetForeground(this) ?? Brushes.White;
        double radius = Math.Min(Bounds.Width / 8, Bounds.Height / 4);
        for (int i = 0; i < 3; i++)
        {
            // Each hops for half of the round, a little after the one before.
            double hop = Math.Max(0, Math.Sin(2 * Math.PI * (time - (i * 0.13))));
            var place = new Point(Bounds.Width * (i + 0.5) / 3, Bounds.Height - radius - (hop * (Bounds.Height - (2 * radius))));
            using (context.PushOpacity(0.6 + (0.4 * hop)))
            {
                context.DrawEllipse(brush, null, place, radius, radius);
            }
        }
    }

    private void OnLife(bool on)
    {
        hopping?.Kill();
        if (on)
        {
            hopping = Tween.Run(this, Round, Hop).Ease(Ease.Linear).Repeat(backAndForth: false).Real();
        }
    }

    private void Hop(double t)
    {
        time = t;
        InvalidateVisual();
    }
}
