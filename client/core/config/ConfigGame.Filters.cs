using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Words that are not wanted. An empty one would be found in every text, so none gets into the lists.</summary>
public sealed partial class ConfigGame
{
    /// <summary>No name may contain them.</summary>
    public List<string> displayNameBan { get; private set; } = [];

    /// <summary>No message may contain them.</summary>
    public List<string> messageBan
    {
        get;
        private set => (field, messageFilter) = (value, new(value));
    }
    = [];

    /// <summary>Finds them.</summary>
    public BannedWords messageFilter { get; private set; } = new([]);

    /// <summary>Groups of patterns: a message in which all of a group are found is refused.</summary>
    public List<string[]> blockMessageBan { get; private set; } = [];

    /// <summary>Finds those.</summary>
    public BlockedLines blockedMessages { get; private set; } = new([]);

    /// <summary>The version of the event board. When it is newer than the one that the player has seen, the board has a badge.</summary>
    public int AnnouncementConfigVersion => Find(ConfigGameType.AnnouncementConfigVersion).Version;

    public void SetLanguageFilterConfig(ConfigJson document) => SetTable(ConfigGameType.LanguageFilterConfigVersion, document);
    public void SetBadWordFilter(ConfigJson document) => SetTable(ConfigGameType.BadWordFilterVersion, document);
    public void SetBlockMessageConfig(ConfigJson document) => SetTable(ConfigGameType.BlockMessageConfigVersion, document);
    public void SetAnnouncementConfig(ConfigJson document) => SetTable(ConfigGameType.AnnouncementConfigVersion, document);

    private Action ReadFilters(ConfigJson document)
    {
        var (names, messages) = (Words("DisplayName"), Words("Message"));
        return () => (displayNameBan, messageBan) = (names, messages);

        List<string> Words(string key) => document.Has(key) ? [.. document.Texts(key).Where(static w => w.Length > 0)] : [];
    }

    private Action ReadBadWords(ConfigJson document)
    {
        string words = document.Text("Content") ?? throw new InvalidDataException("There are no words.");
        return () => messageBan = [.. words.Split(',', StringSplitOptions.RemoveEmptyEntries)];
    }

    private Action ReadBlocked(ConfigJson document)
    {
        string[][] groups = document.TextLists("Content");
        var lines = new BlockedLines(groups);
        return () => (blockMessageBan, blockedMessages) = ([.. groups], lines);
    }
}
