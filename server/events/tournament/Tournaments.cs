using System.Text.Json.Nodes;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// Tournaments, one after the other: everybody begins with the same chips, the fees go into the pools, and these are shared by rank. What a
/// player has reached is kept with each hand, so a server that dies loses no more than the hands that ran.
/// </summary>
internal sealed class Tournaments : Feature
{
    public static readonly Schema Tables = new(
        "tournament",
        """
        -- The pools of each tournament, and when its registration opened by the server's clock.
        CREATE TABLE tournament(
            season INTEGER PRIMARY KEY,
            ts_register INTEGER NOT NULL,
            coin INTEGER NOT NULL,
            gem INTEGER NOT NULL,
            pig_skin INTEGER NOT NULL
        );
        """,
        """
        -- For how many minutes people could play. Where that was too short, the fee of who had no hand is given back.
        ALTER TABLE tournament ADD COLUMN minutes INTEGER NOT NULL DEFAULT 0;
        CREATE TABLE tournament_refund(
            season INTEGER NOT NULL,
            account TEXT NOT NULL,
            coins INTEGER NOT NULL,
            PRIMARY KEY(season, account)
        ) WITHOUT ROWID;
        """,
        """
        -- Who had a hand all the same gets it back too, unless there is a prize.
        ALTER TABLE tournament_refund ADD COLUMN gems INTEGER NOT NULL DEFAULT 0;
        ALTER TABLE tournament_refund ADD COLUMN has_played INTEGER NOT NULL DEFAULT 0;
        """);

    /// <summary>The results of so many past tournaments can be seen.</summary>
    private const int Kept = 100;

    /// <summary>
    /// Players are ranked by points: one for each player who ends a hand on a lower place, and one for so many chips that are left. Scores are
    /// counted in chips, so that they stay whole.
    /// </summary>
    private const int ChipsOfPoint = 5;

    private readonly TournamentPools pools;
    private readonly TournamentField field;
    private readonly TournamentResults results;
    private readonly TournamentRefunds refunds;

