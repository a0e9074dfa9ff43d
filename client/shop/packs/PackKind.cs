using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Sends the purchase of the pack in this place of its table.</summary>
public delegate void SendPack(int id, CurrencyType paidIn, AnswerCallback onAnswer, ErrorCallback onError);

/// <summary>A kind of packs: what is in them, which there are and how they are bought.</summary>
public sealed record PackKind(CurrencyType Currency, Func<ShopItem[]> Table, SendPack Send)
{
    public static readonly PackKind Coins = new(
        CurrencyType.Coin, static () => Config.shopCoinItems, static (id, paidIn, ok, error) => Api.BuyCoinByCurrencyType(id, paidIn, ok, error))
    {
        Dialog = PopupType.ConfirmBuyCoin,
        Tracked = "Coin",
        Free = [static () => new FreeCoinButtonController()],
    };

    public static readonly PackKind Keys = new(
        CurrencyType.Key, static () => Config.shopKeyItems, static (id, paidIn, ok, error) => Api.BuyKeyByGemVer2(id, paidIn, ok, error))
    {
        Dialog = PopupType.ConfirmBuyKey,
    };

    public static readonly PackKind Energy = new(
        CurrencyType.Energy, static () => Config.shopEnergyItems, static (id, paidIn, ok, error) => Api.BuyEnergyByCurrencyType(id, paidIn, ok, error))
    {
        Tracked = "Energy",
        Free = [static () => new FreeEnergyButtonController()],
    };

    public static readonly PackKind VipExp = new(
        CurrencyType.VipExp, static () => IngameManager.instance.vipConfigGame.shopVipExpItems, static (id, _, ok, error) => Api.BuyVipExpByGem(id, ok, error))
    {
        Tracked = "VipExp",
        Refusal = static () => Vip == IngameManager.instance.vipConfigGame.vipLevelItems[^1] ? "popup_maxvip_message" : null,
    };

    /// <summary>One key, for somebody who has none left.</summary>
    public static readonly PackKind SingleKey = Keys with { Send = static (_, _, ok, error) => Api.BuyKeyByGem(1, ok, error) };

    public static readonly PackKind[] All = [Coins, Keys, Energy, VipExp];

    /// <summary>What stands above the packs for those who don't want to pay.</summary>
    public IReadOnlyList<Func<Control>> Free { get; init; } = [];

    /// <summary>The dialog in which hunters choose what to pay with. Without one each pack has a single price.</summary>
    public PopupType? Dialog { get; private init; }

    /// <summary>The VIP level of the player, on which it depends how much is in a pack.</summary>
    public static VipLevelItem Vip => IngameManager.instance.vipConfigGame.GetVipLevelItem(Me.UserVip.Exp);

    /// <summary>The player's rank in the guild, on which it depends what pig skins buy.</summary>
    public static ChildHunterGuildItem Hunter => Config.GetChildHunterGuildItem(Me.UserHunterGuild.PigSkin);

    public string Name => LocalizationManager.GetText($"currency_{Currency}");

    /// <summary>The packs that this player can buy.</summary>
    public ShopItem[] Offered => [.. Table().Where(static p => !p.IsRepairing && (p.Gem > 0 || (p.PigSkin > 0 && Hunter.PaysInPigSkins)))];

    /// <summary>The player chooses between both currencies.</summary>
    public bool IsChoice => Dialog != null && Hunter.PaysInPigSkins;

    /// <summary>The key of the text that says why none is sold now, if so.</summary>
    public Func<string?> Refusal { get; private init; } = static () => null;

    private string? Tracked { get; init; }

    /// <summary>Buys a pack, see <see cref="Deal.Buy"/>.</summary>
    public void Buy(ShopItem pack, CurrencyType paidIn, Control pressed, Action<Winnings>? onWon = null, PopupBase? asked = null)
    {
        bool isAsked = Deal.Buy(
            pressed,
            paidIn,
            pack.PriceIn(paidIn),
            (ok, error) =>
            {
                Send(pack.Id, paidIn, ok, error);
                Track($"Buy{Tracked}By{paidIn}", pack);
            },
            onWon,
            asked: asked,
            onCancel: () => Leave(pack));
        if (isAsked && this != Coins)
        {
            Track($"OpenBuy{Tracked}ByGem", pack);
        }
    }

    /// <summary>The player closes the question without buying. The analytics count that for coins; for all other packs they count each question.</summary>
    public void Leave(ShopItem pack)
    {
        if (this == Coins)
        {
            Track("OpenBuyCoinByGem", pack);
        }
    }

    private void Track(string name, ShopItem pack)
    {
        if (Tracked != null)
        {
            FabricTrackingManager.CustomEvent(name, ("Id", pack.Id));
        }
    }
}
