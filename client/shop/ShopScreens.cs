namespace Velmora.Client;

/// <summary>Shops and offers.</summary>
internal static class ShopScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.Shop, static () => new ShopPopup(), ShowType.View, Hud.TopBar | Hud.Back),
        new(PopupType.ConfirmBuyCoin, static () => new ConfirmBuyPackPopup()),
        new(PopupType.ConfirmBuyKey, static () => new ConfirmBuyPackPopup()),
    ];
}
