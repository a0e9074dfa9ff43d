/*
 * Registers sample views of the shop with Sample, each as a name and a function that brings a
 * given World into the state to be shown. Packs and Emoji both go through Open, which fills in the
 * player, shows the popup and picks a tab; Press goes one step further and opens a pack's dialog.
 * Nothing is built at registration, since the functions only run when a sample is used.
 */
using System.Runtime.CompilerServices;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The shop: each of its tabs and lists, for newcomers and for hunters.</summary>
internal static class ShopSamples
{
    private const int HunterRank6 = 1_500;

    /// <summary>
    /// The runtime calls this when the module is loaded, so the samples are registered without
    /// anyone calling Add.
    /// </summary>
    [ModuleInitializer]
    internal static void Add()
    {
        // Both i and kind are new variables in each round, so every function keeps the kind it was
        // made for.
        foreach (var (i, kind) in PackKind.All.Index())
        {
            Sample.Add(
                new Sample($"shop-1-{kind.Currency}", w => Packs(w, i, 0)) { Large = i == 0 },
                new($"shop-2-hunter-{kind.Currency}", w => Packs(w, i, HunterRank6)));
        }

        Sample.Add(
            new Sample("shop-3-emoji", static w => Emoji(w)) { Large = true },
            new("shop-4-emoji-set", static w => Emoji(w).PressSet(ShopEmojiTabControllerV2.Sets[1])),
            new("shop-5-dialog-coins", static w => Press(w, 0, 5)),
            new("shop-5-dialog-keys", static w => Press(w, 1, 2)),
            new("shop-5-dialog-key", static w =>
            {
                Packs(w, 1, 0);
                PopupManager.ShowPopup(PopupType.ConfirmBuyKey);
            }));
    }

    private static void Press(World world, int kind, int pack) => ((ShopPackItemController)Packs(world, kind, HunterRank6).list.RowOf(pack)!).PressMain();

    private static ShopPackTabController Packs(World world, int kind, int guild)
    {
        var page = Open<ShopPackTabController>(world, "shop_currency_txt", guild);
        page.choices.SelectedIndex = kind;
        world.Step(2);
        return page;
    }

    private static ShopEmojiTabControllerV2 Emoji(World world)
    {
        var page = Open<ShopEmojiTabControllerV2>(world, "shop_emoji_txt", 0);
        // Open leaves only set 0 owned, so this has to follow it. The rows exist by then and show
        // the change only after the refresh.
        IngameManager.instance.configGame.setEmojiItems[3].Owned = true;
        page.list.Refresh(page.list.Count);
        return page;
    }

    private static T Open<T>(World world, string tab, int guild)
        where T : ShopPage
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 2_128_450, 1_260);
        // The data is set before the popup is shown, so that its pages are built from it.
        var me = GameManager.instance.dataCenter.applicationUser;
        (me.UserHunterGuild.PigSkin, me.UserCurrency.PigSkin, me.UserCurrency.Key, me.UserVip.Exp) = (guild, 3_200, 12, 400);
        foreach (var set in IngameManager.instance.configGame.setEmojiItems)
        {
            set.Owned = set.Id == 0;
        }

        var shop = (ShopPopup)PopupManager.ShowPopup(PopupType.Shop, [int.MaxValue, 0])!;
        world.Step();
        // A title that is not in the list gives -1, which selects no tab, and the Single below
        // then throws.
        shop.tabs.SelectedIndex = Array.FindIndex(ShopTab.All, t => t.Title == tab);
        world.Step(2);
        return shop.GetVisualDescendants().OfType<T>().Single();
    }
}
