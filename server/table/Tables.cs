using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>All tables: who sits where, and what players ask for there. See <see cref="Seating"/> for how they come to one.</summary>
public sealed class Tables : Feature
{
    private readonly SortedDictionary<int, Room> rooms = [];
    private readonly Dictionary<Account, Room> places = [];
    private readonly House house;
    private readonly Matchmaking matchmaking;
    private readonly Seating seating;
    private readonly RoomList list;
    private readonly SideMessage sideMessages;
    private Dictionary<ThirteenCardGameMode, WagerTable>? wagers;
    private int lastId = 1000;
    private long lastHandId;

    public Tables(GameServer server)
        : base(server)
    {
        Computers = new(server);
        matchmaking = new(this, server);
        house = new(this, server);
        seating = new(this, server, matchmaking);
        list = new(this, house);
        sideMessages = new(server.Time);
        server.Post(() =>
        {
            lastHandId = HandLogs.LastId(server.Store);
            Computers.Open();
            house.OpenTables();
        });
    }

    public override IReadOnlyList<Operation> Operations =>
    [
        .. seating.Operations,
        new(OperationCode.GetListRoom, list.AnswerRooms, IsForViewers: true),
        new(OperationCode.LeaveRoom, LeaveRoom),
        new(OperationCode.LeaveRoomVer2, LeaveRoom),
        new(OperationCode.Ready, r => AtTable(r, static (r, room, player) => room.Ready(r, player))),
        new(OperationCode.KickPlayerRoom, r => AtTable(r, static (r, room, player) => room.Kick(r, player))),
        new(OperationCode.ThirteenCard, r => InHand(r, static (r, hand, player) => hand.Act(r, player))),
        new(OperationCode.GetMyCardInRoom, r => InHand(r, static (r, hand, player) => hand.Resend(r, player))),
        new(OperationCode.SendRPCForRoom, r => AtTable(r, sideMessages.Send)),
        new(OperationCode.ShowAnnihilation, ShowAnnihilation),
    ];

    public override IReadOnlyList<WebRoute> Routes =>
    [
        new("api/admin/get_detail_hand_log", call => ReadHand(NumberOf(call)), WebAccess.Staff, IsRead: true),
        new("api/admin/get_next_detail_hand_log", call => ReadHand(NumberOf(call) is { } last ? HandLogs.After(Server.Store, last) : null), WebAccess.Staff, IsRead: true),
    ];

    public ComputerPlayers Computers { get; }

    /// <summary>When the server closes, by its clock: from then on nobody sits down any more.</summary>
    public long TsClose { get; set; } = long.MaxValue;

    internal bool IsOpen => Server.Clock.Now < TsClose;

    /// <summary>Where somebody plays or watches.</summary>
    public Room? RoomOf(Account account) => places.GetValueOrDefault(account);

    /// <summary>The table where somebody has cards, also after the link is lost.</summary>
    internal Room? HandOf(Account account) => RoomOf(account) is { } room && room.Find(account) is { IsInHand: true } ? room : null;

    /// <summary>Looks at each table for what must happen there next.</summary>
    internal void Settle() => Server.Each(rooms.Values.ToArray(), static room => room.Run(room.Settle));

    /// <summary>Closes the tables where people play: these hands count for nobody.</summary>
    internal void BreakOff() => Array.ForEach([.. rooms.Values.Where(static r => r.Hand?.Log != null)], static room => room.Close());

    /// <summary>A client that comes back in the middle of a hand goes to its table at once.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        if (RoomOf(account) is not { } room)
        {
            return;
        }

        if (room.Find(account) is { IsInHand: true } player)
        {
            player.Mind = null;
            reply[PlayerParameterCode.OldRoomId] = room.Id;
            reply[PlayerParameterCode.Password] = room.Kind.Password;
            return;
        }

