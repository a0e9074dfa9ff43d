/*
 * Pure functions from time to progress, passed to a tween by name; several Out curves are their In
 * curve run backwards, 1 - In(1 - t).
 */
namespace Velmora.Runtime;

/// <summary>How a tween's time of 0 to 1 becomes its progress.</summary>
public static class Ease
{
    /// <summary>
    /// Sets how far InBack dips below 0: to about -0.1 near t = 0.42. OutBack passes 1 by as much.
    /// </summary>
    private const double Back = 1.70158;

    public static double Linear(double t) => t;
    public static double InQuad(double t) => t * t;
    public static double OutQuad(double t) => 1 - ((1 - t) * (1 - t));
    public static double InOutQuad(double t) => t < 0.5 ? 2 * t * t : 1 - (2 * (1 - t) * (1 - t));
    public static double InCubic(double t) => t * t * t;
    public static double OutCubic(double t) => 1 - InCubic(1 - t);
    public static double InOutCubic(double t) => t < 0.5 ? 4 * t * t * t : 1 - (4 * InCubic(1 - t));
    public static double InOutSine(double t) => (1 - Math.Cos(Math.PI * t)) / 2;
    public static double InBack(double t) => t * t * (((Back + 1) * t) - Back);
    public static double OutBack(double t) => 1 - InBack(1 - t);
    /// <summary>
    /// The ends are answered apart, since the formula would give about 1.0005 at t = 1.
    /// </summary>
    public static double OutElastic(double t) =>
        t is <= 0 or >= 1 ? Math.Clamp(t, 0, 1) : 1 + (Math.Pow(2, -10 * t) * Math.Sin(((t * 10) - 0.75) * (2 * Math.PI / 3)));

    public static double OutBounce(double t)
    {
        const double k = 7.5625;
        // Picks the arc's lowest point: t = 0.5 gives at = 1.5 / 2.75 and floor = 0.75, hence
        // about 0.766.
        double at = t switch { < 1 / 2.75 => 0, < 2 / 2.75 => 1.5, < 2.5 / 2.75 => 2.25, _ => 2.625 } / 2.75;
        double floor = t switch { < 1 / 2.75 => 0, < 2 / 2.75 => 0.75, < 2.5 / 2.75 => 0.9375, _ => 0.984375 };
        return (k * (t - at) * (t - at)) + floor;
    }
}
