namespace Velmora.Client;

/// <summary>The staff's console.</summary>
internal static class AdminScreens
{
    public static readonly PopupItem[] All = [];
}
