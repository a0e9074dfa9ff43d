using System.Collections.Concurrent;
using Avalonia;
using Avalonia.Media.Imaging;
using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>A picture as the moving layers draw it: decoded once, with smaller copies made when they are needed.</summary>
public sealed class Art
{
    /// <summary>Wanted since the game last rested. What has flown by may do so again at any moment, and isn't decoded anew each time.</summary>
    private static readonly ConcurrentDictionary<string, Art> Known = new();

    /// <summary>Wanted before that, for as long as somebody has it.</summary>
    private static readonly ConcurrentDictionary<string, WeakReference<Art>> Older = new();
    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear);
    private readonly List<Level> levels;

    static Art() => Content.Replaced += static address =>
    {
        Known.TryRemove(address, out _);
        Older.TryRemove(address, out _);
    };

    private Art(SKImage image)
    {
        levels = [new Level(image)];
        (Width, Height) = (image.Width, image.Height);
    }

    /// <summary>In pixels of the file.</summary>
    public int Width { get; }
    public int Height { get; }

    /// <summary>By address; the labelled placeholder where it is missing.</summary>
    public static Art Of(string address) => Known.GetOrAdd(address, static a =>
        Older.TryGetValue(a, out var older) && older.TryGetTarget(out var art) ? art : new Art(Decode(a) ?? Copy(Content.Picture(a))));

    /// <summary>A picture that was loaded or drawn elsewhere. Keep what you get: each call copies.</summary>
    public static Art Of(Bitmap picture) => new(Copy(picture));

    /// <summary>Decodes ahead, off the frame: a deck before it is dealt. Who keeps the answer keeps the pictures.</summary>
    public static Task<Art[]> Load(IEnumerable<string> addresses)
    {
        string[] wanted = [.. addresses.Where(Content.Exists)];
        return Task.Run(() => Array.ConvertAll(wanted, Of));
    }

    /// <summary>The game rests: from now on only what somebody shows or keeps stays in memory.</summary>
    internal static void LetGo()
    {
        foreach (string address in Known.Keys)
        {
            if (Known.TryRemove(address, out var art))
            {
                Older[address] = new(art);
            }
        }
    }

    /// <summary>Draws a picture in code, once, for effects.</summary>
    internal static Art Draw(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(Info(width, height));
        draw(surface.Canvas);
        return new Art(surface.Snapshot().ToRasterImage(true));
    }

    /// <summary>The copy to draw at a scale: smooth at any size, and no more pixels are read than needed. Called while drawing.</summary>
    internal Level At(double scale)
    {
        int level = 0;
        for (; scale <= 0.5 && Math.Min(levels[level].Width, levels[level].Height) > 8; scale *= 2)
        {
            if (++level == levels.Count)
            {
                levels.Add(new Level(Half(levels[^1].Image)));
            }
        }

        return levels[level];
    }

    internal static SKImageInfo Info(int width, int height) => new(width, height, SKImageInfo.PlatformColorType, SKAlphaType.Premul);

    private static SKImage Half(SKImage image)
    {
        using var surface = SKSurface.Create(Info((image.Width + 1) / 2, (image.Height + 1) / 2));
        surface.Canvas.DrawImage(image, new SKRect(0, 0, image.Width / 2f, image.Height / 2f), Smooth);
        return surface.Snapshot().ToRasterImage(true);
    }

    private static SKImage? Decode(string address)
    {
        using var stream = Content.Open(address);
        using var codec = stream == null ? null : SKCodec.Create(stream);
        if (codec == null)
        {
            return null;
        }

        using var pixels = new SKBitmap(Info(codec.Info.Width, codec.Info.Height));
        return codec.GetPixels(pixels.Info, pixels.GetPixels()) is SKCodecResult.Success or SKCodecResult.IncompleteInput ? Share(pixels) : null;
    }

    private static SKImage Copy(Bitmap picture)
    {
        using var pixels = new SKBitmap(Info(picture.PixelSize.Width, picture.PixelSize.Height));
        picture.CopyPixels(new PixelRect(picture.PixelSize), pixels.GetPixels(), pixels.ByteCount, pixels.RowBytes);
        return Share(pixels);
    }

    private static SKImage Share(SKBitmap pixels)
    {
        using var view = pixels.PeekPixels();
        return SKImage.FromPixelCopy(view);
    }

    /// <summary>The picture in one size, with its pixels at hand.</summary>
    internal sealed class Level
    {
        private readonly SKPixmap view;

        public Level(SKImage image)
        {
            (Image, view) = (image, image.PeekPixels());
            (Pixels, Width, Height, Stride) = (view.GetPixels(), view.Width, view.Height, view.RowBytes / 4);
        }

        public SKImage Image { get; }
        public nint Pixels { get; }
        public int Width { get; }
        public int Height { get; }

        /// <summary>Pixels from one row to the next.</summary>
        public int Stride { get; }
    }
}
