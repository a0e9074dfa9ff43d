using System.Text.Json.Serialization;

namespace Velmora.Protocol;

/// <summary>A file that the server offers. What a player has is told apart by its hash, never by a name.</summary>
/// <param name="Labels">What it is fetched with: "preload" is all that must be there before the game starts.</param>
public sealed record CatalogFile(string Address, long Size, string Sha256, string[] Labels)
{
    public const string Preload = "preload";

    /// <summary>The server offers no larger ones, and no game takes them.</summary>
    public const long Largest = 64 << 20;

    /// <summary>How long a hash is, written in hexadecimal.</summary>
    public const int HashLength = 64;

    [JsonIgnore]
    public bool IsSound => this is { Address.Length: > 0, Size: >= 0 and <= Largest, Labels: not null, Sha256.Length: HashLength } && Sha256.All(char.IsAsciiHexDigitUpper);
}

/// <summary>All files that the server offers.</summary>
/// <param name="Version">Another one with each change of a file.</param>
public sealed record CatalogDocument(int Version, CatalogFile[] Files)
{
    public static readonly CatalogDocument Empty = new(0, []);
}

[JsonSerializable(typeof(CatalogDocument))]
public sealed partial class CatalogJson : JsonSerializerContext;
