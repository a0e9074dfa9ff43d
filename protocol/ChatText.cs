using System.Text.RegularExpressions;

namespace Velmora.Protocol;

/// <summary>What can be said in the chat. The client checks it to tell the player at once, the server checks it again.</summary>
public static partial class ChatText
{
    private const int ManyDigits = 8;
    private const string Signs = "_;<>:!@#$%^&*()-=+{},.?~`/'\"";

    /// <summary>A line of the world: letters of both languages and whatever stands on the keyboard.</summary>
    public static bool IsForWorld(string text) => World().IsMatch(text);

    /// <summary>A line at the table: shorter and with fewer signs.</summary>
    public static bool IsForRoom(string text) => text.Length is >= Constance.MIN_LENGTH_CHAT and <= Constance.MAX_LENGTH_CHAT && Room().IsMatch(text);

    /// <summary>Perhaps the line holds a telephone number or an account: such lines are rarely heard.</summary>
    public static bool HasManyDigits(string text) => WordsOf(text).Count(char.IsAsciiDigit) >= ManyDigits;

    /// <summary>A line without its emoji: all else keeps its place.</summary>
    public static string WordsOf(string text) => Emoji().Replace(text, static token => new string('\0', token.Length));

    /// <summary>A gift that the first reader can take. Only the server may write one.</summary>
    [GeneratedRegex(@"\{gifting:\S{36}\}")]
    public static partial Regex Gifting();

    /// <summary>An emoji by the place of its set and its own.</summary>
    [GeneratedRegex(@"\{emoji:([0-9]),([0-9]+)\}")]
    public static partial Regex Emoji();

    [GeneratedRegex($@"^[ -~{DisplayNames.Letters}]{{1,129}}\z")]
    private static partial Regex World();

    [GeneratedRegex($@"^[{DisplayNames.Letters}{Signs}][{DisplayNames.Letters}{Signs} ]*\z")]
    private static partial Regex Room();
}
