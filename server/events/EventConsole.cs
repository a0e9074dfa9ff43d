using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>What the operator can type about the timed features.</summary>
internal static class EventConsole
{
    public static ConsoleCommand[] Of(Timetable timetable) =>
    [
        new("event", "how the timed features stand", words => Run(timetable, words)),
        new("event NAME PHASE [FOR]", "begin a phase now (announced, running, ended, over), for so many minutes", static _ => null),
        new("event NAME repair", "take it out of play, or back in", static _ => null),
    ];

    /// <summary>Null: the words make no sense, or the feature is not set up.</summary>
    /// <param name="words">All after "event".</param>
    private static string? Run(Timetable timetable, string[] words)
    {
        var timed = words.Length == 0 ? null : Array.Find(TimedEvent.All, e => e.Name == words[0]);
        bool isDone = words switch
        {
            [] => true,
            [_, "repair"] when timed != null && timetable.Current(timed) is { } season => timetable.Set(timed, season.Times, !season.IsRepairing),
            [_, var phase] when timed != null && PhaseOf(phase) is { } next => timetable.Enter(timed, next),
            [_, var phase, var length] when timed != null && PhaseOf(phase) is { } next && ServerConsole.Minutes(length) is { } time => timetable.Enter(timed, next, time),
            _ => false,
        };
        return isDone ? string.Join('\n', TimedEvent.All.Where(e => timed == null || e == timed).Select(e => Describe(e, timetable.Current(e)))) : null;
    }

    private static EventPhase? PhaseOf(string word) =>
        Enum.GetValues<EventPhase>().FirstOrDefault(p => p.ToString().Equals(word, StringComparison.OrdinalIgnoreCase)) is > EventPhase.Coming and var phase ? phase : null;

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
