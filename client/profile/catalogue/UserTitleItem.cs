using Avalonia.Media.Imaging;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A title, shown on a ribbon under the frame that it belongs to.</summary>
public sealed class UserTitleItem
{
    public static readonly RowMap<UserTitleItem> Keys = new RowMap<UserTitleItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Text("Name", static (r, v) => r.picture.Name = v, absent: "")
        .Text("NameKey", static (r, v) => r.NameKey = v, absent: "")
        .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v)
        .Text("SpineSkin", static (r, v) => r.SpineSkin = v, absent: "");

    private readonly CataloguePicture picture;

    public UserTitleItem() => picture = new CataloguePicture("Title", () => onAssetChanged?.Invoke());

    public event Action? onAssetChanged;

    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the ribbon.</summary>
    public string Name => picture.Name;

    /// <summary>What is written on it.</summary>
    public string NameKey { get; set; } = "";
    public Bitmap? Spr => picture.Picture;
    public string SpineAnimation { get; set; } = "";
    public string SpineSkin { get; set; } = "";

    public async Task<Bitmap?> LoadAsset() => Spr ?? await picture.LoadAsync();
}
