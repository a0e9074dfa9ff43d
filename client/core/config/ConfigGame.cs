using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// What staff can tune without a new game: ranks, stakes, packs, rewards, filters. A feature's own tables stand with the feature,
/// in a class like this one that <see cref="IngameManager"/> holds.
/// </summary>
public sealed partial class ConfigGame
{
    public ConfigGame()
    {
        Rows(ConfigGameType.RankItemConfigVersion, rankItems, RankItem.Keys);
        Table(ConfigGameType.RankItemSeasonFinalConfigVersion, ReadSeasonFinal);
        Table(ConfigGameType.LocalizationConfigVersion, VersionOnly);
        Table(ConfigGameType.TournamentParticipantsConfigVersion, VersionOnly);
    }

    private static ConfigTable Table(ConfigGameType type, Func<ConfigJson, Action> read) => new(type, read);

    /// <summary>A table whose rows are those that the game ships with.</summary>
    private static ConfigTable Rows<T>(ConfigGameType type, T[] rows, RowMap<T> keys)
        where T : class, new() => new(type, document => keys.Overlay(rows, document.Rows("Content")));

    private static Action VersionOnly(ConfigJson document) => static () => { };

    private static ConfigTable Find(ConfigGameType type) => ConfigManager.instance.Find(type)!;

    private static void Set(ConfigGameType type, ConfigJson document) => Find(type).Set(document.ToString());
}

public sealed partial class IngameManager
{
    public ConfigGame configGame { get; } = new();
}
