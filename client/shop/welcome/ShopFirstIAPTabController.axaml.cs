/*
 * Fills the page of the one-time first purchase with the configured amounts, sets up its buy
 * button and plays a single sparkle each time the page is enabled.
 */
using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What somebody can buy once who has never paid for anything.</summary>
public partial class ShopFirstIAPTabController : ShopPage
{
    public ShopFirstIAPTabController() => InitializeComponent();

    protected override void OnEnabled() => Run(Glitter());

    protected override void OnTexts()
    {
        var offer = IngameManager.instance.firstIAPOfferConfig;
        textGem.Text = CommonHelper.CoinToString(offer.Gem);
        textGold.Text = CommonHelper.CoinToString(offer.Gold);
        textKey.Text = CommonHelper.CoinToString(offer.Key);
        buyButton.Sell(1, IAPProductType._firstIAP, "Buy First IAP Offer");
    }

    private IEnumerable<Wait> Glitter()
    {
        yield return 0.3;
        var burst = Burst.Of(this);
        // A rectangle without size, grown by half the width on each side, gives a square around
        // the middle: a treasure 200 wide gets 200 by 200.
        burst.Sparkle(new Rect(burst.MiddleOf(treasure), default(Size)).Inflate(treasure.Bounds.Width / 2), 20, 2.5);
    }
}
