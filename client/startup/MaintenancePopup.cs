namespace Velmora.Client;

/// <summary>The screen that tells when the server comes back.</summary>
public static class MaintenancePopup
{
    public static bool isShowing { get; set; }
}
