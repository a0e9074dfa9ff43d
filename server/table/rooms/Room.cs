using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>A table: who sits there and who watches.</summary>
public sealed partial class Room
{
    public const int Seats = 4;
    private const int MostLookers = 20;
    private static readonly TimeSpan KickedFor = TimeSpan.FromMinutes(3);

    private readonly Tables tables;
    private readonly GameServer server;
    private readonly Schedule schedule;
    private readonly Player?[] seats = new Player?[Seats];
    private readonly List<Account> lookers = [];
    private readonly Dictionary<Account, long> kicked = [];

    internal Room(Tables tables, GameServer server, int id, RoomKind kind)
    {
        (this.tables, this.server, Id, Kind) = (tables, server, id, kind);
        schedule = new(server, Run);
        Teasing = new(this, server, schedule);
    }

    public int Id { get; }
    public RoomKind Kind { get; }
    public Player? Host { get; private set; }

    public IEnumerable<Player> Players => seats.OfType<Player>();
    public int FreeSeats => Kind.MaxPlayer - Players.Count();

    /// <summary>Those who play and those who watch.</summary>
    public IEnumerable<Account> Everyone => Players.Where(static p => !p.IsLost).Select(static p => p.Account).Concat(lookers);

    /// <summary>Computer players wait here for company.</summary>
    internal bool IsWaiting => Players.All(static p => p.IsComputer) && lookers.Count == 0 && !tables.IsPlaying(this);

    internal bool IsClosed { get; private set; }

    /// <summary>What computer players show and throw here.</summary>
    internal Teasing Teasing { get; }

    public Player? Find(Account account) => Players.FirstOrDefault(p => p.Account == account);

    /// <summary>Tells everybody here.</summary>
    public void Raise(EventCode code, Dictionary<byte, object?> parameters, Account? except = null)
    {
        foreach (var account in Everyone.Where(a => a != except))
        {
            account.Raise(code, parameters);
        }
    }

    /// <summary>The room as a client takes it in.</summary>
    internal Dictionary<byte, object?> Snapshot(Account viewer) => new()
    {
        [RoomKey.RoomId] = Id,
        [RoomKey.RoomName] = Kind.Name,
        [RoomKey.Password] = Kind.Password,
        [RoomKey.MaxPlayer] = Kind.MaxPlayer,
        [RoomKey.Coin] = Kind.Stake,
        [RoomKey.GameType] = (byte)GameRoomType.Velmora,
        [RoomKey.Seats] = Players.Select(static p => (object?)new object?[] { p.Account.Id, p.Seat, p.IsInHand, p.IsReady }).ToArray(),
        [RoomKey.MasterClient] = Host!.Account.Id,
        [RoomKey.Seat] = Find(viewer)?.Seat ?? 0,
        [RoomKey.CustomRoomProperties] = Properties(),
        [RoomKey.IsVisible] = Kind.IsVisible,
        [RoomKey.IsOpen] = Kind.IsOpen,
        [RoomKey.IsStartGame] = Hand != null,
        [RoomKey.IsLooker] = Find(viewer) == null,
        [RoomKey.CurrentLookerCount] = (byte)lookers.Count,
        [RoomKey.MaxLooker] = (byte)MostLookers,
    };

    /// <summary>The room as a line of the list. Only that of the hidden rooms, which administrators get, brings passwords along.</summary>
    internal object?[] Row() =>
    [
        Id, Kind.Name, Kind.IsVisible ? "" : Kind.Password, Kind.MaxPlayer, (byte)Players.Count(), Kind.Stake, Hand != null, Properties(), (byte)lookers.Count, (byte)TableRankType.Common, true,
    ];

    internal Dictionary<byte, object?> Properties()
    {
        var properties = new Dictionary<byte, object?>
        {
            [RoomProperty.GameMode] = (byte)Kind.Mode,
            [RoomProperty.PlayMode] = (byte)Kind.PlayMode,
            [RoomProperty.IsRank] = Kind.IsRank,
        };
        if (Kind.IsSeries)
        {
            properties[RoomProperty.HandCount] = HandCount;
            properties[RoomProperty.TotalHandCount] = RoomKind.SeriesLength;
        }
        else if (start != null)
        {
            properties[RoomProperty.TsNextHand] = tsNextHand;
        }

        return properties;
    }

