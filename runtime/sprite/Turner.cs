using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>
/// Draws turned and scaled pictures without a graphics card, several times as fast as the canvas does: it resamples into a strip of memory,
/// in fixed point, and has the canvas copy that, so that clips and layers hold. Only what the clip lets through is computed.
/// </summary>
internal sealed unsafe class Turner
{
    private const int One = 1 << 16;

    /// <summary>How much the left and the right pixel count, by the fraction between them in 256ths.</summary>
    private static readonly Vector128<ushort>[] Sides =
        [.. Enumerable.Range(0, 256).Select(static i => Vector128.Create(Vector64.Create((ushort)(256 - i)), Vector64.Create((ushort)i)))];

    private readonly SKPaint paint = new();
    private uint[] buffer = [];
    private int width;
    private int height;
    private SKImage? sheet;

    /// <param name="stamp">Placed from pixels of the picture to pixels of the screen.</param>
    public void Draw(SKCanvas canvas, in Stamp stamp, Stills stills)
    {
        var (art, place) = (stamp.Art, stamp.Place);
        double scale = Math.Sqrt(Math.Max((place.M11 * place.M11) + (place.M12 * place.M12), (place.M21 * place.M21) + (place.M22 * place.M22)));
        var level = art.At(scale);
        place = Matrix3x2.CreateScale((float)art.Width / level.Width, (float)art.Height / level.Height) * place;
        var clip = canvas.DeviceClipBounds;
        var whole = Around(place, level.Width, level.Height);
        var area = SKRectI.Intersect(whole, clip);
        bool isStill = stills.Find(stamp, whole.Size, out var still);
        if (still != null || area.Width <= 0 || area.Height <= 0 || !Matrix3x2.Invert(place, out var back))
        {
            stills.Keep(stamp, still);
            if (still != null)
            {
                Copy(canvas, still, new SKRect(0, 0, whole.Width, whole.Height), whole, stamp.IsLight);
            }

            return;
        }

        if (isStill)
        {
            area = whole;
        }

        if (area.Width > width || area.Height > height)
        {
            Enlarge(area.Size);
        }

        Resample(level, area, back, Factors(stamp));
        stills.Keep(stamp, isStill ? Image(area.Width, area.Height) : null);
        Copy(canvas, sheet!, new SKRect(0, 0, area.Width, area.Height), area, stamp.IsLight);
    }

    /// <summary>An image of its own, without what lies beside it in the buffer.</summary>
    private SKImage Image(int wide, int high)
    {
        using var data = SKData.Create(wide * high * 4);
        var pixels = new Span<uint>((void*)data.Data, wide * high);
        for (int y = 0; y < high; y++)
        {
            buffer.AsSpan(y * width, wide).CopyTo(pixels[(y * wide)..]);
        }

        return SKImage.FromPixels(Art.Info(wide, high), data, wide * 4);
    }

    private void Copy(SKCanvas canvas, SKImage image, SKRect from, SKRect to, bool isLight)
    {
        paint.BlendMode = isLight ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        canvas.Save();
        canvas.ResetMatrix();
        canvas.DrawImage(image, from, to, paint);
        canvas.Restore();
    }

    /// <summary>One image over the buffer serves for all: a canvas in memory reads it at once.</summary>
    private void Enlarge(SKSizeI size)
    {
        (width, height) = (Math.Max(width, (size.Width + 127) & ~127), Math.Max(height, (size.Height + 127) & ~127));
        buffer = GC.AllocateUninitializedArray<uint>(width * height, pinned: true);
        sheet?.Dispose();
        sheet = SKImage.FromPixels(Art.Info(width, height), Marshal.UnsafeAddrOfPinnedArrayElement(buffer, 0), width * 4);
    }

    /// <summary>What each channel is multiplied by, in 256ths: the tint and the opacity, as the colours are premultiplied.</summary>
    private static Vector128<ushort> Factors(Stamp stamp)
    {
        ushort Part(int shift) => (ushort)Math.Round((stamp.Tint >> shift & 0xFF) * stamp.Opacity * 256 / 255);
        var (r, g, b, a) = (Part(16), Part(8), Part(0), (ushort)Math.Round(stamp.Opacity * 256));
        return SKImageInfo.PlatformColorType == SKColorType.Bgra8888 ? Vector128.Create(b, g, r, a, 0, 0, 0, 0) : Vector128.Create(r, g, b, a, 0, 0, 0, 0);
    }

    private static SKRectI Around(Matrix3x2 place, int width, int height)
    {
        var middle = Vector2.Transform(new Vector2(width / 2f, height / 2f), place);
        float w = ((Math.Abs(place.M11) * width) + (Math.Abs(place.M21) * height)) / 2;
        float h = ((Math.Abs(place.M12) * width) + (Math.Abs(place.M22) * height)) / 2;
        return new SKRectI((int)Math.Floor(middle.X - w - 1), (int)Math.Floor(middle.Y - h - 1), (int)Math.Ceiling(middle.X + w + 1), (int)Math.Ceiling(middle.Y + h + 1));
    }

