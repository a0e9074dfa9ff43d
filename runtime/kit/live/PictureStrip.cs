using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Velmora.Runtime;

/// <summary>A moving picture: its frames in one row of one picture. A still picture is a strip of one frame.</summary>
public sealed class PictureStrip
{
    private static readonly Dictionary<string, WeakReference<PictureStrip>> Known = [];
    private static Dictionary<string, string[]>? table;
    private readonly string address;
    private Bitmap? bitmap;

    private PictureStrip(string address, int frames, double frameTime, int loops) =>
        (this.address, Frames, FrameTime, Loops) = (address, frames, frameTime, loops);

    public int Frames { get; }

    /// <summary>Seconds.</summary>
    public double FrameTime { get; }

    /// <summary>How often it plays before it rests on its first frame.</summary>
    public int Loops { get; }

    /// <summary>By the address of the still picture: "emoji/face/laugh.webp" finds the strip beside it.</summary>
    public static PictureStrip Find(string address)
    {
        if (!Known.TryGetValue(address, out var known) || !known.TryGetTarget(out var strip))
        {
            strip = Load(address);
            Known[address] = new(strip);
        }

        return strip;
    }

    /// <summary>The frame that shows so many seconds after the start.</summary>
    public int FrameAt(double seconds, int loops)
    {
        int frame = Math.Max(0, (int)(seconds / FrameTime));
        return loops >= 0 && frame >= Frames * loops ? 0 : frame % Frames;
    }

    public void Draw(DrawingContext context, int frame, Rect place)
    {
        bitmap ??= Content.Picture(address);
        var size = bitmap.Size;
        context.DrawImage(bitmap, new Rect(size.Width / Frames * frame, 0, size.Width / Frames, size.Height), place);
    }

    private static PictureStrip Load(string address)
    {
        table ??= (Content.Text("emoji/strips.tsv") ?? "").Split('\n').Select(static l => l.Trim().Split('\t')).Where(static l => l.Length == 4).ToDictionary(static l => l[0]);
        return table.TryGetValue(Path.ChangeExtension(address, ".strip.webp"), out string[]? row)
            ? new PictureStrip(row[0], Number(row[1]), Number(row[2]) / 1000.0, Number(row[3]))
            : new PictureStrip(address, 1, 1, 0);
    }

    private static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);
}

/// <summary>Shows a strip, such as a moving emoji, and costs nothing once it rests.</summary>
public sealed class StripView : Control
{
    private readonly StripClock clock;
    private PictureStrip? strip;

    public StripView() => clock = new StripClock(this);

    /// <summary>The address of the still picture.</summary>
    public string? Address
    {
        get;
        set
        {
            field = value;
            strip = string.IsNullOrEmpty(value) ? null : PictureStrip.Find(value);
            Play();
        }
    }

    /// <summary>-1 without end; unset as often as the strip itself says.</summary>
    public int? Loops { get; set; }

    /// <summary>From the start.</summary>
    public void Play()
    {
        clock.Play(strip is { Frames: > 1 } ? [strip] : [], Loops);
        InvalidateVisual();
    }

    public override void Render(DrawingContext context)
    {
        double side = Math.Min(Bounds.Width, Bounds.Height);
        strip?.Draw(context, clock.FrameOf(strip), new Rect((Bounds.Width - side) / 2, (Bounds.Height - side) / 2, side, side));
    }
}

/// <summary>Redraws a control as often as its strips need it, while it can be seen and one of them still plays.</summary>
internal sealed class StripClock
{
    private readonly Control control;
    private IReadOnlyList<PictureStrip> strips = [];
    private Life? life;
    private Routine? routine;
    private double start;
    private int? loops;

    public StripClock(Control control) => this.control = control;

    public void Play(IReadOnlyList<PictureStrip> moving, int? times = null)
    {
        (strips, loops) = (moving, times);
        routine?.Dispose();
        if (strips.Count == 0)
        {
            return;
        }

        if (life == null)
        {
            life = new Life(control, OnLife);
        }
        else
        {
            OnLife(life.IsOn);
        }
    }

    public int FrameOf(PictureStrip strip) => routine is { Ended: false } ? strip.FrameAt(Loop.Current.RealTime - start, loops ?? strip.Loops) : 0;

    private void OnLife(bool on)
    {
        routine?.Dispose();
        if (on && strips.Count > 0)
        {
            start = Loop.Current.RealTime;
            routine = Loop.Current.Start(Redraw());
        }
    }

    private IEnumerable<Wait> Redraw()
    {
        double beat = strips.Min(static s => s.FrameTime);
        double end = strips.Max(s => (loops ?? s.Loops) < 0 ? double.PositiveInfinity : s.Frames * s.FrameTime * (loops ?? s.Loops));
        while (Loop.Current.RealTime - start < end)
        {
            yield return Wait.Real(beat);
            control.InvalidateVisual();
        }
    }
}
