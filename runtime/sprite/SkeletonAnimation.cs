using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>One animation of a skeleton, taken apart into a track for each thing that changes.</summary>
internal sealed class SkeletonAnimation
{
    private static readonly Dictionary<string, Func<double, double>> Eases = new(StringComparer.OrdinalIgnoreCase)
    {
        ["Linear"] = Ease.Linear,
        ["InQuad"] = Ease.InQuad,
        ["OutQuad"] = Ease.OutQuad,
        ["InOutQuad"] = Ease.InOutQuad,
        ["InCubic"] = Ease.InCubic,
        ["OutCubic"] = Ease.OutCubic,
        ["InOutCubic"] = Ease.InOutCubic,
        ["InOutSine"] = Ease.InOutSine,
        ["InBack"] = Ease.InBack,
        ["OutBack"] = Ease.OutBack,
        ["OutElastic"] = Ease.OutElastic,
        ["OutBounce"] = Ease.OutBounce,
        ["Hold"] = static t => t < 1 ? 0 : 1,
    };

    private readonly List<Track> tracks = [];
    private readonly List<(int Part, double At, string Picture)> swaps = [];
    private readonly EventFile[] events;

    public SkeletonAnimation(AnimationFile file, PartFile[] parts)
    {
        Length = file.Length > 0 ? file.Length : throw new FormatException("An animation has no length.");
        events = [.. file.Events.OrderBy(static e => e.At)];
        foreach (var (name, keys) in file.Keys)
        {
            int part = Array.FindIndex(parts, p => p.Name == name);
            if (part < 0)
            {
                throw new FormatException($"There is no part {name}.");
            }

            Add(part, keys, 0, static k => k.X, static (ref PartPose p, double v) => p.X += v);
            Add(part, keys, 0, static k => k.Y, static (ref PartPose p, double v) => p.Y += v);
            Add(part, keys, 0, static k => k.Rotation, static (ref PartPose p, double v) => p.Rotation += v);
            Add(part, keys, 1, static k => k.ScaleX ?? k.Scale, static (ref PartPose p, double v) => p.ScaleX *= v);
            Add(part, keys, 1, static k => k.ScaleY ?? k.Scale, static (ref PartPose p, double v) => p.ScaleY *= v);
            Add(part, keys, parts[part].Alpha, static k => k.Alpha, static (ref PartPose p, double v) => p.Alpha = v);
            AddColours(part, keys, parts[part].Colour == null ? Colors.White : Color.Parse(parts[part].Colour!));
            swaps.AddRange(keys.Where(static k => k.Picture != null).Select(k => (part, k.At, k.Picture!)));
        }
    }

    private delegate void Change(ref PartPose pose, double value);

    public double Length { get; }
    public IEnumerable<string> Pictures => swaps.Select(static s => s.Picture);

    public void Apply(Span<PartPose> poses, double time)
    {
        foreach (var track in tracks)
        {
            track.Set(ref poses[track.Part], track.At(time));
        }

        foreach (var (part, at, picture) in swaps)
        {
            if (at <= time)
            {
                poses[part].Picture = picture;
            }
        }
    }

    /// <summary>How long nothing will change from a moment on, so that nobody need look: 0 while something moves.</summary>
    public double RestAfter(double time)
    {
        double next = Length;
        foreach (var track in tracks)
        {
            for (int i = 1; i < track.Keys.Length && next > time; i++)
            {
                var (from, to) = (track.Keys[i - 1], track.Keys[i]);
                if (from.Value != to.Value && to.At > time)
                {
                    next = Math.Min(next, Math.Max(time, from.At));
                }
            }
        }

        foreach (var (_, at, _) in swaps)
        {
            next = at > time ? Math.Min(next, at) : next;
        }

        foreach (var happening in events)
        {
            next = happening.At > time ? Math.Min(next, happening.At) : next;
        }

        return next - time;
    }

    /// <summary>Tells what happens after one moment, up to and with another.</summary>
    public void TellHappenings(double after, double upTo, Action<string> tell)
    {
        foreach (var happening in events)
        {
            if (happening.At > after && happening.At <= upTo)
            {
                tell(happening.Name);
            }
        }
    }

    private void Add(int part, KeyFile[] keys, double neutral, Func<KeyFile, double?> read, Change set)
    {
        var own = keys.Where(k => read(k) != null).OrderBy(static k => k.At).Select(k => new Key(k.At, read(k)!.Value, EaseOf(k.Ease))).ToList();
        if (own.Count == 0)
        {
            return;
        }

        if (own[0].At > 0)
        {
            own.Insert(0, new Key(0, neutral, Ease.Linear));
        }

        tracks.Add(new Track(part, [.. own], set));
    }

    /// <summary>A colour is three tracks.</summary>
    private void AddColours(int part, KeyFile[] keys, Color own)
    {
        double? Read(KeyFile key, Func<Color, byte> channel) => key.Colour == null ? null : channel(Color.Parse(key.Colour));
        Add(part, keys, own.R, k => Read(k, static c => c.R), static (ref PartPose p, double v) => p.Colour = new Color(p.Colour.A, (byte)v, p.Colour.G, p.Colour.B));
        Add(part, keys, own.G, k => Read(k, static c => c.G), static (ref PartPose p, double v) => p.Colour = new Color(p.Colour.A, p.Colour.R, (byte)v, p.Colour.B));
        Add(part, keys, own.B, k => Read(k, static c => c.B), static (ref PartPose p, double v) => p.Colour = new Color(p.Colour.A, p.Colour.R, p.Colour.G, (byte)v));
    }

    private static Func<double, double> EaseOf(string? name) =>
        name == null ? Ease.InOutSine : Eases.TryGetValue(name, out var ease) ? ease : throw new FormatException($"There is no ease {name}.");

    private readonly record struct Key(double At, double Value, Func<double, double> Ease);

    private sealed record Track(int Part, Key[] Keys, Change Set)
    {
        public double At(double time)
        {
            int next = 0;
            while (next < Keys.Length && Keys[next].At <= time)
            {
                next++;
            }

            if (next == 0 || next == Keys.Length)
            {
                return Keys[next == 0 ? 0 : ^1].Value;
            }

            var (a, b) = (Keys[next - 1], Keys[next]);
            return Ways.Mix(a.Value, b.Value, b.Ease((time - a.At) / (b.At - a.At)));
        }
    }
}
