using System.Globalization;
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Asks a hunter what to pay with: shown with the kind of the pack, the pack, and the picture from which its content flies.</summary>
public partial class ConfirmBuyPackPopup : PopupBase
{
    private PackKind kind = PackKind.Keys;
    private ShopItem? pack;
    private Control? from;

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
        (kind, pack, from) = data is [PackKind ofKind, ShopItem item, Control picture] ? (ofKind, item, picture) : (PackKind.SingleKey, SingleKey, (Control?)null);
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
            kind.Buy(pack, paidIn, from ?? this, asked: this);
        }
    }

    protected override void OnTexts()
    {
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
