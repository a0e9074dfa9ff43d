namespace Velmora.Server;

/// <summary>The timers of a table. What was called off never runs, not even when its time has just come.</summary>
internal sealed class Schedule(GameServer server, Action<Action> run)
{
    private readonly HashSet<ITimer> timers = [];

    public ITimer After(double seconds, Action action)
    {
        ITimer timer = null!;
        timer = server.After(TimeSpan.FromSeconds(Math.Max(0, seconds)), () =>
        {
            if (Cancel(timer))
            {
                run(action);
            }
        });
        timers.Add(timer);
        return timer;
    }

    /// <summary>False: it has run, or was called off before.</summary>
    public bool Cancel(ITimer? timer)
    {
        if (timer == null || !timers.Remove(timer))
        {
            return false;
        }

        timer.Dispose();
        return true;
    }

    public void Clear()
    {
        foreach (var timer in timers)
        {
            timer.Dispose();
        }

        timers.Clear();
    }
}
