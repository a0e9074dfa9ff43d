namespace Velmora.Client;

/// <summary>The game has no store that would ask by itself: its own dialog does.</summary>
public static class RateController
{
    public static void ShowRate()
    {
        if (!Me.IsRate)
        {
            PopupManager.ShowPopup(PopupType.Rate);
        }
    }
}
