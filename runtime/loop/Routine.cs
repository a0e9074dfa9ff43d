namespace Velmora.Runtime;

/// <summary>Steps that the loop takes one after the other, with waits between them. Dispose to stop.</summary>
public sealed class Routine : IDisposable
{
    /// <summary>
    /// So many waits that take no time may follow each other within one frame. Else a rest that is rounded to nothing, asked for again and
    /// again, would never let the frame end.
    /// </summary>
    private const int MostIdle = 20;
    private const double Shortest = 0.001;

    private readonly Loop loop;
    private readonly Stack<IEnumerator<Wait>> stack = new();
    private Wait wait = 0d;
    private double due;
    private double realDue;
    private long frame;
    private int idle;

    internal Routine(Loop loop, IEnumerable<Wait> steps)
    {
        this.loop = loop;
        (due, realDue) = (loop.Time, loop.RealTime);
        stack.Push(steps.GetEnumerator());
    }

    public bool Ended => stack.Count == 0;

    internal bool WaitsForFrame => wait.What is Wait.Kind.Frame or Wait.Kind.EndOfFrame;

    /// <summary>Real seconds until its time is over; infinite while it waits for something else.</summary>
    internal double Due => wait.What switch
    {
        Wait.Kind.Seconds when loop.TimeScale > 0 => (due - loop.Time) / loop.TimeScale,
        Wait.Kind.RealSeconds => realDue - loop.RealTime,
        _ => double.PositiveInfinity,
    };

    public void Dispose()
    {
        while (stack.TryPop(out var steps))
        {
            steps.Dispose();
        }
    }

    internal void Advance(bool endOfFrame)
    {
        try
        {
            while (stack.Count > 0 && IsOver(endOfFrame))
            {
                Next();
            }
        }
        catch
        {
            // Otherwise a condition that fails would do so in every frame.
            Dispose();
            throw;
        }
    }

    /// <summary>Waits add up from the moment each was due, not from the frame that noticed: no drift, however long frames take.</summary>
    private bool IsOver(bool endOfFrame)
    {
        bool over = (idle <= MostIdle || loop.Frame > frame) && wait.What switch
        {
            Wait.Kind.Frame => loop.Frame > frame && !endOfFrame,
            Wait.Kind.EndOfFrame => endOfFrame,
            Wait.Kind.Seconds => due <= loop.Time + 1e-9,
            Wait.Kind.RealSeconds => realDue <= loop.RealTime + 1e-9,
            Wait.Kind.Condition => wait.Condition!(),
            _ => true,
        };
        if (over && wait.What != Wait.Kind.Seconds)
        {
            due = loop.Time;
        }

        if (over && wait.What != Wait.Kind.RealSeconds)
        {
            realDue = loop.RealTime;
        }

        return over;
    }

    private void Next()
    {
        var steps = stack.Peek();
        bool more = steps.MoveNext();
        if (stack.Count == 0)
        {
            // The steps stopped their own routine.
            return;
        }

        if (!more)
        {
            stack.Pop().Dispose();
            wait = 0d;
            return;
        }

        wait = steps.Current;
        bool takesTime = wait.What is Wait.Kind.Seconds or Wait.Kind.RealSeconds && wait.Seconds > Shortest;
        idle = loop.Frame > frame ? 0 : takesTime ? idle : idle + 1;
        frame = loop.Frame;
        due += wait.What == Wait.Kind.Seconds ? Math.Max(0, wait.Seconds) : 0;
        realDue += wait.What == Wait.Kind.RealSeconds ? Math.Max(0, wait.Seconds) : 0;
        if (wait.What == Wait.Kind.Steps)
        {
            stack.Push(wait.Inner!.GetEnumerator());
            wait = 0d;
        }
    }
}
