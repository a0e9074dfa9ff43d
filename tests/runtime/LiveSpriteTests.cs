/*
 * Drives sprites, scenes and the picture store in a headless window and judges them mostly by the
 * pixels of rendered frames. A test that needs a screen builds a World, adds its controls to the
 * stage's Views in painting order, later ones on top, and reads colours through Look, which
 * captures a frame and hands it to Pixel. Paint fills a small bitmap with one colour, so that a
 * sprite's edges can be worked out by hand. Content and Art are static, so an address that a test
 * redirects stays redirected for later code until the table is set again.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Headless.XUnit;
using Avalonia.Input;
using Avalonia.Layout;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Avalonia.Threading;
using SkiaSharp;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class LiveSpriteTests
{
    [AvaloniaFact]
    public void The_foremost_card_is_hit_as_it_stands_and_the_rest_of_the_layer_lets_through()
    {
        using var world = new World();
        var (below, layer) = (new Border { Background = Brushes.Red }, new SpriteLayer());
        world.Game.Stage.Views.Children.AddRange([below, layer]);
        // X and Y are the centre. Both cards are 100 wide, and the second, turned by 90 degrees,
        // reaches just 50 up and down. So (300, 365) misses it and finds the upright card beneath,
        // while (360, 360) is 60 off in both directions and misses both.
        var lying = layer.Add("card/half/QH.webp");
        var turned = layer.Add("card/half/KH.webp");
        (lying.X, lying.Y, lying.Width, turned.X, turned.Y, turned.Width, turned.Rotation) = (300, 300, 100, 300, 300, 100, 90);
        Assert.Equal((turned, lying, null), (layer.SpriteAt(new(300, 300)), layer.SpriteAt(new(300, 365)), layer.SpriteAt(new(360, 360))));
        // At equal Z the sprite added later is in front; a higher Z outranks that order, so the
        // same point now finds the first card.
        lying.Z = 1;
        Assert.Equal(lying, layer.SpriteAt(new(300, 300)));

        // Collects who hears each press, in order. The border and the layer are siblings, so a
        // press that the layer takes does not bubble to the border. At (500, 365) there is no
        // sprite, and the press has to fall through to the border.
        string hit = "";
        below.PointerPressed += (_, _) => hit += "below ";
        layer.PointerPressed += (_, e) => hit += layer.SpriteAt(e.GetPosition(layer)) == lying ? "lying " : "other ";
        // Pointer input is hit-tested against what has been laid out and rendered, so a frame has
        // to come before the first press.
        world.Window.CaptureRenderedFrame();
        world.Window.MouseDown(new Point(300, 365), MouseButton.Left);
        world.Window.MouseUp(new Point(300, 365), MouseButton.Left);
        world.Window.MouseDown(new Point(500, 365), MouseButton.Left);
        Assert.Equal("lying below ", hit);
    }

    [AvaloniaFact]
    public void A_picture_is_drawn_where_it_stands_with_its_tint_and_leaves_nothing_behind()
    {
        using var world = new World();
        var layer = new SpriteLayer();
        world.Game.Stage.Views.Children.AddRange([new Border { Background = Brushes.Black }, layer]);
        using var white = new WriteableBitmap(new PixelSize(40, 20), new Avalonia.Vector(96, 96));
        Paint(white, 0xFFFFFFFF);
        // The bitmap is 40 by 20, and a quarter turn makes it cover x 90 to 110 and y 80 to 120.
        // (100, 117) is therefore inside and (115, 100) outside, though it would be inside without
        // the turn. White multiplied by the tint gives the tint itself.
        var sprite = layer.Add(new Sprite(Art.Of(white)) { X = 100, Y = 100, Rotation = 90, Tint = Color.FromRgb(255, 128, 0) });
        Assert.Equal((0xFFFF8000u, 0xFFFF8000u, 0xFF000000u), Look(world, (100, 100), (100, 117), (115, 100)));
        sprite.MoveTo(300, 100, 0.2);
        // 0.3 seconds outlast the move of 0.2, so the sprite has arrived at 300. Half opacity over
        // black halves each channel, FF to 80 and 80 to 40, and the old place has to be black
        // again.
        world.Pass(0.3);
        sprite.Opacity = 0.5;
        Assert.Equal((0xFF000000u, 0xFF804000u, 0xFF000000u), Look(world, (100, 100), (300, 100), (315, 100)));
        // Three times the size, still turned, covers x 270 to 330 and y 40 to 160: 328 is inside,
        // 335 is not.
        sprite.Scale = 3;
        sprite.Opacity = 1;
        Assert.Equal((0xFFFF8000u, 0xFFFF8000u, 0xFF000000u), Look(world, (300, 155), (328, 100), (335, 100)));
    }

    [AvaloniaFact]
    public void What_lies_on_a_pile_is_turned_once_for_all_of_it()
    {
        using var white = new WriteableBitmap(new PixelSize(40, 20), new Avalonia.Vector(96, 96));
        using var turned = SKImage.Create(new SKImageInfo(20, 40));
        // The test plays the painter. Find says whether a ready-turned image is wanted; when it is
        // but none is kept yet, the painter has to supply one, here the image named turned. The
        // same stamp is asked for twice a round, as for two equal sprites on one pile.
        var (stills, stamp) = (new Stills(), new Stamp(Art.Of(white), Matrix3x2.Identity, 1));
        // In the first round the stamp is new and both lookups decline. Once Finish has closed a
        // round in which it was seen, the next rounds use the still for both.
        Assert.Equal([null, null], Seen());
        Assert.Equal([turned, turned], Seen());
        Assert.Equal([turned, turned], Seen());

        SKImage?[] Seen()
        {
            var found = new SKImage?[2];
            for (int i = 0; i < found.Length; i++)
            {
                found[i] = stills.Find(stamp, new(20, 40), out var still) ? still ?? turned : null;
                // Keep is called after each lookup, also with null when Find declined.
                stills.Keep(stamp, found[i]);
            }

            stills.Finish();
            return found;
        }
    }

    /// <summary>When the game rests, a picture stays with those who show it, and goes with the last of them, as on a hidden screen.</summary>
    [AvaloniaFact]
    public void At_rest_pictures_that_nobody_shows_are_given_up()
    {
        using var world = new World();
        var chest = new SkeletonView { Skeleton = "chest", Width = 200, Height = 200 };
        world.Game.Stage.Views.Children.Add(chest);
        // The chest has to be painted first, so that it holds its pictures before the test takes a
        // mere weak reference to one of them.
        world.Window.CaptureRenderedFrame();
        var lid = Load("ui/chest/1-closed.webp");
        var shown = Art.Of("portrait/78.webp");
        var flown = Load("portrait/79.webp");
        Rest();
        // Using the local here also keeps that picture alive through the collection in Rest; the
        // lid is held by the visible chest, and nothing holds the flown one.
        Assert.Same(shown, Art.Of("portrait/78.webp"));
        Assert.Equal((true, false), (lid.TryGetTarget(out _), flown.TryGetTarget(out _)));
        chest.IsVisible = false;
        // The hidden chest gives up its pictures in the course of a frame, so one has to pass
        // before the next collection.
        world.Window.CaptureRenderedFrame();
        Rest();
        Assert.False(lid.TryGetTarget(out _));

        // LetGo has to come first: what it releases can then be collected, and the weak references
        // show the outcome.
        static void Rest()
        {
            Art.LetGo();
            GC.Collect();
        }

        // Must not be inlined: the strong reference could otherwise linger in the test's own stack
        // frame and keep the picture alive through the collection.
        [MethodImpl(MethodImplOptions.NoInlining)]
        static WeakReference<Art> Load(string address) => new(Art.Of(address));
    }

    [AvaloniaFact]
    public void What_was_missing_is_drawn_once_it_has_been_fetched()
    {
        const string address = "package/fetched.webp";
        // An unknown address yields a placeholder 128 wide. Asking for it here, before the file is
        // mapped, proves that the placeholder is not held on to: the same address later gives the
        // real card, 300 wide.
        int placeholder = Art.Of(address).Width;
        Content.Use([KeyValuePair.Create(address, Path.Combine(Content.Root, "card/QH.webp"))]);
        var fetched = Art.Of(address);
        // Reset comes before the assertion, so that a failure does not leave the mapping to other
        // tests.
        Content.Reset();
        Assert.Equal((128, 300), (placeholder, fetched.Width));
    }

    /// <summary>Pictures are read again and again in hours of play.</summary>
    [AvaloniaFact]
    public void A_picture_whose_file_has_gone_meanwhile_is_only_missing()
    {
        // GetTempFileName creates the file, so the address is mapped while its file exists and
        // loses it afterwards. Reading it then has to give the 128 by 128 placeholder and not
        // throw.
        string file = Path.GetTempFileName();
        Content.Use([KeyValuePair.Create("package/gone.webp", file)]);
        File.Delete(file);
        var size = Content.Picture("package/gone.webp").PixelSize;
        Content.Reset();
        Assert.Equal(new PixelSize(128, 128), size);
    }

    [AvaloniaFact]
    public void A_scene_that_an_update_replaces_is_painted_anew_whether_it_is_seen_or_not()
    {
        const string address = "scene/lobby.webp";
        using var world = new World();
        var scene = new Scene { Address = address };
        world.Game.Stage.Views.Children.Add(scene);
        uint lobby = Seen();
        Content.Use([KeyValuePair.Create(address, Path.Combine(Content.Root, "scene/night.webp"))]);
        uint night = Seen();
        // The scene goes through frames while hidden, and the replacement is withdrawn in that
        // state. On its return it has to show the lobby again and not the night it painted last.
        scene.IsVisible = false;
        Seen();
        Content.Use([]);
        scene.IsVisible = true;
        Assert.Equal((false, lobby), (night == lobby, Seen()));

        // Lets time pass and paints one frame whose pixels are ignored, then reads a single point
        // from the next.
        uint Seen()
        {
            world.Pass(0.1);
            Look(world, default, default, default);
            return Look(world, (100, 300), default, default).A;
        }
    }

    /// <summary>
    /// One shape is wide, about 2.37 to 1, the other is 4 to 3. The three points, two of them 500
    /// to either side of x 640, have to keep exactly the colours they had before Fit.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(1706, 720)]
    [InlineData(1280, 960)]
    public void A_whole_scene_keeps_its_place_on_the_stage_in_a_window_of_another_shape(int width, int height)
    {
        using var world = new World();
        world.Game.Stage.Views.Children.Add(new Scene { Address = "scene/table.webp", IsWhole = true });
        var rail = Seen();
        world.Game.Stage.Fit(new Size(width, height), 1);
        Assert.Equal(rail, Seen());

        (uint Left, uint Top, uint Right) Seen()
        {
            world.Pass(0.1);
            return Look(world, (140, 330), (640, 95), (1140, 330));
        }
    }

    /// <summary>What is missing for one frame is seen as a flicker, and so is what stood there before.</summary>
    [AvaloniaFact]
    public void What_comes_back_is_there_in_the_first_painting()
    {
        using var world = new World();
        var layer = new SpriteLayer();
        world.Game.Stage.Views.Children.AddRange([new Border { Background = Brushes.Black }, layer]);
        using var white = new WriteableBitmap(new PixelSize(40, 20), new Avalonia.Vector(96, 96));
        Paint(white, 0xFFFFFFFF);
        var sprite = layer.Add(new Sprite(Art.Of(white)) { X = 100, Y = 100 });
        Look(world, default, default, default);
        foreach (int x in (int[])[200, 300])
        {
            // Two frames are painted while the layer is hidden, so the sprite is truly gone from
            // the screen before it returns at a new place.
            layer.IsVisible = false;
            Look(world, default, default, default);
            Look(world, default, default, default);
            (sprite.X, layer.IsVisible) = (x, true);
            // Exactly one tick is forced and its frame read, since a further painting could hide a
            // first one that lacks the sprite. The point at x - 100 is where it stood before and
            // has to be black.
            Dispatcher.UIThread.RunJobs();
            AvaloniaHeadlessPlatform.ForceRenderTimerTick();
            using var frame = world.Window.GetLastRenderedFrame()!;
            Assert.Equal((0xFF000000u, 0xFFFFFFFFu), (Pixel(frame, (x - 100, 100)), Pixel(frame, (x, 100))));
        }
    }

    /// <summary>How many moves reach the painter before it paints is chance: of five tries most have two.</summary>
    [AvaloniaFact]
    public void Moves_between_two_paintings_leave_no_trail()
    {
        using var world = new World();
        var layer = new SpriteLayer();
        world.Game.Stage.Views.Children.AddRange([new Border { Background = Brushes.Black }, layer]);
        using var white = new WriteableBitmap(new PixelSize(40, 20), new Avalonia.Vector(96, 96));
        Paint(white, 0xFFFFFFFF);
        var sprite = layer.Add(new Sprite(Art.Of(white)) { Y = 100 });
        for (int i = 0; i < 5; i++)
        {
            sprite.X = 100;
            Assert.Equal((0xFFFFFFFFu, 0xFF000000u, 0xFF000000u), Look(world, (100, 100), (200, 100), (300, 100)));
            foreach (int x in (int[])[200, 300])
            {
                // Running the jobs after each move lets 200 reach the painter as a step of its
                // own, with no tick forced in between. The next frame may show the sprite at 300
                // alone, covering 280 to 320.
                sprite.X = x;
                Dispatcher.UIThread.RunJobs();
            }

            Assert.Equal((0xFF000000u, 0xFF000000u, 0xFFFFFFFFu), Look(world, (100, 100), (200, 100), (300, 100)));
        }
    }

    /// <summary>Something beyond the edge is never painted whole, and other parts of the screen are painted between two moves.</summary>
    [AvaloniaFact]
    public void What_flies_past_the_edge_while_others_change_leaves_no_pieces()
    {
        using var world = new World();
        var (layer, other) = (new SpriteLayer(), new Border { Width = 50, Height = 50, HorizontalAlignment = HorizontalAlignment.Right, VerticalAlignment = VerticalAlignment.Bottom });
        world.Game.Stage.Views.Children.AddRange([new Border { Background = Brushes.Black }, other, layer]);
        using var white = new WriteableBitmap(new PixelSize(40, 20), new Avalonia.Vector(96, 96));
        Paint(white, 0xFFFFFFFF);
        var (flying, beyond) = (layer.Add(new Sprite(Art.Of(white)) { X = 100, Y = 100 }), layer.Add(new Sprite(Art.Of(white)) { Y = 100 }));
        for (int i = 0; i < 28; i++)
        {
            // Flights of two to five steps, with a pause after each.
            if (i % 7 <= (i / 7) + 1)
            {
                flying.X += 50;
                beyond.X = 1270 + (i % 2);
                other.Background = i % 2 == 0 ? Brushes.Red : Brushes.Blue;
            }

            Dispatcher.UIThread.RunJobs();
            AvaloniaHeadlessPlatform.ForceRenderTimerTick();
        }

        // After 14 moves the sprite stands at 800. The loop takes x from 100 to 550 and so reads
        // every fiftieth pixel from 100 to 650, the places it has left.
        for (int x = 100; x + 100 < flying.X; x += 150)
        {
            Assert.Equal((0xFF000000u, 0xFF000000u, 0xFF000000u), Look(world, (x, 100), (x + 50, 100), (x + 100, 100)));
        }
    }

    /// <summary>
    /// Fills the whole buffer, any padding at the row ends included. The value goes in as it is,
    /// without regard to the channel order, which makes no difference for the opaque white that the
    /// callers pass.
    /// </summary>
    private static unsafe void Paint(WriteableBitmap picture, uint colour)
    {
        using var pixels = picture.Lock();
        new Span<uint>((void*)pixels.Address, pixels.RowBytes / 4 * pixels.Size.Height).Fill(colour);
    }

    /// <summary>
    /// Reads the three places from one newly captured frame, so they belong to the same moment.
    /// Callers that just need a frame painted pass default, which reads the corner.
    /// </summary>
    private static (uint A, uint B, uint C) Look(World world, (int X, int Y) a, (int X, int Y) b, (int X, int Y) c)
    {
        using var frame = world.Window.CaptureRenderedFrame()!;
        return (Pixel(frame, a), Pixel(frame, b), Pixel(frame, c));
    }

    /// <summary>
    /// Gives the colour as 0xAARRGGBB whatever the frame's format. Bgra read as a little-endian
    /// number has that order already; otherwise red and blue change places, so 0xFF0080FF becomes
    /// 0xFFFF8000. Rows are found by RowBytes, which may exceed the width.
    /// </summary>
    private static unsafe uint Pixel(WriteableBitmap frame, (int X, int Y) place)
    {
        using var pixels = frame.Lock();
        uint value = ((uint*)(pixels.Address + (place.Y * pixels.RowBytes)))[place.X];
        return pixels.Format == Avalonia.Platform.PixelFormat.Bgra8888 ? value : (value & 0xFF00FF00) | (value >> 16 & 0xFF) | (value & 0xFF) << 16;
    }
}
