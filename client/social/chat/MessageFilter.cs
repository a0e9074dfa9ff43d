using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What is done about the words that are not wanted, in three places: what is shown at the table, what is sent, and the lines of the world.</summary>
public static class MessageFilter
{
    private const char Star = '*';
    private const char Heart = '♡';

    /// <summary>Such a line is the game's own.</summary>
    private const string GiftAnnouncement = "claimed a gift and received";

    private static BannedWords Banned => IngameManager.instance?.configGame.messageFilter ?? new([]);

    /// <summary>Puts stars over unwanted words that are written as in the list.</summary>
    public static string FilterMsg(string msgBase) => Banned.Cover(msgBase, Star);

    /// <summary>Also where they are spelled out.</summary>
    public static bool HasBadLanguage(string msgBase) => Banned.AreIn(msgBase);

    /// <summary>Puts hearts over the letters of unwanted words, even with spaces, digits or signs between them.</summary>
    public static string ValidateMessage(string message) =>
        message.Contains(GiftAnnouncement, StringComparison.Ordinal) ? message : Banned.CoverLetters(message, Heart);
}
