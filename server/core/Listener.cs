using System.Net;
using System.Net.Sockets;
using System.Security.Authentication;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Lets callers in: from outside only with a certificate, over TLS.</summary>
internal sealed class Listener : IDisposable
{
    private static readonly TimeSpan Handshake = TimeSpan.FromSeconds(10);

    private readonly GameServer server;
    private readonly CancellationTokenSource stop = new();
    private readonly Socket socket = new(SocketType.Stream, ProtocolType.Tcp);

    public Listener(GameServer server, int port)
    {
        this.server = server;
        socket.Bind(new IPEndPoint(server.Settings.Certificate == null ? IPAddress.Loopback : Socket.OSSupportsIPv6 ? IPAddress.IPv6Any : IPAddress.Any, port));
        socket.Listen();
        Port = ((IPEndPoint)socket.LocalEndPoint!).Port;
        _ = Task.Run(ListenAsync);
    }

    public int Port { get; }

    public void Dispose()
    {
        stop.Cancel();
        socket.Dispose();
    }

    private async Task ListenAsync()
    {
        while (!stop.IsCancellationRequested)
        {
            try
            {
                _ = GreetAsync(await socket.AcceptAsync(stop.Token).ConfigureAwait(false));
            }
            catch (SocketException e)
            {
                // Out of handles, say: callers wait until there are some again.
                server.Warn($"Nobody can be let in: {e.Message}");
                await Task.Delay(1000, stop.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            }
            catch (Exception e) when (e is OperationCanceledException or ObjectDisposedException)
            {
                return;
            }
        }
    }

    private async Task GreetAsync(Socket caller)
    {
        string from = caller.RemoteEndPoint is IPEndPoint { Address: var address } ? TcpLink.Told(address) : "";
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(stop.Token);
        patience.CancelAfter(Handshake);
        try
        {
            server.Add(await TcpLink.AcceptAsync(caller, server.Settings.Certificate?.Context, patience.Token).ConfigureAwait(false));
        }
        catch (Exception e) when (e is IOException or SocketException or AuthenticationException or OperationCanceledException)
        {
            server.Log($"A caller from {from} was turned away: {e.Message}");
        }
    }
}
