namespace Velmora.Client;

/// <summary>The hall: which tables there are, and a table of one's own.</summary>
internal static class RoomScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.ThirteenCardSelectRoom, static () => new ThirteenCardSelectRoomPopup(), ShowType.View, Hud.Avatar | Hud.TopBar | Hud.Back),
        new(PopupType.ThirteenCardCreateRoom, static () => new ThirteenCardCreateRoomPopup()),
    ];
}
