/*
 * Speaks to the test server over a link. AskAll sends requests, lets the game work through what is
 * pending and then reads what has come; Ask and Login build on it. Answers are returned, while
 * events gather in Events.
 */
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>A client without a game: it asks and reads what comes.</summary>
public sealed class Caller(TestServer server, ILink link)
{
    private short lastId;

    public ILink Link => link;
    public List<Message> Events { get; } = [];

    public Message Ask(OperationCode code, Dictionary<byte, object?>? parameters = null)
    {
        var answers = AskAll(Message.Request(code, parameters ?? []));
        // No answer or several are an error, so a request that was silently dropped shows at once.
        return answers.Count == 1 ? answers[0] : throw new InvalidOperationException($"{code} was answered {answers.Count} times.");
    }

    /// <summary>The record that came with a login.</summary>
    public CustomParameter Login(params ReadOnlySpan<(byte Key, object? Value)> identity)
    {
        var parameters = new Dictionary<byte, object?>();
        foreach (var (key, value) in identity)
        {
            parameters[key] = value;
        }

        return new(Ask(OperationCode.Login, parameters).Parameters);
    }

    public List<Message> AskAll(params ReadOnlySpan<Message> requests)
    {
        foreach (var request in requests)
        {
            // Ids begin at 1 and rise over all requests of this caller.
            request.Parameters[PlayerParameterCode.RequestId] = ++lastId;
            link.Send(request.ToFrame());
        }

        server.Game.RunPending();
        return Hear();
    }

    /// <summary>The answers that have come; events are put aside.</summary>
    public List<Message> Hear()
    {
        var answers = new List<Message>();
        // Takes what is there without waiting for more, so the list may be empty.
        while (link.TryReceive(out byte[] frame))
        {
            var message = Message.FromFrame(frame);
            (message.Kind == MessageKind.Event ? Events : answers).Add(message);
        }

        return answers;
    }
}