    /// <summary>People who play at the same time should meet: before the hand begins a computer player gives up the seat.</summary>
    internal bool CanMakeWay => Hand == null && Kind.HasCompany && !Kind.IsRank && Players.Any(static p => p.IsComputer) && Players.Any(static p => !p.IsComputer);

    /// <summary>Why this player can't have a seat, or can't watch.</summary>
    internal RoomErrorCode CheckEntry(Account account, bool isLooker)
    {
        if (isLooker)
        {
            return Players.All(p => p.Account == account) ? RoomErrorCode.PlayerCountMustGTZero : lookers.Count >= MostLookers ? RoomErrorCode.RoomIsFull : RoomErrorCode.Ok;
        }

        return kicked.TryGetValue(account, out long since) && server.Time.GetElapsedTime(since) < KickedFor ? RoomErrorCode.RoomNotOpen
            : !CanPay(account) ? Kind.IsTournament ? RoomErrorCode.UserNotEnoughChip : RoomErrorCode.UserNotEnoughCoin
            : FreeSeats == 0 ? RoomErrorCode.RoomIsFull
            : RoomErrorCode.Ok;
    }

    /// <summary>Somebody comes and takes a seat.</summary>
    internal void Sit(Account account)
    {
        var player = Place(account);
        ClearReady();
        Raise(
            EventCode.OnPlayerJoinRoom, new() { [RoomKey.UserId] = account.Id, [RoomKey.PlayerSeat] = player.Seat, [RoomKey.PlayerIsReady] = false }, except: account);
        Hand?.Log?.Come(player, hasCome: true);
        if (Host!.IsComputer && !player.IsComputer)
        {
            SetHost(player, except: account);
        }

        Teasing.OnCome(player);
        Settle();
    }

    /// <summary>The first players of a new room: they are told of the room, not of each other.</summary>
    internal void Sit(IEnumerable<Account> accounts)
    {
        foreach (var account in accounts)
        {
            Place(account);
        }

        foreach (var player in Players.Where(static p => !p.IsComputer).ToArray())
        {
            Teasing.OnCome(player);
        }

        Settle();
    }

    internal void Watch(Account account)
    {
        lookers.Add(account);
        tables.Place(account, this);
        RaiseLookers(EventCode.OnLookerJoinRoom, account);
        Settle();
    }

    /// <summary>Takes somebody out, and tells only the others.</summary>
    /// <param name="comesBack">The player only changes between playing and watching: meanwhile the room doesn't count as empty.</param>
    internal void Remove(Account account, bool comesBack = false)
    {
        tables.Forget(account);
        if (lookers.Remove(account))
        {
            RaiseLookers(EventCode.OnLookerLeaveRoom, account);
        }
        else if (Find(account) is { } player)
        {
            seats[player.Seat] = null;
            ClearReady();
            Raise(EventCode.OnPlayerLeaveRoom, new() { [RoomKey.UserId] = account.Id });
            Hand?.Log?.Come(player, hasCome: false);
            if (tables.Computers.Has(account))
            {
                tables.Computers.GiveBack(account);
            }

            if (Host == player)
            {
                Host = null;
                if (NextHost(player.Seat) is { } next)
                {
                    SetHost(next);
                }
            }

            EndSeries();
        }

        if (!comesBack)
        {
            Settle();
        }
    }

    /// <summary>The link of somebody here is lost. A player with cards keeps the seat until the hand is over.</summary>
    internal void Lose(Account account)
    {
        if (Find(account) is { IsInHand: true } player)
        {
            player.IsLost = true;
            return;
        }

        Remove(account);
    }

    /// <summary>Puts somebody out and says why.</summary>
    internal void Dismiss(Player player, MasterClientKickReason reason)
    {
        bool isLost = player.IsLost;
        Remove(player.Account);
        if (!isLost)
        {
            player.Account.Raise(EventCode.OnMasterClientKick, reason == MasterClientKickReason.ServerClose
                ? new() { [RoomKey.Reason] = (byte)reason, [PlayerParameterCode.TsClose] = tables.TsClose }
                : new() { [RoomKey.Reason] = (byte)reason });
        }
    }

