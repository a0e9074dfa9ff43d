/*
 * Registers samples of the loot box when the module is loaded: closed, with one or several items,
 * and with its odds. Open prepares the player, shows the popup without its tutorial and returns
 * it, so that a sample can go on from there.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The chest: closed, open, and what can be in it.</summary>
internal static class LootBoxSamples
{
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("lootbox-1-closed", static w => Open(w)),
        new("lootbox-2-one", static w => Open(w, new LootBoxItem(new(GiftType.AvatarItem, 88), TitleRarity.Legendary, false, []))),
        new("lootbox-3-several", static w => Open(
            w,
            new(new(GiftType.Coin, 80_000), TitleRarity.Rare, false, []),
            new(new(GiftType.AvatarFrame, 19), TitleRarity.Mythical, true, [new(GiftType.Gem, 15)]),
            new(new(GiftType.EmojiItem, 1), TitleRarity.Common, false, []),
            new(new(GiftType.AvatarFrame, 35), TitleRarity.Unique, false, []))),
        new("lootbox-4-odds", static w => Open(w).lootBoxRewardController.Show()));

    private static LootBoxPopup Open(World world, params LootBoxItem[] items)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 0, 40);
        var screen = (LootBoxPopup)PopupManager.ShowPopup(PopupType.LootBox)!;
        screen.tutorial.IsVisible = false;
        world.Step();
        // Without items the chest stays closed, which the first and the last sample rely on.
        // Otherwise three seconds let the items come out.
        if (items.Length > 0)
        {
            screen.ShowItems(items);
            world.Pass(3);
        }

        return screen;
    }
}
