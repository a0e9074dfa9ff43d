using System.Numerics;
using System.Text.Json;
using Avalonia;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>Where a part of a skeleton stands at a moment.</summary>
internal record struct PartPose(double X, double Y, double Rotation, double ScaleX, double ScaleY, double Alpha, Color Colour, string? Picture);

/// <summary>A loaded skeleton, shared by all its views.</summary>
internal sealed class Skeleton
{
    private static readonly Dictionary<string, Skeleton?> Known = [];
    private readonly PartFile[] parts;
    private readonly int[] parents;
    private readonly int[] order;
    private readonly Color[] colours;
    private readonly Dictionary<string, SkeletonAnimation> animations;

    static Skeleton() => Content.Replaced += static address => Known.Remove(address);

    private Skeleton(SkeletonFile file)
    {
        parts = ParentsFirst(file.Parts);
        string[] names = [.. parts.Select(static p => p.Name)];
        parents = [.. parts.Select(p => p.Parent == null ? -1 : Array.IndexOf(names, p.Parent))];
        order = [.. Enumerable.Range(0, parts.Length).Where(i => parts[i].Picture != null).OrderBy(i => parts[i].Z).ThenBy(i => Array.IndexOf(file.Parts, parts[i]))];
        colours = [.. parts.Select(static p => p.Colour == null ? Colors.White : Color.Parse(p.Colour))];
        animations = file.Animations.ToDictionary(static a => a.Key, a => new SkeletonAnimation(a.Value, parts), StringComparer.OrdinalIgnoreCase);
        Skins = new(file.Skins, StringComparer.OrdinalIgnoreCase);
        Size = new Size(file.Size[0], file.Size[1]);
    }

    public Size Size { get; }
    public int PartCount => parts.Length;
    public Dictionary<string, Dictionary<string, string>> Skins { get; }
    public IReadOnlyCollection<string> Animations => animations.Keys;

    /// <summary>Every picture that it may show.</summary>
    public IEnumerable<string> Pictures => parts.Select(static p => p.Picture).Concat(Skins.Values.SelectMany(static s => s.Values))
        .Concat(animations.Values.SelectMany(static a => a.Pictures)).OfType<string>().Distinct();

    /// <summary>By name; none where the file is missing or damaged, which the log tells once.</summary>
    public static Skeleton? Find(string name)
    {
        string address = $"skel/{name}.json";
        if (!Known.TryGetValue(address, out var skeleton))
        {
            Known[address] = skeleton = Content.Text(address) is { } text ? Read(text, address) : null;
        }

        return skeleton;
    }

    public static Skeleton? Read(string text, string address)
    {
        try
        {
            return new Skeleton(JsonSerializer.Deserialize(text, SkeletonJson.Default.SkeletonFile) ?? throw new FormatException("It is empty."));
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidOperationException or ArgumentException or IndexOutOfRangeException)
        {
            Log.Warn($"Not a skeleton: {address}: {e.Message}");
            return null;
        }
    }

    public SkeletonAnimation? Animation(string? name) => name != null && animations.TryGetValue(name, out var animation) ? animation : null;

    /// <summary>The set-up pose in a skin, moved by an animation if there is one.</summary>
    public void Pose(Span<PartPose> poses, string? skin, SkeletonAnimation? animation, double time)
    {
        var clothes = skin == null ? null : Skins.GetValueOrDefault(skin);
        for (int i = 0; i < parts.Length; i++)
        {
            var part = parts[i];
            string? picture = clothes?.GetValueOrDefault(part.Name) ?? part.Picture;
            poses[i] = new PartPose(part.X, part.Y, part.Rotation, part.Scale, part.Scale, part.Alpha, colours[i], picture);
        }

        animation?.Apply(poses, time);
    }

    /// <summary>The pictures of a pose, placed on a layer.</summary>
    public void Draw(ReadOnlySpan<PartPose> poses, Matrix3x2 view, List<Stamp> stamps)
    {
        Span<Matrix3x2> places = stackalloc Matrix3x2[parts.Length];
        Span<float> alphas = stackalloc float[parts.Length];
        for (int i = 0; i < parts.Length; i++)
        {
            ref readonly var pose = ref poses[i];
            var own = Matrix3x2.CreateScale((float)pose.ScaleX, (float)pose.ScaleY) * Matrix3x2.CreateRotation((float)(pose.Rotation * Math.PI / 180))
                * Matrix3x2.CreateTranslation((float)pose.X, (float)pose.Y);
            places[i] = own * (parents[i] < 0 ? view : places[parents[i]]);
            alphas[i] = (float)Math.Clamp(pose.Alpha, 0, 1) * (parents[i] < 0 ? 1 : alphas[parents[i]]);
        }

        foreach (int i in order)
        {
            if (alphas[i] < 1 / 255f || poses[i].Picture is not { } picture)
            {
                continue;
            }

            var art = Art.Of(picture);
            var pivot = Matrix3x2.CreateTranslation((float)(-parts[i].Pivot[0] * art.Width), (float)(-parts[i].Pivot[1] * art.Height));
            stamps.Add(new Stamp(art, pivot * places[i], alphas[i], poses[i].Colour.ToUInt32(), parts[i].Light));
        }
    }

    private static PartFile[] ParentsFirst(PartFile[] given)
    {
        var sorted = new List<PartFile>();
        while (sorted.Count < given.Length)
        {
            var next = given.Where(p => !sorted.Contains(p) && (p.Parent == null || sorted.Exists(s => s.Name == p.Parent))).ToArray();
            if (next.Length == 0)
            {
                throw new FormatException("A part has no such parent, or is its own.");
            }

            sorted.AddRange(next);
        }

        return [.. sorted];
    }
}
