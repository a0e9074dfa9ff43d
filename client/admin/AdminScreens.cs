namespace Velmora.Client;

/// <summary>
/// The staff's console. Every screen stands on <see cref="ToolAdmin"/> and is one of four kinds, whose comments show how one is declared:
/// <see cref="AdminMenu"/>, <see cref="AdminForm"/>, <see cref="AdminList{T}"/> and <see cref="AdminText"/>. What they ask for is an <see cref="AdminCall"/>.
/// </summary>
internal static class AdminScreens
{
    private static readonly PopupItem[] Own =
    [
        new(PopupType.A_ToolAdminManager, static () => new ToolAdminManagerPopup()),
        new(PopupType.A_ToolAdminPersionalManager, static () => new ToolAdminPersionalManagerPopup()),
        new(PopupType.A_ManagerGetTop, static () => new ToolAdminGetTopPopup()),
        new(PopupType.A_GetTop, static () => new GetTopPopup()),
        new(PopupType.A_GiftingEvent, static () => new ToolAdminGiftingEventPopup()),
        new(PopupType.A_BanMethods, static () => new ToolAdminBanMethodsPopup()),
        new(PopupType.A_GetAllBan, static () => new GetAllBanPopup()),
        new(PopupType.A_BanUser, static () => new BanUserPopup()),
        new(PopupType.A_BanChatUser, static () => new BanChatPopup()),
        new(PopupType.A_BanIP, static () => new BanIPPopup()),
        new(PopupType.A_BanDeviceInfo, static () => new BanDeviceInfoPopup()),
        new(PopupType.A_UnbanDeviceInfo, static () => new UnbanDeviceInfoPopup()),
        new(PopupType.A_EditInfomation, static () => new EditProfileUserPopup()),
        new(PopupType.A_ChangeDisplayNameUser, static () => new ChangeDisplayNameUserPopup()),
        new(PopupType.A_ChangeCurrencyUser, static () => new ChangeCurrencyUserPopup()),
        new(PopupType.A_ChangeUserRole, static () => new ChangeUserRolePopup()),
    ];

    /// <summary>Staff go from a list to a player, to another list and to the next player: the way back leads through all of it.</summary>
    public static readonly PopupItem[] All = [.. Own.Concat(ReportScreens.All).Concat(ScheduleScreens.All).Select(static s => s with { isMany = true })];
}
