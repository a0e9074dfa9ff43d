using System.Numerics;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>Hands so good that they win before a card is played.</summary>
public static class InstantWin
{
    private const int Pairs = 6;

    public static bool Is(CardSet hand) =>
        hand.Contains(CardSet.Twos)
        || hand.RunsOf(ranks: 12, count: 1) != 0
        || BitOperations.PopCount(hand.RanksWith(2)) + BitOperations.PopCount(hand.RanksWith(4)) == Pairs
        || hand.RunsOf(ranks: 5, count: 2) != 0
        || hand.RunsOf(ranks: 3, count: 3) != 0;
}
