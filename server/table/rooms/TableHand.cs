/*
 * Plays one hand from the deal to the payout. Start sends the opening; after that Act, Think and
 * Advance bring the rules a player's move, a computer's move or the passing of time. Each
 * refreshes the money with Count and gives the news to Tell, which pays and announces, then either
 * sets the next timer through Plan or closes the hand in End. Hand decides what is allowed, while
 * this class keeps accounts, clients and log in step with it. Times for the rules come from Now,
 * and ToClock turns them into the server's clock for clients.
 */
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>A hand at a table: it brings the rules what players do and the time, and tells everybody what comes of it.</summary>
public sealed class TableHand
{
    private readonly Room room;
    private readonly GameServer server;
    private readonly Schedule schedule;
    private readonly Hand hand;
    /// <summary>
    /// A timestamp for measuring elapsed time, not a time of day; Now adds what has passed since to
    /// TsStart.
    /// </summary>
    private readonly long start;
    /// <summary>
    /// How many 2s each winner has beaten in this hand. Pay adds to it; End reads it for the tally
    /// and the hunt.
    /// </summary>
    private readonly Dictionary<Account, int> caught = [];
    /// <summary>
    /// The one timer that drives the hand. Plan calls off the old one before it sets another, else
    /// two could move the hand on.
    /// </summary>
    private ITimer? next;

    /// <param name="number">None when only computer players play: nothing is kept of such a hand.</param>
    internal TableHand(Room room, GameServer server, Schedule schedule, IReadOnlyList<Player> players, long? number)
    {
        (this.room, this.server, this.schedule, Players) = (room, server, schedule, players);
        (TsStart, start) = (server.Clock.Now, server.Time.GetTimestamp());
        // Needs TsStart, so it comes after the line above.
        Id = number is { } named ? HandLogs.IdOf(named, TsStart) : "-";

        // With a seed the same cards come again; without one nobody can foretell them.
        var chance = server.Settings.Seed == null ? null : server.Random;
        // The stake grows with the count of hands: at a stake of 100, hand 3 is played for 300,
        // and a count of 0 still gives 100. The last winner is named only if he is dealt in again,
        // since his seat would mean nothing to this hand otherwise. A stacked deck from the
        // settings goes before a shuffled one.
        hand = new(new()
        {
            Mode = room.Kind.Mode,
            IsRank = room.Kind.IsRank,
            Stake = room.Kind.Stake * Math.Max((byte)1, room.HandCount),
            LastWinner = room.LastWinner is { } winner && players.Contains(winner) ? winner.Seat : null,
            Players = [.. players.Select(p => new HandPlayer(p.Seat, Purse.Of(p.Account, room.Kind)))],
            Deck = server.Settings.StackedDeck is { } text ? Deck.Stack(text, chance) : Deck.Shuffle(chance),
            TsStart = TsStart,
        });
        // Without a number there is no log, so calls to it go through "?.".
        Log = number is { } kept ? new(room, server, kept, TsStart, players) : null;
    }

    /// <summary>As staff call it; a dash when only computer players play.</summary>
    public string Id { get; }

    public long TsStart { get; }

    /// <summary>Null when only computer players play.</summary>
    public HandLog? Log { get; }

    /// <summary>Milliseconds since the time for the turn at hand was over.</summary>
    internal long Overdue => Now - hand.Picture().TurnEnd;

    /// <summary>The hand as the rules have it.</summary>
    public Hand Rules => hand;

    /// <summary>Those who were dealt in.</summary>
    public IReadOnlyList<Player> Players { get; }

    /// <summary>The server's clock when the hand began, and what has passed since: a clock that is set meanwhile does not change whose turn it is.</summary>
    private long Now => TsStart + (long)server.Time.GetElapsedTime(start).TotalMilliseconds;

    internal void Start()
    {
        // Taken once, so all are told the same turn and the same end of it.
        var picture = hand.Picture();
        Log?.Table(HandLogEventCode.OnStartGame, hand, picture);
        // Walks over a copy, so the loop does not depend on the list staying unchanged while
        // events go out. For a looker Find gives null, and Opening then leaves out the cards.
        foreach (var account in room.Everyone.ToArray())
        {
            account.Raise(EventCode.OnStartGame, Opening(room.Find(account), picture));
        }

        if (room.Kind.IsTournament)
        {
            TellScores();
        }

        // Set when the opening is out, since the first turn may belong to a computer player.
        Plan();
    }

