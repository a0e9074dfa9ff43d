/*
 * Registers four pictures of the currency bar with Sample. Each one calls Fill for the wallet and
 * the ground, and those that show movement then start a coroutine on the game loop, which changes
 * the wallet or launches a win shortly afterwards.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The currency bar in its moments, over the ground of the main screen, and the emblems of the VIP levels.</summary>
internal static class CurrencySamples
{
    private static IngameManager Shell => IngameManager.instance;

    /// <summary>
    /// Runs when the assembly is loaded, so the samples are registered without a call from
    /// elsewhere.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("currency-1-bar", static w => Fill(w, 128_450, 1_260, 860, 37)) { Large = true },
        new("currency-2-rich", static w =>
        {
            Fill(w, 98_765_432_100, 1_234_567, 999_990, 12_345);
            w.Game.Loop.Start(Rise());
        }),
        new("currency-3-description", static w =>
        {
            Fill(w, 1_234_567, 1_260, 860, 37);
            // Lets the bar that Fill has just switched on run two steps before it is pressed.
            w.Step(2);
            Shell.topBarCurrencyController.PressCurrencyBar(2);
        }),
        new("currency-4-flight", static w =>
        {
            Fill(w, 128_450, 1_260, 860, 37);
            var chest = new View { Content = new Image { Source = Content.Picture("ui/chest/4-open.webp"), Width = 200 } };
            w.Game.Stage.Views.Children.Add(chest);
            w.Game.Loop.Start(Win(chest));
        }));

    // Both late enough to be under way in the picture.
    private static IEnumerable<Wait> Rise()
    {
        yield return 0.8;
        // Brings the coins from 98,765,432,100 to 99,999,999,990, so many digits change at once.
        GameManager.instance.dataCenter.applicationUser.UserCurrency.Coin += 1_234_567_890;
    }

    private static IEnumerable<Wait> Win(View chest)
    {
        yield return 0.45;
        CurrencyTests.Win(chest, PlayerParameterCode.Gem, 1_900);
        // The coins set out 0.25 seconds after the gems, at 0.7 seconds in all, so the two flights
        // overlap.
        yield return 0.25;
        CurrencyTests.Win(chest, PlayerParameterCode.Coin, 5_128_450);
    }

    private static void Fill(World world, long coin, int gem, int pigSkin, int key)
    {
        var wallet = GameManager.instance.dataCenter.applicationUser.UserCurrency;
        (wallet.Coin, wallet.Gem, wallet.PigSkin, wallet.Key) = (coin, gem, pigSkin, key);
        Shell.ShowTopBarCurrency = true;
        // Eight emblems fit in a row: 8 × 128 + 7 × 8 = 1,080 of 1,100.
        var emblems = new WrapPanel { VerticalAlignment = VerticalAlignment.Bottom, HorizontalAlignment = HorizontalAlignment.Center, ItemSpacing = 8, Width = 1100 };
        emblems.Children.AddRange(Shell.vipConfigGame.vipLevelItems.Select(static level => new VipEmblem { Exp = level.TotalExp, Width = 128 }));
        // The scene is added first, as later children are drawn over earlier ones.
        world.Game.Stage.Views.Children.Add(new Scene { Address = "scene/lobby.webp" });
        world.Game.Stage.Views.Children.Add(emblems);
    }
}
