/*
 * Shows a folder or a picture file in a list cell and reads a small copy of the picture in the
 * background. Each new entry takes a new number from reads, by which a late result for an earlier
 * entry is recognised and dropped.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A folder, or a picture as it looks.</summary>
public partial class PictureFileItem : View
{
    private const int Side = 120;
    private Latest reads;
    private FileSystemInfo? entry;

    public PictureFileItem(Func<FileSystemInfo, Task> onPress)
    {
        InitializeComponent();
        main.Click += async (_, _) => await onPress(entry!);
    }

    public void Show(FileSystemInfo shown)
    {
        // Compares references: a refresh with the same object keeps the picture already read.
        if (entry == shown)
        {
            return;
        }

        entry = shown;
        (nameTxt.Text, picture.Source, sign.Sign) = (shown.Name, null, shown is DirectoryInfo ? "folder" : "image");
        int read = reads.Next();
        if (shown is FileInfo)
        {
            Loop.Enter(async () =>
            {
                var small = await ChoosePictureManager.ReadSmall(shown.FullName, Side, () => reads.Is(read) && IsLive);
                picture.Source = reads.Is(read) ? small : picture.Source;
            });
        }
    }
}
