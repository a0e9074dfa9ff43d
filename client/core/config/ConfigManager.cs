using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The documents of the configuration tables: the last ones that the server sent, kept apart for each server and stage, and behind
/// them those that the game ships with.
/// </summary>
public sealed class ConfigManager
{
    public const string DEFAULT_JSON = "{}";

    /// <summary>There from the start of a game to its end.</summary>
    public static ConfigManager instance = null!;

    private readonly OrderedDictionary<ConfigGameType, ConfigTable> tables = [];

    /// <summary>How many of the changes the screens show.</summary>
    private int shown;

    /// <summary>How often a table has become another one: a price that was shown before may no longer hold.</summary>
    public int Changes { get; private set; }

    /// <summary>In the order in which they were made, and are applied.</summary>
    public IReadOnlyList<ConfigTable> Tables => tables.Values;

    public static string GetConfigGameCacheServer(ConfigGameType type) => Preferences.Current.GetText(CacheKey(type), GetBuiltIn(type));

    public static void SaveConfigGameCacheServer(ConfigGameType type, string json) => Preferences.Current.Set(CacheKey(type), json);

    public static void DeleteConfigGameCacheServer(ConfigGameType type) => Preferences.Current.Delete(CacheKey(type));

    /// <summary>The lines of a table that comes as CSV: the server's, or if it has sent none, those that the game ships with.</summary>
    public static string[] GetCSVConfigGameCacheServer(ConfigGameType type) =>
        (Preferences.Current.GetText("CSV" + CacheKey(type)) is { Length: > 0 } sent ? sent : Shipped($"{type}.csv") ?? "").Split('\n');

    public static void SaveCSVConfigGameCacheServer(ConfigGameType type, string csv) => Preferences.Current.Set("CSV" + CacheKey(type), csv);

    /// <summary>The document that the game ships with.</summary>
    public static string GetBuiltIn(ConfigGameType type) => Shipped($"{type}.json") is { Length: > 0 } text ? text : DEFAULT_JSON;

    /// <summary>Under which the player's notes hold what this server has sent: another one may call it by the same name and version.</summary>
    public static string KeyHere(string name)
    {
        var server = GameManager.instance.serverConfig;
        return $"{(server.previewMode ? "P" : "L")}_{server.serverAddress}:{server.port}_{name}";
    }

    /// <summary>The table of this type; none while nothing in the game uses it.</summary>
    public ConfigTable? Find(ConfigGameType type) => tables.GetValueOrDefault(type);

    internal void Add(ConfigTable table) => tables.Add(table.Type, table);

    /// <summary>A table has become another one: whoever has a screen open reads the new prices and prizes there.</summary>
    internal void OnChanged()
    {
        if (Changes++ == shown)
        {
            Loop.Current.Post(() =>
            {
                shown = Changes;
                View.Retranslate();
            });
        }
    }

    private static string CacheKey(ConfigGameType type) => "Config_" + KeyHere($"{type}");

    private static string? Shipped(string name) => Content.Exists($"config/{name}") ? Content.Text($"config/{name}") : null;
}
