using System.Diagnostics.CodeAnalysis;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// Special combinations in a set of cards, for what the table shows and hints at; what may be played is the server's matter.
/// Where a value holds more cards than are needed, the order of the cards decides. A 2 is in no run.
/// </summary>
public partial class ThirteenCardPlayerController
{
    private const int Lowest = (int)CardValue.Three;
    private const int Highest = (int)CardValue.Aces;

    /// <summary>Four of a kind: its cards must stand side by side. Gives every one that there is.</summary>
    public static bool HasComboFour(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet)
    {
        cardsGet = [];
        for (int i = 0; i + 4 <= cards?.Length; i++)
        {
            var four = cards[i..(i + 4)];
            if (four.All(c => c.CardValue == four[0].CardValue))
            {
                cardsGet.AddRange(four);
            }
        }

        return Found(ref cardsGet);
    }

    public static bool HasThreePipePairs(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet) => HasRun(cards, 3, 2, isHighestFirst: true, out cardsGet);

    public static bool HasFourPipePairs(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet) => HasRun(cards, 4, 2, isHighestFirst: true, out cardsGet);

    public static bool HasFivePipePairs(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet) => HasRun(cards, 5, 2, isHighestFirst: false, out cardsGet);

    public static bool HasThreeTriples(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet) => HasRun(cards, 3, 3, isHighestFirst: true, out cardsGet);

    /// <summary>Six pairs and one odd card.</summary>
    public static bool HasSixNormalPairs(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet)
    {
        cardsGet = cards?.Length >= Deck.HandSize ? [.. cards.OrderBy(static c => c.CardValue).GroupBy(static c => c.CardValue).SelectMany(static g => g.Take(g.Count() / 2 * 2))] : [];
        if (cardsGet.Count < cards?.Length - 1)
        {
            cardsGet.Clear();
        }

        return Found(ref cardsGet);
    }

    /// <summary>Every value from 3 to the ace.</summary>
    public static bool IsDragonStraight(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet)
    {
        cardsGet = cards?.Length >= Deck.HandSize && cards.Where(static c => !c.IsTwo).DistinctBy(static c => c.CardValue).Count() == Deck.HandSize - 1 ? [.. cards] : [];
        return Found(ref cardsGet);
    }

    /// <summary>By what such a hand wins at once: the key of its title. Of two reasons it is the one whose cards the seat lights.</summary>
    public static string? InstantWinOf(CustomCard[]? cards) =>
        IsDragonStraight(cards, out _) ? "rules_white_dragon_title"
        : HasSixNormalPairs(cards, out _) ? "rules_white_pairs_title"
        : HasThreeTriples(cards, out _) ? "rules_white_triples_title"
        : HasFivePipePairs(cards, out _) ? "rules_white_five_title"
        : cards?.Count(static c => c.IsTwo) == 4 ? "rules_white_twos_title"
        : null;

    /// <summary>Four of a kind, and three consecutive pairs among the other cards.</summary>
    public static bool HasComborFourAndThreePipePairs(CustomCard[]? cards, [NotNullWhen(true)] out List<CustomCard>? cardsGet)
    {
        if (cards?.Length >= 10 && HasComboFour(cards, out cardsGet) && HasThreePipePairs([.. cards.Except(cardsGet)], out var pairs))
        {
            cardsGet.AddRange(pairs);
            return true;
        }

        cardsGet = null;
        return false;
    }

    private static bool HasRun(CustomCard[]? cards, int length, int each, bool isHighestFirst, [NotNullWhen(true)] out List<CustomCard>? cardsGet)
    {
        cardsGet = [];
        var starts = Enumerable.Range(Lowest, Highest - Lowest - length + 2);
        foreach (int start in isHighestFirst ? starts.Reverse() : starts)
        {
            var run = Enumerable.Range(start, length).Select(v => (cards ?? []).Where(c => (int)c.CardValue == v).Take(each).ToArray()).ToArray();
            if (run.All(v => v.Length == each))
            {
                cardsGet.AddRange(run.SelectMany(static v => v));
                break;
            }
        }

        return Found(ref cardsGet);
    }

    private static bool Found([NotNullWhen(true)] ref List<CustomCard>? cards)
    {
        if (cards?.Count > 0)
        {
            return true;
        }

        cards = null;
        return false;
    }
}
