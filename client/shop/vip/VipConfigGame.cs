using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The VIP levels, the packs of VIP experience and the VIPs' calendar. A player's level follows from their experience alone.</summary>
public sealed class VipConfigGame
{
    private readonly List<VipLevelItem> levels = [.. ConfigTable.Author(ConfigGameType.VipLevelConfigVersion, VipLevelItem.Keys)];
    private readonly List<CalendarItem> days = [];

    public VipConfigGame()
    {
        _ = new ConfigTable(ConfigGameType.VipLevelConfigVersion, ReadLevels);
        _ = new ConfigTable(ConfigGameType.ShopVipExpItemConfigVersion, document => ShopVipExpItem.Keys.Overlay(shopVipExpItems, document.Rows("Content")));
        new ConfigTable(ConfigGameType.CalendarConfigVersion, ReadCalendar).OnUpdate += () => OnUpdateCalendarConfig?.Invoke();
    }

    public Action? OnUpdateCalendarConfig;

    /// <summary>One for each level, from 0 on.</summary>
    public IReadOnlyList<VipLevelItem> vipLevelItems => levels;

    public ShopVipExpItem[] shopVipExpItems { get; } = ConfigTable.Author(ConfigGameType.ShopVipExpItemConfigVersion, ShopVipExpItem.Keys);
    public IReadOnlyList<CalendarItem> calendarItems => days;
    public int CoinSubmitCount { get; private set; }

    /// <summary>The level that this much experience has reached.</summary>
    public VipLevelItem GetVipLevelItem(int exp) => VipLevelItem.Reached(levels, exp);

    /// <summary>The nearest there is to that level.</summary>
    public VipLevelItem GetVipLevelItemByLevel(int level) => levels[Math.Clamp(level, 0, levels.Count - 1)];

    private Action ReadLevels(ConfigJson document)
    {
        var rows = document.Rows("Content");
        return rows.Length > 0 ? VipLevelItem.Keys.Fit(levels, rows) : throw new InvalidDataException("There is no level.");
    }

    private Action ReadCalendar(ConfigJson document)
    {
        var (store, count) = (CalendarItem.Keys.Fit(days, document.Rows("Content")), document.Int("CoinSubmitCount"));
        return () =>
        {
            store();
            CoinSubmitCount = count ?? CoinSubmitCount;
        };
    }
}

public sealed partial class IngameManager
{
    public VipConfigGame vipConfigGame { get; } = new();
}
