using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A portrait or a frame, as the player chooses among them.</summary>
public interface ILookItem
{
    int Id { get; }
    bool Owned { get; }

    /// <summary>Not to be chosen for now.</summary>
    bool IsRepairing { get; }
    TitleRarity Rarity { get; }
    string DescriptionKey { get; }

    /// <summary>The first line of its description; the next one tells where it comes from. Most portraits have no name of their own.</summary>
    string Caption => LocalizationManager.GetText(DescriptionKey).Split('\n') is [var name, _, ..] ? name
        : LocalizationManager.GetText(this is AvatarFrameItem ? "lootbox_itemtype_frame" : "lootbox_itemtype_avatar");

    /// <summary>It moves.</summary>
    bool IsAnimated { get; }

    /// <summary>It can also cheer and sulk, at the table.</summary>
    bool IsHaveAnimWinLose { get; }

    /// <summary>As it is given, sold and shown.</summary>
    Gift Gift => new(this is AvatarFrameItem ? GiftType.AvatarFrame : GiftType.AvatarItem, Id);
}
