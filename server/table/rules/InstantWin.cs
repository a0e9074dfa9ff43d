using System.Numerics;

namespace Velmora.Server;

/// <summary>Hands so good that they win before a card is played.</summary>
public static class InstantWin
{
    private const int Pairs = 6;

    public static bool Is(CardSet hand) =>
        hand.Contains(CardSet.Twos)
        || BitOperations.PopCount((hand - CardSet.Twos).RanksWith(1)) == CardSet.Two
        || BitOperations.PopCount(hand.RanksWith(2)) + BitOperations.PopCount(hand.RanksWith(4)) == Pairs
        || HasRun(hand, count: 2, length: 5)
        || HasRun(hand, count: 3, length: 3);

    /// <summary>So many ranks one after the other, none of them a 2, each with so many cards.</summary>
    private static bool HasRun(CardSet hand, int count, int length)
    {
        ulong run = (hand - CardSet.Twos).RanksWith(count);
        for (int i = 1; i < length; i++)
        {
            run &= run >> CardSet.Suits;
        }

        return run != 0;
    }
}
