/*
 * Scales a view by how far it stands sideways from the stage's middle. Follow runs in the late
 * loop from enabling to disabling and either sets the scale or tweens it.
 */
using Avalonia;

namespace Velmora.Runtime;

/// <summary>An item of a carousel: the further from the middle of the stage, the smaller.</summary>
public class ScaleRealTimeEffect : View
{
    private const double Threshold = 20;
    private IDisposable? late;
    private Point old;

    public bool IsTween { get; set; } = true;
    public double MaxDistance { get; set; } = Stage.StageWidth / 2;

    protected override void OnEnabled() => late = Loop.Late(Follow);
    protected override void OnDisabled() => late?.Dispose();

    private void Follow()
    {
        if (this.FindStage() is not { } stage || this.TranslatePoint(new Point(Bounds.Width / 2, Bounds.Height / 2), stage) is not { } place)
        {
            return;
        }

        var centre = place - new Point(Stage.StageWidth / 2, Stage.StageHeight / 2);
        // Measured from the last place acted on, not the last frame, so slow drifting adds up.
        if (Point.Distance(centre, old) <= Threshold)
        {
            return;
        }

        old = centre;
        // With a MaxDistance of 400, 100 to either side gives 0.75, and 400 or more gives 0.
        double ratio = 1 - (Math.Min(MaxDistance, Math.Abs(centre.X)) / MaxDistance);
        if (IsTween)
        {
            Tween.Kill(this);
            this.ScaleTo(ratio, 0.2);
        }
        else
        {
            Pose.Of(this).Scale = ratio;
        }
    }
}
