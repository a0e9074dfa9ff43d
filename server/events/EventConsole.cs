using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What the operator can type about the timed features.</summary>
internal static class EventConsole
{
    public static ConsoleCommand[] Of(Timetable timetable) =>
    [
        new("event", "how the timed features stand", words => words is [] ? string.Join('\n', TimedEvent.All.Select(e => Describe(e, timetable.Current(e)))) : null),
        new("event NAME PHASE [FOR]", "begin a phase now (announced, running, ended, over), for so many minutes", words => Enter(timetable, words)),
        new("event NAME next", "go on to the next phase", words => GoOn(timetable, words)),
        new("event NAME repair", "take it out of play, or back in", words => Repair(timetable, words)),
    ];

    private static string? Enter(Timetable timetable, string[] words) =>
        words is [var name, var word, .. { Length: <= 1 } length]
        && ServerConsole.Member<EventPhase>(word) is > EventPhase.Coming and var phase
        && (length is [] || ServerConsole.Minutes(length[0]) != null)
            ? Change(timetable, name, timed => timetable.Enter(timed, phase, length is [var minutes] ? ServerConsole.Minutes(minutes) : null))
            : null;

    private static string? GoOn(Timetable timetable, string[] words) =>
        words is [var name, "next"] ? Change(timetable, name, timed => timetable.Current(timed) is { } season && timetable.Enter(timed, season.Phase + 1)) : null;

    private static string? Repair(Timetable timetable, string[] words) =>
        words is [var name, "repair"] ? Change(timetable, name, timed => timetable.Current(timed) is { } season && timetable.SetTimes(timed, season.Times, !season.IsRepairing)) : null;

    /// <summary>Answers how the event stands then.</summary>
    private static string Change(Timetable timetable, string name, Func<TimedEvent, bool> change)
    {
        if (Array.Find(TimedEvent.All, e => e.Name == name) is not { } timed)
        {
            return $"There is no event {name}, only {string.Join(", ", TimedEvent.All.Select(static e => e.Name))}.";
        }

        bool isDone = change(timed);
        return (isDone ? "" : "Nothing has changed. ") + Describe(timed, timetable.Current(timed));
    }

    private static string Describe(TimedEvent timed, Season? season)
    {
        if (season == null)
        {
            return $"{timed.Name,-12}not set up";
        }

        string repair = season.IsRepairing ? ", under repair" : "";
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{timed.Name,-12}season {season.Number}, {season.Phase.ToString().ToLowerInvariant()} until {DateTime.UnixEpoch.AddMilliseconds(season.Times.EndOf(season.Phase)):yyyy-MM-dd HH:mm} {(timed.Clock == EventClock.Utc ? "UTC" : "in Vietnam")}{repair}");
    }
}
