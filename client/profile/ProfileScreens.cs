namespace Velmora.Client;

/// <summary>Players.</summary>
internal static class ProfileScreens
{
    public static readonly PopupItem[] All = [];
}
