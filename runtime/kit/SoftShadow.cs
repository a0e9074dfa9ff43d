using Avalonia;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Avalonia.Platform;

namespace Velmora.Runtime;

/// <summary>
/// Soft shadows and glows round rounded boxes. Each kind is painted once and then copied in nine parts, because
/// blurring at every redraw is by far the dearest thing that a button or panel could ask of a machine without a graphics card.
/// </summary>
public static class SoftShadow
{
    private const int Middle = 2;
    private static readonly Dictionary<(int Corner, int Blur, Color Colour), WriteableBitmap> Painted = [];

    /// <summary>Draws the shadow of a box; <paramref name="blur"/> is how far it reaches beyond the box.</summary>
    public static void Draw(DrawingContext context, Rect box, double corner, double blur, Color colour)
    {
        if (blur < 1 || colour.A == 0 || box.Width < 1 || box.Height < 1)
        {
            return;
        }

        int round = (int)Math.Min(corner, Math.Min(box.Width, box.Height) / 2);
        int reach = (int)blur;
        var bitmap = Paint(round, reach, colour);
        double part = (bitmap.PixelSize.Width - Middle) / 2;
        var outer = box.Inflate(reach);
        double side = Math.Min(part, Math.Min(outer.Width, outer.Height) / 2);
        Span<double> from = [0, part, part + Middle, bitmap.PixelSize.Width];
        Span<double> x = [outer.X, outer.X + side, outer.Right - side, outer.Right];
        Span<double> y = [outer.Y, outer.Y + side, outer.Bottom - side, outer.Bottom];
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                var target = new Rect(x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
                if (target.Width > 0 && target.Height > 0)
                {
                    context.DrawImage(bitmap, new Rect(from[column], from[row], from[column + 1] - from[column], from[row + 1] - from[row]), target);
                }
            }
        }
    }

    private static unsafe WriteableBitmap Paint(int corner, int blur, Color colour)
    {
        if (Painted.TryGetValue((corner, blur, colour), out var known))
        {
            return known;
        }

        int part = corner + (2 * blur);
        int size = (2 * part) + Middle;
        var bitmap = new WriteableBitmap(new PixelSize(size, size), new Vector(96, 96), PixelFormat.Bgra8888, AlphaFormat.Premul);
        using (var pixels = bitmap.Lock())
        {
            double half = (size / 2.0) - blur;
            for (int y = 0; y < size; y++)
            {
                uint* line = (uint*)(pixels.Address + (y * pixels.RowBytes));
                for (int x = 0; x < size; x++)
                {
                    line[x] = Shade(Distance(x + 0.5 - (size / 2.0), y + 0.5 - (size / 2.0), half, corner), blur, colour);
                }
            }
        }

        Painted[(corner, blur, colour)] = bitmap;
        return bitmap;
    }

    /// <summary>How far a point lies outside a rounded square about the origin; negative inside.</summary>
    private static double Distance(double x, double y, double half, double corner)
    {
        double dx = Math.Abs(x) - half + corner;
        double dy = Math.Abs(y) - half + corner;
        return Math.Sqrt(Math.Pow(Math.Max(dx, 0), 2) + Math.Pow(Math.Max(dy, 0), 2)) + Math.Min(Math.Max(dx, dy), 0) - corner;
    }

    private static uint Shade(double distance, double blur, Color colour)
    {
        double t = Math.Clamp((blur - distance) / (2 * blur), 0, 1);
        double alpha = t * t * (3 - (2 * t)) * colour.A;
        uint Premultiplied(byte value) => (uint)Math.Round(value * alpha / 255);
        return ((uint)Math.Round(alpha) << 24) | (Premultiplied(colour.R) << 16) | (Premultiplied(colour.G) << 8) | Premultiplied(colour.B);
    }
}