    /// <summary>A play or a pass.</summary>
    internal void Act(Request request, Player player)
    {
        // The rules must know the present money before they judge the move.
        Count();
        byte act = request.Get<byte>(RoomKey.Act);
        var answer = act switch
        {
            TurnAct.Play => hand.Play(player.Seat, ReadCards(request), Now),
            TurnAct.Pass => hand.Pass(player.Seat, Now),
            _ => throw Request.Malformed(),
        };
        // The player gets his answer before the events that follow from it. A refused move ends
        // here: nothing is told, and the timer that is set stays.
        request.Answer((short)answer.Code);
        if (answer.Code == RoomErrorCode.Ok)
        {
            if (act == TurnAct.Play)
            {
                server.Get<EventItems>().LookForItems(player.Account);
            }

            Tell(answer.News);
        }
    }

    /// <summary>
    /// Return comes before Show, so the picture sent already has the player back in the game.
    /// </summary>
    internal void Resend(Request request, Player player)
    {
        request.Answer();
        Return(player);
        Show(player.Account);
    }

    /// <summary>Tells somebody who comes, or comes back, how the table stands.</summary>
    internal void Show(Account account)
    {
        // Whoever holds cards first gets an opening with the plays and card counts so far.
        // Lookers, and players who sat down after the deal, get just the update.
        var picture = hand.Picture();
        if (room.Find(account) is { IsInHand: true } player)
        {
            var opening = Opening(player, picture);
            opening[RoomKey.Plays] = Boxed(picture.Plays);
            opening[RoomKey.CardCounts] = Boxed(picture.Counts);
            account.Raise(EventCode.OnStartGame, opening);
        }

        account.Raise(EventCode.OnUpdateGame, Update(picture));
    }

    /// <summary>Somebody who had lost the link, or had let his turns run out, plays himself again.</summary>
    internal void Return(Player player)
    {
        // The rules learn of the return first; Plan then reads the turn and deadline anew.
        hand.Return(player.Seat);
        Plan();
    }

    private static IEnumerable<byte> ReadCards(Request request)
    {
        object?[] cards = request.Get<object?[]>(RoomKey.Cards);
        // The types are checked up front because Cast runs lazily: a wrong element would otherwise
        // throw in the midst of the rules. An empty list passes; whether the cards make a play is
        // for hand.Play to say.
        return cards.Length <= Deck.HandSize && cards.All(static c => c is byte) ? cards.Cast<byte>() : throw Request.Malformed();
    }

    private static object?[] Boxed<T>(IEnumerable<T> values) => [.. values.Select(static v => (object?)v)];

    /// <summary>
    /// A play becomes its cards and its seat, each card in an array of its own: ids 5 and 6 from
    /// seat 2 give [[[5], [6]], 2].
    /// </summary>
    private static object?[] Boxed(IEnumerable<HandPlay> plays) =>
        [.. plays.Select(static play => (object?)new object?[] { play.Cards.ToIds().Select(static id => (object?)new object?[] { id }).ToArray(), play.Seat })];

    /// <summary>Clients may hold an old record of somebody who sits here.</summary>
    private void TellScores()
    {
        // One event for each player dealt in, which he does not get himself.
        foreach (var account in Players.Select(static p => p.Account))
        {
            var record = account.Read(PlayerRecords.Tournament);
            room.Raise(
                EventCode.OnOtherPlayerInfomationChange,
                new()
                {
                    [PlayerParameterCode.UserId] = account.Id,
                    [PlayerParameterCode.UserTournamentInfo] = OwnRecord.Map((PlayerParameterCode.Chip, record.Chip), (PlayerParameterCode.Point, record.Point)),
                },
                except: account);
        }
    }

    /// <summary>Players may have bought or spent something beside the table: they pay with what they have now.</summary>
    private void Count()
    {
        foreach (var player in Players)
        {
            // Read from the accounts each time, so payments for 2s within the hand are covered
            // too.
            hand.SetMoney(player.Seat, Purse.Of(player.Account, room.Kind));
        }
    }

