using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// Completes what a player begins with one tapped card: a combination of a kind that can beat the play on the table. It looks at no
/// turn and judges no play, and it never takes back what is selected.
/// </summary>
/// <param name="hand">The cards still held, in the order in which they lie: the first of a kind is taken.</param>
/// <param name="selected">In the order of selection, the tapped card among them.</param>
/// <param name="play">The play to beat, its top card last; empty when the table is free.</param>
public sealed class AutoSelection(IReadOnlyList<CustomCard> hand, IReadOnlyCollection<CustomCard> selected, CustomCard tapped, IReadOnlyList<CustomCard> play)
{
    private const int Lowest = (int)CardValue.Three;
    private const int Highest = (int)CardValue.Aces;
    private readonly int value = (int)tapped.CardValue;

    private bool IsFirst => selected.Count == 1;
    private IEnumerable<CustomCard> Partners => Of(value).Where(c => c != tapped);

    /// <summary>The cards to select too, in this order.</summary>
    public IReadOnlyList<CustomCard> Complete(ThirteenType type) => type switch
    {
        ThirteenType.Single when IsFirst && play is [.., { IsTwo: true }] => Runs(4) ?? Runs(3) ?? Four() ?? [],
        ThirteenType.Pair when IsFirst && play is [{ IsTwo: true }, ..] => Runs(4) ?? Four() ?? Partner(),
        ThirteenType.Pair when IsFirst => Partner(),
        ThirteenType.ComboThree when IsFirst && Partners.Count() >= 2 => [.. Partners.Take(2)],
        ThirteenType.ComboFour => Runs(4) ?? (IsFirst ? Four() : null) ?? [],
        ThirteenType.Straight when IsFirst && play.Count > 0 => Straight(),
        ThirteenType.ThreePipePairs => Runs(4) ?? (IsFirst ? Four() ?? Runs(3) : null) ?? [],
        ThirteenType.FourPipePairs => Runs(4) ?? [],
        _ => [],
    };

    private IEnumerable<CustomCard> Of(int wanted) => hand.Where(c => (int)c.CardValue == wanted);

    private IReadOnlyList<CustomCard> Partner() => [.. Partners.Take(1)];

    /// <summary>All four of the tapped value, or none; 2s are kept for better things.</summary>
    private IReadOnlyList<CustomCard>? Four() => !tapped.IsTwo && Of(value).Count() == 4 ? [.. Partners] : null;

    /// <summary>The lowest run of pairs round the tapped card. What is selected already counts for its value.</summary>
    private IReadOnlyList<CustomCard>? Runs(int length)
    {
        if (tapped.IsTwo)
        {
            return null;
        }

        foreach (int start in Starts(length))
        {
            var pairs = Enumerable.Range(start, length).Select(v => Of(v).Take(2).ToArray()).ToArray();
            if (pairs.Any(static p => p.Length < 2))
            {
                continue;
            }

            var more = new List<CustomCard>();
            foreach (var card in pairs.SelectMany(static p => p).Where(c => c != tapped))
            {
                if (selected.Concat(more).Distinct().Count(c => c.CardValue == card.CardValue) < 2)
                {
                    more.Add(card);
                }
            }

            return more;
        }

        return null;
    }

    /// <summary>The lowest straight of the same length round the tapped card that beats the table.</summary>
    private CustomCard[] Straight()
    {
        var top = play[^1];
        foreach (int start in tapped.IsTwo ? [] : Starts(play.Count))
        {
            int last = start + play.Count - 1;
            var straight = Enumerable.Range(start, play.Count).Select(v => Of(v).FirstOrDefault()).ToArray();
            if (straight.Contains(null) || Of(last).MaxBy(static c => c.CardType) is not { } highest || !highest.IsAbove(top))
            {
                continue;
            }

            straight[^1] = highest;
            return [.. straight.OfType<CustomCard>().Where(c => c.CardValue != tapped.CardValue)];
        }

        return [];
    }

    /// <summary>Where runs of that length may begin that hold the tapped value.</summary>
    private IEnumerable<int> Starts(int length)
    {
        int first = Math.Max(Lowest, value - length + 1);
        int last = Math.Min(value, Highest - length + 1);
        return Enumerable.Range(first, Math.Max(0, last - first + 1));
    }
}
