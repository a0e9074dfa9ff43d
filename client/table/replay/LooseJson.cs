/*
 * Every reader goes through At, whose default element has the kind Undefined. Looking into that
 * gives the same again, so calls can be chained through missing levels without a check at each.
 */
using System.Text.Json;

namespace Velmora.Client;

/// <summary>Reads what may be damaged: whatever is missing or of another kind counts as nothing.</summary>
internal static class LooseJson
{
    public static JsonElement At(this JsonElement json, string name) => json.ValueKind == JsonValueKind.Object && json.TryGetProperty(name, out var value) ? value : default;

    public static string Text(this JsonElement json, string name) => json.At(name) is { ValueKind: JsonValueKind.String } text ? text.GetString()! : "";

    /// <summary>
    /// A number that is no whole long is read as a double and cut towards zero: 2.7 gives 2.
    /// </summary>
    public static long Long(this JsonElement json, string name, long absent = 0) =>
        json.At(name) is not { ValueKind: JsonValueKind.Number } number ? absent : number.TryGetInt64(out long whole) ? whole : (long)number.GetDouble();

    public static int Int(this JsonElement json, string name, int absent = 0) => (int)json.Long(name, absent);

    public static byte Byte(this JsonElement json, string name) => (byte)json.Long(name);

    /// <summary>
    /// Only the literal true counts; a 1 or the text "true" reads as false.
    /// </summary>
    public static bool Bool(this JsonElement json, string name) => json.At(name).ValueKind == JsonValueKind.True;

    public static IEnumerable<JsonElement> Rows(this JsonElement json, string name) => json.At(name) is { ValueKind: JsonValueKind.Array } rows ? rows.EnumerateArray() : [];
}
