/*
 * Plays the part of a client at the table for tests of the server. Requests go out through Ask,
 * which checks the answer and then lets Hear empty the caller's queue into Note. Note sorts the
 * messages: chat and pings are kept apart, some are dropped, and the rest go to Events and keep
 * seat, cards and Table up to date. Act and IsOnTurn decide from that memory, so they are right
 * only as far as the guest has heard.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Somebody with a client: it remembers what the server told about the table.</summary>
public sealed class Guest
{
    private readonly TableServer server;
    /// <summary>
    /// The ids of the cards still in hand: filled when a game starts, reduced by whatever is
    /// played.
    /// </summary>
    private readonly HashSet<byte> cards = [];
    private byte seat;

    public Guest(TableServer server, Caller caller, CustomParameter login)
    {
        (this.server, Caller, Login) = (server, caller, login);
        Account = server.Game.Accounts.Find(login.GetString(PlayerParameterCode.UserId)!)!;
    }

    public Caller Caller { get; }
    public CustomParameter Login { get; }
    public Account Account { get; }
    public string Key => Login.GetString(PlayerParameterCode.SigningKey)!;

    /// <summary>What the server told since somebody looked, with the time.</summary>
    public List<(EventCode Code, CustomParameter Data, long Ts)> Events { get; } = [];

    /// <summary>What others said, and how often there was something to read elsewhere. It stands apart: computer players talk whenever they like.</summary>
    public List<CustomParameter> Lines { get; } = [];
    public int Pings { get; private set; }

    public IEnumerable<EventCode> Codes => Events.Select(static e => e.Code);
    public CustomParameter? Table { get; private set; }
    /// <summary>
    /// False before the first game event, and also once the hand is empty, even if the turn still
    /// names this seat.
    /// </summary>
    public bool IsOnTurn => Table?.GetByte(RoomKey.Turn) == seat && cards.Count > 0;

    /// <summary>
    /// Sends a request and returns its data. The check covers the call as such; whether the game
    /// allowed the move is in the data, where Try looks. If a key is given twice, the last value
    /// counts.
    /// </summary>
    public CustomParameter Ask(OperationCode code, params ReadOnlySpan<(byte Key, object? Value)> parameters)
    {
        var map = new Dictionary<byte, object?>();
        foreach (var (key, value) in parameters)
        {
            map[key] = value;
        }

        var answer = Caller.Ask(code, map);
        Assert.Equal(ErrorCode.Ok, answer.ReturnCode);
        var data = new CustomParameter(answer.Parameters);
        // An answer without a seat leaves the known one. This comes before Hear, so events that
        // arrived with the answer are read with the new seat in place.
        seat = data.GetByte(RoomKey.Seat, seat);
        Hear();
        return data;
    }

    /// <summary>
    /// An answer that carries no result gives short.MinValue, so a missing result is not taken for
    /// a result of zero.
    /// </summary>
    public RoomErrorCode Try(OperationCode code, params ReadOnlySpan<(byte Key, object? Value)> parameters) =>
        (RoomErrorCode)Ask(code, parameters).GetShort(PlayerParameterCode.Result, short.MinValue);

    /// <summary>
    /// Asks for a room with the usual settings; a test names just what it wants different. The
    /// casts to byte matter, since the values travel as objects and keep their type.
    /// </summary>
    public CustomParameter Room(
        OperationCode code, ThirteenCardGameMode mode = ThirteenCardGameMode.BasicMode, long stake = 10_000, byte seats = 4, bool isVisible = true) => Ask(
            code,
            (RoomKey.RoomName, "Random"),
            (RoomKey.Password, ""),
            (RoomKey.MaxPlayer, seats),
            (RoomKey.IsVisible, isVisible),
            (RoomKey.IsOpen, true),
            (RoomKey.Coin, stake),
            (RoomKey.GameType, (byte)1),
            (RoomKey.CustomRoomProperties, new Dictionary<byte, object?> { [0] = (byte)mode, [1] = (byte)0, [2] = false }));

    /// <summary>Goes to a table of which the server has told, with its password.</summary>
    public RoomErrorCode Join(CustomParameter room, bool isLooker = false) => Try(
        OperationCode.JoinRoom, (RoomKey.RoomId, room.GetInt(RoomKey.RoomId)), (RoomKey.Password, room.GetString(RoomKey.Password, "")), (RoomKey.IsLooker, isLooker));

    /// <summary>Passes, or leads the lowest card.</summary>
    public void Act()
    {
        // The turn may have passed on since the last look, so the news is read before deciding.
        Hear();
        if (!IsOnTurn)
        {
            return;
        }

        // A type of 0 means that there is nothing to beat. Then the guest leads a card with act 0;
        // otherwise it passes with act 1.
        bool isFree = Table!.GetByte(RoomKey.Type) == 0;
        // The order comes from the bits of the card's set, not from the id, as the two need not
        // rise together.
        byte lowest = cards.MinBy(static id => CardSet.Of(id).Bits);
        Assert.Equal(RoomErrorCode.Ok, isFree
            ? Try(OperationCode.ThirteenCard, (RoomKey.Act, (byte)0), (RoomKey.Cards, new object?[] { lowest }))
            : Try(OperationCode.ThirteenCard, (RoomKey.Act, (byte)1)));
    }

    /// <summary>The events so far, which must be just these.</summary>
    public CustomParameter TakeEvents(params EventCode[] codes)
    {
        // Order and repetitions count too. At least one code has to be given, since the last event
        // is returned and an empty list has none.
        Assert.Equal(codes, Codes);
        var last = Events[^1].Data;
        Events.Clear();
        return last;
    }

    /// <summary>The newest event of a kind.</summary>
    /// <param name="key">What it must tell of.</param>
    public CustomParameter Last(EventCode code, byte? key = null) => Events.Last(e => e.Code == code && (key == null || e.Data.ContainsKey(key.Value))).Data;

    public void Hear()
    {
        Caller.Hear();
        foreach (var message in Caller.Events)
        {
            Note((EventCode)message.Code, new(message.Parameters));
        }

        // Cleared after all were noted, so the next call doesn't count them again.
        Caller.Events.Clear();
    }

    private void Note(EventCode code, CustomParameter data)
    {
        // Events that nobody can ask about tell by themselves how they stand.
        if (TimedEvent.All.Any(e => e.Question == null && e.Code == code))
        {
            return;
        }

        switch (code)
        {
            case EventCode.OnEveryMinute or EventCode.OnNews:
                return;
            case EventCode.OnChat:
                Lines.Add(data);
                return;
            case EventCode.OnChatPing:
                Pings++;
                return;
        }

        // The time is the server's at the moment of hearing, which can be later than that of
        // sending.
        Events.Add((code, data, server.Now));
        seat = code == EventCode.OnMatchingOk ? data.GetByte(RoomKey.Seat) : seat;
        if (code == EventCode.OnStartGame)
        {
            // A new game replaces the hand. Without cards in the message the hand stays empty, and
            // so the guest is never on turn.
            cards.Clear();
            cards.UnionWith((data.GetObjects(RoomKey.Cards) ?? []).Cast<byte>());
        }

        if (code is EventCode.OnStartGame or EventCode.OnUpdateGame)
        {
            Table = data;
            // Each play is an array whose first element is the list of cards, and each card an
            // array whose first element is its id. Everybody's plays are taken away: ids that the
            // guest never held change nothing, nor does one that was removed before.
            cards.ExceptWith((data.GetObjects(RoomKey.Plays) ?? []).SelectMany(static p => (object?[])((object?[])p!)[0]!).Select(static c => (byte)((object?[])c!)[0]!));
        }
    }
}
