using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>The small pictures of bursts, in white: their tint gives the colour.</summary>
internal static class BurstArt
{
    public static Art Paper { get; } = Art.Draw(20, 32, static canvas =>
    {
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawRoundRect(1, 1, 18, 30, 4, 4, paint);
        paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(20, 32), [new SKColor(0, 0, 0, 0), new SKColor(0, 0, 0, 60)], SKShaderTileMode.Clamp);
        canvas.DrawRoundRect(1, 1, 18, 30, 4, 4, paint);
    });

    /// <summary>A bright point with a small halo.</summary>
    public static Art Spark { get; } = Art.Draw(32, 32, static canvas =>
    {
        using var paint = Light(16, 16, [SKColors.White, SKColors.White, new SKColor(255, 255, 255, 90), new SKColor(255, 255, 255, 0)], [0, 0.22f, 0.4f, 1]);
        canvas.DrawRect(0, 0, 32, 32, paint);
    });

    /// <summary>Wet, with a gleam.</summary>
    public static Art Drop { get; } = Art.Draw(32, 32, static canvas =>
    {
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawOval(new SKRect(3, 1, 29, 31), paint);
        Shade(canvas, paint, new SKRect(3, 1, 29, 31), 70);
    });

    /// <summary>What something soft leaves where it hits: a blot.</summary>
    public static Art Stain { get; } = Art.Draw(160, 160, static canvas =>
    {
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        using var whole = new SKPath();
        const int turns = 20;
        var chance = new Random(11);
        var edge = Enumerable.Range(0, turns).Select(i =>
        {
            double angle = (i + (chance.NextDouble() * 0.35)) * Math.Tau / turns;
            double reach = i % 2 == 0 ? 54 + (chance.NextDouble() * 22) : 40 + (chance.NextDouble() * 6);
            return new SKPoint(80 + (float)(Math.Cos(angle) * reach), 80 + (float)(Math.Sin(angle) * reach));
        }).ToArray();

        // A smooth line through all points.
        whole.MoveTo(edge[0]);
        for (int i = 0; i < turns; i++)
        {
            var (before, from, to, after) = (edge[(i + turns - 1) % turns], edge[i], edge[(i + 1) % turns], edge[(i + 2) % turns]);
            whole.CubicTo(from.X + ((to.X - before.X) / 4), from.Y + ((to.Y - before.Y) / 4), to.X - ((after.X - from.X) / 4), to.Y - ((after.Y - from.Y) / 4), to.X, to.Y);
        }

        whole.Close();
        canvas.DrawPath(whole, paint);
        canvas.ClipPath(whole, antialias: true);
        Shade(canvas, paint, new SKRect(20, 10, 140, 150), 80);
        paint.Shader = null;
        paint.Color = SKColors.White.WithAlpha(110);
        canvas.DrawOval(new SKRect(56, 52, 84, 66), paint);
    });

    /// <summary>A puff of smoke.</summary>
    public static Art Cloud { get; } = Art.Draw(96, 96, static canvas =>
    {
        foreach (var (x, y, radius) in ((float X, float Y, float Radius)[])[(36, 52, 32), (60, 56, 30), (50, 36, 28)])
        {
            using var paint = new SKPaint
            {
                IsAntialias = true,
                Shader = SKShader.CreateRadialGradient(new SKPoint(x, y), radius, [new SKColor(255, 255, 255, 210), new SKColor(255, 255, 255, 120), new SKColor(255, 255, 255, 0)], [0, 0.55f, 1], SKShaderTileMode.Clamp),
            };
            canvas.DrawCircle(x, y, radius, paint);
        }
    });

    /// <summary>A soft round light.</summary>
    public static Art Glow => Art.Of("ui/fx/glow.webp");

    /// <summary>A star of four long points, as light glints on gold.</summary>
    public static Art Glint => Art.Of("ui/fx/spark.webp");

    /// <summary>Darker towards its lower right edge.</summary>
    private static void Shade(SKCanvas canvas, SKPaint paint, SKRect place, byte depth)
    {
        paint.Shader = SKShader.CreateLinearGradient(new SKPoint(place.Left, place.Top), new SKPoint(place.Right, place.Bottom), [new SKColor(0, 0, 0, 0), new SKColor(0, 0, 0, depth)], [0.4f, 1], SKShaderTileMode.Clamp);
        paint.BlendMode = SKBlendMode.SrcATop;
        canvas.DrawRect(place, paint);
        paint.BlendMode = SKBlendMode.SrcOver;
    }

    private static SKPaint Light(float middle, float radius, SKColor[] colours, float[]? places) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateRadialGradient(new SKPoint(middle, middle), radius, colours, places, SKShaderTileMode.Clamp),
    };
}
