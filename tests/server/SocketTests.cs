/*
 * Tests links over real TCP and TLS connections: how they end, how they hold back a peer that is
 * too fast or too slow, and which certificate they show. Most tests open a port with Listen and
 * talk to it through a TcpLink, or through a bare socket where the peer has to misbehave. Two
 * tests need no server and use an accepted TcpLink alone. The time limits of the server run on the
 * test's clock, which is moved by hand, while waiting for the network takes real time and has a
 * limit of its own.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.NetworkInformation;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using Velmora.Protocol;
using Velmora.Server;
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
        // The first four bytes announce 100 bytes, the highest byte first, but only three follow,
        // so the frame is never complete.
        await half.SendAsync(new byte[] { 0, 0, 0, 100, 1, 2, 3 }, Cancel);
        // Six steps of ten seconds make a minute on the server's clock. The good link speaks
        // before each step and is never silent for longer than that.
        for (int i = 0; i < 6; i++)
        {
            Ask(good, Message.KeepAlive(i));
            server.Time.Advance(TimeSpan.FromSeconds(10));
        }

        foreach (var ended in new[] { silent, half })
        {
            // Receiving 0 bytes means that the other side has closed the connection. The five
            // seconds are real time and end the test if it stays open.
            Assert.Equal(0, await ended.ReceiveAsync(new byte[10], Cancel).AsTask().WaitAsync(TimeSpan.FromSeconds(5), Cancel));
        }

        Ask(good, Message.KeepAlive(7));
    }

    [Fact]
    public async Task A_player_comes_back_to_a_server_that_was_killed()
    {
        int port = server.Listen();
        using var first = await TcpLink.ConnectAsync("127.0.0.1", port, Cancel);
        // A login without a key makes a new account, and the answer brings the key for coming
        // back.
        var record = Ask(first, Message.Request(OperationCode.Login, new() { [Key.RequestId] = (short)1 })).Parameters;
        server.Kill();
        // The client learns of the end only through its socket, so the test waits until it has
        // noticed.
        Assert.True(SpinWait.SpinUntil(() => !first.IsOpen, 5000));

        using var second = await TcpLink.ConnectAsync("127.0.0.1", port, Cancel);
        var back = Ask(second, Message.Request(OperationCode.Login, new() { [Key.SigningKey] = record[Key.SigningKey] })).Parameters;
        Assert.Equal(record[Key.UserId], back[Key.UserId]);
        // Two logins from the same address leave a single row.
        Assert.Equal(["127.0.0.1"], server.Store.Read("SELECT address FROM origin WHERE account=?1", static r => r.GetString(0), record[Key.UserId]));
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
        // Nobody reads at the other end, so what the system's buffers do not take has to wait in
        // the link. It must close by itself; the limit of 100 only ends the loop if it does not.
        for (; link.IsOpen && sent < 100; sent++)
        {
            link.Send(answer);
        }

        // At least two answers of a megabyte must be accepted, so that a reader who is merely slow
        // is not cut off at once.
        Assert.InRange(sent, 2, 20);
    }

    [Fact]
    public async Task Who_talks_faster_than_he_is_heard_waits_and_nothing_is_lost()
    {
        const int Frames = 200;
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        using var talker = await ConnectAsync(((IPEndPoint)listener.LocalEndpoint).Port);
        using var link = await TcpLink.AcceptAsync(await listener.AcceptSocketAsync(Cancel), null, Cancel);
        byte[] frame = new byte[4 + (200 * 1024)];
        // The length in front does not count its own four bytes.
        BinaryPrimitives.WriteInt32BigEndian(frame, frame.Length - 4);
        // Sending stops as soon as the buffers are full, so it runs beside the test; awaited here,
        // it would wait for a reader who comes only later.
        var talk = Task.Run(
            async () =>
            {
                for (int i = 0; i < Frames; i++)
                {
                    await talker.SendAsync(frame, Cancel);
                }
            },
            Cancel);
        await Task.WhenAny(talk, Task.Delay(500, Cancel));
        // Of about 40 MB no more than ten frames, some 2 MB, may have been read while nobody takes
        // them. The rest has to wait with the sender.
        Assert.InRange(link.BytesIn, 1, 10 * frame.Length);

        int heard = 0;
        // Each turn takes one frame at most, and the wait ends only when all 200 have come out.
        Assert.True(SpinWait.SpinUntil(() => (heard += link.TryReceive(out _) ? 1 : 0) == Frames, 10_000));
        await talk;
    }

    /// <summary>Wrong passwords from everywhere must leave threads for those who play.</summary>
    [Fact]
    public void Slow_work_leaves_threads_to_the_others()
    {
        const int Works = 100;
        server.Listen();
        var (at, most, done) = (0, 0, 0);
        for (int i = 0; i < Works; i++)
        {
            server.Game.InBackground(Work, _ => done++);
        }

        Assert.True(SpinWait.SpinUntil(() => Volatile.Read(ref done) == Works, 10_000));
        // With eight processors no more than four works may run at once; with one processor it is
        // still one, or nothing would get done.
        Assert.InRange(most, 1, Math.Max(1, Environment.ProcessorCount / 2));

        int Work()
        {
            // Counts the works that are running now. The short sleep makes them overlap, so that
            // the highest count shows how many threads they get.
            int now = Interlocked.Increment(ref at);
            most = Math.Max(most, now);
            Thread.Sleep(5);
            return Interlocked.Decrement(ref at);
        }
    }

    /// <summary>A caller who knows only the authority needs the certificate in between. Over the machine's own addresses in its network, which count as outside.</summary>
    [Fact]
    public async Task A_certificate_goes_out_with_its_chain_and_is_renewed_without_a_restart()
    {
        IPAddress[] here = [.. NetworkInterface.GetAllNetworkInterfaces().SelectMany(static i => i.GetIPProperties().UnicastAddresses).Select(static a => a.Address)
            .Where(static a => !IPAddress.IsLoopback(a) && !a.IsIPv6LinkLocal)];
        Assert.SkipWhen(here.Length == 0, "This machine has no network.");
        var time = new FakeTime(DateTimeOffset.UtcNow);
        using var authority = new Authority(time.GetUtcNow());
        using var open = new TestServer(time, new() { Seed = 1, Certificate = new(authority.Write("CN=first"), time.GetUtcNow()) });
        int link = open.Listen();
        await using var site = await WebServer.StartAsync(open.Game.Web, secure: (0, open.Game.Settings.Certificate!));
        // Port 0 lets the system choose a free one, so the real number has to be read from the
        // address afterwards.
        int web = new Uri(site.Urls.Single(static u => u.StartsWith("https", StringComparison.Ordinal))).Port;
        await Assert.AllAsync(here, async address => Assert.Equal(["CN=first, CN=between", "CN=first, CN=between"], [await Shown(address, link), await Shown(address, web)]));

        // The file is replaced while the server runs, and a minute later new connections must show
        // the new certificate. With 16 days it causes no warning yet, but with 14 days it does.
        authority.Write("CN=second", days: 16);
        await PassMinute("CN=second");

        // Half a file, as it is while somebody copies it, changes nothing.
        File.WriteAllText(authority.File, File.ReadAllText(authority.File)[..300]);
        await PassMinute("CN=second");
        Assert.Contains(open.Lines, l => l.Contains($"{authority.File} is passed over", StringComparison.Ordinal));
        Assert.DoesNotContain(open.Lines, static l => l.Contains("ends:", StringComparison.Ordinal));
        authority.Write("CN=third", days: 14);
        await PassMinute("CN=third");
        await PassMinute("CN=third");
        // Two minutes have passed with the third certificate, yet the warning is there only once.
        Assert.Single(open.Lines, static l => l.Contains("ends: 12.", StringComparison.Ordinal));
        // The date given to the constructor decides: the server has just taken this very file, but
        // for a day 13 days later it is refused.
        Assert.Throws<CryptographicException>(() => new ServerCertificate(authority.File, time.GetUtcNow().AddDays(13)));

        async Task PassMinute(string name)
        {
            time.Advance(TimeSpan.FromMinutes(1));

            // The server may be setting a timer of its own just now: then it is its thread that rings the others, and the minute comes after the first turn.
            for (int turn = 0; turn < 2; turn++)
            {
                // Its continuation runs elsewhere, so the rest of the test does not go on inside
                // the server's own turn.
                var done = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
                open.Game.Post(done.SetResult);
                await done.Task.WaitAsync(TimeSpan.FromSeconds(10), Cancel);
            }

            Assert.Equal([$"{name}, CN=between", $"{name}, CN=between"], [await Shown(here[0], link), await Shown(here[0], web)]);
        }

        static async Task<string> Shown(IPAddress address, int port)
        {
            string shown = "";
            using var caller = new TcpClient(address.AddressFamily);
            await caller.ConnectAsync(address, port, Cancel);
            // The caller does not know the authority, so it accepts whatever comes and only notes
            // the names. .NET puts the certificates that the server has sent into ExtraStore.
            await using var secure = new SslStream(caller.GetStream(), false, (_, _, sent, _) =>
            {
                shown = string.Join(", ", sent!.ChainPolicy.ExtraStore.Select(static c => c.Subject));
                return true;
            });
            await secure.AuthenticateAsClientAsync("velmora.test");
            return shown;
        }
    }

    /// <summary>
    /// Takes the next frame as the answer without comparing request numbers, so it suits only a
    /// link on which nothing else is waiting.
    /// </summary>
    private static Message Ask(TcpLink link, Message message)
    {
        link.Send(message.ToFrame());
        byte[]? answer = null;
        Assert.True(SpinWait.SpinUntil(() => link.TryReceive(out answer), 5000));
        return Message.FromFrame(answer);
    }

    /// <summary>
    /// A bare socket without frames, for peers that send half a message, or nothing, or never read.
    /// </summary>
    private static async Task<Socket> ConnectAsync(int port)
    {
        var socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        await socket.ConnectAsync("127.0.0.1", port, Cancel);
        return socket;
    }
}
