using Avalonia.Controls;
using Avalonia.Media.Imaging;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The last picture that was taken of the player's card, in one file.</summary>
internal static class ScreenshotManager
{
    private const string Name = "Screenshot.png";

    public static string GetFullPath() => Path.Combine(DataFolder.Root, Name);

    /// <summary>Takes a picture as the player sees it; none when it can't be kept.</summary>
    public static Bitmap? CaptureScreenshot(Control shown)
    {
        try
        {
            File.Delete(GetFullPath());
            return new Bitmap(Device.Capture(shown, Name, DataFolder.Root));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.Error(e, "Error loading screenshot");
            return null;
        }
    }
}
