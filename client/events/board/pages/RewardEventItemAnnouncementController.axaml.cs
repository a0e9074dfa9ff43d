/*
 * Draws one offer that can be had for event items, and exchanges it when its button is pressed.
 * Draw works out from the player's counters how often the offer is left, and asks CanExchange
 * whether the button can be pressed. PressMain has the price confirmed, then claims the gift from
 * the server, and the winnings fly from the place where the gift is shown.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What event items can be exchanged for, and how often still.</summary>
public partial class RewardEventItemAnnouncementController : ItemView<RewardEventItem>
{
    private static readonly Results Refusals = new() { Else = EventPeriod.TellClosed(static () => Data.EventItem, "popup_action_failed") };

    public RewardEventItemAnnouncementController()
    {
        InitializeComponent();
        doiBtn.Picture = Runtime.Content.Picture(ConfigGame.EventItemPicture);
        doiBtn.Click += (_, _) => PressMain();
    }

    private static UserEventItem Mine => Me.UserEventItem;

    /// <summary>The player has enough for it, and it is still to be had.</summary>
    public static bool CanExchange(RewardEventItem offer) =>
        Data.EventItem.Phase is EventPhase.Running or EventPhase.Ended
        && !Catalogue.IsWithdrawn(offer.Gift)
        && Mine.Item >= offer.ValueToDone && offer.Id < Mine.RewardUserEventItems.Length && Mine.RewardUserEventItems[offer.Id] < offer.Max;

    protected override void Draw()
    {
        if (Item is not { } offer)
        {
            return;
        }

        // The counters are looked up by the offer's Id. An Id beyond their end counts as taken 0
        // times here, though CanExchange refuses it. With a Max of 5 and a counter of 3 there are
        // 2 left; a counter above Max gives 0 and not a negative number.
        int left = Math.Max(0, offer.Max - (offer.Id < Mine.RewardUserEventItems.Length ? Mine.RewardUserEventItems[offer.Id] : 0));
        giftMailItemController.Item = offer.Gift;
        remainTimeTxt.Text = LocalizationManager.GetText(
            offer.Type == RewardUserEventItemType.Consumable ? "event_exchange_remaining_daily" : "event_exchange_remaining_total", ("remaining", $"{left:N0}"));
        doiBtn.Content = $"{offer.ValueToDone:N0}";
        doiBtn.IsEnabled = CanExchange(offer);
        (doiBtn.Opacity, goDone.IsVisible) = (left > 0 ? 1 : 0, left == 0);
    }

    /// <summary>The question closes before anything is sent, so that no answer can take its place.</summary>
    private void PressMain()
    {
        // Held in a local, so that the price asked, the Id sent and the gift checked afterwards
        // belong to one offer, even if the row is given another Item meanwhile.
        var offer = Item!;
        Deal.ConfirmPrice($"{offer.ValueToDone:N0} {LocalizationManager.GetText(Data.EventItemNameKey)}", () => Deal.Claim(
            doiBtn,
            (ok, error) => Api.ReceiveEventItemGift(offer.Id, ok, error),
            won =>
            {
                won.Fly(giftMailItemController);
                if (offer.Gift._GiftType is GiftType.AvatarFrame or GiftType.AvatarItem)
                {
                    MusicManager.PlaySFS(MusicType.Avatar_FrameClaim);
                }

                LoginPopup.CheckAnnouncementNotify();
            },
            Refusals));
    }
}
