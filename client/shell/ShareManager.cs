/*
 * Saves a picture and tells the player which file it is in. The two forms of Share differ only in
 * the function they hand to Tell, which gets the stage, saves the picture and returns the file.
 * Without a stage nothing is saved or logged.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A picture of what the player sees, for showing around.</summary>
public static class ShareManager
{
    /// <summary>
    /// Worked out anew for each save. The time is written without colons, which Windows forbids in
    /// file names; two saves within one second get the same name.
    /// </summary>
    private static string Name => DateTime.Now.ToString("yyyy-MM-dd HH-mm-ss", CultureInfo.InvariantCulture) + ".png";

    /// <summary>Saves it and says where.</summary>
    public static void Share()
    {
        MusicManager.PlaySFS(MusicType.TakeScreenshotSFX);
        Tell(static stage => Device.Capture(stage, Name));
    }

    /// <summary>The same with a picture that was taken before.</summary>
    public static void Share(string picture) => Tell(_ => Device.KeepPicture(picture, Name));

    private static void Tell(Func<Stage, string> save)
    {
        if (IngameManager.instance?.hud.FindStage() is not { } stage)
        {
            return;
        }

        FabricTrackingManager.LogShare("ShareManager Share", "", "");
        try
        {
            string file = save(stage);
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
