/*
 * Runs the client in a World on fake time and holds the server's end of its in-memory link. Dial
 * hands the client one end of a new pair and keeps the other as Server; Step alternates between
 * reading that end and running one frame. Listen answers keep-alives at once and queues other
 * messages in arrival order, from where TakeMessage, TakeAll and Reply remove them. Nothing moves
 * between calls, so a test must step after sending before it can see an effect.
 */
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The client on fake time with the server's end of its link in the test's hand.</summary>
public sealed class PlayedServer : IDisposable
{
    private readonly World world;
    private readonly Queue<Message> heard = new();

    public PlayedServer()
    {
        world = new World(dial: Dial);
        // The clock gets its value before Init, and the three frames afterwards let the client
        // dial and settle before a test begins.
        GameManager.instance.dataCenter.UTCTimeMilliseconds = 1_000_000;
        NetworkingPeer.Init();
        Step(3);
    }

    public Stage Stage => world.Game.Stage;
    /// <summary>
    /// Replaced at each successful Dial, so a copy kept by a test goes stale once the client
    /// reconnects.
    /// </summary>
    public MemoryLink Server { get; private set; } = null!;
    public bool IsDown { get; set; }
    public bool IsSilent { get; set; }

    /// <summary>
    /// The name travels as parameter 1, which makes requests with different names differ in
    /// content; equal ones sent shortly after each other would be held back.
    /// </summary>
    public void Send(List<string> log, string name, int retryTime = 1) => Send(log, name, new() { [37] = new object?[] { (byte)3 }, [1] = name }, retryTime);

    /// <summary>
    /// Logs "name result" for an answer, "name none" when the error callback gets null, as after a
    /// timeout, and "name empty" when it gets a response, as for a held-back repeat.
    /// </summary>
    public void Send(List<string> log, string name, Dictionary<byte, object?> parameters, int retryTime = 1) => PhotonNetworkAPI.instance.SendOperationRequest(
        new(OperationCode.ThirteenCard, parameters), false, r => log.Add($"{name} {r.Result}"), r => log.Add(r == null ? $"{name} none" : $"{name} empty"), retryTime);

    public void Step(int frames)
    {
        for (int i = 0; i < frames; i++)
        {
            // Listening before the frame lets it see answers to keep-alives already sent;
            // listening after it collects what the frame sent.
            Listen();
            world.Step();
            Listen();
        }
    }

    /// <summary>
    /// Rounds up to whole frames, so at least the given time passes.
    /// </summary>
    public void Pass(double seconds) => Step((int)Math.Ceiling(seconds / World.Frame.TotalSeconds));

    public Message? TakeMessage() => heard.TryDequeue(out var message) ? message : null;

    public List<Message> TakeAll()
    {
        var all = heard.ToList();
        heard.Clear();
        return all;
    }

    /// <summary>
    /// Echoes parameter 254 of the request, by which the client finds the waiting call. The key is
    /// written last and would replace the result or the id if it were 0 or 254.
    /// </summary>
    public void Answer(Message request, short result, byte key = 1, object? value = null) => Server.Send(Message.Reply(
        (OperationCode)request.Code, ErrorCode.Ok, null, new() { [0] = result, [254] = request.Parameters[254], [key] = value }).ToFrame());

    /// <summary>Tells the client something unasked; it has heard it when this returns.</summary>
    public void SendEvent(EventCode code, Dictionary<byte, object?> parameters)
    {
        Server.Send(Message.Event(code, parameters).ToFrame());
        Step(2);
    }

    /// <summary>Waits for the client's question and answers it; gives what was asked.</summary>
    public Dictionary<byte, object?> Reply(OperationCode code, short result = 0, Dictionary<byte, object?>? parameters = null, ErrorCode error = ErrorCode.Ok)
    {
        Message question;
        // Messages with another code are taken out and dropped, so a test cannot look at them
        // later.
        do
        {
            world.StepUntil(() =>
            {
                Listen();
                return heard.Count > 0;
            }, 1);
            question = heard.Dequeue();
        }
        while (question.Code != (byte)code);
        // Works on a copy and sets result and request id last, so the caller's map stays unchanged
        // and cannot override them.
        var reply = new Dictionary<byte, object?>(parameters ?? []) { [PlayerParameterCode.Result] = result, [PlayerParameterCode.RequestId] = question.Parameters[PlayerParameterCode.RequestId] };
        Server.Send(Message.Reply(code, error, null, reply).ToFrame());
        Step(2);
        return question.Parameters;
    }

    /// <summary>Presses the first button, or the one with this text.</summary>
    public void Press(MessageBoxPopup box, string? textKey = null)
    {
        string? text = textKey == null ? null : LocalizationManager.GetText(textKey);
        // Without a key the text is compared with itself, so the first visible button with a text
        // matches.
        box.GetVisualDescendants().OfType<GameButton>().First(b => b.IsEffectivelyVisible && b.Content is string own && (text ?? own) == own).Press();
    }

    public void Dispose() => world.Dispose();

    private void Listen()
    {
        // While IsSilent is set, frames stay unread in the link and keep-alives go unanswered.
        while (!IsSilent && Server.TryReceive(out byte[] frame))
        {
            var message = Message.FromFrame(frame);
            if (message.Kind == MessageKind.KeepAlive)
            {
                Server.Send(Message.KeepAliveAnswer(message.Sent, GameManager.instance.dataCenter.UTCTimeMilliseconds).ToFrame());
            }
            else
            {
                heard.Enqueue(message);
            }
        }
    }

    private Task<ILink> Dial(string host, int port, CancellationToken cancel)
    {
        if (IsDown)
        {
            // A failed task instead of a direct throw: the client meets the refusal when it awaits
            // the dial.
            return Task.FromException<ILink>(new IOException("Nobody is there."));
        }

        (var client, Server) = MemoryLink.Pair();
        return Task.FromResult<ILink>(client);
    }
}
