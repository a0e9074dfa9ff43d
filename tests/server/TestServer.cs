using System.Text.RegularExpressions;
using Velmora.Protocol;
using Velmora.Server;

namespace Velmora.Tests;

/// <summary>A server on fake time, with its store in a file so that it can be killed and started again.</summary>
public sealed class TestServer : IDisposable
{
    private readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("velmora");
    private readonly Func<GameServer, Feature>[] parts;
    private readonly ServerSettings settings;
    private int lives;
    private int port;

    /// <param name="more">Parts that only the test has.</param>
    internal TestServer(FakeTime? time = null, ServerSettings? settings = null, params Func<GameServer, Feature>[] more)
    {
        parts = [.. Features.All, static s => new Graduation(s), .. more];
        Time = time ?? new(new DateTimeOffset(2026, 3, 4, 5, 6, 7, TimeSpan.Zero));
        this.settings = (settings ?? new() { Seed = 1 }) with { Log = Lines.Add, StartCoins = 50_000, ConfigFolder = folder.CreateSubdirectory("config").FullName, MailFolder = folder.CreateSubdirectory("mail").FullName };
        (Store, Game) = Start();
    }

    public FakeTime Time { get; }
    public Store Store { get; private set; }
    public GameServer Game { get; private set; }

    /// <summary>What the server wrote to its log.</summary>
    public List<string> Lines { get; } = [];

    /// <summary>Puts a configuration document into the operator's folder, where the server finds it within a minute; none takes back what lies there.</summary>
    public void Publish(ConfigGameType type, string? document)
    {
        string file = Path.Combine(settings.ConfigFolder!, $"{type}.json");
        if (document == null)
        {
            System.IO.File.Delete(file);
        }
        else
        {
            System.IO.File.WriteAllText(file, document);
        }
    }

    /// <summary>Takes the newest letter to an address, and what lay there before: two can be of the same moment.</summary>
    public string? Letter(string address)
    {
        string? newest = null;
        foreach (var file in new DirectoryInfo(settings.MailFolder!).GetFiles().OrderBy(static f => f.LastWriteTimeUtc))
        {
            string letter = System.IO.File.ReadAllText(file.FullName);
            if (letter.Contains($"To: {address}", StringComparison.Ordinal))
            {
                newest = letter;
                file.Delete();
            }
        }

        return newest;
    }

    /// <summary>The PIN in the newest letter to an address.</summary>
    public string Pin(string address) => Regex.Match(Letter(address)!, @"\b\d{6}\b").Value;

    private string File => Path.Combine(folder.FullName, $"{lives}.db");

    /// <param name="address">From where; from this machine if not told.</param>
    public Caller Call(string? address = null)
    {
        var (client, server) = MemoryLink.Pair();
        server.Address = address ?? server.Address;
        Game.Add(server);
        return new Caller(this, client);
    }

    /// <summary>Does something in the server's own turn.</summary>
    public void Do(Action action)
    {
        Game.Post(action);
        Game.RunPending();
    }

    public void Pass(double seconds)
    {
        Time.Advance(TimeSpan.FromSeconds(seconds));
        Game.RunPending();
    }

    /// <summary>Lets callers in through a real socket, also after a restart; gives the port.</summary>
    public int Listen()
    {
        port = Game.Start(port);
        return port;
    }

    /// <summary>Ends the server as a power cut does, and starts it again from what lay on the disk at that moment.</summary>
    /// <param name="during">What the server has just done, but not yet kept.</param>
    /// <param name="hours">How long it is down.</param>
    /// <param name="turns">How many turns the work that waits still gets before.</param>
    public void Kill(Action? during = null, double hours = 0, int turns = 0)
    {
        string old = File;
        lives++;
        if (during == null && turns == 0)
        {
            Copy();
        }
        else
        {
            Wait(turns);
            Game.RunPending();
        }

        void Wait(int left) => Game.Post(left == 0 ? during + Copy : () => Wait(left - 1));

        void Copy()
        {
            System.IO.File.Copy(old, File);
            System.IO.File.Copy($"{old}-wal", $"{File}-wal");
        }

        Game.Dispose();
        Store.Dispose();
        Time.Advance(TimeSpan.FromHours(hours));
        (Store, Game) = Start();
        if (port > 0)
        {
            Game.Start(port);
        }
    }

    public void Dispose()
    {
        Game.Dispose();
        Store.Dispose();
        folder.Delete(recursive: true);
    }

    private (Store Store, GameServer Game) Start()
    {
        var store = new Store(File);
        return (store, new GameServer(Time, store, settings, parts));
    }
}

/// <summary>Every player knows the game already and has checked in today, unless a test is about that.</summary>
internal sealed class Graduation(GameServer server) : Feature(server)
{
    public bool IsOff { get; set; }
    public override IReadOnlyList<Operation> Operations => [];

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        reply.Remove(PlayerParameterCode.Attandance);
        if (!IsOff && account.Read(TutorialRecord.Document).Finished.Count == 0)
        {
            var record = account.Edit(TutorialRecord.Document);
            record.IsPaid = record.Finished.Add(TutorialMainStep.Tut_New_User);
        }
    }
}
