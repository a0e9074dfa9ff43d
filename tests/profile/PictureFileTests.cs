/*
 * Checks how picture files are read and how the file chooser lists a folder. The reading tests
 * pass bytes to PictureFile.Read: damaged files must give null, and a photo with a note about the
 * camera's position must come out upright. Photo draws such a picture in four colours, and
 * ColourAt reads single pixels back as letters. The folder test needs a World, because its list
 * fills while the world is stepped.
 */
using Avalonia;
using Avalonia.Headless.XUnit;
using Avalonia.Media.Imaging;
using SkiaSharp;
using Velmora.Client;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class PictureFileTests
{
    [AvaloniaFact]
    public void What_is_no_whole_picture_gives_none()
    {
        byte[] photo = File.ReadAllBytes(Path.Combine(Content.Root, "photo", "bay.webp"));

        // A bitmap of 60,000 x 60,000 pixels, or so its head says.
        byte[] huge = [.. "BM"u8, 0, 0, 0, 0, 0, 0, 0, 0, 54, 0, 0, 0, 40, 0, 0, 0, 0x60, 0xEA, 0, 0, 0x60, 0xEA, 0, 0, 1, 0, 24, .. new byte[200]];
        // The whole photo is read first, so that the null results below come from the damage and
        // not from the format.
        Assert.Equal(300, PictureFile.Read(new MemoryStream(photo), 300)!.PixelSize.Height);
        // Nothing at all, plain text, half a photo, and a head that claims far more pixels than
        // its 200 bytes of data can fill.
        foreach (byte[] file in (byte[][])[[], "This is no picture."u8.ToArray(), photo[..(photo.Length / 2)], huge])
        {
            Assert.Null(PictureFile.Read(new MemoryStream(file), 300));
        }
    }

    [AvaloniaFact]
    public void A_folder_that_has_gone_is_empty_and_leads_back()
    {
        using var world = new World();
        world.LogIn();
        var chooser = (ChoosePicturePopup)PopupManager.ShowPopup(PopupType.ChoosePicture, [(Func<string, Task>)(static _ => Task.CompletedTask)])!;
        chooser.Open(new(Path.Combine(Content.Root, "photo")));
        // The condition steps the world itself, so polling is also what moves the list forward. It
        // gives up after ten seconds of real time.
        Assert.True(SpinWait.SpinUntil(() => Shown() == 3, 10_000));
        chooser.Open(new(Path.Combine(Content.Root, "photo", "gone")));
        Assert.True(SpinWait.SpinUntil(() => Shown() == 0, 10_000));
        // The list of a missing folder is empty, but the way up must stay open, or the player
        // would be stuck there.
        Assert.True(chooser.upBtn.IsEnabled);

        int Shown()
        {
            world.Step();
            return chooser.scroller.Count;
        }
    }

    /// <summary>The number is how the camera was held, the letters are the colours of the two upper corners when the picture is upright.</summary>
    [AvaloniaTheory]
    [InlineData(1, "RG")]
    [InlineData(2, "GR")]
    [InlineData(3, "WB")]
    [InlineData(4, "BW")]
    [InlineData(5, "RB")]
    [InlineData(6, "BR")]
    [InlineData(7, "WG")]
    [InlineData(8, "GW")]
    public void A_photo_stands_upright(byte origin, string corners)
    {
        using var picture = PictureFile.Read(new MemoryStream(Photo(origin)), 20)!;
        // Origins 5 to 8 lie on their side, so width and height change places.
        Assert.Equal(origin < 5 ? new PixelSize(40, 20) : new PixelSize(20, 40), picture.PixelSize);
        // The pixels lie 4 in from the edges, well inside their colour fields, where JPEG blurring
        // at the borders does not reach. With origin 6 the picture takes a quarter turn clockwise:
        // the stored left column, blue below red, becomes the top row, which reads "BR".
        Assert.Equal(corners, $"{ColourAt(picture, 4)}{ColourAt(picture, picture.PixelSize.Width - 5)}");
    }

    private static unsafe char ColourAt(Bitmap picture, int x)
    {
        uint pixel;
        picture.CopyPixels(new PixelRect(x, 4, 1, 1), (nint)(&pixel), 4, 4);
        // Red is read from bits 16 to 23 and blue from the lowest byte. White has both and green
        // neither. The threshold of 128 leaves room for JPEG losses, but a black pixel would count
        // as green too.
        bool isRed = (pixel >> 16 & 0xFF) > 128;
        return isRed && (pixel & 0xFF) > 128 ? 'W' : isRed ? 'R' : (pixel & 0xFF) > 128 ? 'B' : 'G';
    }

    /// <summary>Red and green, below them blue and white, as a camera stores them.</summary>
    private static byte[] Photo(byte origin)
    {
        using var surface = SKSurface.Create(new SKImageInfo(40, 20));
        using var paint = new SKPaint();
        foreach (var (x, y, colour) in ((int, int, SKColor)[])[(0, 0, SKColors.Red), (20, 0, SKColors.Lime), (0, 10, SKColors.Blue), (20, 10, SKColors.White)])
        {
            paint.Color = colour;
            surface.Canvas.DrawRect(x, y, 20, 10, paint);
        }

        using var image = surface.Snapshot();
        using var data = image.Encode(SKEncodedImageFormat.Jpeg, 95);
        byte[] note = [0xFF, 0xE1, 0, 0x22, .. "Exif\0\0MM\0*"u8, 0, 0, 0, 8, 0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, origin, 0, 0, 0, 0, 0, 0];
        byte[] file = data.ToArray();
        // A JPEG has to begin with its two-byte start marker, so the note that carries the origin
        // goes in right behind it.
        return [.. file[..2], .. note, .. file[2..]];
    }
}
