namespace Velmora.Client;

/// <summary>Events and quests.</summary>
internal static class EventScreens
{
    public static readonly PopupItem[] All = [];
}
