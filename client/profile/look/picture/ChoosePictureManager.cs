using Avalonia.Controls;
using Avalonia.Media.Imaging;
using Avalonia.Platform.Storage;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Takes a picture from the player's machine and has it cut to a round portrait. What can't be read is told in words.</summary>
public static class ChoosePictureManager
{
    /// <summary>Of the picture that is cut: more than any portrait shows.</summary>
    private const int Side = 1_080;

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(10);

    /// <summary>More small pictures at a time would hold up the others.</summary>
    private static readonly SemaphoreSlim Roads = new(2);

    /// <summary>The kinds of files that are offered.</summary>
    internal static readonly string[] Endings = [".png", ".jpg", ".jpeg", ".webp", ".bmp", ".gif"];

    /// <param name="asks">The screen that wants it: nothing more happens once that is gone.</param>
    /// <param name="onChosen">Not called when the player changes his mind.</param>
    public static void ChoosePicture(PopupBase asks, Action<Bitmap> onChosen) => Loop.Current.Enter(async () =>
    {
        if (await Ask(asks) is not { } files)
        {
            PopupManager.ShowPopup(PopupType.ChoosePicture, [(Func<string, Task>)(path => Crop(asks, () => Task.FromResult<Stream>(File.OpenRead(path)), onChosen))]);
        }
        else if (files.Count > 0)
        {
            await Crop(asks, files[0].OpenReadAsync, onChosen);
        }
    });

    /// <summary>Reads a picture and lets the player cut it.</summary>
    internal static async Task Crop(PopupBase asks, Func<Task<Stream>> open, Action<Bitmap> onChosen)
    {
        PopupManager.ShowLoading(true);
        var picture = await Read(open, Side);
        PopupManager.ShowLoading(false);
        if (!asks.IsLive)
        {
            return;
        }

        if (picture == null)
        {
            PopupManager.Tell("picture_invalid_txt");
            return;
        }

        PopupManager.ShowPopup(PopupType.CropPicture, [picture, onChosen]);
    }

    /// <summary>A small copy, for a list; none when it can't be read or isn't wanted any more.</summary>
    internal static async Task<Bitmap?> ReadSmall(string path, int side, Func<bool> isWanted)
    {
        await Roads.WaitAsync();
        try
        {
            return isWanted() ? await Read(() => Task.FromResult<Stream>(File.OpenRead(path)), side) : null;
        }
        finally
        {
            Roads.Release();
        }
    }

    /// <summary>The system's own dialog. Not every Linux desktop has one, and nobody tells which: there the game shows its own list.</summary>
    private static async Task<IReadOnlyList<IStorageFile>?> Ask(PopupBase asks)
    {
        if (OperatingSystem.IsLinux() || TopLevel.GetTopLevel(asks)?.StorageProvider is not { CanOpen: true } storage)
        {
            return null;
        }

        try
        {
            return await storage.OpenFilePickerAsync(new FilePickerOpenOptions
            {
                Title = LocalizationManager.GetText("picture_choose_title"),
                FileTypeFilter = [new(LocalizationManager.GetText("picture_kind_txt")) { Patterns = [.. Endings.Select(static e => $"*{e}")], MimeTypes = ["image/*"] }],
            });
        }
        catch (Exception e) when (e is not OutOfMemoryException)
        {
            Log.Warn($"The system offers no files: {e.Message}");
            return null;
        }
    }

    private static async Task<Bitmap?> Read(Func<Task<Stream>> open, int side)
    {
        try
        {
            // Even opening a file can take long, if it lies on another machine, or never end.
            return await Task.Run(async () =>
            {
                await using var file = await open();
                return PictureFile.Read(file, side);
            }).WaitAsync(Patience);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException or NotSupportedException or TimeoutException)
        {
            Log.Info($"A picture could not be read: {e.Message}");
            return null;
        }
    }
}
