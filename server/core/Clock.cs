namespace Velmora.Server;

/// <summary>
/// The two clocks of the game. Nearly everything, stored or sent, is told by the server's clock: the wall time of Vietnam in
/// epoch milliseconds. Only a few features have windows in true UTC.
/// </summary>
public sealed class Clock(TimeProvider time)
{
    public const long Day = 24 * 60 * 60 * 1000;

    /// <summary>So long after midnight a claim still counts for the day before: a video may have run over it.</summary>
    public const long Late = 5 * 60 * 1000;
    private const long Vietnam = 7 * 60 * 60 * 1000;

    // 1 January 1970 was a Thursday, a week begins on Monday.
    private const long FirstMonday = 4 * Day;

    /// <summary>The server's clock: Vietnamese wall time.</summary>
    public long Now => Utc + Vietnam;

    /// <summary>True UTC.</summary>
    public long Utc => time.GetUtcNow().ToUnixTimeMilliseconds();

    /// <summary>From 1970 on and before the year 10000. What lies elsewhere was mistyped: no client could count down to it, nor the server up from it.</summary>
    public static bool IsDate(long time) => time is > 0 and < 253_402_300_800_000;

    /// <summary>
    /// A time for which a player waits. When it lies further ahead than such a wait can be, the machine's clock was wrong when it was
    /// noted, and it counts as long past.
    /// </summary>
    /// <param name="now">By the clock of that time.</param>
    public static long Awaited(long time, long now, long longest = Day) => time > now + longest ? 1 : time;

    /// <summary>A time by the server's clock in true UTC.</summary>
    public static long ToUtc(long time) => time - Vietnam;

    /// <summary>A time in true UTC by the server's clock.</summary>
    public static long FromUtc(long time) => time + Vietnam;

    /// <summary>The next midnight in Vietnam, by the server's clock.</summary>
    public long Tomorrow => Now - (Now % Day) + Day;

    /// <summary>The midnight before the next Monday in Vietnam, by the server's clock.</summary>
    public long NextWeek => Now - ((Now - FirstMonday) % (7 * Day)) + (7 * Day);
}
