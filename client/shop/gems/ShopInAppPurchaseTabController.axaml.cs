using Avalonia.Controls;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Gems for money: those that come day by day above, the packs in two rows below, and before them the one that costs only a video, which stands alone where nothing is sold for money.</summary>
public partial class ShopInAppPurchaseTabController : ShopPage
{
    public ShopInAppPurchaseTabController()
    {
        InitializeComponent();
        (weekly.Pack, monthly.Pack) = (GemPackKind.Weekly, GemPackKind.Monthly);
        var packs = Config.shopGemInAppPurchaseItems;
        foreach (var (i, pack) in packs.Index())
        {
            bool isLarge = i >= packs.Length / 2;
            var card = new ShopGemInAppPurchaseItemController { Item = pack };
            card.Classes.Set("large", isLarge);
            (isLarge ? largePacks : smallPacks).Children.Add(card);
        }
    }

    /// <summary>A pack can be taken out of the shop for a while, or sold for another price.</summary>
    protected override void OnTexts()
    {
        bool isSelling = IAPManager.IsSelling;
        Classes.Set("free", !isSelling);
        (weekly.IsVisible, monthly.IsVisible) = (isSelling || Me.WeeklyGemPack.isRunning, isSelling || Me.MonthlyGemPack.isRunning);
        foreach (var card in smallPacks.Children.Concat(largePacks.Children).OfType<ShopGemInAppPurchaseItemController>())
        {
            card.OnChangeValue();
        }
    }
}
