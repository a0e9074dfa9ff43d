namespace Velmora.Protocol;

/// <summary>What a player's very first purchase brings.</summary>
public sealed class FirstIAPOfferConfig
{
    private static readonly RowMap<FirstIAPOfferConfig> Keys = new RowMap<FirstIAPOfferConfig>()
        .Int("Gem", static (r, v) => r.Gem = v)
        .Long("Gold", static (r, v) => r.Gold = v)
        .Int("Key", static (r, v) => r.Key = v);

    public int Gem { get; private set; }

    /// <summary>Coins.</summary>
    public long Gold { get; private set; }
    public int Key { get; private set; }

    public Action Read(ConfigJson document) => Keys.Overlay(document.Object("Content"), this);
}

/// <summary>A pack that brings gems at once and then each day.</summary>
public sealed class GemPackConfig
{
    private static readonly RowMap<GemPackConfig> Keys = new RowMap<GemPackConfig>()
        .Int("GemClaimNow", static (r, v) => r.GemClaimNow = v, absent: 0)
        .Int("GemPerDay", static (r, v) => r.GemPerDay = v, absent: 0);

    public int GemClaimNow { get; private set; }
    public int GemPerDay { get; private set; }

    public Action ReadWeekly(ConfigJson document) => Keys.Overlay(document.Object("Content"), this);

    /// <summary>This document has no object around the values.</summary>
    public Action ReadMonthly(ConfigJson document) => Keys.Overlay(document, this);
}

/// <summary>What is in the chests of the day.</summary>
public sealed class DailySpecialItemConfig
{
    /// <summary>In the place of a chest's ID: all of them together.</summary>
    public const string AllChests = "0";

    public static readonly RowMap<DailyItem> Keys = new RowMap<DailyItem>()
        .Text("ID", static (r, v) => r.ID = v)
        .Int("Gem", static (r, v) => r.Gem = v)
        .Long("Gold", static (r, v) => r.Gold = v);

    public List<DailyItem> itemConfigs { get; } = [];

    public Action Read(ConfigJson document) => Keys.Fit(itemConfigs, document.Rows("Content"));

    public sealed class DailyItem
    {
        /// <summary>"1", "2" or "3".</summary>
        public string ID { get; internal set; } = "";
        public int Gem { get; internal set; }

        /// <summary>Coins.</summary>
        public long Gold { get; internal set; }
    }
}
