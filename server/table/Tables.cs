using System.Text.Json.Nodes;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>All tables: who sits where, and what players ask for there.</summary>
public sealed class Tables : Feature
{
    private const int MostListed = 200;

    /// <summary>How many tables of each tab and mode are listed before the rest.</summary>
    private const int FirstOfTab = 4;

    /// <summary>A stake suits a player who could lose this many hands at it.</summary>
    private const int HandsForMeans = 50;

    private readonly SortedDictionary<int, Room> rooms = [];
    private readonly Dictionary<Account, Room> places = [];
    private readonly House house;
    private readonly Matchmaking matchmaking;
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
        sideMessages = new(server.Time);
        server.Post(() =>
        {
            lastHandId = HandLogs.LastId(server.Store);
            Computers.Open();
            house.Keep();
        });
    }

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.CreateRoom, r => IfFree(r, CreateRoom)),
        new(OperationCode.JoinRoom, r => IfFree(r, JoinRoom)),
        new(OperationCode.JoinOrCreateRoom, r => IfFree(r, JoinOrCreateRoom)),
        new(OperationCode.GetListRoom, GetListRoom),
        new(OperationCode.MatchMakingVer2, r => IfFree(r, MatchMaking)),
        new(OperationCode.CancelMatchMaking, CancelMatchMaking),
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
        house.Keep();
        if (Server.Online.Count > 0)
        {
            // Without players online nobody would notice.
            house.Exchange();
        }

        // Whatever kept a table waiting may have gone without a word: somebody bought coins.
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
        return Computers.Take(Needed(room.Kind), room.Kind.IsRank && people.Length > 0 ? (int)people.Average(static p => Ranking.Of(p.Account)) : null);
    }

    /// <summary>A player who has cards is led back to them, whatever table was asked for.</summary>
    private void IfFree(Request request, Action<Request> action)
    {
        if (HandOf(request.Account) is { } room)
        {
            Return(request, room);
        }
        else if (IsOpen)
        {
            action(request);
        }
        else
        {
            request.Answer((short)RoomErrorCode.ServerClose, new() { [PlayerParameterCode.TsClose] = TsClose });
        }
    }

    private void CreateRoom(Request request)
    {
        var kind = RoomKind.Read(request);
        if (kind.IsRank || kind.IsTournament)
        {
            throw Request.Malformed();
        }

        if (request.Account[CurrencyType.Coin] < Needed(kind))
        {
            request.Answer((short)RoomErrorCode.UserNotEnoughCoin);
        }
        else
        {
            Stand(request.Account);
            EnterNew(request, kind, computers: 0);
        }
    }

    private void JoinRoom(Request request)
    {
        var account = request.Account;
        bool isLooker = request.Get<bool>(RoomKey.IsLooker);
        var room = rooms.GetValueOrDefault(request.Get<int>(RoomKey.RoomId));
        if (room == null || room.Kind.Password != request.Get(RoomKey.Password, ""))
        {
            request.Answer((short)(room == null ? RoomErrorCode.RoomNotExists : RoomErrorCode.PasswordWrong));
        }
        else if (RoomOf(account) == room && (room.Find(account) != null) == !isLooker)
        {
            Return(request, room);
        }
        else if (!(room.Kind.IsOpen || (isLooker && account.Role < UserRole.User)) || (!isLooker && (room.Kind.IsRank || room.Kind.IsTournament)))
        {
            request.Answer((short)RoomErrorCode.RoomNotOpen);
        }
        else if (room.Check(account, isLooker) is not RoomErrorCode.Ok and var fault)
        {
            request.Answer((short)fault);
        }
        else
        {
            Stand(account, room);
            Enter(request, room, isLooker);
        }
    }

    /// <summary>Quick play: the fullest table that fits, or a new one.</summary>
    private void JoinOrCreateRoom(Request request)
    {
        var account = request.Account;
        var kind = RoomKind.Read(request);
        if (kind.IsRank)
        {
            throw Request.Malformed();
        }

        var fault = kind.IsTournament ? Server.Get<Tournaments>().Check(account) : account[CurrencyType.Coin] < Needed(kind) ? RoomErrorCode.UserNotEnoughCoin : RoomErrorCode.Ok;
        if (fault != RoomErrorCode.Ok)
        {
            request.Answer((short)fault);
            return;
        }

        Stand(account);
        var room = rooms.Values
            .Where(r => r.Kind with { Name = kind.Name } == kind && r.Check(account, isLooker: false) is var fault && (fault == RoomErrorCode.Ok || (fault == RoomErrorCode.RoomIsFull && r.CanMakeWay)))
            .OrderBy(static r => r.Hand != null).ThenByDescending(static r => r.Players.Count(static p => !p.IsComputer)).ThenBy(static r => r.FreeSeats)
            .FirstOrDefault();
        if (room == null)
        {
            EnterNew(request, kind, kind.IsForAll ? kind.MaxPlayer - 1 : 0);
            return;
        }

        if (room.FreeSeats == 0)
        {
            room.Remove(room.Players.First(static p => p.IsComputer).Account);
        }

        Enter(request, room, isLooker: false);
    }

    private void EnterNew(Request request, RoomKind kind, int computers)
    {
        matchmaking.Cancel(request.Account);
        var room = Open(kind.Lock());
        room.Run(() =>
        {
            room.Sit([request.Account, .. Computers.Take(computers, Needed(kind))]);
            request.Answer(0, room.Snapshot(request.Account));
        });
    }

    private void Enter(Request request, Room room, bool isLooker) => room.Run(() =>
    {
        matchmaking.Cancel(request.Account);
        if (isLooker)
        {
            room.Watch(request.Account);
        }
        else
        {
            room.Sit(request.Account);
        }

        request.Answer(0, room.Snapshot(request.Account));
        room.Hand?.Show(request.Account);
    });

    /// <summary>The client is not at the table where its player sits.</summary>
    private static void Return(Request request, Room room) => room.Run(() =>
    {
        if (room.Find(request.Account) is { } player)
        {
            // The client begins anew with an exit that nobody has pressed.
            (player.IsLost, player.IsLeaving) = (false, false);
            room.Hand?.Return(player);
        }

        if (request.Code == OperationCode.MatchMakingVer2)
        {
            // Its answer opens no table.
            request.Answer((short)RoomErrorCode.MatchingOk);
            request.Account.Raise(EventCode.OnMatchingOk, room.Snapshot(request.Account));
        }
        else
        {
            request.Answer(0, room.Snapshot(request.Account));
        }

        room.Hand?.Show(request.Account);
    });

    /// <summary>Gives up the old place.</summary>
    private void Stand(Account account, Room? next = null)
    {
        if (RoomOf(account) is { } room)
        {
            room.Run(() => room.Remove(account, comesBack: room == next));
        }
    }

    private void GetListRoom(Request request)
    {
        bool isVisible = request.Get(RoomKey.IsVisible, true);
        if (!isVisible)
        {
            // The list brings the passwords along.
            request.Require(UserRole.Administrator);
        }

        house.Show();
        long least = request.Get(RoomKey.MinCoin, 0L);
        long most = request.Get(RoomKey.MaxCoin, long.MaxValue);
        var listed = rooms.Values.Where(r => r.Kind.IsVisible == isVisible && r.Kind.IsOpen && r.Kind.Stake >= least && r.Kind.Stake <= most);
        var rows = Sort(listed, request.Account)
            .Skip(Math.Max(0, request.Get(RoomKey.Skip, 0)))
            .Take(Math.Clamp(request.Get(RoomKey.Limit, MostListed), 0, MostListed));
        request.Answer(0, new() { [RoomKey.Rooms] = rows.Select(static r => (object?)r.Row()).ToArray() });
    }

    /// <summary>
    /// First where the player can sit down, and there the stakes near his means. Clients take the first tables only and show them on
    /// tabs: so some of each tab and mode come before the rest.
    /// </summary>
    private IEnumerable<Room> Sort(IEnumerable<Room> listed, Account player)
    {
        double means = (player[CurrencyType.Coin] + 1.0) / HandsForMeans;
        return listed
            .OrderBy(r => r.FreeSeats == 0 || !r.CanPay(player)).ThenBy(r => Math.Abs(Math.Log(Needed(r.Kind) / means)))
            .GroupBy(static r => (RankGoldTab.Of(r.Kind.Mode, r.Kind.Stake), r.Kind.Mode))
            .SelectMany(static tab => tab.Select(static (room, place) => (Room: room, IsRest: place >= FirstOfTab)))
            .OrderBy(static r => r.IsRest)
            .Select(static r => r.Room);
    }

    private void MatchMaking(Request request)
    {
        Stand(request.Account);
        matchmaking.Enter(request, request.Account);
    }

    private void CancelMatchMaking(Request request)
    {
        matchmaking.Cancel(request.Account);
        request.Answer();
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
