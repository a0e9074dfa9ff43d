using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// What staff can tune without a new game: ranks, stakes, packs, rewards, filters. The tables of a feature stand in its folder: in a
/// part of this class, or in a class like this one that a part of <see cref="IngameManager"/> holds.
/// </summary>
public sealed partial class ConfigGame : ConfigSettings
{
    public ConfigGame()
    {
        Settings(ConfigGameType.AdsRewardedConfigVersion, AdsRewarded);
        Settings(ConfigGameType.ShopOtherConfigVersion, ShopOther);
        Settings(ConfigGameType.OtherConfigVersion, Other);
        Settings(ConfigGameType.TournamentSystemConfigVersion, TournamentSystem);

        AddRankTables();
        AddShopTables();
        AddLootBoxTables();
        AddEmojiTables();
        AddGuildTables();
        AddEventTables();

        // The filters win over the bad words: they come later.
        _ = new ConfigTable(ConfigGameType.BadWordFilterVersion, ReadBadWords);
        _ = new ConfigTable(ConfigGameType.LanguageFilterConfigVersion, ReadFilters);
        _ = new ConfigTable(ConfigGameType.BlockMessageConfigVersion, ReadBlocked);
        _ = new ConfigTable(ConfigGameType.LocalizationConfigVersion, VersionOnly);
        _ = new ConfigTable(ConfigGameType.TournamentParticipantsConfigVersion, VersionOnly);
        new ConfigTable(ConfigGameType.AnnouncementConfigVersion, VersionOnly).OnUpdate += static () => NotificationManager.instance.OnUpdateAnnouncementCount?.Invoke();
    }

    /// <summary>A switch of the server has changed.</summary>
    public Action? OnUpdateEnableConfig;

    // What the server lets players see; told with the check of the game's version.
    public bool GiftCodeEnable { get; set; }
    public bool EnergyTabEnable { get; set; }
    public bool TournamentButtonEnable { get; set; }
    public bool TournamentInfoEnable { get; set; }
    public bool HandbookButtonEnable { get; set; }

    public void SetAdsRewardedConfig(ConfigJson document) => SetTable(ConfigGameType.AdsRewardedConfigVersion, document);
    public void SetShopOtherConfig(ConfigJson document) => SetTable(ConfigGameType.ShopOtherConfigVersion, document);
    public void SetOtherConfig(ConfigJson document) => SetTable(ConfigGameType.OtherConfigVersion, document);
    public void SetTournamentSystemConfig(ConfigJson document) => SetTable(ConfigGameType.TournamentSystemConfigVersion, document);

    private static ConfigTable Find(ConfigGameType type) => ConfigManager.instance.Find(type)!;

    private static void SetTable(ConfigGameType type, ConfigJson document) => Find(type).SetDocument(document.ToString());

    private static Action VersionOnly(ConfigJson document) => static () => { };

    /// <summary>A table whose rows are those that the game ships with.</summary>
    private static ConfigTable Rows<T>(ConfigGameType type, T[] rows, RowMap<T> keys)
        where T : class, new() => new(type, document => keys.Overlay(rows, document.Rows("Content")));

    /// <summary>A table without rows: its keys stand side by side.</summary>
    private void Settings(ConfigGameType type, RowMap<ConfigSettings> keys) => _ = new ConfigTable(type, document => keys.Overlay(document, this));
}

public sealed partial class IngameManager
{
    public ConfigGame configGame { get; } = new();
}
