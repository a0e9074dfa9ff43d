/*
 * Holds the shop's tables and ties them to the configuration documents that update them.
 * AddShopTables sets up a table for each ConfigGameType, and each Set method passes its document
 * to SetTable under the same type. Four tables start with rows from ConfigTable.Author; the
 * bundles and the wheel start empty and get a whole new array from their readers.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Packs, bundles and the lucky wheel.</summary>
public sealed partial class ConfigGame
{
    public Action? OnUpdateLuckyWheelSystemConfigVersion;

    /// <summary>
    /// Without a setter the property keeps the array made here. AddShopTables hands that array to
    /// Rows with the same type and Keys, so these have to agree in both places and in the Set
    /// method.
    /// </summary>
    public ShopCoinItem[] shopCoinItems { get; } = ConfigTable.Author(ConfigGameType.ShopCoinItemConfigVersion2, ShopCoinItem.Keys);
    public ShopKeyItem[] shopKeyItems { get; } = ConfigTable.Author(ConfigGameType.ShopKeyItemConfigVersion, ShopKeyItem.Keys);
    public ShopEnergyItem[] shopEnergyItems { get; } = ConfigTable.Author(ConfigGameType.ShopEnergyItemConfigVersion2, ShopEnergyItem.Keys);

    public ShopGemInAppPurchaseItem[] shopGemInAppPurchaseItems { get; } =
        ConfigTable.Author(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, ShopGemInAppPurchaseItem.Keys);

    public SpecialBundleItem[] specialBundleItems { get; private set; } = [];
    public LuckyWheelItem[] luckyWheelItems { get; private set; } = [];

    /// <summary>Milliseconds between two spins for a video.</summary>
    public int nextTimeSpinReward { get; private set; } = 7_200_000;

    public void SetShopCoinItemConfig(ConfigJson document) => SetTable(ConfigGameType.ShopCoinItemConfigVersion2, document);
    public void SetShopKeyItemConfig(ConfigJson document) => SetTable(ConfigGameType.ShopKeyItemConfigVersion, document);
    public void SetShopEnergyItemConfig(ConfigJson document) => SetTable(ConfigGameType.ShopEnergyItemConfigVersion2, document);
    public void SetShopGemInAppPurchaseItemConfig(ConfigJson document) => SetTable(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, document);
    public void SetShopSpecialBundleItemConfig(ConfigJson document) => SetTable(ConfigGameType.ShopSpecialBundleItemConfigVersion, document);
    public void SetLuckyWheelSystemConfig(ConfigJson document) => SetTable(ConfigGameType.LuckyWheelSystemConfigVersion, document);

    private void AddShopTables()
    {
        Rows(ConfigGameType.ShopCoinItemConfigVersion2, shopCoinItems, ShopCoinItem.Keys);
        Rows(ConfigGameType.ShopKeyItemConfigVersion, shopKeyItems, ShopKeyItem.Keys);
        Rows(ConfigGameType.ShopEnergyItemConfigVersion2, shopEnergyItems, ShopEnergyItem.Keys);
        Rows(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, shopGemInAppPurchaseItems, ShopGemInAppPurchaseItem.Keys);
        _ = new ConfigTable(ConfigGameType.ShopSpecialBundleItemConfigVersion, ReadBundles);
        // The field is read when the update comes, not now, so a handler that is set later is
        // still called, and having none does no harm.
        new ConfigTable(ConfigGameType.LuckyWheelSystemConfigVersion, ReadLuckyWheel).OnUpdate += () => OnUpdateLuckyWheelSystemConfigVersion?.Invoke();
    }

    private Action ReadBundles(ConfigJson document)
    {
        // The rows are built before the action is returned. If Build throws, there is no action to
        // run and specialBundleItems keeps its old array.
        var rows = SpecialBundleItem.Keys.Build(document.Rows("Content"));
        return () => specialBundleItems = rows;
    }

    private Action ReadLuckyWheel(ConfigJson document)
    {
        var (rows, next) = (LuckyWheelItem.Keys.Build(document.Rows("Content")), document.Int("NextTimeSpinReward"));
        // Rows and interval change in one action. When the document yields null for
        // NextTimeSpinReward, the present interval stays, at first 7,200,000 ms, which is two
        // hours; the rows are replaced all the same.
        return () => (luckyWheelItems, nextTimeSpinReward) = (rows, next ?? nextTimeSpinReward);
    }
}
