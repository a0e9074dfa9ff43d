/*
 * Checks the client's judgement of cards: what beats the table, how a hand is sorted, which
 * special hands it holds and which cards a tap adds. Most tests are tables of hands as text, which
 * Cards turns into card objects and TypeOf into a kind of play. Results are compared as text
 * again, so their order counts as well. One test has no table but compares the client's rule with
 * the server's over random hands.
 */
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>What the client finds in a hand. Cards are written as 3S, 10H; a bare value takes the lowest suits that are free.</summary>
public class HandTests
{
    /// <summary>
    /// The first part lies on the table, the second is the whole hand. A pair of 2s falls to four
    /// of a kind or to four pairs in a row, but three pairs in a row are not enough. With equal
    /// values the suit of the top card decides: 3D 4D 5H beats 3S 4S 5D, while 3C 4C 5S 5C holds no
    /// 5 high enough.
    /// </summary>
    [Theory]
    [InlineData("2H", "2D", false)]
    [InlineData("2H", "3 3 4 4 5 5", true)]
    [InlineData("2H", "5 5 5 5", true)]
    [InlineData("AD", "AH", true)]
    [InlineData("AD", "2S", true)]
    [InlineData("AD", "KH KD", false)]
    [InlineData("9C 9D", "9S 9H", true)]
    [InlineData("2C 2D", "2H", false)]
    [InlineData("2C 2D", "2S 2H", true)]
    [InlineData("2C 2D", "5 5 5 5", true)]
    [InlineData("2C 2D", "5 5 6 6 7 7 8 8", true)]
    [InlineData("2C 2D", "5 5 6 6 7 7", false)]
    [InlineData("2S 2C 2D", "A A A A 3 3 4 4 5 5 6 6", false)]
    [InlineData("KS KC KD", "2 2 2", true)]
    [InlineData("3S 4S 5D", "3D 4D 5H", true)]
    [InlineData("3S 4S 5D", "4 5S 6", true)]
    [InlineData("3S 4S 5D", "3C 5C 6 7", true)]
    [InlineData("3S 4S 5D", "3C 4C 5S 5C", false)]
    [InlineData("QS KS AD", "J Q K AC 2H", false)]
    [InlineData("QS KS AD", "Q K AH", true)]
    [InlineData("3S 3C 4S 4C 5S 5C", "7 7 7 7", true)]
    [InlineData("3S 3C 4S 4C 5S 5D", "3D 3H 4D 4H 5C 5H", true)]
    [InlineData("3S 3C 4S 4C 5S 5C 6S 6C", "7 7 7 7", false)]
    [InlineData("3S 3C 4S 4C 5S 5C 6S 6C", "4D 4H 5D 5H 6D 6H 7 7", true)]
    [InlineData("5S 5C 5D 5H", "6 6 6 6", true)]
    [InlineData("5S 5C 5D 5H", "2 2 2 2", false)]
    public void A_hand_knows_whether_it_can_beat_the_table(string play, string hand, bool canBeat)
    {
        var table = Cards(play);
        Assert.Equal(canBeat, BeatCheck.CanBeat(Cards(hand), TypeOf(table), table));
    }

