using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Reads values of a parameter map; one of another kind throws an <see cref="InvalidDataException"/>.</summary>
internal static class WireValue
{
    /// <summary>Reads a value that must be there.</summary>
    public static T Need<T>(this CustomParameter message, byte key) => Of<T>(message.Parameters.GetValueOrDefault(key));

    public static T Of<T>(object? value) => value is T typed ? typed : throw Wrong(value);

    /// <summary>Any kind of whole number: the same key comes as a byte in one message and as an int in another.</summary>
    public static long Long(object? value) => value switch
    {
        byte n => n,
        short n => n,
        int n => n,
        long n => n,
        _ => throw Wrong(value),
    };

    public static int Int(object? value) => Long(value) is >= int.MinValue and <= int.MaxValue and var n ? (int)n : throw Wrong(value);

    public static T[] List<T>(object? value, Func<object?, T> item) => Array.ConvertAll(Of<object?[]>(value), x => item(x));

    public static object?[] List<T>(T[] items, Func<T, object?> item) => Array.ConvertAll(items, x => item(x));

    /// <summary>A list with a meaning for each place.</summary>
    public static object?[] Row(object? value, int length) => Of<object?[]>(value) is var row && row.Length >= length ? row : throw Wrong(value);

    public static T Name<T>(object? value)
        where T : struct, Enum => Enum.TryParse<T>(Of<string>(value), ignoreCase: true, out var name) && Enum.IsDefined(name) ? name : throw Wrong(value);

    private static InvalidDataException Wrong(object? value) => new($"A value of kind {value?.GetType().Name ?? "null"} makes no sense here.");
}
