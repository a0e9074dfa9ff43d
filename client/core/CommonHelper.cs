using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

public static class CommonHelper
{
    private static readonly (long Value, string Suffix)[] Units = [(1_000_000_000, "B"), (1_000_000, "M"), (1_000, "K")];

    /// <summary>Short form of an amount with at most two decimals, cut and not rounded: nobody sees more than they have.</summary>
    public static string CoinToString(long amount)
    {
        var (unit, suffix) = Array.Find(Units, u => amount / u.Value != 0);
        if (unit == 0)
        {
            return amount.ToString(CultureInfo.InvariantCulture);
        }

        long hundredths = Math.Abs(amount % unit / (unit / 100));
        string decimals = hundredths == 0 ? "" : "." + hundredths.ToString("00", CultureInfo.InvariantCulture).TrimEnd('0');
        return (amount / unit).ToString(CultureInfo.InvariantCulture) + decimals + suffix;
    }

    /// <summary>Folds a name for searching: without accents and case, and without spaces if wanted.</summary>
    public static string NormalizeString(string? text, bool containsSpace) =>
        containsSpace ? FoldedText.Of(text ?? "") : FoldedText.Of(text ?? "").Replace(" ", "", StringComparison.Ordinal);
}
