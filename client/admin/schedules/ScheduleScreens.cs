/*
 * Registers the popups for events, messages, gifts and player figures, each as a popup type paired
 * with a function that makes it. Several entries share a class and differ only in what they pass
 * to it: SetEventPopup takes an EventSetter, AddBundlePopup a command and a source of bundles, and
 * EventClaimsPopup an EventClaims record. Supporting another event of these kinds is thus mostly a
 * matter of another entry here.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the staff open, close and send, and how things go.</summary>
internal static class ScheduleScreens
{
    /// <summary>
    /// The third argument of SetEventPopup picks an event's window out of the data center, and its
    /// times fill the form at the start. Tournament, rank and krostel pass none, so their time
    /// entries have no starting value. The puzzle entry must keep its argument: the repairing
    /// switch reads the window without a null check when the setter is Puzzle. The puzzle bundle
    /// passes UserRole.Administrator, where the special bundle leaves the weakest role at its
    /// default.
    /// </summary>
    public static readonly PopupItem[] All =
    [
        new(PopupType.A_SetEvents, static () => new ToolAdminSetEventsPopup()),
        new(PopupType.A_SetTournamentInfo, static () => new SetEventPopup("adtool_event_tournament", EventSetter.Tournament)),
        new(PopupType.A_SetRankInfo, static () => new SetEventPopup("adtool_event_rank", EventSetter.Rank)),
        new(PopupType.A_SetKrostelInfo, static () => new SetEventPopup("adtool_event_krostel", EventSetter.Krostel)),
        new(PopupType.A_SetEventItemInfo, static () => new SetEventPopup("adtool_event_items", EventSetter.EventItem, static d => d.EventItem)),
        new(PopupType.A_SetSpecialBundleInfo, static () => new SetEventPopup("adtool_event_bundles", EventSetter.SpecialBundle, static d => d.SpecialBundle)),
        new(PopupType.A_SetGiftingEventInfo, static () => new SetEventPopup("adtool_event_gifting", EventSetter.Gifting, static d => d.GiftingEvent)),
        new(PopupType.A_SetLuckyWheelEventInfo, static () => new SetEventPopup("adtool_event_wheel", EventSetter.LuckyWheel, static d => d.LuckyWheel)),
        new(PopupType.A_SetPuzzleInfo, static () => new SetEventPopup("adtool_event_puzzle", EventSetter.Puzzle, static d => d.Puzzle)),
        new(PopupType.A_SetEventCalendar, static () => new SetEventPopup("adtool_event_calendar", EventSetter.CalendarCheckIn, static d => d.CalendarCheckIn)),
        new(PopupType.A_SetNewYearChallenges, static () => new SetEventPopup("adtool_event_newyear", EventSetter.NewYearChallenges, static d => d.NewYearChallenges)),
        new(PopupType.A_SetEventSpendGems, static () => new SetEventPopup("adtool_event_gems", EventSetter.SpendGems, static d => d.SpendGems)),
        new(PopupType.A_SetServerClose, static () => new SetServerClosePopup()),
        new(PopupType.A_GetEventInfo, static () => new ToolAdminGetEventInfoPopup()),

        new(PopupType.A_AddNews, static () => new AddNewsMessagePopup()),
        new(PopupType.A_SendMail, static () => new SendMailPopup()),
        new(PopupType.A_NotifyInGame, static () => new NotifyInGamePopup()),
        new(PopupType.A_CreateGiftCode, static () => new CreateGiftCodePopup()),
        new(PopupType.A_ForceUpdate, static () => new ForceUpdatePopup()),
        new(PopupType.A_AddSpecialBundleUser, static () => new AddBundlePopup("adtool_add_bundle", AdminToolCommand.AddSpecialBundle, AddBundlePopup.SpecialBundles)),
        new(PopupType.A_AddPuzzleBundleUser, static () => new AddBundlePopup("adtool_add_puzzle", AdminToolCommand.AddPuzzleBundle, AddBundlePopup.Puzzles, UserRole.Administrator)),

        new(PopupType.A_GetStatistics, static () => new ToolAdminGetStatisticsPopup()),
        new(PopupType.A_GetPlayerStat, static () => new PlayerStatPopup()),
        new(PopupType.A_GetCCUNumber, static () => new GetCCUCountPopup()),
        new(PopupType.A_GetEventNewYearChallenges, static () => new EventClaimsPopup("adtool_newyear_log", EventClaims.NewYear)),
        new(PopupType.A_GetEventSpendGems, static () => new EventClaimsPopup("adtool_gems_log", EventClaims.SpentGems)),
    ];
}
