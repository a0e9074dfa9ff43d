using System.Collections;

namespace Velmora.Client;

/// <summary>One key of a record: how its value is written and read.</summary>
public interface IRecordKey<in T>
{
    byte Key { get; }

    /// <summary>Null leaves the key out of the map.</summary>
    object? Write(T record);

    /// <summary>Checks the value and returns the action that stores it. So nothing is stored of a map that has a fault anywhere.</summary>
    Action<T> Read(object? value, bool isWhole);

    /// <summary>What to do when a whole record comes without the key; null where that is a fault.</summary>
    Action<T>? Absent { get; }
}

/// <summary>
/// How a record travels: a line for each key, with its kind, its member and what it means when the key is absent. Numbers are
/// written in exactly the kind that the line names and read from any kind of whole number.
/// </summary>
public sealed class RecordMap<T> : IEnumerable<IRecordKey<T>>
{
    private readonly List<IRecordKey<T>> keys = [];

    /// <summary>Takes in a whole record, as a login brings it. At a fault it throws an <see cref="InvalidDataException"/> and the record stays as it was.</summary>
    public void Fill(T record, IReadOnlyDictionary<byte, object?> map) => Check(map)(record);

    /// <summary>
    /// The first half of <see cref="Fill"/>, for a message that fills several records: returns the action that stores the map, to be called once all
    /// of them are checked.
    /// </summary>
    public Action<T> Check(IReadOnlyDictionary<byte, object?> map) => Read(map, isWhole: true);

    /// <summary>Takes in the keys that are there, as an event tells what changed. A fault is treated as in <see cref="Fill"/>.</summary>
    public void Merge(T record, IReadOnlyDictionary<byte, object?> map) => Read(map, isWhole: false)(record);

    public Dictionary<byte, object?> Write(T record)
    {
        var map = new Dictionary<byte, object?>(keys.Count);
        foreach (var key in keys)
        {
            if (key.Write(record) is { } value)
            {
                map[key.Key] = value;
            }
        }

        return map;
    }

    /// <summary>The keys of the record that this one is derived from.</summary>
    public RecordMap<T> And(IEnumerable<IRecordKey<T>> more)
    {
        keys.AddRange(more);
        return this;
    }

    public RecordMap<T> Byte(byte key, Func<T, int> get, Action<T, int> set) => Value(key, r => (byte)get(r), WireValue.Int, set);
    public RecordMap<T> Int(byte key, Func<T, int> get, Action<T, int> set) => Value(key, r => get(r), WireValue.Int, set);
    public RecordMap<T> Long(byte key, Func<T, long> get, Action<T, long> set) => Value(key, r => get(r), WireValue.Long, set);
    public RecordMap<T> Bool(byte key, Func<T, bool> get, Action<T, bool> set) => Value(key, r => get(r), WireValue.Of<bool>, set);
    public RecordMap<T> Text(byte key, Func<T, string> get, Action<T, string> set) => Value(key, get, WireValue.Of<string>, set);

    /// <summary>A list of whole numbers.</summary>
    public RecordMap<T> Ints(byte key, Func<T, int[]> get, Action<T, int[]> set) =>
        Value(key, r => WireValue.List(get(r), static n => n), static value => WireValue.List(value, WireValue.Int), set);

    /// <summary>Anything else: <paramref name="read"/> throws an <see cref="InvalidDataException"/> at a value that makes no sense.</summary>
    public RecordMap<T> Value<TValue>(byte key, Func<T, object?> write, Func<object?, TValue> read, Action<T, TValue> set) => Add(key, write, (value, _) =>
    {
        var checkedValue = read(value);
        return r => set(r, checkedValue);
    });

    /// <summary>A record within the record, as a map under the key.</summary>
    public RecordMap<T> Record<TInner>(byte key, Func<T, TInner> get, RecordMap<TInner> inner) => Add(key, r => inner.Write(get(r)), (value, isWhole) =>
    {
        var store = inner.Read(WireValue.Of<Dictionary<byte, object?>>(value), isWhole);
        return r => store(get(r));
    });

    /// <summary>The key added last may be absent: the record then keeps its value.</summary>
    public RecordMap<T> OrKept() => OrElse(static _ => { });

    /// <summary>The key added last may be absent, and then counts as this value.</summary>
    public RecordMap<T> Or(object value) => OrElse(keys[^1].Read(value, isWhole: true));

    /// <summary>The key added last is only written for a record of which this is true.</summary>
    public RecordMap<T> When(Func<T, bool> has)
    {
        var line = (Line)keys[^1];
        keys[^1] = line with { Writer = r => has(r) ? line.Writer(r) : null };
        return this;
    }

    /// <summary>Called after the value of the key added last has been stored.</summary>
    public RecordMap<T> Then(Action<T> next)
    {
        var key = keys[^1];
        keys[^1] = new Line(
            key.Key,
            key.Write,
            (value, isWhole) =>
            {
                var store = key.Read(value, isWhole);
                return r =>
                {
                    store(r);
                    next(r);
                };
            },
            key.Absent);
        return this;
    }

    public IEnumerator<IRecordKey<T>> GetEnumerator() => keys.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private RecordMap<T> OrElse(Action<T> absent)
    {
        keys[^1] = (Line)keys[^1] with { Absent = absent };
        return this;
    }

    private RecordMap<T> Add(byte key, Func<T, object?> write, Func<object?, bool, Action<T>> read)
    {
        keys.Add(new Line(key, write, read, null));
        return this;
    }

    private Action<T> Read(IReadOnlyDictionary<byte, object?> map, bool isWhole)
    {
        var stores = new List<Action<T>>(keys.Count);
        foreach (var key in keys)
        {
            if (map.TryGetValue(key.Key, out object? value))
            {
                stores.Add(key.Read(value, isWhole));
            }
            else if (isWhole)
            {
                stores.Add(key.Absent ?? throw new InvalidDataException($"Key {key.Key} of a {typeof(T).Name} is missing."));
            }
        }

        return record => stores.ForEach(store => store(record));
    }

    private sealed record Line(byte Key, Func<T, object?> Writer, Func<object?, bool, Action<T>> Reader, Action<T>? Absent) : IRecordKey<T>
    {
        public object? Write(T record) => Writer(record);
        public Action<T> Read(object? value, bool isWhole) => Reader(value, isWhole);
    }
}
