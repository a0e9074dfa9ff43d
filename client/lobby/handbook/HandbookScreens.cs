/*
 * Maps each handbook and mode-note popup type to a factory that builds it.
 */
namespace Velmora.Client;

/// <summary>How the game is played.</summary>
internal static class HandbookScreens
{
    /// <summary>
    /// Static lambdas capture nothing, and each call of one builds a new popup.
    /// </summary>
    public static readonly PopupItem[] All =
    [
        new(PopupType.LobbyHandbook, static () => new LobbyHandbookPopup()),
        new(PopupType.IngameHandbook, static () => new InRoomHandbookPopup()),
        new(PopupType.WarningWTA, static () => new WarningWTAPopup()),
        new(PopupType.Warning1234, static () => new Warning1234Popup()),
        new(PopupType.AnnihilationInstruction, static () => new AnnihilationInstructionPopup()),
    ];
}
