namespace Velmora.Protocol;

/// <summary>Drawing by weights.</summary>
public static class Chance
{
    /// <summary>The weights need not add up to anything.</summary>
    public static T Pick<T>(Random random, IEnumerable<T> all, Func<T, double> weight)
    {
        T[] some = [.. all];
        double drawn = random.NextDouble() * some.Sum(weight);
        foreach (var one in some)
        {
            drawn -= weight(one);
            if (drawn < 0)
            {
                return one;
            }
        }

        return some[^1];
    }
}
