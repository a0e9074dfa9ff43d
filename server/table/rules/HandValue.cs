using System.Numerics;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// How good cards are to hold, counted in turns. They are split into combinations in the best way, and each of these costs the turn in which
/// it is played. If nobody beats it the player leads again, so the chance of that is given back.
/// </summary>
internal sealed class HandValue(Temperament temperament)
{
    /// <summary>For each rank, which part of the cards that others may hold is not higher. 1: nothing higher is left.</summary>
    private readonly double[] heights = new double[CardSet.Ranks];

    /// <summary>What one to four cards of a rank are worth outside of runs, played together or apart, whichever is better.</summary>
    private readonly double[,] equals = new double[CardSet.Suits + 1, CardSet.Ranks];

    /// <summary>Takes in what is out: a king is worth more when the aces are gone.</summary>
    public void See(CardSet unseen)
    {
        double all = Math.Max(1, unseen.Count);
        for (int rank = 0; rank < CardSet.Ranks; rank++)
        {
            heights[rank] = 1 - (new CardSet(unseen.Bits >> ((rank + 1) * CardSet.Suits)).Count / all);
            for (int count = 1; count <= CardSet.Suits; count++)
            {
                equals[count, rank] = Chance(1, count, rank) - 1;
                for (int part = 1; part < count; part++)
                {
                    equals[count, rank] = Math.Max(equals[count, rank], equals[part, rank] + equals[count - part, rank]);
                }
            }
        }
    }

    public double Of(CardSet cards) => Of(cards.Counts);

    /// <summary>1 is the highest left.</summary>
    public double HeightOf(CardSet play) => heights[play.HighestRank];

    /// <summary>The chance that nobody beats a play.</summary>
    public double Chance(CardSet play)
    {
        int top = play.HighestRank;
        int ranks = top - play.LowestRank + 1;
        return Chance(ranks, play.Count / ranks, top);
    }

    private double Chance(int ranks, int count, int top)
    {
        double height = heights[top];
        return (ranks, count) switch
        {
            (1, 1) => temperament.Single * Math.Pow(height, temperament.SingleBend),
            (1, 2) => temperament.Pair * Math.Pow(height, temperament.PairBend),
            (1, 3) => temperament.Triple + (temperament.TripleRank * height),
            (_, 1) => Math.Min(1, temperament.Straight + (temperament.StraightRank * height) + (temperament.StraightLength * (ranks - 3))),
            _ => temperament.Special,
        };
    }

    /// <summary>Runs are tried from the lowest rank on, so that each way to split the cards comes once.</summary>
    private double Of(ulong counts)
    {
        if (counts == 0)
        {
            return 0;
        }

        int rank = BitOperations.TrailingZeroCount(counts) / CardSet.Suits;
        int shift = rank * CardSet.Suits;
        int count = (int)(counts >> shift) & 0xF;
        double best = equals[count, rank] + Of(counts & ~(0xFUL << shift));
        ulong run = 1UL << shift;
        int pairs = count >= 2 ? 1 : 0;
        for (int next = rank + 1; next < CardSet.Two && ((counts >> (next * CardSet.Suits)) & 0xF) is > 0 and var more; next++)
        {
            run |= 1UL << (next * CardSet.Suits);
            int ranks = next - rank + 1;
            if (ranks >= 3)
            {
                best = Math.Max(best, Chance(ranks, 1, next) - 1 + Of(counts - run));
            }

            pairs = more >= 2 && pairs == ranks - 1 ? ranks : pairs;
            if (pairs == ranks && ranks is 3 or 4)
            {
                best = Math.Max(best, Chance(ranks, 2, next) - 1 + Of(counts - (2 * run)));
            }
        }

        return best;
    }
}
