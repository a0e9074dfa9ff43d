/*
 * Pairs popup types with factories, so a screen is built only when its factory is called; Chat and
 * Social both lead to a SocialPopup.
 */
namespace Velmora.Client;

/// <summary>Chat, friends and mail.</summary>
internal static class SocialScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.Chat, static () => new SocialPopup()),
        new(PopupType.Social, static () => new SocialPopup()),
        new(PopupType.Friend, static () => new FriendPopup()),
        new(PopupType.ConfirmGivingGift, static () => new ConfirmBuyGiftingItemPopup()),
        new(PopupType.GiftingUser, static () => new GiftingUserPopup()),
        new(PopupType.Mail, static () => new MailPopup()),
    ];
}
