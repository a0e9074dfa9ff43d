/*
 * The popup shows at once the best picture that the cache holds: the big one, else the small one,
 * else a placeholder. Only when the big one is missing does it start a download, which replaces
 * the picture on arrival. Each opening takes a number from shows, so a download that outlives its
 * opening still fills the cache but leaves the view alone.
 */
using Avalonia.Media.Imaging;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Shows a portrait from another place in its full size.</summary>
public partial class ShowAvatarPopup : PopupBase
{
    private const int BigWidth = 720;
    private const double Refresh = 60;
    private const string Placeholder = "object/picture.webp";
    private Latest shows;

    public ShowAvatarPopup()
    {
        InitializeComponent();
        TitlePanel.CloseWith(panel, Close);
    }

    private static GameCache Cache => GameManager.instance.gameCache;

    /// <summary>The first argument is the id under which the other place knows the player.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // Taken before the argument is checked, so that an opening without an id also outdates an
        // earlier download.
        int show = shows.Next();
        processImg.IsVisible = false;
        if (data is not [string id, ..])
        {
            return;
        }

        var known = Cache.textureFBBigSizeCache.GetValueOrDefault(id)?.Data;
        avatarImg.Source = known ?? Cache.textureFBCache.GetValueOrDefault(id)?.Data ?? Runtime.Content.Picture(Placeholder);

        // A picture that is looked at is not dropped.
        RunEvery(Refresh, () => Cache.RefreshTimeStamp(id, isBigSize: true));
        if (known == null)
        {
            Loop.Enter(async () => await Load(id, show));
        }

        FabricTrackingManager.CustomEvent("ShowAvatarPopup", ("FBID", id));
    }

    /// <summary>Only the close button closes it.</summary>
    public override void OnCustomForceClose()
    {
    }

    protected override void OnDisabled() => shows.Drop();

    private async Task Load(string id, int show)
    {
        (processImg.IsVisible, processImg.Value) = (true, 1);
        // The value runs down while the download grows: 0.25 done gives 0.75. A late report writes
        // back what is already there.
        var progress = new Progress<double>(done => processImg.Value = shows.Is(show) ? 1 - done : processImg.Value);
        var picture = await PhotonNetworkAPI.GetPictureFromLink($"{PhotonNetworkAPI.FacebookPicture(id)}&redirect=true&width={BigWidth}&height={BigWidth}", BigWidth, progress);
        if (picture != null)
        {
            Cache.textureFBBigSizeCache[id] = new CacheItem<Bitmap>(picture);
            Cache.EnqueueTextureFB(id, isBigSize: true);
        }

        if (!shows.Is(show))
        {
            return;
        }

        processImg.IsVisible = false;
        // The small picture or the placeholder set at the opening stays visible when the download
        // fails.
        if (picture == null)
        {
            PopupManager.TellError();
            return;
        }

        avatarImg.Source = picture;
    }
}
