namespace Velmora.Client;

/// <summary>Tells when the timed features run, as this game knows it.</summary>
public sealed class ToolAdminGetEventInfoPopup : AdminMenu
{
    internal static readonly (string Caption, Func<DataCenter, string> Tell)[] Boxes =
    [
        ("adtool_event_tournament", static d => $"StartTournamentMillisecond: \n{D(d.Tournament.Start)}\n\nStopTournamentMillisecond: \n{D(d.Tournament.Stop)}\n\nTournamentSeason: \n{d.Tournament.Season}\n\n"),
        ("adtool_event_rank", static d => $"StartRankDatetime: \n{D(d.Rank.Start)}\n\nStopRankDatetime: \n{D(d.Rank.Stop)}\n\nIsRepairing: {d.Rank.IsRepairing}"),
        ("adtool_event_krostel", static d => $"StartKrostelMillisecond: \n{D(d.Krostel.Start)}\n\nStopKrostelMillisecond: \n{D(d.Krostel.Stop)}\n\n"),
        ("adtool_event_items", static d =>
            $"StartEventItemMillisecond: \n{D(d.EventItem.Start)}\nStopEventItemMillisecond: \n{D(d.EventItem.Stop)}\nFinalResultsAwardsGivenMillisecond: \n{D(d.EventItem.Final)}\n"
            + $"EventNameKey: \n{d.EventNameKey}\nEventItemNameKey: \n{d.EventItemNameKey}\n"),
        ("adtool_event_bundles", static d =>
            $"StartSpecialBundleMillisecond: \n{D(d.SpecialBundle.Start)}\nStopSpecialBundleMillisecond: \n{D(d.SpecialBundle.Stop)}\n"
            + $"FinalSpecialBundleResultsAwardsGivenMillisecond: \n{D(d.SpecialBundle.Final)}"),
        ("adtool_event_gifting", static d =>
            $"StartGiftingEventMillisecond: \n{D(d.GiftingEvent.Start)}\nStopGiftingEventMillisecond: \n{D(d.GiftingEvent.Stop)}\nSeason: {d.GiftingEvent.Season}"),
        ("adtool_event_wheel", static d => $"StartLuckyWheelMillisecond: \n{D(d.LuckyWheel.Start)}\nStopLuckyWheelMillisecond: \n{D(d.LuckyWheel.Stop)}\nSeason: {d.LuckyWheel.Season}"),
        ("adtool_event_puzzle", static d =>
            $"StartPuzzleMillisecond: \n{D(d.Puzzle.Start)}\nStopPuzzleMillisecond: \n{D(d.Puzzle.Stop)}\nStopWatchPuzzleMillisecond: \n{D(d.Puzzle.Final)}\n"
            + $"IsRepairing: \n{d.Puzzle.IsRepairing}\nSeason: {d.Puzzle.Season}"),
        ("adtool_event_newyear", static d => $"Time start: \n{D(d.NewYearChallenges.Start)}\nTime stop: \n{D(d.NewYearChallenges.Stop)}\nTime final: \n{D(d.NewYearChallenges.Final)}\n"),
        ("adtool_event_calendar", static d => $"Time start: \n{D(d.CalendarCheckIn.Start)}\nTime stop: \n{D(d.CalendarCheckIn.Stop)}\n"),
        ("adtool_event_gems", static d => $"Time start: \n{D(d.SpendGems.Start)}\nTime stop: \n{D(d.SpendGems.Stop)}\nTime final: \n{D(d.SpendGems.Final)}\n"),
    ];

    public ToolAdminGetEventInfoPopup()
        : base("adtool_event_info") => Groups = [new(null, Array.ConvertAll(Boxes, static b => new MenuButton(b.Caption, () => AdminCall.Tell(b.Tell(Data)))))];

    private static string D(long milliseconds) => AdminTime.Write(milliseconds, AdminTime.Second);
}
