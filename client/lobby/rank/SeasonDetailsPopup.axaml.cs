/*
 * Explains the ranked season in two tabs, with a countdown, the row of emblems and the rewards of
 * each rank. Each opening returns to the first tab and rebuilds the emblems, while a change of the
 * season only rewrites the texts.
 */
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a season of ranked play is about, and what each rank is worth.</summary>
public partial class SeasonDetailsPopup : PopupBase
{
    public SeasonDetailsPopup()
    {
        InitializeComponent();
        tabs.SelectionChanged += (_, _) => detailPanel.ScrollToTop();
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        PressOverview();
        ShowLadder();
        timeLeft.IsVisible = Data.Rank.IsInit;
        timeLeft.Start(static () => Data.Rank.Left);
    }

    public void PressOverview() => tabs.SelectedIndex = 0;

    public void PressDetail() => tabs.SelectedIndex = 1;

    protected override void OnEnabled()
    {
        // The local keeps one season object for both lambdas, so the handler is removed from the
        // object it was added to.
        var season = Data.Rank;
        Listen(OnTexts, h => season.Changed += h, h => season.Changed -= h);
    }

    protected override void OnTexts()
    {
        seasonTxt.Text = Data.Rank.IsInit ? LocalizationManager.GetText("season_number", ("season", Data.Rank.Season)) : LocalizationManager.GetText("season_none");
        placementTxt.Text = LocalizationManager.GetText("season_first_content", ("hands", Config.winAfterMMR));
    }

    /// <summary>All emblems, from the first to the last.</summary>
    private void ShowLadder()
    {
        ladder.Children.Clear();
        // Ranks that share a picture appear once, and the clearing before it stops a second
        // opening from doubling the row.
        ladder.Children.AddRange(Config.rankItems.Select(static r => r.Spr).Distinct().Select(static spr => new Image { Source = Runtime.Content.Picture(spr) }));
    }
}
