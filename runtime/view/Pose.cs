using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>Where a control stands on top of its layout: offset, scale and rotation about its centre. Cheap to change every frame.</summary>
public sealed class Pose : IPose
{
    private static readonly AttachedProperty<Pose?> PoseProperty = AvaloniaProperty.RegisterAttached<Pose, Control, Pose?>("Pose");
    private readonly MatrixTransform transform = new();
    private double x, y, scaleX = 1, scaleY = 1, rotation;

    private Pose(Control control) => control.RenderTransform = transform;

    public double X { get => x; set => Set(ref x, value); }
    public double Y { get => y; set => Set(ref y, value); }
    public double ScaleX { get => scaleX; set => Set(ref scaleX, value); }
    public double ScaleY { get => scaleY; set => Set(ref scaleY, value); }
    public double Rotation { get => rotation; set => Set(ref rotation, value); }

    public double Scale
    {
        get => scaleX;
        set
        {
            scaleY = value;
            Set(ref scaleX, value);
        }
    }

    public static Pose Of(Control control)
    {
        var pose = control.GetValue(PoseProperty);
        if (pose == null || control.RenderTransform != pose.transform)
        {
            pose = new Pose(control);
            control.SetValue(PoseProperty, pose);
        }

        return pose;
    }

    /// <summary>Back to where layout puts it.</summary>
    public void Reset()
    {
        (x, y, scaleX, scaleY, rotation) = (0, 0, 1, 1, 0);
        Apply();
    }

    private void Set(ref double field, double value)
    {
        field = value;
        Apply();
    }

    private void Apply() => transform.Matrix =
        Matrix.CreateScale(scaleX, scaleY) * Matrix.CreateRotation(rotation * Math.PI / 180) * Matrix.CreateTranslation(x, y);
}
