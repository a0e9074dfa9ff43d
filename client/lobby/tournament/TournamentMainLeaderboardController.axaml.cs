/*
 * Shows the top rows of the running or last tournament's board and the player's own row. Show
 * redraws both whenever TournamentView reports a change.
 */
namespace Velmora.Client;

/// <summary>The best fifty of a tournament, with the player's own row below.</summary>
public partial class TournamentMainLeaderboardController : TournamentView
{
    private const int Places = 50;

    public TournamentMainLeaderboardController()
    {
        InitializeComponent();
        // Board is looked up anew for each row, so rows follow a switch between the two boards.
        list.Setup(static () => new TournamentLeaderboardItemController(), static (row, i) => row.Item = Board.Rows[i]);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        list.ScrollTo(0);
    }

    protected override void Show()
    {
        titleTxt.Text = LocalizationManager.GetText(Data.IsTournamentOpen ? "tournament_leaderboard_txt3" : "tournament_result_txt1", Data.ShownTournament.Day);
        mineTournamentLeaderboardItemController.Item = Board.Mine;
        // 12 rows show 12; 80 show 50.
        list.Refresh(Math.Min(Board.Rows.Count, Places));
    }
}
