using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Tells when the timed features run, as this game knows it.</summary>
public sealed class ToolAdminGetEventInfoPopup : AdminMenu
{
    private const string Season = "adtool_season";
    private static readonly string Start = SetEventPopup.Captions[ScheduleValue.Start], Stop = SetEventPopup.Captions[ScheduleValue.Stop];
    private static readonly string Final = SetEventPopup.Captions[ScheduleValue.Final], Repairing = SetEventPopup.Captions[ScheduleValue.IsRepairing];

    private static readonly Dictionary<string, Func<EventWindow, EventClock, string>> Values = new()
    {
        [Start] = static (w, clock) => AdminTime.Write(w.Start, clock),
        [Stop] = static (w, clock) => AdminTime.Write(w.Stop, clock),
        [Final] = static (w, clock) => AdminTime.Write(w.Final, clock),
        [Season] = static (w, _) => $"{w.Season}",
        [Repairing] = static (w, _) => AdminLines.Of(w.IsRepairing),
    };

    internal static readonly (string Caption, Func<DataCenter, string> Tell)[] Boxes =
    [
        ("adtool_event_tournament", static d => Tell(d.Tournament, Start, Stop, Season)),
        ("adtool_event_rank", static d => Tell(d.Rank, Start, Stop, Repairing)),
        ("adtool_event_krostel", static d => Tell(d.Krostel, Start, Stop)),
        ("adtool_event_items", static d => $"{Tell(d.EventItem, Start, Stop, Final)}\n{AdminLines.Write(
            (SetEventPopup.Captions[ScheduleValue.EventName], d.EventNameKey ?? ""), (SetEventPopup.Captions[ScheduleValue.ItemName], d.EventItemNameKey ?? ""))}"),
        ("adtool_event_bundles", static d => Tell(d.SpecialBundle, Start, Stop, Final)),
        ("adtool_event_gifting", static d => Tell(d.GiftingEvent, Start, Stop, Season)),
        ("adtool_event_wheel", static d => Tell(d.LuckyWheel, Start, Stop, Season)),
        ("adtool_event_puzzle", static d => Tell(d.Puzzle, Start, Stop, Final, Repairing, Season)),
        ("adtool_event_newyear", static d => TellUtc(d.NewYearChallenges, Start, Stop, Final)),
        ("adtool_event_calendar", static d => TellUtc(d.CalendarCheckIn, Start, Stop)),
        ("adtool_event_gems", static d => TellUtc(d.SpendGems, Start, Stop, Final)),
    ];

    public ToolAdminGetEventInfoPopup()
        : base("adtool_event_info") => Groups = [new(null, Array.ConvertAll(Boxes, static b => new MenuButton(b.Caption, () => AdminCall.TellStaff(b.Tell(Data), b.Caption))))];

    private static string Tell(EventWindow window, params string[] captions) => Write(window, EventClock.Server, captions);

    private static string TellUtc(EventWindow window, params string[] captions) => Write(window, EventClock.Utc, captions);

    private static string Write(EventWindow window, EventClock clock, string[] captions) => AdminLines.Write(captions.Select(c => (c, Values[c](window, clock))));
}