    /// <summary>Stops everything that would happen here by itself.</summary>
    internal void Stall() => schedule.Clear();

    /// <summary>Ends the room, whatever goes on in it.</summary>
    internal void Close()
    {
        if (IsClosed)
        {
            return;
        }

        IsClosed = true;
        schedule.Clear();
        Raise(EventCode.OnRoomDestroy, []);
        foreach (var player in Players.Where(static p => p is { IsInHand: true, IsComputer: false }))
        {
            // What beaten 2s have paid stays.
            player.Account.TellParts(PlayerParameterCode.UserCurrency);
        }

        foreach (var account in Players.Select(static p => p.Account).Concat(lookers))
        {
            tables.Forget(account);
            if (tables.Computers.Has(account))
            {
                // By itself: a full disk must not keep the players from hearing that the table is closed.
                server.Post(() => tables.Computers.GiveBack(account));
            }
        }

        Array.Clear(seats);
        lookers.Clear();
        tables.Drop(this);
    }

    internal void Leave(Request request, Player player)
    {
        if (player.IsInHand)
        {
            player.IsLeaving = !player.IsLeaving;
            request.Answer((short)(player.IsLeaving
                ? Kind.IsSeries ? RoomErrorCode.UserRegisterLeaveAnnihilation : RoomErrorCode.UserRegisterLeaveRoom
                : Kind.IsSeries ? RoomErrorCode.UserUnRegisterLeaveAnnihilation : RoomErrorCode.UserUnRegisterLeaveRoom));
            return;
        }

        request.Answer();
        Remove(player.Account);
    }

    internal void Kick(Request request, Player host)
    {
        var target = Players.FirstOrDefault(p => p != host && p.Account.Id == request.Get<string>(RoomKey.UserId));
        bool canKick = HandCount == 0 && !Kind.IsRank && !Kind.IsTournament && (Kind.IsSeries || !Kind.IsVisible);
        if (host != Host || !canKick)
        {
            request.Answer((short)RoomErrorCode.UserNotMasterClient);
        }
        else if (Hand != null)
        {
            request.Answer((short)RoomErrorCode.RoomStart);
        }
        else if (target == null)
        {
            request.Answer((short)RoomErrorCode.UserIsNull);
        }
        else
        {
            request.Answer();
            kicked[target.Account] = server.Time.GetTimestamp();
            Dismiss(target, MasterClientKickReason.MasterClientKick);
        }
    }

    /// <summary>Does something that belongs to this table. Where that fails or can't be kept, the table can't be trusted any more and is closed.</summary>
    internal void Run(Action action)
    {
        server.OnFailure(Close);
        action();
    }

    internal bool CanPay(Account account) => Purse.Of(account, Kind) >= tables.Needed(Kind);

    /// <summary>Gives the lowest free seat.</summary>
    private Player Place(Account account)
    {
        byte seat = (byte)Array.IndexOf(seats, null);
        var player = new Player(account, seat, tables.Computers.MindOf(account)) { Patience = server.Random.Next(4, 20) };
        seats[seat] = player;
        Host ??= player;
        tables.Place(account, this);
        return player;
    }

    private void ClearReady()
    {
        foreach (var player in Players)
        {
            player.IsReady = false;
        }
    }

    private void SetHost(Player player, Account? except = null)
    {
        // The next hand waits for the new host, as each client counts.
        CancelStart();
        Host = player;
        Raise(EventCode.OnMasterClientSwitch, new() { [RoomKey.MasterClient] = player.Account.Id }, except);
    }

    /// <summary>The next one round the table; people before computer players.</summary>
    private Player? NextHost(int seat) => Enumerable.Range(seat + 1, Seats).Select(i => seats[i % Seats]).OfType<Player>().OrderBy(static p => p.IsComputer || p.IsLost).FirstOrDefault();

    private void RaiseLookers(EventCode code, Account account) => Raise(
        code, new() { [RoomKey.CurrentLookerCount] = (byte)lookers.Count, [RoomKey.UserId] = account.Id, [RoomKey.DisplayName] = account.DisplayName }, except: account);
}
