/*
 * Shows the puzzle event from the shared config table: a card, a board of best times and a tab for
 * each puzzle, and the prizes of the chosen one. OnEnabled listens to the table and to the event's
 * period, then calls Draw, which fits the controls to the table and ends in ShowGame. ShowGame
 * also runs alone when a tab is chosen; it fills `shown`, from which the prize list takes its rows
 * by index.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The puzzle event: the pictures to play or to buy, and for each of them the best times and what they pay.</summary>
public partial class PuzzleAnnouncementController : View
{
    private const int BoardTab = 1;
    private const int PrizeTab = 2;
    private PrizeRow[] shown = [];

    public PuzzleAnnouncementController()
    {
        InitializeComponent();
        period.Window = Data.Puzzle;
        prizes.Setup(static () => new PrizeRowController(), (row, i) => row.Item = shown[i]);
        games.SelectionChanged += (_, _) => ShowGame();
        tabs.SelectionChanged += (_, _) => ShowGame();
    }

    private static PuzzleConfigGame Table => IngameManager.instance.puzzleConfigGame;

    protected override void OnEnabled()
    {
        var config = Table;
        Listen(Draw, h => config.OnPuzzleConfigGameUpdate += h, h => config.OnPuzzleConfigGameUpdate -= h);
        Listen(Draw, h => period.Window.Changed += h, h => period.Window.Changed -= h);
        Run(config.FollowDay());
        Draw();
    }

    protected override void OnTexts() => (about.Title, about.Text) = (LocalizationManager.GetText(Table.EventName), LocalizationManager.GetText(Table.EventDescription));

    private void Draw()
    {
        OnTexts();
        // Cards, boards and tabs grow together, so one index means the same puzzle in all three.
        // None is removed: if the table shrinks from three puzzles to two, the third card gets no
        // item and its tab is hidden.
        while (cards.Children.Count < Table.PuzzleMiniGames.Length)
        {
            cards.Children.Add(new PuzzleSelectItemController());
            boards.Children.Add(new PuzzleLeaderboardAnnouncementController(boards.Children.Count));
            games.Items.Add(new Tab { Content = $"{boards.Children.Count}" });
        }

        foreach (var (i, card) in cards.Children.Cast<PuzzleSelectItemController>().Index())
        {
            card.Item = Table.PuzzleMiniGames.ElementAtOrDefault(i);
            ((Tab)games.Items[i]!).IsVisible = card.Item != null;
        }

        // The operator may have taken the one that was looked at.
        games.SelectedIndex = games.SelectedIndex >= 0 && games.SelectedIndex < Table.PuzzleMiniGames.Length ? games.SelectedIndex : 0;

        ShowGame();
    }

    private void ShowGame()
    {
        // Without a selection the index is -1, which counts as the first puzzle.
        int id = Math.Max(0, games.SelectedIndex);
        games.IsVisible = tabs.SelectedIndex is BoardTab or PrizeTab;
        for (int i = 0; i < boards.Children.Count; i++)
        {
            boards.Children[i].IsVisible = i == id;
        }

        // Zip ends with the shorter list, and a puzzle without prizes gives no rows. `shown` must
        // be set before Refresh, since the row callback reads it.
        shown = PrizeRow.Of(PrizeGroups.LastPlaces.Zip(Table.Prizes.ElementAtOrDefault(id) ?? []));
        prizes.Refresh(shown.Length);
    }
}
