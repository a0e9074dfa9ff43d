/*
 * Keeps the tables of achievements, the hunter guild and the pig farm, and answers questions about
 * ranks and daily quests from them. The tables have their contents from the moment the object is
 * built; AddGuildTables registers the readers through which later documents change them.
 * Achievements and guild tiers stay in the same arrays, whereas the pig farm's table is exchanged
 * for a new one.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Achievements and the hunter guild.</summary>
public sealed partial class ConfigGame
{
    /// <summary>The tier and the place in it of each hunter's level, from 1.</summary>
    private static readonly (int Tier, int Rank)[] HunterLevels =
        [(0, 0), (0, 1), (1, 0), (1, 1), (2, 0), (2, 1), (2, 2), (2, 3), (3, 0), (3, 1), (3, 2), (3, 3), (4, 0), (4, 1), (4, 2)];

    public MainAchievementItem[] mainAchievementItems { get; } = ConfigTable.Author(ConfigGameType.AchievementConfigVersion, MainAchievementItem.Keys);
    public MainHunterGuildItem[] mainHunterGuildItems { get; } = ConfigTable.Author(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys);
    public THGMissionItem allTHGMissionItem { get; } = new() { IsAll = true };

    public PigFarmTable pigFarm { get; private set; } = PigFarmTable.Read(ConfigJson.Parse(ConfigManager.GetBuiltIn(ConfigGameType.PigFarmConfigVersion)));

    public void SetMainAchievementItemConfig(ConfigJson document) => SetTable(ConfigGameType.AchievementConfigVersion, document);
    public void SetMainHunterGuildItemConfig(ConfigJson document) => SetTable(ConfigGameType.MainHunterGuildConfigVersion2, document);

    /// <summary>The hunter's rank that so many pig skins in all have earned.</summary>
    public ChildHunterGuildItem GetChildHunterGuildItem(int pigSkin) => MainHunterGuildItem.RankOf(mainHunterGuildItems, pigSkin);

    public ChildHunterGuildItem GetChildHunterGuildItemByLevel(int level)
    {
        // Levels count from 1 and the array from 0: level 5 reads entry 4, which is tier 2, rank
        // 0. A level outside 1 to 15, such as 0 or 16, gets the lowest rank instead of an
        // exception.
        var (tier, rank) = level >= 1 && level <= HunterLevels.Length ? HunterLevels[level - 1] : HunterLevels[0];
        return mainHunterGuildItems[tier].ChildHunterGuildItems[rank];
    }

    /// <summary>What the player has to do each day: the quests of each tier up to their own.</summary>
    public IEnumerable<THGMissionItem> DailyMissions()
    {
        // The tier serves as an index, so the tiers must stand in order: with tier 2, Take(3)
        // yields tiers 0, 1 and 2. The tier is fixed at this call, but the quests are filtered
        // only when the result is enumerated.
        int last = GetChildHunterGuildItem(Me.UserHunterGuild.PigSkin).MainHunterGuildType;
        return mainHunterGuildItems.Take(last + 1).SelectMany(static t => t.THGMissionItems).Where(static m => m is { IsRepairing: false, ChildTHGMissionType: THGMissionType.Daily });
    }

    private void AddGuildTables()
    {
        Rows(ConfigGameType.AchievementConfigVersion, mainAchievementItems, MainAchievementItem.Keys).OnUpdate += CountAchievements;
        new ConfigTable(ConfigGameType.MainHunterGuildConfigVersion2, ReadHunterGuild).OnUpdate += LoginPopup.CheckTHGNotify;
        _ = new ConfigTable(ConfigGameType.PigFarmConfigVersion, document =>
        {
            // Parsed outside the returned action, so a document that fails here leaves the present
            // table in place.
            var table = PigFarmTable.Read(document);
            return () => pigFarm = table;
        });
    }

    private void CountAchievements()
    {
        // Clear the marks before the check; the other way round would wipe any that it sets.
        Array.ForEach(mainAchievementItems, static a => a.HasNotifyGame = false);
        LoginPopup.CheckAchievementNotify();
    }

    private Action ReadHunterGuild(ConfigJson document)
    {
        var tiers = MainHunterGuildItem.Keys.Overlay(mainHunterGuildItems, document.Rows("Content"));
        var all = document.Has("AllTHGMisstionItem") ? THGMissionItem.Keys.Overlay(document.Object("AllTHGMisstionItem"), allTHGMissionItem) : null;
        // Adding null to a delegate leaves it unchanged, so a document without the overall quest
        // updates the tiers alone.
        return tiers + all;
    }
}
