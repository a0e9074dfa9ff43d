/*
 * Buys for real money in the client's shop, with the test store standing over it and a server
 * answering behind it. Pay presses a buy button, waits for the store's view and confirms there;
 * Await then steps the world until the wallet shows the goods. The one test is a single running
 * story, so its gem totals build on each other and its steps can't be reordered.
 */
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

/// <summary>The same, paid for in the test store.</summary>
public sealed class PaidOfferTests : IDisposable
{
    private readonly World world = new();

    public PaidOfferTests()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        // The stored identity has to go before LogIn, or the player would not be a new one.
        StoredIdentity.Clear();
        world.LogIn();
        world.Pass(1);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static UserCurrency Wallet => Me.UserCurrency;

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void A_new_player_buys_the_first_offer_then_gems_and_a_pack_with_gems_for_each_day()
    {
        MainScreenPopup.PressShop();
        world.Step(3);
        var (gems, coins, keys) = (Wallet.Gem, Wallet.Coin, Wallet.Key);
        Pay(Page<ShopFirstIAPTabController>().buyButton);
        // The gems are counted from the start: 300 from the first offer, 200 from the smallest
        // pack, 300 from the weekly pack and 50 from its first claim make 850.
        Await(() => (Wallet.Gem, Wallet.Coin, Wallet.Key) == (gems + 300, coins + 1_500_000, keys + 5));
        world.Pass(1.1);
        var shop = (ShopPopup)PopupManager.currentPopup!;
        // The first offer can be bought once, so its tab disappears after the purchase.
        Assert.False(shop.tabs.Items.Cast<Tab>().First().IsVisible);

        shop.tabs.SelectedIndex = Array.FindIndex(ShopTab.All, static t => t.Title == "shop_gem_txt");
        world.Step(2);
        var page = Page<ShopInAppPurchaseTabController>();
        var smallest = page.GetVisualDescendants().OfType<ShopGemInAppPurchaseItemController>().First();
        Assert.Equal(("200", true), (smallest.gemTxt.Text, smallest.firstPurchaseTransf.IsVisible));
        Pay(smallest.buyBtn);
        Await(() => Wallet.Gem == gems + 500);
        // The smallest pack doubles on its first purchase. Once bought it shows the plain 100 and
        // loses its mark.
        Assert.Equal(("100", false), (smallest.gemTxt.Text, smallest.firstPurchaseTransf.IsVisible));

        Pay(page.weekly.buyButton);
        Await(() => Wallet.Gem == gems + 800);
        Assert.True(page.weekly.claimButton is { IsVisible: true, IsEnabled: true });
        page.weekly.claimButton.Press();
        Await(() => Wallet.Gem == gems + 850);
        Assert.True(page.weekly.claimButton is { IsVisible: true, IsEnabled: false });
    }

    private static T Page<T>()
        where T : ShopPage => PopupManager.currentPopup!.GetVisualDescendants().OfType<T>().Single();

    private void Await(Func<bool> done) => world.WaitUntil(done);

    private void Pay(StoreButton button)
    {
        button.Press();
        TestStoreView? store = null;
        Await(() => (store = world.Game.Stage.Top.Children.OfType<TestStoreView>().SingleOrDefault()) != null);

        // No key reaches the shop below it.
        world.Window.KeyPressQwerty(PhysicalKey.Tab, RawInputModifiers.None);
        // Tab would move the focus to a shop button if the store did not hold it, and a key press
        // could then buy something underneath.
        Assert.True(store!.IsKeyboardFocusWithin);
        store.payBtn.Press();
    }
}
