using Avalonia.Media.Imaging;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The way to content that can be downloaded: checks for it, fetches it and loads it by address.</summary>
public sealed class GameAssetManager
{
    private const string SkeletonFolder = "skel/";
    private const string DefaultAvatarSkeleton = "skel/avatar.json";
    private const string DefaultFrameSkeleton = "skel/frame.json";

    /// <summary>There from the start of a game to its end.</summary>
    public static GameAssetManager instance = null!;

    /// <summary>Which stage's content is wanted.</summary>
    public static string stage => GameManager.instance.serverConfig.stage;

    /// <summary>Raised each time that one of the avatar tables was applied.</summary>
    public Action? onInitedAvatarDataFromConfig;
    public Action? onInitedAvatarFrameDataFromConfig;
    public Action? onInitedAvatarTitleDataFromConfig;

    public ContentCatalog Catalog { get; } = new();

    /// <summary>What the last check found, in the catalog's order, and what of it has been fetched.</summary>
    public List<string> needDownloadResourceList { get; } = [];
    public List<string> downloadedResourceList { get; } = [];
    public long downloadSizeTotal { get; private set; }
    public long downloadedSize { get; private set; }

    /// <summary>The pictures of the avatar tables, loaded or on their way.</summary>
    public Dictionary<string, Task<Bitmap?>> loadedAvatarAssetDic { get; } = [];

    public async Task<bool> InitAddressableAsync()
    {
        try
        {
            await Catalog.InitializeAsync();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // What the game ships with is enough to play.
            Log.Error(e, "The content catalog");
        }

        return true;
    }

    /// <summary>Asks the server for newer content and adds up what is missing here.</summary>
    public async Task<AssetBundleCheckingResponse> CheckUpdateAssetBundleAsync()
    {
        needDownloadResourceList.Clear();
        downloadedResourceList.Clear();
        (downloadSizeTotal, downloadedSize) = (0, 0);
        try
        {
            if (await Catalog.CheckForUpdatesAsync())
            {
                await Catalog.UpdateAsync();
            }
        }
        catch (Exception e) when (e is HttpRequestException or IOException or UnauthorizedAccessException)
        {
            Log.Warn($"The check for new content: {e.Message}");
            return new AssetBundleCheckingResponse(0, false, true);
        }

        needDownloadResourceList.AddRange(Catalog.Locate(CatalogFile.Preload));
        downloadSizeTotal = Catalog.MissingBytes(needDownloadResourceList);
        return new AssetBundleCheckingResponse((long)MathF.Round(downloadSizeTotal * (1 / 1024f) * (1 / 1024f)), downloadSizeTotal > 0, false);
    }

    /// <summary>Fetches one after the other. After a failure the next call goes on with what failed.</summary>
    public async Task<bool> DownloadAssetBundleAsync()
    {
        foreach (string key in needDownloadResourceList.ToArray())
        {
            if (downloadedResourceList.Contains(key))
            {
                continue;
            }

            long before = downloadedSize;
            try
            {
                await Catalog.DownloadAsync(key, bytes => downloadedSize = before + bytes);
                downloadedResourceList.Add(key);
            }
            catch (Exception e) when (e is HttpRequestException or IOException or UnauthorizedAccessException)
            {
                Log.Warn($"The download of new content: {e.Message}");
                downloadedSize = before;
                return false;
            }
        }

        return true;
    }

    public async Task<bool> DownloadTaskAsync(bool showLoading)
    {
        if (showLoading)
        {
            PopupManager.ShowLoading(true);
        }

        bool isDone = await DownloadAssetBundleAsync();
        if (isDone)
        {
            UpdateAsset();
        }

        if (showLoading)
        {
            PopupManager.ShowLoading(false);
        }

        if (!isDone)
        {
            Offer("general_confirm_btn", () => _ = DownloadTaskAsync(false));
        }

        return isDone;
    }

