using System.Text.Json.Nodes;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>
/// What has changed in a player's own record and was not told yet: parts by their key, and each balance for itself. An answer
/// takes along what its client reads there; the rest follows in an event as soon as the operation is done. So all of it is told, once.
/// </summary>
public sealed class Changes(Account account)
{
    private readonly SortedSet<byte> parts = [];

    /// <summary>All of it, also what an answer has taken: staff who look at the game as this player get none.</summary>
    private readonly SortedSet<byte> shown = [];

    /// <summary>For an answer to which the client lets the balances fly: they stand under <see cref="Key.UserCurrency"/>.</summary>
    /// <param name="only">What the client reads there, if not all. <see cref="Key.UserCurrency"/> is every balance.</param>
    public Dictionary<byte, object?> ToFly(params ReadOnlySpan<byte> only)
    {
        IEnumerable<byte> read = only.Contains(Key.UserCurrency) ? [.. only, .. OwnRecord.Balances.Values] : only.ToArray();
        byte[] taken = only.IsEmpty ? [.. parts] : [.. parts.Intersect(read)];
        parts.ExceptWith(taken);
        return OwnRecord.Parts(account, taken);
    }

    /// <summary>For an answer of which the client stores the balances at once: they stand under <see cref="Key.UserCurrencyJson"/>.</summary>
    public Dictionary<byte, object?> ToStore(params ReadOnlySpan<byte> only)
    {
        var told = ToFly(only);
        if (told.Remove(Key.UserCurrency, out object? balances))
        {
            var json = new JsonObject();
            foreach (var (currency, key) in OwnRecord.Balances)
            {
                if (((Dictionary<byte, object?>)balances!).ContainsKey(key))
                {
                    json[currency.ToString()] = account[currency];
                }
            }

            told[Key.UserCurrencyJson] = json.ToJsonString();
        }

        return told;
    }

    /// <summary>For an answer of the web API: these balances, whether they changed or not.</summary>
    public JsonObject ToWeb(params ReadOnlySpan<CurrencyType> balances)
    {
        var json = new JsonObject();
        foreach (var currency in balances)
        {
            parts.Remove(OwnRecord.PartOf(currency));
            json[currency.ToString()] = account[currency];
        }

        return json;
    }

    internal void Add(ReadOnlySpan<byte> changed)
    {
        parts.UnionWith(changed.ToArray());
        shown.UnionWith(changed.ToArray());
    }

    /// <summary>The player learns of it in another way, as at the table.</summary>
    internal void Show(byte changed) => shown.Add(changed);

    internal void Clear()
    {
        parts.Clear();
        shown.Clear();
    }

    /// <summary>Tells the rest. Who is away hears of it with the next login.</summary>
    internal void Raise()
    {
        if (parts.Count > 0)
        {
            account.Session?.Raise(EventCode.OnPlayerInfomationChange, ToFly());
        }

        foreach (var view in account.Views)
        {
            view.Raise(EventCode.OnPlayerInfomationChange, OwnRecord.Parts(account, [.. shown]));
        }
    }
}
