/*
 * Registers the two ranked and quick play screens as full views with a factory each, where only
 * ranked play adds the chat button.
 */
namespace Velmora.Client;

/// <summary>Quick play and ranked play.</summary>
internal static class PlayScreens
{
    private const Hud Shared = Hud.Avatar | Hud.TopBar | Hud.Back | Hud.BottomBar;

    public static readonly PopupItem[] All =
    [
        new(PopupType.ThirteenCardPlayNow, static () => new ThirteenCardPlayNowPopup(), ShowType.View, Shared),
        new(PopupType.UIPlayRanking, static () => new UIPlayRanking(), ShowType.View, Shared | Hud.Chat),
    ];
}
