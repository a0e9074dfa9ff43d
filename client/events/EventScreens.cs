/*
 * Lists the popups for events and quests, each with a factory, so that a screen is built only when
 * its factory runs. Entries without further arguments take the defaults of PopupItem.
 */
namespace Velmora.Client;

/// <summary>Events and quests.</summary>
internal static class EventScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.THG, static () => new THGPopup(), ShowType.View, Hud.TopBar | Hud.Back),
        new(PopupType.Archievement, static () => new AchievementPopup(), ShowType.View, Hud.TopBar | Hud.Back),
        new(PopupType.AnnouncementBoard, static () => new AnnouncementBoardPopup()),
        new(PopupType.PuzzleMiniGame, static () => new PuzzleMinigamePopup()),
        new(PopupType.Attendance, static () => new AttendancePopup()),
        new(PopupType.PigFarm, static () => new PigFarmPopup()),
    ];
}
