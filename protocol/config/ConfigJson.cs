using System.Text.Json;

namespace Velmora.Protocol;

/// <summary>
/// An object in a configuration document. A single value that is absent reads as null; a list that is absent, and whatever is of
/// another kind than asked for, throws an <see cref="InvalidDataException"/>. Numbers are converted to the kind asked for.
/// </summary>
public readonly struct ConfigJson
{
    private readonly JsonElement json;

    /// <summary>Where in a strict document this object stands, as "Content[2]"; null in one that is not strict.</summary>
    private readonly string? place;

    private ConfigJson(JsonElement json, string? place) =>
        (this.json, this.place) = (json.ValueKind == JsonValueKind.Object ? json : throw Wrong(json.ValueKind, "an object"), place);

    /// <param name="isStrict">
    /// An empty row, one that lacks what it needs and a kind (of gift, of rarity) that there isn't are faults. Else they are passed on: a newer
    /// server may know better, and screens show it as well as they can.
    /// </param>
    public static ConfigJson Parse(string text, bool isStrict = false) => new(Element(text), isStrict ? "" : null);

    /// <summary>For a document that is a list of objects.</summary>
    public static ConfigJson[] ParseRows(string text, bool isStrict = false) => Rows(Element(text), isStrict ? "" : null);

    public bool Has(string key) => Find(key) != null;

    /// <summary>A strict document must have it.</summary>
    public bool HasNeeded(string key) => Has(key) || (place == null ? false : throw Absent(key));

    /// <param name="least">What a strict document must name at least.</param>
    public int? Int(string key, int? least = null)
    {
        int? number = Find(key) is { } value ? Int(value) : null;
        return place == null || least == null || number >= least ? number
            : throw (number == null ? Absent(key) : new InvalidDataException($"{PlaceOf(key)} is {number}, which is too few."));
    }

    public long? Long(string key) => Find(key) is { } value ? Long(value) : null;
    public double? Number(string key) => Find(key) is { } value ? Number(value) : null;

    /// <param name="isNeeded">A strict document must have it, and something in it.</param>
    public string? Text(string key, bool isNeeded = false)
    {
        string? text = Find(key) is { } value ? Text(value) : null;
        return isNeeded && place != null && string.IsNullOrEmpty(text) ? throw Absent(key) : text;
    }

    public bool? Bool(string key) => Find(key) is not { } value ? null
        : value.ValueKind is JsonValueKind.True or JsonValueKind.False ? value.GetBoolean() : throw Wrong(value.ValueKind, "yes or no");

    /// <summary>A member of an enumeration, by its number.</summary>
    public T? Kind<T>(string key)
        where T : struct, Enum => Int(key) is { } number ? Known((T)Enum.ToObject(typeof(T), number)) : null;

    /// <summary>The kind itself, if it may stand in this document.</summary>
    public T Known<T>(T kind)
        where T : struct, Enum => place == null || Enum.IsDefined(kind) ? kind : throw new InvalidDataException($"There is no {typeof(T).Name} {kind}.");

    public ConfigJson Object(string key) => new(Find(key) ?? throw Absent(key), place == null ? null : PlaceOf(key));

    public ConfigJson[] Rows(string key) => Rows(Find(key) ?? throw Absent(key), place == null ? null : PlaceOf(key));

    public int[] Ints(string key) => List(key, Int);
    public long[] Longs(string key) => List(key, Long);
    public string[] Texts(string key) => List(key, Text);
    public string[][] TextLists(string key) => List(key, static value => List(value, Text));

    /// <summary>A list of rewards.</summary>
    public Gift[] Gifts(string key) => [.. Rows(key).Select(static g => g.Gift())];

    /// <summary>A list of things that only tell their number.</summary>
    public int[] Ids(string key) => [.. Rows(key).Select(static r => r.Int("Id") ?? 0)];

    /// <summary>This object is a reward.</summary>
    public Gift Gift(string type = "GiftType", string value = "Value") => new(Kind<GiftType>(type) ?? GiftType.Coin, HasNeeded(value) ? Int(value) ?? 0 : 0);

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

    private static ConfigJson[] Rows(JsonElement list, string? place)
    {
        int count = 0;
        return List(list, value =>
        {
            string? at = place == null ? null : $"{place}[{count++}]";
            var row = new ConfigJson(value, at);
            return at == null || value.EnumerateObject().Any() ? row : throw new InvalidDataException($"{at} is empty.");
        });
    }

    private string PlaceOf(string key) => string.IsNullOrEmpty(place) ? key : $"{place}.{key}";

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

    private InvalidDataException Absent(string key) => new($"{PlaceOf(key)} is missing.");

    private static InvalidDataException Wrong(JsonValueKind kind, string wanted) => new($"{kind} stands where {wanted} belongs.");
}
