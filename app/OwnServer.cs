using System.Net;
using Microsoft.AspNetCore.Builder;
using Velmora.Client;
using Velmora.Runtime;
using Velmora.Server;

namespace Velmora.App;

/// <summary>The server that the game brings along. It comes up beside the window, never before it.</summary>
internal sealed class OwnServer : IDisposable
{
    private readonly Task<(Store Store, GameServer Server, DnsEndPoint Address)> game;
    private readonly Task<WebApplication> web;

    /// <param name="command">The first command of the operator, who types more; none when there is no operator.</param>
    public OwnServer(ServerSettings settings, string? command)
    {
        game = Task.Run(() => StartGame(settings, command));
        web = StartWeb();
        Task.WhenAll(game, web).ContinueWith(
            static t => Log.Error(t.Exception!, "The own server did not start"), CancellationToken.None, TaskContinuationOptions.OnlyOnFaulted, TaskScheduler.Default);
    }

    /// <summary>Where it is, once it listens there.</summary>
    public Task<ServerAddress> Address => Task.Run(async () => new ServerAddress((await game).Address, new Uri((await web).Urls.First())));

    public void Dispose()
    {
        // One that did not start has been logged, and must not keep the other from ending well.
        Task.WaitAny(Task.WhenAll(game, web));
        if (web.IsCompletedSuccessfully)
        {
            web.Result.DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(2));
        }

        if (game.IsCompletedSuccessfully)
        {
            game.Result.Server.Dispose();
            game.Result.Store.Dispose();
        }
    }

    private async Task<WebApplication> StartWeb() =>
        await WebServer.StartAsync((await game.ConfigureAwait(false)).Server.Web).ConfigureAwait(false);

    private static (Store Store, GameServer Server, DnsEndPoint Address) StartGame(ServerSettings settings, string? command)
    {
        var store = new Store(Path.Combine(DataFolder.Root, "server.db"));
        var server = new GameServer(TimeProvider.System, store, settings with { FilesFolder = DataFolder.Folder("www"), ConfigFolder = DataFolder.Folder("config") })
        {
            Failed = static e => Log.Error(e, "Server"),
            Log = static line => Log.Info($"Server: {line}"),
        };
        if (command != null)
        {
            Listen(server, command);
        }

        return (store, server, new DnsEndPoint("127.0.0.1", server.Start()));
    }

    /// <summary>In a thread of its own, since reading waits for the operator; it ends with the program.</summary>
    private static void Listen(GameServer server, string command)
    {
        var console = new ServerConsole(server);
        void Run(string line) => server.Post(() => Console.WriteLine(console.Run(line)));
        Run(command);
        new Thread(() =>
        {
            while (Console.ReadLine() is { } line)
            {
                Run(line);
            }
        })
        { IsBackground = true }.Start();
    }
}
