/*
 * Matches the play's type to a rule, and each rule looks through the hand for one combination that
 * would win. Because a 2 is numbered lowest yet ranks highest, most rules ask for 2s apart from
 * the plain comparison. Bigger combinations cut across types: the rules for singles and pairs of
 * 2s hand over to those for pipe pairs and fours. LiveHand uses the answer to tell whether the
 * player can only pass.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Whether a hand holds anything that beats the play on the table. It only decides a hint: the server judges what is played.</summary>
public static class BeatCheck
{
    /// <summary>
    /// As a bar it lets every four of a kind from 3 up through, since a 2 has the lowest number.
    /// </summary>
    private static readonly CustomCard TwoOfSpades = CustomCard.All[0];
    /// <summary>
    /// As a bar it lets every run of three pairs through, for the lowest such run, 3-4-5, already
    /// ends in a 5. LiveHand also looks for this card in the first play.
    /// </summary>
    public static readonly CustomCard ThreeOfSpades = CustomCard.All[1];

    /// <summary>True also when there is nothing to beat.</summary>
    /// <param name="play">The last card is the top card.</param>
    public static bool CanBeat(IReadOnlyCollection<CustomCard> hand, ThirteenType type, IReadOnlyList<CustomCard> play)
    {
        if (play.Count == 0)
        {
            return true;
        }

        var top = play[^1];
        // Triples compare by value alone, as two of the same value can't exist among four cards. A
        // type without a rule counts as beatable, so no pass is hinted.
        return type switch
        {
            ThirteenType.Single => HasSingleHigher(hand, top),
            ThirteenType.Pair => HasPairHigher(hand, top),
            ThirteenType.ComboThree => !top.IsTwo && Groups(hand, 3).Any(g => g.IsTwo || g.CardValue > top.CardValue),
            ThirteenType.ComboFour => HasComboFourHigher(hand, top),
            ThirteenType.Straight => HasStraightHigher(hand, top, play.Count),
            ThirteenType.ThreePipePairs => HasThreePipePairsHigher(hand, top),
            ThirteenType.FourPipePairs => HasFourPipePairsHigher(hand, top),
            _ => true,
        };
    }

    private static bool HasSingleHigher(IReadOnlyCollection<CustomCard> hand, CustomCard top) => top.IsTwo
        ? hand.Any(c => c.IsTwo && c.IsAbove(top)) || HasThreePipePairsHigher(hand, ThreeOfSpades)
        : hand.Any(c => c.IsTwo || c.IsAbove(top));

    private static bool HasPairHigher(IReadOnlyCollection<CustomCard> hand, CustomCard top) => top.IsTwo
        ? Groups(hand, 2).Any(g => g.IsTwo && g.IsAbove(top)) || HasComboFourHigher(hand, TwoOfSpades)
        : Groups(hand, 2).Any(g => g.IsTwo || g.IsAbove(top));

    private static bool HasComboFourHigher(IReadOnlyCollection<CustomCard> hand, CustomCard top) =>
        Groups(hand, 4).Any(g => g.CardValue > top.CardValue) || ThirteenCardPlayerController.HasFourPipePairs([.. hand], out _);

    /// <summary>
    /// A four of a kind or four consecutive pairs win here whatever the top card is; only another
    /// run of three is measured against it.
    /// </summary>
    private static bool HasThreePipePairsHigher(IReadOnlyCollection<CustomCard> hand, CustomCard top) =>
        (ThirteenCardPlayerController.HasThreePipePairs(BySuit(hand), out var run) && run[^1].IsAbove(top))
        || Groups(hand, 4).Any()
        || ThirteenCardPlayerController.HasFourPipePairs([.. hand], out _);

    private static bool HasFourPipePairsHigher(IReadOnlyCollection<CustomCard> hand, CustomCard top) =>
        ThirteenCardPlayerController.HasFourPipePairs(BySuit(hand), out var run) && run[^1].IsAbove(top);

    private static bool HasStraightHigher(IReadOnlyCollection<CustomCard> hand, CustomCard top, int length)
    {
        var highest = hand.Where(static c => !c.IsTwo).GroupBy(static c => c.CardValue).ToDictionary(static g => g.Key, static g => g.MaxBy(static c => c.CardType)!);
        // With length 3, an 8 needs a 7 and a 6. A 4 would need a 2, which was left out above, so
        // no run reaches below 3.
        return highest.Values.Any(last => last.IsAbove(top) && Enumerable.Range(1, length - 1).All(back => highest.ContainsKey((CardValue)((int)last.CardValue - back))));
    }

    /// <summary>The highest card of each value that the hand holds so often.</summary>
    private static IEnumerable<CustomCard> Groups(IReadOnlyCollection<CustomCard> hand, int size) =>
        hand.GroupBy(static c => c.CardValue).Where(g => g.Count() >= size).Select(static g => g.MaxBy(static c => c.CardType)!);

    private static CustomCard[] BySuit(IReadOnlyCollection<CustomCard> hand) => [.. hand.OrderBy(static c => c.CardType)];
}
