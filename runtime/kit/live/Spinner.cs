/*
 * Draws a ring that fades out along its length, and turns the whole control through its pose, so
 * Render holds no angle that changes with time; OnLife starts and ends the endless tween.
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
        // The pen straddles the ellipse's edge, so the ellipse is one thickness smaller: a side of
        // 80 gives a pen of 10 and an ellipse of 70, which reaches 80 outside.
        var area = new Rect(Bounds.Size).CenterRect(new Rect(0, 0, side - thick, side - thick));
        var colour = (TextElement.GetForeground(this) as ISolidColorBrush)?.Color ?? Colors.White;
        var tail = new ConicGradientBrush { GradientStops = { new GradientStop(Color.FromArgb(0, colour.R, colour.G, colour.B), 0.08), new GradientStop(colour, 0.92) } };
        context.DrawEllipse(null, new Pen(tail, thick), area);

        // The head is round; the ring starts and ends at the top.
        double angle = -0.08 * 2 * Math.PI;
        var head = area.Center + (new Vector(Math.Sin(angle), -Math.Cos(angle)) * (area.Width / 2));
        context.DrawEllipse(new SolidColorBrush(colour), null, head, thick / 2, thick / 2);
    }

    private void OnLife(bool on)
    {
        // Ends the earlier tween first, so that a second call with on does not leave two running.
        turning?.Kill();
        if (on)
        {
            var pose = Pose.Of(this);
            turning = Tween.Run(this, Turn, t => pose.Rotation = 360 * t).Ease(Ease.Linear).Repeat(backAndForth: false).Real();
        }
    }
}