    /// <summary>Sees to it that something happens, whatever players do or don't do.</summary>
    private void Plan()
    {
        // Harmless when next is null or has already run: Cancel just returns false.
        schedule.Cancel(next);
        long now = Now;
        // NoSeat is ruled out first, because PlayerAt throws for a seat that nobody holds.
        if (hand.Turn != Hand.NoSeat && PlayerAt(hand.Turn) is { Mind: { } mind } player)
        {
            // Thinking time counts from the start of the turn, so planning again in mid-turn does
            // not begin it anew. With a turn begun at 10,000, 1,500 to think and the time now
            // 10,400, the timer runs 1.1 seconds. If the moment has passed, Schedule makes the
            // wait 0.
            long turnStart = hand.TurnEnd - SharedRules.TurnTime;
            long thinking = mind.ThinkingTime(hand.ViewOf(player.Seat), server.Settings.ComputerPace);
            next = schedule.After((turnStart + thinking - now) / 1000.0, () => Think(player, mind));
            return;
        }

        // For a human, or when it is nobody's turn, the rules move on at their own deadline unless
        // a move comes before.
        next = schedule.After((hand.Deadline - now) / 1000.0, Advance);
    }

    private void Think(Player player, CardPlayer mind)
    {
        Count();
        // Chosen when the timer fires, from what this seat can see then; no cards means a pass.
        var cards = mind.Choose(hand.ViewOf(player.Seat));
        var answer = cards.IsEmpty ? hand.Pass(player.Seat, Now) : hand.Play(player.Seat, cards, Now);
        // A refused move is thrown as an error before Tell, so it is neither announced nor
        // followed by a new timer.
        Tell(answer.Code == RoomErrorCode.Ok ? answer.News : throw new InvalidOperationException($"A computer player wanted {cards} on {hand.ToBeat}: {answer.Code}."));
    }

    private void Advance()
    {
        Count();
        // The rules decide from the time what is due. Empty news leads Tell straight to a new
        // Plan.
        Tell(hand.Advance(Now));
    }

    private void Tell(IReadOnlyList<HandNews> news)
    {
        // The log has a beaten 2 before the picture of the same moment.
        foreach (var beaten in news.OfType<TwoBeaten>())
        {
            // All payments are booked in a first round, so the balances sent in the second one
            // already contain them.
            Pay(beaten);
        }

        foreach (var item in news)
        {
            switch (item)
            {
                case HandUpdate update:
                    Log?.Table(HandLogEventCode.OnUpdateGame, hand, update);
                    TellUpdate(update);
                    break;
                case TwoBeaten beaten:
                    // Payment reads the purses, so it has to come after Pay.
                    room.Raise(EventCode.OnBlockTwo, new() { [RoomKey.BlockedTwo] = Payment(beaten) });
                    room.Teasing.OnBeaten(PlayerAt(beaten.Loser), PlayerAt(beaten.Winner));
                    break;
                case HandResult result:
                    End(result);
                    // Leaves without Plan: a finished hand must get no new timer.
                    return;
            }
        }

        Plan();
    }

    private void TellUpdate(HandUpdate update)
    {
        // Auto names a seat and a card. Only the owner of that seat is told the card; the others
        // get the update without it. With no Auto, owner is null and nobody is left out.
        var owner = update.Auto is { } auto ? PlayerAt(auto.Seat).Account : null;
        room.Raise(EventCode.OnUpdateGame, Update(update), except: owner);
        if (owner != null && !PlayerAt(update.Auto!.Value.Seat).IsLost)
        {
            // Built anew, so the extra key cannot get into the message for the others. An owner
            // who has lost the link is sent nothing.
            var own = Update(update);
            own[RoomKey.AutoCard] = update.Auto.Value.Card;
            owner.Raise(EventCode.OnUpdateGame, own);
        }
    }