    [Fact]
    public void The_play_button_turns_gold_for_what_the_server_takes()
    {
        // The fixed seed gives the same deals on every run, so a failure can be repeated.
        var random = new Random(1);
        // Two buffers, because both lists are read together in the loops below. They are reserved
        // outside the loop, since stack memory is not given back before the method ends.
        Span<CardSet> first = stackalloc CardSet[Moves.Most], second = stackalloc CardSet[Moves.Most];
        for (int i = 0; i < 300; i++)
        {
            // A short deck is full of special combinations.
            byte[] deck = [.. Enumerable.Range(0, 52).Where(static id => id % 13 is 0 or 5 or 6 or 7 or 8 or 12).Select(static id => (byte)id)];
            random.Shuffle(deck);
            CardSet.TryRead(deck[..12], out var mine);
            CardSet.TryRead(deck[12..], out var theirs);
            var plays = Moves.Find(theirs, default, first);
            var moves = Moves.Find(mine, default, second);
            foreach (var play in plays)
            {
                var onTable = Combination.Of(play);
                // Every move is held against every play, also of unlike kinds, so wrong refusals
                // show up as well as wrong permissions. The client's PlayKind and the server's
                // Combination have to agree each time.
                foreach (var move in moves)
                {
                    // Who holds all 2s has won before the first play.
                    if (move != CardSet.Twos && play != CardSet.Twos && PlayKind.Beats(CardsOf(move), onTable.Type, CardsOf(play)) != Combination.Of(move).Beats(onTable))
                    {
                        Assert.Fail($"{move} on {play}");
                    }
                }
            }
        }

        // The server's ids serve as indexes into the client's cards, so both sides must number the
        // cards alike.
        static CustomCard[] CardsOf(CardSet cards) => [.. cards.ToIds().Select(static id => CustomCard.All[id])];
    }

    [Fact]
    public void The_sort_button_goes_round()
    {
        // 9D stands before 9C on purpose: a sort that left the suits alone would show. The hand
        // also has a spare 3, three 9s and two runs, so the three orders all differ.
        var hand = Cards("3S 3H 4D 5C 6S 9D 9C 9H JS QD KC AH 2S");
        Assert.Equal("3S 3H 4D 5C 6S 9C 9D 9H JS QD KC AH 2S", string.Join(' ', HandOrder.Sort(hand, HandOrder.Next(HandOrder.GroupsFirst))));
        // The runs 3 to 6 and J to A come first, then the 9s, then 3H and 2S, which fit nowhere.
        // One step further the pair and the three of a kind lead instead.
        Assert.Equal("3S 4D 5C 6S JS QD KC AH 9C 9D 9H 3H 2S", string.Join(' ', HandOrder.Sort(hand, HandOrder.Next(HandOrder.Plain))));
        Assert.Equal("3S 3H 9C 9D 9H 4D 5C 6S JS QD KC AH 2S", string.Join(' ', HandOrder.Sort(hand, HandOrder.Next(HandOrder.RunsFirst))));
    }

