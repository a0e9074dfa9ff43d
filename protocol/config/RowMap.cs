namespace Velmora.Protocol;

/// <summary>
/// How a row of a configuration table is read: a line for each key. Everything is checked before anything is stored, so a document
/// with a fault (<see cref="InvalidDataException"/>) changes no row. A key that is absent leaves what the row holds, unless its line names another value.
/// </summary>
public sealed class RowMap<T>
    where T : class, new()
{
    private readonly List<Func<ConfigJson, T, bool, Action?>> keys = [];

    public RowMap<T> Int(string key, Action<T, int> set, int? absent = null) => Number(json => json.Int(key) ?? absent, set);
    public RowMap<T> Long(string key, Action<T, long> set) => Number(json => json.Long(key), set);
    public RowMap<T> Float(string key, Action<T, float> set) => Number(json => (float?)json.Number(key), set);
    public RowMap<T> Bool(string key, Action<T, bool> set, bool? absent = null) => Number(json => json.Bool(key) ?? absent, set);
    public RowMap<T> Text(string key, Action<T, string> set, string? absent = null) => Value(json => json.Text(key) ?? absent, set);

    /// <summary>A value of any other kind. When <paramref name="read"/> gives null, the row keeps what it has.</summary>
    public RowMap<T> Value<TValue>(Func<ConfigJson, TValue?> read, Action<T, TValue> set)
        where TValue : class => Add((json, row, _) => read(json) is { } value ? () => set(row, value) : null);

    /// <summary>Rows within the row. They are as many as the game ships with, and stay the same objects.</summary>
    public RowMap<T> Rows<TInner>(string key, RowMap<TInner> inner, Func<T, TInner[]> get, Action<T, TInner[]> set)
        where TInner : class, new() => Add((json, row, isNew) =>
        {
            if (!isNew)
            {
                return get(row).Length == 0 ? null : inner.Overlay(get(row), json.Rows(key));
            }

            var rows = json.Has(key) ? inner.Build(json.Rows(key)) : [];
            return () => set(row, rows);
        });

    /// <summary>New rows, one for each object.</summary>
    public T[] Build(IEnumerable<ConfigJson> rows) => [.. rows.Select(Build)];

    public T Build(ConfigJson json)
    {
        var row = new T();
        Read(json, row, isNew: true)();
        return row;
    }

    /// <summary>Lays each object over the row in its place and ignores those beyond the last row. Returns the action that stores all of it.</summary>
    public Action Overlay(IReadOnlyList<T> rows, IEnumerable<ConfigJson> objects)
    {
        Action[] stores = [.. objects.Zip(rows, Overlay)];
        return () => Array.ForEach(stores, static store => store());
    }

    /// <summary>As <see cref="Overlay(IReadOnlyList{T}, IEnumerable{ConfigJson})"/>, and then there are as many rows as objects.</summary>
    public Action Fit(List<T> rows, IReadOnlyCollection<ConfigJson> objects)
    {
        var (store, more) = (Overlay(rows, objects), Build(objects.Skip(rows.Count)));
        return () =>
        {
            store();
            rows.RemoveRange(Math.Min(objects.Count, rows.Count), Math.Max(0, rows.Count - objects.Count));
            rows.AddRange(more);
        };
    }

    public Action Overlay(ConfigJson json, T row) => Read(json, row, isNew: false);

    private Action Read(ConfigJson json, T row, bool isNew)
    {
        Action?[] stores = [.. keys.Select(key => key(json, row, isNew))];
        return () => Array.ForEach(stores, static store => store?.Invoke());
    }

    private RowMap<T> Number<TValue>(Func<ConfigJson, TValue?> read, Action<T, TValue> set)
        where TValue : struct => Add((json, row, _) => read(json) is { } value ? () => set(row, value) : null);

    private RowMap<T> Add(Func<ConfigJson, T, bool, Action?> key)
    {
        keys.Add(key);
        return this;
    }
}
