using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>One client's link. What the client sends is answered in order; bad bytes close this link and no other.</summary>
public sealed class Session(GameServer server, ILink link)
{
    public bool IsOpen => link.IsOpen;

    public void Raise(EventCode code, Dictionary<byte, object?> parameters) => Send(Message.Event(code, parameters));

    internal void Send(Message message) => link.Send(message.ToFrame());

    internal void Receive()
    {
        while (link.IsOpen && link.TryReceive(out byte[] frame))
        {
            Message message;
            try
            {
                message = Message.FromFrame(frame);
            }
            catch (InvalidDataException)
            {
                link.Dispose();
                return;
            }

            Take(message);
        }
    }

    private void Take(Message message)
    {
        switch (message.Kind)
        {
            case MessageKind.KeepAlive:
                Send(Message.KeepAliveAnswer(message.Sent, server.Time.GetUtcNow().ToUnixTimeMilliseconds()));
                break;
            case MessageKind.Request:
                server.Handle(new Request(this, message));
                break;
            default:
                // A client only asks.
                link.Dispose();
                break;
        }
    }
}
