namespace Velmora.Protocol;

/// <summary>A VIP level and what it brings. Its place in the table is its number.</summary>
public sealed class VipLevelItem
{
    public static readonly RowMap<VipLevelItem> Keys = new RowMap<VipLevelItem>()
        .Int("Level", static (r, v) => r.Level = v)
        .Int("ExpRequire", static (r, v) => r.ExpRequire = v)
        .Int("TotalExp", static (r, v) => r.TotalExp = v)
        .Float("CoinConvertBonus", static (r, v) => r.CoinConvertBonus = v)
        .Int("BonusMaxEnergy", static (r, v) => r.BonusMaxEnergy = v)
        .Float("DailyQuestBonus", static (r, v) => r.DailyQuestBonus = v)
        .Int("OutOfCoinRefill", static (r, v) => r.OutOfCoinRefill = v)
        .Int("CatchUpCalendar", static (r, v) => r.CatchUpCalendar = v)
        .Text("BadgeSpr", static (r, v) => r.BadgeSpr = v)
        .Int("StarCount", static (r, v) => r.StarCount = v)
        .Text("StarSpr", static (r, v) => r.StarSpr = v)
        .Text("SkeletonSkinKey", static (r, v) => r.SkeletonSkinKey = v)
        .Text("SkeletonAnimKey", static (r, v) => r.SkeletonAnimKey = v)
        .Text("SpecialKey", static (r, v) => r.SpecialKey = v, absent: "")
        .Text("PrivilegeTextKey", static (r, v) => r.PrivilegeTextKey = v, absent: "")
        .Value(static json => json.Gifts("Gifts"), static (r, v) => r.Gifts = v);

    public int Level { get; set; }

    /// <summary>Experience from the level before to this one.</summary>
    public int ExpRequire { get; set; }

    /// <summary>Experience with which the level begins.</summary>
    public int TotalExp { get; set; }

    /// <summary>Coins on top when coins are bought, in percent.</summary>
    public float CoinConvertBonus { get; set; }
    public int BonusMaxEnergy { get; set; }

    /// <summary>More for daily quests, in percent.</summary>
    public float DailyQuestBonus { get; set; }

    /// <summary>Coins for a player who has run out of them; 0 for none.</summary>
    public int OutOfCoinRefill { get; set; }

    /// <summary>Missed days of the calendar that can be made up for.</summary>
    public int CatchUpCalendar { get; set; }

    /// <summary>Given once, when the level is reached.</summary>
    public Gift[] Gifts { get; set; } = [];

    /// <summary>What some levels bring on top, which no table names.</summary>
    public IEnumerable<Gift> Extras => Level switch
    {
        8 => [new(GiftType.AvatarItem, 107), new(GiftType.AvatarItem, 108)],
        13 => [new(GiftType.AvatarFrame, 70)],
        15 => [new(GiftType.AvatarFrame, 71)],
        _ => [],
    };

    /// <summary>Address of the emblem.</summary>
    public string BadgeSpr { get; set; } = "";

    /// <summary>How far the level has come within its metal; 0 to 3.</summary>
    public int StarCount { get; set; }

    /// <summary>Address of the stars; empty without any.</summary>
    public string StarSpr { get; set; } = "";

    // How the emblem moves: skin and animation of the skeleton "emblem".
    public string SkeletonSkinKey { get; set; } = "";
    public string SkeletonAnimKey { get; set; } = "";
    public string SpecialKey { get; set; } = "";

    /// <summary>The text that tells what the level brings.</summary>
    public string PrivilegeTextKey { get; set; } = "";

    /// <summary>The level that this much experience has reached.</summary>
    public static VipLevelItem Reached(IReadOnlyCollection<VipLevelItem> levels, long exp) =>
        levels.LastOrDefault(level => level.TotalExp <= exp) ?? levels.FirstOrDefault() ?? new();
}

/// <summary>VIP experience for gems.</summary>
public sealed class ShopVipExpItem : ShopItem
{
    public static readonly RowMap<ShopVipExpItem> Keys = Map<ShopVipExpItem>().Int("VipExp", static (r, v) => r.VipExp = v);

    /// <summary>What the buyer gets in all, with the experience that spending the gems brings anyway.</summary>
    public int VipExp { get; set; }

    public override long AmountFor(VipLevelItem vip) => VipExp;
}

/// <summary>What a VIP gets for a day's visit.</summary>
public sealed class CalendarItem
{
    public static readonly RowMap<CalendarItem> Keys = new RowMap<CalendarItem>()
        .Int("Day", static (r, v) => r.Day = v)
        .Value(static json => json.Gifts("Gifts"), static (r, v) => r.Gifts = v);

    public int Day { get; set; }
    public Gift[] Gifts { get; set; } = [];
}
