/*
 * Ties each staff popup type to a function that makes its list, in one table. No list is built
 * when the table is created; a call of the function makes a new one, so two openings share no rows
 * or tab choice through it. The functions take no arguments, which is why the lists read theirs
 * later, inside Query and Caption, and not in their constructors.
 */
namespace Velmora.Client;

/// <summary>What the staff can look up.</summary>
internal static class ReportScreens
{
    /// <summary>
    /// A new list needs an entry here to be reached through this table. One type can stand for
    /// several views: A_GetCurrencyLog covers the monthly and the shop log, and A_GetGiftingUser
    /// the cards sent and received, as the arguments decide. The field is readonly, but that
    /// protects only the reference; the entries of the array could still be replaced, so treat it
    /// as fixed.
    /// </summary>
    public static readonly PopupItem[] All =
    [
        new(PopupType.A_GetCCU, static () => new GetCCUPopup()),
        new(PopupType.A_GetLookerRoom, static () => new GetLookerRoomPopup()),
        new(PopupType.A_GetStuckedRoom, static () => new GetStuckedRoomsPopup()),
        new(PopupType.A_DestroyRoom, static () => new DestroyRoomPopup()),
        new(PopupType.A_GetAdminUser, static () => new GetAdminUserPopup()),
        new(PopupType.A_GetAdminPlayer, static () => new GetAdminPlayerPopup()),
        new(PopupType.A_GetAdminSendMail, static () => new GetAdminSendMailPopup()),
        new(PopupType.A_GetAdminCurrencyUserLog, static () => new GetAdminCurrencyUserLogPopup()),
        new(PopupType.A_GetTickList, static () => new GetTickUserPopup()),
        new(PopupType.A_GetHistoryChangeDisplayNameUser, static () => new GetHistoryChangeDisplayNameUserPopup()),
        new(PopupType.A_GetFeedback, static () => new GetFeedbackPopup()),
        new(PopupType.A_GetAllReport, static () => new GetAllReportPopup()),
        new(PopupType.A_GetTopReport, static () => new GetTopReportPopup()),
        new(PopupType.A_GetUserHandLog, static () => new GetUserHandLogPopup()),
        new(PopupType.A_GetCurrencyLog, static () => new GetCurrencyLogUserPopup()),
        new(PopupType.A_TournamentCurrencyPopup, static () => new GetTournamentCurrencyLogUserPopup()),
        new(PopupType.A_GetIAPReceipt, static () => new GetIAPReceiptPopup()),
        new(PopupType.A_GetTransactionHistory, static () => new GetTransactionHistoryPopup()),
        new(PopupType.A_GetGiftCode, static () => new GetGiftCodePopup()),
        new(PopupType.A_GetGiftingUser, static () => new GetGiftingUserPopup()),
        new(PopupType.A_GetGiftingUserLeaderboard, static () => new GetGiftingUserLeaderboardPopup()),
        new(PopupType.A_GetAllBanIP, static () => new GetAllBanIPPopup()),
        new(PopupType.A_GetAllBanDeviceInfo, static () => new GetAllBanDeviceInfoPopup()),
        new(PopupType.A_GetDeviceInfoUserPopup, static () => new GetDeviceInfoUserPopup()),
        new(PopupType.A_GetAllSparkIPSameIP, static () => new GetAllSparkIPSameIPPopup()),
        new(PopupType.A_GetAllBlockMessage, static () => new GetAllBlockMessagePopup()),
        new(PopupType.A_GetTopBlockMessage, static () => new GetTopBlockMessagePopup()),
        new(PopupType.A_GetFTBUser, static () => new GetFTBUserPopup()),
    ];
}
