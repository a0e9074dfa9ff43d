using System.Globalization;
using System.Text.Json;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The words of a mail, in the reader's language where it has them.</summary>
public static class MailTexts
{
    /// <summary>What stands for a large number, which each language writes in its own way.</summary>
    private static readonly string[] Counted = ["$score", "$points"];

    public static string Title(MailItem mail) => Of(mail, mail.Title);

    public static string Content(MailItem mail) => Of(mail, mail.Content);

    public static string Sent(MailItem mail) => CustomDateTime.ToPlayer(CustomDateTime.HereAt(mail.TsSend), hasYear: false);

    /// <summary>What goes into the texts. Whatever is no pair of texts is left out.</summary>
    internal static IEnumerable<(string Name, string Value)> Pairs(MailItem mail) => mail.Replaces.Select(ReadPair).Where(static p => p.Name.Length > 0);

    private static string Of(MailItem mail, string text)
    {
        if (!mail.IsLocalization)
        {
            return text;
        }

        string shown = LocalizationManager.Written(text);
        foreach (var (name, value) in Pairs(mail))
        {
            shown = shown.Replace(name, name[0] == '&' ? LocalizationManager.GetText(value) : Counted.Contains(name) ? Written(value) : value, StringComparison.Ordinal);
        }

        return shown;
    }

    private static string Written(string value) =>
        long.TryParse(value, NumberStyles.None, CultureInfo.InvariantCulture, out long number) ? number.ToString("N0", CultureInfo.CurrentCulture) : value;

    private static (string Name, string Value) ReadPair(string json)
    {
        try
        {
            using var pair = JsonDocument.Parse(json);
            return pair.RootElement is { ValueKind: JsonValueKind.Array } list && list.GetArrayLength() == 2 ? (list[0].GetString() ?? "", list[1].GetString() ?? "") : ("", "");
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            return ("", "");
        }
    }
}
