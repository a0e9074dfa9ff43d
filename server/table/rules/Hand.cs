using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// One hand, from the deal to the payments. It knows no room and no clock: whoever runs it brings plays, passes and the time, and
/// calls <see cref="Advance"/> at each <see cref="Deadline"/>, so that it always ends.
/// </summary>
public sealed class Hand
{
    public const byte NoSeat = 255;

    /// <summary>As long as clients deal, nobody can play.</summary>
    public const int DealTime = 4_000;

    private const int Grace = 500;
    private const int AwayTime = 1_000;
    private const int WhiteTime = 4_500;
    private const int LookTime = 1_500;

    private readonly Seat?[] seats = new Seat?[CardSet.Suits];
    private readonly List<HandPlay> plays = [];
    private readonly List<HandAction> actions = [];
    private readonly byte winnerAtOnce;
    private bool needsThreeOfSpades;

    public Hand(HandSetup setup)
    {
        Setup = setup;
        for (int i = 0; i < setup.Players.Count; i++)
        {
            var player = setup.Players[i];
            seats[player.Seat] = new(player, setup.Deck[(i * Deck.HandSize)..((i + 1) * Deck.HandSize)]);
        }

        byte opener = Opener();
        winnerAtOnce = From(opener).FirstOrDefault(s => InstantWin.Is(seats[s]!.Cards), NoSeat);
        if (winnerAtOnce == NoSeat)
        {
            StartTurn(opener, setup.TsStart + DealTime);
        }
        else
        {
            Wait(setup.TsStart + WhiteTime);
        }
    }

    public HandSetup Setup { get; }

    /// <summary>The seat on turn, or <see cref="NoSeat"/> while there is only something to look at.</summary>
    public byte Turn { get; private set; }

    /// <summary>When the turn ends, as clients show it.</summary>
    public long TurnEnd { get; private set; }

    /// <summary>When <see cref="Advance"/> is due if nobody has done anything before. It changes with every action.</summary>
    public long Deadline { get; private set; }

    /// <summary>What lies on top. Without a type the seat on turn leads freely.</summary>
    public Combination ToBeat { get; private set; }

    /// <summary>Everything that was played so far, by anybody.</summary>
    public CardSet Played { get; private set; }

    /// <summary>None while the hand runs.</summary>
    public HandResult? Result { get; private set; }

    /// <summary>All that was done, in order: with the setup it is the whole hand.</summary>
    public IReadOnlyList<HandAction> Actions => actions;

    /// <summary>The seat's player was dealt in.</summary>
    public bool IsIn(byte seat) => Find(seat) != null;

    /// <summary>The ids in the order in which they were dealt.</summary>
    public IReadOnlyList<byte> Dealt(byte seat) => Find(seat)?.Dealt ?? [];

    /// <summary>The cards still held.</summary>
    public CardSet Cards(byte seat) => Find(seat)?.Cards ?? default;

    /// <summary>The player let two turns in a row run out: the clock plays for him now, and he should go after the hand.</summary>
    public bool IsAway(byte seat) => Find(seat)?.TimeOuts >= SharedRules.LateTurnsOfAway;

    /// <summary>What the player can still pay with, beaten 2s counted in.</summary>
    public long Money(byte seat) => Find(seat)?.Money ?? 0;

    /// <summary>None for a seat that is not in this hand.</summary>
    public EndTurnState? State(byte seat) => Find(seat)?.State;

    /// <summary>How the table stands, for whoever comes back or begins to watch.</summary>
    public HandUpdate Picture() => Picture(null);

    /// <summary>What a player at this seat may know.</summary>
    public HandView ViewOf(byte seat) => new(this, seat);

    /// <summary>The player bought or spent coins beside the table. Payments never take more than he holds.</summary>
    public void SetMoney(byte seat, long money)
    {
        if (Find(seat) is { } player && player.Money != money)
        {
            player.Money = money;
            actions.Add(new(HandActionKind.Money, 0, seat, default, money));
        }
    }

    /// <summary>The player is there again and has his full time. Late turns from before no longer count: his client has forgotten them too.</summary>
    public void Return(byte seat)
    {
        if (IsAway(seat) && Turn == seat)
        {
            Deadline = TurnEnd + Grace;
        }

        Find(seat)?.TimeOuts = 0;
    }

    public HandAnswer Play(byte seat, IEnumerable<byte> ids, long now) =>
        Check(seat) is not RoomErrorCode.Ok and var fault ? new(fault, [])
        : CardSet.TryRead(ids, out var cards) ? Play(seat, cards, now)
        : new(RoomErrorCode.CardInvalid, []);

