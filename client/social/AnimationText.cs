using System.Globalization;
using System.Text.RegularExpressions;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Handles the tokens in texts of chat and news, which nobody wants to read: one stands for an emoji, one for a gift that can be taken.</summary>
public static class AnimationText
{
    // Characters that no script uses.
    private const char FirstSign = '\uE000';
    private const char LastSign = '\uF8FF';
    private const int SignsOfSet = 256;
    private const int GiftStart = 9;

    public static bool TextHasGifting(string text) => ChatText.Gifting().IsMatch(text);

    /// <summary>The number of the first gift in a text.</summary>
    public static string? GiftOf(string text) => ChatText.Gifting().Match(text) is { Success: true } token ? token.Value[GiftStart..^1] : null;

    /// <summary>The token of an emoji, by the place of its set and its own.</summary>
    public static string TokenOf(int set, int emoji) => string.Create(CultureInfo.InvariantCulture, $"{{emoji:{set},{emoji}}}");

    /// <summary>What stands for an emoji in a field, as one character that nobody can type: it becomes its token when the line is sent.</summary>
    public static char SignOf(int set, int emoji) => (char)(FirstSign + (set * SignsOfSet) + emoji);

    /// <summary>The emoji that a sign stands for; none for any other character.</summary>
    public static string? PictureOf(char sign) => sign is >= FirstSign and < LastSign
        ? Find((sign - FirstSign) / SignsOfSet, (sign - FirstSign) % SignsOfSet)
        : null;

    /// <summary>A line as it travels.</summary>
    public static string Sent(string typed) => string.Concat(typed.Select(static c => PictureOf(c) == null ? $"{c}" : TokenOf((c - FirstSign) / SignsOfSet, (c - FirstSign) % SignsOfSet)));

    /// <summary>
    /// Leaves only emoji that the player can send. One from a set that isn't owned becomes the one at the same place of the first set; one that
    /// doesn't exist is left out.
    /// </summary>
    public static string WithOwnEmoji(string text) => ChatText.Emoji().Replace(text, static token =>
    {
        var sets = Config.setEmojiItems;
        return Find(token.Groups[1].Value, token.Groups[2].Value) == null ? ""
            : sets[token.Groups[1].Value[0] - '0'].Owned ? token.Value
            : TokenOf(0, int.Parse(token.Groups[2].Value, CultureInfo.InvariantCulture));
    });

    /// <summary>The pieces for a <see cref="RichText"/>: plain words, and emoji that move. A token that leads to no emoji stays as it was typed.</summary>
    /// <param name="replaceGift">Leaves tokens of gifts out.</param>
    public static List<TextPiece> Pieces(string text, bool replaceGift = false)
    {
        string shown = replaceGift ? ChatText.Gifting().Replace(text, " ") : text;
        var pieces = new List<TextPiece>();
        int start = 0;
        foreach (Match token in ChatText.Emoji().Matches(shown))
        {
            if (Find(token.Groups[1].Value, token.Groups[2].Value) is { } emoji)
            {
                Add(start, token.Index);
                pieces.Add(TextPiece.PictureOf(emoji));
                start = token.Index + token.Length;
            }
        }

        Add(start, shown.Length);
        return pieces;

        void Add(int from, int to)
        {
            if (to > from)
            {
                pieces.Add(new TextPiece(shown[from..to]));
            }
        }
    }

    /// <summary>The address of an emoji, by the place of its set and its own.</summary>
    private static string? Find(string set, string emoji) =>
        int.TryParse(emoji, NumberStyles.None, CultureInfo.InvariantCulture, out int place) ? Find(set[0] - '0', place) : null;

    private static string? Find(int set, int emoji) => Config.setEmojiItems.ElementAtOrDefault(set)?.emojiItems.ElementAtOrDefault(emoji)?.spr;
}
