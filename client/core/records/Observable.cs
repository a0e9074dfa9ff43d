namespace Velmora.Client;

/// <summary>
/// The two setters of the records, which store first and tell then:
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
}
