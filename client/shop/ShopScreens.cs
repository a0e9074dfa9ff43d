namespace Velmora.Client;

/// <summary>Shops and offers.</summary>
internal static class ShopScreens
{
    public static readonly PopupItem[] All = [];
}
