namespace Velmora.Client;

/// <summary>Start, login, settings.</summary>
internal static class StartupScreens
{
    public static readonly PopupItem[] All = [];
}
