/*
 * Shows one pack and starts its purchase. Show must come first, as it sets the kind and pack that
 * a press uses. A press then refuses, opens the dialog for choosing a currency, or buys at once.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A pack of the shop: what is in it, what it costs, and the button that buys it.</summary>
public partial class ShopPackItemController : View
{
    private PackKind kind = PackKind.Coins;
    private ShopItem? item;

    public ShopPackItemController()
    {
        InitializeComponent();
        buyBtn.Click += (_, _) => PressMain();
    }

    /// <summary>
    /// Gems win when a pack has both prices. Only asked where the player has no choice.
    /// </summary>
    private CurrencyType PaidIn => item!.Gem > 0 ? CurrencyType.Gem : CurrencyType.PigSkin;

    public void Show(PackKind newKind, ShopItem pack)
    {
        (kind, item) = (newKind, pack);
        float bonus = pack.BonusFor(PackKind.Vip);
        discountImg.IsVisible = bonus != 0;
        discountTxt.Text = $"+{bonus:F0}%";
        descriptionImg.Source = Runtime.Content.Picture(pack.DescriptionSpr);
        amountTxt.Text = Number(pack.AmountFor(PackKind.Vip));

        int pigSkins = Deal.PriceOf(CurrencyType.PigSkin, pack.PigSkin);
        gemTxt.IsVisible = gemImg.IsVisible = pack.Gem > 0;
        // Pig skins show beside gems only if the player may choose. With 50 gems and 300 pig skins
        // but no choice, only gems show; with 0 gems, the pig skins do.
        pigSkinTxt.IsVisible = pigSkinImg.IsVisible = pigSkins > 0 && (kind.IsChoice || pack.Gem <= 0);
        orTxt.IsVisible = gemTxt.IsVisible && pigSkinTxt.IsVisible;
        (gemTxt.Text, pigSkinTxt.Text) = (Number(pack.Gem), Number(pigSkins));
    }

    public void PressMain()
    {
        // Asked before anything else, so a refused kind reaches neither dialog nor purchase.
        if (kind.Refusal() is { } why)
        {
            PopupManager.Tell(why);
        }
        else if (kind.IsChoice)
        {
            // IsChoice is true only with a Dialog, so Value can't fail. ConfirmBuyPackPopup
            // matches these three by type and order; anything else makes it sell a single key.
            PopupManager.ShowPopup(kind.Dialog!.Value, [kind, item, this]);
        }
        else
        {
            kind.Buy(item!, PaidIn, buyBtn, won => won.Fly(descriptionImg));
        }
    }

    private static string Number(long amount) => amount.ToString("N0", CultureInfo.CurrentCulture);
}
