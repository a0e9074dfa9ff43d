using Avalonia.Headless.XUnit;
using Velmora.Runtime;
using Xunit;

namespace Velmora.Tests;

public class PictureFileTests
{
    [AvaloniaFact]
    public void Pictures_are_read_upright_and_what_is_none_gives_none()
    {
        byte[] photo = File.ReadAllBytes(Path.Combine(Content.Root, "photo", "bay.webp"));

        // A bitmap of 60,000 x 60,000 pixels, or so its head says.
        byte[] huge = [.. "BM"u8, 0, 0, 0, 0, 0, 0, 0, 0, 54, 0, 0, 0, 40, 0, 0, 0, 0x60, 0xEA, 0, 0, 0x60, 0xEA, 0, 0, 1, 0, 24, .. new byte[200]];
        Assert.Equal(300, PictureFile.Read(new MemoryStream(photo), 300)!.PixelSize.Height);
        foreach (byte[] file in (byte[][])[[], "This is no picture."u8.ToArray(), photo[..(photo.Length / 2)], huge])
        {
            Assert.Null(PictureFile.Read(new MemoryStream(file), 300));
        }
    }
}
