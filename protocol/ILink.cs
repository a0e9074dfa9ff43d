namespace Velmora.Protocol;

/// <summary>A two-way line of whole frames. Never blocks; the owner asks for what has come when it suits him.</summary>
public interface ILink : IDisposable
{
    bool IsOpen { get; }

    /// <summary>From where the other end calls: an IP address.</summary>
    string Address { get; }

    /// <summary>How many bytes have come in.</summary>
    long BytesIn { get; }

    /// <summary>Something came, or the link closed. Raised on any thread: only use it to wake the owner.</summary>
    event Action? Stirred;

    /// <summary>From any thread.</summary>
    void Send(byte[] frame);
    bool TryReceive(out byte[] frame);

    /// <summary>Closes once everything sent so far is on its way. Dispose closes at once.</summary>
    void Finish();
}
