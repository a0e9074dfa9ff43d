namespace Velmora.Client;

/// <summary>All screens of the game: each subsystem's folder brings its own table, one line for each screen.</summary>
public static class Screens
{
    public static IEnumerable<PopupItem> All =>
    [
        .. ShellScreens.All,
        .. StartupScreens.All,
        .. LobbyScreens.All,
        .. TutorialScreens.All,
        .. RankScreens.All,
        .. PlayScreens.All,
        .. TournamentScreens.All,
        .. RoomScreens.All,
        .. HandbookScreens.All,
        .. TableScreens.All,
        .. ShopScreens.All,
        .. SocialScreens.All,
        .. ProfileScreens.All,
        .. EventScreens.All,
        .. AdminScreens.All,
    ];
}

internal static class ShellScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.MessageBox, static () => new MessageBoxPopup(), isMany: true),
        new(PopupType.WebView, static () => new WebViewPopUp()),
    ];
}
