using System.Text.RegularExpressions;

namespace Velmora.Protocol;

/// <summary>Groups of patterns: a line in which all of a group are found reaches nobody. Client and server find the same.</summary>
public sealed class BlockedLines
{
    /// <summary>A pattern that takes longer is not found: nobody waits for it.</summary>
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(10);

    private readonly Regex[][] groups;

    /// <exception cref="InvalidDataException">One of the patterns is none.</exception>
    public BlockedLines(string[][] groups)
    {
        try
        {
            this.groups = [.. groups.Where(static g => g.Length > 0).Select(static g => g.Select(static p => new Regex(p, RegexOptions.IgnoreCase | RegexOptions.CultureInvariant, Patience)).ToArray())];
        }
        catch (RegexParseException e)
        {
            throw new InvalidDataException(e.Message, e);
        }
    }

    /// <summary>As it is written, or with what is spelled out in it drawn together.</summary>
    public bool Has(string line)
    {
        line = $" {ChatText.WordsOf(line)} ";
        string spelled = SpelledText.Of(line).Text;
        return Array.Exists(groups, g => Array.TrueForAll(g, p => IsIn(p, line)) || Array.TrueForAll(g, p => IsIn(p, spelled)));
    }

    private static bool IsIn(Regex pattern, string line)
    {
        try
        {
            return pattern.IsMatch(line);
        }
        catch (RegexMatchTimeoutException)
        {
            return false;
        }
    }
}
