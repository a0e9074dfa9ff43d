using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A clock of the server that runs on here between the times it is told: by real time, whatever the game does.</summary>
internal sealed class RunningClock
{
    private readonly Loop loop = Loop.Current;
    private long told;
    private double toldAt;

    public long Milliseconds
    {
        get => told + (long)((loop.RealTime - toldAt) * 1000);
        set => (told, toldAt) = (value, loop.RealTime);
    }
}
