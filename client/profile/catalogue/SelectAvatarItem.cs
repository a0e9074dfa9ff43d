using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A built-in portrait: a picture, or a skeleton in one of its skins.</summary>
public sealed class SelectAvatarItem : AvatarRow, ILookItem
{
    public static readonly RowMap<SelectAvatarItem> Keys = Map<SelectAvatarItem>();

    private const char SkinMark = '@';
    private const string Nobody = "object/person.webp";
    private readonly CataloguePicture picture;

    public SelectAvatarItem() => picture = new CataloguePicture("Avatar", () => onAssetChanged?.Invoke());

    public event Action? onAssetChanged;
    public event Action? onChangedOwnState;

    public override string Name
    {
        get;
        set
        {
            field = value;
            string[] parts = value.Split(SkinMark);
            (picture.Name, NameSkinAnimation) = (parts[0], parts.Length > 1 ? parts[1] : "");
        }
    } = "";

    /// <summary>Address of the picture alone.</summary>
    public string PictureName => picture.Name;

    /// <summary>Empty for a still picture.</summary>
    public string NameSkinAnimation { get; private set; } = "";
    public bool IsAnimated => NameSkinAnimation.Length > 0;

    /// <summary>All that move can do that.</summary>
    public bool IsHaveAnimWinLose => IsAnimated;

    /// <summary>The picture, read at once: for callers that can't wait.</summary>
    public Bitmap Spr => picture.Picture ??= Content.Picture(Content.Exists(picture.Name) ? picture.Name : Nobody);

    public bool Owned { get => field || IsFree; set => Observable.Change(ref field, value, onChangedOwnState); }

    /// <summary>The picture, loaded without making the frame wait.</summary>
    public async Task<Bitmap?> GetSprite() => await picture.LoadAsync() ?? Spr;
}
