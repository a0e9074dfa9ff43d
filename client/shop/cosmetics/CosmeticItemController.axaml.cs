using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Something in a shop for portraits, frames and table sets, with its price until it is owned.</summary>
public partial class CosmeticItemController : View
{
    private const double TableWidth = 120;

    /// <summary>Also for things that the player has got meanwhile, on another screen or in another way.</summary>
    private static readonly Results Refusals = new(Deal.Sale)
    {
        [ShopErrorCode.AlreadyPossess] = Results.Toast("shop_emoji_owned"),
        [ShopErrorCode.IdInvalid] = Results.Toast("popup_item_non_exist_txt"),
        [ShopErrorCode.CannotBuy] = Results.Toast("popup_error_iteminfo_incorrect"),
    };

    private CosmeticShop shop = null!;
    private CosmeticItem item = null!;

    public CosmeticItemController()
    {
        InitializeComponent();
        Main.Click += (_, _) => Chosen?.Invoke(item);
        buyBtn.Click += (_, _) => OnClickBuy();
    }

    public event Action<CosmeticItem>? Chosen;

    public void Setup(CosmeticShop from, CosmeticItem sold, bool isChosen)
    {
        (shop, item) = (from, sold);
        picture.Show(sold);
        picture.Width = sold.itemType == CosmeticItem.TableSet ? TableWidth : picture.Height;
        frame.Classes.Set("own", isChosen);
        buyBtn.Picture = Runtime.Content.Picture(CurrencyEffectManager.Pictures[from.Currency]);
        buyBtn.Content = sold.cost.ToString("N0", CultureInfo.CurrentCulture);
        goOwned.IsVisible = new Ware(sold).IsOwned;
        buyBtn.IsVisible = !goOwned.IsVisible;
    }

    private void OnClickBuy()
    {
        Chosen?.Invoke(item);
        Deal.Buy(buyBtn, shop.Currency, item.cost, shop.Buy(item.id), refusals: Refusals);
    }
}