    /// <summary>The server says that there is new content: the player takes it or leaves the game.</summary>
    public async Task<bool> ForceUpdateAssetBundleAsync()
    {
        PopupManager.ShowLoading(true);
        var check = await CheckUpdateAssetBundleAsync();
        PopupManager.ShowLoading(false);
        if (check.error)
        {
            Offer("general_retry_btn", () => _ = ForceUpdateAssetBundleAsync());
            return false;
        }

        if (!check.needDownload)
        {
            UpdateAsset();
            return true;
        }

        var answer = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        PopupManager.MessageBox(
            LocalizationManager.GetText("popup_notification_title"),
            LocalizationManager.GetText("popup_need_download_asset_size (file size: $size)", ("size", $"{check.ToldSize}MB")),
            false,
            [ButtonOption.Closing("general_confirm_btn", () => answer.TrySetResult(true)), Exit(() => answer.TrySetResult(false))]);
        return await answer.Task && await DownloadTaskAsync(false);
    }

    /// <summary>The tables that name pictures take up the new ones, and so does what is on the screen.</summary>
    public void UpdateAsset()
    {
        loadedAvatarAssetDic.Clear();
        foreach (var type in (ConfigGameType[])
            [ConfigGameType.AvatarFrameItemConfigVersion2, ConfigGameType.UserTitleItemConfigVersion2, ConfigGameType.SelectAvatarItemConfigVersion2, ConfigGameType.TableSetConfigVersion])
        {
            ConfigManager.instance.Find(type)?.Update();
        }

        GameManager.instance.assetPackages.OnUpdateAssetBundlePackage?.Invoke();
    }

    /// <summary>A picture by its address. For a skeleton, and for an address that doesn't exist, it is the default picture.</summary>
    public async Task<Bitmap?> LoadObjectAsync(string objectName, Bitmap? defaultObj = null) =>
        objectName.StartsWith(SkeletonFolder, StringComparison.Ordinal) || !Content.Exists(objectName) ? defaultObj : await Content.PictureAsync(objectName);

    /// <summary>The address of an animated portrait's skeleton; none where it is unknown.</summary>
    public string? LoadAvatarSpine(string? SpineFileName) => Skeleton(SpineFileName, DefaultAvatarSkeleton);

    /// <summary>The same for frames and titles.</summary>
    public string? LoadAvatarTitleSpine(string? Name) => Skeleton(Name, DefaultFrameSkeleton);

    /// <summary>A picture of the avatar tables, loaded once for all who ask by this key. After a failure the next call tries again.</summary>
    public async Task<Bitmap?> LoadAvatarAssetAsync(string key, string address)
    {
        if (!loadedAvatarAssetDic.TryGetValue(key, out var loading))
        {
            loadedAvatarAssetDic[key] = loading = LoadObjectAsync(address);
        }

        var picture = await loading;
        if (picture == null)
        {
            loadedAvatarAssetDic.Remove(key);
        }

        return picture;
    }

    private static string? Skeleton(string? name, string usual)
    {
        string address = string.IsNullOrEmpty(name) ? usual : name;
        return address.StartsWith(SkeletonFolder, StringComparison.Ordinal) && Content.Exists(address) ? address : null;
    }

    private static void Offer(string again, Action retry) => PopupManager.MessageBox(
        LocalizationManager.GetText("popup_error_title"),
        LocalizationManager.GetText("popup_error_failed_to_update_game_resource"),
        false,
        [ButtonOption.Closing(again, retry), Exit()]);

    private static ButtonOption Exit(Action? press = null) => new()
    {
        ButtonName = LocalizationManager.GetText("tutorial_button_exit_txt"),
        ButtonOnClick = () =>
        {
            PopupManager.HideAllPopup();
            press?.Invoke();
            Game.Quit();
        },
    };
}

/// <param name="totalSize">What is missing, in whole megabytes.</param>
public sealed record AssetBundleCheckingResponse(long totalSize, bool needDownload, bool error)
{
    /// <summary>As players are told, for whom a few bytes are a megabyte too.</summary>
    public long ToldSize => Math.Max(1, totalSize);
}
