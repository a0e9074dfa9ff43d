/*
 * Holds two signs of waiting that share one scheme: OnLife kills the old tween and, when switched
 * on, starts an endless linear one in real time. Spinner's tween turns the control's pose and
 * leaves its drawing alone. TypingDots' tween stores the time and asks for a new drawing, since
 * Render works out each dot from it.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>A ring that turns while something takes its time.</summary>
public sealed class Spinner : Control
{
    private const double Turn = 0.7;
    private Tween? turning;

    public Spinner() => _ = new Life(this, OnLife);

    public override void Render(DrawingContext context)
    {
        double side = Math.Min(Bounds.Width, Bounds.Height);
        double thick = side / 8;
        var area = new Rect(Bounds.Size).CenterRect(new Rect(0, 0, side - thick, side - thick));
        var colour = (TextElement.GetForeground(this) as ISolidColorBrush)?.Color ?? Colors.White;
        // The colour at the clear end keeps its red, green and blue and loses only its alpha, so
        // the tail fades without shifting towards another hue.
        var tail = new ConicGradientBrush { GradientStops = { new GradientStop(Color.FromArgb(0, colour.R, colour.G, colour.B), 0.08), new GradientStop(colour, 0.92) } };
        context.DrawEllipse(null, new Pen(tail, thick), area);

        // The head is round; the ring starts and ends at the top.
        double angle = -0.08 * 2 * Math.PI;
        // The angle is 28.8 degrees before the top, where the 0.92 stop lies, so the round head
        // sits on the spot where the ring becomes fully opaque.
        var head = area.Center + (new Vector(Math.Sin(angle), -Math.Cos(angle)) * (area.Width / 2));
        context.DrawEllipse(new SolidColorBrush(colour), null, head, thick / 2, thick / 2);
    }

    private void OnLife(bool on)
    {
        turning?.Kill();
        if (on)
        {
            var pose = Pose.Of(this);
            turning = Tween.Run(this, Turn, t => pose.Rotation = 360 * t).Ease(Ease.Linear).Repeat(backAndForth: false).Real();
        }
    }
}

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
        // A width of 24 allows a radius of 3: centres at 4, 12 and 20 leave 2 between dots.
        double radius = Math.Min(Bounds.Width / 8, Bounds.Height / 4);
        for (int i = 0; i < 3; i++)
        {
            // Each hops for half of the round, a little after the one before.
            double hop = Math.Max(0, Math.Sin(2 * Math.PI * (time - (i * 0.13))));
            // A hop of 0 rests the dot on the lower edge, and 1 lifts it until it touches the
            // upper one.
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
        // Going from 1 back to 0 makes no jump, because the sine in Render repeats after a whole
        // round.
        time = t;
        InvalidateVisual();
    }
}
