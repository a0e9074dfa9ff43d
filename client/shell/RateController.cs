namespace Velmora.Client;

/// <summary>Asks for a rating in a dialog of the game's own, because there is no store that would ask.</summary>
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
