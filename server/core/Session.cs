using System.Net;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>One client's link, and who is logged in on it. What the client sends is answered in order; bad bytes close this link and no other.</summary>
public sealed class Session
{
    // Several times what a client can send, which is one request a frame.
    private const int MostInOneSecond = 500;

    private readonly ILink link;
    private int isStirred;
    private long second;
    private int inThisSecond;

    internal Session(GameServer server, ILink link)
    {
        (Server, this.link) = (server, link);
        LastHeard = second = server.Time.GetTimestamp();
    }

    /// <summary>Set only by the login.</summary>
    public Account? Account { get; private set; }

    /// <summary>The administrator who looks at the game as this player; none when the player is here himself. See <see cref="Viewing"/>.</summary>
    public Account? Viewer { get; private set; }

    /// <summary>Whose rights count where the staff are treated in another way.</summary>
    public UserRole Role => (Viewer ?? Account)?.Role ?? UserRole.UserNonActivate;

    /// <summary>Whoever is here may do what players do, on this link and on the web: neither he nor everybody is shut out.</summary>
    public bool MayAct => Account is { } account && !IsShutOut(account) && MayLook && Server.Get<Closure>().MayAct(account, Role);

    /// <summary>An administrator who looks on needs his right to do so all the time.</summary>
    public bool MayLook => Viewer == null || (Viewer.Role == UserRole.Administrator && !IsShutOut(Viewer));

    /// <summary>The client runs on the server's own machine.</summary>
    public bool IsLocal => IPAddress.TryParse(Address, out var address) && IPAddress.IsLoopback(address);

    /// <summary>What opened the account here.</summary>
    internal string? Key { get; private set; }

    /// <summary>What opens the account that was made on this link.</summary>
    internal string? NewKey { get; set; }

    /// <summary>What proves on the web who is here.</summary>
    internal string? WebCredential { get; set; }

    public string Address => link.Address;

    /// <summary>How the client calls the device that it runs on.</summary>
    public string Device { get; internal set; } = "";

    internal GameServer Server { get; }
    internal long LastHeard { get; private set; }
    internal bool IsOpen => link.IsOpen;

    /// <summary>Slow work is being done for this client.</summary>
    internal bool IsBusy { get; set; }

    public void Raise(EventCode code, Dictionary<byte, object?> parameters) => Send(Message.Event(code, parameters));

    internal void Send(Message message) => Server.Send(link, message);

    /// <summary>From any thread: there is something to hear from the link.</summary>
    internal void Stir()
    {
        if (Interlocked.Exchange(ref isStirred, 1) == 0)
        {
            Server.Enqueue(Receive);
        }
    }

    /// <summary>Logs a player in here and nowhere else.</summary>
    /// <param name="key">What opened the account.</param>
    internal void Enter(Account account, Dictionary<byte, object?> reply, string? key)
    {
        if (account.Session != this)
        {
            // The other link stays open: a client that loses it would log in again and throw this one out in turn.
            account.Session?.Raise(EventCode.OnOtherPlayerConnect, []);
            account.Session?.Leave();
            Leave();
            (Account, account.Session) = (account, this);
        }

        Key = key;
        Server.OnLogin(account, reply);
    }

    /// <summary>Staff look at the game as this player, who keeps his place and hears nothing of it.</summary>
    internal void LookAs(Account account, Account viewer)
    {
        Leave();
        (Account, Viewer) = (account, viewer);
        account.Views.Add(this);
    }

    internal void Leave()
    {
        if (Account is { } account)
        {
            bool isView = Viewer != null;
            Forget();
            if (!isView)
            {
                account.TsLastSeen = Server.Clock.Now;
                Server.OnLeave(account);
            }
        }
    }

    /// <summary>The client hears that it has to log in anew.</summary>
    internal void SendAway()
    {
        Raise(EventCode.OnForceDisconnect, []);
        Leave();
    }

    /// <summary>Nobody is logged in here any more, and nobody is told.</summary>
    internal void Forget()
    {
        if (Account is not { } account)
        {
            return;
        }

        Server.Get<WebEntrance>().End(this);
        if (!account.Views.Remove(this))
        {
            account.Session = null;
        }

        (Account, Viewer) = (null, null);
    }

    internal void CloseLink() => link.Dispose();

    /// <summary>One message a turn, so that a client with much to say does not keep the others waiting.</summary>
    private void Receive()
    {
        // Before looking, or what comes now would be left lying.
        Interlocked.Exchange(ref isStirred, 0);
        if (!link.IsOpen)
        {
            Server.Close(this);
        }
        else if (link.TryReceive(out byte[] frame))
        {
            Take(frame);
            Stir();
        }
    }

    private void Take(byte[] frame)
    {
        Message message;
        try
        {
            message = Message.FromFrame(frame);
        }
        catch (InvalidDataException)
        {
            Server.Close(this);
            return;
        }

        LastHeard = Server.Time.GetTimestamp();
        switch (message.Kind)
        {
            case MessageKind.KeepAlive when !IsFlood():
                Send(Message.KeepAliveAnswer(message.Sent, Server.Clock.Utc));
                break;
            case MessageKind.Request when !IsFlood():
                Server.Handle(new Request(this, message));
                break;
            default:
                // A client may only ask, and not too often.
                Server.Close(this);
                break;
        }
    }

    private bool IsShutOut(Account account) => account.Read(PlayerRecords.Ban).Normal.Holds(Server.Clock.Now);

    private bool IsFlood()
    {
        if (Server.Time.GetElapsedTime(second) > TimeSpan.FromSeconds(1))
        {
            (second, inThisSecond) = (LastHeard, 0);
        }

        return ++inThisSecond > MostInOneSecond;
    }
}
