namespace Velmora.Protocol;

/// <summary>Cards that may be played together. Without a type they may not, or there is nothing on the table.</summary>
public readonly record struct Combination(ThirteenType Type, CardSet Cards)
{
    private const int ShortestStraight = 3;

    public static Combination Of(CardSet cards) => new(TypeOf(cards), cards);

    /// <summary>May be played on the other one; anything goes on an empty table.</summary>
    public bool Beats(Combination other)
    {
        if (Type == ThirteenType.None || other.Type == ThirteenType.None)
        {
            return Type != ThirteenType.None;
        }

        // No card is in both, so the masks compare as their strongest cards do.
        return Type == other.Type && Cards.Count == other.Cards.Count ? Cards.Bits > other.Cards.Bits : Power(Type) >= PowerToBeat(other);
    }

    /// <summary>The special combinations, which beat more than their own kind.</summary>
    public static int Power(ThirteenType type) => type switch
    {
        ThirteenType.ThreePipePairs => 1,
        ThirteenType.ComboFour => 2,
        ThirteenType.FourPipePairs => 3,
        _ => 0,
    };

    /// <summary>How special another kind of combination must be to beat this one.</summary>
    public static int PowerToBeat(Combination other) => other.Type switch
    {
        ThirteenType.Single when CardSet.Twos.Contains(other.Cards) => 1,
        ThirteenType.Pair when CardSet.Twos.Contains(other.Cards) => 2,
        ThirteenType.ThreePipePairs => 2,
        ThirteenType.ComboFour => 3,
        _ => int.MaxValue,
    };

    private static ThirteenType TypeOf(CardSet cards)
    {
        int count = cards.Count;
        if (count == 0)
        {
            return ThirteenType.None;
        }

        int ranks = cards.HighestRank - cards.LowestRank + 1;
        if (ranks == 1)
        {
            return (ThirteenType)count;
        }

        if (cards.HighestRank == CardSet.Two || count % ranks != 0 || System.Numerics.BitOperations.PopCount(cards.RanksWith(count / ranks)) != ranks)
        {
            return ThirteenType.None;
        }

        return (count / ranks, ranks) switch
        {
            (1, >= ShortestStraight) => ThirteenType.Straight,
            (2, 3) => ThirteenType.ThreePipePairs,
            (2, 4) => ThirteenType.FourPipePairs,
            _ => ThirteenType.None,
        };
    }
}
