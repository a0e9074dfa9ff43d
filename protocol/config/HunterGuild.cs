namespace Velmora.Protocol;

/// <summary>How often a mission begins anew.</summary>
public enum THGMissionType : int
{
    Daily = 0,
    Weekly = 1,
}

/// <summary>A tier of the hunter guild with its ranks and missions.</summary>
public sealed class MainHunterGuildItem
{
    public static readonly RowMap<MainHunterGuildItem> Keys = new RowMap<MainHunterGuildItem>()
        .Int("MainId", static (r, v) => r.MainId = v)
        .Text("NameKey", static (r, v) => r.NameKey = v)
        .Text("IconSpr", static (r, v) => r.IconSpr = v)
        .Text("BannerIconSpr", static (r, v) => r.BannerIconSpr = v)
        .Rows("ChildHunterGuildItems", ChildHunterGuildItem.Keys, static r => r.ChildHunterGuildItems, static (r, v) => r.ChildHunterGuildItems = v)
        .Rows("THGMissionItems", THGMissionItem.Keys, static r => r.THGMissionItems, static (r, v) => r.THGMissionItems = v);

    public int MainId { get; set; }
    public string NameKey { get; set; } = "";

    // Addresses of the tier's sign and of its banner.
    public string IconSpr { get; set; } = "";
    public string BannerIconSpr { get; set; } = "";
    public ChildHunterGuildItem[] ChildHunterGuildItems { get; set; } = [];
    public THGMissionItem[] THGMissionItems { get; set; } = [];

    /// <summary>The hunter's rank that so many pig skins in all have earned.</summary>
    public static ChildHunterGuildItem RankOf(IEnumerable<MainHunterGuildItem> tiers, int pigSkins)
    {
        var ranks = tiers.SelectMany(static t => t.ChildHunterGuildItems).ToArray();
        return Array.FindLast(ranks, r => pigSkins >= r.TotalPsRequireToTurnIn) ?? ranks.FirstOrDefault() ?? new();
    }
}

/// <summary>A rank of the hunter guild: reached by the pig skins that a player has turned in.</summary>
public sealed class ChildHunterGuildItem
{
    public const int LastLevel = 15;
    private const int FirstToPayInPigSkins = 5;

    public static readonly RowMap<ChildHunterGuildItem> Keys = new RowMap<ChildHunterGuildItem>()
        .Int("MainHunterGuildType", static (r, v) => r.MainHunterGuildType = v)
        .Int("ChildId", static (r, v) => r.ChildId = v)
        .Int("HunterRankLevel", static (r, v) => r.HunterRankLevel = v)
        .Text("TitleKey", static (r, v) => r.TitleKey = v)
        .Int("TotalPsRequireToTurnIn", static (r, v) => r.TotalPsRequireToTurnIn = v)
        .Int("PsRequireToTurnIn", static (r, v) => r.PsRequireToTurnIn = v)
        .Int("DailyGoldRefresh", static (r, v) => r.DailyGoldRefresh = v)
        .Int("DailyQuestPsBonus", static (r, v) => r.DailyQuestPsBonus = v)
        .Int("WeeklyQuestPsBonus", static (r, v) => r.WeeklyQuestPsBonus = v)
        .Int("ShopDiscount", static (r, v) => r.ShopDiscount = v)
        .Int("BonusMaxEnergy", static (r, v) => r.BonusMaxEnergy = v)
        .Int("CoinReward", static (r, v) => r.CoinReward = v)
        .Int("GemReward", static (r, v) => r.GemReward = v)
        .Int("PigSkinReward", static (r, v) => r.PigSkinReward = v)
        .Int("BadgeId", static (r, v) => r.BadgeId = v)
        .Value(static json => json.Ids("AvatarFrameItemsReward"), static (r, v) => r.AvatarFrameItemsReward = v)
        .Value(static json => json.Ids("SelectAvatarItemsReward"), static (r, v) => r.SelectAvatarItemsReward = v);

    /// <summary>The last tier whose missions a hunter of this rank gets; the tier after it gives the rank its title.</summary>
    public int MainHunterGuildType { get; set; }
    public int ChildId { get; set; }

    /// <summary>1 to <see cref="LastLevel"/>.</summary>
    public int HunterRankLevel { get; set; }
    public string TitleKey { get; set; } = "";

    /// <summary>Pig skins in all at which the rank begins.</summary>
    public int TotalPsRequireToTurnIn { get; set; }

    /// <summary>Pig skins from here to the next rank.</summary>
    public int PsRequireToTurnIn { get; set; }

    /// <summary>Coins a day.</summary>
    public int DailyGoldRefresh { get; set; }

    // In percent.
    public int DailyQuestPsBonus { get; set; }
    public int WeeklyQuestPsBonus { get; set; }
    public int ShopDiscount { get; set; }
    public int BonusMaxEnergy { get; set; }
    public int CoinReward { get; set; }
    public int GemReward { get; set; }
    public int PigSkinReward { get; set; }
    public int BadgeId { get; set; }
    public int[] AvatarFrameItemsReward { get; set; } = [];
    public int[] SelectAvatarItemsReward { get; set; } = [];

    /// <summary>Hunters of this rank may pay for coins, keys and energy in pig skins.</summary>
    public bool PaysInPigSkins => HunterRankLevel >= FirstToPayInPigSkins;

    /// <summary>What a hunter of this rank pays where others pay so many pig skins. Halves are rounded to the even number.</summary>
    public int Discounted(int pigSkins) => (int)MathF.Round(pigSkins * (100 - ShopDiscount) * 0.01f);
}

/// <summary>A mission of the guild. -1 stands for no reward.</summary>
public sealed class THGMissionItem
{
    public static readonly RowMap<THGMissionItem> Keys = new RowMap<THGMissionItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Int("MainHunterGuildType", static (r, v) => r.MainHunterGuildType = v)
        .Kind<THGMissionType>("ChildTHGMissionType", static (r, v) => r.ChildTHGMissionType = v)
        .Text("MissionNameKey", static (r, v) => r.MissionNameKey = v)
        .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v)
        .Int("ValueToDone", static (r, v) => r.ValueToDone = v)
        .Int("CoinReward", static (r, v) => r.CoinReward = v)
        .Int("GemReward", static (r, v) => r.GemReward = v)
        .Int("PigSkinReward", static (r, v) => r.PigSkinReward = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v);

    /// <summary>Shows at the table that the mission was done.</summary>
    public Action? OnNotifyIngame;

    /// <summary>The one mission for having done all others.</summary>
    public bool IsAll { get; set; }

    /// <summary>Together with the tier it tells what is counted.</summary>
    public int Id { get; set; }
    public int MainHunterGuildType { get; set; }
    public THGMissionType ChildTHGMissionType { get; set; }
    public string MissionNameKey { get; set; } = "";
    public string DescriptionKey { get; set; } = "";
    public int ValueToDone { get; set; }
    public int CoinReward { get; set; }
    public int GemReward { get; set; }
    public int PigSkinReward { get; set; }
    public bool IsRepairing { get; set; }
    public bool NotifyIngame { get; set; }

    // How far the player has come: done, and its reward taken, or taken doubled.
    public bool IsDone { get; set; }
    public bool IsDoneNormalReward { get; set; }
    public bool IsDoneBonusReward { get; set; }
}
