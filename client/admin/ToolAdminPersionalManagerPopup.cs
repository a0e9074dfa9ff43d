using Avalonia.Controls;
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The console of one player.</summary>
public sealed class ToolAdminPersionalManagerPopup : ToolAdmin
{
    private readonly PlayerConsolePanel panel = new();
    private readonly AdminMenuPanel menu;

    public ToolAdminPersionalManagerPopup()
        : base("adtool_person")
    {
        NeedsArguments = true;
        menu = new AdminMenuPanel
        {
            Columns = 3,
            Groups =
            [
                new("adtool_group_act",
                    Open("adtool_edit", PopupType.A_EditInfomation, static u => [u]),
                    Open("adtool_edit_role", PopupType.A_ChangeUserRole, static u => [u]) with { Weakest = UserRole.Administrator },
                    Open("adtool_send_mail", PopupType.A_SendMail, static u => [u.UserId]),
                    Open("adtool_ban_user", PopupType.A_BanUser, static u => [u, BanUserPopup.Normal]),
                    Open("adtool_ban_chat", PopupType.A_BanUser, static u => [u, BanUserPopup.Chat]),
                    Do("adtool_disconnect", Disconnect),
                    Do("adtool_unban_user", static u => Unban(u, Code.BanNormal, "popup_adtool_unbanacc_txt")),
                    Do("adtool_unban_chat", static u => Unban(u, Code.BanChat, "popup_adtool_unbanacc_txt1")),
                    new("adtool_login_as", PressLogin) { Weakest = UserRole.Administrator },
                    Open("adtool_force_update", PopupType.A_ForceUpdate, static u => [u]),
                    Open("adtool_special_bundle", PopupType.A_AddSpecialBundleUser, static u => [u]),
                    Open("adtool_puzzle_bundle", PopupType.A_AddPuzzleBundleUser, static u => [u]) with { Weakest = UserRole.Administrator },
                    Do("adtool_reset_offers", static u => new(AdminToolCommand.ResetAllFTBUser) { [AdminKey.UserId] = u.UserId, Asks = true, Success = "adtool_done", Failure = "adtool_failed" })),
                new("adtool_group_order",
                    Open("adtool_bans", PopupType.A_GetAllBan, static u => [u.UserId]),
                    Open("adtool_reports", PopupType.A_GetAllReport, static u => [u.UserId]),
                    Open("adtool_names", PopupType.A_GetHistoryChangeDisplayNameUser, static u => [u]),
                    Open("adtool_blocked_all", PopupType.A_GetAllBlockMessage, static u => [u.UserId, 0]),
                    Open("adtool_blocked_bad", PopupType.A_GetAllBlockMessage, static u => [u.UserId, 1]),
                    Open("adtool_blocked_sell", PopupType.A_GetAllBlockMessage, static u => [u.UserId, 2]),
                    Open("adtool_same_ip", PopupType.A_GetAllSparkIPSameIP, static u => [u, AdminToolCommand.GetAllSparkIPSameIP]),
                    Open("adtool_same_device", PopupType.A_GetAllSparkIPSameIP, static u => [u, AdminToolCommand.GetAllSparkDeviceInfoSameDeviceInfo]),
                    Open("adtool_devices", PopupType.A_GetDeviceInfoUserPopup, static u => [u])),
                new("adtool_group_money",
                    Open("adtool_currency_log", PopupType.A_GetCurrencyLog, u => [u, false, panel.Month]),
                    Open("adtool_shop_log", PopupType.A_GetCurrencyLog, static u => [u, true]),
                    Open("adtool_tournament_log", PopupType.A_TournamentCurrencyPopup, static u => [u]),
                    Open("adtool_staff_currencies", PopupType.A_GetAdminCurrencyUserLog, static u => [u, false]),
                    Open("adtool_receipts", PopupType.A_GetIAPReceipt, static u => [u.UserId]),
                    Open("adtool_transactions", PopupType.A_GetTransactionHistory, static u => [u.UserId]),
                    Open("adtool_offers", PopupType.A_GetFTBUser, static u => [u]),
                    Open("adtool_gifts_sent", PopupType.A_GetGiftingUser, static u => [AdminToolCommand.GetGiftingUserSend, u.UserId]),
                    Open("adtool_gifts_received", PopupType.A_GetGiftingUser, static u => [AdminToolCommand.GetGiftingUserRecv, u.UserId])),
                new("adtool_group_play",
                    Open("adtool_player_stat", PopupType.A_GetPlayerStat, static u => [u]),
                    Open("adtool_hands", PopupType.A_GetUserHandLog, static u => [u]),
                    Open("adtool_new_year", PopupType.A_GetEventNewYearChallenges, static u => [AdminToolCommand.GetEventNewYearChallenges, u.UserId]),
                    Open("adtool_spend_gems", PopupType.A_GetEventSpendGems, static u => [AdminToolCommand.GetEventSpendGems, u.UserId])),
            ],
        };
    }

    /// <summary>The panel already shows the player, and larger.</summary>
    protected override bool ShowsPlayer => false;

    protected override Control MakeBody() => AdminMenuPanel.Beside(panel, menu);

    protected override void OnShown()
    {
        panel.Show(userUnit);
        menu.Show();
    }

    protected override void PressRefresh() => panel.Show(userUnit);

    private static AdminCall Disconnect(UserUnit user) => new(AdminToolCommand.ForceDisconnectUser)
    {
        [AdminKey.UserId] = user.UserId,
        Question = "popup_adtool_forceDis_question",
        Success = "popup_adtool_forceDis_success",
        Failure = "popup_adtool_forceDis_fail",
    };

    private static AdminCall Unban(UserUnit user, byte kind, string done) => new(AdminToolCommand.UnBanUser)
    {
        [AdminKey.UserId] = user.UserId,
        [AdminKey.User] = BanUserPopup.Record(kind, true),
        Question = "popup_adtool_unbanacc_question",
        Success = done,
    };

    private void PressLogin()
    {
        if (userUnit is { } user)
        {
            PopupManager.Ask("popup_adtool_login_question", () => LoginPopup.LogInAs(user.UserId));
        }
    }

    /// <summary>Without a player the buttons do nothing.</summary>
    private MenuButton Open(string caption, PopupType type, Func<UserUnit, object?[]> arguments) => new(caption, () =>
    {
        if (userUnit is { } user)
        {
            PopupManager.ShowPopup(type, arguments(user));
        }
    });

    private MenuButton Do(string caption, Func<UserUnit, AdminCall> call) => new(caption, () =>
    {
        if (userUnit is { } user)
        {
            call(user).Run();
        }
    });
}
