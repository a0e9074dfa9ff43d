using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Staff set the timed features. What they leave out stays as it is, and the window is checked once it is complete.</summary>
internal static class EventStaff
{
    private const int LongestKey = 100;
    private const long Minute = 60_000;

    public static StaffCommand[] Of(Timetable timetable, GameServer server) =>
        [.. EventSetter.All.Select(setter => new StaffCommand(setter.Command, r => Set(timetable, server, r, setter)))];

    private static void Set(Timetable timetable, GameServer server, Request request, EventSetter setter)
    {
        object?[] values = request.Get<object?[]>(AdminKey.Values);
        if (values.Length != setter.Values.Length)
        {
            throw Request.Malformed();
        }

        var typed = new Typed(setter.Values.Zip(values).ToDictionary(static v => v.First, static v => v.Second));
        if (timetable.Current(setter.Event) is not { } season)
        {
            throw Staff.Invalid();
        }

        var times = setter == EventSetter.Tournament ? Tournament(season.Times, typed) : Window(season.Times, typed);
        var wanted = season with
        {
            Times = times,
            IsRepairing = typed.Of(ScheduleValue.IsRepairing, season.IsRepairing),
            NameKey = Name(ScheduleValue.EventName, season.NameKey),
            ItemNameKey = Name(ScheduleValue.ItemName, season.ItemNameKey),
        };
        if (!Clock.IsDate(times.Watch) || !Clock.IsDate(times.Final) || !timetable.Change(setter.Event, wanted))
        {
            throw Staff.Invalid();
        }

        server.Accounts.Log(request.Account, "Schedule", 0, times.Start, $"{setter.Event.Name} {times.Start} {times.Stop}", request.Account);
        request.Answer();

        string Name(ScheduleValue value, string known) => typed.Of(value, "") is { Length: > 0 } name ? name.Length <= LongestKey ? name : throw Request.Malformed() : known;
    }

    /// <summary>
    /// A time that the command leaves out keeps its distance from the start or the end. So do all other times when another season is meant.
    /// </summary>
    private static EventTimes Window(EventTimes known, Typed typed)
    {
        long start = typed.Time(ScheduleValue.Start, known.Start) ?? known.Start;
        long stop = typed.Time(ScheduleValue.Stop, known.Stop) ?? known.Stop;
        bool isSame = start < known.Stop;
        long watch = typed.Time(ScheduleValue.Watch, known.Watch)
            ?? (isSame && typed.Has(ScheduleValue.Watch) ? Math.Min(known.Watch, start) : start - (known.Start - known.Watch));
        long final = typed.Time(ScheduleValue.Final, known.Final)
            ?? (isSame && typed.Has(ScheduleValue.Final) ? Math.Max(known.Final, stop) : stop + (known.Final - known.Stop));
        return new(watch, start, stop, stop, final);
    }

    private static EventTimes Tournament(EventTimes known, Typed typed)
    {
        long watch = typed.Time(ScheduleValue.Watch, known.Watch) ?? known.Watch;
        return new(
            watch, At(ScheduleValue.StartMinute, known.Start), At(ScheduleValue.LastEntryMinute, known.LastEntry), At(ScheduleValue.StopMinute, known.Stop), At(ScheduleValue.FinalMinute, known.Final));

        long At(ScheduleValue value, long before) => watch + (typed.Of(value, EventSetter.NoMinute) is var minutes and not EventSetter.NoMinute ? minutes * Minute : before - known.Watch);
    }

    /// <summary>The values of a command, each of the very kind that belongs to it.</summary>
    private sealed record Typed(Dictionary<ScheduleValue, object?> Values)
    {
        public bool Has(ScheduleValue value) => Values.ContainsKey(value);

        public T Of<T>(ScheduleValue value, T fallback) => !Values.TryGetValue(value, out object? found) ? fallback : found is T typed ? typed : throw Request.Malformed();

        /// <summary>Null when nothing new was typed.</summary>
        public long? Time(ScheduleValue value, long known) => Of(value, known) is var time && time != known && time is not (long.MinValue or long.MaxValue) ? time : null;
    }
}
