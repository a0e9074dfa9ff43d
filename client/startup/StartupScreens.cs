/*
 * Ties each startup popup type to a factory that builds its popup, so that whoever looks up a type
 * in the table can make the popup when it is needed.
 */
namespace Velmora.Client;

/// <summary>Start, login, settings.</summary>
internal static class StartupScreens
{
    /// <summary>
    /// Each entry holds a factory, not a finished popup. Type and class names can differ: Setting
    /// builds NewSettingPopup, while PersonalInformation builds SettingPopup. Only SelectLogin
    /// passes a show type.
    /// </summary>
    public static readonly PopupItem[] All =
    [
        new(PopupType.SelectLogin, static () => new SelectLoginPopup(), ShowType.View),
        new(PopupType.Login, static () => new NameLoginPopup()),
        new(PopupType.MaintenancePopup, static () => new MaintenancePopup()),
        new(PopupType.Repairing, static () => new RepairingPopup()),
        new(PopupType.Ban, static () => new BanPopup()),
        new(PopupType.Update, static () => new UpdateNewVersionController()),
        new(PopupType.Setting, static () => new NewSettingPopup()),
        new(PopupType.PersonalInformation, static () => new SettingPopup()),
        new(PopupType.CreateDorvikAccount, static () => new CreateDorvikAccountPopup()),
        new(PopupType.RestoreAccount, static () => new RestoreAccountPopup()),
        new(PopupType.DeleteAccount, static () => new DeleteAccountPopup()),
        new(PopupType.Giftcode, static () => new EnterGiftcodePopup()),
        new(PopupType.Feedback, static () => new FeedbackPopup()),
        new(PopupType.Help, static () => new HelpPopup()),
        new(PopupType.Rate, static () => new RatePopup()),
    ];
}
