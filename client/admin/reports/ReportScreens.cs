namespace Velmora.Client;

/// <summary>What the staff can look up.</summary>
internal static class ReportScreens
{
    public static readonly PopupItem[] All = [];
}
