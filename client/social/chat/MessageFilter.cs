using System.Text;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// Three ways to look for the words that are not wanted, for three places: what is shown at the table, what is sent, and the lines of the
/// world. They differ on purpose. All compare capitals of the same length, so that places in the text stay.
/// </summary>
public static class MessageFilter
{
    private const char Star = '*';
    private const char Heart = '♡';

    /// <summary>Such a line is the game's own.</summary>
    private const string GiftAnnouncement = "claimed a gift and received";

    private static IEnumerable<string> Banned =>
        IngameManager.instance?.configGame.messageBan.Where(static w => !string.IsNullOrWhiteSpace(w)).Select(static w => w.ToUpper()) ?? [];

    /// <summary>Puts stars over unwanted words, which must stand there exactly as in the list, spaces included.</summary>
    public static string FilterMsg(string msgBase)
    {
        string work = Banned.Aggregate(Words(msgBase).ToUpper(), static (text, word) => text.Replace(word, new string(Star, word.Length), StringComparison.Ordinal));
        return Cover(msgBase, work, Star);
    }

    public static bool HasBadLanguage(string msgBase)
    {
        string text = Words(msgBase).ToUpper();
        return Banned.Any(word => text.Contains(word, StringComparison.Ordinal));
    }

    /// <summary>Puts hearts over unwanted words, even with spaces, digits or signs between their letters.</summary>
    public static string ValidateMessage(string message)
    {
        if (message.Contains(GiftAnnouncement, StringComparison.Ordinal))
        {
            return message;
        }

        string words = Words(message);
        int[] letters = [.. Enumerable.Range(0, message.Length).Where(i => char.IsLetter(words[i]))];
        string work = new([.. letters.Select(i => char.ToUpper(message[i]))]);
        foreach (string word in Banned.Select(static w => w.Replace(" ", "", StringComparison.Ordinal)))
        {
            work = work.Replace(word, new string(Heart, word.Length), StringComparison.Ordinal);
        }

        var shown = new StringBuilder(message);
        for (int i = 0; i < letters.Length; i++)
        {
            shown[letters[i]] = work[i] == Heart ? Heart : message[letters[i]];
        }

        return shown.ToString();
    }

    /// <summary>The text without its emoji tokens: stars over a part of one would leave the rest to be read.</summary>
    private static string Words(string text) => ChatText.Emoji().Replace(text, static token => new string('\0', token.Length));

    private static string Cover(string text, string work, char sign) => string.Create(text.Length, (text, work, sign), static (shown, from) =>
    {
        for (int i = 0; i < shown.Length; i++)
        {
            shown[i] = from.work[i] == from.sign ? from.sign : from.text[i];
        }
    });
}
