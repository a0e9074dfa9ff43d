/*
 * Shows the rules in two long tabbed pages, joined from the GameRules lists; each showing starts
 * at the first.
 */
namespace Velmora.Client;

/// <summary>The rules of the game, to be looked up at the table.</summary>
public partial class InRoomHandbookPopup : PopupBase
{
    private static readonly Rule[][] Pages = [[.. GameRules.Start, .. GameRules.Combinations], [.. GameRules.Twos, .. GameRules.Results, .. GameRules.Modes]];

    public InRoomHandbookPopup()
    {
        InitializeComponent();
        // SelectedIndex is -1 while no tab is selected, so Max falls back to page 0.
        tabs.SelectionChanged += (_, _) => page.Show(Pages[Math.Max(0, tabs.SelectedIndex)], isTurned: true);
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        tabs.SelectedIndex = 0;
        page.Show(Pages[0], isTurned: false);
    }
}
