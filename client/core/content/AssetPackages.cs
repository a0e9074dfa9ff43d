using System.Text.Json;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The packages that the server has announced. Their files come through the content catalog, labelled with the package's name.</summary>
public sealed class AssetPackages
{
    private const string StoredKey = "AssetPackageStr";

    public AssetBundlePackage mainAssetBundle { get; } = new("main");

    /// <summary>What the game ships with.</summary>
    public AssetBundlePackage newmainAssetBundle { get; } = new("newmain", isUsing: true);
    public Dictionary<string, AssetBundlePackage> assetBundleDic { get; } = [];

    /// <summary>A pass of downloads has ended, and the tables have taken up what came.</summary>
    public Action? OnUpdateAssetBundlePackage;

    /// <summary>Applies the tables again whose pictures may have come.</summary>
    public Action? ReapplyTables { get; set; }

    public void OnStart() => CheckAssetBundlePackageVersionVer2(Preferences.Current.GetText(StoredKey, "{}"));

    /// <summary>
    /// Takes in announced versions: a JSON object from names to numbers. At a value that makes no sense it stops; the names before it count.
    /// </summary>
    public void CheckAssetBundlePackageVersionVer2(string assetPackageFull)
    {
        try
        {
            using var document = JsonDocument.Parse(assetPackageFull);
            foreach (var package in document.RootElement.EnumerateObject())
            {
                Announce(package.Name, (int)package.Value.GetDouble());
            }
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            Log.Warn("The list of content packages can't be read.");
        }
    }

    /// <summary>Fetches every package that is missing or old; one that fails holds up nobody and is tried at the next announcement.</summary>
    public async Task DownloadAssetBundlePackageVer2()
    {
        if (assetBundleDic.Count == 0)
        {
            return;
        }

        await Task.WhenAll(assetBundleDic.Values.Where(static p => !p.IsLoaded || p.ClientAssetBundleVersionVer2 != p.ServerAssetBundleVersionVer2).Select(FetchAsync));
        ReapplyTables?.Invoke();
        OnUpdateAssetBundlePackage?.Invoke();
    }

    private static async Task FetchAsync(AssetBundlePackage package)
    {
        (package.State, package.ProgressDownload) = (AssetBundlePackage.AssetBundleState.Downloading, 0);

        // The version may be raised again while this one is on its way.
        int version = package.ServerAssetBundleVersionVer2;
        var catalog = GameAssetManager.instance.Catalog;
        try
        {
            if (await catalog.CheckForUpdatesAsync())
            {
                await catalog.UpdateAsync();
            }

            long size = catalog.MissingBytes([package.PackageName]);
            await catalog.DownloadAsync(package.PackageName, bytes => package.ProgressDownload = size == 0 ? 0 : 100f * bytes / size);
            (package.ClientAssetBundleVersionVer2, package.ProgressDownload, package.IsLoaded) = (version, 100, true);
        }
        catch (Exception e) when (e is HttpRequestException or IOException or UnauthorizedAccessException)
        {
            Log.Error(e, "A content package");
            (package.State, package.ProgressDownload) = (AssetBundlePackage.AssetBundleState.Error, 0);
        }
    }

    private void Announce(string name, int version)
    {
        if (name == mainAssetBundle.PackageName)
        {
            mainAssetBundle.ServerAssetBundleVersion = version;
        }
        else if (name == newmainAssetBundle.PackageName)
        {
            newmainAssetBundle.ServerAssetBundleVersion = version;
        }
        else
        {
            if (!assetBundleDic.TryGetValue(name, out var package))
            {
                assetBundleDic[name] = package = new AssetBundlePackage(name);
            }

            package.ServerAssetBundleVersionVer2 = version;
        }
    }
}
