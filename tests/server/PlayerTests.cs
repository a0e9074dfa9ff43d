using Velmora.Protocol;
using Velmora.Server;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>Tests of one player at a server, who comes back after each of its restarts.</summary>
public abstract class PlayerTests : IDisposable
{
    private string key = "";

    /// <param name="time">When the player comes for the first time.</param>
    protected PlayerTests(DateTimeOffset time)
    {
        Time = new(time);
        Server = new(Time);
        Enter();
    }

    private protected MachineTime Time { get; }

    protected TestServer Server { get; }
    protected Caller Caller { get; private set; } = null!;
    protected Account Account { get; private set; } = null!;

    public void Dispose()
    {
        Server.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>See <see cref="TestServer.Kill"/>.</summary>
    protected void Restart(Action? during = null, double hours = 0)
    {
        Server.Kill(during, hours);
        Enter();
    }

    protected CustomParameter Ask(OperationCode code, params (byte Key, object? Value)[] parameters) =>
        new(Caller.Ask(code, parameters.ToDictionary(static p => p.Key, static p => p.Value)).Parameters);

    /// <summary>How many letters with this title the player has got.</summary>
    protected int Letters(string title) => Server.Store.First(
        "SELECT count(*) FROM mail_player p JOIN mail m ON m.id=p.mail WHERE p.account=?1 AND m.title=?2", static r => r.GetInt32(0), Account.Id, title);

    private void Enter()
    {
        Caller = Server.Call();
        var reply = key.Length == 0 ? Caller.Login() : Caller.Login((Key.SigningKey, key));
        key = reply.GetString(Key.SigningKey, key)!;
        Account = Server.Game.Accounts.Find(reply.GetString(Key.UserId)!)!;
    }
}
