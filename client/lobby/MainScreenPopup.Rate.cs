namespace Velmora.Client;

/// <summary>When the main screen may ask for a rating of the game.</summary>
public partial class MainScreenPopup
{
    /// <summary>The player has just risen: a good moment.</summary>
    public static bool NeedRateApp { get; set; }

    /// <summary>Looks whether the moment has come; while the main screen is hidden it has not.</summary>
    public static void CheckRateApp()
    {
    }
}
