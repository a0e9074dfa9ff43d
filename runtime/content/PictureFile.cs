using Avalonia;
using Avalonia.Media.Imaging;
using Avalonia.Platform;
using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>Pictures that players bring along. Whatever they are, they must not stop the game.</summary>
public static class PictureFile
{
    /// <summary>More would not fit into the memory of a small machine.</summary>
    private const long MostPixels = 40_000_000;

    /// <summary>The first two rows of the matrix that sets a picture upright, by how the camera was held; w and h are those of the file.</summary>
    private static readonly Dictionary<SKEncodedOrigin, Func<float, float, float[]>> Upright = new()
    {
        [SKEncodedOrigin.TopRight] = static (w, _) => [-1, 0, w, 0, 1, 0],
        [SKEncodedOrigin.BottomRight] = static (w, h) => [-1, 0, w, 0, -1, h],
        [SKEncodedOrigin.BottomLeft] = static (_, h) => [1, 0, 0, 0, -1, h],
        [SKEncodedOrigin.LeftTop] = static (_, _) => [0, 1, 0, 1, 0, 0],
        [SKEncodedOrigin.RightTop] = static (_, h) => [0, -1, h, 1, 0, 0],
        [SKEncodedOrigin.RightBottom] = static (w, h) => [0, -1, h, -1, 0, w],
        [SKEncodedOrigin.LeftBottom] = static (w, _) => [0, 1, 0, -1, 0, w],
    };

    /// <summary>
    /// Reads a picture and turns it upright. Null when it is damaged, no picture at all, or far too large. Slow, so never call it in the loop.
    /// </summary>
    /// <param name="side">How long the shorter side has to be; larger pictures are made smaller.</param>
    public static Bitmap? Read(Stream file, int side)
    {
        using var codec = SKCodec.Create(file);
        if (codec == null || codec.Info.Width < 1 || codec.Info.Height < 1)
        {
            return null;
        }

        // Some kinds can be read smaller than they are.
        var size = codec.GetScaledDimensions(Math.Min(1, (float)side / Math.Min(codec.Info.Width, codec.Info.Height)));
        if ((long)size.Width * size.Height > MostPixels)
        {
            return null;
        }

        using var pixels = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Bgra8888, SKAlphaType.Premul));
        return codec.GetPixels(pixels.Info, pixels.GetPixels()) == SKCodecResult.Success ? Draw(pixels, codec.EncodedOrigin, side) : null;
    }

    private static Bitmap Draw(SKBitmap pixels, SKEncodedOrigin origin, int side)
    {
        float scale = Math.Min(1, (float)side / Math.Min(pixels.Width, pixels.Height));
        var (width, height) = ((int)MathF.Ceiling(pixels.Width * scale), (int)MathF.Ceiling(pixels.Height * scale));
        bool isTurned = origin >= SKEncodedOrigin.LeftTop;
        var info = new SKImageInfo(isTurned ? height : width, isTurned ? width : height, SKColorType.Bgra8888, SKAlphaType.Premul);
        using var surface = SKSurface.Create(info);
        if (Upright.TryGetValue(origin, out var rows))
        {
            float[] m = rows(width, height);
            surface.Canvas.SetMatrix(new SKMatrix(m[0], m[1], m[2], m[3], m[4], m[5], 0, 0, 1));
        }

        using var image = SKImage.FromBitmap(pixels);
        surface.Canvas.DrawImage(image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        using var drawn = surface.PeekPixels();
        return new Bitmap(PixelFormat.Bgra8888, AlphaFormat.Premul, drawn.GetPixels(), new PixelSize(info.Width, info.Height), new Vector(96, 96), drawn.RowBytes);
    }
}
