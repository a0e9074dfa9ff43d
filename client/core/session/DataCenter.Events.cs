using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The timed features, and what belongs to their seasons.</summary>
public sealed partial class DataCenter
{
    public EventWindow Rank => field ??= Window(TimedEvent.Rank);
    public EventWindow Tournament => field ??= Window(TimedEvent.Tournament);
    public EventWindow Krostel => field ??= Window(TimedEvent.Krostel);
    public EventWindow EventItem => field ??= Window(TimedEvent.EventItem);
    public EventWindow SpecialBundle => field ??= Window(TimedEvent.SpecialBundle);

    /// <summary>Gifts can be opened until its final time.</summary>
    public EventWindow GiftingEvent => field ??= Window(TimedEvent.Gifting);
    public EventWindow LuckyWheel => field ??= Window(TimedEvent.LuckyWheel);
    public EventWindow Puzzle => field ??= Window(TimedEvent.Puzzle);
    public EventWindow CalendarCheckIn => field ??= Window(TimedEvent.CalendarCheckIn);
    public EventWindow NewYearChallenges => field ??= Window(TimedEvent.NewYearChallenges);

    /// <summary>How many milliseconds a point of energy takes to come back.</summary>
    public int TimerForOneEnergy = 422_000;

    /// <summary>When the registration for the last tournament opened.</summary>
    public long LastStartRegisterMillisecond;

    /// <summary>The text keys of what the event and its items are called.</summary>
    public string EventNameKey = "", EventItemNameKey = "";

    // The tournament of this season, and the one before.
    public int TotalPlayerCount, TotalGem, TotalPigSkin, OldTotalPlayerCount, OldTotalGem, OldTotalPigSkin;
    public long TotalCoin, OldTotalCoin;

    /// <summary>The player has come further in an event, or has taken a reward there.</summary>
    public Action? OnUpdateEventProgress;

    public MilestionRewardsData milestionRewardsData { get; set => Observable.Set(ref field, value, OnUpdateEventProgress); } = new();

    /// <summary>None before the server tells, like the one below.</summary>
    public PlayerEventCalendarCheckInData? playerEventCalendarCheckInData { get; set => Observable.Set(ref field, value, OnUpdateEventProgress); }
    public PlayerDataNewYearChallenges? playerDataNewYear { get; set => Observable.Set(ref field, value, OnUpdateEventProgress); }

    /// <summary>A feature about which the client can't ask counts as set up: the server only tells its times when it is.</summary>
    private EventWindow Window(TimedEvent timed) => new(timed.Clock == EventClock.Utc ? () => UTCTimeMilliseconds : () => CurrentMillitime) { IsInit = timed.Question == null };
}
