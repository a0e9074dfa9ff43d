/*
 * Keeps one entry per opened box in a list and works out every figure from it on request, so the
 * totals can't drift apart from the entries. LootBoxPopup adds an entry for each item it shows.
 * Amounts go through Sum and numbers of boxes through Count.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the loot boxes of this run have given: the screen that opens them adds each one.</summary>
public sealed class LootBoxTally
{
    /// <summary>
    /// The only state: each property runs through the list again when it is read.
    /// </summary>
    private readonly List<(TitleRarity Rarity, Gift Gift)> boxes = [];

    /// <summary>The number of the newest box, from 1; 0 before it.</summary>
    public int logId => boxes.Count;
    public int totalCount => boxes.Count;

    // Amounts, and then how many boxes held them.
    public long totalGold => Sum(GiftType.Coin);
    /// <summary>
    /// Added up as long, then narrowed to int, unlike the gold.
    /// </summary>
    public int totalPigSkin => (int)Sum(GiftType.PigSkin);
    public int totalGem => (int)Sum(GiftType.Gem);
    public int totalCountGold => Count(GiftType.Coin);
    public int totalCountPigSkin => Count(GiftType.PigSkin);
    public int totalCountGem => Count(GiftType.Gem);

    /// <summary>
    /// Avatars and frames have no amount here: each box that held one counts as 1.
    /// </summary>
    public int totalAvatar => Count(GiftType.AvatarItem);
    public int totalCountAvatarCommon => Count(GiftType.AvatarItem, TitleRarity.Common);
    public int totalCountAvatarRare => Count(GiftType.AvatarItem, TitleRarity.Rare);
    public int totalCountAvatarMythical => Count(GiftType.AvatarItem, TitleRarity.Mythical);
    public int totalCountAvatarLegendary => Count(GiftType.AvatarItem, TitleRarity.Legendary);
    public int totalCountAvatarUnique => Count(GiftType.AvatarItem, TitleRarity.Unique);

    public int totalFrame => Count(GiftType.AvatarFrame);
    public int totalCountFrameCommon => Count(GiftType.AvatarFrame, TitleRarity.Common);
    public int totalCountFrameRare => Count(GiftType.AvatarFrame, TitleRarity.Rare);
    public int totalCountFrameMythical => Count(GiftType.AvatarFrame, TitleRarity.Mythical);
    public int totalCountFrameLegenday => Count(GiftType.AvatarFrame, TitleRarity.Legendary);
    public int totalCountFrameUnique => Count(GiftType.AvatarFrame, TitleRarity.Unique);

    /// <summary>
    /// These count by rarity alone, whatever the gift was.
    /// </summary>
    public int commonCount => Count(rarity: TitleRarity.Common);
    public int rareCount => Count(rarity: TitleRarity.Rare);
    public int mythicalCount => Count(rarity: TitleRarity.Mythical);
    public int legendaryCount => Count(rarity: TitleRarity.Legendary);
    public int uniqueCount => Count(rarity: TitleRarity.Unique);

    public void Add(TitleRarity rarity, Gift gift) => boxes.Add((rarity, gift));

    /// <summary>
    /// Numbering starts again too, since logId is the length of the list.
    /// </summary>
    public void Reset() => boxes.Clear();

    /// <summary>
    /// Each value is widened before adding, so that the sum runs in long.
    /// </summary>
    private long Sum(GiftType type) => boxes.Where(b => b.Gift._GiftType == type).Sum(static b => (long)b.Gift.Value);

    /// <summary>
    /// A null argument leaves that condition out. With a Rare box of 500 coins, a Common one of 200
    /// and a Rare avatar, totalGold is 700, totalCountGold 2, rareCount 2 and totalCountAvatarRare
    /// 1.
    /// </summary>
    private int Count(GiftType? type = null, TitleRarity? rarity = null) =>
        boxes.Count(b => (type == null || b.Gift._GiftType == type) && (rarity == null || b.Rarity == rarity));
}
