using Avalonia.Media.Imaging;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A title, shown on a ribbon under the frame that it belongs to.</summary>
public sealed class UserTitleItem : UserTitleRow
{
    public static readonly RowMap<UserTitleItem> Keys = Map<UserTitleItem>();

    private readonly CataloguePicture picture;

    public UserTitleItem() => picture = new CataloguePicture("Title", () => onAssetChanged?.Invoke());

    public event Action? onAssetChanged;

    public override string Name { get => picture.Name; set => picture.Name = value; }
    public Bitmap? Spr => picture.Picture;

    public async Task<Bitmap?> LoadAsset() => Spr ?? await picture.LoadAsync();
}
