/*
 * Checks that open shop pages keep up with the clock and with changed tables. The constructor sets
 * both clocks to a minute before midnight, so that a test gets into the next day by letting about
 * 61 seconds pass. Open shows the shop, picks a tab by its title and returns the page, whose cards
 * are read before and after. Player data is mostly set before the page opens, and later changes
 * test whether the page notices them.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;

namespace Velmora.Tests;

/// <summary>What the shop sells for money, as time passes over it.</summary>
public sealed class OfferTests : IDisposable
{
    private const long Day = 86_400_000;

    /// <summary>A minute before midnight, by both clocks of the server.</summary>
    private const long Evening = (20_800 * Day) - 60_000;
    private readonly World world = new();

    public OfferTests()
    {
        // The tests compare English texts such as "2 of 3 left" and "10,000".
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        Data.SetCurrentMillitime(Evening);
        Data.HasTestIdentities = true;
        Data.UTCTimeMilliseconds = Data.UTCLoginTimeMiliseconds = Evening;
    }

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Me => Data.applicationUser;

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void Chests_come_back_at_midnight_but_not_those_of_the_new_day()
    {
        // The second chest has a purchase time of 0 and yet is not offered at first: what is
        // marked as bought stays so until the day turns.
        Me.userDailySpecialItem = [Chest("1", Evening - 5_000), Chest("2", 0), new() { ID = "3" }];
        var page = Open<ShopDailySpecialTabController>("daily_chest_key_txt");
        var cards = page.GetVisualDescendants().OfType<DailySpecialItem>().ToArray();
        // The last value is the button for all chests, which is enabled only while each single one
        // is offered.
        Assert.Equal([false, false, true, false], Offered());
        // Midnight is 60 s away, so 61 s lead just past it.
        world.Pass(61);
        Assert.Equal([true, true, true, true], Offered());

        // The page was left before midnight, and today's purchase came before it was opened again.
        page.IsVisible = false;
        Data.UTCTimeMilliseconds += Day;
        (Me.userDailySpecialItem[2].Status, Me.userDailySpecialItem[2].LastTimePurchase) = ("Bought", Data.UTCTimeMilliseconds);
        page.IsVisible = true;
        world.Pass(1);
        // The first two were bought before this day and are offered again. The third was bought on
        // it and stays closed, and with it the button for all.
        Assert.Equal([true, true, false, false], Offered());

        bool[] Offered() => [.. cards.Select(static c => c.buyButton.IsEnabled), page.buyAllButton.IsEnabled];

        static UserDailySpecialItem Chest(string id, long bought) => new() { ID = id, Status = "Bought", LastTimePurchase = bought };
    }

    [AvaloniaFact]
    public void A_pack_is_claimed_once_a_day_until_it_ends()
    {
        var mine = Me.WeeklyGemPack;
        (mine.Status, mine.NextTimeCanClaim, mine.FinalTimeClaim) = ("Bought", Evening + 60_000, Evening + 120_000);
        var card = Open<ShopInAppPurchaseTabController>("shop_gem_txt").weekly;
        Assert.Equal((false, true, false), State());
        // The claim opens after 60 s and the pack ends after 120 s. After 62 s it can be claimed;
        // after 122 s the claim button is gone and the pack is for sale again.
        world.Pass(62);
        Assert.Equal((false, true, true), State());
        world.Pass(60);
        Assert.Equal((true, false, false), State());

        (bool Buy, bool Claim, bool CanClaim) State() => (card.buyButton.IsVisible, card.claimButton.IsVisible, card.claimButton.IsEnabled);
    }

    [AvaloniaFact]
    public void Bundles_open_one_after_the_other_and_count_anew_when_their_time_has_passed()
    {
        var season = Data.SpecialBundle;
        (season.IsInit, season.Start, season.Stop) = (true, 0, Evening + Day);
        var mine = Me.UserSpecialBundle;
        (mine.CurrentId, mine.RewardUserSpecialBundles, mine.TsNextTimeResetReward) = (2, [3, 1, 0, 0, 0, 0], Evening + 60_000);

        // The store would sell something else in its place.
        IngameManager.instance.configGame.specialBundleItems[2].ProductId = "com.dorvik.velmora.bundle1usd";
        var page = Open<ShopSpecialController>("shop_special_txt");
        GameManager.instance.iapManager.OnLogin();
        // Three of three bought reads as received, and one bought leaves two. The third cannot be
        // sold because of its changed product, and the fourth lies beyond the current place 2.
        Assert.Equal(["Received", "2 of 3 left", "Not on sale", "Locked"], [.. Enumerable.Range(0, 4).Select(State)]);
        world.Pass(61);
        // The reset clears the purchases, so both open bundles offer three again. It neither
        // unlocks the fourth nor puts the third on sale.
        Assert.Equal(["3 of 3 left", "3 of 3 left", "Not on sale", "Locked"], [.. Enumerable.Range(0, 4).Select(State)]);

        string State(int place)
        {
            var card = (SpecialBundleItemController)page.list.RowOf(place)!;
            // An enabled button is described by what is left, a disabled one by its own caption,
            // which gives the reason.
            return card.buyButton.IsEnabled ? card.availableTxt.Text! : (string)card.buyButton.Content!;
        }
    }

    /// <summary>The operator changes tables while players look at the shop.</summary>
    [AvaloniaFact]
    public void Open_cards_show_what_is_sold_now_and_promise_nothing_that_the_player_has()
    {
        (Data.SpecialBundle.IsInit, Data.SpecialBundle.Start, Data.SpecialBundle.Stop) = (true, 0, Evening + Day);
        var bundles = Open<ShopSpecialController>("shop_special_txt").list;
        bundles.Refresh(6, 1);
        world.Step(2);
        // Crown reads the sixth bundle and gives (null, false) when its row is not there, so the
        // expected text also proves that the card exists.
        Assert.Equal(("10,000", true), Crown());
        Publish(ConfigGameType.ShopSpecialBundleItemConfigVersion, "\"GemReward\": 10000", "\"GemReward\": 11000");
        var frames = IngameManager.instance.avatarFrameConfigGame;
        frames.avatarFrameItems[34].Owned = true;
        // The flag alone tells nobody. The handler is called after it is set, so that the card
        // reads the new state.
        frames.onChangedAvatarFrameItems!();
        Assert.Equal(("11,000", false), Crown());

        PopupManager.HideCurrentPopup();
        var gems = Open<ShopInAppPurchaseTabController>("shop_gem_txt").smallPacks.Children.OfType<ShopGemInAppPurchaseItemController>().First();
        Publish(ConfigGameType.ShopGemInAppPurchaseItemConfigVersion, "\"Gem\": 100,", "\"Gem\": 111,");
        // The card shows twice the number of the table: 111 becomes 222.
        Assert.Equal("222", gems.gemTxt.Text);

        PopupManager.HideCurrentPopup();
        Me.userDailySpecialItem = [new() { ID = "1" }, new() { ID = "2" }, new() { ID = "3" }];
        var chests = Open<ShopDailySpecialTabController>("daily_chest_key_txt");
        Publish(ConfigGameType.DailySpecialItemConfigVersion, "\"Gem\": 120", "\"Gem\": 60");
        Assert.Equal("60", ((DailySpecialItem)chests.chests.Children[0]).textGem.Text);

        // The store would take money for a chest that is no longer there.
        Publish(ConfigGameType.DailySpecialItemConfigVersion, """{"ID": "2", "Gem": 250, "Gold": 1000000},""", "");
        // The second chest disappears while its neighbours stay, and the button for all goes too,
        // since it would sell the missing one.
        Assert.Equal([true, false, true, false], [.. chests.chests.Children.Select(static c => c.IsVisible), chests.buyAllButton.IsVisible]);

        (string?, bool) Crown() => bundles.RowOf(5) is SpecialBundleItemController card ? (card.gemTxt.Text, card.specialTransf.IsVisible) : default;

        void Publish(ConfigGameType type, string old, string now)
        {
            // Each change starts from the built-in text and not from the last one published, so an
            // earlier change of the same table is undone. A text that is not found would change
            // nothing, so it has to match the table exactly, spaces included.
            ConfigManager.instance.Find(type)!.SetDocument(ConfigManager.GetBuiltIn(type).Replace(old, now, StringComparison.Ordinal));
            world.Step(2);
        }
    }

    private T Open<T>(string tab)
        where T : ShopPage
    {
        var shop = (ShopPopup)PopupManager.ShowPopup(PopupType.Shop, [int.MaxValue, 0])!;
        world.Step();
        // An unknown title would give -1 and select no tab.
        shop.tabs.SelectedIndex = Array.FindIndex(ShopTab.All, t => t.Title == tab);
        world.Step(2);
        // Single fails unless exactly one page of this type is in the tree, so a wrong pair of
        // type and title is noticed here.
        return shop.GetVisualDescendants().OfType<T>().Single();
    }
}
