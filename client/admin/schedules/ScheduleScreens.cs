namespace Velmora.Client;

/// <summary>What the staff open, close and send, and how things go.</summary>
internal static class ScheduleScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.A_GetCCUNumber, static () => new GetCCUCountPopup()),
    ];
}
