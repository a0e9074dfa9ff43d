using System.Collections.Concurrent;

namespace Velmora.Runtime;

/// <summary>
/// The one clock of the client. Nothing moves outside <see cref="Step"/>: live it gets the real time since the last step,
/// a test gives it whatever time it likes.
/// </summary>
public sealed class Loop
{
    private readonly ConcurrentQueue<Action> posted = new();
    private readonly List<Hook> hooks = [];
    private readonly List<Hook> lateHooks = [];
    private readonly List<Routine> routines = [];
    private readonly List<Tween> tweens = [];
    private readonly LoopContext context;
    private double hurryUntil;

    public Loop()
    {
        context = new LoopContext(this);
        Current = this;
    }

    /// <summary>The loop of the running client: the newest one.</summary>
    public static Loop Current { get; private set; } = new();

    public long Frame { get; private set; }

    /// <summary>Game time in seconds: stands still while <see cref="TimeScale"/> is 0.</summary>
    public double Time { get; private set; }
    public double Delta { get; private set; }

    /// <summary>Real time in seconds since the start.</summary>
    public double RealTime { get; private set; }
    public double RealDelta { get; private set; }
    public double TimeScale { get; set; } = 1;

    /// <summary>True inside <see cref="Step"/>.</summary>
    public bool IsStepping { get; private set; }

    /// <summary>Something wants the very next frame. Otherwise a few steps a second are enough.</summary>
    public bool IsMoving => tweens.Exists(static t => !t.Ended) || RealTime < hurryUntil || !posted.IsEmpty || routines.Exists(static r => r.WaitsForFrame);

    /// <summary>Real seconds until the next routine has waited long enough; infinite when none waits for a time.</summary>
    public double Due => routines.Count == 0 ? double.PositiveInfinity : routines.Min(static r => r.Due);

    /// <summary>Something was started or posted between two steps. Raised on any thread: only use it to wake the driver.</summary>
    public event Action? Woken;

    /// <summary>Gets what hooks, routines and tweens throw, so that one bad screen does not stop the network. Unset: thrown on (tests).</summary>
    public Action<Exception>? Failed { get; set; }

    public void Step(TimeSpan elapsed)
    {
        RealDelta = elapsed.TotalSeconds;
        RealTime += RealDelta;
        Delta = RealDelta * TimeScale;
        Time += Delta;
        Frame++;
        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(context);
        IsStepping = true;
        try
        {
            TakeFrame();
        }
        finally
        {
            IsStepping = false;
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }

    /// <summary>Calls <paramref name="action"/> every frame, from the next one on, until disposed.</summary>
    public IDisposable Each(Action action) => Hook.Add(hooks, action);

    /// <summary>The same after routines and tweens, when everything of the frame stands where it will be drawn.</summary>
    public IDisposable Late(Action action) => Hook.Add(lateHooks, action);

    /// <summary>Runs the routine's first part at once and the rest when its waits are over.</summary>
    public Routine Start(IEnumerable<Wait> steps)
    {
        var routine = new Routine(this, steps);
        Guard(() => routine.Advance(endOfFrame: false));
        if (!routine.Ended)
        {
            routines.Add(routine);
            Wake();
        }

        return routine;
    }

    /// <summary>To be awaited: seconds of game time.</summary>
    public Task Delay(double seconds)
    {
        var over = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        IEnumerable<Wait> Pass()
        {
            yield return seconds;
            over.SetResult();
        }

        Start(Pass());
        return over.Task;
    }

    /// <summary>From any thread: runs <paramref name="action"/> at the start of the next step.</summary>
    public void Post(Action action)
    {
        posted.Enqueue(action);
        Wake();
    }

    /// <summary>From any thread: there is something for hooks or conditions to find, so the next step comes soon.</summary>
    public void Stir() => Post(static () => { });

    /// <summary>The same when the task has ended, well or not.</summary>
    public void StirAfter(Task task)
    {
        if (!task.IsCompleted)
        {
            task.ConfigureAwait(false).GetAwaiter().UnsafeOnCompleted(Stir);
        }
    }

    /// <summary>Runs <paramref name="action"/> so that what it awaits comes back through the loop: for what starts outside a step, such as a click.</summary>
    public void Enter(Action action)
    {
        var before = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(context);
        try
        {
            Guard(action);
        }
        finally
        {
            SynchronizationContext.SetSynchronizationContext(before);
        }
    }

    /// <summary>For what moves in a per-frame hook, without a tween: asks for every frame for that long.</summary>
    public void Hurry(double seconds = 0.1)
    {
        hurryUntil = Math.Max(hurryUntil, RealTime + seconds);
        Wake();
    }

    internal void Add(Tween tween)
    {
        tweens.Add(tween);
        Wake();
    }

    internal void KillTweens(object target)
    {
        foreach (var tween in tweens)
        {
            if (ReferenceEquals(tween.Target, target))
            {
                tween.Kill();
            }
        }
    }

    private void TakeFrame()
    {
        for (int n = posted.Count; n > 0 && posted.TryDequeue(out var action); n--)
        {
            Guard(action);
        }

        RunHooks(hooks);
        for (int i = 0, n = routines.Count; i < n; i++)
        {
            Advance(routines[i], endOfFrame: false);
        }

        for (int i = 0, n = tweens.Count; i < n; i++)
        {
            try
            {
                tweens[i].Advance();
            }
            catch (Exception e) when (Failed != null)
            {
                tweens[i].Kill();
                Failed(e);
            }
        }

        RunHooks(lateHooks);
        for (int i = 0, n = routines.Count; i < n; i++)
        {
            Advance(routines[i], endOfFrame: true);
        }

        routines.RemoveAll(static r => r.Ended);
        tweens.RemoveAll(static t => t.Ended);
    }

    private void RunHooks(List<Hook> list)
    {
        for (int i = 0, n = list.Count; i < n; i++)
        {
            try
            {
                list[i].Run();
            }
            catch (Exception e) when (Failed != null)
            {
                Failed(e);
            }
        }

        list.RemoveAll(static h => h.Ended);
    }

    private void Advance(Routine routine, bool endOfFrame)
    {
        try
        {
            routine.Advance(endOfFrame);
        }
        catch (Exception e) when (Failed != null)
        {
            Failed(e);
        }
    }

    private void Guard(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (Failed != null)
        {
            Failed(e);
        }
    }

    private void Wake()
    {
        if (!IsStepping)
        {
            Woken?.Invoke();
        }
    }

    private sealed class Hook(Action action) : IDisposable
    {
        public bool Ended { get; private set; }

        public static Hook Add(List<Hook> list, Action action)
        {
            var hook = new Hook(action);
            list.Add(hook);
            return hook;
        }

        public void Run()
        {
            if (!Ended)
            {
                action();
            }
        }

        public void Dispose() => Ended = true;
    }

    /// <summary>Brings what is awaited back into the loop.</summary>
    private sealed class LoopContext(Loop loop) : SynchronizationContext
    {
        public override void Post(SendOrPostCallback d, object? state) => loop.Post(() => d(state));
        public override void Send(SendOrPostCallback d, object? state) => d(state);
        public override SynchronizationContext CreateCopy() => this;
    }
}
