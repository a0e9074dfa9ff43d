namespace Velmora.Protocol;

/// <summary>What the store sells for money, by its number in receipts and records.</summary>
public enum IAPProductType : int
{
    _099usd = 0,
    _199usd = 1,
    _499usd = 2,
    _999usd = 3,
    _1999usd = 4,
    _4999usd = 5,
    _9999usd = 6,
    _bundle299usd = 7,
    _bundle499usd = 8,
    _bundle999usd = 9,
    _bundle1999usd = 10,
    _bundle4999usd = 11,
    _bundle9999usd = 12,
    _puzzleBundle099 = 13,
    _puzzleBundle199 = 14,
    _firstIAP = 15,
    _weeklyGemPack = 17,
    _monthlyGemPack = 18,
    _dailyChest099 = 19,
    _dailyChest199 = 20,
    _dailyChest299 = 21,
    _dailyChest499 = 22,
}

/// <summary>Sold for gems, pig skins or both. A price of 0 or less: not sold for that.</summary>
public interface ISoldItem
{
    int Gem { get; }
    int PigSkin { get; }
}

public static class SoldItems
{
    /// <summary>What it costs in the currency that the player has chosen.</summary>
    public static int PriceIn(this ISoldItem item, CurrencyType currency) => currency switch
    {
        CurrencyType.Gem => item.Gem,
        CurrencyType.PigSkin => item.PigSkin,
        _ => 0,
    };
}

/// <summary>A pack of the shop. Its place in the table is its number.</summary>
public abstract class ShopItem : ISoldItem
{
    public int Id { get; set; }

    public int Gem { get; set; }
    public int PigSkin { get; set; }

    /// <summary>Not sold for now.</summary>
    public bool IsRepairing { get; set; }

    /// <summary>Address of its picture.</summary>
    public string DescriptionSpr { get; set; } = "";

    /// <summary>What a player of this VIP level gets. The shop promises this number and the server pays it.</summary>
    public abstract long AmountFor(VipLevelItem vip);

    /// <summary>How much of that is on top, in percent.</summary>
    public virtual float BonusFor(VipLevelItem vip) => 0;

    protected static RowMap<T> Map<T>()
        where T : ShopItem, new() => new RowMap<T>()
            .Int("Id", static (r, v) => r.Id = v)
            .Int("Gem", static (r, v) => r.Gem = v)
            .Int("PigSkin", static (r, v) => r.PigSkin = v)
            .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
            .Text("DescriptionSpr", static (r, v) => r.DescriptionSpr = v);
}

public sealed class ShopCoinItem : ShopItem
{
    public static readonly RowMap<ShopCoinItem> Keys = Map<ShopCoinItem>().Int("Coin", static (r, v) => r.Coin = v).Float("Discount", static (r, v) => r.Discount = v);

    public int Coin { get; set; }

    /// <summary>Coins on top, in percent.</summary>
    public float Discount { get; set; }

    // Exact: 5 million and 31 % are 6,550,000 and not a coin less.
    public override long AmountFor(VipLevelItem vip) => (long)((100 + (decimal)BonusFor(vip)) * Coin / 100);

    /// <summary>Less than one percent counts for nothing.</summary>
    public override float BonusFor(VipLevelItem vip)
    {
        float bonus = Discount + vip.CoinConvertBonus;
        return (int)bonus == 0 ? 0 : bonus;
    }
}

public sealed class ShopKeyItem : ShopItem
{
    public static readonly RowMap<ShopKeyItem> Keys = Map<ShopKeyItem>().Int("Key", static (r, v) => r.Key = v);

    public int Key { get; set; }

    public override long AmountFor(VipLevelItem vip) => Key;
}

public sealed class ShopEnergyItem : ShopItem
{
    public static readonly RowMap<ShopEnergyItem> Keys = Map<ShopEnergyItem>().Int("Energy", static (r, v) => r.Energy = v);

    public int Energy { get; set; }

    public override long AmountFor(VipLevelItem vip) => Energy;
}

