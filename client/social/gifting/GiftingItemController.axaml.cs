/*
 * Shows one received gift in the list and redraws itself when the gift is selected or opened.
 * Setting the item moves the subscriptions from the old gift to the new one, and null just ends
 * them.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A gift in the list of those that were received.</summary>
public partial class GiftingItemController : View
{
    public GiftingItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Pressed?.Invoke(Item!);
    }

    public event Action<GiftingItem>? Pressed;

    public GiftingItem? Item
    {
        get;
        set
        {
            // Follow works on the current Item, so the old gift must be released before the field
            // changes and the new one followed after.
            Follow(false);
            field = value;
            Follow(true);
            Draw();
        }
    }

    protected override void OnTexts() => Draw();

    private void Follow(bool isShown)
    {
        // Removing comes first in both cases, so Draw is attached to a gift at most once by this
        // row.
        Item?.OnUpdateIsReading -= Draw;
        Item?.OnUpdateIsRecv -= Draw;
        if (isShown)
        {
            Item?.OnUpdateIsReading += Draw;
            Item?.OnUpdateIsRecv += Draw;
        }
    }

    private void Draw()
    {
        if (Item is not { } gift)
        {
            return;
        }

        dateTimeSendTxt.Text = CustomDateTime.ToPlayer(CustomDateTime.HereAt(gift.TsSend), hasYear: false);
        (giftImg.Asset, giftNameTxt.Text) = (gift.Name, LocalizationManager.GetText(gift.ItemName));
        hasGiftImg.IsVisible = !gift.IsRecv;
        mainImg.Classes.Set("own", gift.IsReading);
    }
}
