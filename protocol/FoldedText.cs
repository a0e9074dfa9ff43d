using System.Text;

namespace Velmora.Protocol;

/// <summary>Names as people type them into a search: without accents and capitals. Client and server find the same.</summary>
public static class FoldedText
{
    public static string Of(string text)
    {
        var folded = new StringBuilder(text.Length);
        foreach (char c in Whole(text).Normalize(NormalizationForm.FormD).ToLowerInvariant())
        {
            if (c is not (>= '\u0300' and <= '\u036F'))
            {
                folded.Append(c == 'đ' ? 'd' : c);
            }
        }

        return folded.ToString();
    }

    /// <summary>Without halves of characters, and codes that are none: they can't be taken apart.</summary>
    internal static string Whole(string text) => string.Concat(text.EnumerateRunes().Where(static r =>
        r != Rune.ReplacementChar && (r.Value & 0xFFFE) != 0xFFFE && r.Value is not (>= 0xFDD0 and <= 0xFDEF)));
}
