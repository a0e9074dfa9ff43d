/*
 * Checks Message's wire format in memory, then the TCP link over real sockets. Messages go out
 * through ToFrame and back through FromFrame, which has to restore them whole or throw
 * InvalidDataException. The socket tests start a GameServer, connect to the port Start returns and
 * send a keep-alive carrying 42, whose answer proves the link works. On the wire a four-byte
 * length, highest byte first, precedes each frame.
 */
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Authentication;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public class LinkTests
{
    /// <summary>
    /// The runtime types all differ, and the values include edges: the smallest int, the largest
    /// long, letters outside ASCII and a nested null.
    /// </summary>
    private static readonly Dictionary<byte, object?> EveryKind = new()
    {
        [0] = null,
        [1] = (byte)200,
        [2] = true,
        [3] = (short)-3,
        [4] = int.MinValue,
        [5] = long.MaxValue,
        [6] = 1.5f,
        [7] = Math.PI,
        [8] = 'Đ',
        [9] = "Đặng",
        [10] = new object?[] { 1, "x", null, new Dictionary<byte, object?> { [1] = false } },
        [11] = new Dictionary<byte, object?> { [7] = new[] { 1, -2 } },
        [12] = new byte[] { 1, 2 },
        [13] = new[] { "a", "b" },
        [14] = new[] { 1L },
        [15] = new[] { 2.5 },
        [16] = new[] { true, false },
        [17] = new short[] { -1, 1 },
        [18] = new Dictionary<string, object?> { ["pigstyIndex"] = 3 },
        [19] = new Dictionary<byte, int> { [24] = 7 },
        [20] = new[] { 1.5f },
    };

    [Fact]
    public void Messages_come_back_as_they_went_and_never_half()
    {
        foreach (var message in new[]
        {
            Message.Request(OperationCode.Login, EveryKind),
            Message.Reply(OperationCode.Login, ErrorCode.OperationInvalid, "why", EveryKind),
            Message.Event(EventCode.OnEveryMinute, EveryKind),
            Message.KeepAlive(5),
            Message.KeepAliveAnswer(5, 6),
        })
        {
            byte[] frame = message.ToFrame();
            var back = Message.FromFrame(frame);
            // Dictionaries compare by reference, so the copy's own is put in here and the contents
            // are checked separately.
            Assert.Equal(message with { Parameters = back.Parameters }, back);
            Assert.Equivalent(message.Parameters, back.Parameters, strict: true);
            // A short read back as an int would keep its number but lose its type.
            foreach (var (key, value) in message.Parameters)
            {
                Assert.Equal(value?.GetType(), back.Parameters[key]?.GetType());
            }

            for (int i = 0; i < frame.Length; i++)
            {
                Assert.Throws<InvalidDataException>(() => Message.FromFrame(frame.AsSpan(0, i)));
            }
        }
    }

    [Fact]
    public void Too_deep_or_longer_than_it_is_is_refused()
    {
        object? value = 1;
        for (int i = 0; i < 20; i++)
        {
            value = new[] { value };
        }

        Assert.Throws<InvalidDataException>(() => Message.Event(0, new() { [1] = value }).ToFrame());

        // An array that claims two thousand million entries, in a message of a dozen bytes.
        byte[] frame = Message.Event(0, new() { [1] = new int[] { 1 } }).ToFrame();
        // The frame ends in a four-byte count and one four-byte entry, so this sets the count's
        // highest byte: 1 becomes 0x7f000001.
        frame[^8] = 0x7f;
        Assert.Throws<InvalidDataException>(() => Message.FromFrame(frame));
    }

    [Fact]
    public async Task Bad_bytes_close_only_their_own_link()
    {
        using var server = new GameServer(TimeProvider.System, new Store()) { Failed = static _ => { } };
        int port = server.Start();
        var cancel = TestContext.Current.CancellationToken;
        using var good = await TcpLink.ConnectAsync("127.0.0.1", port, cancel);
        // In turn: an unreadable three-byte body, a length of 2,147,483,647, a length of 0, a
        // length that is -1 when signed, and an unreadable one-byte body.
        foreach (byte[] bad in new byte[][] { [0, 0, 0, 3, 1, 99, 7], [0x7f, 0xff, 0xff, 0xff], [0, 0, 0, 0], [0xff, 0xff, 0xff, 0xff], [0, 0, 0, 1, 2] })
        {
            using var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
            await socket.ConnectAsync("127.0.0.1", port, cancel);
            await socket.SendAsync(bad, cancel);
            // Zero bytes means an orderly close; a reset would throw instead.
            Assert.Equal(0, await socket.ReceiveAsync(new byte[10], cancel));
        }

        good.Send(Message.KeepAlive(42).ToFrame());
        byte[]? answer = null;
        Assert.True(SpinWait.SpinUntil(() => good.TryReceive(out answer), 5000));
        Assert.Equal(42, Message.FromFrame(answer).Sent);
    }

    /// <summary>Over the machine's own address in its network, which counts as outside.</summary>
    [Fact]
    public async Task From_outside_the_link_is_encrypted_and_the_certificate_must_be_genuine()
    {
        var cancel = TestContext.Current.CancellationToken;
        var here = NetworkInterface.GetAllNetworkInterfaces().SelectMany(static i => i.GetIPProperties().UnicastAddresses).Select(static a => a.Address)
            .FirstOrDefault(static a => a.AddressFamily == AddressFamily.InterNetwork && !IPAddress.IsLoopback(a));
        Assert.SkipWhen(here == null, "This machine has no network.");
        using var closed = new GameServer(TimeProvider.System, new Store());
        // Without a certificate the server must not be reachable from outside, so the connect
        // itself fails.
        int closedPort = closed.Start();
        await Assert.ThrowsAsync<SocketException>(() => TcpLink.ConnectAsync($"{here}", closedPort, cancel));

        // This authority is made on the spot and the certificate names velmora.test, not the
        // address dialled, so TcpLink must reject it.
        using var authority = new Authority(DateTimeOffset.Now);
        using var server = new GameServer(TimeProvider.System, new Store(), new() { Certificate = new(authority.Write("CN=velmora.test"), DateTimeOffset.Now) });
        int port = server.Start();
        await Assert.ThrowsAsync<AuthenticationException>(() => TcpLink.ConnectAsync($"{here}", port, cancel));

        using var caller = new TcpClient();
        await caller.ConnectAsync(here, port, cancel);
        // Accepts whatever certificate comes, because this part tests the exchange inside the
        // encryption; the refusal was tested above.
        using var secure = new SslStream(caller.GetStream(), false, static (_, _, _, _) => true);
        await secure.AuthenticateAsClientAsync("velmora.test");
        byte[] asked = Message.KeepAlive(42).ToFrame();
        // SslStream knows nothing of frames, so the length goes in by hand; one byte holds it only
        // below 256.
        await secure.WriteAsync((byte[])[0, 0, 0, (byte)asked.Length, .. asked], cancel);
        // A sample answer gives the size, which holds while its numbers do not change its length;
        // 4 more are for the prefix.
        byte[] answer = new byte[Message.KeepAliveAnswer(0, 0).ToFrame().Length + 4];
        await secure.ReadExactlyAsync(answer, cancel);
        Assert.Equal(42, Message.FromFrame(answer.AsSpan(4)).Sent);
    }
}
