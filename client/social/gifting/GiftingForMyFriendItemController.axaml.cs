/*
 * Draws one sendable card in the grid and reports a press on its buy button through an event,
 * leaving the purchase to the listener. Draw fills price, points and the coin and key contents
 * from the item.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A card that can be sent, with its price, what the friend finds in it and the points that it brings.</summary>
public partial class GiftingForMyFriendItemController : ItemView<GiftForMyFriendItem>
{
    public GiftingForMyFriendItemController()
    {
        InitializeComponent();
        // Passes the item held at the moment of the click, so a reused cell reports the card it
        // shows now.
        buyBtn.Click += (_, _) => Pressed?.Invoke(Item!);
    }

    public event Action<GiftForMyFriendItem>? Pressed;

    protected override void Draw()
    {
        if (Item is not { } card)
        {
            return;
        }

        (itemImg.Asset, itemNameTxt.Text, buyBtn.Content) = (card.Name, LocalizationManager.GetText(card.ItemName), card.Gem.ToString("N0", CultureInfo.CurrentCulture));
        giftingPointTxt.Text = string.Create(CultureInfo.CurrentCulture, $"+{card.GiftingPoint:N0} {LocalizationManager.GetText("gifting_points_txt")}");
        Show(GiftType.Coin, coinTransf, coinTxt);
        Show(GiftType.Key, keyTransf, keyTxt);

        void Show(GiftType type, Control part, TextBlock text)
        {
            // The last gift of the type wins and amounts are not added up: coins of 100 and then
            // 200 show 200. If there is none, the part is hidden.
            var gift = Array.FindLast(card.Gifts, g => g._GiftType == type);
            (part.IsVisible, text.Text) = (gift != null, CommonHelper.CoinToString(gift?.Value ?? 0));
        }
    }
}
