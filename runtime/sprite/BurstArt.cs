using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>The small pictures of bursts, drawn once, in white: their tint gives the colour.</summary>
internal static class BurstArt
{
    public static Art Paper { get; } = Art.Draw(20, 32, static canvas =>
    {
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawRoundRect(1, 1, 18, 30, 4, 4, paint);
        paint.Shader = SKShader.CreateLinearGradient(new SKPoint(0, 0), new SKPoint(20, 32), [new SKColor(0, 0, 0, 0), new SKColor(0, 0, 0, 60)], SKShaderTileMode.Clamp);
        canvas.DrawRoundRect(1, 1, 18, 30, 4, 4, paint);
    });

    /// <summary>A soft round light.</summary>
    public static Art Glow { get; } = Art.Draw(128, 128, static canvas =>
    {
        using var paint = Light(64, 64, [SKColors.White, new SKColor(255, 255, 255, 120), new SKColor(255, 255, 255, 30), SKColors.Transparent.WithRed(255)], [0, 0.25f, 0.6f, 1]);
        canvas.DrawRect(0, 0, 128, 128, paint);
    });

    /// <summary>A bright point with a small halo.</summary>
    public static Art Spark { get; } = Art.Draw(32, 32, static canvas =>
    {
        using var paint = Light(16, 16, [SKColors.White, SKColors.White, new SKColor(255, 255, 255, 90), new SKColor(255, 255, 255, 0)], [0, 0.22f, 0.4f, 1]);
        canvas.DrawRect(0, 0, 32, 32, paint);
    });

    /// <summary>A star of four long points, as light glints on gold.</summary>
    public static Art Glint { get; } = Art.Draw(64, 64, static canvas =>
    {
        using var halo = Light(32, 22, [new SKColor(255, 255, 255, 170), new SKColor(255, 255, 255, 0)], null);
        canvas.DrawCircle(32, 32, 22, halo);
        using var path = new SKPath();
        path.MoveTo(32, 0);
        path.QuadTo(34, 30, 64, 32);
        path.QuadTo(34, 34, 32, 64);
        path.QuadTo(30, 34, 0, 32);
        path.QuadTo(30, 30, 32, 0);
        using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
        canvas.DrawPath(path, paint);
    });

    private static SKPaint Light(float middle, float radius, SKColor[] colours, float[]? places) => new()
    {
        IsAntialias = true,
        Shader = SKShader.CreateRadialGradient(new SKPoint(middle, middle), radius, colours, places, SKShaderTileMode.Clamp),
    };
}