    private void Resample(Art.Level source, SKRectI area, Matrix3x2 back, Vector128<ushort> factors)
    {
        int stepU = (int)Math.Round(back.M11 * One), stepV = (int)Math.Round(back.M12 * One);
        for (int y = 0; y < area.Height; y++)
        {
            // The middle of the row's first pixel, measured from the middle of the picture's.
            var start = Vector2.Transform(new Vector2(area.Left + 0.5f, area.Top + y + 0.5f), back);
            long u = (long)((start.X - 0.5) * One), v = (long)((start.Y - 0.5) * One);
            var row = buffer.AsSpan(y * width, area.Width);

            // Where the row touches the picture at all, and where four whole pixels are there to mix.
            var (from, to) = Inside(u, stepU, -One, (long)source.Width * One, 0, row.Length);
            (from, to) = Inside(v, stepV, -One, (long)source.Height * One, from, to);
            var (innerFrom, innerTo) = Inside(u, stepU, 0, (long)(source.Width - 1) * One, from, to);
            (innerFrom, innerTo) = Inside(v, stepV, 0, (long)(source.Height - 1) * One, innerFrom, innerTo);
            row[..from].Clear();
            row[to..].Clear();
            Edge(source, row, from, innerFrom, u, v, stepU, stepV, factors);
            Inner(source, row, innerFrom, innerTo, u, v, stepU, stepV, factors);
            Edge(source, row, innerTo, to, u, v, stepU, stepV, factors);
        }
    }

    /// <summary>The part of [from, to) where low &lt;= at + i * step &lt; high.</summary>
    private static (int From, int To) Inside(long at, int step, long low, long high, int from, int to)
    {
        if (step == 0)
        {
            return at >= low && at < high ? (from, to) : (from, from);
        }

        // The first i that reaches a bound, whichever way it goes.
        static long Reach(long way, long step) => way <= 0 ? 0 : (way + step - 1) / step;
        long enter = step > 0 ? Reach(low - at, step) : Reach(at - high + 1, -step);
        long leave = step > 0 ? Reach(high - at, step) : Reach(at - low + 1, -step);
        int first = (int)Math.Clamp(enter, from, to);
        return (first, (int)Math.Clamp(leave, first, to));
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private static void Inner(Art.Level source, Span<uint> row, int from, int to, long u, long v, int stepU, int stepV, Vector128<ushort> factors)
    {
        var pixels = (uint*)source.Pixels;
        int stride = source.Stride;
        int atU = (int)(u + ((long)from * stepU)), atV = (int)(v + ((long)from * stepV));
        for (int i = from; i < to; i++, atU += stepU, atV += stepV)
        {
            uint* at = pixels + ((atV >> 16) * stride) + (atU >> 16);
            row[i] = Mix(*(ulong*)at, *(ulong*)(at + stride), atU, atV, factors);
        }
    }

    /// <summary>At the border, where what lies outside is clear: that makes the edge smooth.</summary>
    private static void Edge(Art.Level source, Span<uint> row, int from, int to, long u, long v, int stepU, int stepV, Vector128<ushort> factors)
    {
        var pixels = (uint*)source.Pixels;
        int stride = source.Stride, width = source.Width, height = source.Height;
        ulong Pixel(int x, int y) => (uint)x < (uint)width && (uint)y < (uint)height ? pixels[(y * stride) + x] : 0;
        for (int i = from; i < to; i++)
        {
            int atU = (int)(u + ((long)i * stepU)), atV = (int)(v + ((long)i * stepV));
            int x = atU >> 16, y = atV >> 16;
            row[i] = Mix(Pixel(x, y) | Pixel(x + 1, y) << 32, Pixel(x, y + 1) | Pixel(x + 1, y + 1) << 32, atU, atV, factors);
        }
    }

    /// <summary>Two pixels above and two below, mixed by the fractions of the place.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static uint Mix(ulong above, ulong below, int u, int v, Vector128<ushort> factors)
    {
        int fx = u >> 8 & 0xFF;
        ushort fy = (ushort)(v >> 8 & 0xFF);
        var top = Vector128.WidenLower(Vector128.CreateScalarUnsafe(above).AsByte());
        var bottom = Vector128.WidenLower(Vector128.CreateScalarUnsafe(below).AsByte());
        var half = Vector128.Create((ushort)128);
        var pair = ((top * (ushort)(256 - fy)) + (bottom * fy) + half) >>> 8;
        var sides = pair * Unsafe.Add(ref MemoryMarshal.GetArrayDataReference(Sides), fx);
        var mixed = (sides + Vector128.Shuffle(sides.AsUInt64(), Vector128.Create(1UL, 1UL)).AsUInt16() + half) >>> 8;
        mixed = ((mixed * factors) + half) >>> 8;
        return Vector128.Narrow(mixed, mixed).AsUInt32().ToScalar();
    }
}
