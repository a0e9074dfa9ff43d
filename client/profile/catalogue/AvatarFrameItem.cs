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

    /// <summary>Completes when its pictures are loaded, or have failed to.</summary>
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
