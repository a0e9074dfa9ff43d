using System.Text.Json;

namespace Velmora.Protocol;

/// <summary>
/// An object in a configuration document. A single value that is absent reads as null; a list that is absent, and whatever is of
/// another kind than asked for, throws an <see cref="InvalidDataException"/>. Numbers are converted to the kind asked for.
/// </summary>
public readonly struct ConfigJson
{
    private readonly JsonElement json;

    private ConfigJson(JsonElement json) => this.json = json.ValueKind == JsonValueKind.Object ? json : throw Wrong(json.ValueKind, "an object");

    public static ConfigJson Parse(string text) => new(Element(text));

    /// <summary>For a document that is a list of objects.</summary>
    public static ConfigJson[] ParseRows(string text) => List(Element(text), static value => new ConfigJson(value));

    public bool Has(string key) => Find(key) != null;

    public int? Int(string key) => Find(key) is { } value ? Int(value) : null;
    public long? Long(string key) => Find(key) is { } value ? Long(value) : null;
    public double? Number(string key) => Find(key) is { } value ? Number(value) : null;
    public string? Text(string key) => Find(key) is { } value ? Text(value) : null;

    public bool? Bool(string key) => Find(key) is not { } value ? null
        : value.ValueKind is JsonValueKind.True or JsonValueKind.False ? value.GetBoolean() : throw Wrong(value.ValueKind, "yes or no");

    public ConfigJson Object(string key) => new(Find(key) ?? throw Absent(key));

    public ConfigJson[] Rows(string key) => List(key, static value => new ConfigJson(value));
    public int[] Ints(string key) => List(key, Int);
    public long[] Longs(string key) => List(key, Long);
    public string[] Texts(string key) => List(key, Text);
    public string[][] TextLists(string key) => List(key, static value => List(value, Text));

    /// <summary>A list of rewards.</summary>
    public Gift[] Gifts(string key) => [.. Rows(key).Select(static g => g.Gift())];

    /// <summary>A list of things that only tell their number.</summary>
    public int[] Ids(string key) => [.. Rows(key).Select(static r => r.Int("Id") ?? 0)];

    /// <summary>This object is a reward.</summary>
    public Gift Gift() => new((GiftType)(Int("GiftType") ?? 0), Int("Value") ?? 0);

    /// <summary>The text that was read.</summary>
    public override string ToString() => json.GetRawText();

    private static JsonElement Element(string text)
    {
        try
        {
            return JsonElement.Parse(text);
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"This is no JSON: {e.Message}", e);
        }
    }

    private JsonElement? Find(string key)
    {
        try
        {
            return json.TryGetProperty(key, out var value) && value.ValueKind != JsonValueKind.Null ? value : null;
        }
        catch (InvalidOperationException e)
        {
            throw HalfCharacter(e);
        }
    }

    private T[] List<T>(string key, Func<JsonElement, T> item) => List(Find(key) ?? throw Absent(key), item);

    private static T[] List<T>(JsonElement list, Func<JsonElement, T> item) =>
        list.ValueKind == JsonValueKind.Array ? [.. list.EnumerateArray().Select(item)] : throw Wrong(list.ValueKind, "a list");

    private static int Int(JsonElement value) => Long(value) is >= int.MinValue and <= int.MaxValue and var n ? (int)n : throw new InvalidDataException($"{value} is too large.");

    private static long Long(JsonElement value)
    {
        double number = Number(value);
        return value.TryGetInt64(out long whole) ? whole : Math.Abs(number) < long.MaxValue ? (long)number : throw new InvalidDataException($"{value} is too large.");
    }

    private static double Number(JsonElement value) =>
        value.ValueKind != JsonValueKind.Number ? throw Wrong(value.ValueKind, "a number")
        : value.GetDouble() is var number && double.IsFinite(number) ? number
        : throw new InvalidDataException($"{value} is too large.");

    private static string Text(JsonElement value)
    {
        try
        {
            return value.ValueKind == JsonValueKind.String ? value.GetString()! : throw Wrong(value.ValueKind, "a text");
        }
        catch (InvalidOperationException e)
        {
            throw HalfCharacter(e);
        }
    }

    /// <summary>JSON may escape half of a surrogate pair, which the parser lets pass until the text is read.</summary>
    private static InvalidDataException HalfCharacter(InvalidOperationException e) => new("A text has half a character.", e);

    private static InvalidDataException Absent(string key) => new($"\"{key}\" is missing.");

    private static InvalidDataException Wrong(JsonValueKind kind, string wanted) => new($"{kind} stands where {wanted} belongs.");
}
