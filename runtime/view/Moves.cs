using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>
/// Tweens of controls. Offsets are in the parent's units, on top of layout. A tween belongs to the view that holds its control:
/// when that is disabled, the tween ends at its last value.
/// </summary>
public static class Moves
{
    public static Tween MoveTo(this Control control, double x, double y, double seconds)
    {
        var pose = Pose.Of(control);
        var (fromX, fromY) = (pose.X, pose.Y);
        return control.Tween(seconds, t => (pose.X, pose.Y) = (Mix(fromX, x, t), Mix(fromY, y, t)));
    }

    public static Tween MoveBy(this Control control, double x, double y, double seconds)
    {
        var pose = Pose.Of(control);
        return control.MoveTo(pose.X + x, pose.Y + y, seconds);
    }

    /// <summary>Moves along arcs: <paramref name="height"/> upwards (downwards where negative), <paramref name="jumps"/> times.</summary>
    public static Tween JumpTo(this Control control, double x, double y, double height, int jumps, double seconds)
    {
        var pose = Pose.Of(control);
        var (fromX, fromY) = (pose.X, pose.Y);
        return control.Tween(seconds, t =>
        {
            double hop = t * jumps % 1;
            (pose.X, pose.Y) = (Mix(fromX, x, t), Mix(fromY, y, t) - (4 * height * hop * (1 - hop)));
        }).Ease(Ease.Linear);
    }

    public static Tween ScaleTo(this Control control, double scale, double seconds)
    {
        var pose = Pose.Of(control);
        var (fromX, fromY) = (pose.ScaleX, pose.ScaleY);
        return control.Tween(seconds, t => (pose.ScaleX, pose.ScaleY) = (Mix(fromX, scale, t), Mix(fromY, scale, t)));
    }

    public static Tween ScaleXTo(this Control control, double scale, double seconds)
    {
        var pose = Pose.Of(control);
        double from = pose.ScaleX;
        return control.Tween(seconds, t => pose.ScaleX = Mix(from, scale, t));
    }

    public static Tween RotateTo(this Control control, double degrees, double seconds)
    {
        var pose = Pose.Of(control);
        double from = pose.Rotation;
        return control.Tween(seconds, t => pose.Rotation = Mix(from, degrees, t));
    }

    public static Tween FadeTo(this Control control, double opacity, double seconds)
    {
        double from = control.Opacity;
        return control.Tween(seconds, t => control.Opacity = Math.Clamp(Mix(from, opacity, t), 0, 1));
    }

    /// <summary>Any tween of a control that ends with the view that holds it.</summary>
    public static Tween Tween(this Control control, double seconds, Action<double> step)
    {
        var tween = Runtime.Tween.Run(control, seconds, step);
        control.FindAncestorOfType<View>(includeSelf: true)?.Own(tween);
        return tween;
    }

    /// <summary>The stage that a control stands on, if it does.</summary>
    public static Stage? FindStage(this Control control) => control.FindAncestorOfType<Stage>();

    private static double Mix(double from, double to, double t) => from + ((to - from) * t);
}
