/*
 * Registers the main screen with a factory, so the popup is built only when that is called.
 */
namespace Velmora.Client;

/// <summary>Main screen, rooms and tournaments.</summary>
internal static class LobbyScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.MainScreen, static () => new MainScreenPopup(), ShowType.View, Hud.Avatar | Hud.TopBar | Hud.BottomBar),
    ];
}
