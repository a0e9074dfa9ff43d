/*
 * Puts a row of card tabs above an admin list. On each showing the tabs are compared with the
 * cards in the gifting configuration and rebuilt if these differ. Choosing a tab stores its id in
 * type and then calls SetType, where a subclass decides how its rows follow the choice.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A list about cards, of all kinds or of one.</summary>
public abstract class CardList<T> : AdminList<T>
{
    private readonly Tabs cards = new() { Classes = { "segment" } };
    private List<(int Id, string Name)> offered = [];

    protected CardList(string caption)
        : base(caption) => NeedsArguments = true;

    /// <summary>The card that is wanted; -1 is all.</summary>
    protected int type { get; private set; } = -1;

    protected AdminToolCommand adminToolCommand => Argument<AdminToolCommand>(0);

    protected abstract void SetType();

    protected override Control MakeBody()
    {
        cards.SelectionChanged += (_, _) =>
        {
            // Clearing the tabs leaves no selected tab, which fails the pattern. The comparison
            // with type stops needless work: on the first filling the tab for -1 is selected while
            // type is already -1, so SetType is not called.
            if (cards.SelectedItem is Tab { Tag: int id } && id != type)
            {
                // Stored before the call, because subclasses read type in what SetType sets off.
                type = id;
                SetType();
            }
        };
        DockPanel.SetDock(cards, Dock.Top);
        return new DockPanel { VerticalSpacing = 10, Children = { cards, base.MakeBody() } };
    }

    protected override void OnShown()
    {
        ShowCards();
        base.OnShown();
    }

    /// <summary>The operator may have changed them since the last time: then the choice begins with all of them.</summary>
    private void ShowCards()
    {
        var now = IngameManager.instance.giftingEventConfigGame.GiftForMyFriendItemLst.ConvertAll(static c => (c.Id, c.Name));
        // Ids and names are compared in order, so the same cards in another order also rebuild the
        // tabs. Unchanged cards keep the operator's choice.
        if (now.SequenceEqual(offered))
        {
            return;
        }

        offered = now;
        cards.Items.Clear();
        cards.Items.Add(new Tab { [!ContentControl.ContentProperty] = Texts.Follow("report_all"), Tag = -1 });
        foreach (var (id, picture) in now)
        {
            cards.Items.Add(new Tab { Content = new Image { Source = Runtime.Content.Picture(picture), Width = 40, Height = 30 }, Tag = id });
        }

        // If card 5 was chosen before, this sets type back to -1 through the handler and calls
        // SetType.
        cards.SelectedIndex = 0;
    }
}
