using Avalonia.Media.Imaging;

namespace Velmora.Client;

/// <summary>The player cuts a portrait out of a picture.</summary>
public partial class CropPicturePopup : PopupBase
{
    private Action<Bitmap>? onChosen;

    public CropPicturePopup()
    {
        InitializeComponent();
        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>The arguments are the picture, and the callback that gets what is cut out of it.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        (crop.Picture, onChosen) = data is [Bitmap picture, Action<Bitmap> take] ? (picture, take) : (null, null);
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();
        var old = crop.Picture;
        (crop.Picture, onChosen) = (null, null);
        old?.Dispose();
    }

    private void PressOk()
    {
        var (cut, take) = (crop.Cut(), onChosen!);
        Close();
        take(cut);
    }
}
