using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>A server with people at its tables. Time passes in small steps, as it does for them.</summary>
public sealed class TableServer : IDisposable
{
    private readonly MachineTime time = new(new(2026, 3, 4, 5, 6, 7, TimeSpan.Zero));
    private readonly TestServer server;
    private readonly List<Guest> guests = [];
    private int steps;

    public TableServer(ServerSettings? settings = null) => server = new(time, settings);

    public GameServer Game => server.Game;
    public Store Store => server.Store;
    public Tables Tables => Game.Get<Tables>();
    public long Now => Game.Clock.Now;

    /// <param name="address">From where; from this machine if not told.</param>
    public Guest Enter(string? key = null, string? address = null)
    {
        var caller = server.Call(address);
        var guest = new Guest(this, caller, key == null ? caller.Login() : caller.Login((PlayerParameterCode.SigningKey, key)));
        guests.Add(guest);

        // What everybody is told after the login.
        Game.RunPending();
        guest.Hear();
        guest.Events.Clear();
        return guest;
    }

    /// <summary>Why somebody can't come in.</summary>
    public short Refuse(string key) => server.Call().Login((PlayerParameterCode.SigningKey, key)).GetShort(PlayerParameterCode.Result);

    public void Lose(Guest guest)
    {
        guests.Remove(guest);
        guest.Caller.Link.Dispose();
        Game.RunPending();
    }

    /// <summary>How many seconds pass at once.</summary>
    public double Step { get; set; } = 0.1;

    public void Pass(double seconds, Action? each = null)
    {
        for (int i = 0; i < Math.Round(seconds / Step); i++)
        {
            server.Pass(Step);
            bool isTime = ++steps % 10 == 0;
            foreach (var guest in guests)
            {
                if (isTime)
                {
                    guest.Caller.AskAll(Message.KeepAlive(0));
                }

                guest.Hear();
            }

            each?.Invoke();
        }
    }

    public void PassUntil(Func<bool> isDone, double seconds, Action? each = null)
    {
        for (double passed = 0; !isDone(); passed += Step)
        {
            Assert.True(passed < seconds, "It did not happen in time.");
            Pass(Step, each);
        }
    }

    /// <summary>Somebody sets the machine's clock; what has passed stays what it is.</summary>
    public void SetClock(TimeSpan forward) => time.Set(forward);

    public void Do(Action action)
    {
        Game.Post(action);
        Game.RunPending();
    }

    /// <summary>What the operator types, and the answer.</summary>
    public string Type(string line)
    {
        string answer = "";
        Do(() => answer = new ServerConsole(Game).Run(line));
        return answer;
    }

    public void Publish(ConfigGameType type, string document) => server.Publish(type, document);

    /// <summary>A power cut: everybody has to come back.</summary>
    /// <param name="hours">How long it lasts.</param>
    public void Kill(double hours = 0)
    {
        guests.Clear();
        server.Kill(hours: hours);
    }

    public void Dispose() => server.Dispose();
}

/// <summary>A machine whose clock can be set.</summary>
internal sealed class MachineTime(DateTimeOffset start) : FakeTime(start)
{
    private TimeSpan set;

    public override long GetTimestamp() => base.GetTimestamp() - set.Ticks;

    public void Set(TimeSpan forward)
    {
        set += forward;
        AdjustTime(GetUtcNow() + forward);
    }
}
