using System.Globalization;

namespace Velmora.Server;

/// <summary>
/// When computer players who sit at no table are there nevertheless. They come at the hours at which people play, each at different
/// ones and no day like the other; it follows from the id and the day, so that nothing has to be kept.
/// </summary>
internal static class Habits
{
    private const double Hour = Clock.Day / 24.0;
    private const double LongestVisit = 3;

    /// <summary>On the way to work, at noon, after dinner: the hour at which the first ones come, and how likely anyone does.</summary>
    private static readonly (double Start, double Chance)[] Visits = [(6.5, 0.3), (11.5, 0.5), (19, 0.85)];

    public static (bool IsThere, long LastSeen) At(string id, long now)
    {
        for (long day = now / Clock.Day; ; day--)
        {
            var luck = new Random(HashCode(id, day));
            long last = 0;
            foreach (var (start, chance) in Visits)
            {
                bool comes = luck.NextDouble() < chance;
                long from = (day * Clock.Day) + (long)((start + (luck.NextDouble() * 1.5)) * Hour);
                long to = from + (long)((0.2 + (luck.NextDouble() * LongestVisit)) * Hour);
                if (comes && from <= now)
                {
                    last = Math.Min(now, to);
                }
            }

            if (last > 0)
            {
                return (last == now, last);
            }
        }
    }

    /// <summary>The same at every start of the server.</summary>
    private static int HashCode(string id, long day) => unchecked((int.Parse(id, CultureInfo.InvariantCulture) * 397) ^ ((int)day * 7919));
}
