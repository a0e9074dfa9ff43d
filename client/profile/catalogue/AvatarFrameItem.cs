using Avalonia.Media.Imaging;
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What stands round a portrait: up to two pictures, and animations before and behind it.</summary>
public sealed class AvatarFrameItem : AvatarFrameRow, ILookItem
{
    public static readonly RowMap<AvatarFrameItem> Keys = Map<AvatarFrameItem>();

    private readonly CataloguePicture frame0;
    private readonly CataloguePicture frame1;
    private readonly CataloguePicture frameSkin;

    public AvatarFrameItem() => (frame0, frame1, frameSkin) = (new("Frame0", Tell), new("Frame1", Tell), new("FrameSkin", Tell));

    public event Action? onAssetChanged;
    public event Action? onChangedOwnState;

    public override string Name { get => frame0.Name; set => frame0.Name = value; }
    public override string Name1 { get => frame1.Name; set => frame1.Name = value; }
    public override string NameFrameSkin { get => frameSkin.Name; set => frameSkin.Name = value; }

    /// <summary>In front of the portrait.</summary>
    public Bitmap? Frame0 => frame0.Picture;
    public Bitmap? Frame1 => frame1.Picture;

    /// <summary>Takes the second picture's place where nothing moves.</summary>
    public Bitmap? FrameSkin => frameSkin.Picture;

    public bool IsAnimated => SpineAnimation.Length > 0;
    public bool Owned { get => field || IsFree; set => Observable.Change(ref field, value, onChangedOwnState); }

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
