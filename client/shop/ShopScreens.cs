/*
 * Pairs the popup types of shopping with the functions that build their popups, so a popup is
 * constructed when its function runs and not when the table is loaded.
 */
namespace Velmora.Client;

/// <summary>Shops and offers.</summary>
internal static class ShopScreens
{
    /// <summary>
    /// Coin and key confirmation share one popup class. Rows that end after the function take the
    /// defaults of PopupItem for how they are shown.
    /// </summary>
    public static readonly PopupItem[] All =
    [
        new(PopupType.Shop, static () => new ShopPopup(), ShowType.View, Hud.TopBar | Hud.Back),
        new(PopupType.ConfirmBuyCoin, static () => new ConfirmBuyPackPopup()),
        new(PopupType.ConfirmBuyKey, static () => new ConfirmBuyPackPopup()),
        new(PopupType.EnergyShop, static () => new EnergyShopPopup()),
        new(PopupType.GetCoin, static () => new GetCoinPopup()),
        new(PopupType.RefillCoin, static () => new RefillCoinPopup()),
        new(PopupType.Vip, static () => new VipPopup(), ShowType.View, Hud.TopBar | Hud.Back),
        new(PopupType.TrophyRoom, static () => new TrophyRoomPopup(), ShowType.View, Hud.TopBar | Hud.Back),
        new(PopupType.LootBox, static () => new LootBoxPopup(), ShowType.View, Hud.TopBar | Hud.Back),
    ];
}
