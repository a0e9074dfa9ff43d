/*
 * Builds one JSON document per hand in memory and stores it compressed through HandLogs. The
 * constructor writes the head and leaves the root object and its Details array open; each event
 * method then appends one complete object to that array, started by Open and closed by the method
 * itself. Save copies the text so far, adds the missing end to the copy only, and so can run in
 * the middle of a hand and again later. Balances and times are read at the moment of the call, so
 * an event has to be logged after the change it is to show.
 */
using System.Buffers;
using System.Globalization;
using System.IO.Compression;
using System.Text;
using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// Everything that happens in one hand, step by step, as staff look at it later, and behind it the record from which the rules
/// play it again. It is written while the hand runs.
/// </summary>
public sealed class HandLog
{
    /// <summary>
    /// Keeps the whole text from the start of the hand and is not emptied by Save, so each save
    /// packs the full document again.
    /// </summary>
    private readonly ArrayBufferWriter<byte> buffer = new();
    private readonly Utf8JsonWriter json;
    private readonly Room room;
    private readonly GameServer server;
    /// <summary>
    /// Passed to HandLogs.Write, which links the hand to the account of each of them; somebody who
    /// sits down later is not added.
    /// </summary>
    private readonly IReadOnlyList<Player> players;
    /// <summary>
    /// Indexed by seat number, with null where nobody was dealt in. Filled only by the constructor,
    /// so a player who leaves during the hand still appears in later events.
    /// </summary>
    private readonly Player?[] seats = new Player?[Room.Seats];
    /// <summary>
    /// Goes into the document and also into the store's ts column, from which HandLogs forms the
    /// day in the hand's name.
    /// </summary>
    private readonly long tsCreate;
    private int lastTurn;

    internal HandLog(Room room, GameServer server, long id, long tsCreate, IReadOnlyList<Player> players)
    {
        (this.room, this.server, Id, this.tsCreate, this.players, json) = (room, server, id, tsCreate, players, new(buffer));
        foreach (var player in players)
        {
            seats[player.Seat] = player;
        }

        var kind = room.Kind;
        json.WriteStartObject();
        json.WriteNumber("RoomId", room.Id);
        json.WriteNumber("GamePlayMode", (byte)kind.PlayMode);
        json.WriteNumber("GameMode", (byte)kind.Mode);
        json.WriteNumber(kind.IsTournament ? "ChipWager" : "CoinWager", kind.Stake);
        json.WriteBoolean("IsVisible", kind.IsVisible);
        json.WriteBoolean("IsRank", kind.IsRank);
        json.WriteNumber("HandCount", room.HandCount);
        json.WriteNumber("TsCreate", tsCreate);
        // Stays open for the events; Save writes the closing bracket into its copy.
        json.WriteStartArray("Details");
    }

    /// <summary>
    /// The key in the store. Tables.ReadHand also compares it with the hands now running, to refuse
    /// those.
    /// </summary>
    public long Id { get; }

    /// <summary>Somebody sits down or goes.</summary>
    internal void Come(Player player, bool hasCome)
    {
        Open(hasCome ? HandLogEventCode.OnPlayerJoinRoom : HandLogEventCode.OnPlayerLeaveRoom);
        Who(player);
        if (hasCome)
        {
            Balances(player);
        }

        json.WriteEndObject();
    }

    /// <summary>An emoji, or something thrown.</summary>
    internal void Message(Player player, Dictionary<byte, object?> message)
    {
        var read = new CustomParameter(message);
        Open(HandLogEventCode.OnSendRPCForRoom);
        Who(player);
        json.WriteNumber("RPCType", read.GetByte(SideMessageKey.Type));
        json.WriteNumber("Id", read.GetShort(SideMessageKey.Id));
        json.WriteNumber("Type", read.GetByte(SideMessageKey.Set));
        json.WriteString("TargetUserId", read.GetString(SideMessageKey.Target));
        json.WriteEndObject();
    }

    /// <summary>A line of the room's chat. Who watches has no seat.</summary>
    public void Chat(Account account, string message)
    {
        Open(HandLogEventCode.OnChat);
        Who(account, room.Find(account)?.Seat ?? Hand.NoSeat);
        json.WriteString("Message", message);
        json.WriteEndObject();
    }

    /// <summary>The deal, or how the table stands now.</summary>
    internal void Table(HandLogEventCode code, Hand hand, HandUpdate picture)
    {
        Open(code);
        // Raised before it is written, so the deal or picture logged first has TurnId 1.
        json.WriteNumber("TurnId", ++lastTurn);
        json.WriteNumber("IdTurn", picture.Turn);
        json.WriteNumber("TimerTurn", picture.TurnEnd);
        json.WriteStartArray("CurrentCards");
        foreach (var play in picture.Plays)
        {
            json.WriteStartObject();
            json.WriteNumber("PlayerId", play.Seat);
            Cards("Content", play.Cards.ToIds());
            json.WriteEndObject();
        }

        json.WriteEndArray();
        Seats(player =>
        {
            // Only the deal records balances here; later pictures show just state and cards.
            if (code == HandLogEventCode.OnStartGame)
            {
                json.WriteNumber("TsCreate", server.Clock.Now);
                Balances(player);
            }

            // Each player in seats needs a state in the picture: a null here throws.
            json.WriteNumber("EndTurnState", (byte)picture.States[player.Seat]!);
            // The cards of all seats are written openly, which is why a running hand must not be
            // read.
            Cards("RemainCards", hand.Cards(player.Seat).ToIds());
        });
        json.WriteEndObject();
    }