    private void Pay(TwoBeaten beaten)
    {
        var (loser, winner) = (PlayerAt(beaten.Loser), PlayerAt(beaten.Winner));
        // What the loser pays is what the winner gets; the pig skins come on top for the winner
        // alone.
        Add(loser.Account, -beaten.Amount);
        Add(winner.Account, beaten.Amount);
        winner.Account.ChangeBalance(CurrencyType.PigSkin, beaten.PigSkins, Reason(nameof(TwoBeaten)));
        Settlement.CountBlockedTwos(winner.Account, beaten.PigSkins);
        // Adds up over the hand: 1 and later 2 make 3, which End passes on as one number.
        caught[winner.Account] = caught.GetValueOrDefault(winner.Account) + beaten.PigSkins;
        Log?.BlockTwo((loser, -beaten.Amount), (winner, beaten.Amount));
        // Money has moved before the hand is over, so the log is saved here and not just at the
        // end.
        Log?.Save(hand);
    }

    /// <summary>A beaten 2 is paid in coins, or in the chips of a tournament.</summary>
    private void Add(Account account, long amount)
    {
        if (room.Kind.IsTournament)
        {
            server.Get<Tournaments>().AddChips(account, amount, Reason(nameof(TwoBeaten)));
        }
        else
        {
            account.ChangeBalance(CurrencyType.Coin, amount, Reason(nameof(TwoBeaten)));
        }
    }

    /// <summary>For the log: staff find the hand by it.</summary>
    private string Reason(string what) => $"{what} {Id} {room.Kind.Mode}";

    /// <summary>
    /// One row for the loser and one for the winner: seat, change and new balance. A loser in seat
    /// 1 who pays 200 and keeps 800 gives 1, -200, 800. The winner's row adds the pig skins won and
    /// his total.
    /// </summary>
    private object?[] Payment(TwoBeaten beaten)
    {
        var (loser, winner) = (PlayerAt(beaten.Loser).Account, PlayerAt(beaten.Winner).Account);
        return
        [
            new object?[] { beaten.Loser, Purse.Box(-beaten.Amount, room.Kind), Purse.Box(Purse.Of(loser, room.Kind), room.Kind) },
            new object?[]
            {
                beaten.Winner, Purse.Box(beaten.Amount, room.Kind), Purse.Box(Purse.Of(winner, room.Kind), room.Kind), beaten.PigSkins, (int)winner[CurrencyType.PigSkin],
            },
        ];
    }

    private void End(HandResult result)
    {
        // No timer may move a hand that is being settled.
        schedule.Cancel(next);
        // Indexed by seat, not by place; seats that were not dealt in stay null.
        object?[] results = new object?[Room.Seats];
        foreach (var seat in result.Seats)
        {
            var player = PlayerAt(seat.Seat);
            var account = player.Account;
            if (room.Kind.IsTournament)
            {
                // The change is booked before the row below is built, so the purse in it is the
                // new balance.
                server.Get<Tournaments>().CountHand(account, result, seat.Place, seat.Change, Reason("Hand"));
            }
            else
            {
                account.ChangeBalance(CurrencyType.Coin, seat.Change, Reason("Hand"));
            }

            // Null when the rules give no rating change. Otherwise it is the change Rate really
            // made, which is smaller when the rating stops at 0.
            int? rating = seat.Rating is { } change ? Settlement.Rate(account, change, Reason("Ranked")) : null;
            if (seat.Energy is { } energy)
            {
                // The result holds a change, while Take wants an amount: -5 in the result takes 5.
                Energy.Take(account.Edit(PlayerRecords.Energy), -energy, server.Clock.Now);
            }

            // The winner never counts as holding a 2; the others do if one is among the cards they
            // are left with.
            Settlement.CountResult(account, room.Kind, seat.Place, seat.Change, result.IsWhite, holdsTwo: seat.Place > 0 && !(seat.Cards & CardSet.Twos).IsEmpty);
            if (room.Kind.IsRank)
            {
                // Comes after Rate, so the new rating is already booked.
                server.Get<Ladder>().UpdateRank(account, player.IsComputer);
            }

            // Computer players never count as away, whatever the rules say of their seat.
            player.IsAway = !player.IsComputer && hand.IsAway(seat.Seat);
            results[seat.Seat] = new object?[]
            {
                seat.Place, Purse.Box(seat.Change, room.Kind), Purse.Box(Purse.Of(account, room.Kind), room.Kind), Boxed(seat.Cards.ToIds()), rating, seat.Energy, null,
            };
        }

        // An entry in caught means that a 2 was beaten at some time in this hand.
        Settlement.TallyHand(server, room.Kind, result, Players, caught.Count > 0);
        Log?.End(result);
        Log?.Save(hand);
        // Comes before IsPlayOver, CanPay and HandCount are read, so the events below show the
        // room with this hand counted.
        room.CountOn();
        bool isTournamentOver = room.IsPlayOver;
        foreach (var account in room.Everyone.ToArray())
        {
            // Set for tournament players who were in the hand: when the play is over for the
            // table, or when this player cannot pay for another hand. Lookers and other kinds of
            // table get false.
            bool isPlayOver = room.Kind.IsTournament && room.Find(account) is { IsInHand: true } && (isTournamentOver || !room.CanPay(account));
            account.Raise(EventCode.OnEndGame, WithSeries(new()
            {
                [RoomKey.Results] = results,
                [RoomKey.DealtPlayers] = (byte)Players.Count,
                [RoomKey.IsWhite] = result.IsWhite,
                [RoomKey.IsPlayOver] = isPlayOver,
            }));
        }

        if (result.IsWhite)
        {
            room.Teasing.OnInstantWin(PlayerAt(result.Winner));
        }

        foreach (var (account, pigs) in caught)
        {
            // Beaten 2s count for the hunt now that the hand is finished, with one sum for each
            // winner.
            server.Get<Hunt>().CountPigs(account, pigs);
        }

        // Runs when the records of all players are up to date.
        server.Each(Players.Select(static p => p.Account), server.OnCounted);
        server.Get<Friends>().AfterHand([.. result.Seats.Select(s => PlayerAt(s.Seat).Account)]);
        // Comes last: the room may go on once this hand's payments, events and log are done.
        room.OnHandOver(PlayerAt(result.Winner));
    }

