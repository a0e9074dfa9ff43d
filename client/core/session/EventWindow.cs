using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>When a timed feature runs, and which season it is. Screens hear of each change, so they need not look at the clock for it.</summary>
/// <param name="now">The clock that the feature goes by: its times can be compared with no other.</param>
public sealed class EventWindow(Func<long> now)
{
    private const double LongestWait = 60;

    private Action? changed;
    private Routine? clock;

    /// <summary>The server has told new times, or a phase has begun.</summary>
    public event Action? Changed
    {
        add
        {
            changed += value;
            clock ??= Loop.Current.Start(Follow());
        }

        remove
        {
            changed -= value;
            if (changed == null)
            {
                StopClock();
            }
        }
    }

    /// <summary>The server has set the feature up.</summary>
    public bool IsInit { get; set; }
    public bool IsRepairing { get; set; }
    public int Season { get; set; }

    /// <summary>From when the season is announced; for tournaments, when the registration opens.</summary>
    public long Watch { get; set; }
    public long Start { get; set; }

    /// <summary>Until when one can join, if that ends before the season does.</summary>
    public long LastEntry { get; set; }
    public long Stop { get; set; }

    /// <summary>When the results disappear, or the awards are given; never before the end.</summary>
    public long Final { get => Math.Max(field, Stop); set; }

    /// <summary>A feature that is not set up counts as over.</summary>
    public EventPhase Phase => IsInit ? Times.At(now()) : EventPhase.Over;
    public bool IsRunning => Phase == EventPhase.Running;

    /// <summary>How long the phase still takes; nothing when it is the last.</summary>
    public TimeSpan Left => Phase is < EventPhase.Over and var phase ? TimeSpan.FromMilliseconds(Times.EndOf(phase) - now()) : TimeSpan.Zero;

    public EventTimes Times => new(Watch, Start, LastEntry, Stop, Final);

    /// <summary>Raises <see cref="Changed"/>. To be called after writing what the server has told.</summary>
    internal void TellChange()
    {
        if (changed is { } told)
        {
            StopClock();
            clock = Loop.Current.Start(Follow());
            told();
        }
    }

    private void StopClock()
    {
        clock?.Dispose();
        clock = null;
    }

    /// <summary>The server's clock is set anew each minute, so no wait is longer.</summary>
    private IEnumerable<Wait> Follow()
    {
        var told = Phase;
        while (Phase == told)
        {
            yield return Wait.Real(told == EventPhase.Over ? LongestWait : Math.Min(Left.TotalSeconds, LongestWait));
        }

        // Begins to wait for the next phase before the screens hear of this one: an error there doesn't end it.
        TellChange();
    }
}
