namespace Velmora.Protocol;

/// <summary>Reads the rows of the staff's lists by position. A value of another kind than agreed makes the whole answer worth nothing.</summary>
public static class StaffRow
{
    /// <summary>A text, which may be missing.</summary>
    public static string Text(this object?[] row, int at) => at < row.Length && row[at] is null ? "" : row.Value<string>(at);

    public static int Int(this object?[] row, int at) => row.Value<int>(at);
    public static long Long(this object?[] row, int at) => row.Value<long>(at);
    public static byte Byte(this object?[] row, int at) => row.Value<byte>(at);
    public static bool Flag(this object?[] row, int at) => row.Value<bool>(at);

    /// <summary>A whole number of either length; 0 for anything else.</summary>
    public static long Score(this object?[] row, int at) => row.ElementAtOrDefault(at) switch { int number => number, long number => number, _ => 0 };

    /// <summary>A whole number of any kind; 0 for anything else.</summary>
    public static long Number(this object?[] row, int at) => row.ElementAtOrDefault(at) switch { byte number => number, short number => number, _ => row.Score(at) };

    /// <summary>A list within the row, empty where it is missing.</summary>
    public static object?[] List(this object?[] row, int at) => at < row.Length && row[at] is null ? [] : row.Value<object?[]>(at);

    /// <summary>Rows within the row.</summary>
    public static IEnumerable<object?[]> Rows(this object?[] row, int at) => row.List(at).Select((_, i) => row.List(at).Value<object?[]>(i));

    /// <summary>Texts within the row, none where they are missing.</summary>
    public static string[] Texts(this object?[] row, int at) => at < row.Length && row[at] is null ? [] : row.Value<string[]>(at);

    private static T Value<T>(this object?[] row, int at) => at < row.Length && row[at] is T value ? value : throw new InvalidDataException($"Position {at} of a row is no {typeof(T).Name}.");
}
