/*
 * Turns messages into the bytes of one frame and back. The factories fill in only what their kind
 * carries, and ToFrame writes a kind byte followed by the fields of that kind. FromFrame takes the
 * fields off the front in the same order, so a change to one side needs the same change in the
 * other, and at both ends of the link. Numbers written here stand with the high byte first; the
 * parameter map is left to Codec.
 */
using System.Buffers.Binary;
using System.Text;

namespace Velmora.Protocol;

/// <summary>
/// One frame of the link: a request, its reply, an event of the server, or the keep-alive with which both ends hear
/// each other and the client learns the server's time.
/// </summary>
/// <param name="Code">The operation or the event.</param>
/// <param name="ReturnCode">Of a reply: how the operation itself went.</param>
/// <param name="Sent">Of a keep-alive: the client's own clock, sent back untouched.</param>
/// <param name="Time">Of its answer: the server's clock in epoch milliseconds.</param>
public readonly record struct Message(
    MessageKind Kind, byte Code, Dictionary<byte, object?> Parameters, ErrorCode ReturnCode = ErrorCode.Ok, string? DebugMessage = null, long Sent = 0, long Time = 0)
{
    /// <summary>
    /// One dictionary shared by the keep-alives and their answers, so nobody may add to the
    /// Parameters of such a message.
    /// </summary>
    private static readonly Dictionary<byte, object?> None = [];

    public static Message Request(OperationCode code, Dictionary<byte, object?> parameters) => new(MessageKind.Request, (byte)code, parameters);

    public static Message Reply(OperationCode code, ErrorCode returnCode, string? debugMessage, Dictionary<byte, object?> parameters) =>
        new(MessageKind.Reply, (byte)code, parameters, returnCode, debugMessage);

    public static Message Event(EventCode code, Dictionary<byte, object?> parameters) => new(MessageKind.Event, (byte)code, parameters);

    public static Message KeepAlive(long sent) => new(MessageKind.KeepAlive, 0, None, Sent: sent);

    public static Message KeepAliveAnswer(long sent, long time) => new(MessageKind.KeepAliveAnswer, 0, None, Sent: sent, Time: time);

    /// <summary>
    /// A keep-alive takes 9 bytes and its answer 17. A reply has 6 bytes before its map, plus the
    /// text: kind, code, two of return code, two of text length.
    /// </summary>
    public byte[] ToFrame()
    {
        var stream = new MemoryStream(256);
        using var w = new BinaryWriter(stream);
        w.Write((byte)Kind);
        switch (Kind)
        {
            case MessageKind.KeepAlive:
                // BinaryWriter puts the low byte first; turning the number round gives the order
                // that Read expects.
                w.Write(BinaryPrimitives.ReverseEndianness(Sent));
                break;
            case MessageKind.KeepAliveAnswer:
                w.Write(BinaryPrimitives.ReverseEndianness(Sent));
                w.Write(BinaryPrimitives.ReverseEndianness(Time));
                break;
            default:
                w.Write(Code);
                if (Kind == MessageKind.Reply)
                {
                    w.Write(BinaryPrimitives.ReverseEndianness((short)ReturnCode));
                    byte[] text = Encoding.UTF8.GetBytes(DebugMessage ?? "");
                    // Counts UTF-8 bytes, not characters: "é" counts as 2.
                    w.Write(BinaryPrimitives.ReverseEndianness((ushort)text.Length));
                    w.Write(text);
                }

                Codec.WriteMap(w, Parameters);
                break;
        }

        return stream.ToArray();
    }

    /// <summary>Anything but one whole, well-formed message throws an <see cref="InvalidDataException"/>.</summary>
    public static Message FromFrame(ReadOnlySpan<byte> frame)
    {
        try
        {
            return Read(frame);
        }
        catch (ArgumentOutOfRangeException e)
        {
            // Slicing past the end is how a short frame shows itself, so callers have just one
            // kind of exception to handle.
            throw new InvalidDataException("The message is cut short.", e);
        }
    }

    private static Message Read(ReadOnlySpan<byte> rest)
    {
        var kind = (MessageKind)Take(ref rest, 1)[0];
        // Arguments are evaluated from left to right, which keeps the reads in the order of the
        // bytes: Sent before Time, the code before the map.
        var message = kind switch
        {
            MessageKind.KeepAlive => KeepAlive(BinaryPrimitives.ReadInt64BigEndian(Take(ref rest, 8))),
            MessageKind.KeepAliveAnswer => KeepAliveAnswer(BinaryPrimitives.ReadInt64BigEndian(Take(ref rest, 8)), BinaryPrimitives.ReadInt64BigEndian(Take(ref rest, 8))),
            MessageKind.Request or MessageKind.Event => new Message(kind, Take(ref rest, 1)[0], Codec.ReadMap(ref rest)),
            MessageKind.Reply => ReadReply(ref rest),
            _ => throw new InvalidDataException("Unknown kind of message."),
        };
        // A keep-alive of 10 bytes ends here, with one byte left.
        return rest.IsEmpty ? message : throw new InvalidDataException("Bytes are left over.");
    }

    private static Message ReadReply(ref ReadOnlySpan<byte> rest)
    {
        byte code = Take(ref rest, 1)[0];
        var returnCode = (ErrorCode)BinaryPrimitives.ReadInt16BigEndian(Take(ref rest, 2));
        // The inner Take moves past the length before the outer one takes the text. An empty text
        // becomes null below, so "" and null arrive alike.
        string text = Encoding.UTF8.GetString(Take(ref rest, BinaryPrimitives.ReadUInt16BigEndian(Take(ref rest, 2))));
        return Reply((OperationCode)code, returnCode, text.Length == 0 ? null : text, Codec.ReadMap(ref rest));
    }

    /// <summary>
    /// Cuts n bytes off the front and moves rest past them. The result is a view into the frame,
    /// not a copy; too large an n throws before rest has moved.
    /// </summary>
    private static ReadOnlySpan<byte> Take(ref ReadOnlySpan<byte> rest, int n)
    {
        var taken = rest[..n];
        rest = rest[n..];
        return taken;
    }
}

/// <summary>
/// The numbers travel as the first byte of a frame, so both ends must agree on them. 0 is no kind
/// and is refused.
/// </summary>
public enum MessageKind : byte
{
    Request = 1,
    Reply = 2,
    Event = 3,
    KeepAlive = 4,
    KeepAliveAnswer = 5,
}
