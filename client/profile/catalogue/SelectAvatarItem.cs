using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A built-in portrait: a picture, or a skeleton in one of its skins.</summary>
public sealed class SelectAvatarItem : ILookItem
{
    public static readonly RowMap<SelectAvatarItem> Keys = new RowMap<SelectAvatarItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
        .Int("Rarity", static (r, v) => r.Rarity = (TitleRarity)v, absent: 0)
        .Bool("IsFree", static (r, v) => r.IsFree = v)
        .Text("Name", static (r, v) => r.Name = v, absent: "")
        .Text("SpineFileName", static (r, v) => r.SpineFileName = v, absent: "")
        .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v);

    private const char SkinMark = '@';
    private const string Nobody = "object/person.webp";
    private readonly CataloguePicture picture;

    public SelectAvatarItem() => picture = new CataloguePicture("Avatar", () => onAssetChanged?.Invoke());

    public event Action? onAssetChanged;
    public event Action? onChangedOwnState;

    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the picture; for a skeleton, of the one that stands for it where nothing moves, then "@" and the skin.</summary>
    public string Name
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

    /// <summary>Address of the skeleton; empty for the one that most share.</summary>
    public string SpineFileName { get; set; } = "";

    /// <summary>Empty for a still picture.</summary>
    public string NameSkinAnimation { get; private set; } = "";
    public bool IsAnimated => NameSkinAnimation.Length > 0;

    /// <summary>All that move can do that.</summary>
    public bool IsHaveAnimWinLose => IsAnimated;

    /// <summary>The picture, read at once: for callers that can't wait.</summary>
    public Bitmap Spr => picture.Picture ??= Content.Picture(Content.Exists(picture.Name) ? picture.Name : Nobody);

    public bool Owned { get; set => Observable.Change(ref field, value, onChangedOwnState); }

    /// <summary>Everybody has it.</summary>
    public bool IsFree
    {
        get;
        set
        {
            field = value;
            Owned |= value;
        }
    }

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }
    public string DescriptionKey { get; set; } = "";
    public TitleRarity Rarity { get; set; }

    /// <summary>The picture, loaded without making the frame wait.</summary>
    public async Task<Bitmap?> GetSprite() => await picture.LoadAsync() ?? Spr;
}
