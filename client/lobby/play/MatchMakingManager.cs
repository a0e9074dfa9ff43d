using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Holds the banner that stands over every screen while the player waits for opponents.</summary>
public sealed class MatchMakingManager : View
{
    private readonly MatchMakingController matchMakingController = new() { IsVisible = false };

    public MatchMakingManager()
    {
        Content = matchMakingController;
        matchMakingController.Cancelled += PressCancelMatchMaking;
    }

    /// <summary>A text with the seconds that the player has waited.</summary>
    public static string WaitingText(string key) => LocalizationManager.GetText(key, ("second", $"{Loop.Time - Data.StartMatchingAtFloat:00}"));

    /// <summary>The player no longer wants to wait, or can't: the one way out of the search.</summary>
    public static void CancelMatchMaking() => Api.CancelMatchMaking(static answer =>
    {
        if ((RoomErrorCode)answer.Result != RoomErrorCode.Ok)
        {
            FloatingTextController.ShowFloatingText("popup_general_cant_exit_table");
        }
    });

    protected override void OnEnabled()
    {
        var data = Data;
        ListenAndCall(OnUpdateMatchMaking, h => data.OnUpdateMatchMaking += h, h => data.OnUpdateMatchMaking -= h);
    }

    private void OnUpdateMatchMaking() => matchMakingController.IsVisible = Data.IsMatching;

    private static void PressCancelMatchMaking()
    {
        if (Data.IsMatching)
        {
            CancelMatchMaking();
        }
    }
}
