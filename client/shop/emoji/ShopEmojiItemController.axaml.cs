/*
 * Shows one emoji set as a card with its name, icon, price, gradient background and up to nine
 * emoji pictures. The constructor creates the nine image slots once, and Show refills them for
 * whichever set the card is given. A tap raises Pressed with the set that Show stored in the price
 * control, so Show has to run before a tap can pass one on.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A set of emoji on its shelf. A tap on its pictures opens a larger view.</summary>
public partial class ShopEmojiItemController : View
{
    private const int Shown = 9;

    public ShopEmojiItemController()
    {
        InitializeComponent();
        showBtn.Click += (_, _) => Pressed?.Invoke(price.Item!);
        for (int i = 0; i < Shown; i++)
        {
            emoji.Children.Add(new Image { Height = 48, Margin = new Thickness(3, 5) });
        }
    }

    public event Action<SetEmojiItem>? Pressed;

    /// <summary>The ground of a set, in its colours.</summary>
    public static IBrush PaperOf(SetEmojiItem set) => new LinearGradientBrush
    {
        StartPoint = new RelativePoint(0, 0, RelativeUnit.Relative),
        EndPoint = new RelativePoint(0, 1, RelativeUnit.Relative),
        GradientStops = { new GradientStop(Color.Parse(set.LineColor), 0), new GradientStop(Color.Parse(set.PaperColor), 0.7) },
    };

    public void Show(SetEmojiItem set)
    {
        price.Item = set;
        nameTxt.Text = LocalizationManager.GetText(set.NameKey);
        iconImg.Source = Runtime.Content.Picture(set.SelectSpr);
        paper.Face = PaperOf(set);
        foreach (var (i, place) in emoji.Children.Cast<Image>().Index())
        {
            // A set of six fills slots 0 to 5 and empties 6 to 8, so no picture of an earlier set
            // stays behind; a tenth emoji is not drawn.
            place.Source = set.emojiItems.ElementAtOrDefault(i) is { } one ? Runtime.Content.Picture(one.spr) : null;
        }
    }
}
