using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When the main screen may ask for a rating of the game.</summary>
public partial class MainScreenPopup
{
    private const double RateDelay = 1.5;
    private Routine? ckeckingRateApp;

    /// <summary>The player has just risen: a good moment.</summary>
    public static bool NeedRateApp { get => GameManager.instance.needRateApp; set => GameManager.instance.needRateApp = value; }

    /// <summary>Looks whether the moment has come; while the main screen is hidden it has not.</summary>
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

        // What has made the player glad is looked at first.
        yield return Wait.Until(static () => PopupManager.currentPopup == instance);
        RatePopup.Show();
    }
}

public sealed partial class GameManager
{
    internal bool needRateApp { get; set; }
}
