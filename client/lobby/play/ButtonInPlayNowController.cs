using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The button of ranked play. While the player waits for opponents it counts the seconds, and takes the wish back.</summary>
public sealed class ButtonInPlayNowController(GameButton button)
{
    /// <summary>How often the screen that shows it refreshes it.</summary>
    public const double Interval = 0.2;

    public void Refresh()
    {
        bool isMatching = Data.IsMatching;
        button.Classes.Set("red", isMatching);
        button.Content = LocalizationManager.GetText(isMatching ? "playnow_cancel_btn" : "playnow_ranked_btn");
        button.SubText = isMatching ? MatchMakingManager.WaitingText("playnow_matchmaking_inprocess") : LocalizationManager.GetText("playnow_classic_txt");
    }
}