    public HandAnswer Play(byte seat, CardSet cards, long now)
    {
        var fault = Check(seat, cards);
        if (fault != RoomErrorCode.Ok)
        {
            return new(fault, []);
        }

        seats[seat]!.TimeOuts = 0;
        actions.Add(new(HandActionKind.Play, now, seat, cards));
        return new(RoomErrorCode.Ok, Put(seat, cards, now, isByClock: false));
    }

    public HandAnswer Pass(byte seat, long now)
    {
        var fault = Check(seat);
        if (fault == RoomErrorCode.Ok && ToBeat.Type == ThirteenType.None)
        {
            fault = RoomErrorCode.CardInvalid;
        }

        if (fault != RoomErrorCode.Ok)
        {
            return new(fault, []);
        }

        seats[seat]!.TimeOuts = 0;
        actions.Add(new(HandActionKind.Pass, now, seat));
        return new(RoomErrorCode.Ok, Skip(seat, now));
    }

    /// <summary>The time has come to this. Nothing happens before the <see cref="Deadline"/>.</summary>
    public IReadOnlyList<HandNews> Advance(long now)
    {
        if (Result != null || now < Deadline)
        {
            return [];
        }

        actions.Add(new(HandActionKind.Clock, now, Turn));
        if (winnerAtOnce != NoSeat)
        {
            return [EndAtOnce()];
        }

        if (Turn == NoSeat)
        {
            StartTrick(now);
            return [Picture()];
        }

        var player = seats[Turn]!;
        player.TimeOuts++;
        return ToBeat.Type == ThirteenType.None ? Put(Turn, player.Cards.Lowest, now, isByClock: true) : Skip(Turn, now);
    }

    /// <summary>Whether the opening play must have the three of spades in it.</summary>
    internal bool NeedsThreeOfSpades => needsThreeOfSpades;

    /// <summary>The seats of this hand, from one on round the table.</summary>
    internal IEnumerable<byte> From(byte first)
    {
        for (int i = 0; i < seats.Length; i++)
        {
            byte seat = (byte)((first + i) % seats.Length);
            if (seats[seat] != null)
            {
                yield return seat;
            }
        }
    }

    private Seat? Find(byte seat) => seat < seats.Length ? seats[seat] : null;

    private IEnumerable<Seat> All => seats.OfType<Seat>();

    /// <summary>The last winner, or else whoever holds the lowest card.</summary>
    private byte Opener()
    {
        if (Setup.LastWinner is { } winner && IsIn(winner))
        {
            return winner;
        }

        var first = All.MinBy(static s => s.Cards.Lowest.Bits)!;
        needsThreeOfSpades = first.Cards.Contains(CardSet.ThreeOfSpades);
        return first.Id;
    }

    private RoomErrorCode Check(byte seat) =>
        Result != null ? RoomErrorCode.RoomNotStart : Turn != seat || Turn == NoSeat ? RoomErrorCode.NotMyTurn : RoomErrorCode.Ok;

    private RoomErrorCode Check(byte seat, CardSet cards)
    {
        if (Check(seat) is not RoomErrorCode.Ok and var fault)
        {
            return fault;
        }

        if (!seats[seat]!.Cards.Contains(cards) || !Combination.Of(cards).Beats(ToBeat))
        {
            return RoomErrorCode.CardInvalid;
        }

        return needsThreeOfSpades && !cards.Contains(CardSet.ThreeOfSpades) ? RoomErrorCode.MustFightThreeSpace : RoomErrorCode.Ok;
    }

    private List<HandNews> Put(byte seat, CardSet cards, long now, bool isByClock)
    {
        var player = seats[seat]!;
        var beaten = ToBeat;
        byte loser = plays.Count > 0 ? plays[^1].Seat : NoSeat;
        needsThreeOfSpades = false;
        player.Cards -= cards;
        player.HasPlayed = true;
        Played |= cards;
        ToBeat = Combination.Of(cards);
        plays.Add(new(seat, cards));
        if (player.Cards.IsEmpty)
        {
            Finish(player);
        }

        bool isOver = IsOver();
        if (isOver)
        {
            Wait(now);
        }
        else if (Next(seat) is { } next)
        {
            StartTurn(next, now);
        }
        else
        {
            // Nobody is left who could answer, but everybody wants to see the play before the table is cleared.
            Wait(now + LookTime);
        }

        List<HandNews> news = [Picture(isByClock ? new(seat, cards.ToIds()[0]) : null)];
        if (beaten.Type is ThirteenType.Single or ThirteenType.Pair && Combination.Power(ToBeat.Type) > 0)
        {
            news.Add(PayForTwos(seats[loser]!, player, beaten.Cards));
        }

        if (isOver)
        {
            news.Add(End());
        }

        return news;
    }

