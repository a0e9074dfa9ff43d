namespace Velmora.Protocol;

/// <summary>An achievement with its levels.</summary>
public sealed class MainAchievementItem
{
    public static readonly RowMap<MainAchievementItem> Keys = new RowMap<MainAchievementItem>()
        .Int("MainId", static (r, v) => r.MainId = v)
        .Text("NameKey", static (r, v) => r.NameKey = v)
        .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v)
        .Text("Spr", static (r, v) => r.Spr = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
        .Rows("ChildAchievementItems", ChildAchievementItem.Keys, static r => r.ChildAchievementItems, static (r, v) => r.ChildAchievementItems = v);

    /// <summary>Shows at the table that a level was reached.</summary>
    public Action? OnNotifyIngame;

    /// <summary>Its place in the table, which also tells what is counted.</summary>
    public int MainId { get; set; }
    public string NameKey { get; set; } = "";
    public string DescriptionKey { get; set; } = "";
    public string Spr { get; set; } = "";
    public bool IsRepairing { get; set; }
    public ChildAchievementItem[] ChildAchievementItems { get; set; } = [];

    /// <summary>The player knows of the reward that waits here.</summary>
    public bool HasNotifyGame { get; set; }
}

/// <summary>A level of an achievement.</summary>
public sealed class ChildAchievementItem
{
    public static readonly RowMap<ChildAchievementItem> Keys = new RowMap<ChildAchievementItem>()
        .Int("MainId", static (r, v) => r.MainId = v)
        .Int("ChildId", static (r, v) => r.ChildId = v)
        .Int("Level", static (r, v) => r.Level = v)
        .Long("ValueToDone", static (r, v) => r.ValueToDone = v)
        .Int("CoinReward", static (r, v) => r.CoinReward = v)
        .Int("GemReward", static (r, v) => r.GemReward = v)
        .Int("PigSkinReward", static (r, v) => r.PigSkinReward = v)
        .Value(static json => json.Ids("AvatarFrameItemsReward"), static (r, v) => r.AvatarFrameItemsReward = v)
        .Value(static json => json.Ids("SelectAvatarItemsReward"), static (r, v) => r.SelectAvatarItemsReward = v);

    public int MainId { get; set; }
    public int ChildId { get; set; }
    public int Level { get; set; }

    /// <summary>What must have been counted.</summary>
    public long ValueToDone { get; set; }
    public int CoinReward { get; set; }
    public int GemReward { get; set; }
    public int PigSkinReward { get; set; }

    /// <summary>Numbers of frames and of portraits.</summary>
    public int[] AvatarFrameItemsReward { get; set; } = [];
    public int[] SelectAvatarItemsReward { get; set; } = [];

    /// <summary>The player has taken the reward.</summary>
    public bool IsDone { get; set; }
}
