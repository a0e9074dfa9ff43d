namespace Velmora.Protocol;

/// <summary>One of the values that staff set a timed feature to.</summary>
public enum ScheduleValue
{
    // Times by the clock of the feature, as longs.
    Watch,
    Start,
    Stop,
    Final,

    // In minutes after the announcement, as ints.
    LastEntryMinute,
    StartMinute,
    StopMinute,
    FinalMinute,

    /// <summary>A bool.</summary>
    IsRepairing,

    // Keys of texts.
    EventName,
    ItemName,
}

/// <summary>How staff set a timed feature: the command, and its values in their order.</summary>
public sealed record EventSetter(AdminToolCommand Command, TimedEvent Event, params ScheduleValue[] Values)
{
    /// <summary>Sent in place of minutes that stay as they are.</summary>
    public const int NoMinute = int.MaxValue;

    public static readonly EventSetter Tournament = new(
        AdminToolCommand.SetTournamentInfo, TimedEvent.Tournament, ScheduleValue.Watch, ScheduleValue.LastEntryMinute, ScheduleValue.StartMinute, ScheduleValue.StopMinute, ScheduleValue.FinalMinute);

    public static readonly EventSetter Rank = new(AdminToolCommand.SetRankInfo, TimedEvent.Rank, ScheduleValue.Start, ScheduleValue.Stop, ScheduleValue.IsRepairing);
    public static readonly EventSetter Krostel = new(AdminToolCommand.SetKrostelInfo, TimedEvent.Krostel, ScheduleValue.Start, ScheduleValue.Stop) { NoTime = long.MinValue };

    public static readonly EventSetter EventItem = new(
        AdminToolCommand.SetEventItemInfo, TimedEvent.EventItem,
        ScheduleValue.Start, ScheduleValue.Stop, ScheduleValue.EventName, ScheduleValue.ItemName, ScheduleValue.Final, ScheduleValue.Watch)
    { NoTime = long.MinValue };

    public static readonly EventSetter SpecialBundle = new(
        AdminToolCommand.SetSpecialBundleInfo, TimedEvent.SpecialBundle, ScheduleValue.Start, ScheduleValue.Stop, ScheduleValue.Final, ScheduleValue.IsRepairing);

    public static readonly EventSetter Gifting = new(AdminToolCommand.SetGiftingEventInfo, TimedEvent.Gifting, ScheduleValue.Start, ScheduleValue.Stop);
    public static readonly EventSetter LuckyWheel = new(AdminToolCommand.SetLuckyWheelEventInfo, TimedEvent.LuckyWheel, ScheduleValue.Start, ScheduleValue.Stop);
    public static readonly EventSetter Puzzle = new(AdminToolCommand.SetPuzzleInfo, TimedEvent.Puzzle, ScheduleValue.Start, ScheduleValue.Stop, ScheduleValue.IsRepairing);
    public static readonly EventSetter CalendarCheckIn = new(AdminToolCommand.SetEventCalendarCheckIn, TimedEvent.CalendarCheckIn, ScheduleValue.Start, ScheduleValue.Stop);

    public static readonly EventSetter NewYearChallenges =
        new(AdminToolCommand.SetEventNewYearChallenges, TimedEvent.NewYearChallenges, ScheduleValue.Start, ScheduleValue.Stop, ScheduleValue.Final);

    public static readonly EventSetter SpendGems = new(AdminToolCommand.SetEventSpendGems, TimedEvent.SpendGems, ScheduleValue.Start, ScheduleValue.Stop, ScheduleValue.Final);

    public static readonly EventSetter[] All =
        [Tournament, Rank, Krostel, EventItem, SpecialBundle, Gifting, LuckyWheel, Puzzle, CalendarCheckIn, NewYearChallenges, SpendGems];

    /// <summary>Sent in place of a time that stays as it is.</summary>
    public long NoTime { get; private init; } = long.MaxValue;
}