    /// <summary>
    /// Which cards are returned matters, not just that there are some. Of two runs of three pairs
    /// the higher is taken, but from six pairs in a row the five-pair finder takes the lowest five.
    /// Pairs of 2s don't extend a run. Four 3s count as two of six pairs, while four 6s can't serve
    /// as a four of a kind and within a run of pairs at once. The four 5s with a 9 between them are
    /// not found, so the order of the hand counts.
    /// </summary>
    [Theory]
    [InlineData("HasThreePipePairs", "3 3 4 4 5 5 Q Q K K A A", "QS QC KS KC AS AC")]
    [InlineData("HasThreePipePairs", "K K A A 2 2", null)]
    [InlineData("HasFourPipePairs", "5 5 5 5 6 6 7 7 8 8", "5S 5C 6S 6C 7S 7C 8S 8C")]
    [InlineData("HasFivePipePairs", "3 3 4 4 5 5 6 6 7 7 8 8", "3S 3C 4S 4C 5S 5C 6S 6C 7S 7C")]
    [InlineData("HasThreeTriples", "4 4 4 5 5 5 6 6 6 6", "4S 4C 4D 5S 5C 5D 6S 6C 6D")]
    [InlineData("HasComboFour", "5S 5C 5D 9S 5H", null)]
    [InlineData("HasComboFour", "5 5 5 5 9 K K K K", "5S 5C 5D 5H KS KC KD KH")]
    [InlineData("HasSixNormalPairs", "3 3 3 3 5 5 7 7 9 9 J J K", "3S 3C 3D 3H 5S 5C 7S 7C 9S 9C JS JC")]
    [InlineData("HasSixNormalPairs", "3 3 5 5 7 7 9 9 J J K Q A", null)]
    [InlineData("IsDragonStraight", "3 4 5 6 7 8 9 9 10 J Q K A", "3S 4S 5S 6S 7S 8S 9S 9C 10S JS QS KS AS")]
    [InlineData("IsDragonStraight", "3 4 5 6 7 8 9 10 J Q K 2 2", null)]
    [InlineData("HasComborFourAndThreePipePairs", "8 8 8 8 3 3 4 4 5 5", "8S 8C 8D 8H 3S 3C 4S 4C 5S 5C")]
    [InlineData("HasComborFourAndThreePipePairs", "5 5 6 6 6 6 7 7 9 K", null)]
    public void Special_hands_are_found(string finder, string hand, string? found)
    {
        CustomCard[] cards = [.. Cards(hand)];
        List<CustomCard>? got = null;
        // The last arm takes every name not listed above it, so a misspelt finder would run that
        // method instead of failing.
        bool has = finder switch
        {
            "HasThreePipePairs" => ThirteenCardPlayerController.HasThreePipePairs(cards, out got),
            "HasFourPipePairs" => ThirteenCardPlayerController.HasFourPipePairs(cards, out got),
            "HasFivePipePairs" => ThirteenCardPlayerController.HasFivePipePairs(cards, out got),
            "HasThreeTriples" => ThirteenCardPlayerController.HasThreeTriples(cards, out got),
            "HasComboFour" => ThirteenCardPlayerController.HasComboFour(cards, out got),
            "HasSixNormalPairs" => ThirteenCardPlayerController.HasSixNormalPairs(cards, out got),
            "IsDragonStraight" => ThirteenCardPlayerController.IsDragonStraight(cards, out got),
            _ => ThirteenCardPlayerController.HasComborFourAndThreePipePairs(cards, out got),
        };
        // Without a find the method must return false and also leave the list null; an empty list
        // would fail.
        Assert.Equal((found != null, found), (has, got == null ? null : string.Join(' ', got)));
    }

    /// <summary>
    /// The expected text leaves out the tapped card, and an empty one means that nothing is added.
    /// Against a 2, tapping 4S in 3 3 4 4 5 5 6 6 raises all four pairs, but against a 7 a tap
    /// stays a single card. Against 3S 4S 5D, tapping 6S adds 4S 5S and not the longer run up to 8.
    /// </summary>
    [Theory]
    [InlineData("7S", "4 5 5 6 6", "5S", "")]
    [InlineData("2S", "3 3 4 4 5 5 6 6", "4S", "3S 3C 4C 5S 5C 6S 6C")]
    [InlineData("2S", "5 5 6 6 7 7 8 8 9 9 10 10", "8S", "5S 5C 6S 6C 7S 7C 8C")]
    [InlineData("2S", "9 9 10 10 J J", "10S", "9S 9C 10C JS JC")]
    [InlineData("2S", "4 4 5 5 5 5 6 6", "5S", "4S 4C 5C 6S 6C")]
    [InlineData("2S", "9 9 9 9", "9D", "9S 9C 9H")]
    [InlineData("2S", "9 9 9", "9D", "")]
    [InlineData("2S", "2C 2D 3 3 4 4 5 5", "2C", "")]
    [InlineData("2S", "3 3 4 4 5 5 6 6 6", "6D", "3S 3C 4S 4C 5S 5C 6S")]
    [InlineData("7S 7C", "5 5", "5S", "5C")]
    [InlineData("2S 2C", "7 7 8 8 9 9 10 10", "9S", "7S 7C 8S 8C 9C 10S 10C")]
    [InlineData("2S 2C", "K K K K", "KS", "KC KD KH")]
    [InlineData("2S 2C", "5 5 5", "5S", "5C")]
    [InlineData("2S 2C", "2D 2H 3 3 4 4 5 5 6 6", "2D", "2H")]
    [InlineData("KS KC KD", "8 8 8 8", "8C", "8S 8D")]
    [InlineData("KS KC KD", "8 8", "8C", "")]
    [InlineData("4S 5S 6S 7S", "9 9 9 9", "9C", "9S 9D 9H", ThirteenType.ComboFour)]
    [InlineData("3S 4S 5D", "4 5 6 7 8", "6S", "4S 5S")]
    [InlineData("4S 5S 6D", "4S 5C 6H", "4S", "5C 6H")]
    [InlineData("4C 5S 6D", "4S 5C 6S 6H", "6S", "4S 5C")]
    [InlineData("5S 6S 7D", "5C 6C 7H 8S", "6C", "5C 7H")]
    [InlineData("JS JC QS QC KS KC", "3 3 4 4 5 5", "5S", "3S 3C 4S 4C 5C")]
    [InlineData("JS JC QS QC KS KC", "9 9 9 9 8 8 10 10", "9S", "9C 9D 9H")]
    [InlineData("3S 3C 4S 4C 5S 5C 6S 6C", "5D 5H 6D 6H 7 7 8 8 9 9", "7S", "5D 5H 6D 6H 7C 8S 8C")]
    [InlineData("3S 3C 4S 4C 5S 5C 6S 6C", "9 9 9 9", "9S", "")]
    public void One_tap_completes_a_combination(string play, string hand, string tap, string more, ThirteenType? type = null)
    {
        var table = Cards(play);
        var tapped = Cards(tap)[0];
        // A type given in the data goes before the one worked out from the play. One case needs
        // this: 4S 5S 6S 7S would be a straight, but is to be treated as four of a kind.
        Assert.Equal(more, string.Join(' ', new AutoSelection(Cards(hand), [tapped], tapped, table).Complete(type ?? TypeOf(table))));
    }

