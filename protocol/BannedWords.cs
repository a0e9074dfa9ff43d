namespace Velmora.Protocol;

/// <summary>
/// Words that nobody is to read. One is found in any capitals, however long its letters are drawn, and also inside of others; where it begins or
/// ends with a space, no further letter may stand there. What begins with a "!" is harmless, whatever word lies in it. Client and server find the same.
/// </summary>
public sealed class BannedWords(IEnumerable<string> words)
{
    private const char Harmless = '!';

    private readonly ILookup<char, string> banned = ByLetter(words.Where(static w => !w.StartsWith(Harmless)));
    private readonly ILookup<char, string> harmless = ByLetter(words.Where(static w => w.StartsWith(Harmless)).Select(static w => w[1..]));

    /// <summary>As they are written, spelled out or under accents that they don't have.</summary>
    public bool AreIn(string text)
    {
        text = ChatText.WordsOf(text);
        string spelled = SpelledText.Of(text).Text;
        return Find(text).Any() || Find(spelled).Any() || Find(FoldedText.Of(spelled)).Any();
    }

    /// <summary>Puts a sign over each character of those that are written as in the list.</summary>
    public string Cover(string text, char sign)
    {
        char[] shown = text.ToCharArray();
        foreach (var (start, end) in Find(ChatText.WordsOf(text)))
        {
            shown.AsSpan(start, end - start).Fill(sign);
        }

        return new(shown);
    }

    /// <summary>Puts a sign over the letters also of those that are spelled out. What stands between stays.</summary>
    public string CoverLetters(string text, char sign)
    {
        char[] shown = text.ToCharArray();
        var spelled = SpelledText.Of(ChatText.WordsOf(text));
        foreach (int place in Find(spelled.Text).SelectMany(w => spelled.Places[w.Start..w.End]).Where(i => char.IsLetter(text[i])))
        {
            shown[place] = sign;
        }

        return new(shown);
    }

    private IEnumerable<(int Start, int End)> Find(string text)
    {
        text = text.ToUpperInvariant();
        int harmlessEnd = 0;
        for (int start = 0; start < text.Length; start++)
        {
            harmlessEnd = Math.Max(harmlessEnd, EndOf(harmless, text, start));
            int end = EndOf(banned, text, start);
            if (end > harmlessEnd)
            {
                yield return (start, end);
                start = end - 1;
            }
        }
    }

    private static ILookup<char, string> ByLetter(IEnumerable<string> words) =>
        words.Where(static w => !string.IsNullOrWhiteSpace(w)).Select(static w => w.ToUpperInvariant()).ToLookup(static w => w.TrimStart()[0]);

    /// <summary>Where the longest of the words ends that begin at a place of the text; 0 if none stands there.</summary>
    private static int EndOf(ILookup<char, string> words, string text, int start) => words[text[start]].Select(w => EndOf(w, text, start)).DefaultIfEmpty().Max();

    /// <summary>Where a word ends that begins at a place of the text; 0 if it doesn't stand there.</summary>
    private static int EndOf(string word, string text, int start)
    {
        string letters = word.Trim();
        int end = start;
        for (int i = 0; i < letters.Length; i++)
        {
            char c = letters[i];
            if (c == ' ')
            {
                while (end < text.Length && !char.IsLetter(text[end]))
                {
                    end++;
                }
            }
            else if (end == text.Length || text[end] != c)
            {
                return 0;
            }
            else
            {
                end++;
                while (end < text.Length && text[end] == c && letters.ElementAtOrDefault(i + 1) != c)
                {
                    end++;
                }
            }
        }

        bool isInside = (word[0] == ' ' && start > 0 && char.IsLetter(text[start - 1])) || (word[^1] == ' ' && end < text.Length && char.IsLetter(text[end]));
        return isInside ? 0 : end;
    }
}
