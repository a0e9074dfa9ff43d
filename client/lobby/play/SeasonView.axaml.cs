/*
 * Shows the season's title and either a running countdown or the finished text, never both. Show
 * is given the state from outside and can be called again at each change; the countdown itself
 * asks the season for its remaining time.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The ranked season and how long it still takes to its next change.</summary>
public partial class SeasonView : View
{
    private EventPhase? shown;

    public SeasonView()
    {
        InitializeComponent();
        txteRemaingTimerSeason.Format = static left => LocalizationManager.GetText(
            "rank_play_remaining_txt", ("day", $"{left.Days:00}"), ("hour", $"{left.Hours:00}"), ("minute", $"{left.Minutes:00}"));
    }

    public void Show(EventWindow season, bool isOpen)
    {
        bool isComing = season.Phase < EventPhase.Running;
        txtTitle.Text = LocalizationManager.GetText("rank_play_season_txt", ("rankseason", season.Season));
        txtTitleTimeSeason.Text = LocalizationManager.GetText(isComing ? "rank_play_upcoming_txt" : "rank_play_open_txt");
        finishedTxt.IsVisible = !isOpen && !isComing;
        txtTitleTimeSeason.IsVisible = txteRemaingTimerSeason.IsVisible = !finishedTxt.IsVisible;
        // The shown phase starts as null, so the first call always starts the countdown, and later
        // calls in the same phase leave it running.
        if (season.Phase != shown)
        {
            shown = season.Phase;
            txteRemaingTimerSeason.Start(() => season.Left);
        }
    }
}
