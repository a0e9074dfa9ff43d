namespace Velmora.Protocol;

/// <summary>Keys of the configuration request. The answer has a key for each table that it brings, see <see cref="ConfigGameType"/>.</summary>
public static class ConfigKey
{
    /// <summary>The version held of each table.</summary>
    public const byte Versions = 25;
    public const byte IsPreview = 200;

    /// <summary>Documents are wanted as UTF-8.</summary>
    public const byte IsText = 201;
}
