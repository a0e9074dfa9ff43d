using System.Globalization;
using System.Text.RegularExpressions;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What is written in chat and news may hold tokens: one for an emoji, and one for a gift that can be taken, which nobody wants to read.</summary>
public static partial class AnimationText
{
    public static bool TextHasGifting(string text) => Gifting().IsMatch(text);

    /// <summary>The pieces for a <see cref="RichText"/>: plain words, and emoji that move. A token that leads to no emoji stays as it was typed.</summary>
    /// <param name="replaceGift">Leaves tokens of gifts out.</param>
    public static List<TextPiece> Pieces(string text, bool replaceGift = false)
    {
        string shown = replaceGift ? Gifting().Replace(text, " ") : text;
        var pieces = new List<TextPiece>();
        int start = 0;
        foreach (Match token in Emoji().Matches(shown))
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
        int.TryParse(emoji, NumberStyles.None, CultureInfo.InvariantCulture, out int place)
            ? IngameManager.instance.configGame.setEmojiItems.ElementAtOrDefault(set[0] - '0')?.emojiItems.ElementAtOrDefault(place)?.spr
            : null;

    [GeneratedRegex(@"\{gifting:\S{36}\}")]
    private static partial Regex Gifting();

    [GeneratedRegex(@"\{emoji:([0-9]),([0-9]+)\}")]
    private static partial Regex Emoji();
}
