using System.Globalization;
using System.Net.Sockets;
using System.Security.Authentication;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Makes a link to a server.</summary>
public delegate Task<ILink> Dial(string host, int port, CancellationToken cancel);

public enum PeerState
{
    Disconnected, Connecting, Connected,
}

/// <summary>Hears what the peer brings, only while it dispatches.</summary>
public interface IPeerListener
{
    void OnOperationResponse(Message reply);
    void OnStatusChanged(PeerState state);
    void OnEvent(EventCode code, Dictionary<byte, object?> parameters);

    /// <summary>Called at every keep-alive, with true UTC in epoch milliseconds.</summary>
    void OnServerTime(long utc);
}

/// <summary>
/// The client's end of the link. Nothing blocks and nothing is delivered outside <see cref="DispatchIncomingCommand"/>;
/// only <see cref="SendAcksOnly"/> may be called from another thread, so that the link lives while the game is busy.
/// </summary>
public sealed class CustomPhotonPeer(IPeerListener listener, TimeProvider time, Dial dial) : IDisposable
{
    private const int MostUnreliable = 20;
    private static readonly TimeSpan DialTime = TimeSpan.FromSeconds(5);
    private static readonly TimeSpan Beat = TimeSpan.FromSeconds(1);

    private readonly Queue<(byte[] Frame, bool IsReliable)> outgoing = new();
    private readonly long start = time.GetTimestamp();
    private CancellationTokenSource? dialling;
    private Task<ILink>? call;
    private volatile ILink? link;
    private long lastBeat;

    public string serverAddress { get; private set; } = "";
    public string ApplicationName { get; private set; } = "";
    public PeerState State { get; private set; }

    /// <summary>How many bytes have come in since the last connection was made.</summary>
    public long IncomingBytes => link?.BytesIn ?? 0;

    /// <summary>In milliseconds.</summary>
    public int RoundTripTime { get; private set; }

    public byte QuickResendAttempts { get; private set; }
    public int SentCountAllowance { get; private set; }

    private long Now => (long)time.GetElapsedTime(start).TotalMilliseconds;

    /// <summary>Starts to connect and remembers where to; the state tells when it has worked.</summary>
    public bool Connect(string address, string applicationName)
    {
        (serverAddress, ApplicationName) = (address, applicationName);
        return Reconnect();
    }

    public bool Reconnect()
    {
        Disconnect();
        int colon = serverAddress.LastIndexOf(':');
        if (colon <= 0 || !ushort.TryParse(serverAddress.AsSpan(colon + 1), NumberStyles.None, CultureInfo.InvariantCulture, out ushort port))
        {
            return false;
        }

        State = PeerState.Connecting;
        dialling = new CancellationTokenSource(DialTime, time);
        call = dial(serverAddress[..colon], port, dialling.Token);
        Loop.Current.StirAfter(call);
        return true;
    }

    public void Disconnect()
    {
        if (call != null)
        {
            dialling!.Cancel();
            _ = call.ContinueWith(Abandon, TaskContinuationOptions.ExecuteSynchronously);
            call = null;
        }

        outgoing.Clear();
        link?.Finish();
        link = null;
        State = PeerState.Disconnected;
    }

    /// <summary>
    /// These settings only matter on a link that may lose packets. This one doesn't: it only keeps them, because the server's table has them.
    /// </summary>
    public void InitialPhotonPeer(byte quickResendAttempts, int sentCountAllowance) =>
        (QuickResendAttempts, SentCountAllowance) = (quickResendAttempts, sentCountAllowance);

    /// <summary>Queues an operation for the next sending.</summary>
    public bool OpCustom(OperationCode code, Dictionary<byte, object?> parameters, bool sendReliable)
    {
        if (State != PeerState.Connected || (!sendReliable && outgoing.Count(static o => !o.IsReliable) >= MostUnreliable))
        {
            return false;
        }

        outgoing.Enqueue((Message.Request(code, parameters).ToFrame(), sendReliable));
        return true;
    }

    /// <summary>Sends one queued operation; true while there are more.</summary>
    public bool SendOutgoingCommands()
    {
        if (link is { } line && outgoing.TryDequeue(out var command))
        {
            line.Send(command.Frame);
        }

        return outgoing.Count > 0;
    }

    /// <summary>Keeps the link alive; from any thread, as often as one likes.</summary>
    public bool SendAcksOnly()
    {
        long now = Now;
        if (link is not { } line || now - Interlocked.Read(ref lastBeat) < (long)Beat.TotalMilliseconds)
        {
            return false;
        }

        Interlocked.Exchange(ref lastBeat, now);
        line.Send(Message.KeepAlive(now).ToFrame());
        return true;
    }

    /// <summary>Asks for the server's time now instead of at the next beat.</summary>
    public void FetchServerTimestamp()
    {
        Interlocked.Exchange(ref lastBeat, long.MinValue / 2);
        SendAcksOnly();
    }

    /// <summary>Delivers the next reply, event or change of state; false when there is none.</summary>
    public bool DispatchIncomingCommand()
    {
        if (call is { IsCompleted: true })
        {
            TakeCall();
            return true;
        }

        while (link is { } line && line.TryReceive(out byte[] frame))
        {
            if (Deliver(frame))
            {
                return true;
            }
        }

        if (link is { IsOpen: false })
        {
            Disconnect();
            listener.OnStatusChanged(State);
            return true;
        }

        return false;
    }

    public void Dispose() => Disconnect();

    /// <summary>Gives up a connection that is being made: if it still comes it is closed, and if it fails nobody is told.</summary>
    private static void Abandon(Task<ILink> call)
    {
        if (call.Exception == null && !call.IsCanceled)
        {
            call.Result.Dispose();
        }
    }

    private void TakeCall()
    {
        var done = call!;
        call = null;
        if (done.IsCompletedSuccessfully)
        {
            link = done.Result;
            link.Stirred += Loop.Current.Stir;
            State = PeerState.Connected;
        }
        else
        {
            State = PeerState.Disconnected;
            Log.Info($"No connection: {Reason(done.Exception?.InnerException)}");
        }

        listener.OnStatusChanged(State);
    }

    private static string Reason(Exception? e) => e switch
    {
        SocketException s => s.SocketErrorCode.ToString(),
        AuthenticationException => "the server's certificate is not valid",
        null => "no answer in time",
        _ => e.Message,
    };

    /// <summary>False for what the game never hears of.</summary>
    private bool Deliver(byte[] frame)
    {
        Message message;
        try
        {
            message = Message.FromFrame(frame);
        }
        catch (InvalidDataException e)
        {
            Log.Error(e, "The server's message");
            Disconnect();
            listener.OnStatusChanged(State);
            return true;
        }

        switch (message.Kind)
        {
            case MessageKind.Reply:
                listener.OnOperationResponse(message);
                return true;
            case MessageKind.Event:
                listener.OnEvent((EventCode)message.Code, message.Parameters);
                return true;
            case MessageKind.KeepAliveAnswer:
                RoundTripTime = (int)Math.Clamp(Now - message.Sent, 0, int.MaxValue);
                listener.OnServerTime(message.Time + (RoundTripTime / 2));
                return false;
            default:
                return false;
        }
    }
}
