namespace Velmora.Server;

/// <summary>
/// When computer players who sit at no table are there nevertheless. Half of them come at the hours at which people play; the others
/// work at night or live abroad, so that somebody is always up. No day is like the other; all follows from the player's number and
/// the day, so that nothing has to be kept.
/// </summary>
internal static class Habits
{
    private const double Hour = Clock.Day / 24.0;
    private const double LongestVisit = 3;

    /// <summary>On the way to work, at noon, in a break, after dinner: the hour at which the first ones come, and how likely anyone does.</summary>
    private static readonly (double Start, double Chance)[] Visits = [(6.5, 0.3), (11.5, 0.5), (15, 0.3), (19, 0.85)];

    public static (bool IsThere, long LastSeen) At(int player, long now)
    {
        // To whom lives elsewhere it is another hour.
        long away = player % 2 == 0 ? 0 : (long)(new Random(player).NextDouble() * Clock.Day);
        for (long day = (now - away) / Clock.Day; ; day--)
        {
            var luck = new Random(unchecked((player * 397) ^ ((int)day * 7919)));
            long last = 0;
            foreach (var (start, chance) in Visits)
            {
                bool comes = luck.NextDouble() < chance;
                long from = away + (day * Clock.Day) + (long)((start + (luck.NextDouble() * 1.5)) * Hour);
                long to = from + (long)((0.2 + (luck.NextDouble() * LongestVisit)) * Hour);
                if (comes && from <= now)
                {
                    last = Math.Max(last, Math.Min(now, to));
                }
            }

            if (last > 0)
            {
                return (last == now, last);
            }
        }
    }
}
