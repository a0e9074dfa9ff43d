/*
 * Shows one received gift in full and lets the player claim what is inside. Setting the item
 * follows its received flag, draws everything and scrolls to the top; later changes of the flag
 * update only the buttons. A claim sets that flag once the server has answered.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A gift from a friend: the card, the words on it, and what is inside.</summary>
public partial class GiftingUserDisplayController : View
{
    public GiftingUserDisplayController()
    {
        InitializeComponent();
        recvBtn.Click += (_, _) => PressReceive();
    }

    public GiftingItem? Item
    {
        get;
        set
        {
            // The old gift is released before the field changes; afterwards it could no longer be
            // reached through Item.
            Item?.OnUpdateIsRecv -= ShowButtons;
            field = value;
            Item?.OnUpdateIsRecv += ShowButtons;
            Draw();
            scrollRect.ScrollTo(0);
        }
    }

    protected override void OnTexts() => Draw();

    private void Draw()
    {
        content.IsVisible = Item != null;
        if (Item is not { } gift)
        {
            return;
        }

        gift.FriendUserUnit = Api.GetUserUnitFromUserId(gift.FriendUserId);
        avatarImg.Init(gift.FriendUserUnit);
        // A gift without a card of its own gets the event's card.
        cardMainImg.Asset = gift.CardName.Length > 0 ? gift.CardName : IngameManager.instance.giftingEventConfigGame.CardNameSpr;
        messageTxt.Text = gift.Message.Length > 0 ? gift.Message : LocalizationManager.GetText("gifting_default_card_msg_txt");
        GiftMailItemController.ShowAll(giftMailItemLst, gift.Gifts);
        ShowButtons();
    }

    private void ShowButtons()
    {
        // Not null here: Draw has checked it, and the event comes from the gift that is being
        // followed.
        var gift = Item!;
        recvBtn.IsVisible = noteTxt.IsVisible = !gift.IsRecv;
        // A card that held nothing shows no mark of a claim after it is opened.
        hasRecvBtn.IsVisible = gift.IsRecv && gift.Gifts.Count > 0;
    }

    /// <summary>A gift that was opened already, on another device, brings nothing more.</summary>
    private void PressReceive()
    {
        // Kept for the answer: the player may select another gift meanwhile, and the flag must go
        // to the one that was claimed.
        var gift = Item!;
        Deal.Claim(
            recvBtn,
            (ok, error) => Api.ReceiveGift(gift, ok, error),
            won =>
            {
                won.Fly(giftMailItemLst);
                Open();
            },
            new Results { [GiftingEventErrorCode.GiftHasReceived] = _ => Open() });

        void Open()
        {
            gift.IsRecv = true;
            // Follows the change of the flag, so that the count includes it.
            LoginPopup.CheckGiftingCountNotify();
        }
    }
}
