namespace Velmora.Server;

/// <summary>Lets each caller have one piece of work in the server's inbox at a time. The next ones wait here, so that nobody holds up the others. From any thread.</summary>
internal sealed class Queues
{
    /// <summary>By caller, as long as one is served.</summary>
    private readonly Dictionary<string, Queue<Action>> waiting = [];

    /// <summary>Begins the work when the caller's work before it has ended.</summary>
    public void Enter(string caller, Action work)
    {
        lock (waiting)
        {
            if (waiting.TryGetValue(caller, out var queue))
            {
                queue.Enqueue(work);
                return;
            }

            waiting.Add(caller, new());
        }

        work();
    }

    /// <summary>The caller's work has ended.</summary>
    public void Leave(string caller)
    {
        Action? next;
        lock (waiting)
        {
            if (!waiting[caller].TryDequeue(out next))
            {
                waiting.Remove(caller);
            }
        }

        next?.Invoke();
    }
}
