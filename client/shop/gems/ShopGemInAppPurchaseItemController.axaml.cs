/*
 * Shows one gem pack with its picture, buy button, total gems and any bonus. Setting Item or
 * calling OnChangeValue refreshes the whole card, while a change of texts or of the purchase count
 * only redraws the gem figures through ShowGems.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A pack of gems. The first time it brings more than later.</summary>
public partial class ShopGemInAppPurchaseItemController : View
{
    public ShopGemInAppPurchaseItemController() => InitializeComponent();

    public ShopGemInAppPurchaseItem? Item
    {
        get;
        set
        {
            field = value;
            OnChangeValue();
        }
    }

    public void OnChangeValue()
    {
        // A missing item, one under repair, or a shop that sells nothing for money hides the card.
        IsVisible = Item is { IsRepairing: false } && IAPManager.IsSelling;
        if (Item is { } item)
        {
            descriptionImg.Source = Runtime.Content.Picture(item.DescriptionSpr);
            buyBtn.Sell(item.Id, item.ProductType, "OpenBuyProduct");
            ShowGems();
        }
    }

    protected override void OnTexts() => ShowGems();

    protected override void OnEnabled()
    {
        if (Item is { } item)
        {
            // The listener is tied to the item held at this moment, so Item has to be set before
            // the view is enabled.
            Listen(ShowGems, h => item.OnUpdateIAPCount += h, h => item.OnUpdateIAPCount -= h);
        }
    }

    private static string Number(int amount) => amount.ToString("N0", CultureInfo.CurrentCulture);

    private void ShowGems()
    {
        if (Item is not { } item)
        {
            return;
        }

        // Both figures depend on how often the pack was bought, so they are worked out anew after
        // each purchase.
        var (bonus, total) = (item.BonusFor(item.IAPCount), item.GemsFor(item.IAPCount));
        firstPurchaseTransf.IsVisible = item.IAPCount == 0;
        discountImg.IsVisible = bonus != 0;

        // It keeps its room, so that all packs look alike.
        oldGemTxt.Opacity = bonus != 0 ? 1 : 0;
        discountTxt.Text = $"+{bonus:F0}%";
        gemTxt.Text = Number(total);
        // With a base of 100 and a total of 150 this reads "100 + 50".
        oldGemTxt.Text = $"{Number(item.BaseGem)} + {Number(total - item.BaseGem)}";
    }
}
