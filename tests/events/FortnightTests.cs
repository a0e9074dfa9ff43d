/*
 * Plays fourteen simulated days for three people who differ in hands and puzzles a day, and checks
 * what the events paid them and which places they reached. On each day a person logs in, Play
 * counts the hands straight into the account and then claims through requests, as a client would,
 * and the link is cut. After the third person the server is killed for 24 hours, so the next day
 * begins with a new login by key. Take sums the paid claims by prize in Person.Won, which the test
 * compares with its limits at the end.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What people win in the events, who play a little, every evening or half the day. They play real hands, against computer players.</summary>
public sealed class FortnightTests(ITestOutputHelper output) : IDisposable
{
    /// <summary>
    /// The limits in the test are meant for this many days: one envelope is asked for a day, so 11
    /// of at most 14 must be paid.
    /// </summary>
    private const int Days = 14;
    private readonly TestServer server = new();
    /// <summary>
    /// One seeded source serves the shuffles and the computer players, so a run repeats itself, and
    /// one draw more or less can change the hands after it.
    /// </summary>
    private readonly Random random = new(1);

    private GameServer Game => server.Game;

    [Fact]
    public void Who_plays_30_hands_a_day_is_paid_in_each_event_and_who_plays_100_comes_among_the_first_ten()
    {
        Person[] people = [new(10, 0.5), new(30, 1), new(100, 2)];
        for (int day = 0; day < Days; day++)
        {
            foreach (var person in people)
            {
                Enter(person);
                Play(person, day);
                person.Caller.Link.Dispose();
                Game.RunPending();
            }

            server.Kill(hours: 24);
        }

        // Who wins what, at 10, 30 and 100 hands a day: at least so much, or the last place that each may come to in the first season.
        (string Prize, int[] Won)[] least =
        [
            ("envelopes", [11, 11, 11]), ("spins", [12, 12, 12]), ("milestones", [3, 8, 14]), ("exchanges", [5, 30, 90]), ("cards", [5, 7, 12]),
            ("gem tiers", [2, 3, 6]), ("quests", [35, 50, 60]), ("days", [0, 4, 11]), ("puzzles", [7, 14, 28]),
        ];

        // Of those who play 10 hands a day some catch no pig in a whole season.
        (TimedEvent Event, int[] Places)[] last = [(TimedEvent.Krostel, [int.MaxValue, 20, 10]), (TimedEvent.EventItem, [35, 25, 10]), (TimedEvent.Puzzle, [30, 25, 10])];
        foreach (var (prize, won) in least)
        {
            output.WriteLine($"{prize}: {string.Join(", ", people.Select(p => p.Won[prize]))}");
            // The numbers are paired by position, so each row needs the order of people: 10, 30,
            // 100 hands.
            Assert.All(people.Zip(won), p => Assert.True(p.First.Won[prize] >= p.Second, $"{prize} at {p.First.Hands} hands: {p.First.Won[prize]}"));
        }

        foreach (var (timed, places) in last)
        {
            // Place counts from 0, hence the 1. Who has no place gets int.MaxValue, which passes
            // just where the limit is int.MaxValue too.
            int[] reached = [.. people.Select(p => Game.Get<Timetable>().Board(timed, season: 1).Of(Game.Accounts.Find(p.Id)!)?.Place + 1 ?? int.MaxValue)];
            output.WriteLine($"{timed.Name}: place {string.Join(", ", reached)}");
            Assert.All(reached.Zip(places), r => Assert.True(r.First <= r.Second, $"{timed.Name}: place {r.First}"));
        }

        // The places that are paid, and the cards that were given, bring letters.
        var letters = server.Store.Read("SELECT m.reason FROM mail_player p JOIN mail m ON m.id=p.mail WHERE p.account=?1", static r => r.GetString(0), people[1].Id);
        Assert.Subset(letters.ToHashSet(), new HashSet<string> { "EventItem season 1", "Gifting 1", "Hunt season 1", "Puzzle 0 season 1" });

        // Staff read why a balance has changed: what has no words would be shown as it stands in the log.
        var reasons = server.Store.Read($"SELECT DISTINCT reason FROM log WHERE what IN ('{string.Join("', '", Enum.GetNames<CurrencyType>())}') AND reason<>'Test' UNION SELECT reason FROM mail", static r => r.GetString(0));
        Assert.DoesNotContain(reasons, static r => Reasons.Read(r, isEnglish: true).Equals(r, StringComparison.OrdinalIgnoreCase));
    }

    public void Dispose() => server.Dispose();

    private void Enter(Person person)
    {
        // An empty key means a first login, which makes the account; later ones give the key back
        // to reach the same account. Caller is a new one each time.
        person.Caller = server.Call();
        var reply = person.Key.Length == 0 ? person.Caller.Login() : person.Caller.Login((Key.SigningKey, person.Key));
        (person.Id, person.Key) = (reply.GetString(Key.UserId)!, reply.GetString(Key.SigningKey, person.Key)!);
    }

    private void Play(Person person, int day)
    {
        var account = Game.Accounts.Find(person.Id)!;
        for (int hand = 0; hand < person.Hands; hand++)
        {
            // Every third hand is ranked, beginning with the first: 4 of 10, 10 of 30, 34 of 100.
            PlayHand(account, hand % 3 == 0 ? RoomKind.Ranked : new("", 100, ThirteenCardGameMode.BasicMode));
        }

        server.Do(() =>
        {
            Game.Get<Quests>().CountVideo(account);
            Game.Get<Quests>().CountVideo(account);
        });
        Take(person, "envelopes", OperationCode.EventCalendarCheckIn);
        Take(person, "spins", OperationCode.SpinLuckyWheel, (LuckyWheelKey.IsFree, true));
        foreach (string quest in new[] { "hands", "wins", "pigs", "ranked", "videos" })
        {
            Take(person, "quests", OperationCode.NewYearChallengesClaimDailyQuest, (ClaimKey.Id, quest));
        }

        for (int i = 0; i < 12; i++)
        {
            Take(person, "days", OperationCode.NewYearChallengesClaimFinalReward, (ClaimKey.Day, i));
            Take(person, "milestones", OperationCode.MilestoneRewardsClaim, (ClaimKey.Id, i));
        }

        for (int offer = 0; offer < 4; offer++)
        {
            // Repeats until the server refuses, so the loop relies on offers or items running out.
            while (Take(person, "exchanges", OperationCode.ReceiveEventItemGift, (Key.ChildId, offer)))
            {
            }
        }

        while (Take(person, "cards", OperationCode.GivingGift, (GiftingKey.GiftId, 1), (GiftingKey.FriendId, Game.Get<Tables>().Computers.All.First().Id), (GiftingKey.Message, "")))
        {
        }

        // A byte, since the value is boxed and keeps its type on the way to the request.
        for (byte tier = 1; tier < 6; tier++)
        {
            Take(person, "gem tiers", OperationCode.EventSpendGemsClaimTier, (ClaimKey.Id, tier));
        }

        // Half a puzzle a day means none on the first day and one on the second: 0.5 * 2 - 0 = 1.
        // After 14 days that makes 7, 14 and 28, just the limits for puzzles, so each one solved
        // must be paid.
        for (double plays = person.Puzzles * (day + 1); plays - person.Solved >= 1;)
        {
            Solve(person);
        }
    }

    /// <summary>A hand by the rules of the table, and what it counts for.</summary>
    private void PlayHand(Account account, RoomKind kind)
    {
        // Seats 0 to 3 pick their player by index, so there must be at least four temperaments;
        // the person's hand is played by the first.
        CardPlayer[] players = [.. Temperament.All.Select(t => new CardPlayer(random, t))];
        var hand = Simulation.Play(
            new() { Mode = kind.Mode, IsRank = kind.IsRank, Stake = 100, Players = [.. Enumerable.Range(0, 4).Select(static i => new HandPlayer((byte)i, 100_000))], Deck = Deck.Shuffle(random), TsStart = 0 },
            view => players[view.Seat].Choose(view));
        int pigs = 0;
        HandRecord.Of(hand).Replay((_, news) => pigs += news.OfType<TwoBeaten>().Where(static t => t.Winner == 0).Sum(static t => t.PigSkins));
        var mine = hand.Result!.Seats.First(static s => s.Seat == 0);
        server.Do(() =>
        {
            foreach (var _ in hand.Actions.Where(static a => a is { Seat: 0, Kind: HandActionKind.Play }))
            {
                Game.Get<EventItems>().LookForItems(account);
            }

            if (pigs > 0)
            {
                Settlement.CountBlockedTwos(account, pigs);
                Game.Get<Hunt>().CountPigs(account, pigs);
            }

            Settlement.CountResult(account, kind, mine.Place, mine.Change, hand.Result.IsWhite, holdsTwo: false);
            Game.OnCounted(account);
        });
    }

    /// <summary>Nobody is quick at first; with practice a picture takes less than two minutes.</summary>
    private void Solve(Person person)
    {
        person.Solved++;
        var pieces = Game.Get<Configuration>().Read(ConfigGameType.PuzzleSystemConfigVersion, PuzzleMiniGame.ReadAll)[0].PuzzleItems;
        person.Caller.Ask(OperationCode.StartPuzzleMiniGame, new() { [PuzzleKey.Id] = 0 });
        // The first takes 80 + 260 = 340 seconds, the seventh about 161, the 28th about 115.
        // Solved is at least 1 here, as 0 to a negative power is infinite and fits no TimeSpan.
        server.Time.Advance(TimeSpan.FromSeconds(80 + (260 * Math.Pow(person.Solved, -0.6))));
        // The play belongs to the account, so it can be ended over a new link.
        Enter(person);
        Take(person, "puzzles", OperationCode.EndPuzzleMiniGame, (PuzzleKey.Id, 0), (PuzzleKey.Steps, pieces.Length), (PuzzleKey.Pieces, pieces.Select(static p => (object?)new object?[] { (byte)p.Id, (byte)p.X, (byte)p.Y }).ToArray()));
    }

    private static bool Take(Person person, string what, OperationCode code, params (byte Key, object? Value)[] parameters)
    {
        bool isPaid = new CustomParameter(person.Caller.Ask(code, parameters.ToDictionary(static p => p.Key, static p => p.Value)).Parameters).GetShort(Key.Result) == 0;
        // Writes an entry for a refused claim as well, since the test reads Won by index, which
        // throws on a missing prize.
        person.Won[what] = person.Won.GetValueOrDefault(what) + (isPaid ? 1 : 0);
        return isPaid;
    }

    /// <param name="Hands">A day.</param>
    /// <param name="Puzzles">The same.</param>
    private sealed record Person(int Hands, double Puzzles)
    {
        public Caller Caller { get; set; } = null!;
        public string Key { get; set; } = "";
        public string Id { get; set; } = "";
        public int Solved { get; set; }
        public Dictionary<string, int> Won { get; } = [];
    }
}
