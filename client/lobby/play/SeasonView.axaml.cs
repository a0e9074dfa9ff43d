using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The ranked season and how long it still takes to its next change.</summary>
public partial class SeasonView : View
{
    public SeasonView() => InitializeComponent();

    public void Show(EventWindow season, bool isOpen)
    {
        bool isComing = season.Phase < EventPhase.Running;
        txtTitle.Text = LocalizationManager.GetText("rank_play_season_txt").Replace("#rankseason", season.Season.ToString(CultureInfo.CurrentCulture), StringComparison.Ordinal);
        txtTitleTimeSeason.IsVisible = isOpen || isComing;
        txtTitleTimeSeason.Text = LocalizationManager.GetText(isComing ? "rank_play_upcoming_txt" : "rank_play_open_txt");
        txteRemaingTimerSeason.Text = isOpen || isComing ? Remaining(season.Left) : LocalizationManager.GetText("rank_play_finished_txt");
    }

    private static string Remaining(TimeSpan left) => LocalizationManager.GetText("rank_play_remaining_txt")
        .Replace("#day", left.Days.ToString("00", CultureInfo.CurrentCulture), StringComparison.Ordinal)
        .Replace("#hour", left.Hours.ToString("00", CultureInfo.CurrentCulture), StringComparison.Ordinal)
        .Replace("#minute", left.Minutes.ToString("00", CultureInfo.CurrentCulture), StringComparison.Ordinal);
}
