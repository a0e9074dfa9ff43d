/*
 * Shows help pages of pictured rules, one page for each tab. Opening the popup and changing the
 * tab both look the page up in Pages by index, so the tabs must stand in the same order as the
 * arrays.
 */
namespace Velmora.Client;

/// <summary>How tournaments go, how one comes up in them, and what they pay.</summary>
public partial class TournamentInfoPopup : PopupBase
{
    /// <summary>Where chips and points are explained.</summary>
    public const int ScoresPage = 1;

    /// <summary>
    /// ScoresPage is an index into this array and has to follow if the pages are reordered.
    /// </summary>
    private static readonly Rule[][] Pages =
    [
        [
            new("tournament_help_register", Picture: "object/ticket.webp"),
            new("tournament_help_play", Picture: "ui/cards.webp"),
            new("tournament_help_buyback", Picture: "object/gem.webp"),
            new("tournament_help_end", Picture: "object/stopwatch.webp"),
        ],
        [
            new("tournament_help_chips", Picture: "ui/chip/red.webp"),
            new("tournament_help_points", Picture: "object/medal-gold.webp"),
            new("tournament_help_score", Picture: "object/chart-up.webp"),
        ],
        [
            new("tournament_help_pool", Picture: "object/money-bag.webp"),
            new("tournament_help_places", Picture: "object/trophy.webp"),
            new("tournament_help_mail", Picture: "object/mail-arrived.webp"),
        ],
    ];

    public TournamentInfoPopup()
    {
        InitializeComponent();
        // With no tab selected the index is -1, which Max turns into the first page.
        tabs.SelectionChanged += (_, _) => page.Show(Pages[Math.Max(0, tabs.SelectedIndex)], isTurned: true);
    }

    /// <param name="data">The page to open, if not the first.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Only an array of exactly one int picks a page, and it must be 0 to 2; null or any other
        // shape opens the first.
        int first = data is [int index] ? index : 0;
        ChangeButtonStage(first);
        // Needed even after the tab is set, since selecting the tab that is already selected
        // raises no event.
        page.Show(Pages[first], isTurned: false);
    }

    public void ChangeButtonStage(int index) => tabs.SelectedIndex = index;
}
