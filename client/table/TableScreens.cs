/*
 * Pairs each of the two table popup types with a factory for its screen, both as views.
 */
namespace Velmora.Client;

/// <summary>The card table.</summary>
internal static class TableScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.ThirteenCardRoom, static () => new ThirteenCardRoomPopup(), ShowType.View),
        new(PopupType.SimulateRoom, static () => new SimulateRoomPopup(), ShowType.View),
    ];
}
