using System.Buffers.Binary;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using System.Threading.Channels;

namespace Velmora.Protocol;

/// <summary>Frames over TCP: four bytes of length, then the frame. Two tasks move the bytes. Outside loopback they run over TLS.</summary>
public sealed class TcpLink : ILink
{
    /// <summary>What a client may be sent: the largest answer holds all configuration tables.</summary>
    public const int ClientLimit = 16 * 1024 * 1024;

    /// <summary>What a client may send.</summary>
    public const int ServerLimit = 256 * 1024;

    /// <summary>
    /// The most bytes that may wait to be sent, besides one answer of any length. More wait only for an end that keeps asking and never reads.
    /// </summary>
    private const long MostWaiting = 1024 * 1024;

    /// <summary>The most frames that may wait to be read. Then nothing more is taken from the socket, so a fast sender has to wait.</summary>
    private const int MostUnread = 8;

    private readonly Stream stream;
    private readonly int limit;
    private readonly Channel<byte[]> inbox = Channel.CreateBounded<byte[]>(new BoundedChannelOptions(MostUnread) { SingleWriter = true });
    private readonly Channel<byte[]> outbox = Channel.CreateUnbounded<byte[]>(new() { SingleReader = true });
    private long bytesIn;
    private long waiting;

    private TcpLink(Stream stream, Socket socket, int limit)
    {
        (this.stream, this.limit, Address) = (stream, limit, socket.RemoteEndPoint is IPEndPoint peer ? Told(peer.Address) : "");
        _ = Pump(ReadAsync);
        _ = Pump(WriteAsync);
    }

    public event Action? Stirred;

    public bool IsOpen { get; private set; } = true;
    public string Address { get; }
    public long BytesIn => Interlocked.Read(ref bytesIn);

    public static async Task<TcpLink> ConnectAsync(string host, int port, CancellationToken cancel = default)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp) { NoDelay = true };
        Stream? stream = null;
        try
        {
            await socket.ConnectAsync(host, port, cancel).ConfigureAwait(false);
            stream = new NetworkStream(socket, ownsSocket: true);
            if (!IsLoopback(socket))
            {
                var secure = new SslStream(stream);
                stream = secure;
                await secure.AuthenticateAsClientAsync(new SslClientAuthenticationOptions { TargetHost = host }, cancel).ConfigureAwait(false);
            }

            return new TcpLink(stream, socket, ClientLimit);
        }
        catch
        {
            await (stream?.DisposeAsync() ?? default).ConfigureAwait(false);
            socket.Dispose();
            throw;
        }
    }

    /// <summary>The server's end of a connection that came in. Throws where a caller from outside can't be given TLS.</summary>
    public static async Task<TcpLink> AcceptAsync(Socket socket, SslStreamCertificateContext? certificate, CancellationToken cancel = default)
    {
        socket.NoDelay = true;
        Stream stream = new NetworkStream(socket, ownsSocket: true);
        try
        {
            if (!IsLoopback(socket))
            {
                var secure = new SslStream(stream);
                stream = secure;
                await secure.AuthenticateAsServerAsync(
                    new SslServerAuthenticationOptions { ServerCertificateContext = certificate ?? throw new AuthenticationException("There is no certificate.") }, cancel).ConfigureAwait(false);
            }

            return new TcpLink(stream, socket, ServerLimit);
        }
        catch
        {
            await stream.DisposeAsync().ConfigureAwait(false);
            throw;
        }
    }

    /// <summary>The address as text. A socket for both kinds of addresses shows IPv4 in the form of IPv6: this turns it back.</summary>
    public static string Told(IPAddress address) => (address.IsIPv4MappedToIPv6 ? address.MapToIPv4() : address).ToString();

    public void Send(byte[] frame)
    {
        if (Interlocked.Add(ref waiting, frame.Length) - frame.Length > MostWaiting)
        {
            Dispose();
        }

        outbox.Writer.TryWrite(frame);
    }

    public bool TryReceive(out byte[] frame) => inbox.Reader.TryRead(out frame!);

    public void Finish() => outbox.Writer.TryComplete();

    public void Dispose()
    {
        IsOpen = false;
        outbox.Writer.TryComplete();
        inbox.Writer.TryComplete();
        stream.Dispose();
    }

    private static bool IsLoopback(Socket socket) => socket.RemoteEndPoint is IPEndPoint peer && IPAddress.IsLoopback(peer.Address);

    private async Task Pump(Func<Task> move)
    {
        try
        {
            await move().ConfigureAwait(false);
        }
        catch (Exception e) when (e is IOException or SocketException or ObjectDisposedException or InvalidDataException or InvalidOperationException)
        {
            // The other end has gone, or talks nonsense: either way this link is over.
        }

        Dispose();
        Stirred?.Invoke();
    }

    private async Task ReadAsync()
    {
        byte[] head = new byte[4];
        for (; ; )
        {
            await stream.ReadExactlyAsync(head).ConfigureAwait(false);
            int length = BinaryPrimitives.ReadInt32BigEndian(head);
            if (length <= 0 || length > limit)
            {
                throw new InvalidDataException("Bad frame length.");
            }

            byte[] frame = new byte[length];
            for (int done = 0; done < length;)
            {
                int n = await stream.ReadAsync(frame.AsMemory(done)).ConfigureAwait(false);
                if (n == 0)
                {
                    throw new EndOfStreamException();
                }

                // A long answer on a slow line counts as a sign of life while it comes in.
                done += n;
                Interlocked.Add(ref bytesIn, n);
            }

            await inbox.Writer.WriteAsync(frame).ConfigureAwait(false);
            Stirred?.Invoke();
        }
    }

    private async Task WriteAsync()
    {
        byte[] head = new byte[4];
        await foreach (byte[] frame in outbox.Reader.ReadAllAsync().ConfigureAwait(false))
        {
            BinaryPrimitives.WriteInt32BigEndian(head, frame.Length);
            await stream.WriteAsync(head).ConfigureAwait(false);
            await stream.WriteAsync(frame).ConfigureAwait(false);
            Interlocked.Add(ref waiting, -frame.Length);
        }
    }
}
