using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What somebody wants who opens the shop, as its first argument.</summary>
public enum ShopGoods : int
{
    Coins = 0,
    Gems = 1,
    Keys = 3,
    Bundles = 6,
    Anything = int.MaxValue,
}

/// <summary>What a tab of the shop shows.</summary>
public class ShopPage : View
{
    /// <summary>The shop was opened for these.</summary>
    public virtual void Open(ShopGoods goods)
    {
    }

    /// <summary>The back button: false when there is nothing in the page to go back from.</summary>
    public virtual bool GoBack() => false;

    /// <summary>Where the page counts a currency that the bar at the top doesn't.</summary>
    public virtual Control? Counter(CurrencyType currency) => null;
}

/// <summary>A tab of the shop: its title, the picture on its button, and its page, which is made when it is first looked at.</summary>
public sealed record ShopTab(string Title, string Picture, Func<ShopPage> Page)
{
    /// <summary>All tabs. If the shop is opened for nothing in particular, the first one on offer is shown.</summary>
    public static readonly ShopTab[] All =
    [
        new("shop_firstiap_txt", "object/gift.webp", static () => new ShopFirstIAPTabController()) { IsForMoney = true, IsOffered = static () => Me.FirstIAPOffer.isCanShowFirstIAPOffer },
        new("shop_special_txt", "object/fire.webp", static () => new ShopSpecialController())
        {
            Goods = [ShopGoods.Bundles],
            IsForMoney = true,
            IsOffered = static () => Data.SpecialBundle.IsRunning,
            Next = ShopGoods.Coins,
        },
        new("daily_chest_key_txt", "ui/chest/5-closed.webp", static () => new ShopDailySpecialTabController())
        {
            IsForMoney = true,
            IsOffered = static () => Me.userDailySpecialItem != null && IngameManager.instance.dailySpecialItemConfig.itemConfigs.Count > 0,
        },
        new("shop_gem_txt", "object/gem.webp", static () => new ShopInAppPurchaseTabController())
        {
            Goods = [ShopGoods.Gems],
            Tip = "shop_special_tooltips",
            IsWaiting = static () => Me.WeeklyGemPack.isCanClaim || Me.MonthlyGemPack.isCanClaim,
        },
        new("shop_currency_txt", "object/shopping-bags.webp", static () => new ShopPackTabController { Kinds = PackKind.All }) { Goods = [ShopGoods.Coins, ShopGoods.Keys] },
        new("shop_emoji_txt", "emoji/face/cool.webp", static () => new ShopEmojiTabControllerV2()),
    ];

    public IReadOnlyList<ShopGoods> Goods { get; init; } = [];

    /// <summary>The key of what is said beside the title.</summary>
    public string? Tip { get; init; }

    /// <summary>Nothing in it can be had for coins or gems.</summary>
    public bool IsForMoney { get; init; }

    /// <summary>Tells whether there is something in it now: some things are only sold for a season.</summary>
    public Func<bool> IsOffered { get; init; } = static () => true;

    /// <summary>The player sees the tab.</summary>
    public bool IsThere => IsOffered() && (!IsForMoney || IAPManager.IsSelling);

    /// <summary>Something can be fetched here: a dot says so.</summary>
    public Func<bool> IsWaiting { get; init; } = static () => false;

    /// <summary>What opens when the offer ends while the player looks at it; if it isn't set, what matters most.</summary>
    public ShopGoods Next { get; init; } = ShopGoods.Anything;
}
