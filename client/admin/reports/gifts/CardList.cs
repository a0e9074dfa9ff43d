using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A list about cards, of all kinds or of one.</summary>
public abstract class CardList<T> : AdminList<T>
{
    private readonly Tabs cards = new() { Classes = { "segment" } };

    protected CardList(string caption)
        : base(caption) => NeedsArguments = true;

    /// <summary>The card that is wanted; -1 is all.</summary>
    protected int type { get; private set; } = -1;

    protected AdminToolCommand adminToolCommand => Argument<AdminToolCommand>(0);

    protected abstract void SetType();

    protected override Control MakeBody()
    {
        cards.Items.Add(new Tab { [!ContentControl.ContentProperty] = Texts.Follow("report_all") });
        foreach (var card in IngameManager.instance.giftingEventConfigGame.GiftForMyFriendItemLst)
        {
            cards.Items.Add(new Tab { Content = new Image { Source = Runtime.Content.Picture(card.Name), Width = 40, Height = 30 }, Tag = card.Id });
        }

        cards.SelectedIndex = 0;
        cards.SelectionChanged += (_, _) =>
        {
            type = (cards.SelectedItem as Control)?.Tag as int? ?? -1;
            SetType();
        };
        DockPanel.SetDock(cards, Dock.Top);
        return new DockPanel { VerticalSpacing = 10, Children = { cards, base.MakeBody() } };
    }
}
