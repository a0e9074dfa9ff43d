using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>A table with its seats, those who watch, and what happens between the hands.</summary>
public sealed class Room
{
    public const int Seats = 4;
    private const int MostLookers = 20;
    private const int KickedFor = 180_000;

    // Seconds after a hand.
    private const double UntilRecords = 2;
    private const double UntilLeave = 3;
    private const double UntilDismissal = 6;
    private const double UntilNextHand = 6.5;
    private const double UntilNewcomers = 7;

    /// <summary>When nobody starts a hand although the table could.</summary>
    private const double LatestStart = 20;

    private static readonly byte[] TournamentParts = [PlayerParameterCode.UserTournamentInfo, PlayerParameterCode.UserTournamentStatistic];

    private readonly Tables tables;
    private readonly GameServer server;
    private readonly Schedule schedule;
    private readonly Player?[] seats = new Player?[Seats];
    private readonly List<Account> lookers = [];
    private readonly Dictionary<Account, long> kicked = [];
    private ITimer? start;
    private ITimer? newcomer;
    private long tsNextHand;

    internal Room(Tables tables, GameServer server, int id, RoomKind kind)
    {
        (this.tables, this.server, Id, Kind) = (tables, server, id, kind);
        schedule = new(server, Run);
    }

    public int Id { get; }
    public RoomKind Kind { get; }
    public Player? Host { get; private set; }

    /// <summary>The hand that runs.</summary>
    public TableHand? Hand { get; private set; }

    /// <summary>In a series the number of the next hand, or of the one that runs; 0 before it.</summary>
    public byte HandCount { get; private set; }

    public IEnumerable<Player> Players => seats.OfType<Player>();
    public IReadOnlyList<Account> Lookers => lookers;
    public int FreeSeats => Kind.MaxPlayer - Players.Count();

    /// <summary>Those who play and those who watch.</summary>
    public IEnumerable<Account> Everyone => Players.Where(static p => !p.IsLost).Select(static p => p.Account).Concat(lookers);

    /// <summary>Computer players wait here for company.</summary>
    internal bool IsWaiting => Players.All(static p => p.IsComputer) && lookers.Count == 0;

    internal bool IsClosed { get; private set; }

    /// <summary>Leads the next hand.</summary>
    internal Player? LastWinner { get; private set; }

    /// <summary>The hand before, for who looks through the logs.</summary>
    internal long LastHandId { get; private set; }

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

    /// <summary>The room as a line of the list.</summary>
    internal object?[] Row() =>
    [
        Id, Kind.Name, Kind.Password, Kind.MaxPlayer, (byte)Players.Count(), Kind.Stake, Hand != null, Properties(), (byte)lookers.Count, (byte)TableRankType.Common, true,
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

        return properties;
    }

    /// <summary>Why this player can't have a seat, or can't watch.</summary>
    internal RoomErrorCode Check(Account account, bool isLooker)
    {
        if (isLooker)
        {
            return Players.All(p => p.Account == account) ? RoomErrorCode.PlayerCountMustGTZero : lookers.Count >= MostLookers ? RoomErrorCode.RoomIsFull : RoomErrorCode.Ok;
        }

        return kicked.GetValueOrDefault(account) > server.Clock.Now ? RoomErrorCode.RoomNotOpen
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
        Hand?.Log.Come(player, hasCome: true);
        if (Host!.IsComputer && !player.IsComputer)
        {
            SetHost(player, except: account);
        }

        Settle();
    }

