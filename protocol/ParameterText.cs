/*
 * Writes parameter maps as one line of text, for reading and not for parsing back. Both public
 * methods run through the private Of, which handles the entries and calls Value for what they
 * hold; Value calls Of again for a map inside a map. The hide flag goes along at each step, so
 * nested maps are masked by the same keys.
 */
using System.Globalization;
using System.Text;

namespace Velmora.Protocol;

/// <summary>Parameter maps as text.</summary>
public static class ParameterText
{
    /// <summary>
    /// Only the number of a key is compared, so an entry with one of these numbers is masked
    /// whatever kind of message its map belongs to.
    /// </summary>
    private static readonly HashSet<byte> Secret =
    [
        RoomKey.Password, ShopKey.Receipt, PlayerParameterCode.UserEmail, PlayerParameterCode.PinCode, PlayerParameterCode.Password, PlayerParameterCode.Token,
        PlayerParameterCode.NewPassword, PlayerParameterCode.SigningKey, PlayerParameterCode.SignInProof, PlayerParameterCode.WebCredential,
    ];

    /// <summary>Each entry as "{key:(kind)value}, "; values of rarer kinds all read "(valueType)UNKNOWN".</summary>
    public static string Of(IReadOnlyDictionary<byte, object?>? map) => Of(map, hide: false);

    /// <summary>The same for a log: passwords, keys, tokens, PINs, addresses and receipts read "***".</summary>
    public static string ForLog(IReadOnlyDictionary<byte, object?>? map) => Of(map, hide: true);

    /// <summary>
    /// No map gives "{}", an empty one gives "". The separator also follows the last entry: key 1
    /// with the int 5 reads "{1:(int)5}, ".
    /// </summary>
    private static string Of(IReadOnlyDictionary<byte, object?>? map, bool hide)
    {
        if (map == null)
        {
            return "{}";
        }

        var text = new StringBuilder();
        foreach (var (key, value) in map)
        {
            text.Append('{').Append(key).Append(':').Append(hide && Secret.Contains(key) ? "***" : Value(value, hide)).Append("}, ");
        }

        return text.ToString();
    }

    /// <summary>
    /// The case for string[] must stay ahead of object?[], which would match it too. An int[] is no
    /// object?[] and falls to the last case. An array of 1 and null reads "(object[])[(int)1, null,
    /// ]".
    /// </summary>
    private static string Value(object? value, bool hide) => value switch
    {
        null => "null",
        byte v => $"(byte){v}",
        short v => string.Create(CultureInfo.InvariantCulture, $"(short){v}"),
        int v => string.Create(CultureInfo.InvariantCulture, $"(int){v}"),
        long v => string.Create(CultureInfo.InvariantCulture, $"(long){v}"),
        float v => string.Create(CultureInfo.InvariantCulture, $"(float){v}"),
        double v => string.Create(CultureInfo.InvariantCulture, $"(double){v}"),
        char v => $"(char){v}",
        string v => $"(string){v}",
        bool v => $"(bool){v}",
        string[] => "(valueType)UNKNOWN",
        object?[] v => $"(object[])[{string.Concat(v.Select(x => Value(x, hide) + ", "))}]",
        IReadOnlyDictionary<byte, object?> v => $"(Dictionary<byte, object>){Of(v, hide)}",
        _ => "(valueType)UNKNOWN",
    };
}
