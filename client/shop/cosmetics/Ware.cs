using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the catalogues tell of something that is sold: its name, whether it is owned, and whether it moves.</summary>
internal readonly record struct Ware(CosmeticItem Item)
{
    private static IngameManager Tables => IngameManager.instance;

    public SelectAvatarItem? Portrait => Item.itemType == CosmeticItem.Avatar ? Tables.avatarConfigGame.GetAvatarItem(Item.Worn?.Value ?? 0) : null;
    public AvatarFrameItem? Frame => Item.itemType == CosmeticItem.AvatarFrame ? Catalogue.At(Tables.avatarFrameConfigGame.avatarFrameItems, Item.Worn?.Value ?? 0) : null;
    public TableSetItemData? TableSet => Item.itemType == CosmeticItem.TableSet ? Tables.tableSetConfigGame.GetTableSetItemDataById(Item.itemId) : null;

    public bool IsOwned => Portrait?.Owned ?? Frame?.Owned ?? TableSet?.isOwned ?? false;

    public TitleRarity? Rarity => Portrait?.Rarity ?? Frame?.Rarity;

    /// <summary>The moods that it can show, and what each is called: the usual one, after a win, after a loss; portraits also laugh and rage.</summary>
    public string[] Moods =>
        Portrait is { NameSkinAnimation.Length: > 0 } ? ["anim_state_idle_txt", "anim_state_win_txt", "anim_state_lose_txt", "anim_state_chop_txt", "anim_state_get_chopped_txt"]
        : Frame is { IsHaveAnimWinLose: true } ? ["anim_state_idle_txt", "anim_state_win_txt", "anim_state_lose_txt"]
        : [];

    public string Name => ((ILookItem?)Portrait ?? Frame)?.Caption ?? LocalizationManager.GetText(TableSet?.descriptions ?? "").Split('\n')[0];
}
