/*
 * Registers named samples of the VIP popup and the trophy room with Sample.Add, each a name and a
 * function that brings a World to the state to be seen. Show and Trophies do the work: they first
 * write the player's values into the client's data centre, then open the popup, hide its tutorial,
 * choose a tab and let the world run on. The data centre and the popups are reached through static
 * members, so each sample sets the values it depends on anew.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The VIP screen with its pages, and the trophy room.</summary>
internal static class VipSamples
{
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    /// <summary>
    /// The runtime calls a module initializer by itself before other code of the assembly's module
    /// is used, so nothing has to call Add. For that it must stay static, without parameters and
    /// visible inside the assembly. The lambdas are only handed over here; no popup is opened yet.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("vip-1-new", static w => Show(w, 40, 0)),
        new("vip-1-level-8", static w => Show(w, 17_000, 0)),
        new("vip-1-level-15", static w => Show(w, 500_000, 0)),
        new("vip-2-shop", static w => Show(w, 17_000, 1)),
        new("vip-2-shop-frames", static w =>
        {
            // Two sets of tabs are nested: page 1 of the popup is the shop, and the shop's own
            // tabs choose the kind of goods, 0 being what it opens with.
            var tabs = Show(w, 17_000, 1).vipShopController.tabs;
            tabs.SelectedIndex = 1;
        }),
        new("vip-2-shop-tables", static w => Show(w, 17_000, 1).vipShopController.tabs.SelectedIndex = 2),
        new("vip-3-wheel", static w => Show(w, 17_000, 2)),
        new("vip-3-wheel-locked", static w => Show(w, 40, 2)),
        new("vip-3-wheel-won", static w => Show(w, 17_000, 2).vipWheelController.ShowRewards(
            [.. IngameManager.instance.vipWheelManager.listVipWheelRewardItem.Take(10).Select(static f => f.rewardContent)])),
        new("vip-4-about", static w => Show(w, 40, 3)),
        new("trophy-1-shop", static w => Trophies(w)),
        new("trophy-1-shop-frames", static w => Trophies(w, 1)),
        new("trophy-1-shop-tables", static w => Trophies(w, 2)),
        new("trophy-2-about", static w => Trophies(w).tabs.SelectedIndex = 1));

    /// <summary>
    /// The page is the index of the popup's tab: 0 for the level, 1 for the shop, 2 for the wheel,
    /// 3 for the rest. The experience decides the level shown, so 40 stands for a player who hasn't
    /// reached level 1, which starts at 100.
    /// </summary>
    private static VipPopup Show(World world, int exp, int page)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 0, 40);
        (Me.UserVip.Exp, Me.UserCurrency.VipCoin) = (exp, 430);
        var screen = (VipPopup)PopupManager.ShowPopup(PopupType.Vip)!;
        screen.tutorial.IsVisible = false;
        screen.tabs.SelectedIndex = page;
        world.Step(2);
        return screen;
    }

    /// <summary>
    /// The kind is the index of the shop's tab, as in the VIP shop: 0 portraits, 1 frames, 2 table
    /// sets.
    /// </summary>
    private static TrophyRoomPopup Trophies(World world, int kind = 0)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 0, 40);
        Me.UserCurrency.Trophy = 620;
        var board = GameManager.instance.dataCenter.TrophiesMemberDic;
        for (int i = 0; i < 12; i++)
        {
            var unit = PhotonNetworkAPI.instance.GetUserUnitFromUserId($"t{i}");
            (unit.DisplayName, unit.UserAvatar.Value) = ($"Cao thủ {i + 1}", $"{i + 20}");
            // The entry is set by the user's id, so another trophy sample overwrites these rows
            // where an Add would throw on the second one. Ranks count from 0 and scores fall by
            // 300, from 4000 for the first to 700 for the twelfth. Only ranks 0 to 2 take a
            // picture from the leaderboard's bands.
            board[unit.UserId] = new() { UserId = unit.UserId, UserUnit = unit, Rank = i, Score = 4000 - (300 * i), IconSpr = i < 3 ? Content.Picture(LeaderBoardManager.Bands[i].Picture) : null, SubIconSpr = Content.Picture("object/trophy.webp") };
        }

        var screen = (TrophyRoomPopup)PopupManager.ShowPopup(PopupType.TrophyRoom)!;
        screen.tutorial.IsVisible = false;
        world.Pass(0.5);

        // Once it is shown, for it opens with the portraits.
        screen.trophyShopController.tabs.SelectedIndex = kind;
        return screen;
    }
}
