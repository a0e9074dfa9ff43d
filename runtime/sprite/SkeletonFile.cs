using System.Text.Json;
using System.Text.Json.Serialization;

namespace Velmora.Runtime;

/// <summary>
/// A skeleton as it is written in content/skel/NAME.json. Lengths are in units round the middle of the view, angles in degrees, times in seconds.
/// A part without a picture is a bone. Pictures are drawn at their pixel size times the scale.
/// </summary>
internal sealed record SkeletonFile
{
    /// <summary>The room that it needs; a view scales it to fit.</summary>
    public double[] Size { get; init; } = [200, 200];
    public PartFile[] Parts { get; init; } = [];

    /// <summary>By skin and part: the picture that it wears.</summary>
    public Dictionary<string, Dictionary<string, string>> Skins { get; init; } = [];
    public Dictionary<string, AnimationFile> Animations { get; init; } = [];
}

internal sealed record PartFile
{
    public required string Name { get; init; }
    public string? Parent { get; init; }
    public string? Picture { get; init; }
    public double X { get; init; }
    public double Y { get; init; }
    public double Rotation { get; init; }
    public double Scale { get; init; } = 1;
    public double Alpha { get; init; } = 1;
    public string? Colour { get; init; }

    /// <summary>The point of the picture that stands at x, y.</summary>
    public double[] Pivot { get; init; } = [0.5, 0.5];

    /// <summary>The higher, the more in front; among equals the later one.</summary>
    public double Z { get; init; }

    /// <summary>Adds up with what is behind it, as light does.</summary>
    public bool Light { get; init; }
}

internal sealed record AnimationFile
{
    public required double Length { get; init; }

    /// <summary>By part, in the order of time.</summary>
    public Dictionary<string, KeyFile[]> Keys { get; init; } = [];
    public EventFile[] Events { get; init; } = [];
}

/// <summary>
/// What a part does by a moment; what is left out is left alone. Places and angles are added to the set-up pose, scales and alpha multiply it,
/// colour and picture replace it.
/// </summary>
internal sealed record KeyFile
{
    public required double At { get; init; }
    public double? X { get; init; }
    public double? Y { get; init; }
    public double? Rotation { get; init; }
    public double? Scale { get; init; }
    public double? ScaleX { get; init; }
    public double? ScaleY { get; init; }
    public double? Alpha { get; init; }
    public string? Colour { get; init; }
    public string? Picture { get; init; }

    /// <summary>How it gets here from the key before: a name of <see cref="Runtime.Ease"/>, or "Hold" to jump at the end.</summary>
    public string? Ease { get; init; }
}

internal sealed record EventFile(double At, string Name);

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow)]
[JsonSerializable(typeof(SkeletonFile))]
internal sealed partial class SkeletonJson : JsonSerializerContext;
