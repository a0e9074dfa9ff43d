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

    /// <summary>A soft round light.</summary>
    public static Art Glow => Art.Of("ui/fx/glow.webp");

    /// <summary>A star of four long points, as light glints on gold.</summary>
    public static Art Glint => Art.Of("ui/fx/spark.webp");

    private static SKPaint Light(float middle, float radius, SKColor[] colours, float[]? places) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateRadialGradient(new SKPoint(middle, middle), radius, colours, places, SKShaderTileMode.Clamp),
    };
}
