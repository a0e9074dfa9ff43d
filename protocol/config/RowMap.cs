using System.Text.Json.Nodes;

namespace Velmora.Protocol;

/// <summary>How many rows a table has when a document lies over the one that the game ships with.</summary>
public enum RowCount
{
    /// <summary>As many as the document has.</summary>
    AsNamed,

    /// <summary>The document may have more, and those that it doesn't have stay.</summary>
    NoFewer,

    /// <summary>As many as the game ships with, whatever the document has.</summary>
    AsShipped,
}

/// <summary>
/// How a row of a configuration table is read: a line for each key. Everything is checked before anything is stored, so a document
/// with a fault (<see cref="InvalidDataException"/>) changes no row. A key that is absent leaves what the row holds, unless its line names another value.
/// </summary>
public sealed class RowMap<T>
    where T : class, new()
{
    private readonly List<Func<ConfigJson, T, bool, Action?>> keys = [];

    /// <summary>Each writes a key into a row that lacks it.</summary>
    private readonly List<Action<JsonObject, JsonObject?>> names = [];

    /// <param name="least">What the operator's rows must name at least.</param>
    public RowMap<T> Int(string key, Action<T, int> set, int? absent = null, int? least = null) => Name(key, static () => 0).Number(json => json.Int(key, least) ?? absent, set);

    public RowMap<T> Long(string key, Action<T, long> set) => Name(key, static () => 0).Number(json => json.Long(key), set);
    public RowMap<T> Float(string key, Action<T, float> set) => Name(key, static () => 0).Number(json => (float?)json.Number(key), set);
    public RowMap<T> Bool(string key, Action<T, bool> set, bool? absent = null) => Name(key, static () => false).Number(json => json.Bool(key) ?? absent, set);

    /// <param name="isNeeded">The operator's rows must name it.</param>
    public RowMap<T> Text(string key, Action<T, string> set, string? absent = null, bool isNeeded = false) =>
        Name(key, static () => "").Value(json => json.Text(key, isNeeded) ?? absent, set);

    /// <summary>A member of an enumeration, by its number.</summary>
    public RowMap<T> Kind<TKind>(string key, Action<T, TKind> set, TKind? absent = null)
        where TKind : struct, Enum => Name(key, static () => 0).Number(json => json.Kind<TKind>(key) ?? absent, set);

    /// <summary>A value of any other kind. When <paramref name="read"/> gives null, the row keeps what it has.</summary>
    public RowMap<T> Value<TValue>(Func<ConfigJson, TValue?> read, Action<T, TValue> set)
        where TValue : class => Add((json, row, _) => read(json) is { } value ? () => set(row, value) : null);

    /// <summary>Rows within the row. They are as many as the game ships with, and stay the same objects.</summary>
    public RowMap<T> Rows<TInner>(string key, RowMap<TInner> inner, Func<T, TInner[]> get, Action<T, TInner[]> set)
        where TInner : class, new()
    {
        names.Add((row, shipped) => inner.Complete(row[key] ??= new JsonArray(), shipped?[key], shipped == null ? RowCount.AsNamed : RowCount.AsShipped));
        return Add((json, row, isNew) =>
        {
            if (!isNew)
            {
                return get(row).Length == 0 ? null : inner.Overlay(get(row), json.Rows(key));
            }

            var rows = json.Has(key) ? inner.Build(json.Rows(key)) : [];
            return () => set(row, rows);
        });
    }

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

    /// <summary>
    /// Writes into the rows of a document what they don't name: as the shipped row in the same place has it, else 0, no or empty. A player's
    /// game, which keeps what isn't named, then has the same as any other.
    /// </summary>
    public void Complete(JsonNode? rows, JsonNode? shipped, RowCount count)
    {
        // What is no list, or no object, is refused when it is read.
        if (rows is not JsonArray list)
        {
            return;
        }

        var below = shipped as JsonArray ?? [];
        while (count != RowCount.AsNamed && list.Count < below.Count)
        {
            list.Add((JsonNode)new JsonObject());
        }

        while (count == RowCount.AsShipped && list.Count > below.Count)
        {
            list.RemoveAt(list.Count - 1);
        }

        for (int place = 0; place < list.Count; place++)
        {
            // An empty row that the game doesn't ship stays empty, and is refused when it is read.
            if (list[place] is JsonObject row && (row.Count > 0 || place < below.Count))
            {
                Complete(row, place < below.Count ? below[place] as JsonObject : null);
            }
        }
    }

    public void Complete(JsonObject row, JsonObject? shipped)
    {
        ConfigForms.AddMissing(row, shipped);
        names.ForEach(name => name(row, shipped));
    }

    private Action Read(ConfigJson json, T row, bool isNew)
    {
        Action?[] stores = [.. keys.Select(key => key(json, row, isNew))];
        return () => Array.ForEach(stores, static store => store?.Invoke());
    }

    private RowMap<T> Name(string key, Func<JsonNode> usual)
    {
        names.Add((row, _) => row[key] ??= usual());
        return this;
    }

    private RowMap<T> Number<TValue>(Func<ConfigJson, TValue?> read, Action<T, TValue> set)
        where TValue : struct => Add((json, row, _) => read(json) is { } value ? () => set(row, value) : null);

    private RowMap<T> Add(Func<ConfigJson, T, bool, Action?> key)
    {
        keys.Add(key);
        return this;
    }
}
