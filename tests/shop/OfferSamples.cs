/*
 * Registers samples of the shop's tabs for offers, bundles, chests and gem packs, each as new,
 * partly bought or sold out. Bundles, Chests and Packs first write into the player's data what was
 * bought, and then call Open, which sets the clocks and shows the tab. That order matters: Open
 * fills in only what is still empty, and the shop is shown with the data as it stands then.
 */
using System.Runtime.CompilerServices;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>What the shop sells for money: new, bought and sold out.</summary>
internal static class OfferSamples
{
    /// <summary>
    /// A fixed time in milliseconds keeps the countdowns the same in each run.
    /// </summary>
    private const long Now = 1_790_000_000_000;
    private const long Day = 86_400_000;

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Me => Data.applicationUser;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("offer-1-first", static w => Open(w, 0)) { Large = true },
        new Sample("offer-2-bundles-new", static w => Open(w, 1)) { Large = true },
        new("offer-2-bundles-some", static w => Bundles(w, 2, 2, 1, 0, 0, 0, 0)),
        new("offer-2-bundles-sold", static w => Bundles(w, 5, 3, 3, 3, 2, 2, 1)),
        new("offer-2-bundles-last", static w => LastBundles(w, hasFrame: false)),
        new("offer-2-bundles-last-again", static w => LastBundles(w, hasFrame: true)),
        new Sample("offer-3-chests-new", static w => Open(w, 2)) { Large = true },
        new("offer-3-chests-one", static w => Chests(w, 1)),
        new("offer-3-chests-all", static w => Chests(w, 3)),
        new Sample("offer-4-gems-new", static w => Open(w, 3)) { Large = true },
        new("offer-4-gems-claim", static w => Packs(w, Now - 1)),
        new("offer-4-gems-claimed", static w => Packs(w, Now + Day)));

    /// <summary>
    /// The numbers are purchases for each bundle in order, so 2, 1, 0 means two of the first and
    /// one of the second. The next reset is a third of a day away, which shows as 8 hours.
    /// </summary>
    private static void Bundles(World world, int current, params int[] bought)
    {
        var mine = Me.UserSpecialBundle;
        (mine.CurrentId, mine.RewardUserSpecialBundles, mine.TsNextTimeResetReward) = (current, bought, Now + (Day / 3));
        Open(world, 1);
    }

    /// <param name="hasFrame">The dearest was bought on another day: its frame is no reward any more.</param>
    private static void LastBundles(World world, bool hasFrame)
    {
        // The flag is written in both cases, so that a value left by another sample does not
        // decide what is shown.
        IngameManager.instance.avatarFrameConfigGame.avatarFrameItems[34].Owned = hasFrame;
        Bundles(world, 5, 3, 3, 3, 2, 0, 0);
        // The last bundles lie outside the first view, so the list has to be scrolled once the
        // shop is open.
        PopupManager.currentPopup!.GetVisualDescendants().OfType<ShopSpecialController>().Single().list.ScrollTo(1);
    }

    private static void Chests(World world, int bought)
    {
        // The list may still be null here, and Open would fill it too late for the loop below.
        Fill();
        foreach (var chest in Me.userDailySpecialItem!.Take(bought))
        {
            (chest.Status, chest.LastTimePurchase) = ("Bought", Now);
        }

        Open(world, 2);
    }

    /// <summary>
    /// The next claim decides the state: a millisecond ago means that it can be claimed now, a day
    /// ahead that today's is taken. The monthly pack ends 21 days and 7,000 seconds from now, which
    /// is 1 hour 56 minutes 40 seconds past the full days.
    /// </summary>
    private static void Packs(World world, long next)
    {
        foreach (var pack in IngameManager.instance.configGame.shopGemInAppPurchaseItems.Take(4))
        {
            pack.IAPCount = 1;
        }

        (Me.WeeklyGemPack.Status, Me.WeeklyGemPack.NextTimeCanClaim, Me.WeeklyGemPack.FinalTimeClaim) = ("Bought", next, Now + (4 * Day));
        (Me.MonthlyGemPack.Status, Me.MonthlyGemPack.NextTimeCanClaim, Me.MonthlyGemPack.FinalTimeClaim) = ("Bought", next, Now + (21 * Day) + 7_000_000);
        Open(world, 3);
    }

    /// <summary>
    /// An existing list is kept, so the purchases that Chests has marked are still there when Open
    /// calls this again.
    /// </summary>
    private static void Fill() => Me.userDailySpecialItem ??= [new() { ID = "1" }, new() { ID = "2" }, new() { ID = "3" }];

    private static void Open(World world, int tab)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 2_128_450, 1_260);
        Fill();
        Data.SetCurrentMillitime(Now);
        Data.UTCTimeMilliseconds = Data.UTCLoginTimeMiliseconds = Now;
        // Only the first tab shows the first offer; the flag is taken back for the others.
        Me.FirstIAPOffer.isCanShowFirstIAPOffer = tab == 0;
        (Data.SpecialBundle.IsInit, Data.SpecialBundle.Start, Data.SpecialBundle.Stop) = (true, Now - Day, Now + (5 * Day));
        if (Me.UserSpecialBundle.RewardUserSpecialBundles.Length == 0)
        {
            // Six zeros stand for six bundles of which none was bought. Numbers set by Bundles are
            // not empty and stay.
            Me.UserSpecialBundle.RewardUserSpecialBundles = new int[6];
        }

        GameManager.instance.iapManager.OnLogin();
        var shop = (ShopPopup)PopupManager.ShowPopup(PopupType.Shop, [int.MaxValue, 0])!;
        world.Step();
        // The tabs are there only after the step above, and two more frames let the chosen page
        // appear.
        shop.tabs.SelectedIndex = tab;
        world.Step(2);
    }
}
