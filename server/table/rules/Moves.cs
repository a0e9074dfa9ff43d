using System.Numerics;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Finds the plays that are possible. Where plays differ only in suits that don't matter, it gives one, with the lowest cards.</summary>
internal static class Moves
{
    /// <summary>No hand has more.</summary>
    public const int Most = 128;

    /// <summary>Every kind of combination, as so many ranks in a row with so many cards each.</summary>
    private static readonly (int Ranks, int Count)[] Kinds =
        [(1, 1), (1, 2), (1, 3), (1, 4), (3, 2), (4, 2), .. Enumerable.Range(3, CardSet.Two - 2).Select(static ranks => (ranks, 1))];

    private static readonly (int Ranks, int Count, int Power)[] Specials = [(3, 2, 1), (1, 4, 2), (4, 2, 3)];

    public static ReadOnlySpan<CardSet> Find(CardSet hand, Combination toBeat, Span<CardSet> moves)
    {
        int found = 0;
        if (toBeat.Type == ThirteenType.None)
        {
            foreach (var (ranks, count) in Kinds)
            {
                Add(hand, ranks, count, default, moves, ref found);
            }

            return moves[..found];
        }

        int length = toBeat.Cards.HighestRank - toBeat.Cards.LowestRank + 1;
        Add(hand, length, toBeat.Cards.Count / length, toBeat.Cards, moves, ref found);
        int power = Combination.PowerToBeat(toBeat);
        if (power <= Specials.Length)
        {
            foreach (var special in Specials)
            {
                if (special.Power >= power)
                {
                    Add(hand, special.Ranks, special.Count, default, moves, ref found);
                }
            }
        }

        return moves[..found];
    }

    /// <summary>Whether anybody with at most so many of these cards could beat a play.</summary>
    public static bool CanBeat(CardSet cards, int most, CardSet play)
    {
        Span<CardSet> moves = stackalloc CardSet[Most];
        foreach (var move in Find(cards, Combination.Of(play), moves))
        {
            if (move.Count <= most)
            {
                return true;
            }
        }

        return false;
    }

    private static void Add(CardSet hand, int ranks, int count, CardSet toBeat, Span<CardSet> moves, ref int found)
    {
        for (ulong runs = hand.RunsOf(ranks, count); runs != 0; runs &= runs - 1)
        {
            int lowest = BitOperations.TrailingZeroCount(runs) / CardSet.Suits;
            var top = hand & CardSet.OfRank(lowest + ranks - 1);
            var move = Lowest(top, count);
            if (move.Bits < toBeat.Highest.Bits)
            {
                // The highest of them must be another one.
                var higher = new CardSet(top.Bits & ~(toBeat.Highest.Bits - 1)).Lowest;
                if (higher.IsEmpty)
                {
                    continue;
                }

                move = (move - move.Highest) | higher;
            }

            for (int rank = lowest; rank < lowest + ranks - 1; rank++)
            {
                move |= Lowest(hand & CardSet.OfRank(rank), count);
            }

            moves[found++] = move;
        }
    }

    private static CardSet Lowest(CardSet cards, int count)
    {
        ulong rest = cards.Bits;
        for (int i = 0; i < count; i++)
        {
            rest &= rest - 1;
        }

        return new(cards.Bits & ~rest);
    }
}