    /// <summary>The first players of a new room: they are told of the room, not of each other.</summary>
    internal void Sit(IEnumerable<Account> accounts)
    {
        foreach (var account in accounts)
        {
            Place(account);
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
    internal void Remove(Account account)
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
            Hand?.Log.Come(player, hasCome: false);
            if (player.IsComputer)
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

        Settle();
    }

    /// <summary>The link of somebody here is lost: who has cards keeps the seat until the hand is over.</summary>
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
            player.Account.Raise(EventCode.OnMasterClientKick, new() { [RoomKey.Reason] = (byte)reason });
        }
    }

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
        foreach (var account in Players.Select(static p => p.Account).Concat(lookers))
        {
            tables.Forget(account);
            if (tables.Computers.Has(account))
            {
                tables.Computers.GiveBack(account);
            }
        }

        Array.Clear(seats);
        lookers.Clear();
        tables.Drop(this);
    }

    internal void Ready(Request request, Player player)
    {
        if (Hand != null || server.Clock.Now < tsNextHand)
        {
            request.Answer((short)RoomErrorCode.RoomStart);
        }
        else if (Kind.IsSeries)
        {
            request.Answer(0, new() { [RoomKey.IsReady] = !player.IsReady });
            SetReady(player, !player.IsReady);
        }
        else if (!Kind.StartsByItself && player != Host)
        {
            request.Answer((short)RoomErrorCode.UserNotMasterClient);
        }
        else if (Able().Count < 2)
        {
            request.Answer((short)RoomErrorCode.PlayerCountMustGTZero);
        }
        else
        {
            request.Answer(0, new() { [RoomKey.IsReady] = true });
            Begin();
        }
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
            kicked[target.Account] = server.Clock.Now + KickedFor;
            Dismiss(target, MasterClientKickReason.MasterClientKick);
        }
    }

    /// <summary>Does something that belongs to this table. Where that fails, the table can't be trusted any more and is closed.</summary>
    internal void Run(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e) when (e is not RefusedException)
        {
            server.Post(Close);
            throw;
        }
    }

    internal void OnHandOver(Player winner)
    {
        var dealt = Hand!.Players;
        (LastWinner, LastHandId, Hand) = (winner, Hand.Log.Id, null);
        tsNextHand = server.Clock.Now + (long)(UntilNextHand * 1000);
        foreach (var player in dealt)
        {
            player.IsInHand = false;
            player.Patience--;
        }

        schedule.After(UntilRecords, () => TellRecords(dealt.Where(static p => !p.IsComputer)));
        schedule.After(UntilLeave, LetLeave);
        schedule.After(UntilDismissal, DismissUnable);
        Settle();
    }

    /// <summary>The number that the next hand of a series will have.</summary>
    internal byte CountOn(bool canGoOn)
    {
        HandCount = canGoOn && HandCount < RoomKind.SeriesLength && !Players.Any(static p => p.IsLeaving || p.IsLost) ? (byte)(HandCount + 1) : (byte)0;
        return HandCount;
    }

    internal bool CanPay(Account account) => Purse.Of(account, Kind) >= Kind.Needed;

    /// <summary>Gives the lowest free seat.</summary>
    private Player Place(Account account)
    {
        byte seat = (byte)Array.IndexOf(seats, null);
        var player = new Player(account, seat, tables.Computers.Has(account)) { Patience = server.Random.Next(4, 20) };
        seats[seat] = player;
        Host ??= player;
        tables.Place(account, this);
        return player;
    }

    private void TellRecords(IEnumerable<Player> players)
    {
        byte[] parts = [PlayerParameterCode.UserCurrency, PlayerParameterCode.UserStatistic, PlayerParameterCode.UserAchievement, PlayerParameterCode.UserDailyQuest];
        foreach (var player in players)
        {
            player.Account.Tell([.. parts, .. Kind.IsRank ? [PlayerParameterCode.UserEnergy] : Kind.IsTournament ? TournamentParts : []]);
        }
    }

    private void LetLeave()
    {
        // One at a time, never in the middle of a series, and only when enough stay to go on.
        var tired = HandCount == 0 && Able().Count > 2 ? Players.FirstOrDefault(static p => p.IsComputer && p.Patience <= 0) : null;
        foreach (var player in Players.ToArray())
        {
            if (player.IsLost || player == tired)
            {
                Remove(player.Account);
            }
            else if (player.IsLeaving)
            {
                Remove(player.Account);
                player.Account.Raise(EventCode.OnLeaveRoom, []);
            }
        }
    }

    private void DismissUnable()
    {
        foreach (var player in Players.ToArray())
        {
            if (Fault(player) is { } reason)
            {
                Dismiss(player, reason);
            }
        }
    }

    private MasterClientKickReason? Fault(Player player) =>
        player.IsAway ? MasterClientKickReason.UserAFK
        : !CanPay(player.Account) ? Kind.IsTournament ? MasterClientKickReason.UserNotEnoughtChip : MasterClientKickReason.UserNotEnoughtCoin
        : !Kind.IsRank || player.IsComputer ? null
        : Ranking.HasLost(player.Account) ? MasterClientKickReason.UserNotEnoughtMMR
        : !Ranking.HasEnergy(player.Account, server.Clock.Now) ? MasterClientKickReason.UserNotEnoughtEnergy
        : null;

    private List<Player> Able() => [.. Players.Where(p => !p.IsLost && Fault(p) == null)];

    /// <summary>After each change: what must happen for the next hand to come.</summary>
    private void Settle()
    {
        if (IsClosed || Hand != null)
        {
            return;
        }

        if (Host == null || (IsWaiting && !tables.Keeps(this)))
        {
            Close();
            return;
        }

        if (IsWaiting || Able().Count < 2)
        {
            schedule.Cancel(start);
            start = null;
        }
        else
        {
            start ??= PlanStart();
        }

        if (!IsWaiting && Kind.IsForAll && FreeSeats > 0)
        {
            newcomer ??= schedule.After(UntilNewHand(UntilNewcomers - UntilNextHand) + Human(0.5, 1.5), Welcome);
        }
    }

    private ITimer? PlanStart()
    {
        if (Kind.IsSeries)
        {
            return Players.Any(static p => p.IsComputer && !p.IsReady) ? schedule.After(UntilNewHand() + Human(1, 3), ReadyComputers) : null;
        }

        double countdown = !Host!.IsComputer ? LatestStart : Players.Count() switch { 4 => 5, 3 => 10, _ => 15 };
        return Kind.StartsByItself ? schedule.After(UntilNewHand() + countdown, BeginLate) : null;
    }

    private void BeginLate()
    {
        start = null;
        if (Hand == null && Able().Count >= 2)
        {
            Begin();
        }
    }

    private void ReadyComputers()
    {
        start = null;
        foreach (var player in Players.Where(static p => p.IsComputer && !p.IsReady).ToArray())
        {
            SetReady(player, true);
        }
    }

    private void SetReady(Player player, bool isReady)
    {
        player.IsReady = isReady;
        Raise(EventCode.OnPlayerReady, new() { [RoomKey.UserId] = player.Account.Id, [RoomKey.PlayerIsReady] = isReady });
        if (Hand == null && FreeSeats == 0 && Players.All(static p => p.IsReady) && Able().Count == Kind.MaxPlayer)
        {
            Begin();
        }
    }

    /// <summary>A computer player takes a free seat.</summary>
    private void Welcome()
    {
        newcomer = null;
        if (Hand == null && !IsWaiting && FreeSeats > 0 && tables.Invite(this) is { } account)
        {
            Sit(account);
        }
    }

    private void Begin()
    {
        schedule.Cancel(start);
        schedule.Cancel(newcomer);
        start = newcomer = null;
        if (Kind.IsSeries && HandCount == 0)
        {
            HandCount = 1;
        }

        var players = Able();
        ClearReady();
        foreach (var player in players)
        {
            player.IsInHand = true;
        }

        Hand = new TableHand(this, server, schedule, players, tables.NextHandId());
        Hand.Start();
    }

    private void EndSeries()
    {
        if (HandCount > 0 && Hand == null)
        {
            HandCount = 0;
            Raise(EventCode.OnCustomRoomPropertiesChange, new() { [RoomKey.CustomRoomProperties] = new Dictionary<byte, object?> { [RoomProperty.HandCount] = HandCount } });
        }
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
        Host = player;
        Raise(EventCode.OnMasterClientSwitch, new() { [RoomKey.MasterClient] = player.Account.Id }, except);
    }

    /// <summary>The next one round the table; people before computer players.</summary>
    private Player? NextHost(int seat) => Enumerable.Range(seat + 1, Seats).Select(i => seats[i % Seats]).OfType<Player>().OrderBy(static p => p.IsComputer || p.IsLost).FirstOrDefault();

    private void RaiseLookers(EventCode code, Account account) => Raise(
        code, new() { [RoomKey.CurrentLookerCount] = (byte)lookers.Count, [RoomKey.UserId] = account.Id, [RoomKey.DisplayName] = account.DisplayName }, except: account);

    private double UntilNewHand(double more = 0) => tsNextHand > server.Clock.Now ? ((tsNextHand - server.Clock.Now) / 1000.0) + more : 0;

    /// <summary>Seconds that somebody takes to do something.</summary>
    private double Human(double from, double to) => (from + (server.Random.NextDouble() * (to - from))) * server.Settings.ComputerPace;
}
