/*
 * Shows the tournament's coins, number of players and time left. Opening it asks the server for
 * the figures; the Changed event then redraws everything, while a timer redraws only the clock
 * between those events.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>How the tournament stands, shown to players at its tables.</summary>
public partial class TournamentLeaderboardPopup : PopupBase
{
    private const double Interval = 0.2;

    public TournamentLeaderboardPopup() => InitializeComponent();

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Api.GetTournamentInfo();
    }

    protected override void OnEnabled()
    {
        var tournament = Data.Tournament;
        Listen(OnTexts, h => tournament.Changed += h, h => tournament.Changed -= h);
        RunEvery(Interval, ShowTimeLeft);
    }

    protected override void OnTexts()
    {
        totalCoinTxt.Text = CommonHelper.CoinToString(Data.ShownTournament.Coin);
        totalPlayerCountTxt.Text = Data.ShownTournament.Players.ToString("N0", CultureInfo.CurrentCulture);
        ShowTimeLeft();
    }

    private void ShowTimeLeft()
    {
        var tournament = Data.Tournament;
        // During a repair the clock keeps its last text and visibility.
        if (!tournament.IsRepairing)
        {
            // Running shows the time left, open but not running hides the clock, and no longer
            // open shows that it is completed.
            timeLeft.IsVisible = tournament.IsRunning || !Data.IsTournamentOpen;
            // The cast drops fractions: 59.9 seconds count as 59.
            timeLeftTxt.Text = tournament.IsRunning ? TimeLook.Hours.Write((long)tournament.Left.TotalSeconds) : LocalizationManager.GetText("tournament_completed");
        }
    }
}
