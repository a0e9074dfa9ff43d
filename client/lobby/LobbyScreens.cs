namespace Velmora.Client;

/// <summary>Main screen, rooms and tournaments.</summary>
internal static class LobbyScreens
{
    public static readonly PopupItem[] All = [];
}
