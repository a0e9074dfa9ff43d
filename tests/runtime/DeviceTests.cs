/*
 * Tries out what Device does outside the game: opening addresses, saving pictures of controls and
 * filling the clipboard. The first test puts a recorder in place of Device.Launch, so no program
 * is started. The second runs a World, since capture and clipboard need a live window.
 */
using Avalonia.Headless.XUnit;
using Avalonia.Input.Platform;
using Avalonia.Media.Imaging;
using Velmora.Client;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class DeviceTests
{
    /// <summary>
    /// A null means the address must be refused. A phone number keeps only its plus and digits, so
    /// one without digits is refused too.
    /// </summary>
    [Theory]
    [InlineData("https://example.com/a?b=c d&e=$(id)", "https://example.com/a?b=c%20d&e=$(id)")]
    [InlineData("mailto:help@example.com", "mailto:help@example.com")]
    [InlineData("tel://+84 (90) 123-45;67$(id)", "tel:+84901234567")]
    [InlineData("tel://none", null)]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("/usr/bin/id", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("--help", null)]
    public void Only_web_pages_mails_and_calls_are_opened(string address, string? expected)
    {
        // Launch is static, so the recorder would reach other tests unless the old value is put
        // back.
        var before = Device.Launch;
        string? opened = null;
        Device.Launch = uri => opened = uri.AbsoluteUri;
        Assert.Equal(expected != null, Device.OpenUrl(address));
        Device.Launch = before;
        Assert.Equal(expected, opened);
    }

    [AvaloniaFact]
    public async Task A_screen_is_saved_as_it_stands_and_a_text_copied()
    {
        using var world = new World();
        world.Game.Start();
        world.Step(3);
        // The "../" must not lead out of the pictures folder.
        string file = Device.Capture(world.Game.Stage, "../table.png");
        Assert.Equal(Path.Combine(DataFolder.Root, "pictures", "table.png"), file);
        using var picture = new Bitmap(file);
        Assert.Equal((1920, 1080), (picture.PixelSize.Width, picture.PixelSize.Height));

        // What is drawn straight onto the screen's canvas, as cards are, is on the picture too.
        var emblem = new SkeletonView { Skeleton = "emblem", Width = 400, Height = 400 };
        world.Game.Stage.Views.Children.Add(emblem);
        world.Step(2);
        Assert.True(new FileInfo(Device.Capture(emblem, "emblem.png")).Length > 10_000);

        // What has changed with the same press is there as it stands now.
        emblem.Width = 200;
        // No step of the world follows the new width, so Capture has to bring the layout up to
        // date itself; 200 units make 300 pixels.
        using var narrow = new Bitmap(Device.Capture(emblem, "narrow.png"));
        Assert.Equal(300, narrow.PixelSize.Width);
        Directory.Delete(Path.GetDirectoryName(file)!, recursive: true);
        Device.Copy(world.Game.Stage, "VELMORA-88");
        Assert.Equal("VELMORA-88", await world.Window.Clipboard!.TryGetTextAsync());
    }
}
