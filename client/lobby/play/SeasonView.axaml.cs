using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The ranked season and how long it still takes to its next change.</summary>
public partial class SeasonView : View
{
    public SeasonView() => InitializeComponent();

    public void Show(SeasonPhase phase)
    {
        txtTitle.Text = LocalizationManager.GetText("rank_play_season_txt")
            .Replace("#rankseason", GameManager.instance.dataCenter.Rank.Season.ToString(CultureInfo.CurrentCulture), StringComparison.Ordinal);
        txtTitleTimeSeason.IsVisible = phase != SeasonPhase.Finished;
        txtTitleTimeSeason.Text = LocalizationManager.GetText(phase == SeasonPhase.Upcoming ? "rank_play_upcoming_txt" : "rank_play_open_txt");
        txteRemaingTimerSeason.Text = SeasonClock.Remaining(phase);
    }
}
