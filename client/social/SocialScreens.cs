namespace Velmora.Client;

/// <summary>Chat, friends and mail.</summary>
internal static class SocialScreens
{
    public static readonly PopupItem[] All =
    [
        new(PopupType.Chat, static () => new SocialPopup()),
        new(PopupType.Social, static () => new SocialPopup()),
        new(PopupType.Friend, static () => new FriendPopup()),
        new(PopupType.Mail, static () => new MailPopup()),
    ];
}
