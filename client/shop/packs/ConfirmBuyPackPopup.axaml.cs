using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Asks a hunter what to pay with: shown with the kind of the pack, the pack, and its place on the shelf.</summary>
public partial class ConfirmBuyPackPopup : PopupBase
{
    private PackKind kind = PackKind.Keys;
    private ShopItem? pack;
    private ShopPackItemController? place;

    public ConfirmBuyPackPopup()
    {
        InitializeComponent();
        gemBtn.Click += (_, _) => PressBuy(CurrencyType.Gem);
        pigSkinBtn.Click += (_, _) => PressBuy(CurrencyType.PigSkin);
    }

    /// <summary>Without arguments it sells a single key for gems, wherever one is missing.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        (kind, pack, place) = data is [PackKind ofKind, ShopItem item, ShopPackItemController row] ? (ofKind, item, row) : (PackKind.SingleKey, SingleKey, null);
        OnTexts();
    }

    public override void OnCustomForceClose()
    {
        if (pack != null)
        {
            kind.Leave(pack);
        }

        Close();
    }

    public void PressBuy(CurrencyType paidIn)
    {
        if (pack != null)
        {
            // This dialog closes before the answer comes, so the button on the shelf waits for it, and the goods fly from the shelf.
            var (pressed, picture) = place == null ? (gemBtn, descriptionImg) : (place.buyBtn, place.descriptionImg);
            kind.Buy(pack, paidIn, pressed, won => won.Fly(picture), asked: this);
        }
    }

    protected override void OnTexts()
    {
        if (place == null)
        {
            // Made from what the shelf says now: the operator may have changed that since the dialog opened.
            pack = SingleKey;
        }

        if (pack == null)
        {
            return;
        }

        var (hunter, pigSkins) = (PackKind.Hunter, Deal.PriceOf(CurrencyType.PigSkin, pack.PigSkin));
        descriptionImg.Source = Runtime.Content.Picture(pack.DescriptionSpr);
        displayText.Text = LocalizationManager.GetText($"shop_buy_{kind.Currency}", ("amount", Number(pack.AmountFor(PackKind.Vip))));
        (gemBtn.Content, pigSkinBtn.Content) = (Number(pack.Gem), Number(pigSkins));
        (gemBtn.IsVisible, pigSkinBtn.IsVisible) = (pack.Gem > 0, pigSkins > 0);
        discountTxt.IsVisible = pigSkins > 0 && hunter.ShopDiscount > 0;
        discountTxt.Text = LocalizationManager.GetText("shop_hunter_discount", ("rank", LocalizationManager.GetText(hunter.TitleKey)), ("percent", hunter.ShopDiscount));
    }

    private static ShopItem? SingleKey => Array.Find(PackKind.Keys.Offered, static p => p.AmountFor(PackKind.Vip) == 1) is { } one
        ? new ShopKeyItem { Key = 1, Gem = one.Gem, DescriptionSpr = one.DescriptionSpr }
        : null;

    private static string Number(long amount) => amount.ToString("N0", CultureInfo.CurrentCulture);
}
