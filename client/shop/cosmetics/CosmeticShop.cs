using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A shop for portraits, frames and table sets: what it sells, for which currency, and how it is asked.</summary>
public sealed class CosmeticShop
{
    private readonly List<CosmeticItem> items = [];

    public CosmeticShop(ConfigGameType table, CurrencyType currency, Func<string, SendOperation> buy)
    {
        (Currency, Buy) = (currency, buy);
        Catalogue.Table(table, items, CosmeticItem.Keys);
    }

    public CurrencyType Currency { get; }

    /// <summary>By the id of what is bought.</summary>
    public Func<string, SendOperation> Buy { get; }

    /// <summary>What it sells now. They are copies: the operator may put other things into the rows of the table.</summary>
    public CosmeticItem[] GetListItemByItemType(string itemType) =>
        [.. items.Where(i => i.itemType == itemType && !(i.Worn is { } look && Catalogue.IsWithdrawn(look))).Select(static i => i with { })];
}

public sealed partial class IngameManager
{
    public CosmeticShop trophyShopConfigGame { get; } = new(
        ConfigGameType.TrophyShopConfigVersion, CurrencyType.Trophy, static id => (ok, error) => Api.BuyItemByTrophy(id, ok, error));

    public CosmeticShop vipShopConfigGame { get; } = new(
        ConfigGameType.VipShopConfigVersion, CurrencyType.VipCoin, static id => (ok, error) => Api.BuyItemByVipCoin(id, ok, error));
}
