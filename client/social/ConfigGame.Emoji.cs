using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The emoji, in sets.</summary>
public sealed partial class ConfigGame
{
    public SetEmojiItem[] setEmojiItems { get; } = ConfigTable.Author(ConfigGameType.SetEmojiItemConfigVersion, SetEmojiItem.Keys);

    public void SetSetEmojiItemConfig(ConfigJson document) => SetTable(ConfigGameType.SetEmojiItemConfigVersion, document);

    /// <summary>The emoji of a set. An unknown set counts as the first one, and so does an emoji that the set doesn't have.</summary>
    public EmojiItem GetEmojiItem(int set, int emoji) => Catalogue.At(Catalogue.At(setEmojiItems, set).emojiItems, emoji);

    private void AddEmojiTables()
    {
        Rows(ConfigGameType.SetEmojiItemConfigVersion, setEmojiItems, SetEmojiItem.Keys);
        Api.AddPlayerParameterListener(PlayerParameterCode.OwnedEmoji, value => OwnedMarks.OwnEmoji(this, WireValue.List(value, WireValue.Int)));
    }
}
