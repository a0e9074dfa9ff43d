using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public class HandTests
{
    private const long Rich = 1_000_000;
    private const long Stake = 100;

    /// <summary>Four hands without an instant win; seat 0 has the three of spades.</summary>
    private const string Cards = """
        3S 4S 5S 9S 9C 9D 9H JS QS KS 2S 2D 7D
        3C 4C 5C 6C 7C 8C 10C JC QC KC AC 2C 6S
        3D 4D 5D 6D 8D 10D JD QD KD AD 2H 7S 8S
        3H 4H 5H 6H 7H 8H 10H JH QH KH AH 10S AS
        """;

    /// <summary>"0 3S" plays, "1" passes, "!" lets the time run out; what comes after a colon is the seat on turn then, or the refusal.</summary>
    [Theory]
    [InlineData("0 4S:MustFightThreeSpace, 1 3C:NotMyTurn, 0 3C:CardInvalid, 0:CardInvalid, 0 3S 4S:CardInvalid, 0 3S 4S 5S:1")]
    [InlineData("0 3S:1, 1:2, 2 4D:3, 3 5H:0, 0 JS:2, 2:3, 3:0, 0 4S:1")]
    [InlineData("0 3S:1, 1 2C:2, 2:3, 3:0, 0 9S 9C 9D 9H:1, 1:0, 0 4S:1")]
    [InlineData("!:1, !:2, !:3, !:0, !:1, 1 5C:2")]
    public void Turns_go_round(string script) => Follow(Start(), script);

    [Fact]
    public void Whoever_is_away_is_played_for_quickly()
    {
        var hand = Start();
        Follow(hand, "!:1, 1:2, 2:3, 3:0, !:1, 1:2, 2:3, 3:0");
        Assert.True(hand.IsAway(0));
        long now = hand.TurnEnd - Hand.TurnTime;
        Assert.Empty(hand.Advance(now + 900));
        var update = Assert.IsType<HandUpdate>(Assert.Single(hand.Advance(now + 1000)));
        Assert.Equal(new AutoPlay(0, Deck.Read("5S")[0]), update.Auto);
    }

    [Theory]
    [InlineData("2C", "9S 9C 9D 9H", 50, Rich)]
    [InlineData("2H", "9S 9C 9D 9H", 100, Rich)]
    [InlineData("2C 2H", "9S 9C 9D 9H", 150, Rich)]
    [InlineData("2C 2H", "9S 9C 9D 9H", 70, 70)]
    [InlineData("2C", "2D", 0, Rich)]
    public void A_beaten_2_is_paid_at_once(string twos, string special, long amount, long money)
    {
        var hand = Start(Deck.Stack($"3S 9S 9C 9D 9H 2D 4S 6S 8S\n{twos} 3C 5C 7C JC", new Random(3)), money, lastWinner: 1);
        Follow(hand, $"1 {twos}:2, 2:3, 3:0");
        var news = hand.Play(0, CardSet.Parse(special), hand.TurnEnd).News;
        Assert.Equal(amount == 0 ? [] : [new TwoBeaten(1, 0, amount, CardSet.Parse(twos).Count)], news.OfType<TwoBeaten>());
    }

    [Fact]
    public void A_hand_that_wins_at_once_is_shown_first()
    {
        byte[] deck = Deck.Stack("3S 4S 5S 7S\n2S 2C 2D 2H\n-\n3C 3D 4C 4D 5C 5D 6C 6D 7C 7D 9S JS KS", new Random(2));
        var hand = Start(deck, lastWinner: 2);
        Assert.Equal(Hand.NoSeat, hand.Turn);
        Assert.Equal(RoomErrorCode.NotMyTurn, hand.Play(2, hand.Cards(2).Lowest, 0).Code);
        var result = Assert.IsType<HandResult>(Assert.Single(hand.Advance(hand.Deadline)));
        Assert.True(result.IsWhite);
        Assert.Equal([(4, -200), (4, -200), (4, -200), (0, 600)], result.Seats.Select(static s => (s.Place, s.Change)));
        Assert.Equal(RoomErrorCode.RoomNotStart, hand.Pass(2, 0).Code);
    }

    /// <summary>All ways in which a hand can end, with what each place gets in halves of the stake; L is a locked player.</summary>
    [Fact]
    public void Every_end_is_paid_as_it_should()
    {
        Dictionary<string, string> ends = new()
        {
            ["4 dealt, 0 locked"] = "0:2 1:1 2:-1 3:-2",
            ["4 dealt, 1 locked"] = "0:4 1:1 2:-1 5:-4",
            ["4 dealt, 2 locked"] = "0:8 1:0 5:-4 5:-4",
            ["4 dealt, 3 locked"] = "0:12 5:-4 5:-4 5:-4",
            ["3 dealt, 0 locked"] = "0:3 1:-1 2:-2",
            ["3 dealt, 1 locked"] = "0:4 1:0 5:-4",
            ["3 dealt, 2 locked"] = "0:8 5:-4 5:-4",
            ["2 dealt, 0 locked"] = "0:2 1:-2",
            ["2 dealt, 1 locked"] = "0:4 5:-4",
        };
        var random = new Random(4);
        var seen = new HashSet<string>();
        for (int i = 0; i < 40_000 && seen.Count < ends.Count; i++)
        {
            // Some of the players hardly ever play.
            var setup = Setup(Deck.Shuffle(random), players: random.Next(2, 5));
            int lazy = random.Next(setup.Players.Count);
            var result = Simulation.Play(setup, view => view.Seat < lazy && view.ToBeat.Type != ThirteenType.None ? default(CardSet) : RandomPlay(view, random)).Result!;
            if (!result.IsWhite)
            {
                string end = $"{result.Seats.Count} dealt, {result.Seats.Count(static s => s.Place == Payments.Locked)} locked";
                seen.Add(end);
                Assert.Equal((end, ends[end]), (end, string.Join(' ', result.Seats.OrderBy(static s => s.Place).Select(static s => $"{s.Place}:{s.Change * 2 / Stake}"))));
            }
        }

        Assert.Equal(ends.Keys.Order(), seen.Order());
    }

    [Theory]
    [InlineData(ThirteenCardGameMode.CardCountMode, 4, "0:4600 5:-2600 3:-1000 3:-1000", Rich)]
    [InlineData(ThirteenCardGameMode.CardCountMode, 4, "0:3300 5:-1300 3:-1000 3:-1000", 1300)]
    [InlineData(ThirteenCardGameMode.AnnihilationMode, 2, "0:300 1:-300", Rich)]
    public void In_other_modes_the_first_one_out_ends_it(ThirteenCardGameMode mode, int players, string expected, long money)
    {
        byte[] deck = Deck.Stack("3S 4S 5S 6S 7S 8S 9S 10S JS QS KS 2S 2H\n-\n4D 5D 6D\n5H 6H 7H", new Random(1));
        var hand = new Hand(Setup(deck, money, players) with { Mode = mode, HandNumber = players == 2 ? 3 : 1 });
        Follow(hand, players == 2
            ? "0 3S 4S 5S 6S 7S 8S 9S 10S JS QS KS:1, 1:0, 0 2S 2H:255"
            : "0 3S 4S 5S:1, 1:2, 2 4D 5D 6D:3, 3 5H 6H 7H:0, 0 6S 7S 8S:2, 2:3, 3:0, 0 9S 10S JS QS KS:1, 1:2, 2:3, 3:0, 0 2S 2H:255");
        Assert.Equal(expected, string.Join(' ', hand.Result!.Seats.Select(static s => $"{s.Place}:{s.Change}")));
    }

    [Fact]
    public void Whatever_players_do_the_rules_hold()
    {
        var random = new Random(5);
        for (int i = 0; i < 3000; i++)
        {
            var hand = Simulation.Play(Simulation.RandomSetup(random), view => random.Next(20) == 0 ? null : RandomPlay(view, random));
            var record = HandRecord.Read(HandRecord.Of(hand).Write());
            Simulation.Check(record);
        }
    }

    [Theory]
    [InlineData("3S 4C 5D 6H 7S 9H 9D JS JD KC KD AS 2H", "", "3S 4C 5D 6H 7S")]
    [InlineData("3S 3D 6H 8C 8D 9H 10D JS QD KC KD AS 2H", "", "3S 3D")]
    [InlineData("5D 7S 7C 8D 10S 10C QS QC KD KC AS AC 2H", "6S", "8D")]
    [InlineData("3D 4C 5S 7S 7C 8S 8C 9S 9C QD QC KD KH", "6S", "")]
    [InlineData("3D 4C 8S 8C 8D 8H 9S 10C QD QC KS KD 5H", "2S", "8S 8C 8D 8H")]
    public void A_computer_player_plays_sensibly(string cards, string table, string expected)
    {
        // Somebody else leads, if anybody.
        byte[] deck = Deck.Stack(table.Length == 0 ? $"-\n{cards}" : $"{table}\n{cards}", new Random(8));
        var hand = Start(deck, lastWinner: table.Length == 0 ? (byte)1 : (byte)0);
        if (table.Length > 0)
        {
            Follow(hand, $"0 {table}:1");
        }

        Assert.Equal(CardSet.Parse(expected), new CardPlayer(new Random(1), Temperament.Steady).Choose(hand.ViewOf(1)));
    }

    [Fact]
    public void Computer_players_play_well()
    {
        var random = new Random(6);
        var player = new CardPlayer(random, Temperament.Steady);
        int won = Enumerable.Range(0, 1000).Count(i =>
        {
            int seat = i % 4;
            return Simulation.Play(Setup(Deck.Shuffle(random)), view => view.Seat == seat ? player.Choose(view) : RandomPlay(view, random)).Result!.Winner == seat;
        });
        Assert.InRange(won, 680, 1000);
    }

    private static Hand Start(byte[]? deck = null, long money = Rich, byte? lastWinner = null) =>
        new(Setup(deck ?? Deck.Stack(Cards), money) with { LastWinner = lastWinner });

    private static HandSetup Setup(byte[] deck, long money = Rich, int players = 4) => new()
    {
        Stake = Stake,
        Deck = deck,
        TsStart = 1000,
        Players = [.. Enumerable.Range(0, players).Select(seat => new HandPlayer((byte)seat, money))],
    };

    private static void Follow(Hand hand, string script)
    {
        foreach (string step in script.Split(", "))
        {
            string[] parts = step.Split(':');
            string before = Describe(hand);
            var code = Do(hand, parts[0]);
            Assert.Equal((step, parts[1]), (step, code == RoomErrorCode.Ok ? $"{hand.Turn}" : $"{code}"));
            Assert.Equal(code != RoomErrorCode.Ok, before == Describe(hand));
        }
    }

    private static RoomErrorCode Do(Hand hand, string action)
    {
        if (action == "!")
        {
            hand.Advance(hand.Deadline);
            return RoomErrorCode.Ok;
        }

        byte seat = (byte)(action[0] - '0');
        return action.Length == 1 ? hand.Pass(seat, hand.TurnEnd).Code : hand.Play(seat, Deck.Read(action[2..]), hand.TurnEnd).Code;
    }

    private static string Describe(Hand hand)
    {
        var picture = hand.Picture();
        return $"{picture.Turn} {picture.TurnEnd} {string.Join(',', picture.Plays)} {string.Join(',', picture.States)} {string.Join(',', picture.Counts)} {hand.Actions.Count}";
    }

    private static CardSet RandomPlay(HandView view, Random random)
    {
        Span<CardSet> moves = stackalloc CardSet[Moves.Most];
        var found = Moves.Find(view.Cards, view.ToBeat, moves);
        bool mustPlay = view.ToBeat.Type == ThirteenType.None;
        if (view.NeedsThreeOfSpades)
        {
            return CardSet.ThreeOfSpades;
        }

        int choice = random.Next(found.Length + (mustPlay ? 0 : 1));
        return choice < found.Length ? found[choice] : default;
    }
}