/// <summary>Gems for money.</summary>
public sealed class ShopGemInAppPurchaseItem
{
    public static readonly RowMap<ShopGemInAppPurchaseItem> Keys = new RowMap<ShopGemInAppPurchaseItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Kind<IAPProductType>("ProductType", static (r, v) => r.ProductType = v)
        .Int("Gem", static (r, v) => r.BaseGem = v)
        .Float("FirstTimeBonusIncrease", static (r, v) => r.FirstTimeBonusIncrease = v)
        .Float("IncreaseVsBase", static (r, v) => r.IncreaseVsBase = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
        .Text("DescriptionSpr", static (r, v) => r.DescriptionSpr = v);

    public event Action? OnUpdateIAPCount;

    public int Id { get; set; }
    public IAPProductType ProductType { get; set; }
    public int BaseGem { get; set; }

    /// <summary>Gems on top in percent: the first time, and every later time.</summary>
    public float FirstTimeBonusIncrease { get; set; }
    public float IncreaseVsBase { get; set; }
    public bool IsRepairing { get; set; }
    public string DescriptionSpr { get; set; } = "";

    /// <summary>How often the player has bought it.</summary>
    public int IAPCount
    {
        get;
        set
        {
            field = value;
            OnUpdateIAPCount?.Invoke();
        }
    }

    /// <summary>How much is on top for a player who has bought it so often, in percent.</summary>
    public float BonusFor(int bought) => bought == 0 ? FirstTimeBonusIncrease : IncreaseVsBase;

    /// <summary>What such a player gets. The shop promises this number and the server pays it.</summary>
    public int GemsFor(int bought) => (int)((100 + BonusFor(bought)) * BaseGem / 100);
}

/// <summary>One of the bundles that are sold one after the other for a season.</summary>
public sealed class SpecialBundleItem
{
    public static readonly RowMap<SpecialBundleItem> Keys = new RowMap<SpecialBundleItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Long("CoinReward", static (r, v) => r.CoinReward = v)
        .Int("PigSkinReward", static (r, v) => r.PigSkinReward = v)
        .Int("GemReward", static (r, v) => r.GemReward = v)
        .Int("KeyReward", static (r, v) => r.KeyReward = v)
        .Int("ItemReward", static (r, v) => r.ItemReward = v)
        .Float("Bonus", static (r, v) => r.Bonus = v)
        .Int("Max", static (r, v) => r.Max = v)
        .Text("SpecialItemKey", static (r, v) => r.SpecialItemKey = v)
        .Text("SpecialNameKey", static (r, v) => r.SpecialNameKey = v)
        .Text("SpriteItemPath", static (r, v) => r.Spr = v)
        .Text("ProductId", static (r, v) => r.ProductId = v, isNeeded: true)
        .Value(static json => json.Has("Gifts") ? json.Gifts("Gifts") : null, static (r, v) => r.Gifts = v);

    public int Id { get; set; }
    public long CoinReward { get; set; }
    public int PigSkinReward { get; set; }
    public int GemReward { get; set; }
    public int KeyReward { get; set; }

    /// <summary>Event items.</summary>
    public int ItemReward { get; set; }
    public Gift[] Gifts { get; set; } = [];

    /// <summary>What it is worth above its price, in percent.</summary>
    public double Bonus { get; set; }

    /// <summary>How often it can be bought.</summary>
    public int Max { get; set; }
    public string ProductId { get; set; } = "";
    public string SpecialItemKey { get; set; } = "";
    public string SpecialNameKey { get; set; } = "";

    /// <summary>Address of its picture; empty for the usual one.</summary>
    public string Spr { get; set; } = "";

    public IAPProductType ProductType => ProductId switch
    {
        "com.dorvik.velmora.bundle299usd" => IAPProductType._bundle299usd,
        "com.dorvik.velmora.bundle499usd" => IAPProductType._bundle499usd,
        "com.dorvik.velmora.bundle999usd" => IAPProductType._bundle999usd,
        "com.dorvik.velmora.bundle4999usd" => IAPProductType._bundle4999usd,
        "com.dorvik.velmora.bundle9999usd" => IAPProductType._bundle9999usd,
        _ => IAPProductType._bundle1999usd,
    };
}

/// <summary>A field of the lucky wheel, clockwise from the top.</summary>
public sealed class LuckyWheelItem
{
    public static readonly RowMap<LuckyWheelItem> Keys = new RowMap<LuckyWheelItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
        .Bool("IsNotify", static (r, v) => r.IsNotify = v)
        .Int("Weight", static (r, v) => r.Weight = v)
        .Value(static json => json.Gifts("Gifts"), static (r, v) => r.Gifts = v);

    public int Id { get; set; }
    public bool IsRepairing { get; set; }

    /// <summary>Everybody hears who won it.</summary>
    public bool IsNotify { get; set; }

    /// <summary>How likely it is, against the sum of all; the server's matter.</summary>
    public int Weight { get; set; }
    public Gift[] Gifts { get; set; } = [];
}
