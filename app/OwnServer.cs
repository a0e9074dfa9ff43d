using System.Net;
using Microsoft.AspNetCore.Builder;
using Velmora.Runtime;
using Velmora.Server;

namespace Velmora.App;

/// <summary>The server that the game brings along. It comes up beside the window, never before it.</summary>
internal sealed class OwnServer : IDisposable
{
    private readonly Task<(Store Store, GameServer Server, DnsEndPoint Address)> game = Task.Run(StartGame);
    private readonly Task<WebApplication> web = Task.Run(static () => WebServer.StartAsync(TimeProvider.System));

    /// <summary>Where the game is played, once it listens there.</summary>
    public Task<DnsEndPoint> Address => game.ContinueWith(static g => g.Result.Address, TaskScheduler.Default);

    public void Dispose()
    {
        try
        {
            web.Result.DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(2));
            game.Result.Server.Dispose();
            game.Result.Store.Dispose();
        }
        catch (AggregateException e)
        {
            Log.Error(e, "The own server");
        }
    }

    private static (Store Store, GameServer Server, DnsEndPoint Address) StartGame()
    {
        var store = new Store(Path.Combine(DataFolder.Root, "server.db"));
        var server = new GameServer(TimeProvider.System, store) { Failed = static e => Log.Error(e, "Server") };
        return (store, server, new DnsEndPoint("127.0.0.1", server.Start()));
    }
}
