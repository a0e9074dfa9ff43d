/*
 * Builds a form from the values that an EventSetter lists and sends them back under that setter's
 * command. Make chooses an entry for each value, and fields keeps the entries by value so that
 * rules can compare one with another. With a known window, the time entries begin with its times;
 * an empty one counts as the setter's NoTime. Order finally reads the entries and makes the call.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Sets when a timed feature runs: the form of all of them. What is left empty stays as it is.</summary>
public sealed class SetEventPopup : AdminForm
{
    /// <summary>
    /// These two text keys are also used by the other forms for news, gift codes, notices and mail,
    /// so a change here shows there as well.
    /// </summary>
    public const string Done = "adtool_done";
    public const string NotDone = "adtool_failed";

    internal static readonly Dictionary<ScheduleValue, string> Captions = new()
    {
        [ScheduleValue.Watch] = "adtool_watch",
        [ScheduleValue.Start] = "adtool_start",
        [ScheduleValue.Stop] = "adtool_stop",
        [ScheduleValue.Final] = "adtool_final",
        [ScheduleValue.LastEntryMinute] = "adtool_minute_entry",
        [ScheduleValue.StartMinute] = "adtool_minute_start",
        [ScheduleValue.StopMinute] = "adtool_minute_stop",
        [ScheduleValue.FinalMinute] = "adtool_minute_final",
        [ScheduleValue.IsRepairing] = "adtool_repairing",
        [ScheduleValue.EventName] = "adtool_event_name",
        [ScheduleValue.ItemName] = "adtool_item_name",
    };

    private readonly Dictionary<ScheduleValue, FormEntry> fields = [];
    private readonly EventSetter setter;
    /// <summary>
    /// Asks for the window anew at each call, so the times come from Data as it is then and not as
    /// it was when the form was built.
    /// </summary>
    private readonly Func<EventWindow>? window;

    /// <param name="known">Gives the times that the form begins with. Without it, the form keeps what was last typed.</param>
    public SetEventPopup(string caption, EventSetter setter, Func<DataCenter, EventWindow>? known = null)
        : base(caption)
    {
        this.setter = setter;
        window = known == null ? null : () => known(Data);
        // The form shows the values sorted by their enum numbers, whatever order the setter lists
        // them in. Rules may name an entry that is added later, because they look it up only when
        // they run.
        foreach (var value in setter.Values.Order())
        {
            fields[value] = Add(Make(value));
        }

        (HasClear, Ends, Call) = (true, FormEnd.Answered, Order);
    }

    /// <summary>
    /// Stop is refused when it lies before Start; equal times pass. The rules for Stop, StopMinute
    /// and FinalMinute look up the entries they name, so a setter that lists one of these must list
    /// those too, or the lookup throws. With a start minute of 600, a stop minute of 540 is an
    /// order error and 600 is not.
    /// </summary>
    private FormEntry Make(ScheduleValue value) => value switch
    {
        ScheduleValue.Watch => Time(value, static w => w.Watch),
        ScheduleValue.Start => Time(value, static w => w.Start),
        ScheduleValue.Stop => Time(value, static w => w.Stop, stop => stop < TimeOf(ScheduleValue.Start)),
        ScheduleValue.Final => Time(value, static w => w.Final),
        ScheduleValue.IsRepairing => new SwitchEntry(Captions[value]) { Begins = setter == EventSetter.Puzzle ? () => window!().IsRepairing : null },
        ScheduleValue.EventName => new TextEntry(Captions[value]) { Begins = static () => Data.EventNameKey ?? "" },
        ScheduleValue.ItemName => new TextEntry(Captions[value]) { Begins = static () => Data.EventItemNameKey ?? "" },
        ScheduleValue.StopMinute => Minutes(value, ScheduleValue.StartMinute, ScheduleValue.LastEntryMinute),
        ScheduleValue.FinalMinute => Minutes(value, ScheduleValue.StopMinute, ScheduleValue.StartMinute, ScheduleValue.LastEntryMinute),
        _ => Minutes(value),
    };

    /// <param name="isWrong">Tells whether the time contradicts the others.</param>
    private TimeEntry Time(ScheduleValue value, Func<EventWindow, long> known, Func<long, bool>? isWrong = null) => new(Captions[value])
    {
        IsUtc = setter.Event.Clock == EventClock.Utc,
        Begins = window == null ? null : () => known(window()),
        Empty = () => setter.NoTime,

        // Where the smallest number stands for a time that doesn't change, the order can only be checked when both ends are typed.
        IsNeeded = setter.NoTime == long.MinValue && (value is ScheduleValue.Start or ScheduleValue.Stop),
        Rule = time => isWrong?.Invoke(time) == true ? "adtool_error_order" : null,
    };

    /// <param name="before">Minutes that may not lie later than this one.</param>
    private NumberEntry<int> Minutes(ScheduleValue value, params ScheduleValue[] before) => new(Captions[value])
    {
        Empty = static () => EventSetter.NoMinute,
        Rule = minute => before.Any(b => minute < ((NumberEntry<int>)fields[b]).Value) ? "adtool_error_order" : null,
    };

    /// <summary>
    /// The cast holds because Make gives a TimeEntry for Start, the value asked for here.
    /// </summary>
    private long TimeOf(ScheduleValue value) => ((TimeEntry)fields[value]).Value;

    private AdminCall? Order()
    {
        // A tournament needs a typed watch time. Without one the staff see the failure text, and
        // null means that no call is made.
        if (setter == EventSetter.Tournament && ((TimeEntry)fields[ScheduleValue.Watch]).Text.Length == 0)
        {
            AdminCall.TellStaff(NotDone);
            return null;
        }

        // The values go out in the setter's own order, not in the sorted order of the form, as an
        // array without names: each is known only by its position. Sorting here would put values
        // in the wrong places. The last case expects a TextEntry, so a new kind of entry needs a
        // case before it.
        return new(setter.Command)
        {
            [AdminKey.Values] = Array.ConvertAll(setter.Values, value => fields[value] switch
            {
                TimeEntry time => time.Value,
                NumberEntry<int> minute => minute.Value,
                SwitchEntry flag => flag.Value,
                var text => (object?)((TextEntry)text).Text,
            }),
            Asks = true,
            Success = Done,
            Failure = NotDone,
        };
    }
}
