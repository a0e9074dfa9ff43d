namespace Velmora.Client;

/// <summary>The menu of the top lists.</summary>
public sealed class ToolAdminGetTopPopup : AdminMenu
{
    public ToolAdminGetTopPopup()
        : base("adtool_top") => Groups =
    [
        new("adtool_top_currencies",
            new("currency_Coin", PopupType.A_GetTop, TopItemType.Coin),
            new("currency_Gem", PopupType.A_GetTop, TopItemType.Gem),
            new("currency_PigSkin", PopupType.A_GetTop, TopItemType.PigSkin)),
        new("adtool_top_deeds",
            new("adtool_top_mmr", PopupType.A_GetTop, TopItemType.MMR),
            new("adtool_top_totalpigskin", PopupType.A_GetTop, TopItemType.TotalPigSkin),
            new("adtool_top_thg", PopupType.A_GetTop, TopItemType.THG),
            new("currency_VipExp", PopupType.A_GetTop, TopItemType.VipExp),
            new("adtool_top_spendgem", PopupType.A_GetTop, TopItemType.SpendGem)),
    ];
}
