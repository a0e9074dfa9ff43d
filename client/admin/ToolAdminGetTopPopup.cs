/*
 * Offers the top lists in two groups, where each button gets caption and argument from
 * GetTopPopup.Button, so a kind must be in that class's table before it can be placed here.
 */
namespace Velmora.Client;

/// <summary>The menu of the top lists.</summary>
public sealed class ToolAdminGetTopPopup : AdminMenu
{
    public ToolAdminGetTopPopup()
        : base("adtool_top") => Groups =
    [
        new("adtool_top_currencies",
            GetTopPopup.Button(TopItemType.Coin),
            GetTopPopup.Button(TopItemType.Gem),
            GetTopPopup.Button(TopItemType.PigSkin)),
        new("adtool_top_deeds",
            GetTopPopup.Button(TopItemType.MMR),
            GetTopPopup.Button(TopItemType.TotalPigSkin),
            GetTopPopup.Button(TopItemType.THG),
            GetTopPopup.Button(TopItemType.VipExp),
            GetTopPopup.Button(TopItemType.SpendGem)),
    ];
}
