/*
 * Pairs each profile popup type with a factory, so that listing a type here builds no popup yet.
 */
namespace Velmora.Client;

/// <summary>Players.</summary>
internal static class ProfileScreens
{
    /// <summary>
    /// OtherPlayerInfomationPopup serves two types: Profile.Open picks the one built with isAtTable
    /// for a player seen from a seat, and the plain one elsewhere.
    /// </summary>
    public static readonly PopupItem[] All =
    [
        new(PopupType.PlayerInfomation, static () => new PlayerInfomationPopup()),
        new(PopupType.OtherPlayerInfomation, static () => new OtherPlayerInfomationPopup(), isMany: true),
        new(PopupType.OtherP2PPlayerInfomation, static () => new OtherPlayerInfomationPopup(isAtTable: true)),
        new(PopupType.ShowAvatar, static () => new ShowAvatarPopup()),
        new(PopupType.ScreenShot, static () => new ScreenShotPopup()),
        new(PopupType.ChangeAvatar, static () => new ChangeAvatarPopup()),
        new(PopupType.ChangeDisplayName, static () => new ChangeDisplayNamePopup()),
        new(PopupType.ChoosePicture, static () => new ChoosePicturePopup()),
        new(PopupType.CropPicture, static () => new CropPicturePopup()),
    ];
}