    private Dictionary<byte, object?> Opening(Player? player, HandUpdate picture)
    {
        var opening = WithSeries(new()
        {
            [RoomKey.Turn] = picture.Turn,
            [RoomKey.TurnEnd] = ToClock(picture.TurnEnd),
            [RoomKey.Type] = (byte)picture.Type,
            [RoomKey.DealtPlayers] = (byte)Players.Count,
        });
        // Lookers and players who were not dealt in get the opening without cards.
        if (player is { IsInHand: true })
        {
            // In the order of the deal, as long as all are there.
            var cards = hand.Cards(player.Seat);
            // Filtering the dealt list keeps its order: dealt 7, 3, 9 with 3 played gives 7, 9.
            opening[RoomKey.Cards] = Boxed(hand.Dealt(player.Seat).Where(id => cards.Contains(CardSet.Of(id))));
        }

        return opening;
    }

    /// <summary>
    /// TurnEnd and ServerTime are on the same clock, so their difference is the time left.
    /// </summary>
    private Dictionary<byte, object?> Update(HandUpdate update) => new()
    {
        [RoomKey.Turn] = update.Turn,
        [RoomKey.TurnEnd] = ToClock(update.TurnEnd),
        [RoomKey.Type] = (byte)update.Type,
        [RoomKey.ServerTime] = server.Clock.Now,
        [RoomKey.Plays] = Boxed(update.Plays),
        [RoomKey.CardCounts] = Boxed(update.Counts),
        [RoomKey.States] = Boxed(update.States.Select(static s => (byte?)s)),
    };

    private Dictionary<byte, object?> WithSeries(Dictionary<byte, object?> parameters)
    {
        // Other tables leave both keys out instead of sending zeros.
        if (room.Kind.IsSeries)
        {
            parameters[RoomKey.HandCount] = room.HandCount;
            parameters[RoomKey.TotalHandCount] = RoomKind.SeriesLength;
        }

        return parameters;
    }

    /// <summary>Clients count the turn by the server's clock as it is now.</summary>
    private long ToClock(long ts) => ts + server.Clock.Now - Now;

    /// <summary>
    /// Throws when nobody was dealt in at the seat, so callers must rule out NoSeat first.
    /// </summary>
    private Player PlayerAt(byte seat) => Players.First(p => p.Seat == seat);
}
