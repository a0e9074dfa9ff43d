using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Callbacks by what they listen to, for the whole run. The mistake of one is logged and keeps nothing from the others.</summary>
internal sealed class Listeners<TKey, TCallback>
    where TKey : notnull
    where TCallback : Delegate
{
    private readonly Dictionary<TKey, List<TCallback>> all = [];

    public void Add(TKey key, TCallback listener) => (all.TryGetValue(key, out var list) ? list : all[key] = []).Add(listener);

    /// <param name="call">Calls one of them with what there is to tell.</param>
    public void CallAll(TKey key, Action<TCallback> call)
    {
        foreach (var listener in all.GetValueOrDefault(key)?.ToArray() ?? [])
        {
            try
            {
                call(listener);
            }
            catch (Exception e)
            {
                Log.Error(e, $"A listener to {key}");
            }
        }
    }
}
