/*
 * Describes each timed feature once, as a fixed TimedEvent that ties its stored name and event
 * code to its clock and to the byte keys under which its season times are told. Keys joins such a
 * description with the EventTimes of one season and gives the pairs to send, leaving out times for
 * which the feature has no key. The descriptions are shared static values, and the private init
 * setters keep other types from changing their keys. EventSetter refers to the same objects for
 * the staff's commands.
 */
namespace Velmora.Protocol;

/// <summary>
/// Vietnam's wall time is seven hours ahead of UTC, so one moment has two different numbers here.
/// The "now" given to EventTimes.At must come from the same clock as the season's times.
/// </summary>
public enum EventClock
{
    /// <summary>The server's: the wall time of Vietnam.</summary>
    Server,

    /// <summary>True UTC.</summary>
    Utc,
}

/// <summary>A feature with seasons, as server and client speak of it. Times that have no key are not told.</summary>
/// <param name="Name">In the store and on the server's console: never changed.</param>
/// <param name="Code">Tells everybody when something changes.</param>
/// <param name="Clock">By which its times are stored and told.</param>
public sealed record TimedEvent(string Name, EventCode Code, EventClock Clock)
{
    public static readonly TimedEvent Rank = new("rank", EventCode.OnRankUpdate, EventClock.Server)
    {
        Question = OperationCode.GetRankInfo,
        Start = SeasonKey.StartRank,
        Stop = SeasonKey.StopRank,
    };

    /// <summary>
    /// Has a key for all five times, so Keys gives five pairs: StartRegister, StartTournament,
    /// StopRegister, StopTournament, FinalResult.
    /// </summary>
    public static readonly TimedEvent Tournament = new("tournament", EventCode.OnTournamentUpdate, EventClock.Server)
    {
        Question = OperationCode.GetTournamentInfo,
        Watch = SeasonKey.StartRegister,
        Start = SeasonKey.StartTournament,
        LastEntry = SeasonKey.StopRegister,
        Stop = SeasonKey.StopTournament,
        Final = SeasonKey.FinalResult,
    };

    public static readonly TimedEvent Krostel = new("krostel", EventCode.OnKrostelUpdate, EventClock.Server)
    {
        Question = OperationCode.GetKrostelInfo,
        Start = SeasonKey.StartKrostel,
        Stop = SeasonKey.StopKrostel,
    };

    /// <summary>
    /// FinalResult is also the key of Tournament and SpecialBundle, so the key alone doesn't tell
    /// whose time it is.
    /// </summary>
    public static readonly TimedEvent EventItem = new("items", EventCode.OnEventItemUpdate, EventClock.Server)
    {
        Question = OperationCode.GetEventItemInfo,
        Watch = SeasonKey.WatchEventItem,
        Start = SeasonKey.StartEventItem,
        Stop = SeasonKey.StopEventItem,
        Final = SeasonKey.FinalResult,
    };

    public static readonly TimedEvent SpecialBundle = new("bundles", EventCode.OnSpecialBundleUpdate, EventClock.Server)
    {
        Question = OperationCode.GetSpecialBundleInfo,
        Start = SeasonKey.StartSpecialBundle,
        Stop = SeasonKey.StopSpecialBundle,
        Final = SeasonKey.FinalResult,
    };

    public static readonly TimedEvent Gifting = new("gifting", EventCode.OnGiftingEventUpdate, EventClock.Server)
    {
        Question = OperationCode.GetGiftingEventInfo,
        Start = SeasonKey.StartGiftingEvent,
        Stop = SeasonKey.StopGiftingEvent,
    };

    public static readonly TimedEvent LuckyWheel = new("wheel", EventCode.OnLuckyWheelUpdate, EventClock.Server)
    {
        Question = OperationCode.GetLuckyWheelEventInfo,
        Start = SeasonKey.StartLuckyWheel,
        Stop = SeasonKey.StopLuckyWheel,
    };

    /// <summary>
    /// The final time goes out under StopWatchPuzzle, not under FinalResult.
    /// </summary>
    public static readonly TimedEvent Puzzle = new("puzzle", EventCode.OnPuzzleUpdate, EventClock.Server)
    {
        Question = OperationCode.GetPuzzleEventInfo,
        Start = SeasonKey.StartPuzzle,
        Stop = SeasonKey.StopPuzzle,
        Final = SeasonKey.StopWatchPuzzle,
    };

    /// <summary>
    /// Question stays null, and the times are in UTC.
    /// </summary>
    public static readonly TimedEvent CalendarCheckIn = new("calendar", EventCode.OnEventCalendarCheckInUpdate, EventClock.Utc)
    {
        Start = SeasonKey.StartEventCalendarCheckIn,
        Stop = SeasonKey.StopEventCalendarCheckIn,
    };

    public static readonly TimedEvent NewYearChallenges = new("newyear", EventCode.OnNewYearChallengesUpdate, EventClock.Utc)
    {
        Start = SeasonKey.StartNewYearChallenges,
        Stop = SeasonKey.StopNewYearChallenges,
        Final = SeasonKey.FinalResultNewYearChallenges,
    };

    public static readonly TimedEvent SpendGems = new("gems", EventCode.OnEventSpendGems, EventClock.Utc)
    {
        Start = SeasonKey.StartEventSpendGems,
        Stop = SeasonKey.StopEventSpendGems,
        Final = SeasonKey.FinalResultEventSpendGems,
    };

    /// <summary>
    /// Must stay below the fields that it lists: static initializers run from top to bottom, and a
    /// feature declared further down would be null in here.
    /// </summary>
    public static readonly TimedEvent[] All =
        [Rank, Tournament, Krostel, EventItem, SpecialBundle, Gifting, LuckyWheel, Puzzle, CalendarCheckIn, NewYearChallenges, SpendGems];

    /// <summary>The operation with which clients ask for the times after a login. Without one the server tells them by itself.</summary>
    public OperationCode? Question { get; private init; }

    /// <summary>
    /// Not nullable, unlike Watch, LastEntry and Final: a feature that doesn't set it is still
    /// told, under key 0.
    /// </summary>
    public byte Start { get; private init; }
    public byte Stop { get; private init; }
    /// <summary>
    /// Null only keeps the time from being told; EventTimes.At goes by its Watch all the same.
    /// </summary>
    public byte? Watch { get; private init; }
    public byte? LastEntry { get; private init; }
    public byte? Final { get; private init; }

    /// <summary>The times of a season as they are told.</summary>
    public IEnumerable<(byte Key, long Time)> Keys(EventTimes times)
    {
        (byte? Key, long Time)[] all = [(Watch, times.Watch), (Start, times.Start), (LastEntry, times.LastEntry), (Stop, times.Stop), (Final, times.Final)];
        // Start and Stop always pass, so Rank, with no other keys, gives exactly two pairs. The
        // filter looks at the key only: a time of 0 is told too.
        return all.Where(static t => t.Key != null).Select(static t => (t.Key!.Value, t.Time));
    }
}
