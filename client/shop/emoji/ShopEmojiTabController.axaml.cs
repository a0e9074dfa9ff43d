/*
 * Shows one emoji set in detail beside tabs for all the sets on sale. Show rebuilds the tabs and
 * selects one; the selection event leads to PressEmoji, which builds a square per emoji and calls
 * Preview to start the first. The tabs, the array and the squares share their order, so an index
 * into one is valid for the others only while they are rebuilt together.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The larger view of a set of emoji: the chosen one moves, as it will at the table. The other sets stand at its side.</summary>
public partial class ShopEmojiTabController : View
{
    private SetEmojiItem[] all = [];

    public ShopEmojiTabController()
    {
        InitializeComponent();
        sets.SelectionChanged += (_, _) => PressEmoji(sets.SelectedIndex);
    }

    /// <summary>The emoji that moves; -1 for none.</summary>
    public int currentId { get; private set; } = -1;

    public void Show(SetEmojiItem set)
    {
        all = ShopEmojiTabControllerV2.Sets;
        sets.Items.Clear();
        foreach (var each in all)
        {
            sets.Items.Add(new Tab { Picture = Runtime.Content.Picture(each.SelectSpr), Content = LocalizationManager.GetText(each.NameKey) });
        }

        // The operator may have taken back the one that was looked at.
        sets.SelectedIndex = Math.Max(0, Array.IndexOf(all, set));
    }

    protected override void OnTexts()
    {
        if (sets.SelectedIndex >= 0)
        {
            // Selecting a tab again in Show ends in Preview(0), which overwrites currentId, so the
            // moving emoji is remembered first and put back afterwards.
            int moving = currentId;
            Show(all[sets.SelectedIndex]);
            Preview(moving);
        }
    }

    private void PressEmoji(int place)
    {
        // Clearing the tabs can leave nothing selected, which arrives here as -1 and must not
        // index the array.
        if (place < 0)
        {
            return;
        }

        var set = all[place];
        price.Item = set;
        titleTxt.Text = LocalizationManager.GetText(set.NameKey);
        iconImg.Source = Runtime.Content.Picture(set.SelectSpr);
        mainImg.Face = ShopEmojiItemController.PaperOf(set);
        squares.Children.Clear();
        foreach (var (i, emoji) in set.emojiItems.Index())
        {
            var square = new Button { Classes = { "square" }, Content = new StripView { Address = emoji.spr, Loops = 0, Margin = new Thickness(12) } };
            square.Click += (_, _) => Preview(i);
            squares.Children.Add(new Border { Background = SolidColorBrush.Parse(set.SquareColor), CornerRadius = new CornerRadius(18), Child = square });
        }

        Preview(0);
    }

    private void Preview(int place)
    {
        // No selected set, a place outside the set and an emoji under repair all count as not
        // shown; currentId then becomes -1, which matches no square.
        bool isShown = all.ElementAtOrDefault(sets.SelectedIndex)?.emojiItems.ElementAtOrDefault(place) is { IsRepairing: false };
        currentId = isShown ? place : -1;
        foreach (var (i, square) in squares.Children.Index())
        {
            // The casts rely on the nesting built in PressEmoji: a Border around a Button around a
            // StripView.
            var button = (Button)((Border)square).Child!;
            var strip = (StripView)button.Content!;
            button.Classes.Set("on", i == currentId);
            strip.Loops = i == currentId ? -1 : 0;
            strip.Play();
        }
    }
}
