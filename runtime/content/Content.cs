using System.Collections.Concurrent;
using System.Globalization;
using Avalonia;
using Avalonia.Markup.Xaml;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Velmora.Runtime;

/// <summary>
/// Plain files by address, the path below the content folder: "card/QH.webp". An address is only ever looked up in the index
/// of what is there, never joined to a path, so it may come from anywhere.
/// </summary>
public static class Content
{
    private static readonly ConcurrentDictionary<string, WeakReference<Bitmap>> Pictures = new();
    private static readonly ConcurrentDictionary<string, bool> Missing = new();
    private static readonly Lock IndexLock = new();
    private static Dictionary<string, string>? shipped;
    private static Dictionary<string, string>? index;
    private static Dictionary<string, string>? signs;

    /// <summary>The folder that the program ships with.</summary>
    public static string Root { get; } = Path.Combine(AppContext.BaseDirectory, "content");

    private static Dictionary<string, string> Index
    {
        get
        {
            lock (IndexLock)
            {
                return index ??= shipped ??= Scan();
            }
        }
    }

    /// <summary>Reads a picture while frames go on. Tests have it there by the next frame: fake time would run away from another thread.</summary>
    internal static Func<Func<Bitmap?>, Task<Bitmap?>> Beside { get; set; } = Task.Run;

    /// <summary>The content at an address has changed. Whatever was made of the old content, or of its absence, is out of date.</summary>
    internal static event Action<string>? Replaced;

    public static bool Exists(string address) => Index.ContainsKey(address);

    public static IReadOnlyCollection<string> Addresses => Index.Keys;

    /// <summary>
    /// Puts downloaded files (address and path) in the place of shipped ones, or beside them. Those of an earlier call that are not among
    /// them are no longer used.
    /// </summary>
    public static void Use(IEnumerable<KeyValuePair<string, string>> files)
    {
        Dictionary<string, string> before, next;
        lock (IndexLock)
        {
            shipped ??= Scan();
            (before, next) = (index ?? shipped, new(shipped));
            foreach (var (address, file) in files)
            {
                next[address] = file;
            }

            index = next;
        }

        foreach (string address in before.Keys.Union(next.Keys).Where(a => before.GetValueOrDefault(a) != next.GetValueOrDefault(a)))
        {
            Pictures.TryRemove(address, out _);
            Replaced?.Invoke(address);
        }
    }

    /// <summary>Back to what was shipped.</summary>
    public static void Reset()
    {
        lock (IndexLock)
        {
            index = null;
        }

        Pictures.Clear();
    }

    public static Stream? Open(string address)
    {
        // The player may have put a newer game in the place of this one while it runs.
        if (Index.TryGetValue(address, out string? file) && File.Exists(file))
        {
            return File.OpenRead(file);
        }

        if (Missing.TryAdd(address, true))
        {
            Log.Warn($"Content is missing: {address}");
        }

        return null;
    }

    public static string? Text(string address)
    {
        using var stream = Open(address);
        return stream == null ? null : new StreamReader(stream).ReadToEnd();
    }

    /// <summary>The picture, loaded once for all who have it at the same time; a labelled placeholder where it is missing.</summary>
    public static Bitmap Picture(string address) => Known(address) ?? Keep(address, Load(address) ?? Placeholder(address));

    /// <summary>The same without making the frame wait; none where it is missing.</summary>
    public static async Task<Bitmap?> PictureAsync(string address)
    {
        if (Known(address) is { } known)
        {
            return known;
        }

        var loaded = await Beside(() => Load(address));
        return loaded == null ? null : Known(address) ?? Keep(address, loaded);
    }

    /// <summary>A small sign in one colour, drawn in a square of 24 units.</summary>
    public static Geometry Sign(string name)
    {
        signs ??= (Text("sign/signs.tsv") ?? "").Split('\n').Select(static l => l.Split('\t')).Where(static l => l.Length == 2).ToDictionary(static l => l[0], static l => l[1]);
        if (signs.TryGetValue(name, out string? path))
        {
            return Geometry.Parse(path);
        }

        if (Missing.TryAdd("sign " + name, true))
        {
            Log.Warn($"Sign is missing: {name}");
        }

        return Geometry.Parse("M4 4H20V20H4ZM6 6V18H18V6Z");
    }

    private static Bitmap? Known(string address) => Pictures.TryGetValue(address, out var kept) && kept.TryGetTarget(out var picture) ? picture : null;

    private static Bitmap Keep(string address, Bitmap picture)
    {
        Pictures[address] = new(picture);
        return picture;
    }

    private static Bitmap? Load(string address)
    {
        using var stream = Open(address);
        if (stream == null)
        {
            return null;
        }

        try
        {
            return new Bitmap(stream);
        }
        catch (Exception e) when (e is ArgumentException or InvalidOperationException or IOException)
        {
            Log.Warn($"Not a picture: {address}");
            return null;
        }
    }

    private static Bitmap Placeholder(string address)
    {
        var picture = new RenderTargetBitmap(new PixelSize(128, 128));
        using var context = picture.CreateDrawingContext();
        var area = new Rect(2, 2, 124, 124);
        context.DrawRectangle(new SolidColorBrush(Color.FromArgb(0x60, 0, 0, 0)), new Pen(Brushes.White, 2) { DashStyle = DashStyle.Dash }, area, 12, 12);
        var label = new FormattedText(Path.GetFileNameWithoutExtension(address), CultureInfo.InvariantCulture, FlowDirection.LeftToRight, Typeface.Default, 14, Brushes.White)
        {
            MaxTextWidth = 116,
            MaxTextHeight = 116,
            TextAlignment = TextAlignment.Center,
        };
        context.DrawText(label, new Point(6, 64 - (label.Height / 2)));
        return picture;
    }

    private static Dictionary<string, string> Scan() => Directory.Exists(Root)
        ? Directory.EnumerateFiles(Root, "*", SearchOption.AllDirectories).ToDictionary(static f => Path.GetRelativePath(Root, f).Replace('\\', '/'))
        : [];
}

/// <summary>{k:Picture object/gift.webp} in axaml.</summary>
public sealed class PictureExtension(string address) : MarkupExtension
{
    public override object ProvideValue(IServiceProvider serviceProvider) => Content.Picture(address);
}

/// <summary>{k:Sign mail} in axaml: the geometry of a small sign.</summary>
public sealed class SignExtension(string name) : MarkupExtension
{
    public override object ProvideValue(IServiceProvider serviceProvider) => Content.Sign(name);
}
