using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Leads to everything that staff open and close.</summary>
public sealed class ToolAdminSetEventsPopup : AdminMenu
{
    public ToolAdminSetEventsPopup()
        : base("adtool_set_events") => Groups =
    [
        new("adtool_events_play",
            new("adtool_event_rank", PopupType.A_SetRankInfo),
            new("adtool_event_tournament", PopupType.A_SetTournamentInfo),
            new("adtool_event_krostel", PopupType.A_SetKrostelInfo),
            new("adtool_event_items", PopupType.A_SetEventItemInfo),
            new("adtool_event_puzzle", PopupType.A_SetPuzzleInfo),
            new("adtool_event_newyear", PopupType.A_SetNewYearChallenges)),
        new("adtool_events_gifts",
            new("adtool_event_bundles", PopupType.A_SetSpecialBundleInfo),
            new("adtool_event_gifting", PopupType.A_SetGiftingEventInfo),
            new("adtool_event_wheel", PopupType.A_SetLuckyWheelEventInfo),
            new("adtool_event_calendar", PopupType.A_SetEventCalendar),
            new("adtool_event_gems", PopupType.A_SetEventSpendGems)),
        new("adtool_server_title",
            new("adtool_server_close", PopupType.A_SetServerClose) { Colour = "red" },
            new("adtool_server_open", PressStopServerMaintenance) { Colour = "green" }),
    ];

    private void PressStopServerMaintenance() => PopupManager.Ask(
        "popup_adtool_confirm_txt",
        () =>
        {
            var close = CloseLater();
            new AdminCall(AdminToolCommand.StopServerClose)
            {
                Success = SetEventPopup.Done,
                Failure = SetEventPopup.NotDone,
                Done = static () => MaintenanceNotice.Change(false, false, 0, 0),
            }.Run(answered: close);
        },
        accept: "adtool_stop_maintenance");
}
