/*
 * Gives ConfigGame its loot box settings, all held in one LootBoxTable that AddLootBoxTables
 * connects to a reader. The properties read through to that table at each access, so they keep no
 * copies that could go stale.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What loot boxes hold, and how often.</summary>
public sealed partial class ConfigGame
{
    private readonly LootBoxTable lootBoxes = new();

    public MainLootBoxItem[] mainLootBoxItems => lootBoxes.mainLootBoxItems;
    public float coinTypePercentage => lootBoxes.coinTypePercentage;
    public float pigSkinTypePercentage => lootBoxes.pigSkinTypePercentage;
    public float gemTypePercentage => lootBoxes.gemTypePercentage;
    public float itemTypePercentage => lootBoxes.itemTypePercentage;

    public LootBoxTally lootBoxTally { get; } = new();

    public void ResetLogLootBox() => lootBoxTally.Reset();

    /// <summary>
    /// The key has to match the one in AddLootBoxTables, which pairs it with lootBoxes.Read.
    /// </summary>
    public void SetLootBoxConfig(ConfigJson document) => SetTable(ConfigGameType.LootBoxConfigVersion, document);

    private void AddLootBoxTables() => _ = new ConfigTable(ConfigGameType.LootBoxConfigVersion, lootBoxes.Read);
}
