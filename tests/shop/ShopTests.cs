using System.Text.Json.Nodes;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>What the server sells, and when it doesn't.</summary>
public sealed class PackSaleTests : IDisposable
{
    private const int Repaired = 1;
    private const int Unsold = 2;
    private static readonly CurrencyType[] Balances = [CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin, CurrencyType.Key, CurrencyType.VipExp];
    private readonly TestServer server = new();
    private Caller caller = null!;
    private Account me = null!;

    public PackSaleTests() => Enter();

    public void Dispose() => server.Dispose();

    [Theory]
    [InlineData(OperationCode.BuyCoinByCurrencyType, ConfigGameType.ShopCoinItemConfigVersion2, 1, 6, 8)]
    [InlineData(OperationCode.BuyEnergyByCurrencyType, ConfigGameType.ShopEnergyItemConfigVersion2, 1, 6, 8)]
    [InlineData(OperationCode.BuyKeyByGemVer2, ConfigGameType.ShopKeyItemConfigVersion, 21, 18, 24)]
    [InlineData(OperationCode.BuyVipExpByGem, ConfigGameType.ShopVipExpItemConfigVersion, 1, 1, 8)]
    [InlineData(OperationCode.BuyEmojiVer2, ConfigGameType.SetEmojiItemConfigVersion, 1, 6, 8)]
    public void What_cannot_be_sold_changes_nothing(OperationCode sale, ConfigGameType table, short noGems, short noPigSkins, short notSold)
    {
        Publish(table);
        var gifts = server.Game.Get<Gifts>();
        server.Do(() => Set(gems: 9, pigSkins: 9, guild: 700));
        Refuses("too few gems", sale == OperationCode.BuyEmojiVer2 ? 4 : 0, CurrencyType.Gem, noGems);
        if (sale != OperationCode.BuyVipExpByGem)
        {
            Refuses("too few pig skins", 4, CurrencyType.PigSkin, noPigSkins);
        }

        server.Do(() => Set(gems: 5_000, pigSkins: 50_000, guild: 699));
        Refuses("unknown", 99, CurrencyType.Gem, notSold);
        Refuses("below the first", -1, CurrencyType.Gem, notSold);
        Refuses("under repair", Repaired, CurrencyType.Gem, notSold);
        Refuses("not for gems", Unsold, CurrencyType.Gem, notSold);
        switch (sale)
        {
            case OperationCode.BuyEmojiVer2:
                server.Do(() => gifts.Give(me, [new(GiftType.EmojiItem, 3)], "Test"));
                Refuses("owned already", 3, CurrencyType.Gem, (short)ShopErrorCode.AlreadyPossess);
                break;
            case OperationCode.BuyVipExpByGem:
                server.Do(() => gifts.Add(me, CurrencyType.VipExp, 400_000, "Test"));
                Refuses("at the top", 0, CurrencyType.Gem, notSold);
                break;
            default:
                Refuses("no hunter", 4, CurrencyType.PigSkin, notSold);
                Refuses("no such money", 0, CurrencyType.Coin, notSold);
                break;
        }

        void Refuses(string name, int place, CurrencyType paidIn, short code)
        {
            string was = State();
            Assert.Equal((name, code, was), (name, Buy(sale, place, paidIn).GetShort(Key.Result), State()));
        }
    }

    [Fact]
    public void A_bonus_is_paid_to_the_coin()
    {
        (int Coin, float Discount, float Vip, long Amount)[] cases =
            [(200, 10, 5, 230), (1_000, 10, 5, 1_150), (333, 0, 10, 366), (5_000_000, 30, 1, 6_550_000), (1_000, 2.3f, 0, 1_023), (1_000, 0, 0.5f, 1_000)];
        Assert.Equal(cases, cases.Select(static c => (c.Coin, c.Discount, c.Vip, new ShopCoinItem { Coin = c.Coin, Discount = c.Discount }.AmountFor(new() { CoinConvertBonus = c.Vip }))));
    }