        // Logged in anew on the same link: the client has left its table.
        room.Run(() => room.Remove(account));
    }

    public override void OnLeave(Account account) => Withdraw(account);

    /// <summary>Gives up the place of somebody who can't play any more: in the middle of a hand the seat is kept until it is over.</summary>
    internal void Withdraw(Account account)
    {
        matchmaking.Cancel(account);
        if (RoomOf(account) is { } room)
        {
            room.Run(() => room.Lose(account));
        }
    }

    public override void OnMinute()
    {
        wagers = null;
        house.OpenTables();
        if (Server.Online.Count > 0)
        {
            // Without players online nobody would notice.
            house.Exchange();
        }

        // Whatever kept a table waiting may have gone without a word: a computer player is free again.
        Settle();
    }

    internal Room Open(RoomKind kind)
    {
        var room = new Room(this, Server, ++lastId, kind);
        rooms.Add(room.Id, room);
        return room;
    }

    /// <summary>Coins, or chips, without which nobody sits down at such a table: what an unlucky hand can cost.</summary>
    internal long Needed(RoomKind kind)
    {
        if (kind.IsTournament)
        {
            return kind.Stake;
        }

        wagers ??= Server.Get<Configuration>().Read(ConfigGameType.WagerLevelConfigVersion, WagerTable.ReadAll);
        return kind.Stake * wagers[kind.Mode].GetRequirement(kind.Stake);
    }

    internal IEnumerable<Room> All => rooms.Values;
    internal Room? Find(int id) => rooms.GetValueOrDefault(id);

    internal long NextHandId() => ++lastHandId;
    internal void Drop(Room room) => rooms.Remove(room.Id);
    internal void Place(Account account, Room room) => places[account] = room;
    internal void Forget(Account account) => places.Remove(account);

    internal IEnumerable<Room> OfTournament => rooms.Values.Where(static r => r.Kind.IsTournament);

    /// <summary>Where computer players wait for company.</summary>
    internal IEnumerable<Room> Waiting => house.Waiting;

    /// <summary>The room may stay although nobody but computer players is there.</summary>
    internal bool Keeps(Room room) => house.Has(room);

    internal bool IsPlaying(Room room) => house.IsPlaying(room);

    /// <summary>A computer player for a free seat, if there is one who can pay.</summary>
    internal Account? Invite(Room room)
    {
        if (room.Kind.IsTournament)
        {
            return Server.Get<Tournaments>().Invite();
        }

        var people = room.Players.Where(static p => !p.IsComputer).ToArray();
        return Computers.TakePlayer(Needed(room.Kind), room.Kind.IsRank && people.Length > 0 ? (int)people.Average(static p => Ranking.Of(p.Account)) : null);
    }

    private void LeaveRoom(Request request)
    {
        var account = request.Account;
        if (RoomOf(account) is { } room && room.Find(account) is { } player)
        {
            room.Run(() => room.Leave(request, player));
            return;
        }

        // Also without a room: the player wanted out, and is out.
        request.Answer();
        RoomOf(account)?.Remove(account);
    }

    private void AtTable(Request request, Action<Request, Room, Player> action)
    {
        if (RoomOf(request.Account) is { } room && room.Find(request.Account) is { } player)
        {
            room.Run(() => action(request, room, player));
            return;
        }

        request.Answer((short)RoomErrorCode.UserNotInRoom);
    }

    private void InHand(Request request, Action<Request, TableHand, Player> action) => AtTable(request, (_, room, player) =>
    {
        if (room.Hand != null)
        {
            action(request, room.Hand, player);
            return;
        }

        request.Answer((short)RoomErrorCode.RoomNotStart);
    });

    private void ShowAnnihilation(Request request)
    {
        request.Account.Edit(PlayerRecords.Profile).IsShowAnnihilation = request.Get<bool>(PlayerParameterCode.IsShowAnnihilation);
        request.Answer();
    }

    private long? NumberOf(WebCall call) => call.Arguments is [var id] ? HandLogs.NumberOf(Server.Store, id) : null;

    /// <summary>Of a hand that still runs a part may be kept already, with everybody's cards: nobody gets it.</summary>
    private JsonNode ReadHand(long? number) =>
        number is { } known && rooms.Values.All(r => r.Hand?.Log?.Id != known) && HandLogs.Find(Server.Store, known) is { } hand ? hand : throw new WebException(1, "HandNotExists");
}
