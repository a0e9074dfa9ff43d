using System.Text.Json.Serialization;

namespace Velmora.Protocol;

/// <summary>A pen of the pig farm. The first one is everybody's.</summary>
public sealed class PigstyItem
{
    public static readonly RowMap<PigstyItem> Keys = new RowMap<PigstyItem>()
        .Int("HunterRankLevel", static (r, v) => r.HunterRankLevel = v)
        .Int("Coin", static (r, v) => r.Coin = v);

    /// <summary>From which rank in the hunter guild it can be opened, and for how many coins.</summary>
    public int HunterRankLevel { get; set; }
    public int Coin { get; set; }
}

/// <summary>How the pig farm works: what a piglet costs, how it grows and what it brings.</summary>
public sealed class PigFarmTable
{
    public static readonly RowMap<PigFarmTable> Keys = new RowMap<PigFarmTable>()
        .Int("PigletCoin", static (r, v) => r.PigletCoin = v)
        .Int("RepairCoin", static (r, v) => r.RepairCoin = v)
        .Float("GrowHours", static (r, v) => r.GrowHours = v)
        .Float("FeedHours", static (r, v) => r.FeedHours = v)
        .Float("FeedPauseHours", static (r, v) => r.FeedPauseHours = v)
        .Int("PigSkin", static (r, v) => r.PigSkin = v)
        .Int("GoldenPigSkin", static (r, v) => r.GoldenPigSkin = v)
        .Float("GoldenPercentage", static (r, v) => r.GoldenPercentage = v)
        .Float("BreakPercentage", static (r, v) => r.BreakPercentage = v)
        .Int("VisitPigSkin", static (r, v) => r.VisitPigSkin = v)
        .Int("VisitsADay", static (r, v) => r.VisitsADay = v)
        .Rows("Pigsties", PigstyItem.Keys, static r => r.Pigsties, static (r, v) => r.Pigsties = v);

    public int PigletCoin { get; set; }
    public int RepairCoin { get; set; }
    public float GrowHours { get; set; }

    /// <summary>By how much each feeding shortens the growing, and how long the pig is full then.</summary>
    public float FeedHours { get; set; }
    public float FeedPauseHours { get; set; }

    /// <summary>What a pig brings, and a golden one.</summary>
    public int PigSkin { get; set; }
    public int GoldenPigSkin { get; set; }
    public float GoldenPercentage { get; set; }

    /// <summary>How often a pen breaks when its pig has gone.</summary>
    public float BreakPercentage { get; set; }

    /// <summary>What looking after a friend's farm brings to each of the two, and how many friends a player can visit for it in a day.</summary>
    public int VisitPigSkin { get; set; }
    public int VisitsADay { get; set; }
    public PigstyItem[] Pigsties { get; set; } = [];

    public static PigFarmTable Read(ConfigJson document) => Keys.Build(document.Object("Content"));
}

/// <summary>How a pen stands.</summary>
public enum PigstyStatus
{
    Locked = 0,
    Unlockable = 1,
    Unlocked = 2,
    Growing = 3,
    Broken = 4,
    ReadyToHarvest = 5,
}

/// <summary>The farm as it is told.</summary>
public sealed class FarmDetails
{
    public PigstyDetails[] Pigsties { get; set; } = [];
}

public sealed class PigstyDetails
{
    public PigstyStatus Status { get; set; }

    /// <summary>None in an empty pen.</summary>
    public PigDetails? PigDetails { get; set; }
}

public sealed class PigDetails
{
    public bool IsGolden { get; set; }
    public float? GrowTimeRemainingHours { get; set; }

    /// <summary>None when it is hungry.</summary>
    public float? NextFeedAllowedAfterHours { get; set; }
}

/// <summary>Farms that a player can visit.</summary>
public sealed class FriendFarms
{
    public FriendFarm[] Friends { get; set; } = [];

    /// <summary>The player has looked after as many as a day allows.</summary>
    public bool IsEnough { get; set; }
}

public sealed class FriendFarm
{
    public string UserId { get; set; } = "";
    public PigstyDetails[] Pigsties { get; set; } = [];

    /// <summary>The player has looked after it today.</summary>
    public bool IsVisited { get; set; }

    /// <summary>A pig is hungry, and so can be fed by a friend.</summary>
    public bool IsHungry => Pigsties.Any(static p => p is { Status: PigstyStatus.Growing, PigDetails.NextFeedAllowedAfterHours: null or <= 0 });

    /// <summary>A boar has broken a pen, and can be hunted.</summary>
    public bool IsBroken => Pigsties.Any(static p => p.Status == PigstyStatus.Broken);

    /// <summary>The player can do something here today.</summary>
    public bool NeedsHelp => !IsVisited && (IsHungry || IsBroken);
}

[JsonSourceGenerationOptions(IgnoreReadOnlyProperties = true)]
[JsonSerializable(typeof(FarmDetails))]
[JsonSerializable(typeof(FriendFarms))]
public sealed partial class PigFarmJson : JsonSerializerContext;
