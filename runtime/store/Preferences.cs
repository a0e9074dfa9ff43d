using System.Text.Encodings.Web;
using System.Text.Json;

namespace Velmora.Runtime;

/// <summary>
/// Small values by key that outlast a run. Changes reach the disk within half a second, a burst of them as one write;
/// <see cref="Save"/> writes at once. From any thread.
/// </summary>
public sealed class Preferences : IDisposable
{
    private static readonly TimeSpan Gather = TimeSpan.FromSeconds(0.5);
    private static readonly JsonWriterOptions Readable = new() { Indented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
    private readonly Dictionary<string, object> values = [];
    private readonly Lock valuesLock = new();
    private readonly Lock fileLock = new();
    private readonly PrivateFile? file;
    private readonly Timer timer;
    private bool changed;
    private bool awaitsTimer;

    /// <summary>Without a file the values live in memory, as tests want them.</summary>
    public Preferences(PrivateFile? file = null)
    {
        this.file = file;
        timer = new Timer(_ => Save());
        Load();
    }

    /// <summary>The player's settings and notes, in plain text.</summary>
    public static Preferences Current { get; set; } = new();

    /// <summary>What gives access to an account: encrypted on the disk.</summary>
    public static Preferences Protected { get; set; } = new();

    public bool Has(string key)
    {
        lock (valuesLock)
        {
            return values.ContainsKey(key);
        }
    }

    public int GetInt(string key, int absent = 0) => GetLong(key, absent) is >= int.MinValue and <= int.MaxValue and var value ? (int)value : absent;

    public long GetLong(string key, long absent = 0) => Get(key) switch
    {
        long value => value,
        double value when value == Math.Truncate(value) && Math.Abs(value) < long.MaxValue => (long)value,
        _ => absent,
    };

    public float GetFloat(string key, float absent = 0) => Get(key) switch { double value => (float)value, long value => value, _ => absent };

    public string GetText(string key, string absent = "") => Get(key) as string ?? absent;

    public bool GetBool(string key, bool absent = false) => Get(key) as bool? ?? absent;

    public void Set(string key, long value) => Put(key, value);
    public void Set(string key, double value) => Put(key, double.IsFinite(value) ? value : throw new ArgumentOutOfRangeException(nameof(value)));
    public void Set(string key, string value) => Put(key, value);
    public void Set(string key, bool value) => Put(key, value);

    public void Delete(string key)
    {
        lock (valuesLock)
        {
            if (values.Remove(key))
            {
                Touch();
            }
        }
    }

    /// <param name="isKept">Told a key: whether it stays.</param>
    public void Clear(Predicate<string>? isKept = null)
    {
        lock (valuesLock)
        {
            foreach (string key in values.Keys.Where(k => isKept?.Invoke(k) != true))
            {
                values.Remove(key);
            }

            Touch();
        }
    }

    /// <summary>Writes now what has changed; false when the disk refused it, and then the next change or call tries again.</summary>
    public bool Save()
    {
        lock (fileLock)
        {
            byte[] text;
            lock (valuesLock)
            {
                awaitsTimer = false;
                if (!changed || file == null)
                {
                    return true;
                }

                changed = false;
                text = Write();
            }

            try
            {
                file.Write(text);
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Error(e, "Preferences could not be saved");
                lock (valuesLock)
                {
                    changed = true;
                }

                return false;
            }
        }
    }

    public void Dispose()
    {
        timer.Dispose();
        Save();
    }

    private object? Get(string key)
    {
        lock (valuesLock)
        {
            return values.GetValueOrDefault(key);
        }
    }

    private void Put(string key, object value)
    {
        lock (valuesLock)
        {
            if (!value.Equals(values.GetValueOrDefault(key)))
            {
                values[key] = value;
                Touch();
            }
        }
    }

    private void Touch()
    {
        changed = true;
        if (!awaitsTimer && file != null)
        {
            awaitsTimer = true;
            timer.Change(Gather, Timeout.InfiniteTimeSpan);
        }
    }

    private void Load()
    {
        try
        {
            if (file?.Read() is { } text)
            {
                Read(text);
            }
        }
        catch (Exception e) when (e is JsonException or InvalidDataException)
        {
            values.Clear();
            SetAside(file!);
        }
    }

    private static void SetAside(PrivateFile file)
    {
        try
        {
            Log.Warn($"{file.Name} is damaged: it is set aside and a new one is started.");
            file.SetAside();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, $"{file.Name} could not be set aside");
        }
    }

    private void Read(byte[] text)
    {
        using var document = JsonDocument.Parse(text);
        if (document.RootElement.ValueKind != JsonValueKind.Object)
        {
            throw new JsonException("Not an object.");
        }

        foreach (var entry in document.RootElement.EnumerateObject())
        {
            values[entry.Name] = entry.Value.ValueKind switch
            {
                JsonValueKind.True => true,
                JsonValueKind.False => false,
                JsonValueKind.Number => entry.Value.TryGetInt64(out long whole) ? (object)whole : entry.Value.GetDouble(),
                JsonValueKind.String => entry.Value.GetString()!,
                _ => throw new JsonException("Not a plain value."),
            };
        }
    }

    private byte[] Write()
    {
        using var text = new MemoryStream();
        using (var json = new Utf8JsonWriter(text, Readable))
        {
            json.WriteStartObject();
            foreach (var (key, value) in values)
            {
                json.WritePropertyName(key);
                switch (value)
                {
                    case bool flag:
                        json.WriteBooleanValue(flag);
                        break;
                    case long whole:
                        json.WriteNumberValue(whole);
                        break;
                    case double number:
                        json.WriteNumberValue(number);
                        break;
                    default:
                        json.WriteStringValue((string)value);
                        break;
                }
            }

            json.WriteEndObject();
        }

        return text.ToArray();
    }
}
