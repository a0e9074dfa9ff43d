namespace Velmora.Client;

/// <summary>Chat, friends and mail.</summary>
internal static class SocialScreens
{
    public static readonly PopupItem[] All = [];
}
