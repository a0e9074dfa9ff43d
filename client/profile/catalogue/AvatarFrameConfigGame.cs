using System.Globalization;
using Avalonia.Media.Imaging;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What stands round a portrait: up to two pictures, and animations before and behind it.</summary>
public sealed class AvatarFrameItem : ILookItem
{
    public static readonly RowMap<AvatarFrameItem> Keys = new RowMap<AvatarFrameItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Bool("IsRepairing", static (r, v) => r.IsRepairing = v)
        .Int("Rarity", static (r, v) => r.Rarity = (TitleRarity)v, absent: 0)
        .Int("TitleId", static (r, v) => r.TitleId = v)
        .Bool("IsFree", static (r, v) => r.IsFree = v)
        .Text("Name", static (r, v) => r.frame0.Name = v, absent: "")
        .Text("Name1", static (r, v) => r.frame1.Name = v, absent: "")
        .Text("DescriptionKey", static (r, v) => r.DescriptionKey = v)
        .Text("SpineAnimation", static (r, v) => r.SpineAnimation = v, absent: "")
        .Text("SpineAnimationBack", static (r, v) => r.SpineAnimationBack = v, absent: "")
        .Text("SpineSkin", static (r, v) => r.SpineSkin = v, absent: "")
        .Bool("IsHaveAnimWinLose", static (r, v) => r.IsHaveAnimWinLose = v, absent: false)
        .Text("NameFrameSkin", static (r, v) => r.frameSkin.Name = v, absent: "");

    private readonly CataloguePicture frame0;
    private readonly CataloguePicture frame1;
    private readonly CataloguePicture frameSkin;

    public AvatarFrameItem() => (frame0, frame1, frameSkin) = (new("Frame0", Tell), new("Frame1", Tell), new("FrameSkin", Tell));

    public event Action? onAssetChanged;
    public event Action? onChangedOwnState;

    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the picture, or of a skeleton of its own; empty for the plain gold ring.</summary>
    public string Name => frame0.Name;

    /// <summary>In front of the portrait.</summary>
    public Bitmap? Frame0 => frame0.Picture;
    public Bitmap? Frame1 => frame1.Picture;

    /// <summary>Takes the second picture's place where nothing moves.</summary>
    public Bitmap? FrameSkin => frameSkin.Picture;

    /// <summary>Plays in front; empty for a still frame.</summary>
    public string SpineAnimation { get; set; } = "";
    public bool IsAnimated => SpineAnimation.Length > 0;
    public string SpineAnimationBack { get; set; } = "";
    public string SpineSkin { get; set; } = "";

    /// <summary>It can also cheer and sulk, at the table.</summary>
    public bool IsHaveAnimWinLose { get; set; }

    /// <summary>The title that comes with it, by its place.</summary>
    public int TitleId { get; set; }
    public bool Owned { get; set => Observable.Change(ref field, value, onChangedOwnState); }
    public bool IsFree { get; set; }

    /// <summary>Not to be chosen for now.</summary>
    public bool IsRepairing { get; set; }
    public string DescriptionKey { get; set; } = "";
    public TitleRarity Rarity { get; set; }

    /// <summary>Its pictures are there, or will never be.</summary>
    public async Task LoadAsync()
    {
        foreach (var picture in (CataloguePicture[])[frame0, frame1, frameSkin])
        {
            if (picture.Picture == null)
            {
                await picture.LoadAsync();
            }
        }
    }

    private void Tell() => onAssetChanged?.Invoke();
}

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

/// <summary>The frames that players choose from, and their titles.</summary>
public sealed class AvatarFrameConfigGame
{
    public AvatarFrameConfigGame()
    {
        Catalogue.Table(ConfigGameType.AvatarFrameItemConfigVersion2, avatarFrameItems, AvatarFrameItem.Keys, static () => GameAssetManager.instance.onInitedAvatarFrameDataFromConfig?.Invoke());
        Catalogue.Table(ConfigGameType.UserTitleItemConfigVersion2, userTitleItems, UserTitleItem.Keys, static () => GameAssetManager.instance.onInitedAvatarTitleDataFromConfig?.Invoke());
        Api.AddPlayerParameterListener(PlayerParameterCode.UserAvatarFrameItemJson, OnReceiveAvatarFrameItemInfo);
    }

    /// <summary>The server has told which frames the player owns.</summary>
    public Action? onChangedAvatarFrameItems;

    public List<AvatarFrameItem> avatarFrameItems { get; } = [];
    public List<UserTitleItem> userTitleItems { get; } = [];

    /// <summary>With its pictures, as all of these.</summary>
    public async Task<AvatarFrameItem> GetAvatarFrameItem(int index)
    {
        var frame = Catalogue.At(avatarFrameItems, index);
        await frame.LoadAsync();
        return frame;
    }

    public async Task<AvatarFrameItem?> GetAvatarFrameItemById(int id)
    {
        var frame = avatarFrameItems.Find(f => f.Id == id);
        await (frame?.LoadAsync() ?? Task.CompletedTask);
        return frame;
    }

    public async Task<UserTitleItem> GetUserTitleItem(int titleId)
    {
        var title = Catalogue.At(userTitleItems, titleId);
        await title.LoadAsset();
        return title;
    }

    public void OnReceiveAvatarFrameItemInfo(object? value)
    {
        if (Catalogue.ReadOwned(value) is { } owned)
        {
            avatarFrameItems.ForEach(r => r.Owned = r.IsFree || owned.Contains(r.Id.ToString(CultureInfo.InvariantCulture)));
        }

        onChangedAvatarFrameItems?.Invoke();
    }
}

public sealed partial class IngameManager
{
    public AvatarFrameConfigGame avatarFrameConfigGame { get; } = new();
}
