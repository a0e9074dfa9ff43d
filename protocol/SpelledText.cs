using System.Text;
using System.Text.RegularExpressions;

namespace Velmora.Protocol;

/// <summary>
/// A text in which the letters of words that are spelled out, as "t h i s" or "th.is", stand together again. Words that merely follow each other
/// stay apart.
/// </summary>
/// <param name="Places">Where each character stood.</param>
internal sealed partial record SpelledText(string Text, int[] Places)
{
    /// <summary>Signs without a space join only what can't be two words.</summary>
    private const int ShortPart = 2;

    public static SpelledText Of(string text)
    {
        var (joined, places, end, length) = (new StringBuilder(), new List<int>(), 0, 0);
        foreach (var part in Parts().EnumerateMatches(text))
        {
            if (length == 0 || !AreOne(length, text.AsSpan(end, part.Index - end), part.Length))
            {
                Add(end, part.Index);
            }

            (end, length) = (part.Index + part.Length, part.Length);
            Add(part.Index, end);
        }

        Add(end, text.Length);
        return new(joined.ToString(), [.. places]);

        void Add(int from, int to)
        {
            joined.Append(text, from, to - from);
            places.AddRange(Enumerable.Range(from, to - from));
        }
    }

    /// <summary>Two runs of letters with something between them are parts of one word.</summary>
    private static bool AreOne(int before, ReadOnlySpan<char> between, int after) =>
        between.ContainsAny(' ', ',') ? Math.Max(before, after) == 1 : Math.Min(before, after) <= ShortPart;

    [GeneratedRegex(@"\p{L}+")]
    private static partial Regex Parts();
}
