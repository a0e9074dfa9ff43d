using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Does what a request asks and answers it, now or later.</summary>
public delegate void Operation(Request request);

/// <summary>One thing that a client asks.</summary>
public sealed class Request(Session session, Message message)
{
    public Session Session { get; } = session;
    public OperationCode Code { get; } = (OperationCode)message.Code;
    public CustomParameter Parameters { get; } = new(message.Parameters);

    /// <summary>Answers with the feature's result and whatever else the reply holds.</summary>
    public void Answer(short result = 0, Dictionary<byte, object?>? more = null)
    {
        var reply = more ?? [];
        reply[PlayerParameterCode.Result] = result;
        Send(ErrorCode.Ok, reply);
    }

    /// <summary>The operation itself can't be done: not known, not allowed, nonsense.</summary>
    public void Refuse(ErrorCode code) => Send(code, []);

    private void Send(ErrorCode code, Dictionary<byte, object?> reply)
    {
        if (Parameters.Parameters.TryGetValue(PlayerParameterCode.RequestId, out object? id))
        {
            reply[PlayerParameterCode.RequestId] = id;
        }

        Session.Send(Message.Reply(Code, code, null, reply));
    }
}
