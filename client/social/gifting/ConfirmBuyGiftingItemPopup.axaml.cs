/*
 * Asks for a last confirmation before a gift card is bought for another player. OnCustomShow takes
 * the receiver and the card from the popup's data, OnTexts draws what depends on the card, and
 * PressOk hands price, request and refusals to Deal.Buy.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The last look at a card before it goes, and a few words to write on it.</summary>
public partial class ConfirmBuyGiftingItemPopup : PopupBase
{
    /// <summary>
    /// Starts from Deal.Sale and sets the answers for two errors of the gifting event.
    /// </summary>
    private static readonly Results Refusals = new(Deal.Sale)
    {
        [GiftingEventErrorCode.UserNotEnoughtGem] = Results.Toast("popup_general_insufficient_gem"),
        [GiftingEventErrorCode.GiftingEventNotStart] = EventPeriod.TellClosed(static () => Data.GiftingEvent),
    };

    private UserUnit? receiver;
    private GiftForMyFriendItem? card;

    public ConfirmBuyGiftingItemPopup()
    {
        InitializeComponent();
        messageField.MaxLength = Constance.MAX_LENGTH_MESSAGE_CONFIRM_GIFT;
        okBtn.Click += (_, _) => PressOk();
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Needs exactly two values with the card second; anything else leaves receiver and card as
        // they were.
        if (data is not [var to, GiftForMyFriendItem chosen])
        {
            return;
        }

        (receiver, card, messageField.Text) = (to as UserUnit, chosen, "");
        // A first value that is no UserUnit makes the receiver null: an empty avatar is drawn, and
        // PressOk then sends nothing.
        uIAvatar.Init(receiver ?? new UserUnit());
        TypeInto(messageField);
        // The card is known only now, so the parts that depend on it are drawn here as well as on
        // a change of texts.
        OnTexts();
    }

    protected override void OnTexts()
    {
        if (card != null)
        {
            itemImg.Asset = card.CardName;
            GiftMailItemController.ShowAll(gifts, card.Gifts);
            itemNameTxt.Text = LocalizationManager.GetText(card.ItemName);
            okBtn.Content = $"{LocalizationManager.GetText("gifting_send_btn")} · {card.Gem:N0}";
            giftingPointTxt.Text = $"+{card.GiftingPoint:N0} {LocalizationManager.GetText("gifting_points_txt")}";
        }
    }

    private void PressOk()
    {
        // The locals hold receiver and card for the request, whatever the fields become later.
        if (receiver is { } to && card is { } chosen)
        {
            string message = messageField.Text ?? "";
            Deal.Buy(
                okBtn, CurrencyType.Gem, chosen.Gem, (ok, error) => Api.GivingGift(to.UserId, chosen.Id, message, ok, error),
                static _ => FloatingTextController.ShowFloatingText("gifting_sent_popup_txt"), Refusals, asked: this);
        }
    }
}
