/*
 * Registers samples of the screens for free coins, refills, energy and the reward chest when the
 * module is loaded. Each sample runs later with a world, and Show sets up the player and the
 * boards before it opens the popup.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;

namespace Velmora.Tests;

/// <summary>What players get for nothing, or for a video.</summary>
internal static class FreeSamples
{
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("free-1-coins", static w => Show(w, PopupType.GetCoin)),
        new("free-2-refill", static w => Show(w, PopupType.RefillCoin)),
        new("free-4-energy", static w => Show(w, PopupType.EnergyShop, 1)),
        new("free-3-chest", static w =>
        {
            Show(w, PopupType.MainScreen);
            var chest = MainScreenPopup.instance!.buttonRewardAds;
            chest.IsVisible = true;
            w.Step(2);
            var won = new Winnings();
            // The callbacks are empty: these winnings are there to be looked at and change no
            // balance.
            won.Add(Protocol.CurrencyType.Coin, 20_000, static () => { });
            won.Add(Protocol.CurrencyType.Gem, 1, static () => { });
            chest.Open(won);
            w.Pass(0.6);
        }));

    private static void Show(World world, PopupType type, params object?[] data)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 0, 40);
        MainScreenSamples.FillBoards();
        // The main screen is opened alone; other popups get the ThirteenCardPlayNow screen behind
        // them.
        PopupManager.ShowPopup(type == PopupType.MainScreen ? type : PopupType.ThirteenCardPlayNow);
        if (type != PopupType.MainScreen)
        {
            PopupManager.ShowPopup(type, data);
        }

        world.Step();
    }
}
