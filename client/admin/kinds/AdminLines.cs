using System.Globalization;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What staff read in a box or beside the buttons: a name and a value in each line.</summary>
internal static class AdminLines
{
    /// <param name="lines">The key of each name, and the value.</param>
    public static string Write(params IEnumerable<(string Caption, string Value)> lines) => string.Join('\n', lines.Select(static l => $"{LocalizationManager.Written(l.Caption)}: {l.Value}"));

    public static string Of(bool value) => LocalizationManager.GetText(value ? "adtool_yes" : "adtool_no");

    public static string Of(long count) => count.ToString("N0", CultureInfo.CurrentCulture);

    /// <summary>A number with its part of the whole.</summary>
    public static string Part(int count, int total) => string.Create(CultureInfo.CurrentCulture, $"{count:N0} ({(total == 0 ? 0 : (float)count / total * 100):F2}%)");

    /// <summary>A reward in words, as "50K coins".</summary>
    public static string Of(GiftType type, long value) => $"{CommonHelper.CoinToString(value)} {NameOf(type)}";

    private static string NameOf(GiftType type) => type switch
    {
        GiftType.Trophies => LocalizationManager.GetText("report_trophy"),
        GiftType.VipCoin => LocalizationManager.GetText("report_vipcoin"),
        _ => type.Currency() is { } currency && ChangeCurrencyUserPopup.Kinds.TryGetValue(currency, out var kind) ? LocalizationManager.GetText(kind.Caption) : $"{type}",
    };
}
