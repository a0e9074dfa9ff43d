namespace Velmora.Client;

/// <summary>
/// The two setters of the records, which store first and tell then, and the way to hear them:
/// <c>public int Gem { get; set => Observable.Set(ref field, value, OnUpdateGem); }</c>
/// </summary>
internal static class Observable
{
    /// <summary>Tells of every set, also of an equal value.</summary>
    public static void Set<T>(ref T stored, T value, Action? told)
    {
        stored = value;
        told?.Invoke();
    }

    /// <summary>Tells only of another value.</summary>
    public static void Change<T>(ref T stored, T value, Action? told)
    {
        if (!EqualityComparer<T>.Default.Equals(stored, value))
        {
            Set(ref stored, value, told);
        }
    }

    /// <summary>
    /// For a view that shows first one record, then another: ends with the one that it held and begins with the next, also none.
    /// <c>private UserVip? vip { get; set => Observable.Follow(ref field, value, v => v.OnUpdateExp += Draw, v => v.OnUpdateExp -= Draw); }</c>
    /// </summary>
    public static void Follow<T>(ref T? held, T? next, Action<T> begin, Action<T> end)
        where T : class
    {
        if (held == next)
        {
            return;
        }

        if (held != null)
        {
            end(held);
        }

        held = next;
        if (next != null)
        {
            begin(next);
        }
    }
}
