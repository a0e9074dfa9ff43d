using Avalonia.Controls;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>
/// Tweens of controls. Offsets are in the parent's units, on top of layout. A tween belongs to the view that holds its control:
/// when that is disabled, the tween ends at its last value.
/// </summary>
public static class Moves
{
    public static Tween MoveTo(this Control control, double x, double y, double seconds) => control.Tween(seconds, Ways.Move(Pose.Of(control), x, y));

    /// <summary>Comes to its place from so far beside it.</summary>
    public static Tween MoveIn(this Control control, double x, double y, double seconds)
    {
        var pose = Pose.Of(control);
        (pose.X, pose.Y) = (x, y);
        return control.MoveTo(0, 0, seconds);
    }

    /// <summary>Moves along arcs: <paramref name="height"/> upwards (downwards where negative), <paramref name="jumps"/> times.</summary>
    public static Tween JumpTo(this Control control, double x, double y, double height, int jumps, double seconds) =>
        control.Tween(seconds, Ways.Jump(Pose.Of(control), x, y, height, jumps)).Ease(Ease.Linear);

    public static Tween ScaleTo(this Control control, double scale, double seconds) => control.Tween(seconds, Ways.Scale(Pose.Of(control), scale, scale));

    public static Tween RotateTo(this Control control, double degrees, double seconds) => control.Tween(seconds, Ways.Rotate(Pose.Of(control), degrees));

    public static Tween FadeTo(this Control control, double opacity, double seconds)
    {
        double from = control.Opacity;
        return control.Tween(seconds, t => control.Opacity = Math.Clamp(Ways.Mix(from, opacity, t), 0, 1));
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
}
