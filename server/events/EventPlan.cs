using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// How the seasons of a timed feature follow each other, and what they mean to its players. A feature that brings one is set up,
/// see <see cref="Feature.Events"/>.
/// </summary>
/// <param name="Running">How long a season counts.</param>
public sealed record EventPlan(TimedEvent Event, TimeSpan Running)
{
    /// <summary>The time between the end of a season and the announcement of the next.</summary>
    public TimeSpan Pause { get; init; }

    /// <summary>How long before its start a season is announced.</summary>
    public TimeSpan Announced { get; init; }

    /// <summary>How long players can still join after the start; null until the end.</summary>
    public TimeSpan? Entry { get; init; }

    /// <summary>How long the results can be seen after the end, before the places are paid.</summary>
    public TimeSpan Ended { get; init; }

    /// <summary>When season 1 began; null when it began with the store.</summary>
    public long? First { get; init; }

    /// <summary>How many boards a season has.</summary>
    public int Boards { get; init; } = 1;

    /// <summary>How many places of each board are paid.</summary>
    public int Places { get; init; }

    /// <summary>What is left to be done before the places of a season that is over can be paid, piece by piece. Asked again until they are paid.</summary>
    public Func<Season, IEnumerable<Action>> Finish { get; init; } = static _ => [];

    /// <summary>The table of what players can reach in a season, each for himself.</summary>
    public ConfigGameType? Goals { get; init; }

    /// <summary>Pays a place: once, whatever stops the server meanwhile.</summary>
    public Action<Account, EventPlace>? Pay { get; init; }

    /// <summary>Adds what else a player is told with the times.</summary>
    public Action<Account, Dictionary<byte, object?>>? Tell { get; init; }

    /// <summary>The season has come into another phase, or was moved.</summary>
    public Action<Season>? Changed { get; init; }

    /// <summary>A season as planned, from its announcement on.</summary>
    internal EventTimes From(long watch)
    {
        long start = watch + Ms(Announced);
        long stop = start + Ms(Running);
        return new(watch, start, Math.Min(stop, start + Ms(Entry ?? Running)), stop, stop + Ms(Ended));
    }

    internal static long Ms(TimeSpan span) => (long)span.TotalMilliseconds;
}

/// <summary>A season of a timed feature, by the feature's clock.</summary>
/// <param name="Planned">The length that the plan had when the season was made. When the plan changes, the season is changed with it.</param>
public sealed record Season(int Number, EventTimes Times, EventPhase Phase, bool IsRepairing, TimeSpan Planned)
{
    // Text keys of the names that staff gave the event and its items; empty for the usual names.
    public string NameKey { get; init; } = "";
    public string ItemNameKey { get; init; } = "";

    /// <summary>See <see cref="Timetable.ReadGoals"/>. Empty until the season has ended.</summary>
    public string Goals { get; init; } = "";
}

/// <summary>Where a player stands on a board of a season.</summary>
/// <param name="Place">Counted from 0, like all places here.</param>
public sealed record EventPlace(int Season, int Board, int Place, string Player, long Score);
