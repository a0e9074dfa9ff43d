/*
 * Puts a panel about the server beside a menu that leads to the other screens of the console. The
 * menu is built once, in the constructor, from buttons that open a popup, some with an argument,
 * and from buttons that send a command directly. The base class checks the role first, then makes
 * the body on first use, and only then calls OnShown, which shows both halves. The buttons made by
 * Update share one pause.
 */
using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The console of the whole server.</summary>
public sealed class ToolAdminManagerPopup : ToolAdmin
{
    /// <summary>
    /// In the unit of Loop.Time, to which it is added.
    /// </summary>
    private const double BetweenUpdates = 10;
    private readonly ServerConsolePanel panel = new();
    private readonly AdminMenuPanel menu;
    /// <summary>
    /// The moment from which the next update may be sent, not the time of the last one. It belongs
    /// to this instance and is shared by the buttons that Update makes; the reset of the offers
    /// doesn't look at it.
    /// </summary>
    private double timerNextPressForceUpdateConfig;

    /// <summary>
    /// The menu is made here and not in a field initializer, because Update is an instance method
    /// and its buttons use this screen's timer. Where several buttons open the same popup, the
    /// number behind it is the argument that tells them apart.
    /// </summary>
    public ToolAdminManagerPopup()
        : base("adtool_server") => menu = new AdminMenuPanel
        {
            Columns = 3,
            Groups =
        [
            new("adtool_group_players",
                new("adtool_ccu_count", PopupType.A_GetCCUNumber, 0),
                new("adtool_player_count", PopupType.A_GetCCUNumber, 1),
                new("adtool_ccu", PopupType.A_GetCCU),
                new("adtool_top", PopupType.A_ManagerGetTop),
                new("adtool_ticked", PopupType.A_GetTickList),
                new("adtool_feedback", PopupType.A_GetFeedback),
                new("adtool_chat", PopupType.Chat),
                new("adtool_social", PopupType.Social),
                new("adtool_stuck_rooms", PopupType.A_GetStuckedRoom, 0)),
            new("adtool_group_order",
                new("adtool_ban_methods", PopupType.A_BanMethods),
                new("adtool_bans", PopupType.A_GetAllBan),
                new("adtool_reports", PopupType.A_GetAllReport),
                new("adtool_top_reports", PopupType.A_GetTopReport),
                new("adtool_blocked_all", PopupType.A_GetAllBlockMessage, 0),
                new("adtool_blocked_bad", PopupType.A_GetAllBlockMessage, 1),
                new("adtool_blocked_sell", PopupType.A_GetAllBlockMessage, 2),
                new("adtool_top_blocked_all", PopupType.A_GetTopBlockMessage, 0),
                new("adtool_top_blocked_bad", PopupType.A_GetTopBlockMessage, 1),
                new("adtool_top_blocked_sell", PopupType.A_GetTopBlockMessage, 2)),
            new("adtool_group_content",
                new("adtool_notify", PopupType.A_NotifyInGame),
                new("adtool_send_mail", PopupType.A_SendMail),
                new("adtool_add_news", PopupType.A_AddNews),
                new("adtool_create_giftcode", PopupType.A_CreateGiftCode),
                new("adtool_giftcodes", PopupType.A_GetGiftCode),
                new("adtool_gifting", PopupType.A_GiftingEvent)),
            new("adtool_group_money",
                new("adtool_receipts", PopupType.A_GetIAPReceipt),
                new("adtool_transactions", PopupType.A_GetTransactionHistory),
                new("adtool_statistics", PopupType.A_GetStatistics)),
            new("adtool_group_staff",
                new("adtool_staff_players", PopupType.A_GetAdminPlayer),
                new("adtool_staff_roles", PopupType.A_GetAdminUser),
                new("adtool_staff_currencies", PopupType.A_GetAdminCurrencyUserLog),
                new("adtool_staff_mails", PopupType.A_GetAdminSendMail)),
            new("adtool_group_server",
                new("adtool_set_events", PopupType.A_SetEvents),
                new("adtool_event_info", PopupType.A_GetEventInfo),
                Update("adtool_update_config", AdminToolCommand.ForceUpdateConfig),
                Update("adtool_update_assets", AdminToolCommand.ForceUpdateAssetBundle),
                Update("adtool_update_texts", AdminToolCommand.ForceUpdateServerLocalization),
                Update("adtool_update_version", AdminToolCommand.ForceUpdateForOneUser, asks: true),
                Update("adtool_update_version_quiet", AdminToolCommand.ForceUpdateAppVersionConfig, asks: true),
                new("adtool_reset_offers", static () => new AdminCall(AdminToolCommand.ResetAllFTB) { Asks = true, Success = "adtool_done", Failure = "adtool_failed" })),
        ],
        };

    /// <summary>
    /// Called once, when the frame is first needed; later shows use the same panel and menu again.
    /// </summary>
    protected override Control MakeBody() => AdminMenuPanel.Beside(panel, menu);

    protected override void OnShown()
    {
        panel.Show();
        menu.Show();
    }

    /// <summary>
    /// Only the panel is shown anew; the menu's buttons stay as they are.
    /// </summary>
    protected override void PressRefresh() => panel.Show();

    /// <summary>
    /// Each of these makes every game ask the server for something, so they share a pause. It begins even if the question before is answered with no.
    /// </summary>
    private MenuButton Update(string caption, AdminToolCommand command, bool asks = false) => new(caption, () =>
    {
        // A press during the pause is dropped without a message. After a press at 100 the timer
        // stands at 110: a press at 105 does nothing, while one at exactly 110 goes through.
        if (timerNextPressForceUpdateConfig > Loop.Time)
        {
            return;
        }

        // Set before the command runs, so that a second press is held off while the question or
        // the answer is still open. A failed command uses up the pause as well.
        timerNextPressForceUpdateConfig = Loop.Time + BetweenUpdates;
        new AdminCall(command) { Asks = asks, Success = "popup_adtool_forceConfig_success", Failure = "popup_adtool_forceConfig_fail" }.Run();
    });
}
