using System.Net;
using System.Net.Sockets;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// How often something may be done in a while, counted for each name: that of a player, an address, a device. It lives in memory: after a
/// restart all begin anew.
/// </summary>
internal sealed class Quota(TimeProvider time, int most, TimeSpan span)
{
    private const int FewNames = 1000;

    private readonly Dictionary<string, List<long>> uses = [];
    private int mostNames = FewNames;

    /// <summary>Of something that may be done once in a while.</summary>
    public Quota(TimeProvider time, TimeSpan pause)
        : this(time, 1, pause)
    {
    }

    /// <summary>The name for all who come from one place: a household has one address, or countless ones of IPv6 that begin alike.</summary>
    public static string PlaceOf(string address) =>
        !IPAddress.TryParse(address, out var parsed) ? address
        : parsed is { AddressFamily: AddressFamily.InterNetworkV6, IsIPv4MappedToIPv6: false } ? Convert.ToHexString(parsed.GetAddressBytes().AsSpan(0, 8))
        : TcpLink.Told(parsed);

    /// <summary>Counts a use, unless there is none left.</summary>
    public bool TryUse(string name) => TryUse((this, name));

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

    private bool HasMore(string name) => !(uses.GetValueOrDefault(name)?.Count(IsFresh) >= most);

    private void Count(string name)
    {
        if (!uses.TryGetValue(name, out var times))
        {
            if (uses.Count >= mostNames)
            {
                Tidy();
            }

            uses[name] = times = [];
        }

        times.RemoveAll(t => !IsFresh(t));
        times.Add(time.GetTimestamp());
    }

    /// <summary>Forgets what was done long ago.</summary>
    private void Tidy()
    {
        foreach (var (name, times) in uses)
        {
            if (!times.Exists(IsFresh))
            {
                uses.Remove(name);
            }
        }

        mostNames = Math.Max(FewNames, 2 * uses.Count);
    }

    private bool IsFresh(long use) => time.GetElapsedTime(use) < span;
}
