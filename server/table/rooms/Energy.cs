using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The energy that ranked hands take. It comes back by itself: the record holds only when it is full again.</summary>
public static class Energy
{
    /// <summary>Milliseconds for one point.</summary>
    public const int Period = 422_000;

    public static int Now(EnergyRecord energy, long now)
    {
        long missing = now > energy.TsFull ? 0 : ((energy.TsFull - now) / PeriodOf(energy)) + 1;
        return (int)Math.Max(0, energy.Max + energy.BonusMax - missing) + energy.Bonus;
    }

    public static void Set(EnergyRecord energy, int value, long now)
    {
        int limit = energy.Max + energy.BonusMax;
        (energy.TsFull, energy.Bonus) = (0, Math.Max(0, value - limit));
        Take(energy, Math.Max(0, limit - value), now);
    }

    /// <summary>Takes from what comes back first, and then from what was given on top.</summary>
    public static void Take(EnergyRecord energy, int amount, long now)
    {
        int regular = Math.Min(amount, Now(energy, now) - energy.Bonus);
        energy.Bonus = Math.Max(0, energy.Bonus - (amount - regular));
        if (regular > 0)
        {
            // Full at the very millisecond would count as one point less.
            energy.TsFull = Math.Max(now - 1, energy.TsFull) + (regular * PeriodOf(energy));
        }
    }

    private static long PeriodOf(EnergyRecord energy) => Math.Max(SharedRules.ShortestEnergyPeriod, Period - energy.BonusRefill);
}
