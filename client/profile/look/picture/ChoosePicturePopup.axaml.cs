using System.IO.Enumeration;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The folders and pictures of the player's machine, where the system has no dialog for that.</summary>
public partial class ChoosePicturePopup : PopupBase
{
    private static readonly EnumerationOptions Everything = new() { IgnoreInaccessible = true, AttributesToSkip = FileAttributes.None };
    private FileSystemInfo[] entries = [];
    private DirectoryInfo? folder;
    private Func<string, Task>? onChosen;
    private Latest reads;

    public ChoosePicturePopup()
    {
        InitializeComponent();
        scroller.Setup(() => new PictureFileItem(Press), (cell, i) => cell.Show(entries[i]));
        upBtn.Click += (_, _) => Open(folder!.Parent!);
    }

    /// <summary>The first argument is the callback that gets the chosen path.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        onChosen = data is [Func<string, Task> take] ? take : null;
        upBtn.IsEnabled = false;
        IsReading = true;
        int read = reads.Next();
        Loop.Enter(async () =>
        {
            string first = await Task.Run(FirstFolder);
            if (reads.Is(read))
            {
                Open(new(first));
            }
        });
    }

    private bool IsReading { set => (scroller.IsVisible, readingView.IsVisible) = (!value, value); }

    private static string FirstFolder()
    {
        string pictures = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        return Directory.Exists(pictures) ? pictures : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile, Environment.SpecialFolderOption.DoNotVerify);
    }

    /// <summary>A folder that has gone, or that the player may not read, is empty.</summary>
    private static FileSystemInfo[] Read(DirectoryInfo folder)
    {
        try
        {
            return [.. new FileSystemEnumerable<FileSystemInfo>(folder.FullName, Entry, Everything).Where(IsOffered)
                .OrderBy(static e => e is not DirectoryInfo).ThenBy(static e => e.Name, StringComparer.CurrentCultureIgnoreCase)];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.Warn($"A folder of pictures: {e.Message}");
            return [];
        }
    }

    /// <summary>Asks for nothing but the name and whether it is a folder: one in the network that doesn't answer must not hold up those beside it.</summary>
    private static FileSystemInfo Entry(ref FileSystemEntry entry) => entry.IsDirectory ? new DirectoryInfo(entry.ToFullPath()) : new FileInfo(entry.ToFullPath());

    private static bool IsOffered(FileSystemInfo entry) => !entry.Name.StartsWith('.')
        && (entry is DirectoryInfo || ChoosePictureManager.Endings.Contains(entry.Extension, StringComparer.OrdinalIgnoreCase));

    private async Task Press(FileSystemInfo entry)
    {
        if (entry is DirectoryInfo inner)
        {
            Open(inner);
            return;
        }

        var take = onChosen!;
        Close();
        await take(entry.FullName);
    }

    /// <summary>A folder in the network may take long to answer: the game goes on meanwhile, and the player can turn back.</summary>
    internal void Open(DirectoryInfo opened)
    {
        folder = opened;
        (folderTxt.Text, upBtn.IsEnabled, IsReading) = (opened.FullName, opened.Parent != null, true);
        int read = reads.Next();
        Loop.Enter(async () =>
        {
            var found = await Task.Run(() => Read(opened));
            if (reads.Is(read))
            {
                (entries, IsReading) = (found, false);
                scroller.Refresh(entries.Length, 0);
            }
        });
    }
}
