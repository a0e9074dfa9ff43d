using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When the main screen may ask for a rating of the game.</summary>
public partial class MainScreenPopup
{
    private const double RateDelay = 1.5;
    private Routine? ckeckingRateApp;

    /// <summary>The player has just reached a higher rank: a good moment to ask for a rating.</summary>
    public static bool NeedRateApp { get => GameManager.instance.needRateApp; set => GameManager.instance.needRateApp = value; }

    /// <summary>Asks for a rating if the moment has come. It never has while the main screen is hidden.</summary>
    public static void CheckRateApp()
    {
        if (NeedRateApp && instance is { IsLive: true, ckeckingRateApp: null or { Ended: true } } main)
        {
            main.ckeckingRateApp = main.Run(IECheckRateApp());
        }
    }

    private static IEnumerable<Wait> IECheckRateApp()
    {
        yield return RateDelay;

        // The player first looks at the screen with the good news.
        yield return Wait.Until(static () => PopupManager.currentPopup == instance);
        RatePopup.Show();
    }
}

public sealed partial class GameManager
{
    internal bool needRateApp { get; set; }
}
