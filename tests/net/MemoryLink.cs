/*
 * Joins two in-memory ends so that client and server can talk on one thread. Send puts the frame
 * in the other end's queue and raises that end's Stirred before returning; TryReceive then takes
 * frames in order.
 */
using System.Collections.Concurrent;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>Both ends of a link in one process, without threads.</summary>
public sealed class MemoryLink : ILink
{
    private readonly ConcurrentQueue<byte[]> inbox = new();
    private MemoryLink other = null!;

    public event Action? Stirred;

    public bool IsOpen { get; private set; } = true;
    public string Address { get; set; } = "127.0.0.1";
    public long BytesIn { get; private set; }

    /// <summary>Swallows everything sent, as a dead cable does: neither end is told.</summary>
    public bool IsCut { get; set; }

    public static (MemoryLink Client, MemoryLink Server) Pair()
    {
        var (a, b) = (new MemoryLink(), new MemoryLink());
        (a.other, b.other) = (b, a);
        return (a, b);
    }

    public void Send(byte[] frame)
    {
        if (!IsOpen || IsCut || other.IsCut)
        {
            return;
        }

        // The array itself is queued, so the sender must not change it afterwards. Stirred comes
        // last because its handler may read the frame at once.
        other.inbox.Enqueue(frame);
        other.BytesIn += frame.Length;
        other.Stirred?.Invoke();
    }

    public bool TryReceive(out byte[] frame) => inbox.TryDequeue(out frame!);

    public void Finish() => Dispose();

    public void Dispose()
    {
        if (IsOpen)
        {
            IsOpen = false;
            // Over a cut link only this end closes. Frames already queued can still be read after
            // closing.
            if (!IsCut && !other.IsCut)
            {
                other.IsOpen = false;
                other.Stirred?.Invoke();
            }
        }
    }
}
