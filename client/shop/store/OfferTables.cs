/*
 * Builds four config objects once, along with the manager, and hands a reader method of each to a
 * ConfigTable under its own version type.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The tables of what is sold for money beside gems and bundles.</summary>
public sealed partial class IngameManager
{
    public FirstIAPOfferConfig firstIAPOfferConfig { get; } = Table(new FirstIAPOfferConfig(), ConfigGameType.FirstIAPOfferConfigVersion, static t => t.Read);
    public GemPackConfig weeklyGemPackConfig { get; } = Table(new GemPackConfig(), ConfigGameType.WeeklyGemPackConfigVersion, static t => t.ReadWeekly);
    public GemPackConfig monthlyGemPackConfig { get; } = Table(new GemPackConfig(), ConfigGameType.MonthlyGemPackConfigVersion, static t => t.ReadMonthly);
    public DailySpecialItemConfig dailySpecialItemConfig { get; } = Table(new DailySpecialItemConfig(), ConfigGameType.DailySpecialItemConfigVersion, static t => t.Read);

    /// <summary>
    /// The caller picks the method, so one class can serve two tables: GemPackConfig is read by
    /// ReadWeekly in one and ReadMonthly in the other.
    /// </summary>
    private static T Table<T>(T table, ConfigGameType type, Func<T, Func<ConfigJson, Action>> read)
    {
        _ = new ConfigTable(type, read(table));
        return table;
    }
}
