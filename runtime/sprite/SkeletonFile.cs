using System.Text.Json;
using System.Text.Json.Serialization;

namespace Velmora.Runtime;

/// <summary>
/// A skeleton as it is written in content/skel/NAME.json. Lengths are in units round the middle of the view, angles in degrees, times in seconds.
/// A part without a picture is a bone. Pictures are drawn at their pixel size times the scale.
/// (What may be left out has a setter: the generated reader gives init-only properties no default.)
/// </summary>
internal sealed record SkeletonFile
{
    /// <summary>The room that it needs; a view scales it to fit.</summary>
    public double[] Size { get; set; } = [200, 200];
    public PartFile[] Parts { get; set; } = [];

    /// <summary>By skin and part: the picture that it wears.</summary>
    public Dictionary<string, Dictionary<string, string>> Skins { get; set; } = [];
    public Dictionary<string, AnimationFile> Animations { get; set; } = [];
}

internal sealed record PartFile
{
    public required string Name { get; init; }
    public string? Parent { get; set; }
    public string? Picture { get; set; }
    public double X { get; set; }
    public double Y { get; set; }
    public double Rotation { get; set; }
    public double Scale { get; set; } = 1;
    public double Alpha { get; set; } = 1;
    public string? Colour { get; set; }

    /// <summary>The point of the picture that stands at x, y.</summary>
    public double[] Pivot { get; set; } = [0.5, 0.5];

    /// <summary>The higher, the more in front; among equals the later one.</summary>
    public double Z { get; set; }

    /// <summary>Adds up with what is behind it, as light does.</summary>
    public bool Light { get; set; }
}

internal sealed record AnimationFile
{
    public required double Length { get; init; }

    /// <summary>By part, in the order of time.</summary>
    public Dictionary<string, KeyFile[]> Keys { get; set; } = [];
    public EventFile[] Events { get; set; } = [];
}

/// <summary>
/// What a part does by a moment; what is left out is left alone. Places and angles are added to the set-up pose, scales multiply it,
/// alpha, colour and picture replace it.
/// </summary>
internal sealed record KeyFile
{
    public required double At { get; init; }
    public double? X { get; set; }
    public double? Y { get; set; }
    public double? Rotation { get; set; }
    public double? Scale { get; set; }
    public double? ScaleX { get; set; }
    public double? ScaleY { get; set; }
    public double? Alpha { get; set; }
    public string? Colour { get; set; }
    public string? Picture { get; set; }

    /// <summary>How it gets here from the key before: a name of <see cref="Runtime.Ease"/>, or "Hold" to jump at the end.</summary>
    public string? Ease { get; set; }
}

internal sealed record EventFile(double At, string Name);

[JsonSourceGenerationOptions(PropertyNamingPolicy = JsonKnownNamingPolicy.CamelCase, ReadCommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true,
    UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow)]
[JsonSerializable(typeof(SkeletonFile))]
internal sealed partial class SkeletonJson : JsonSerializerContext;
