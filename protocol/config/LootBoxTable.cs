namespace Velmora.Protocol;

/// <summary>What a loot box of one rarity can hold.</summary>
public sealed class MainLootBoxItem(TitleRarity rarity)
{
    public TitleRarity Rarity { get; } = rarity;

    /// <summary>Its chance in percent.</summary>
    public float RarityPercentage { get; internal set; }

    /// <summary>The things, then the amounts of coins, pig skins and gems.</summary>
    public IReadOnlyList<Gift> RewardLst { get; internal set; } = [];
}

/// <summary>The chances of the loot boxes: first the kind of the reward is drawn, then its rarity.</summary>
public sealed class LootBoxTable
{
    /// <summary>In percent.</summary>
    public float coinTypePercentage { get; private set; }
    public float pigSkinTypePercentage { get; private set; }
    public float gemTypePercentage { get; private set; }
    public float itemTypePercentage { get; private set; }

    /// <summary>A row for each rarity.</summary>
    public MainLootBoxItem[] mainLootBoxItems { get; } = [.. Enum.GetValues<TitleRarity>().Select(static r => new MainLootBoxItem(r))];

    public Action Read(ConfigJson document)
    {
        if (document.Rows("Content") is not [var box, ..])
        {
            throw new InvalidDataException("There is no loot box.");
        }

        var (types, rarities, rewards) = (box.Object("TypePercentage"), box.Object("RarityPercentage"), box.Object("Rewards"));
        float Chance(ConfigJson chances, string key, float current) => (float?)chances.Number(key) ?? current;
        var (coin, pigSkin, gem, item) = (
            Chance(types, "Coin", coinTypePercentage), Chance(types, "PigSkin", pigSkinTypePercentage), Chance(types, "Gem", gemTypePercentage), Chance(types, "Item", itemTypePercentage));
        var rows = Array.ConvertAll(mainLootBoxItems, r => (Chance(rarities, r.Rarity.ToString(), r.RarityPercentage), ReadRewards(rewards, r.Rarity.ToString())));
        return () =>
        {
            (coinTypePercentage, pigSkinTypePercentage, gemTypePercentage, itemTypePercentage) = (coin, pigSkin, gem, item);
            foreach (var (row, read) in mainLootBoxItems.Zip(rows))
            {
                (row.RarityPercentage, row.RewardLst) = read;
            }
        };
    }

    private static Gift[] ReadRewards(ConfigJson rewards, string rarity)
    {
        var things = rewards.Object("Item").Rows(rarity).Select(static r => new Gift((GiftType)(r.Int("Type") ?? 0), r.Int("Id") ?? 0));
        var amounts = new[] { GiftType.Coin, GiftType.PigSkin, GiftType.Gem }.Select(type => new Gift(type, rewards.Object(type.ToString()).Int(rarity) ?? 0));
        return [.. things, .. amounts.Where(static g => g.Value != 0)];
    }
}
