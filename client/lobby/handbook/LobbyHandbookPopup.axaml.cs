/*
 * Shows the rules in five tabs, each pairing a GameRules list with a picture. Tab changes and each
 * new showing go through Show, and closing runs the caller's callback once.
 */
namespace Velmora.Client;

/// <summary>The rules of the game, to be read before playing.</summary>
public partial class LobbyHandbookPopup : PopupBase
{
    private static readonly (Rule[] Rules, string Picture)[] Pages =
    [
        (GameRules.Start, "ui/mascot.webp"),
        (GameRules.Combinations, "ui/mark.webp"),
        (GameRules.Twos, "object/boom.webp"),
        (GameRules.Results, "object/trophy.webp"),
        (GameRules.Modes, "object/swords.webp"),
    ];

    private Action? callBackWhenHidePopup;

    public LobbyHandbookPopup()
    {
        InitializeComponent();
        tabs.SelectionChanged += (_, _) => Show(Math.Max(0, tabs.SelectedIndex), isTurned: true);
    }

    /// <param name="data">What to do when the handbook closes, if anything.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Missing data or another type gives null, which also drops a callback left from an
        // earlier showing.
        callBackWhenHidePopup = data.ElementAtOrDefault(0) as Action;
        PressTab(0);
        // Setting the tab raises no change if it was already 0, so the page is filled here,
        // without the fade.
        Show(0, isTurned: false);
    }

    public override void OnCustomForceClose()
    {
        var told = callBackWhenHidePopup;
        // Cleared before the call, so a callback that closes this popup again can't run twice.
        callBackWhenHidePopup = null;
        told?.Invoke();
        base.OnCustomForceClose();
    }

    public void PressTab(int index) => tabs.SelectedIndex = index;

    private void Show(int index, bool isTurned)
    {
        page.Show(Pages[index].Rules, isTurned);
        pigIconImg.Source = Runtime.Content.Picture(Pages[index].Picture);
    }
}
