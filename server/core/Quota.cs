namespace Velmora.Server;

/// <summary>
/// How often something may be done in a while, counted for each name: that of a player, an address, a device. It lives in memory: after a
/// restart all begin anew.
/// </summary>
internal sealed class Quota(TimeProvider time, int most, TimeSpan span)
{
    private readonly Dictionary<string, List<long>> uses = [];

    /// <summary>Counts a use for each of the names, or for none of them when one has no more left.</summary>
    public static bool TryUse(params ReadOnlySpan<(Quota Quota, string Name)> all)
    {
        foreach (var (quota, name) in all)
        {
            if (!quota.HasMore(name))
            {
                return false;
            }
        }

        foreach (var (quota, name) in all)
        {
            quota.Count(name);
        }

        return true;
    }

    /// <summary>Forgets what was done long ago.</summary>
    public void Tidy()
    {
        foreach (var (name, times) in uses)
        {
            if (!times.Exists(IsFresh))
            {
                uses.Remove(name);
            }
        }
    }

    private bool HasMore(string name) => !(uses.GetValueOrDefault(name)?.Count(IsFresh) >= most);

    private void Count(string name)
    {
        if (!uses.TryGetValue(name, out var times))
        {
            uses[name] = times = [];
        }

        times.RemoveAll(t => !IsFresh(t));
        times.Add(time.GetTimestamp());
    }

    private bool IsFresh(long use) => time.GetElapsedTime(use) < span;
}