    public Tournaments(GameServer server)
        : base(server)
    {
        (pools, field, results, refunds) = (new(server), new(server, this), new(server, this), new(server, this));
        if (server.Settings.Tournament != null)
        {
            server.Post(field.Go);
        }
    }

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.RegisterTournament, Register),
        new(OperationCode.UnRegisterTournament, Unregister),
        new(OperationCode.SubscriberTournament, Listen),
        new(OperationCode.UnsubscriberTournament, r =>
        {
            pools.RemoveFollower(r.Account);
            r.Answer();
        }),
    ];

    /// <summary>A registration opens as soon as the last prizes are given: clients know one tournament and the one before.</summary>
    public override IEnumerable<EventPlan> Events => Server.Settings.Tournament is not { } minutes ? [] :
    [
        new(TimedEvent.Tournament, TimeSpan.FromMinutes(minutes.Stop - minutes.Start))
        {
            Announced = TimeSpan.FromMinutes(minutes.Start),
            Entry = TimeSpan.FromMinutes(minutes.StopRegister - minutes.Start),
            Ended = TimeSpan.FromMinutes(minutes.Final - minutes.Stop),

            // A new store begins in the middle of a registration, with the results of the tournament before.
            First = Server.Clock.Now - EventPlan.Ms(TimeSpan.FromMinutes(minutes.Final + (minutes.Start / 2.0))),
            Places = TournamentRules.MostPlayers, Finish = s => refunds.PayIdle(s).Concat(this.field.Finish(s)), Pay = Pay, Tell = (_, info) => Tell(info), Changed = Follow,
        },
    ];

    /// <summary>Hands can begin at the tables.</summary>
    public bool IsPlaying => Season is { Phase: EventPhase.Running, IsRepairing: false };

    internal Season? Season => Server.Get<Timetable>().Current(TimedEvent.Tournament);

    private ConfigSettings Prices => Server.Get<Configuration>().Read(ConfigGameType.TournamentSystemConfigVersion, static d => ConfigSettings.TournamentSystem.Build(d));

    public static float PointsOf(EventPlace place) => place.Score / (float)ChipsOfPoint;

    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        RecordOf(account);
        reply[Key.UserTournamentInfo] = OwnRecord.Parts(account, Key.UserTournamentInfo)[Key.UserTournamentInfo];
    }

    public override void OnLeave(Account account) => pools.RemoveFollower(account);

    /// <summary>While hands are played the board moves, also when the pools don't.</summary>
    public override void OnMinute()
    {
        if (IsPlaying)
        {
            pools.TellSoon();
            if (Server.Get<Closure>().Refusal(UserRole.User) == null)
            {
                refunds.CountMinute(Season!);
            }
        }
    }

    /// <summary>Why this player can't sit down at a table.</summary>
    public RoomErrorCode CheckPlayer(Account account) =>
        !IsPlaying ? RoomErrorCode.TournamentUnStart
        : RecordOf(account).RegisterCount == TournamentRules.NotRegistered ? RoomErrorCode.UserNotRegisterTournament
        : RecordOf(account).Chip < TournamentRules.Stake ? RoomErrorCode.UserNotEnoughChip
        : RoomErrorCode.Ok;

    /// <summary>A computer player who has registered, for a free seat.</summary>
    public Account? Invite() => IsPlaying ? field.Invite(Season!.Number) : null;

    /// <summary>Gives chips or takes them; tells by how much they changed.</summary>
    /// <param name="by">Who of the staff does it.</param>
    public int AddChips(Account account, long chips, string reason, Account? by = null)
    {
        RecordOf(account);
        return Change(account, chips, 0, reason, by);
    }

    /// <summary>The coins that the player gets back for leaving the tournament.</summary>
    public int RefundOf(Account account) => Season is { } season && CanLeave(season, RecordOf(account)) ? RecordOf(account).Fee : 0;

    /// <summary>A hand is over: it brings or costs chips, and each player who came in behind is a point.</summary>
    public void CountHand(Account account, HandResult result, int place, long chips, string reason)
    {
        account.Edit(PlayerRecords.Tournament).Hands++;
        Change(account, chips, result.Seats.Count(s => s.Place > place), reason);
    }

    /// <param name="season">Null for the tournament at hand, as it stands now.</param>
    public JsonObject Board(Account viewer, int? season, int skip, int limit)
    {
        int current = Season?.Number ?? 0;
        return results.Board(viewer, BoardOf(season ?? current), season != null, skip, season == null || (season < current && season >= current - Kept) ? limit : 0);
    }

    /// <summary>Somebody is in, or in again, and the fee goes into the pools.</summary>
    internal void Enter(Account account, int season, RegisterType type)
    {
        var (record, (coins, gems), isFirst) = (RecordOf(account, season), PriceOf(type), type == RegisterType.First);
        (record.RegisterCount, record.TsLastRegister, record.Fee, record.Gems) = (isFirst ? 1 : 2, Server.Clock.Now, record.Fee + coins, record.Gems + gems);
        Change(account, isFirst ? Prices.chipFirstRegister : Prices.chipSecondRegister, 0, $"Tournament {season}");
        AddToPools(season, coins, gems);
    }

    internal void AddToPools(int season, long coins, int gems)
    {
        pools.Add(season, coins, gems);
        results.Forget(season);
    }

    internal TournamentPools.Pools? PoolsOf(int season) => pools.Of(season);

    internal (int Coins, int Gems) PriceOf(RegisterType type)
    {
        var prices = Prices;
        return type == RegisterType.First ? (prices.coinToFirstRegister, 0) : (prices.coinToSecondRegister, prices.gemToSecondRegister);
    }

    private static EventTimes Before(EventTimes times)
    {
        long length = times.Final - times.Watch;
        return new(times.Watch - length, times.Start - length, times.LastEntry - length, times.Stop - length, times.Final - length);
    }

    private static Dictionary<byte, object?> Answer(Account account)
    {
        account.TellParts(Key.Coin, Key.UserTournamentInfo);
        return account.Changes.ToFly();
    }

    /// <summary>Staff may postpone a tournament that was played already.</summary>
    private static bool CanLeave(Season season, TournamentRecord record) => season.Phase == EventPhase.Announced && record.Hands == 0;

    private static RefusedException Refusal(TournamentErrorCode why) => new((short)why);

    private ScoreBoard BoardOf(int season) => Server.Get<Timetable>().Board(TimedEvent.Tournament, season: season);

    /// <summary>Tells the tournament by an event too, because the client doesn't redraw at the answer to its next question.</summary>
    private void Listen(Request request)
    {
        pools.AddFollower(request.Account);
        request.Answer();
        Server.Get<Timetable>().TellEvent(TimedEvent.Tournament, request.Account);
    }

    private Season Open()
    {
        var season = Season ?? throw Refusal(TournamentErrorCode.TournamentUnInit);
        return season.IsRepairing ? throw Refusal(TournamentErrorCode.TournamentIsRepairing)
            : season.Phase == EventPhase.Coming ? throw Refusal(TournamentErrorCode.TournamentUnStart)
            : season;
    }

    /// <summary>Whoever asks again, since the answer was lost, pays nothing and is told how it stands.</summary>
    private void Register(Request request)
    {
        var (account, type, season) = (request.Account, (RegisterType)request.Get<byte>(TournamentKey.RegisterType), Open());
        if (type > RegisterType.Second)
        {
            throw Request.Malformed();
        }

        var record = RecordOf(account);
        if (type == RegisterType.First && record.RegisterCount == TournamentRules.NotRegistered)
        {
            Sell(account, season, type, Server.Clock.Now < season.Times.LastEntry);
        }
        else if (type == RegisterType.Second && record.RegisterCount == 1 && record.Chip < TournamentRules.Stake)
        {
            Sell(account, season, type, season.Phase == EventPhase.Running);
        }

        request.Answer(0, Answer(account));
    }

    private void Sell(Account account, Season season, RegisterType type, bool isInTime)
    {
        if (!isInTime)
        {
            throw Refusal(TournamentErrorCode.TournamentExpiredRegister);
        }

        if (Server.Get<Tables>().HandOf(account) is { Kind.IsTournament: false })
        {
            throw Refusal(TournamentErrorCode.UserIsPlaying);
        }

        if (type == RegisterType.First && BoardOf(season.Number).Count >= TournamentRules.MostPlayers)
        {
            throw Refusal(TournamentErrorCode.TournamentPlayerFull);
        }

        var (coins, gems) = PriceOf(type);
        Take(CurrencyType.Coin, coins, TournamentErrorCode.UserNotEnoughtCoin);
        Take(CurrencyType.Gem, gems, TournamentErrorCode.UserNotEnoughtGem);
        Enter(account, season.Number, type);

        void Take(CurrencyType currency, int price, TournamentErrorCode tooFew)
        {
            if (price > 0)
            {
                Server.Get<Till>().Sell(account, currency, price, $"Tournament {season.Number}", _ => (short)tooFew);
            }
        }
    }

    private void Unregister(Request request)
    {
        var (account, season) = (request.Account, Open());
        var record = RecordOf(account);
        if (!CanLeave(season, record))
        {
            throw Refusal(TournamentErrorCode.TournamentHasStart);
        }

        if (record.RegisterCount != TournamentRules.NotRegistered)
        {
            string reason = $"Tournament {season.Number}";
            Server.Get<Gifts>().AddCurrency(account, CurrencyType.Coin, record.Fee, reason);
            AddToPools(season.Number, -record.Fee, 0);
            Change(account, -record.Chip, 0, reason);
            (record.RegisterCount, record.Fee) = (TournamentRules.NotRegistered, 0);
            BoardOf(season.Number).Remove(account.Id);
        }

        request.Answer(0, Answer(account));
    }

    /// <summary>What a player has in a tournament, the one at hand if nothing is said. What was left of an older one is gone.</summary>
    private TournamentRecord RecordOf(Account account, int? season = null)
    {
        var known = account.Read(PlayerRecords.Tournament);
        int number = season ?? Season?.Number ?? known.Season;
        if (known.Season == number)
        {
            return known;
        }

        var record = account.Edit(PlayerRecords.Tournament);
        Log(account, CurrencyType.Chip, -record.Chip, 0, "Over");
        Log(account, CurrencyType.Point, -record.Point, 0, "Over");
        (record.Season, record.Chip, record.Point, record.Hands, record.Fee, record.Gems, record.RegisterCount) = (number, 0, 0, 0, 0, 0, TournamentRules.NotRegistered);
        account.TellParts(Key.UserTournamentInfo);
        return record;
    }

    private int Change(Account account, long chips, int points, string reason, Account? by = null)
    {
        var record = account.Edit(PlayerRecords.Tournament);
        int old = record.Chip;
        record.Chip = (int)Math.Clamp(old + chips, 0, int.MaxValue);
        record.Point += points;
        Log(account, CurrencyType.Chip, record.Chip - old, record.Chip, reason, by);
        Log(account, CurrencyType.Point, points, record.Point, reason);
        if (record.RegisterCount != TournamentRules.NotRegistered)
        {
            // Staff may give chips to anybody.
            BoardOf(record.Season).SetScore(account, record.Chip + ((long)ChipsOfPoint * record.Point));
        }

        return record.Chip - old;
    }

    /// <summary>Computer players play day and night: nobody reads that of them, and it would fill the store.</summary>
    private void Log(Account account, CurrencyType what, int change, int value, string reason, Account? by = null)
    {
        if (change != 0 && (by != null || !Server.Get<Tables>().Computers.Has(account)))
        {
            Server.Accounts.Log(account, what.ToString(), change, value, reason, by);
        }
    }

    private void Tell(Dictionary<byte, object?> info) => pools.TellPools(Season!.Number, info);

    /// <summary>The tournament has come into another phase, or was moved.</summary>
    private void Follow(Season season)
    {
        var rooms = Server.Get<Tables>().OfTournament.ToArray();
        if (PoolsOf(season.Number) == null)
        {
            // A hand that still runs counts no more.
            Array.ForEach(rooms, static room => room.Run(room.Close));
            Begin(season);
        }

        Server.Store.Write("UPDATE tournament SET ts_register=?2 WHERE season=?1", season.Number, season.Times.Watch);
        Array.ForEach(rooms, static room => room.Run(room.Settle));
    }

    private void Begin(Season season)
    {
        var last = Server.Get<Timetable>().Find(TimedEvent.Tournament, season.Number - 1);
        if (last == null)
        {
            // Nobody has played here yet: computer players did, so that there are results to read.
            last = season with { Number = season.Number - 1, Times = Before(season.Times) };
            Fund(last);
            Server.Each(field.Finish(last), static step => step());
        }
        else
        {
            refunds.NotePayers(last);
        }

        Fund(season);
        BoardOf(season.Number - Kept).Clear();
        Server.Each(Server.Online, account => RecordOf(account));
    }

    private void Pay(Account account, EventPlace place) => refunds.PayBack(account, place.Season, hasPrize: results.PayPlace(account, place));

    /// <summary>Begins the pools of a tournament with what the house adds.</summary>
    private void Fund(Season season)
    {
        var (coins, gems, pigSkins) = Server.Get<Configuration>().Read(
            ConfigGameType.TournamentSystemConfigVersion, static d => (d.Int("CoinOfHouse") ?? 0, d.Int("GemOfHouse") ?? 0, d.Int("PigSkinOfHouse") ?? 0));
        pools.Open(season, coins, gems, pigSkins);
    }
}
