using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The packs of which a share of gems can be fetched each day.</summary>
public sealed record GemPackKind(IAPProductType Product, int Days, string Title, string Picture)
{
    public static readonly GemPackKind Weekly = new(IAPProductType._weeklyGemPack, 7, "shop_weekly_pack", "ui/gems/2.webp")
    {
        Key = PlayerParameterCode.WeeklyGemPack,
        Table = static () => IngameManager.instance.weeklyGemPackConfig,
        Own = static () => Me.WeeklyGemPack,
        Claim = static (ok, error) => Api.ClaimWeeklyGemPack(Me.UserId, ok, error),
    };

    public static readonly GemPackKind Monthly = new(IAPProductType._monthlyGemPack, 30, "shop_monthly_pack", "ui/gems/4.webp")
    {
        Key = PlayerParameterCode.MonthlyGemPack,
        Table = static () => IngameManager.instance.monthlyGemPackConfig,
        Own = static () => Me.MonthlyGemPack,
        Claim = static (ok, error) => Api.ClaimMonthlyGemPack(Me.UserId, ok, error),
    };

    /// <summary>The key under which answers hold the player's own pack.</summary>
    public required byte Key { get; init; }
    public required Func<GemPackConfig> Table { get; init; }
    public required Func<UserWeeklyMonthlyGemPack> Own { get; init; }

    /// <summary>Fetches today's share.</summary>
    public required SendOperation Claim { get; init; }
}
