using System.Collections.Concurrent;

namespace Velmora.Runtime;

/// <summary>
/// Brings callbacks of platform services from any thread into the loop, one a frame and in their order. What comes before there is
/// an executor waits for it. What needs no such pace uses <see cref="Loop.Post"/>.
/// </summary>
public sealed class MainThreadCallbackExecutor : IDisposable
{
    private static readonly ConcurrentQueue<Action> Waiting = new();
    private readonly IDisposable hook = Loop.Current.Each(RunOne);

    public static void AddCallback(Action callback)
    {
        Waiting.Enqueue(callback);
        Loop.Current.Stir();
    }

    public void Dispose() => hook.Dispose();

    private static void RunOne()
    {
        if (Waiting.TryDequeue(out var callback))
        {
            // A loop at rest takes few steps, and others may wait behind this one.
            Loop.Current.Hurry();
            callback();
        }
    }
}
