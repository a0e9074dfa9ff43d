namespace Velmora.Client;

/// <summary>The folders and pictures of the player's machine, where the system has no dialog for that.</summary>
public partial class ChoosePicturePopup : PopupBase
{
    private FileSystemInfo[] entries = [];
    private DirectoryInfo? folder;
    private Func<string, Task>? onChosen;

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
        string pictures = Environment.GetFolderPath(Environment.SpecialFolder.MyPictures);
        Open(new(Directory.Exists(pictures) ? pictures : Environment.GetFolderPath(Environment.SpecialFolder.UserProfile)));
    }

    private static bool IsOffered(FileSystemInfo entry) => !entry.Name.StartsWith('.') && !entry.Attributes.HasFlag(FileAttributes.Hidden)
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

    /// <summary>A folder that the player may not read is empty.</summary>
    internal void Open(DirectoryInfo opened)
    {
        folder = opened;
        entries = [.. opened.EnumerateFileSystemInfos("*", new EnumerationOptions { IgnoreInaccessible = true }).Where(IsOffered)
            .OrderBy(static e => e is not DirectoryInfo).ThenBy(static e => e.Name, StringComparer.CurrentCultureIgnoreCase)];
        (folderTxt.Text, upBtn.IsEnabled) = (opened.FullName, opened.Parent != null);
        scroller.Refresh(entries.Length, 0);
    }
}
