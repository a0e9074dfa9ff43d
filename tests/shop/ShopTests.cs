/*
 * Plays the shop through its controls, with client and server running together in one World. Open
 * replaces the current popup by the shop, Pack picks a row of coins, and Accept confirms the
 * message box that a purchase brings up. The tests then step the world and compare Wallet, which
 * is what the client shows, with Account, which is what the server holds. Console changes the
 * player on the server where a test needs a hunter or a VIP.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The shop as players use it, with the real server.</summary>
public sealed class ShopTests : IDisposable
{
    private readonly World world = new();

    public ShopTests()
    {
        // The tests find buttons and compare labels by their English text, so the language comes
        // first.
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        StoredIdentity.Clear();
        world.LogIn();
        world.Pass(1);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static UserCurrency Wallet => Me.UserCurrency;
    private static PopupBase? Top => PopupManager.currentPopup;
    /// <summary>
    /// Looked up at every use, so it gives the server's present state and not a copy from the start
    /// of a test.
    /// </summary>
    private Account Account => world.Server.Game.Accounts.Find(Me.UserId)!;

    [AvaloniaFact]
    public void A_new_player_spends_his_gems_on_coins()
    {
        Assert.Equal((50_000, 100), (Wallet.Coin, Wallet.Gem));
        var pack = Pack(3);
        pack.buyBtn.Press();
        Accept();
        world.StepUntil(static () => Wallet.Gem == 0, 1);
        // The gems fall as soon as the answer is there, but the coins are only added to the wallet
        // when their flight ends, within the 0.7 seconds below. The 600,000 that arrive are
        // 550,000 from the pack and 50,000 for reaching VIP level 1.
        Assert.Equal(50_000, Wallet.Coin);
        world.Pass(0.7);
        Assert.Equal((650_000, 1), (Wallet.Coin, PackKind.Vip.Level));

        // A VIP sees more in the packs at once. There is nothing left to pay with.
        Assert.Equal("555,000", pack.amountTxt.Text);
        pack.buyBtn.Press();
        world.Step(2);
        Assert.Equal(PopupType.Shop, Top!.popupType);
        Assert.Equal((0, 650_000), (Account[CurrencyType.Gem], Account[CurrencyType.Coin]));
    }

    [AvaloniaTheory]
    [InlineData("stays")]
    [InlineData("leaves while the coins fly")]
    [InlineData("leaves before the answer")]
    [InlineData("buys the same again at once")]
    public void A_hunter_chooses_what_to_pay_with_and_gets_what_was_promised(string player)
    {
        Console($"guild {Me.UserId} 700", $"balance {Me.UserId} pigskin 1000", $"balance {Me.UserId} vipexp 300");
        // Read after Console, since the VIP experience given there may bring coins of its own.
        long coins = Wallet.Coin, bought = 267_500;
        var pack = Pack(2);
        pack.buyBtn.Press();
        world.Step(2);
        var dialog = (ConfirmBuyPackPopup)Top!;
        Assert.Equal(("Coins in this pack: 267,500", "490"), (dialog.displayText.Text, dialog.pigSkinBtn.Content));
        dialog.pigSkinBtn.Press();
        // Nothing has stepped since the press, so the shop closes before the server's answer can
        // arrive.
        if (player == "leaves before the answer")
        {
            ShopPopup.PressClose();
        }

        world.StepUntil(static () => Wallet.PigSkin == 510, 1);
        if (player == "leaves while the coins fly")
        {
            ShopPopup.PressClose();
        }
        else if (player == "buys the same again at once")
        {
            pack.buyBtn.Press();
            world.Step(2);
            // The dialog object from the first purchase is used again, so this relies on the popup
            // being reused. Two purchases take 2 * 490 of the 1,000 pig skins and leave 20.
            dialog.pigSkinBtn.Press();
            bought *= 2;
            world.StepUntil(static () => Wallet.PigSkin == 20, 3);
        }

        world.Pass(1);
        // Both the promised sum and the server's balance are compared with the wallet. Coins still
        // in flight when the shop was closed must be neither lost nor counted twice.
        Assert.Equal((coins + bought, Account[CurrencyType.Coin]), (Wallet.Coin, Wallet.Coin));
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whatever_is_lost_with_the_link_the_balances_are_those_of_the_server(bool isPaid)
    {
        Pack(3).buyBtn.Press();
        Accept();
        if (isPaid)
        {
            // The server has heard the question when the link breaks, and the client no answer.
            for (int i = 0; i < 100 && Account[CurrencyType.Gem] != 0; i++)
            {
                world.Game.Loop.Step(World.Frame);
                world.Server.Game.RunPending();
            }
        }

        world.Link!.Dispose();
        // The wallet still shows 100 gems in both cases, because the client has not heard of the
        // sale.
        Assert.Equal((isPaid ? 0 : 100, 100), (Account[CurrencyType.Gem], Wallet.Gem));
        // This leaves the client time to connect again and take over the server's balances. Only
        // the paid case then shows 650,000 coins and no gems.
        world.Pass(60);
        Assert.Equal((isPaid ? 650_000 : 50_000, isPaid ? 0 : 100), (Wallet.Coin, Wallet.Gem));
    }

    [AvaloniaFact]
    public void Emoji_are_looked_at_before_they_are_bought()
    {
        var shop = Open(ShopGoods.Coins);
        shop.tabs.SelectedIndex++;
        world.Step(2);
        var page = Page<ShopEmojiTabControllerV2>();
        var card = (ShopEmojiItemController)page.list.RowOf(0)!;
        card.showBtn.RaiseEvent(new(Avalonia.Controls.Button.ClickEvent));
        world.Step(2);
        Assert.Equal((true, 0), (page.details.IsVisible, page.details.currentId));
        page.details.price.buyEmojiByGemBtn.Press();
        Accept();
        world.StepUntil(static () => Wallet.Gem == 40, 1);
        // The card in row 0 stands for the gift numbered 1. Its price is 60 of the new player's
        // 100 gems.
        Assert.True(page.details.price.ownedEmojiBtnTransf.IsVisible && Gifts.Has(Account, new(GiftType.EmojiItem, 1)));

        // The first way back leads to the shelf, which knows of it; the second out of the shop.
        shop.OnCustomForceClose();
        world.Step(2);
        Assert.True(card.IsEffectivelyVisible && card.price.ownedEmojiBtnTransf.IsVisible);
        shop.OnCustomForceClose();
        Assert.Equal(PopupType.MainScreen, Top!.popupType);
    }

    [AvaloniaFact]
    public void The_shop_opens_on_what_is_wanted_or_else_on_what_matters_most()
    {
        var season = GameManager.instance.dataCenter.SpecialBundle;
        Me.userDailySpecialItem ??= [];
        (ShopGoods Wanted, bool IsFirst, bool IsSeason, string Shown)[] cases =
        [
            (ShopGoods.Anything, true, true, "shop_firstiap_txt"),
            (ShopGoods.Anything, false, true, "shop_special_txt"),
            (ShopGoods.Anything, false, false, "daily_chest_key_txt"),
            (ShopGoods.Bundles, false, false, "daily_chest_key_txt"),
            (ShopGoods.Gems, true, true, "shop_gem_txt"),
            (ShopGoods.Keys, true, true, "shop_currency_txt"),
            (ShopGoods.Bundles, true, true, "shop_special_txt"),
        ];
        foreach (var c in cases)
        {
            Me.FirstIAPOffer.isCanShowFirstIAPOffer = c.IsFirst;
            (season.IsInit, season.Start, season.Stop) = (true, 0, c.IsSeason ? GameManager.instance.dataCenter.CurrentMillitime + 60_000 : 1);
            // The whole case is compared with itself, with only the shown tab replaced, so a
            // failure tells which wish and which offers it was about.
            Assert.Equal(c, c with { Shown = Shown(Open(c.Wanted)) });
            if (c.Wanted == ShopGoods.Keys)
            {
                Assert.Equal(PackKind.Keys, Page<ShopPackTabController>().Kind);
            }
        }

        // The season ends while the player looks.
        season.Stop = 1;
        world.Pass(1.1);
        Assert.Equal("shop_currency_txt", Shown((ShopPopup)Top!));

        // Where the store takes no money nothing leads to it.
        season.Stop = GameManager.instance.dataCenter.CurrentMillitime + 60_000;
        (Me.FirstIAPOffer.isCanShowFirstIAPOffer, GameManager.instance.dataCenter.HasTestIdentities) = (true, false);
        var shop = Open(ShopGoods.Gems);
        Assert.DoesNotContain(shop.GetVisualDescendants().OfType<StoreButton>(), static b => b.IsEffectivelyVisible);
        Assert.Equal(3, shop.tabs.Items.Cast<Tab>().Count(static t => t.IsVisible));
        Assert.Equal("shop_currency_txt", Shown(Open(ShopGoods.Anything)));

        static string Shown(ShopPopup shop) => ShopTab.All[shop.tabs.SelectedIndex].Title;
    }

    public void Dispose() => world.Dispose();

    private ShopPopup Open(ShopGoods wanted)
    {
        // The shop is opened afresh, since the wish is handed over as an argument when the popup
        // is shown. The steps after it let the pages be built before anyone searches them.
        PopupManager.Replace(PopupType.Shop, [(int)wanted, 0], isAll: true);
        world.Step(3);
        return (ShopPopup)Top!;
    }

    private static T Page<T>()
        where T : ShopPage => Top!.GetVisualDescendants().OfType<T>().Single();

    private ShopPackItemController Pack(int place)
    {
        Open(ShopGoods.Coins);
        return (ShopPackItemController)Page<ShopPackTabController>().list.RowOf(place)!;
    }

    private void Accept()
    {
        world.Step(2);
        ((MessageBoxPopup)Top!).GetVisualDescendants().OfType<GameButton>().First(static b => b.IsEffectivelyVisible && b.Content is "OK").Press();
    }

    private void Console(params string[] lines)
    {
        // The commands are posted to the server's own queue and not run here. Time has to pass
        // afterwards, for them to run and for the client to hear of the changes.
        world.Server.Game.Post(() => Array.ForEach(lines, line => new ServerConsole(world.Server.Game).Run(line)));
        world.Pass(0.5);
    }
}