    /// <summary>What a beaten 2 cost, after it was paid.</summary>
    internal void BlockTwo(params ReadOnlySpan<(Player Player, long Amount)> payments)
    {
        Open(HandLogEventCode.OnBlockTwo);
        json.WriteStartArray("Details");
        foreach (var (player, amount) in payments)
        {
            json.WriteStartObject();
            Who(player);
            json.WriteNumber(room.Kind.IsTournament ? "Chip" : "Coin", amount);
            Balances(player);
            json.WriteEndObject();
        }

        json.WriteEndArray();
        json.WriteEndObject();
    }

    /// <summary>
    /// Writes place, change and balances for each seat. The result must have an entry for each
    /// player who was dealt in, as First throws without one. A hand without a rating change is
    /// written as MMR 0.
    /// </summary>
    internal void End(HandResult result)
    {
        Open(HandLogEventCode.OnEndGame);
        json.WriteBoolean("IsGoWhite", result.IsWhite);
        Seats(player =>
        {
            var own = result.Seats.First(r => r.Seat == player.Seat);
            json.WriteNumber("RankId", own.Place);
            json.WriteNumber("TsCreate", server.Clock.Now);
            Balances(player);
            json.WriteStartObject("EndResult");
            json.WriteNumber(room.Kind.IsTournament ? "Chip" : "Coin", own.Change);
            json.WriteNumber("CoinCut", 0);
            json.WriteNumber("PigSkin", 0);
            json.WriteNumber("MMR", own.Rating ?? 0);
            json.WriteEndObject();
        });
        json.WriteEndObject();
    }

    /// <summary>Keeps what has happened so far: together with the money that it moved.</summary>
    internal void Save(Hand hand)
    {
        // The writer hands its last bytes to the buffer only on Flush; without it the newest
        // events would be missing from WrittenSpan.
        json.Flush();
        using var packed = new MemoryStream();
        // This inner block must end before ToArray is called, because the Brotli stream writes its
        // last bytes when it is disposed.
        using (var pack = new BrotliStream(packed, CompressionLevel.Fastest, leaveOpen: true))
        {
            // The document is still open: only what is kept gets an end.
            pack.Write(buffer.WrittenSpan);
            // Written as raw bytes, since closing through the writer would end the document for
            // later events. The time is that of this save, also when the hand is not over.
            pack.Write(Encoding.UTF8.GetBytes(string.Create(CultureInfo.InvariantCulture, $"],\"TsEndGame\":{server.Clock.Now}")));
            // Before there is a result the document has no Record, and HandLogs.FindRecord then
            // returns null.
            if (hand.Result != null)
            {
                pack.Write(",\"Record\":"u8);
                JsonSerializer.Serialize(pack, HandRecord.Of(hand), HandJson.Default.HandRecord);
            }

            pack.Write("}"u8);
        }

        // A later save replaces the row with the same Id. LastHandId is read only now and must
        // still name the hand before this one, because HandLogs.After follows that link.
        HandLogs.Write(server.Store, Id, room.LastHandId, tsCreate, packed.ToArray(), players);
    }

    /// <summary>
    /// Starts an event and leaves its object open: the caller adds its own fields and must close
    /// it, or the next event would land inside this one and the writer would throw.
    /// </summary>
    private void Open(HandLogEventCode code)
    {
        json.WriteStartObject();
        json.WriteNumber("EventCode", (byte)code);
        json.WriteNumber("TsCreate", server.Clock.Now);
    }

    /// <summary>
    /// Writes one entry per seat, an empty object for a free one, so that the position in the array
    /// is the seat number. The callback adds fields to an object that is already open and must
    /// leave it so.
    /// </summary>
    private void Seats(Action<Player> write)
    {
        json.WriteStartArray("Details");
        foreach (var player in seats)
        {
            json.WriteStartObject();
            if (player != null)
            {
                Who(player);
                write(player);
            }

            json.WriteEndObject();
        }

        json.WriteEndArray();
    }

    private void Who(Player player) => Who(player.Account, player.Seat);

    private void Who(Account account, byte seat)
    {
        json.WriteString("UserId", account.Id);
        json.WriteNumber("PlayerId", seat);
    }

    /// <summary>
    /// Adds its objects to the one now open, with what the account holds at this moment; chips and
    /// points follow only at tournament tables.
    /// </summary>
    private void Balances(Player player)
    {
        var account = player.Account;
        json.WriteStartObject("UserCurrency");
        json.WriteNumber("Coin", account[CurrencyType.Coin]);
        json.WriteNumber("PigSkin", account[CurrencyType.PigSkin]);
        json.WriteEndObject();
        json.WriteStartObject("UserStatistic");
        json.WriteNumber("MMR", account[CurrencyType.MMR]);
        json.WriteEndObject();
        if (room.Kind.IsTournament)
        {
            var tournament = account.Read(PlayerRecords.Tournament);
            json.WriteStartObject("UserTournamentInfo");
            json.WriteNumber("Chip", tournament.Chip);
            json.WriteNumber("Point", tournament.Point);
            json.WriteEndObject();
        }
    }

    private void Cards(string name, IReadOnlyList<byte> cards)
    {
        json.WriteStartArray(name);
        foreach (byte card in cards)
        {
            json.WriteStartObject();
            // Ids run through 13 values per type: card 30 gives type 30 / 13 = 2 and value 30 % 13
            // + 2 = 6. Values thus go from 2 to 14.
            json.WriteNumber("CardType", card / 13);
            json.WriteNumber("CardValue", (card % 13) + 2);
            json.WriteEndObject();
        }

        json.WriteEndArray();
    }
}
