namespace Velmora.Runtime;

/// <summary>What can be placed, turned and scaled about its own point: the pose of a control, a sprite.</summary>
public interface IPose
{
    double X { get; set; }
    double Y { get; set; }
    double ScaleX { get; set; }
    double ScaleY { get; set; }

    /// <summary>In degrees, clockwise.</summary>
    double Rotation { get; set; }
}

/// <summary>The steps of the common tweens, from where something is now.</summary>
internal static class Ways
{
    public static Action<double> Move(IPose pose, double x, double y)
    {
        var (fromX, fromY) = (pose.X, pose.Y);
        return t => (pose.X, pose.Y) = (Mix(fromX, x, t), Mix(fromY, y, t));
    }

    /// <summary>Along arcs: <paramref name="height"/> upwards (downwards where negative), <paramref name="jumps"/> times.</summary>
    public static Action<double> Jump(IPose pose, double x, double y, double height, int jumps)
    {
        var (fromX, fromY) = (pose.X, pose.Y);
        return t =>
        {
            double hop = t * jumps % 1;
            (pose.X, pose.Y) = (Mix(fromX, x, t), Mix(fromY, y, t) - (4 * height * hop * (1 - hop)));
        };
    }

    public static Action<double> Scale(IPose pose, double x, double y)
    {
        var (fromX, fromY) = (pose.ScaleX, pose.ScaleY);
        return t => (pose.ScaleX, pose.ScaleY) = (Mix(fromX, x, t), Mix(fromY, y, t));
    }

    public static Action<double> ScaleX(IPose pose, double x)
    {
        double from = pose.ScaleX;
        return t => pose.ScaleX = Mix(from, x, t);
    }

    public static Action<double> Rotate(IPose pose, double degrees)
    {
        double from = pose.Rotation;
        return t => pose.Rotation = Mix(from, degrees, t);
    }

    public static double Mix(double from, double to, double t) => from + ((to - from) * t);
}
