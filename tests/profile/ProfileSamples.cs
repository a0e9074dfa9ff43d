using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Velmora.Client;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>Players as all screens show them, in the sizes that they have there.</summary>
internal static class ProfileSamples
{
    private static readonly double[] Sizes = [40, 48, 56, 64, 92, 120, 160];

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("avatars", static world => Show(world, Players())) { Large = true },
        new Sample("avatars-frames", static world => Show(world, Frames())));

    private static void Show(World world, Control content) => world.Game.Stage.Views.Children.Add(content);

    private static Canvas Players()
    {
        var canvas = new Canvas();
        (string Avatar, int Frame)[] players = [("7", 0), ("11", 3), ("28", 13), ("85", 30), ("97", 35), ("101", 34), ("95", 26)];
        double y = 40;
        foreach (var (row, size) in Sizes.Index())
        {
            double x = 50;
            foreach (var (column, (avatar, frame)) in players.Index())
            {
                var user = new UserUnit { DisplayName = $"Player {column}", AvatarFrame = frame, IsOnline = column % 2 == 0 };
                user.UserAvatar.Value = avatar;
                Put(canvas, user, size, x, y, row, column);
                x += size < 90 ? 92 : size * 1.42;
            }

            y += size < 60 ? size + 28 : size * 1.3;
        }

        return canvas;
    }

    private static void Put(Canvas canvas, UserUnit user, double size, double x, double y, int row, int column)
    {
        var widget = new UIAvatar { Width = size, Height = size, HasTitle = size > 90, HasOnline = true, VipLevel = row > 2 ? column * 2 : 0 };
        widget.Init(user);
        Canvas.SetLeft(widget, x);
        Canvas.SetTop(widget, y);
        canvas.Children.Add(widget);
    }

    private static Canvas Frames()
    {
        var canvas = new Canvas();
        for (int i = 0; i < 36; i++)
        {
            var user = new UserUnit { AvatarFrame = i };
            user.UserAvatar.Value = $"{(i < 20 ? i * 2 : 60 + i)}";
            var widget = new UIAvatar { Width = 96, Height = 96, HasTitle = true };
            widget.Init(user);
            Canvas.SetLeft(widget, 40 + (i % 9 * 138));
            Canvas.SetTop(widget, 40 + (i / 9 * 168));
            canvas.Children.Add(widget);
        }

        return canvas;
    }
}
