using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A picture of what the player sees, for showing around.</summary>
public static class ShareManager
{
    /// <summary>Saves it and says where.</summary>
    public static void Share()
    {
        if (IngameManager.instance?.hud.FindStage() is not { } stage)
        {
            return;
        }

        MusicManager.PlaySFS(MusicType.TakeScreenshotSFX);
        try
        {
            string file = Device.Capture(stage, DateTime.Now.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture) + ".png");
            Device.Copy(stage, file);
            FloatingTextController.ShowFloatingText("share_saved_txt", ("file", file));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "A picture to share");
            FloatingTextController.ShowFloatingText("share_failed_txt");
        }
    }
}
