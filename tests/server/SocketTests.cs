using System.Net;
using System.Net.Sockets;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The server behind a real socket. Only its clock is a test's.</summary>
public sealed class SocketTests : IDisposable
{
    private static readonly CancellationToken Cancel = TestContext.Current.CancellationToken;
    private readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    [Fact]
    public async Task Half_a_frame_or_silence_ends_a_link_after_a_while_and_no_other()
    {
        int port = server.Listen();
        using var good = await TcpLink.ConnectAsync("127.0.0.1", port, Cancel);
        using var silent = await ConnectAsync(port);
        using var half = await ConnectAsync(port);
        await half.SendAsync(new byte[] { 0, 0, 0, 100, 1, 2, 3 }, Cancel);
        for (int i = 0; i < 6; i++)
        {
            Ask(good, Message.KeepAlive(i));
            server.Time.Advance(TimeSpan.FromSeconds(10));
        }

        foreach (var ended in new[] { silent, half })
        {
            Assert.Equal(0, await ended.ReceiveAsync(new byte[10], Cancel).AsTask().WaitAsync(TimeSpan.FromSeconds(5), Cancel));
        }

        Ask(good, Message.KeepAlive(7));
    }

    [Fact]
    public async Task A_player_comes_back_to_a_server_that_was_killed()
    {
        int port = server.Listen();
        using var first = await TcpLink.ConnectAsync("127.0.0.1", port, Cancel);
        var record = Ask(first, Message.Request(OperationCode.Login, new() { [Key.RequestId] = (short)1 })).Parameters;
        server.Kill();
        Assert.True(SpinWait.SpinUntil(() => !first.IsOpen, 5000));

        using var second = await TcpLink.ConnectAsync("127.0.0.1", port, Cancel);
        var back = Ask(second, Message.Request(OperationCode.Login, new() { [Key.SigningKey] = record[Key.SigningKey] })).Parameters;
        Assert.Equal(record[Key.UserId], back[Key.UserId]);
    }

    [Fact]
    public async Task Who_never_reads_does_not_fill_the_memory()
    {
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var deaf = await ConnectAsync(((IPEndPoint)listener.LocalEndpoint).Port);
        using var link = await TcpLink.AcceptAsync(await listener.AcceptSocketAsync(Cancel), null, Cancel);
        byte[] answer = new byte[1024 * 1024];
        int sent = 0;
        for (; link.IsOpen && sent < 100; sent++)
        {
            link.Send(answer);
        }

        Assert.InRange(sent, 20, 99);
    }

    private static Message Ask(TcpLink link, Message message)
    {
        link.Send(message.ToFrame());
        byte[]? answer = null;
        Assert.True(SpinWait.SpinUntil(() => link.TryReceive(out answer), 5000));
        return Message.FromFrame(answer);
    }

    private static async Task<Socket> ConnectAsync(int port)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync("127.0.0.1", port, Cancel);
        return socket;
    }
}