    private List<HandNews> Skip(byte seat, long now)
    {
        seats[seat]!.HasPassed = true;
        if (Next(seat) is { } next)
        {
            StartTurn(next, now);
        }
        else
        {
            StartTrick(now);
        }

        return [Picture()];
    }

    /// <summary>The next seat that can still answer what lies on the table.</summary>
    private byte? Next(byte seat)
    {
        for (int i = 1; i < seats.Length; i++)
        {
            byte next = (byte)((seat + i) % seats.Length);
            if (seats[next] is { IsPlaying: true, HasPassed: false } && next != plays[^1].Seat)
            {
                return next;
            }
        }

        return null;
    }

    /// <summary>Whoever played last leads, or the next one after him who still has cards.</summary>
    private void StartTrick(long now)
    {
        byte leader = From(plays[^1].Seat).First(s => seats[s]!.IsPlaying);
        plays.Clear();
        ToBeat = default;
        foreach (var player in All)
        {
            player.HasPassed = false;
        }

        StartTurn(leader, now);
    }

    private void StartTurn(byte seat, long now)
    {
        Turn = seat;
        TurnEnd = now + SharedRules.TurnTime;
        Deadline = IsAway(seat) ? now + AwayTime : TurnEnd + Grace;
    }

    private void Wait(long until) => (Turn, TurnEnd, Deadline) = (NoSeat, until, until);

    private void Finish(Seat player)
    {
        player.Place = All.Count(static s => s.Place is >= 0 and < HandPlace.Unplaced);
        if (player.Place > 0 || Setup.Mode == ThirteenCardGameMode.AnnihilationMode)
        {
            return;
        }

        foreach (var other in All.Where(static s => !s.HasPlayed))
        {
            other.Place = HandPlace.Locked;
        }
    }

    private bool IsOver()
    {
        int playing = All.Count(static s => s.IsPlaying);
        return playing < 2 || (Setup.Mode != ThirteenCardGameMode.BasicMode && playing < All.Count());
    }

    private TwoBeaten PayForTwos(Seat loser, Seat winner, CardSet twos)
    {
        long amount = Payments.Amount(Payments.DebtForTwos(twos), Setup.Stake, loser.Money);
        loser.Money -= amount;
        winner.Money += amount;
        return new(loser.Id, winner.Id, amount, twos.Count);
    }

    private HandResult EndAtOnce()
    {
        foreach (var player in All)
        {
            player.Place = player.Id == winnerAtOnce ? 0 : HandPlace.Unplaced;
        }

        return End();
    }

    private HandResult End()
    {
        int dealt = All.Count();
        int locked = All.Count(static s => s.Place == HandPlace.Locked);
        int last = Setup.Mode == ThirteenCardGameMode.BasicMode ? dealt - locked - 1 : dealt - 1;
        foreach (var player in All.Where(static s => s.Place < 0))
        {
            player.Place = last;
        }

        long[] changes = new long[seats.Length];
        foreach (var player in All)
        {
            var (halves, to) = Payments.Debt(Setup, dealt, locked, player.Place, player.Cards.Count);
            long amount = Payments.Amount(halves, Setup.Stake, player.Money);
            changes[player.Id] -= amount;
            changes[All.First(s => s.Place == to).Id] += amount;
        }

        Result = new(winnerAtOnce != NoSeat, [.. All.Select(s => new SeatResult(
            s.Id, s.Place, changes[s.Id], s.Cards, Setup.IsRank ? Payments.Rating(dealt, locked, s.Place) : null, Setup.IsRank ? Payments.RankedEnergy : null))]);
        return Result;
    }

    private HandUpdate Picture(AutoPlay? auto) => new(
        Turn, TurnEnd, ToBeat.Type, [.. plays], Array.ConvertAll(seats, static s => s?.Cards.IsEmpty == false ? (byte?)s.Cards.Count : null), Array.ConvertAll(seats, static s => s?.State), auto);

    private sealed class Seat(HandPlayer player, byte[] dealt)
    {
        public byte Id => player.Seat;
        public byte[] Dealt => dealt;
        public CardSet Cards { get; set; } = CardSet.TryRead(dealt, out var cards) ? cards : throw new ArgumentException("The deck holds a card twice.", nameof(dealt));
        public long Money { get; set; } = player.Money;
        public int Place { get; set; } = -1;
        public int TimeOuts { get; set; }
        public bool HasPlayed { get; set; }
        public bool HasPassed { get; set; }
        public bool IsPlaying => Place < 0;

        public EndTurnState State => Place switch
        {
            0 => EndTurnState.NHAT,
            1 => EndTurnState.NHI,
            2 => EndTurnState.BA,
            HandPlace.Locked => EndTurnState.CONG,
            _ => HasPassed ? EndTurnState.BOLUOT : EndTurnState.DANGDANH,
        };
    }
}
