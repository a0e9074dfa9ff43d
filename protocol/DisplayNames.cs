using System.Text.RegularExpressions;

namespace Velmora.Protocol;

/// <summary>Why a name can't be taken.</summary>
public enum NameFault
{
    None,
    Length,
    Characters,
    BannedWords,
}

/// <summary>What players may call themselves. The game tells at once what the server would refuse.</summary>
public static partial class DisplayNames
{
    /// <summary>Those of both languages, for a regular expression.</summary>
    internal const string Letters = "A-Za-zÀÁÂÃÈÉÊÌÍÒÓÔÕÙÚÝàáâãèéêìíòóôõùúýĂăĐđĨĩŨũƠơƯưẠ-ỹ";

    /// <summary>The name as it is kept. Some keyboards write the accents of a letter after it: they become one.</summary>
    public static string Of(string typed) => FoldedText.Whole(typed).Normalize().Trim();

    /// <param name="name">From <see cref="Of"/>.</param>
    /// <param name="banned">No name may contain them.</param>
    public static NameFault FaultOf(string name, IEnumerable<string> banned) =>
        name.Length is < Constance.MIN_LENGTH_DISPLAY_NAME or > Constance.MAX_LENGTH_DISPLAY_NAME ? NameFault.Length
        : !Name().IsMatch(name) ? NameFault.Characters
        : new BannedWords(banned).AreIn(name) ? NameFault.BannedWords
        : NameFault.None;

    [GeneratedRegex($@"^[{Letters}][{Letters}0-9_ \.]*\z")]
    private static partial Regex Name();
}
