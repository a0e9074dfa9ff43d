using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The operation ends here and nothing that it did is kept.</summary>
public sealed class RefusedException : Exception
{
    /// <summary>It can't be done at all.</summary>
    public RefusedException(ErrorCode code)
        : base(code.ToString()) => Code = code;

    /// <summary>The feature answers why it doesn't do it.</summary>
    public RefusedException(short result)
        : base($"Result {result}") => Result = result;

    public ErrorCode Code { get; }
    public short? Result { get; }
}

/// <summary>One thing that a client asks. It is answered exactly once.</summary>
public sealed class Request(Session session, Message message)
{
    private const int LongestPlayerId = 50;

    /// <summary>These give their result in the return code, where all others only say whether they reached their feature.</summary>
    private static readonly OperationCode[] WithOwnReturnCode =
    [
        OperationCode.ForgotPassword, OperationCode.ConnectAccount, OperationCode.RestoreAccount, OperationCode.BuyItemVipShopByVipCoin, OperationCode.RefreshAccount,
        OperationCode.DeleteAccount, OperationCode.RemovePendingDeletedAccount, OperationCode.CheckIsLinkedAccount,
    ];

    private readonly object? id = message.Parameters.GetValueOrDefault(PlayerParameterCode.RequestId);
    private Dictionary<byte, object?> parameters = message.Parameters;

    public Session Session => session;
    public OperationCode Code { get; } = (OperationCode)message.Code;

    /// <summary>The player who asks. Never taken from what the client says.</summary>
    public Account Account => Session.Account ?? throw new RefusedException(ErrorCode.OperationNotAuthorized);

    /// <summary>Answered, or sure to be later.</summary>
    internal bool IsTaken { get; private set; }

    public bool Has(byte key) => parameters.ContainsKey(key);

    /// <summary>A value that must be there and of this very kind.</summary>
    public T Get<T>(byte key)
        where T : notnull => parameters.TryGetValue(key, out object? value) && value is T typed ? typed : throw Malformed();

    /// <summary>A value that may be left out, but not be of another kind.</summary>
    public T Get<T>(byte key, T fallback)
        where T : notnull => parameters.GetValueOrDefault(key) is { } value ? value is T typed ? typed : throw Malformed() : fallback;

    /// <summary>A text that must be there, no longer than this.</summary>
    public string Text(byte key, int maxLength) => Get<string>(key) is var text && text.Length <= maxLength ? text : throw Malformed();

    /// <summary>The id of another player, who may not exist.</summary>
    public string PlayerId(byte key) => Text(key, LongestPlayerId);

    /// <summary>A number that must be there and within these bounds.</summary>
    public int Int(byte key, int min, int max) => Get<int>(key) is var number && number >= min && number <= max ? number : throw Malformed();

    /// <summary>Lets only players with this role or a stronger one go on.</summary>
    public void Require(UserRole weakest)
    {
        if (Account.Role > weakest)
        {
            throw new RefusedException(ErrorCode.OperationNotAuthorized);
        }
    }

    /// <summary>From here on, reads the values that lie together under this key.</summary>
    public void Enter(byte key) => parameters = Get<Dictionary<byte, object?>>(key);

    /// <summary>For an operation that finds out itself that what it got makes no sense.</summary>
    public static RefusedException Malformed() => new(ErrorCode.OperationInvalid);

    /// <summary>Answers with the feature's result and whatever else the reply holds.</summary>
    public void Answer(short result = 0, Dictionary<byte, object?>? more = null)
    {
        if (IsTaken)
        {
            throw new InvalidOperationException($"Operation {Code} is answered already.");
        }

        SendResult(result, more ?? []);
    }

    /// <summary>Does slow work elsewhere, while the server goes on, and then the rest of this operation with what came out. One at a time for each client.</summary>
    public void InBackground<T>(Func<T> work, Action<T> then)
    {
        if (session.IsBusy)
        {
            throw Malformed();
        }

        IsTaken = session.IsBusy = true;
        session.Server.InBackground(() => session.IsOpen ? work() : default!, done =>
        {
            IsTaken = session.IsBusy = false;
            if (session.IsOpen)
            {
                // Otherwise a player could be logged in on a link that has been cleared away, and would stay there for good.
                session.Server.Answer(this, () => then(done.GetAwaiter().GetResult()));
            }
        });
    }

    /// <summary>The operation itself can't be done: not known, not allowed, nonsense.</summary>
    internal void Refuse(ErrorCode code) => Send(code, []);

    internal void Refuse(RefusedException why)
    {
        if (why.Result is { } result)
        {
            SendResult(result, []);
            return;
        }

        Refuse(why.Code);
    }

    private void SendResult(short result, Dictionary<byte, object?> reply)
    {
        if (WithOwnReturnCode.Contains(Code))
        {
            Send((ErrorCode)result, reply);
            return;
        }

        reply[PlayerParameterCode.Result] = result;
        Send(ErrorCode.Ok, reply);
    }

    private void Send(ErrorCode code, Dictionary<byte, object?> reply)
    {
        IsTaken = true;
        if (id != null)
        {
            reply[PlayerParameterCode.RequestId] = id;
        }

        session.Send(Message.Reply(Code, code, null, reply));
    }
}
