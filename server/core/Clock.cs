using System.Runtime.InteropServices;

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

    /// <summary>So long nobody may have set the machine's clock before anything is put right by it.</summary>
    private static readonly TimeSpan Settling = TimeSpan.FromMinutes(10);

    /// <summary>And so long before anything is removed by it, which nobody can undo.</summary>
    private static readonly TimeSpan Trusted = TimeSpan.FromHours(1);

    // 1 January 1970 was a Thursday, a week begins on Monday.
    private const long FirstMonday = 4 * Day;

    /// <summary>The web side and others ask for the time beside the server's inbox.</summary>
    private readonly Lock gate = new();
    private readonly long start = time.GetTimestamp();
    private readonly TimeSpan sleptBefore = Slept;

    /// <summary>When the server was started, by the machine's clock as it goes now: this changes only when that is set.</summary>
    private DateTimeOffset began = time.GetUtcNow();

    /// <summary>For how long the server had been running when the clock was set last.</summary>
    private TimeSpan set;

    /// <summary>The same as <see cref="began"/>, by the clock before it was set, if that had held still.</summary>
    private DateTimeOffset? before;

    /// <summary>The server's clock: Vietnamese wall time.</summary>
    public long Now => Utc + Vietnam;

    /// <summary>
    /// True UTC, by the machine's clock. When that was steady and somebody has just set it, the date may be mistyped: the time goes on as before until the new
    /// one has held still, or is put right. So nobody's day, season or pack ends by mistake.
    /// </summary>
    public long Utc
    {
        get
        {
            lock (gate)
            {
                return (!IsSteady && before is { } right && IsOther(right) ? right + Running : time.GetUtcNow()).ToUnixTimeMilliseconds();
            }
        }
    }

    /// <summary>
    /// The machine's clock has not been set for a while. Before that, a time that looks wrong may be right, and the clock wrong: after an empty battery it is
    /// behind until the time has come over the network.
    /// </summary>
    public bool IsSteady => Steady >= Settling;

    /// <summary>What is old by this clock may be removed.</summary>
    public bool IsTrusted => Steady >= Trusted;

    /// <summary>For how long nobody has set the machine's clock. The server must run for as long, since nobody knows what was before.</summary>
    private TimeSpan Steady
    {
        get
        {
            lock (gate)
            {
                var running = Running;
                var told = time.GetUtcNow() - running;
                if (IsOther(told))
                {
                    before = running - set >= Settling ? began : before;
                    (began, set) = (told, running);
                }

                return running - set;
            }
        }
    }

    /// <summary>In whole seconds of sleep: the two clocks that tell it are read one after the other, and for the moment between them the time would go back.</summary>
    private TimeSpan Running => time.GetElapsedTime(start) + TimeSpan.FromSeconds(Math.Round((Slept - sleptBefore).TotalSeconds));

    /// <summary>For how long the machine has slept since it was switched on. Elapsed times leave that out: each morning would look like a clock that was set.</summary>
    private static TimeSpan Slept
    {
        get
        {
            const int Monotonic = 1, BootTime = 7;
            _ = ReadClock(BootTime, out var withSleep);
            _ = ReadClock(Monotonic, out var awake);
            return TimeSpan.FromSeconds(withSleep.Seconds - awake.Seconds) + TimeSpan.FromMicroseconds((withSleep.Nanoseconds - awake.Nanoseconds) / 1000);
        }
    }

    private bool IsOther(DateTimeOffset start) => (start - began).Duration() > TimeSpan.FromMinutes(1);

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

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int ReadClock(int clock, out MachineTime time);

    private readonly record struct MachineTime(long Seconds, long Nanoseconds);
}
