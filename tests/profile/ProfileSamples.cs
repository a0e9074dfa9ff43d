/*
 * Registers scenes that lay out avatars, frames and badges on a bare canvas instead of in a popup.
 * Add runs as a module initializer; at display time a scene builds its canvas and Show puts it on
 * the game's stage. The builders place their controls by arithmetic on row and column through Put.
 * Badges and the player come from the global managers, and BadgeViews also changes the player's
 * worn and owned badges there.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>Players as all screens show them, in the sizes that they have there.</summary>
internal static class ProfileSamples
{
    /// <summary>
    /// One row of Players for each size.
    /// </summary>
    private static readonly double[] Sizes = [40, 48, 56, 64, 92, 136];

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("avatars", static world => Show(world, Players())) { Large = true },
        new Sample("avatars-frames", static world => Show(world, Frames())),
        new Sample("avatars-badges", static world => Show(world, Badges())),
        new Sample("badge-views", static world => Show(world, BadgeViews())));

    private static void Show(World world, Control content) => world.Game.Stage.Views.Children.Add(content);

    /// <summary>Small ones as in lists, larger ones as at the table, the largest as in a profile.</summary>
    private static Canvas Players()
    {
        var canvas = new Canvas();
        (string Avatar, int Frame)[] players = [("7", 0), ("11", 3), ("28", 13), ("85", 30), ("97", 35), ("101", 34), ("95", 26)];
        double y = 32;
        foreach (double size in Sizes)
        {
            foreach (var (column, (avatar, frame)) in players.Index())
            {
                var user = new UserUnit { DisplayName = $"Player {column}", AvatarFrame = frame, IsOnline = column % 2 == 0 };
                user.UserAvatar.Value = avatar;
                // The title appears from above 90 on, that is at 92 and 136; smaller avatars go
                // without it.
                var widget = new UIAvatar { Width = size, Height = size, HasTitle = size > 90, HasOnline = true };
                widget.Init(user);
                // Columns are 180 apart by their centres: half the size is taken off, so avatars
                // of different sizes stand in line below each other.
                Put(canvas, widget, 96 + (column * 180) - (size / 2), y);
            }

            // The step grows with the size, leaving 30 percent plus 20 below. A row of 40 takes
            // 72, so the second one starts at 104.
            y += (size * 1.3) + 20;
        }

        return canvas;
    }

    private static Canvas Badges()
    {
        var (canvas, badges) = (new Canvas(), IngameManager.instance.badgeConfigGame);
        foreach (var badge in badges.badgeItems)
        {
            var name = new TextBlock { Text = LocalizationManager.GetText(badge.NameKey), HorizontalAlignment = HorizontalAlignment.Center };
            var card = new StackPanel { Width = 138, Children = { new Image { Source = badge.Frame0, Width = 92, Height = 92 }, name } };
            // The place comes from the id, nine to a row, so a missing id leaves a gap. Id 20 is
            // in column 2 of row 2, at x = 296 and y = 360.
            Put(canvas, card, 20 + (badge.Id % 9 * 138), 40 + (badge.Id / 9 * 160));
        }

        return canvas;
    }

    /// <summary>The slots of the own profile and of another one, what to choose from, and the bubble above.</summary>
    private static Canvas BadgeViews()
    {
        var (canvas, table, player) = (new Canvas(), IngameManager.instance.badgeConfigGame, GameManager.instance.dataCenter.applicationUser);
        player.UserBadgeEquip.SetChildId([.. ((int[])[15, 17, BadgeSlot.Empty, BadgeSlot.Empty]).Select(static (badge, slot) => new object?[] { slot, badge })]);
        table.SetOwned([15, 16, 17, 18]);
        foreach (bool isOwn in (bool[])[true, false])
        {
            foreach (var (slot, badge) in player.UserBadgeEquip.ChildIds.Index())
            {
                // Two of the four slots hold the empty value, so the views also show what a slot
                // without a badge looks like.
                var view = new BadgeEquipItemController { equipId = slot, IsOwn = isOwn, Item = table.GetBadgeItem(badge) };
                // The selected look appears once, on slot 1 of the player's own row; the row of
                // the other player has no selection.
                view.SetSelect(isOwn && slot == 1);
                Put(canvas, view, 140 + (slot * 88), isOwn ? 260 : 420);
            }
        }

        // Four badges from the table and a fifth view without an item, to show the empty choice.
        for (int i = 0; i < 5; i++)
        {
            Put(canvas, new BadgeItemController { Item = i < 4 ? table.badgeItems[18 + i] : null }, 600 + (i * 96), 260);
        }

        var bubble = new BadgeInfoController { Width = 440 };
        Put(canvas, bubble, 52, 150);
        bubble.Show(table.badgeItems[17], 1);
        return canvas;
    }

    private static void Put(Canvas canvas, Control control, double x, double y)
    {
        // Left and top are attached properties that a Canvas reads from its children, so the
        // position works just in a canvas.
        Canvas.SetLeft(control, x);
        Canvas.SetTop(control, y);
        canvas.Children.Add(control);
    }

    private static Canvas Frames()
    {
        var canvas = new Canvas();
        for (int i = 0; i < 36; i++)
        {
            var user = new UserUnit { AvatarFrame = i };
            // Gives neighbouring frames different portraits: 0 to 38 in steps of two for the first
            // twenty, then 80 to 95.
            user.UserAvatar.Value = $"{(i < 20 ? i * 2 : 60 + i)}";
            var widget = new UIAvatar { Width = 96, Height = 96, HasTitle = true };
            widget.Init(user);
            // Nine to a row, so the 36 frames fill four rows, the last one at y = 40 + 3 x 168 =
            // 544.
            Put(canvas, widget, 40 + (i % 9 * 138), 40 + (i / 9 * 168));
        }

        return canvas;
    }
}
