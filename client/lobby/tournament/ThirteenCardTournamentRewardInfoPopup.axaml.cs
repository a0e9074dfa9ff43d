/*
 * Shows either the prizes of the open tournament or the results of the last one.
 * OnTournamentUpdate decides between them, and runs when the tab, the tournament or the texts
 * change. Prizes come straight from the tournament's sums; results are asked for with
 * TournamentBoard.AskPlaces, whose Changed event brings them to ShowResults.
 */
using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the places of the running tournament win, and who has won what in the last one.</summary>
public partial class ThirteenCardTournamentRewardInfoPopup : PopupBase
{
    private IReadOnlyList<PrizeRow> prizes = [];

    public ThirteenCardTournamentRewardInfoPopup()
    {
        InitializeComponent();
        prizeList.Setup(static () => new PrizeRowController(), (row, i) => row.Item = prizes[i]);
        resultList.Setup(static () => new TournamentLeaderboardItemController { Classes = { "results" } }, static (row, i) => row.Item = Results.Rows[i]);
        tabs.SelectionChanged += (_, _) => OnTournamentUpdate();
    }

    private static TournamentBoard Results => IngameManager.instance.lastTournamentBoard;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        tabs.SelectedIndex = 0;
    }

    protected override void OnEnabled()
    {
        // Locals, so that the handlers are removed from the same objects, whatever the properties
        // return later.
        var (tournament, results) = (Data.Tournament, Results);
        Listen(ShowResults, h => results.Changed += h, h => results.Changed -= h);
        ListenAndCall(OnTournamentUpdate, h => tournament.Changed += h, h => tournament.Changed -= h);
    }

    protected override void OnTexts() => OnTournamentUpdate();

    private void OnTournamentUpdate()
    {
        // Until the tournament is initialised the popup stays as it is; Changed runs this method
        // again.
        if (!Data.Tournament.IsInit)
        {
            return;
        }

        tabs.IsVisible = Data.IsTournamentOpen;
        // When no tournament is open, the tabs are hidden and the last one's results show,
        // whichever tab is selected.
        bool isOpen = Data.IsTournamentOpen && tabs.SelectedIndex == 0;
        var sums = isOpen ? Data.ThisTournament : Data.LastTournament;
        panel.Header = LocalizationManager.GetText(isOpen ? "tournament_prize_txt" : "tournament_prize_detail_txt");
        dateTxt.Text = LocalizationManager.GetText("tournament_day_txt", sums.Day);
        statusTxt.Text = LocalizationManager.GetText(!isOpen ? "tournament_status_complete_txt" : Data.Tournament.Phase switch
        {
            EventPhase.Announced => "tournament_status_coming_txt",
            EventPhase.Ended => "tournament_summary",
            _ => "tournament_status_running_txt",
        });
        statusChip.Classes.Set("green", isOpen);
        totalPlayerCountTxt.Text = LocalizationManager.GetText("popup_total_txt", ("sum", sums.Players.ToString("N0", CultureInfo.CurrentCulture)));
        coinTxt.Text = CommonHelper.CoinToString(sums.Coin);
        (gemTxt.Text, pigSkinTxt.Text) = (sums.Gem.ToString("N0", CultureInfo.CurrentCulture), sums.PigSkin.ToString("N0", CultureInfo.CurrentCulture));
        (prizeList.IsVisible, results.IsVisible) = (isOpen, !isOpen);
        if (isOpen)
        {
            // Set before Refresh, because the rows read prizes by index.
            prizes = sums.Prizes(isWhole: true);
            prizeList.Refresh(prizes.Count);
        }
        else
        {
            // May run on each update, since AskPlaces sends nothing for a finished date that is
            // loaded or on its way. No Changed follows for a loaded one, so ShowResults is called
            // here to draw what is known.
            Results.AskPlaces(Data.LastTournamentKey);
            ShowResults();
        }
    }

    private void ShowResults()
    {
        // Who took no part has no place to look for.
        mineRow.Item = Results.Mine is { Top: >= 0 } mine ? mine : null;
        resultList.Refresh(Results.Rows.Count);
    }
}
