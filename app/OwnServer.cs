using System.Diagnostics.CodeAnalysis;
using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Builder;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;

namespace Velmora.App;

/// <summary>The server that the game brings along.</summary>
internal sealed class OwnServer : IDisposable
{
    private const string LastPort = "ServerPort";

    private readonly Func<Task<(Store Store, GameServer Server)>> make;
    private readonly int? port;
    private Task<(Store Store, GameServer Server)>? game;
    private Task<(int Port, WebApplication Web)>? open;
    private bool isAsked;

    /// <param name="port">Null for the port of the last run, or else the usual one, or any that is free.</param>
    /// <param name="command">The first command of the operator, who can type more.</param>
    /// <param name="isAlone">Without a game beside it: then there is an operator in any case.</param>
    public OwnServer(ServerSettings settings, int? port, string? command, bool isAlone = false) =>
        (make, this.port) = (() => Task.Run(() => StartFaults.Explain(() => Make(settings, command, isAlone))), port);

    /// <summary>Starts the server early, so that it is ready when the game asks for it.</summary>
    [MemberNotNull(nameof(open))]
    public void Start()
    {
        game = game is null or { IsFaulted: true } ? make() : game;
        open = Open(game);
    }

    /// <summary>The address of the server, once it listens. After a failed start the next call tries again.</summary>
    public async Task<ServerAddress> Find()
    {
        if (open == null || (isAsked && open.IsFaulted))
        {
            Start();
        }

        isAsked = true;
        return new ServerAddress(new DnsEndPoint("127.0.0.1", (await open.ConfigureAwait(false)).Port)) { IsOwn = true };
    }

    public void Dispose()
    {
        // A failed start was logged already, and must not keep the rest from ending well.
        Task.WaitAny(open ?? Task.CompletedTask);
        if (open is { IsCompletedSuccessfully: true })
        {
            open.Result.Web.DisposeAsync().AsTask().Wait(TimeSpan.FromSeconds(2));
        }

        if (game is { IsCompletedSuccessfully: true })
        {
            game.Result.Server.Dispose();
            game.Result.Store.Dispose();
        }
    }

    private static (Store Store, GameServer Server) Make(ServerSettings settings, string? command, bool isAlone)
    {
        string path = Path.Combine(DataFolder.Root, "server.db");
        var store = StartFaults.OpenStore(path, isAlone);
        if (settings.IsFirstPlayerAdministrator && StartFaults.FindDamaged(path) is { } damaged)
        {
            // The first to come may be anybody.
            settings = settings with { IsFirstPlayerAdministrator = false };
            Log.Warn($"Nobody becomes administrator by coming first while {damaged} lies there.");
        }

        settings = settings with
        {
            FilesFolder = DataFolder.Folder("www"),
            ConfigFolder = DataFolder.Folder("config"),
            MailFolder = DataFolder.Folder("mail"),
            Log = static line => Log.Info($"Server: {line}"),
            Warn = static line => Log.Warn($"Server: {line}"),
        };
        var server = new GameServer(TimeProvider.System, store, settings)
        {
            Failed = static e => Log.Error(e, "Server"),
        };
        if (!store.IsReadThrough)
        {
            _ = Task.Run(() =>
            {
                if (store.FindFault() is { } fault)
                {
                    Log.Warn($"The server's data is damaged, and a copy should take its place: {fault}");
                }
            });
        }

        if (command != null || isAlone)
        {
            Listen(server, command);
        }

        return (store, server);
    }

    private async Task<(int Port, WebApplication Web)> Open(Task<(Store Store, GameServer Server)> game)
    {
        try
        {
            return await Open((await game.ConfigureAwait(false)).Server, port).ConfigureAwait(false);
        }
        catch (StartFault e)
        {
            Log.Warn($"The own server did not start: {e.Message}");
            throw;
        }
        catch (Exception e)
        {
            Log.Error(e, "The own server did not start");
            throw;
        }
    }

    /// <summary>After a restart players find it where it was.</summary>
    private static async Task<(int Port, WebApplication Web)> Open(GameServer server, int? wanted)
    {
        int[] ports = wanted is { } only ? [only] : [.. new[] { Preferences.Current.GetInt(LastPort, Ports.Usual), Ports.Usual }.Distinct(), .. Enumerable.Range(0, 20).Select(static _ => Random.Shared.Next(20_000, 32_000))];
        for (int i = 0; ; i++)
        {
            try
            {
                var web = await Open(server, ports[i]).ConfigureAwait(false);
                Preferences.Current.Set(LastPort, ports[i]);
                Log.Info($"The server listens on port {ports[i]}");
                return (ports[i], web);
            }
            catch (Exception e) when (e is IOException or SocketException)
            {
                string fault = $"Port {ports[i]} can't be used: {e.Message}";
                if (i == ports.Length - 1)
                {
                    throw new StartFault("start_port", fault);
                }

                Log.Info(fault);
            }
        }
    }

    private static async Task<WebApplication> Open(GameServer server, int port)
    {
        var certificate = server.Settings.Certificate;
        var web = await WebServer.StartAsync(server.Web, Ports.Web(port), certificate == null ? null : (Ports.SecureWeb(port), certificate)).ConfigureAwait(false);
        try
        {
            server.Start(port);
            return web;
        }
        catch
        {
            await web.DisposeAsync().ConfigureAwait(false);
            throw;
        }
    }

    /// <summary>In a thread of its own, since reading waits for the operator; it ends with the program.</summary>
    private static void Listen(GameServer server, string? command)
    {
        var console = new ServerConsole(server);
        void Run(string line) => server.Post(() => Console.WriteLine(console.Run(line)));
        if (command == null)
        {
            Console.WriteLine("Type commands here: \"help\" lists them.");
        }
        else
        {
            Run(command);
        }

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
