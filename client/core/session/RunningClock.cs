using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A clock of the server. Between the messages that set it, it goes on by real time, even while game time stands still.</summary>
internal sealed class RunningClock
{
    private readonly Loop loop = Loop.Current;
    private long told;
    private double toldAt;

    public bool IsSet => told != 0;

    public long Milliseconds
    {
        get => told + (long)((loop.RealTime - toldAt) * 1000);
        set => (told, toldAt) = (value, loop.RealTime);
    }
}
