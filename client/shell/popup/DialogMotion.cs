using Avalonia;
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;
using Avalonia.Media.Imaging;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// Dialogs come and go quick and soft, over a dimmed game. Nothing waits for it: a dialog can be used from its first frame, and
/// what fades when it closes is only its picture.
/// </summary>
internal sealed class DialogMotion
{
    private const double OpenTime = 0.22;
    private const double FadeTime = 0.12;
    private const double RestTime = 0.05;
    private const double SmallScale = 0.86;
    private readonly Stage stage;
    private readonly Dimmer dimmer = new() { IsVisible = false, Opacity = 0 };

    public DialogMotion(Stage stage)
    {
        this.stage = stage;
        stage.Dialogs.Children.Add(dimmer);
    }

    public void Open(PopupBase popup, bool isNew)
    {
        Dim();
        if (!isNew)
        {
            return;
        }

        // While it moves a picture of it is copied; at rest it is drawn itself, so that texts are sharp.
        popup.CacheMode = new BitmapCache { RenderAtScale = stage.Scale };
        (Pose.Of(popup).Scale, popup.Opacity) = (SmallScale, 0);
        popup.FadeTo(1, FadeTime).Real();
        popup.ScaleTo(1, OpenTime).Ease(Ease.OutBack).Real().Done(() => popup.Run(Rest(popup)));
    }

    /// <summary>To draw all of a dialog takes longer than one frame has: only when it stands, so that its last move isn't late.</summary>
    private static IEnumerable<Wait> Rest(PopupBase popup)
    {
        yield return Wait.Real(RestTime);
        popup.CacheMode = null;
    }

    /// <summary>Call it before the dialog is hidden.</summary>
    public void Close(PopupBase popup, bool isSoft)
    {
        if (isSoft && popup.IsLive && popup.Bounds.Width > 0)
        {
            FadeOut(popup);
        }

        popup.IsVisible = false;
        popup.CacheMode = null;
        Dim();
    }

    /// <summary>Only what lies below the top dialog is dimmed.</summary>
    private void Dim()
    {
        var top = stage.Dialogs.Children.OfType<PopupBase>().Where(static p => p.IsVisible).MaxBy(static p => p.ZIndex);
        if (top != null)
        {
            dimmer.ZIndex = top.ZIndex - 1;
        }

        Tween.Kill(dimmer);
        dimmer.IsVisible |= top != null;
        dimmer.IsHitTestVisible = top != null;
        dimmer.FadeTo(top == null ? 0 : 1, FadeTime).Real().Done(() => dimmer.IsVisible = top != null);
    }

    private void FadeOut(PopupBase popup)
    {
        var size = PixelSize.FromSize(popup.Bounds.Size, stage.Scale);
        var picture = new RenderTargetBitmap(size, new Vector(96, 96) * stage.Scale);
        picture.Render(popup);
        var ghost = new Image { Source = picture, Width = popup.Bounds.Width, Height = popup.Bounds.Height, ZIndex = popup.ZIndex, IsHitTestVisible = false };
        RenderOptions.SetBitmapInterpolationMode(ghost, BitmapInterpolationMode.LowQuality);
        stage.Dialogs.Children.Add(ghost);
        ghost.ScaleTo(SmallScale, FadeTime).Real();
        ghost.FadeTo(0, FadeTime).Real().Done(() =>
        {
            stage.Dialogs.Children.Remove(ghost);
            picture.Dispose();
        });
    }
}
