/*
 * Offers the sendable cards in a grid of four columns and opens the confirmation for the one that
 * is pressed. Changes in the event's configuration rebuild the grid while the view is enabled.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The cards to send to a player, on that player's profile.</summary>
public sealed class GiftingPopupController : View
{
    private readonly RowList cards = new() { RowHeight = 196, Gap = 10, Columns = 4 };
    private GiftForMyFriendItem[] shown = [];

    public GiftingPopupController()
    {
        cards.Setup(MakeCard, (cell, i) => cell.Item = shown[i]);
        Content = cards;
    }

    /// <summary>The player who gets the cards.</summary>
    public UserUnit? Receiver { get; set; }

    private static GiftingEventConfigGame Table => IngameManager.instance.giftingEventConfigGame;

    protected override void OnEnabled()
    {
        var config = Table;
        ListenAndCall(OnUpdateData, h => config.OnUpdateGifting += h, h => config.OnUpdateGifting -= h);
        cards.ScrollTo(0);
    }

    private void OnUpdateData()
    {
        // Cards under repair are left out, so cell indexes refer to this array and not to the
        // configured list.
        shown = [.. Table.GiftForMyFriendItemLst.Where(static c => !c.IsRepairing)];
        cards.Refresh(shown.Length);
    }

    private GiftingForMyFriendItemController MakeCard()
    {
        var cell = new GiftingForMyFriendItemController();
        // Attached once when the cell is made; the card arrives with the event, so reusing the
        // cell needs no new handler.
        cell.Pressed += card =>
        {
            if (Deal.CanPay(CurrencyType.Gem, card.Gem))
            {
                // The confirmation expects the receiver first and the card second. The receiver is
                // read at the press, not when the cell was made.
                PopupManager.ShowPopup(PopupType.ConfirmGivingGift, [Receiver, card]);
            }
        };
        return cell;
    }
}
