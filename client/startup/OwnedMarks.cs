using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>What a login tells about rows of the tables: which ones the player has, has done or has bought.</summary>
internal static class OwnedMarks
{
    /// <summary>
    /// Told again whenever it changes: the achievements that are done, which staff who look at the game as a player learn in no other way, and the
    /// state of the quest to complete all others, which begins anew at midnight, with them.
    /// </summary>
    public static readonly RecordMap<ConfigGame> Changes = new RecordMap<ConfigGame>()
        .Record(Code.UserAchievement, static c => c, new RecordMap<ConfigGame>()
            .Value(Code.AchievementProgress, static _ => null, ReadPairs, MarkAchievements).Or(Array.Empty<object?>()))
        .Record(Code.UserDailyQuest, static c => c.allTHGMissionItem, new RecordMap<THGMissionItem>()
            .Bool(Code.AllDIsDone, static m => m.IsDone, static (m, v) => m.IsDone = v)
            .Bool(QuestKey.AllIsDoneNormal, static m => m.IsDoneNormalReward, static (m, v) => m.IsDoneNormalReward = v).OrKept()
            .Bool(QuestKey.AllIsDoneX2, static m => m.IsDoneBonusReward, static (m, v) => m.IsDoneBonusReward = v).OrKept());

    public static readonly RecordMap<ConfigGame> Keys = new RecordMap<ConfigGame>()
        .Value(Code.OwnedEmoji, static _ => null, static ids => WireValue.List(ids, WireValue.Int), OwnEmoji)
        .Value(Code.GemPackPurchaseCounts, static _ => null, ReadPairs, CountPacks).OrKept()
        .And(Changes);

    /// <summary>The missions show what the quests say.</summary>
    public static void Mirror(ConfigGame config, UserDailyQuest quests)
    {
        foreach (var mission in config.mainHunterGuildItems.SelectMany(static t => t.THGMissionItems))
        {
            if (quests.Of(mission) is { } quest)
            {
                (mission.IsDone, mission.IsDoneNormalReward, mission.IsDoneBonusReward) = (quest.IsDone, quest.IsDoneNormal, quest.IsDoneX2);
            }
        }
    }

    /// <summary>The player has logged out.</summary>
    public static void Reset(ConfigGame config, UserDailyQuest quests)
    {
        Mirror(config, quests);
        var all = config.allTHGMissionItem;
        (all.IsDone, all.IsDoneNormalReward, all.IsDoneBonusReward) = (false, false, false);
    }

    internal static (int First, int Second)[] ReadPairs(object? value) =>
        WireValue.List(value, static pair => WireValue.Row(pair, 2) is var row ? (WireValue.Int(row[0]), WireValue.Int(row[1])) : default);

    /// <summary>Everybody has the first set.</summary>
    internal static void OwnEmoji(ConfigGame config, int[] ids)
    {
        for (int i = 0; i < config.setEmojiItems.Length; i++)
        {
            config.setEmojiItems[i].Owned = i == 0 || ids.Contains(i);
        }
    }

    private static void MarkAchievements(ConfigGame config, (int First, int Second)[] done)
    {
        for (int i = 0; i < config.mainAchievementItems.Length; i++)
        {
            var levels = config.mainAchievementItems[i].ChildAchievementItems;
            for (int k = 0; k < levels.Length; k++)
            {
                levels[k].IsDone = done.Contains((i, k));
            }
        }
    }

    private static void CountPacks(ConfigGame config, (int First, int Second)[] counts)
    {
        for (int i = 0; i < config.shopGemInAppPurchaseItems.Length; i++)
        {
            config.shopGemInAppPurchaseItems[i].IAPCount = counts.LastOrDefault(c => c.First == i).Second;
        }
    }
}