    [Fact]
    public void Each_pack_brings_what_it_promises()
    {
        // The coins of the pack with a tenth on top, and the gift for the VIP level that the gems bring.
        Assert.Equal(0, Buy(OperationCode.BuyCoinByCurrencyType, 3, CurrencyType.Gem).GetShort(Key.Result));
        Assert.Equal((0L, 50_000L + 550_000 + 50_000, 100L), (me[CurrencyType.Gem], me[CurrencyType.Coin], me[CurrencyType.VipExp]));

        server.Do(() => Set(gems: 1_000, pigSkins: 1_000, guild: 700));
        Buy(OperationCode.BuyKeyByGemVer2, 1, CurrencyType.PigSkin);
        Buy(OperationCode.BuyKeyByGem, 2, CurrencyType.Gem);
        Assert.Equal((1L + 3 + 2, 1_000L - 853, 940L), (me[CurrencyType.Key], me[CurrencyType.PigSkin], me[CurrencyType.Gem]));

        Buy(OperationCode.BuyVipExpByGem, 0, CurrencyType.Gem);
        Assert.Equal((890L, 260L), (me[CurrencyType.Gem], me[CurrencyType.VipExp]));

        int energy = Energy.Now(me.Read(PlayerRecords.Energy), server.Game.Clock.Now);
        var answer = Buy(OperationCode.BuyEnergyByCurrencyType, 3, CurrencyType.PigSkin);
        Assert.Equal((energy + 20, server.Game.Clock.Now), (Energy.Now(me.Read(PlayerRecords.Energy), server.Game.Clock.Now), answer.GetLong(Key.CurrentMillitime)));

        Assert.True(Buy(OperationCode.BuyEmojiVer2, 1, CurrencyType.Gem).ContainsKey(Key.OwnedEmoji));
        Assert.Equal((830L, true), (me[CurrencyType.Gem], Gifts.Has(me, new(GiftType.EmojiItem, 1))));
    }

    private void Enter()
    {
        caller = server.Call();
        me = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
    }

    private CustomParameter Buy(OperationCode sale, int place, CurrencyType paidIn)
    {
        byte key = sale switch
        {
            OperationCode.BuyKeyByGemVer2 or OperationCode.BuyEmojiVer2 => Key.ChildId,
            OperationCode.BuyKeyByGem => ShopKey.Count,
            _ => ShopKey.Id,
        };
        return new(caller.Ask(sale, new() { [key] = place, [ShopKey.Currency] = (byte)paidIn }).Parameters);
    }

    /// <summary>The game's own table, with one row under repair and one that has no price.</summary>
    private void Publish(ConfigGameType table)
    {
        var document = JsonNode.Parse(Content.Text($"config/{table}.json")!)!;
        document["Version"] = 2;
        document["Content"]![Repaired]!["IsRepairing"] = true;
        document["Content"]![Unsold]!["Gem"] = -1;
        server.Publish(table, document.ToJsonString());
        server.Pass(61);
        Enter();
    }

    private string State() => string.Join(' ', Balances.Select(c => me[c])) + $" {me.Read(PlayerRecords.Energy).Bonus} {string.Join(',', me.Read(PlayerRecords.Owned).Emoji)}";

    private void Set(int gems, int pigSkins, int guild)
    {
        var gifts = server.Game.Get<Gifts>();
        gifts.Add(me, CurrencyType.Gem, gems - me[CurrencyType.Gem], "Test");
        gifts.Add(me, CurrencyType.PigSkin, pigSkins - me[CurrencyType.PigSkin], "Test");
        me.Edit(PlayerRecords.Quest).GuildPigSkin = guild;
    }
}

/// <summary>The shop as players use it, with the real server.</summary>
public sealed class ShopTests : IDisposable
{
    private readonly World world = new();

    public ShopTests()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        StoredIdentity.Clear();
        world.LogIn();
        world.Pass(1);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static UserCurrency Wallet => Me.UserCurrency;
    private static PopupBase? Top => PopupManager.currentPopup;
    private Account Account => world.Server.Game.Accounts.Find(Me.UserId)!;

    [AvaloniaFact]
    public void A_new_player_spends_his_gems_on_coins()
    {
        Assert.Equal((50_000, 100), (Wallet.Coin, Wallet.Gem));
        var pack = Pack(3);
        pack.buyBtn.Press();
        Accept();
        world.StepUntil(static () => Wallet.Gem == 0, 1);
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
        long coins = Wallet.Coin, bought = 267_500;
        var pack = Pack(2);
        pack.buyBtn.Press();
        world.Step(2);
        var dialog = (ConfirmBuyPackPopup)Top!;
        Assert.Equal(("Coins in this pack: 267,500", "490"), (dialog.displayText.Text, dialog.pigSkinBtn.Content));
        dialog.pigSkinBtn.Press();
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
            dialog.pigSkinBtn.Press();
            bought *= 2;
            world.StepUntil(static () => Wallet.PigSkin == 20, 3);
        }

        world.Pass(1);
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
            SpinWait.SpinUntil(
                () =>
                {
                    world.Game.Loop.Step(World.Frame);
                    world.Server.Game.RunPending();
                    return Account[CurrencyType.Gem] == 0;
                },
                TimeSpan.FromSeconds(5));
        }

        world.Link!.Dispose();
        Assert.Equal((isPaid ? 0 : 100, 100), (Account[CurrencyType.Gem], Wallet.Gem));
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

        static string Shown(ShopPopup shop) => ShopTab.All[shop.tabs.SelectedIndex].Title;
    }

    public void Dispose() => world.Dispose();

    private ShopPopup Open(ShopGoods wanted)
    {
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
        world.Server.Game.Post(() => Array.ForEach(lines, line => new ServerConsole(world.Server.Game).Run(line)));
        world.Pass(0.5);
    }
}
