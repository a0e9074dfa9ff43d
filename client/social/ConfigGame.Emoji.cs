using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The emoji, in sets.</summary>
public sealed partial class ConfigGame
{
    public SetEmojiItem[] setEmojiItems { get; } = ConfigTable.Author(ConfigGameType.SetEmojiItemConfigVersion, SetEmojiItem.Keys);

    public void SetSetEmojiItemConfig(ConfigJson document) => Set(ConfigGameType.SetEmojiItemConfigVersion, document);

    /// <summary>The emoji of a set; the first of all for numbers that lead nowhere.</summary>
    public EmojiItem GetEmojiItem(int set, int emoji)
    {
        var emojis = set >= 0 && set < setEmojiItems.Length ? setEmojiItems[set].emojiItems : [];
        return emoji >= 0 && emoji < emojis.Length ? emojis[emoji] : setEmojiItems[0].emojiItems[0];
    }

    private void AddEmojiTables()
    {
        Rows(ConfigGameType.SetEmojiItemConfigVersion, setEmojiItems, SetEmojiItem.Keys);
        PhotonNetworkAPI.instance.AddPlayerParameterListener(PlayerParameterCode.OwnedEmoji, value => OwnedMarks.OwnEmoji(this, WireValue.List(value, WireValue.Int)));
    }
}
