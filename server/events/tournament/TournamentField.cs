using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// The computer players of a tournament. They register one after the other and play among themselves, by the same rules but without a room:
/// so there is always somebody to beat, and pools and board move.
/// </summary>
internal sealed class TournamentField(GameServer server, Tournaments tournaments)
{
    private const int Fewest = 50;
    private const int Most = 80;
    private const int Seats = 4;

    /// <summary>Milliseconds that a hand takes at a table.</summary>
    private const double HandTime = 90_000;

    /// <summary>One of so many who have lost everything buys back.</summary>
    private const int BuyBack = 3;

    /// <summary>So many come, or so many hands are played, before others are served again.</summary>
    private const int AtOnce = 2;

    private static readonly TimeSpan Pace = TimeSpan.FromSeconds(5);

    // A chance of their own, so that what the server draws for its players does not depend on them.
    private readonly Random random = new(server.Settings.Seed ?? Random.Shared.Next());

    /// <summary>Held here, or it would be collected before its time.</summary>
    private ITimer? next;

    /// <summary>Nobody was online to see them play. As soon as somebody comes they catch up without a pause.</summary>
    private bool isBehind = true;

    private ComputerPlayers Computers => server.Get<Tables>().Computers;

    /// <summary>From now on they come and play, a few at a time.</summary>
    public void Go()
    {
        // Before anything can go wrong: after an error they go on all the same.
        Plan(Pace);
        bool isSeen = server.Online.Count > 0;
        bool isBusy = isSeen && tournaments.Season is { IsRepairing: false } season && (Register(season, server.Clock.Now, AtOnce) | Play(season, server.Clock.Now, AtOnce));
        isBehind = !isSeen || (isBehind && isBusy);
        if (isSeen && isBehind)
        {
            Plan(TimeSpan.Zero);
        }
    }

    /// <summary>Plays what is left of a tournament whose time is over, some hands at a time. Nothing is left to do where that was done before.</summary>
    public IEnumerable<Action> Finish(Season season)
    {
        bool isBusy = true;
        while (isBusy)
        {
            yield return () =>
            {
                // Unless it fails: then this is how the tournament ends.
                isBusy = false;
                isBusy = Register(season, season.Times.Final, AtOnce) || Play(season, season.Times.Final, AtOnce);
            };
        }
    }

    /// <summary>A player with chips who is free now; the one who has played least comes first.</summary>
    public Account? Invite(int season) => Entrants(season).Where(CanPlay).OrderBy(static a => RecordOf(a).Hands).FirstOrDefault(Computers.TakeAwaited);

    private void Plan(TimeSpan pause)
    {
        next?.Dispose();
        next = server.After(pause, Go);
    }

    private static TournamentRecord RecordOf(Account account) => account.Read(PlayerRecords.Tournament);

    private static bool IsIn(Account account, int season) => RecordOf(account) is { RegisterCount: not TournamentRules.NotRegistered } record && record.Season == season;

    private static bool CanPlay(Account account) => RecordOf(account).Chip >= TournamentRules.Stake;

    /// <summary>Who plays for coins pays no fee meanwhile: the winner of the hand would get less.</summary>
    private bool IsFree(Account account) => server.Get<Tables>().HandOf(account) == null;

    private IEnumerable<Account> Company => Computers.All.Where(Computers.IsItself);

    private IEnumerable<Account> Entrants(int season) => Company.Where(a => IsIn(a, season));

    /// <summary>True: somebody has come.</summary>
    private bool Register(Season season, long now, int most)
    {
        var times = season.Times;
        int all = new Random(season.Number).Next(Fewest, Most + 1);
        double passed = (now - times.Watch) / Math.Max(1.0, times.LastEntry - times.Watch);
        int missing = (int)(all * Math.Clamp(passed, 0, 1)) - Company.Count(HasEntered);
        if (missing <= 0)
        {
            return false;
        }

        var others = Company.Where(a => !HasEntered(a) && IsFree(a)).OrderBy(a => server.Get<Tables>().RoomOf(a) != null || !Computers.HabitsOf(a).IsThere).ThenBy(_ => random.Next());
        Account[] entrants = [.. others.Take(Math.Min(missing, most))];
        Array.ForEach(entrants, a => Enter(a, season.Number, RegisterType.First));
        return entrants.Length > 0;

        // Some may have gone on to the next one.
        bool HasEntered(Account account) => RecordOf(account).Season > season.Number || IsIn(account, season.Number);
    }

    /// <summary>Like everybody else they pay for it.</summary>
    private void Enter(Account account, int season, RegisterType type)
    {
        var (coins, gems) = tournaments.PriceOf(type);
        Pay(CurrencyType.Coin, coins);
        Pay(CurrencyType.Gem, gems);
        tournaments.Enter(account, season, type);

        void Pay(CurrencyType currency, int price)
        {
            account.ChangeBalance(currency, Math.Max(0, price - account[currency]), "Refill");
            account.Pay(currency, price, $"Tournament {season}");
        }
    }

    /// <summary>Lets those play hands among themselves who have played fewer than there was time for. True when there were some.</summary>
    private bool Play(Season season, long now, int most)
    {
        double hands = Math.Floor((Math.Min(now, season.Times.Stop) - season.Times.Start) / HandTime);
        for (int i = 0; i < most; i++)
        {
            Account[] players =
            [
                .. Entrants(season.Number)
                    .Where(a => RecordOf(a).Hands < hands && CanPlay(a) && server.Get<Tables>().RoomOf(a) is not { Kind.IsTournament: true })
                    .OrderBy(static a => RecordOf(a).Hands).ThenBy(_ => random.Next()).Take(Seats),
            ];
            if (players.Length < 2)
            {
                return i > 0;
            }

            Play(players, now);
            foreach (var account in players.Where(a => now < season.Times.Stop && !CanPlay(a) && IsFree(a) && RecordOf(a).RegisterCount == 1 && random.Next(BuyBack) == 0))
            {
                Enter(account, season.Number, RegisterType.Second);
            }
        }

        return true;
    }

    private void Play(Account[] players, long now)
    {
        CardPlayer[] minds = [.. players.Select(a => Computers.MindOf(a)!)];
        var hand = Simulation.Play(
            new()
            {
                Stake = TournamentRules.Stake,
                Players = [.. players.Select(static (a, seat) => new HandPlayer((byte)seat, RecordOf(a).Chip))],
                Deck = Deck.Shuffle(random),
                TsStart = now,
            },
            view => minds[view.Seat].Choose(view));
        foreach (var (seat, place, change) in hand.Result!.Seats.Select(static s => (s.Seat, s.Place, s.Change)))
        {
            tournaments.CountHand(players[seat], hand.Result, place, hand.Money(seat) + change - RecordOf(players[seat]).Chip, "Hand");
        }
    }
}
