using System.Runtime.CompilerServices;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;
using Result = Velmora.Protocol.ConnectAccountReturnCode;

namespace Velmora.Server;

/// <summary>
/// What opens an account from another device, besides a user name: a proven e-mail address and accounts elsewhere. Each leads to one account
/// at most, and an account has one of a kind. Whoever proves one that leads to another account is offered that account.
/// </summary>
internal sealed class Identities : Feature
{
    public static readonly Schema Tables = new(
        "identity",
        """
        -- kind: the key under which the player's record tells it.
        CREATE TABLE identity(
            kind INTEGER NOT NULL,
            value TEXT NOT NULL,
            account TEXT NOT NULL,
            PRIMARY KEY(kind, value),
            UNIQUE(account, kind)
        ) WITHOUT ROWID;
        """);

    private const int LongestValue = 254;

    /// <summary>The account that was offered last on a link.</summary>
    private readonly ConditionalWeakTable<Session, Account> offered = [];

    public Identities(GameServer server)
        : base(server)
    {
        Letters = new(server);
        Pins = new(server, Letters);
    }

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.VerifyEmail, SendPin, IsOpen: true),
        new(OperationCode.ConnectAccount, Connect),
        new(OperationCode.RestoreAccount, Restore, IsOpen: true),
        new(OperationCode.CheckIsLinkedAccount, r => r.Answer(IsLinked(r.Account) ? (short)Result.Ok : (short)Result.AccountNotFound), IsForViewers: true),
        new(OperationCode.RefreshAccount, LeaveDevice),
    ];

    public Letters Letters { get; }
    public Pins Pins { get; }

    /// <summary>As addresses are compared.</summary>
    public static string Address(Request request) => request.Text(Key.UserEmail, LongestValue).Trim().ToLowerInvariant();

    public override void OnMinute() => Pins.Tidy();

    public override void OnGone(Account account) => Server.Store.Write("DELETE FROM identity WHERE account=?1", account.Id);

    public Account? Find(byte kind, string value) =>
        Server.Store.First("SELECT account FROM identity WHERE kind=?1 AND value=?2", static r => r.GetString(0), kind, value) is { } id ? Server.Accounts.Find(id) : null;

    /// <summary>What opens an account stays: else who has got in by a stolen password could shut its owner out.</summary>
    public bool MayLink(Account account, byte kind, string value) =>
        Server.Store.First("SELECT value FROM identity WHERE account=?1 AND kind=?2", static r => r.GetString(0), account.Id, kind) is not { } linked || linked == value;

    /// <summary>From now on this leads to the account; nobody else has it.</summary>
    public void Link(Account account, byte kind, string value)
    {
        Server.Store.Write("INSERT OR REPLACE INTO identity(kind, value, account) VALUES(?1, ?2, ?3)", kind, value, account.Id);
        switch (kind)
        {
            case Key.UserEmail:
                account.Edit(PlayerRecords.Profile).Email = new() { Value = value, IsConfirmed = true };
                break;
            case Key.GoogleId:
                account.Edit(PlayerRecords.External).GoogleId = value;
                break;
            default:
                account.Edit(PlayerRecords.External).GoogleUserId = value;
                break;
        }
    }

    public bool IsLinked(Account account) => account.Username != null || Server.Store.First("SELECT 1 FROM identity WHERE account=?1", static _ => true, account.Id);

    public bool WasOffered(Session session, string id) => offered.TryGetValue(session, out var account) && account.Id == id;

    private void SendPin(Request request)
    {
        var (account, address) = (request.Account, Address(request));
        if (!AccountRules.IsEmail(address))
        {
            request.Answer((short)VerifyEmailErrorCode.EmailInvalid);
        }
        else if (Find(Key.UserEmail, address) == account)
        {
            request.Answer((short)VerifyEmailErrorCode.EmailIsUsed);
        }
        else
        {
            Pins.Send(request, address);
            request.Answer();
        }
    }

    private void Connect(Request request)
    {
        var (kind, value) = Prove(request);
        if (Find(kind, value) is { } owner && owner != request.Account)
        {
            Offer(request, owner);
            return;
        }

        if (!MayLink(request.Account, kind, value))
        {
            throw Refused(Result.AlreadyConnected);
        }

        Link(request.Account, kind, value);
        request.Answer();
    }

    private void Restore(Request request)
    {
        string username = request.Text(Key.Username, LongestValue);
        if (username.Length > 0)
        {
            request.Require(UserRole.UserNonActivate);
            Server.Get<GameAccounts>().Open(request, username, request.Text(Key.Password, LongestValue), owner => Offer(request, owner));
            return;
        }

        var (kind, value) = Prove(request);
        Offer(request, Find(kind, value));
    }

    /// <summary>An account elsewhere is proven by its own proof, an address by the PIN that went there.</summary>
    private (byte Kind, string Value) Prove(Request request)
    {
        foreach (byte kind in (byte[])[Key.GoogleId, Key.GoogleUserId])
        {
            if (request.Has(kind))
            {
                string id = request.Text(kind, LongestValue);
                return Server.Get<TestIdentities>().IsProven(kind, id, request.Get(Key.SignInProof, "")) ? (kind, id) : throw Refused(Result.IdConnectIsNull);
            }
        }

        string address = Address(request);
        return Pins.Check(request.Account, address, request.Text(Key.PinCode, LongestValue)) switch
        {
            PinCheck.Right => (Key.UserEmail, address),
            PinCheck.Wrong => throw Refused(Result.WrongPinCode),
            _ => throw Refused(Result.ExpiredPinCode),
        };
    }

    /// <summary>Gives this device a key to the account. Whoever takes it up begins anew there.</summary>
    private void Offer(Request request, Account? owner)
    {
        if (owner == null || owner == request.Account)
        {
            request.Answer(owner == null ? (short)Result.AccountNotFound : (short)Result.AlreadyConnected);
            return;
        }

        offered.AddOrUpdate(request.Session, owner);
        var reply = OwnRecord.Parts(owner, Key.UserId, Key.DisplayName, Key.UserRole);
        reply[Key.SigningKey] = Server.Accounts.NewKey(owner, request.Text(Key.Device, LongestValue));
        if (Server.Get<Deletions>().EndOf(owner) is > 0 and var end)
        {
            reply[Key.TsDeletion] = end;
        }

        request.Answer((short)Result.ConnectedToOtherUser, reply);
    }

    /// <summary>This device begins anew: what it has no longer opens the account.</summary>
    private void LeaveDevice(Request request)
    {
        Server.Accounts.EndKeys(request.Account, request.Text(Key.Device, LongestValue));
        request.Session.Leave();
        request.Answer();
    }

    private static RefusedException Refused(Result result) => new((short)result);
}
