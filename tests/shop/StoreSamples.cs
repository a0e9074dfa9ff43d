/*
 * Registers two samples of the test store's window when the assembly loads, each built by opening
 * the shop, then the loading sign, then the window on top for one product read from the game's
 * content.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The window of the test store, over the shop and the spinner.</summary>
internal static class StoreSamples
{
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("store-test", static w => Ask(w, IAPProductType._099usd)) { Large = true },
        new("store-test-long", static w => Ask(w, IAPProductType._monthlyGemPack)));

    private static void Ask(World world, IAPProductType type)
    {
        PopupManager.ShowPopup(PopupType.Shop);
        PopupManager.ShowLoadingWithoutAutoCancel(true);
        var product = IAPProductItem.ReadAll(Velmora.Runtime.Content.Text(IAPProductItem.File)!).First(p => p.iapProductType == type);
        // The callback does nothing, so a choice made in the sample's window leads to no purchase.
        world.Game.Stage.Top.Children.Add(new TestStoreView(product, $"${product.Price}", static _ => { }));
    }
}
