/*
 * Holds the rows for achievements, hunter ranks, emoji, loot boxes and event prizes, and looks
 * some of them up by level, score or index. The achievement, guild and emoji rows are built from
 * the shipped documents when the object is created, and the lookups fall back to their first
 * entries. The Read methods split the work in two: they parse a document first and return an
 * action that stores the result, the form that ConfigTable runs. Parsing that throws therefore
 * leaves the current values in place.
 */
using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Achievements, the hunter guild, emoji, loot boxes and what events pay.</summary>
public sealed partial class ConfigGame
{
    public const string EventItemPicture = "object/lotus.webp";

    /// <summary>The tier and the place in it of each hunter's level, from 1.</summary>
    private static readonly (int Tier, int Rank)[] HunterLevels =
        [(0, 0), (0, 1), (1, 0), (1, 1), (2, 0), (2, 1), (2, 2), (2, 3), (3, 0), (3, 1), (3, 2), (3, 3), (4, 0), (4, 1), (4, 2)];

    private readonly LootBoxTable lootBoxes = new();

    public Action? OnUpdateKrostelSeasonFinalRewardConfig;

    public MainAchievementItem[] mainAchievementItems { get; } = ConfigTable.Author(ConfigGameType.AchievementConfigVersion, MainAchievementItem.Keys);
    /// <summary>
    /// GetChildHunterGuildItem walks the ranks of all tiers in row order and takes the last whose
    /// total is reached, so totals must rise from rank to rank, across tiers too.
    /// </summary>
    public MainHunterGuildItem[] mainHunterGuildItems { get; } = ConfigTable.Author(ConfigGameType.MainHunterGuildConfigVersion2, MainHunterGuildItem.Keys);
    public THGMissionItem allTHGMissionItem { get; } = new() { IsAll = true };
    public SetEmojiItem[] setEmojiItems { get; } = ConfigTable.Author(ConfigGameType.SetEmojiItemConfigVersion, SetEmojiItem.Keys);

    public MainLootBoxItem[] mainLootBoxItems => lootBoxes.mainLootBoxItems;
    public float coinTypePercentage => lootBoxes.coinTypePercentage;
    public float pigSkinTypePercentage => lootBoxes.pigSkinTypePercentage;
    public float gemTypePercentage => lootBoxes.gemTypePercentage;
    public float itemTypePercentage => lootBoxes.itemTypePercentage;

    /// <summary>The same list for the whole run.</summary>
    public List<RewardEventItem> rewardEventItems { get; } = [];
    public EventItemAnnouncementRewardItem[] eventItemAnnouncementRewardItems { get; private set; } = [];
    public KrostelSeasonFinalRewardItem[] krostelSeasonFinalRewardItems { get; private set; } = [];

    public void SetMainAchievementItemConfig(ConfigJson document) => Set(ConfigGameType.AchievementConfigVersion, document);
    public void SetMainHunterGuildItemConfig(ConfigJson document) => Set(ConfigGameType.MainHunterGuildConfigVersion2, document);
    public void SetSetEmojiItemConfig(ConfigJson document) => Set(ConfigGameType.SetEmojiItemConfigVersion, document);
    public void SetLootBoxConfig(ConfigJson document) => Set(ConfigGameType.LootBoxConfigVersion, document);
    public void SetEventItemSeasonFinalConfig(ConfigJson document) => Set(ConfigGameType.EventItemSeasonFinalConfigVersion, document);
    public void SetKrostelSeasonFinalRewardConfig(ConfigJson document) => Set(ConfigGameType.KrostelSeasonFinalRewardConfigVersion, document);

    /// <summary>The hunter's rank that so many pig skins in all have earned.</summary>
    public ChildHunterGuildItem GetChildHunterGuildItem(int pigSkin) =>
        (pigSkin <= 0 ? null : mainHunterGuildItems.SelectMany(static t => t.ChildHunterGuildItems).LastOrDefault(r => pigSkin >= r.TotalPsRequireToTurnIn))
        ?? GetChildHunterGuildItemByLevel(1);

    public ChildHunterGuildItem GetChildHunterGuildItemByLevel(int level)
    {
        // Level 7 reads entry 6, (2, 2): the third rank of the third tier. A level outside 1 to 15
        // gets the first rank. The rows need five tiers with at least 2, 2, 4, 4 and 3 ranks, or
        // the indexing below throws.
        var (tier, rank) = level >= 1 && level <= HunterLevels.Length ? HunterLevels[level - 1] : HunterLevels[0];
        return mainHunterGuildItems[tier].ChildHunterGuildItems[rank];
    }

    /// <summary>The emoji of a set; the first of all for numbers that lead nowhere.</summary>
    public EmojiItem GetEmojiItem(int set, int emoji)
    {
        // A bad set number gives an empty array, so the check of the emoji number fails as well
        // and both cases share one fallback. That fallback needs a first set with at least one
        // emoji.
        var emojis = set >= 0 && set < setEmojiItems.Length ? setEmojiItems[set].emojiItems : [];
        return emoji >= 0 && emoji < emojis.Length ? emojis[emoji] : setEmojiItems[0].emojiItems[0];
    }

    /// <summary>What is collected in the event of the season.</summary>
    public Task<Bitmap?> GetEventItemSprite() => Content.PictureAsync(EventItemPicture);

    private void CountAchievements()
    {
        // Clears the marks of all rows before the check runs, so none from an earlier count is
        // left over.
        Array.ForEach(mainAchievementItems, static a => a.HasNotifyGame = false);
        LoginPopup.CheckAchievementNotify();
    }

    private Action ReadHunterGuild(ConfigJson document)
    {
        var tiers = MainHunterGuildItem.Keys.Overlay(mainHunterGuildItems, document.Rows("Content"));
        var all = document.Has("AllTHGMisstionItem") ? THGMissionItem.Keys.Overlay(document.Object("AllTHGMisstionItem"), allTHGMissionItem) : null;
        // Both parts are parsed before either is stored. Without the mission object the second is
        // null, and adding null to a delegate leaves the first alone.
        return tiers + all;
    }

    /// <summary>Each season is an object; the last one counts.</summary>
    private Action ReadEventRewards(ConfigJson document)
    {
        if (document.Rows("Content") is not [.., var season])
        {
            // Without a season the rewards stay, yet the document counts as applied: ConfigTable
            // still takes its version and caches it.
            return static () => { };
        }

        var store = RewardEventItem.Keys.Fit(rewardEventItems, season.Rows("Rewards"));
        // A season without this key keeps the present array.
        var best = season.Has("RewardVer2s") ? EventItemAnnouncementRewardItem.Keys.Build(season.Rows("RewardVer2s")) : eventItemAnnouncementRewardItems;
        return () =>
        {
            store();
            eventItemAnnouncementRewardItems = best;
        };
    }

    private Action ReadHuntRewards(ConfigJson document)
    {
        // Takes the first season, where the event rewards take the last. ConfigTable catches this
        // exception and keeps its old version.
        var rows = document.Rows("Content") is [var season, ..] ? KrostelSeasonFinalRewardItem.Keys.Build(season.Rows("Rewards")) : throw new InvalidDataException("There is no season.");
        return () => krostelSeasonFinalRewardItems = rows;
    }
}
