/*
 * Registers named scenes around the popup in which the player changes looks; a scene is a callback
 * that brings a World into one state. Add is a module initializer, so the scenes are there without
 * a caller. Most callbacks begin with Open, which prepares the player through Be, shows the main
 * screen and then the popup, and lets half a second pass; after that they switch tabs, alter data
 * or put another popup on top. What Be sets lives in the global managers, so it has to come before
 * the popups that show it.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls.Primitives;
using Avalonia.Media.Imaging;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>Changing the looks: each tab, the new name, and a picture of the player's own.</summary>
internal static class LookSamples
{
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    /// <summary>
    /// The cast holds just while the avatar popup is the current one. Once a scene has shown
    /// another popup, reading this throws.
    /// </summary>
    private static ChangeAvatarPopup Screen => (ChangeAvatarPopup)PopupManager.currentPopup!;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("look-1-avatars", static w => Open(w)) { Large = true },
        new("look-1-avatar-locked", static w =>
        {
            Open(w);
            // Neither portrait 100 nor frame 34 is in the lists that Be hands over. Both tabs are
            // visited afterwards, ending on the portraits.
            GameManager.instance.dataCenter.TriedAvatar.Shown = new(UserAvatarType.Basic, "100");
            GameManager.instance.dataCenter.TriedFrame.Shown = 34;
            Show(w, 1);
            Show(w, 0);
        }),
        new("look-1-moods", static w => ShowMoods(w)) { Wait = 8 },
        new("look-1-own-picture", static w =>
        {
            Open(w);
            Screen.TryOnPicture(Content.Picture("photo/lanterns.webp"));
        }),
        new("look-2-frames", static w =>
        {
            Open(w);
            Show(w, 1);
        }),
        new("look-3-badges", static w =>
        {
            Open(w);
            Show(w, 2);
        }),
        new("look-3-badges-none", static w =>
        {
            Open(w);
            // Has to follow Open, because Open runs Be, which would set the seven badges again.
            IngameManager.instance.badgeConfigGame.SetOwned([]);
            Show(w, 2);
        }),
        new("look-4-tables", static w =>
        {
            Open(w);
            Show(w, 3);
        }),
        new("look-4-tables-locked", static w =>
        {
            Open(w);
            Show(w, 3);
            w.Click(Screen.GetVisualDescendants().OfType<SelectTableSetItemController>().ElementAt(4));
        }),
        new("look-5-name", static w =>
        {
            Open(w);
            PopupManager.ShowPopup(PopupType.ChangeDisplayName);
        }),
        new("look-6-crop", static w =>
        {
            Open(w);
            PopupManager.ShowPopup(PopupType.CropPicture, [new Bitmap(Path.Combine(Content.Root, "photo", "lanterns.webp")), (Action<Bitmap>)(static _ => { })]);
        }),
        new("look-6-files", static w =>
        {
            Open(w);
            PopupManager.ShowPopup(PopupType.ChoosePicture);
            ((ChoosePicturePopup)PopupManager.currentPopup!).Open(new(Path.Combine(Content.Root, "photo")));
            // World steps take hardly any real time. The sleeps add at least 50 x 4 = 200 ms, in
            // which work outside the world's own clock can finish.
            for (int i = 0; i < 50; i++)
            {
                w.Step();
                Thread.Sleep(4);
            }
        }),
        new("look-7-slot", static w =>
        {
            Be();
            PopupManager.ShowPopup(PopupType.MainScreen);
            PopupManager.ShowPopup(PopupType.PlayerInfomation, [false]);
            // The profile gets its time before a slot is pressed. Slot 2 is one of the two that Be
            // leaves empty, and Single throws unless exactly one control has that equipId.
            w.Pass(0.5);
            ((PlayerInfomationPopup)PopupManager.currentPopup!).deeds.badges.Children.OfType<BadgeEquipItemController>().Single(static b => b.equipId == 2).PressMain();
        }));

    private static void Be()
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 5_200, 128_450_000, 1_260);
        (Me.AvatarFrame, Me.UserHunterGuild.PigSkin) = (13, 4_000);
        IngameManager.instance.avatarConfigGame.OnReceiveUserSelectAvartaItemInfo("[\"60\",\"72\",\"99\",\"45\"]");
        IngameManager.instance.avatarFrameConfigGame.OnReceiveAvatarFrameItemInfo("[\"13\",\"5\",\"21\",\"30\"]");
        IngameManager.instance.badgeConfigGame.SetOwned([1, 2, 15, 16, 17, 24, 27]);
        // The index of Select becomes the slot, so the pairs are (0, 17), (1, 24) and two empty
        // ones. Both worn badges are also among the owned ones above.
        Me.UserBadgeEquip.SetChildId([.. ((int[])[17, 24, BadgeSlot.Empty, BadgeSlot.Empty]).Select(static (badge, slot) => new object?[] { slot, badge })]);
    }

    /// <summary>The moving portraits in each mood, as small as at the table too.</summary>
    private static void ShowMoods(World world)
    {
        var rows = new UniformGrid { Columns = 10 };
        world.Game.Stage.Views.Children.Add(rows);
        foreach (string mood in new[] { "Idle", "Victory", "Sad", "Laugh", "Angry" })
        {
            foreach (int portrait in new[] { 96, 97, 98, 99, 100, 101, 107, 108, 96, 100 })
            {
                // The count before adding is the index of the new cell: columns 0 to 7 get 124,
                // columns 8 and 9 get 70. Those last two repeat portraits 96 and 100, so a row
                // shows them in both sizes.
                double size = rows.Children.Count % rows.Columns < 8 ? 124 : 70;
                var avatar = new UIAvatar { Width = size, Height = size };
                rows.Children.Add(avatar);
                avatar.Init(new Gift(GiftType.AvatarItem, portrait));
                // The mood is changed a moment after Init. Over 50 avatars this adds up to 2.5
                // seconds, so the first ones have been moving longer than the last.
                world.Pass(0.05);
                avatar.ChangeStateAnimAvatar(mood);
            }
        }
    }

    private static void Open(World world)
    {
        Be();
        PopupManager.ShowPopup(PopupType.MainScreen);
        PopupManager.ShowPopup(PopupType.ChangeAvatar);
        world.Pass(0.5);
    }

    private static void Show(World world, int tab)
    {
        Screen.tabs.SelectedIndex = tab;
        world.Pass(0.3);
    }
}
