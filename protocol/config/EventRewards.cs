/*
 * Describes what events pay: exchanges for event items, prizes for groups of places, and rewards
 * at the end of the hunt. Each class holds a static Keys map that ties the names in a table row to
 * setters, so a renamed key has to change there as well. The three classes don't call each other.
 * Only the prizes for groups need more than plain copying: their rewards are gathered from several
 * keys into one array, and their number is shifted by one.
 */
namespace Velmora.Protocol;

/// <summary>Whether an exchange can be made again.</summary>
public enum RewardUserEventItemType : int
{
    Consumable = 0,
    NonConsumable = 1,
}

/// <summary>What event items can be exchanged for.</summary>
public sealed class RewardEventItem
{
    public static readonly RowMap<RewardEventItem> Keys = new RowMap<RewardEventItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Int("ValueToDone", static (r, v) => r.ValueToDone = v, least: 1)
        .Kind<RewardUserEventItemType>("Type", static (r, v) => r.Type = v)
        .Int("Max", static (r, v) => r.Max = v)
        .Value(static json => json.HasNeeded("Gift") ? json.Object("Gift").Gift() : null, static (r, v) => r.Gift = v);

    public int Id { get; set; }

    /// <summary>The price in event items.</summary>
    public int ValueToDone { get; set; }
    public RewardUserEventItemType Type { get; set; }

    /// <summary>How often it can be exchanged.</summary>
    public int Max { get; set; }
    public Gift Gift { get; set; } = new(GiftType.Coin, 0);
}

/// <summary>What a group of the best collectors of event items gets.</summary>
public sealed class EventItemAnnouncementRewardItem
{
    /// <summary>
    /// The table counts groups from 0 and RankId from 1, so Id 2 becomes RankId 3; a row without an
    /// Id becomes group 1.
    /// </summary>
    public static readonly RowMap<EventItemAnnouncementRewardItem> Keys = new RowMap<EventItemAnnouncementRewardItem>()
        .Int("Id", static (r, v) => r.RankId = v + 1, absent: 0)
        .Value(ReadGifts, static (r, v) => r.Gifts = v);

    /// <summary>The group of places, from 1.</summary>
    public int RankId { get; set; }

    /// <summary>
    /// Takes the shift back to index the array: RankId 3 reads entry 2. On an object whose RankId
    /// is still 0 this throws.
    /// </summary>
    public int LastPlace => PrizeGroups.LastPlaces[RankId - 1];
    public Gift[] Gifts { get; set; } = [];

    private static Gift[] ReadGifts(ConfigJson json)
    {
        // A missing Id passes, because comparing null with a number gives false, which agrees with
        // the default of 0 in Keys.
        if (json.Int("Id") is < 0 || json.Int("Id") >= PrizeGroups.LastPlaces.Length)
        {
            throw new InvalidDataException($"There is no such group of places: {json}");
        }

        (GiftType Type, string Key)[] amounts = [(GiftType.Coin, "CoinReward"), (GiftType.Gem, "GemReward"), (GiftType.PigSkin, "PigSkinReward"), (GiftType.Key, "KeyReward")];
        (GiftType Type, string Key)[] things = [(GiftType.AvatarFrame, "AvatarFrameItemsReward"), (GiftType.AvatarItem, "SelectAvatarItemsReward"), (GiftType.Badge, "BadgeItemsReward")];
        // Amounts come first, then things. An amount of 0 is left out, but an id of 0 is kept,
        // since there the value names a thing and doesn't count it.
        return
        [
            .. amounts.Select(a => new Gift(a.Type, json.Int(a.Key) ?? 0)).Where(static g => g.Value != 0),
            .. things.Where(t => json.Has(t.Key)).SelectMany(t => json.Ids(t.Key).Select(id => new Gift(t.Type, id))),
        ];
    }
}

/// <summary>What a place at the end of the hunt pays.</summary>
public sealed class KrostelSeasonFinalRewardItem
{
    public static readonly RowMap<KrostelSeasonFinalRewardItem> Keys = new RowMap<KrostelSeasonFinalRewardItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Long("CoinReward", static (r, v) => r.CoinReward = v)
        .Int("PigSkinReward", static (r, v) => r.PigSkinReward = v)
        .Int("GemReward", static (r, v) => r.GemReward = v)
        .Int("KeyReward", static (r, v) => r.KeyReward = v);

    public int Id { get; set; }
    public long CoinReward { get; set; }
    public int PigSkinReward { get; set; }
    public int GemReward { get; set; }
    public int KeyReward { get; set; }
}
