using Avalonia;
using Avalonia.Controls;
using Avalonia.Media.Imaging;
using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// An image that loads its picture when it is first shown, without making the frame wait. After a failure the next image with that address tries
/// again.
/// </summary>
public sealed class UIImageAssetReference : Image
{
    public static readonly StyledProperty<string?> AssetProperty = AvaloniaProperty.Register<UIImageAssetReference, string?>(nameof(Asset));

    private Latest latest;

    /// <summary>Raised with the picture, or with null when it could not be loaded.</summary>
    public event Action<UIImageAssetReference, Bitmap?>? onDownloadAssetCompleted;

    protected override Type StyleKeyOverride => typeof(Image);

    public string? Asset { get => GetValue(AssetProperty); set => SetValue(AssetProperty, value); }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        Load();
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == AssetProperty && this.IsAttachedToVisualTree())
        {
            // A row that is filled anew shows nothing rather than what was there before.
            Source = null;
            Load();
        }
    }

    private void Load()
    {
        int ticket = latest.Next();
        if (Asset is { Length: > 0 } asset)
        {
            Loop.Current.Enter(async () =>
            {
                var picture = await GameAssetManager.instance.LoadObjectAsync(asset);
                if (latest.Is(ticket))
                {
                    Source = picture;
                    onDownloadAssetCompleted?.Invoke(this, picture);
                }
            });
        }
    }
}