    [Fact]
    public void Later_taps_add_runs_of_pairs_only()
    {
        var hand = Cards("3 3 4 4 5 5 6 6 7 7 8 8");
        var first = Cards("3 3 4 4 5 5 6 6");
        var eight = Cards("8S")[0];
        // Pairs 3 to 6 are raised already and 8S is tapped: the gap is filled with both 7s and the
        // second 8, which gives six pairs in a row. Here the raised cards also serve as the play
        // on the table.
        Assert.Equal("7S 7C 8C", string.Join(' ', new AutoSelection(hand, [.. first, eight], eight, first).Complete(ThirteenType.ThreePipePairs)));
        // The same taps against a single 2 add nothing.
        Assert.Empty(new AutoSelection(hand, [.. first, eight], eight, Cards("2S")).Complete(ThirteenType.Single));
    }

    /// <summary>
    /// Reads a hand from text, keeping the order of the words. "5 5" becomes 5S 5C, as the first
    /// free card of that value is taken. A full name is not checked against the cards already read,
    /// so "5 5S" would give 5S twice; name it first. A word that matches no free card throws.
    /// </summary>
    private static List<CustomCard> Cards(string text)
    {
        var cards = new List<CustomCard>();
        foreach (string word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            cards.Add(CustomCard.All.First(c => c.Name == word || (c.Name[..^1] == word && !cards.Contains(c))));
        }

        return cards;
    }

    /// <summary>
    /// Goes by the number of cards and of different values: 3 3 4 4 5 5 is (6, 3), 3S 4S 5D is (3,
    /// 3) and so a straight. It checks nothing, and whatever fits no other line also counts as a
    /// straight, so the data must hold proper plays.
    /// </summary>
    private static ThirteenType TypeOf(List<CustomCard> play) => (play.Count, play.DistinctBy(static c => c.CardValue).Count()) switch
    {
        (1, _) => ThirteenType.Single,
        (2, 1) => ThirteenType.Pair,
        (3, 1) => ThirteenType.ComboThree,
        (4, 1) => ThirteenType.ComboFour,
        (6, 3) => ThirteenType.ThreePipePairs,
        (8, 4) => ThirteenType.FourPipePairs,
        _ => ThirteenType.Straight,
    };
}
