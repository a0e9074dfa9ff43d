namespace Velmora.Runtime;

/// <summary>Carries something from here to there over time. Moved by the loop, after the routines.</summary>
public sealed class Tween
{
    private readonly Action<double> step;
    private readonly double seconds;
    private Func<double, double> ease = Runtime.Ease.OutQuad;
    private Action? done;
    private double delay;
    private double elapsed;
    private int turns = 1;
    private bool backAndForth;
    private bool real;
    private bool fresh;
    private readonly long frame;

    private Tween(Loop loop, object target, double seconds, Action<double> step)
    {
        (Loop, Target, this.seconds, this.step) = (loop, target, seconds, step);

        // Started by a click, between two steps: the pause before the next step must not eat its beginning.
        (fresh, frame) = (!loop.IsStepping, loop.Frame);
    }

    public object Target { get; }
    public bool Ended { get; private set; }
    private Loop Loop { get; }

    /// <summary>Calls <paramref name="step"/> with the eased progress from 0 to 1 each frame, for <paramref name="seconds"/>.</summary>
    public static Tween Run(object target, double seconds, Action<double> step)
    {
        var tween = new Tween(Loop.Current, target, seconds, step);
        Loop.Current.Add(tween);
        return tween;
    }

    /// <summary>Counts in whole numbers.</summary>
    public static Tween Count(object target, long from, long to, double seconds, Action<long> show) =>
        Run(target, seconds, t => show(t >= 1 ? to : from + (long)Math.Round((double)(to - from) * t)));

    /// <summary>Stops all tweens of the target where they are.</summary>
    public static void Kill(object target) => Loop.Current.KillTweens(target);

    public Tween Ease(Func<double, double> curve)
    {
        ease = curve;
        return this;
    }

    public Tween Delay(double wait)
    {
        delay = Math.Max(0, wait);
        return this;
    }

    /// <summary>Goes on while game time stands still.</summary>
    public Tween Real()
    {
        real = true;
        return this;
    }

    /// <summary>Repeats; -1 without end.</summary>
    public Tween Repeat(int count = -1, bool backAndForth = true)
    {
        (turns, this.backAndForth) = (count, backAndForth);
        return this;
    }

    public Tween Done(Action action)
    {
        done += action;
        return this;
    }

    /// <summary>Stops where it is; <see cref="Done"/> is not called.</summary>
    public void Kill() => Ended = true;

    /// <summary>Jumps to the end as if its time were over.</summary>
    public void Finish()
    {
        if (Ended)
        {
            return;
        }

        Settle();
        done?.Invoke();
    }

    /// <summary>Ends without a word: at its end value, or where it is when it has no end.</summary>
    internal void Settle()
    {
        if (Ended)
        {
            return;
        }

        Ended = true;
        if (turns > 0)
        {
            step(ease(backAndForth && turns % 2 == 0 ? 0 : 1));
        }
    }

    internal void Advance()
    {
        if (Ended || Loop.Frame == frame)
        {
            return;
        }

        elapsed += fresh ? 0 : real ? Loop.RealDelta : Loop.Delta;
        fresh = false;
        double at = elapsed - delay;
        if (at < 0)
        {
            return;
        }

        double turn = seconds <= 0 ? double.PositiveInfinity : at / seconds;
        if (turns > 0 && turn >= turns)
        {
            Finish();
            return;
        }

        double part = double.IsInfinity(turn) ? 1 : turn % 1;
        step(ease(backAndForth && turn % 2 >= 1 ? 1 - part : part));
    }
}
