/*
 * Checks the rules of a thirteen-card game: which cards form a combination, which play beats
 * which, which hands win at once, how cards map to ids and how a prepared deck is laid out. Cases
 * are written as card text, which CardSet.Parse turns into sets and Combination.Of then
 * classifies. Instant wins are put to both the server's and the client's code, so the two must
 * agree. One test plays whole simulated hands instead, to measure how the computer player fares
 * against a naive one.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

public class RulesTests
{
    /// <summary>
    /// Cases refer to these by position as #0, #1 and #2, so reordering them changes what those
    /// cases test.
    /// </summary>
    private static readonly string[] Special = ["3S 3C 4S 4C 5S 5C", "3S 3C 3D 3H", "3S 3C 4S 4C 5S 5C 6S 6C"];

    /// <summary>
    /// A 2 belongs to no run, either of single cards or of pairs. Pair runs count only at three or
    /// four ranks, so the five pairs from 3 to 7 give None.
    /// </summary>
    [Theory]
    [InlineData("2H", ThirteenType.Single)]
    [InlineData("2S 2H", ThirteenType.Pair)]
    [InlineData("KS AS", ThirteenType.None)]
    [InlineData("9S 9D 9H", ThirteenType.ComboThree)]
    [InlineData("9S 9D 9H 9C", ThirteenType.ComboFour)]
    [InlineData("9S 9D 9H 9C 10S", ThirteenType.None)]
    [InlineData("QS KD AH", ThirteenType.Straight)]
    [InlineData("3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS", ThirteenType.Straight)]
    [InlineData("QS KD AH 2S", ThirteenType.None)]
    [InlineData("2S 3D 4H", ThirteenType.None)]
    [InlineData("3S 4D 6H", ThirteenType.None)]
    [InlineData("3S 3D 4H 5H", ThirteenType.None)]
    [InlineData("3S 3D 4H 4C", ThirteenType.None)]
    [InlineData("3S 3D 3C 4H 4C 5S", ThirteenType.None)]
    [InlineData("QS QD KS KC AS AH", ThirteenType.ThreePipePairs)]
    [InlineData("KS KC AS AH 2S 2D", ThirteenType.None)]
    [InlineData("JS JH QS QD KS KC AS AH", ThirteenType.FourPipePairs)]
    [InlineData("3S 3D 4S 4D 5S 5D 6S 6D 7S 7D", ThirteenType.None)]
    [InlineData("3S 3D 3H 4S 4D 4H", ThirteenType.None)]
    [InlineData("", ThirteenType.None)]
    public void Cards_that_go_together(string cards, ThirteenType type) => Assert.Equal(type, Combination.Of(CardSet.Parse(cards)).Type);

    /// <summary>
    /// Between plays of the same shape the strongest card decides, with suits rising S, C, D, H: 3D
    /// 4C 5H beats 3S 4S 5D, but 3D 4C 5S does not.
    /// </summary>
    [Theory]
    [InlineData("AD", "AH, 2S", "KH")]
    [InlineData("9S 9D", "9C 9H, 10S 10C, 2S 2C", "9H, 8S 8H, 10S 10C 10D")]
    [InlineData("9C 9H", "10S 10C", "9S 9D")]
    [InlineData("9C 9H 9S", "10S 10C 10D", "8S 8C 8D")]
    [InlineData("3S 4S 5D", "3D 4C 5H, 4D 5C 6S", "3D 4C 5S, 6S 7S 8S 9S, 2D")]
    [InlineData("2H", "#0, #1, #2", "2S, 2S 2C, 2S 2C 2D")]
    [InlineData("2S 2D", "2C 2H, #1, #2", "#0")]
    [InlineData("2S 2D 2C", "", "#0, #1, #2")]
    [InlineData("AH", "", "#0, #1, #2")]
    [InlineData("AH AS", "", "#0, #1, #2")]
    [InlineData("6D 6H 7S 7C 8S 8C", "#1, #2, 6S 6C 7D 7H 8D 8H", "#0")]
    [InlineData("8S 8C 8D 8H", "9S 9C 9D 9H, #2", "#0, #1")]
    [InlineData("6D 6H 7S 7C 8S 8C 9S 9C", "7D 7H 8D 8H 9D 9H 10S 10C", "#0, #1, #2, AS AC AD AH")]
    public void What_beats_what(string table, string better, string worse)
    {
        var onTable = Combination.Of(CardSet.Parse(table));
        Assert.NotEqual(ThirteenType.None, onTable.Type);
        Assert.All(Plays(better), play => Assert.True(play.Beats(onTable), $"{play.Cards} must beat {table}"));
        Assert.All(Plays(worse), play => Assert.False(play.Beats(onTable), $"{play.Cards} must not beat {table}"));
    }

    /// <summary>
    /// Four of a kind counts as two pairs, three of a kind as one. Where six pairs also contain
    /// five in a row, "pairs" is the reason expected, not "five".
    /// </summary>
    [Theory]
    [InlineData("2S 2C 2D 2H 3S 5S 7S 9S JS KS 4D 6D 8D", "twos")]
    [InlineData("3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS 2S", "dragon")]
    [InlineData("3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS 9D", "dragon")]
    [InlineData("3S 4S 5S 6S 7S 8S 9S 10S JS QS KS 2S 2D", null)]
    [InlineData("3S 3C 3D 3H 5S 5D 7S 7D 9S 9D JS JD KS", "pairs")]
    [InlineData("3S 3C 3D 5H 5S 5D 7S 7D 9S 9D JS JD KS", null)]
    [InlineData("2S 2C 5S 5D 7S 7D 9S 9D JS JD KS KD 3S", "pairs")]
    [InlineData("3S 3C 4S 4D 5S 5D 6S 6D 7S 7D 9S JD KS", "five")]
    [InlineData("3S 3C 4S 4D 5S 5D 6S 6D 7S 7D 9S 9D KS", "pairs")]
    [InlineData("3S 3C 3D 4S 4D 4H 5S 5D 5H 7D 9S JD KS", "triples")]
    [InlineData("KS KC KD AS AD AH 2S 2D 2H 7D 9S JD 3S", null)]
    public void Hands_that_win_at_once_and_what_the_table_says_of_them(string cards, string? reason)
    {
        Assert.Equal(reason != null, InstantWin.Is(CardSet.Parse(cards)));
        Assert.Equal(
            reason == null ? null : $"rules_white_{reason}_title",
            Client.ThirteenCardPlayerController.InstantWinOf([.. cards.Split(' ').Select(static n => Client.CustomCard.All.First(c => c.Name == n))]));
    }

    /// <summary>A pass must cost computer players something where nobody else takes the lead back.</summary>
    [Fact]
    public void Who_only_plays_the_lowest_cards_loses_most_duels()
    {
        const int Hands = 2000;
        // The fixed seed makes the run repeatable. Shuffles and computer players draw from this
        // one generator, so an extra draw anywhere shifts the hands that follow.
        var random = new Random(1);
        int won = 0;
        for (int i = 0; i < Hands; i++)
        {
            var computer = new CardPlayer(random, Temperament.All[i % Temperament.All.Count]);
            var hand = Simulation.Play(
                new() { Mode = ThirteenCardGameMode.BasicMode, Stake = 100, Players = [new(0, 100_000), new(1, 100_000)], Deck = Deck.Shuffle(random), TsStart = 0 },
                view => view.Seat == 1 ? computer.Choose(view) : Lowest(view));
            won += hand.Result!.Seats.First(static s => s.Seat == 0).Place == 0 ? 1 : 0;
        }

        // With 2000 hands, seat 0 must win between 400 and 800, both included.
        Assert.InRange(won, Hands / 5, Hands * 2 / 5);

        static CardSet Lowest(HandView view)
        {
            Span<CardSet> space = stackalloc CardSet[Moves.Most];
            // Sorting by Bits puts the smallest value first; with no move found, the result is the
            // default set.
            return Moves.Find(view.Cards, view.ToBeat, space).ToArray().OrderBy(static m => m.Bits).FirstOrDefault();
        }
    }

    /// <summary>
    /// 2H has suit 3 and value 2, so its id is 3 x 13 + 2 - 2 = 39; 3S has suit 0 and gives 1.
    /// </summary>
    [Fact]
    public void Ids_are_those_of_the_clients()
    {
        // Suit x 13 + value - 2, the strongest card last.
        Assert.Equal([1, 14, 25, 38, 13, 39], CardSet.Parse("2H 2C AD AC 3C 3S").ToIds());
        // Ids run from 0 to 51, so 52 is the first one out of range.
        Assert.False(CardSet.TryRead([52], out _));
        Assert.False(CardSet.TryRead([4, 7, 4], out _));
    }

    [Fact]
    public void A_stacked_deck_deals_what_it_names_and_fills_up_the_rest()
    {
        // The line holding only a comment takes no seat, while "-" keeps one without naming cards.
        // The tens therefore belong to the third hand, which starts at 2 x 13 = 26.
        byte[] deck = Deck.Stack("""
            # Somebody with a beaten 2
            2H 3S   # leads
            -
            10D 10S 10C 10H
            """, new Random(1));
        Assert.Equal(Deck.Read("2H 3S"), deck[..2]);
        Assert.Equal(Deck.Read("10D 10S 10C 10H"), deck[26..30]);
        // TryRead refuses duplicates, so equality with All shows that each card is dealt exactly
        // once.
        Assert.True(CardSet.TryRead(deck, out var all) && all == CardSet.All);
        // In turn: a card named in two hands, an unknown rank, fourteen cards in one hand, and a
        // fifth hand.
        Assert.All(["3S\n3S", "1S", "3S 4S 5S 6S 7S 8S 9S 10S JS QS KS AS 2S 3D", "-\n-\n-\n-\n-"], static text => Assert.Throws<FormatException>(() => Deck.Stack(text)));
    }

    /// <summary>
    /// An empty list yields no plays, and Assert.All then passes without checking anything. Only
    /// one digit is read after '#'.
    /// </summary>
    private static IEnumerable<Combination> Plays(string list) => list
        .Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
        .Select(static play => Combination.Of(CardSet.Parse(play.StartsWith('#') ? Special[play[1] - '0'] : play)));
}
