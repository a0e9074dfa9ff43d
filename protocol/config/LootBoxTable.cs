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

    private (GiftType? Type, float Chance)[] Kinds =>
        [(GiftType.Coin, coinTypePercentage), (GiftType.PigSkin, pigSkinTypePercentage), (GiftType.Gem, gemTypePercentage), (null, itemTypePercentage)];

    /// <summary>Refuses a table by which a box could be empty.</summary>
    public static LootBoxTable ReadAll(ConfigJson document)
    {
        var table = new LootBoxTable();
        table.Read(document)();
        foreach (var (kind, chance) in table.Kinds)
        {
            if (chance > 0 && !table.mainLootBoxItems.Any(r => r.RewardLst.Any(g => IsOf(g, kind))))
            {
                throw new InvalidDataException($"There is no {kind?.ToString() ?? "Item"} for a loot box.");
            }
        }

        // Who owns the thing already gets an amount instead.
        if (Array.Find(table.mainLootBoxItems, static r => r.RewardLst.Count > 0 && r.RewardLst.All(static g => IsOf(g, null))) is { } row)
        {
            throw new InvalidDataException($"There is no amount for who owns a {row.Rarity} thing.");
        }

        return table;
    }

    /// <summary>What a box holds: first the kind is drawn, then the rarity, then among equals.</summary>
    public (Gift Gift, TitleRarity Rarity) Draw(Random random)
    {
        var (kind, _) = Chance.Pick(random, Kinds, static k => k.Chance);
        var row = Chance.Pick(random, mainLootBoxItems.Where(r => r.RewardLst.Any(g => IsOf(g, kind))), static r => r.RarityPercentage);
        var rewards = row.RewardLst.Where(g => IsOf(g, kind)).ToArray();
        return (rewards[random.Next(rewards.Length)], row.Rarity);
    }

    /// <summary>What a player gets in place of something owned already: half of what a box of that rarity can hold in coins, gems or pig skins.</summary>
    public Gift InsteadOf(TitleRarity rarity, Random random)
    {
        var amounts = mainLootBoxItems[(int)rarity].RewardLst.Where(static g => g._GiftType.Currency() != null).ToArray();
        var amount = amounts[random.Next(amounts.Length)];
        return amount with { Value = Math.Max(1, amount.Value / 2) };
    }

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

    /// <param name="kind">None for things.</param>
    private static bool IsOf(Gift gift, GiftType? kind) => kind == null ? gift._GiftType.Currency() == null : gift._GiftType == kind;

    private static Gift[] ReadRewards(ConfigJson rewards, string rarity)
    {
        var things = rewards.Object("Item").Rows(rarity).Select(static r => r.Gift("Type", "Id"));
        var amounts = new[] { GiftType.Coin, GiftType.PigSkin, GiftType.Gem }.Select(type => new Gift(type, rewards.Object(type.ToString()).Int(rarity) ?? 0));
        return [.. things, .. amounts.Where(static g => g.Value != 0)];
    }
}
