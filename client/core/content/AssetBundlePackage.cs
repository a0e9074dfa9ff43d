/*
 * Tracks one content package by comparing two stored version numbers, the announced one and the
 * one held here. Setting a server version stores it and then derives State and ProgressDownload
 * anew; setting a client version only stores. One pair of numbers is kept per program version, the
 * other is shared by all of them, and both pairs drive the same State and progress.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A named group of downloadable content, with the version that the server announced and the one that is here.</summary>
public sealed class AssetBundlePackage(string packageName, bool isUsing = false)
{
    private const float Whole = 99.99f;

    public enum AssetBundleState
    {
        Downloading, Download, Update, Error,
    }

    public string PackageName { get; } = packageName;
    public AssetBundleState State { get; set; }

    /// <summary>In per cent.</summary>
    public float ProgressDownload { get; set; } = 100;

    /// <summary>Its files are here and in use.</summary>
    public bool IsLoaded { get; set; }
    public bool IsUsing { get; } = isUsing;
    /// <summary>
    /// A package that is not in use counts as done whatever its progress.
    /// </summary>
    public bool IsDone => !IsUsing || ProgressDownload > Whole;

    /// <summary>The version for this version of the program.</summary>
    public int ClientAssetBundleVersion { get => Get("cABV", true, -2); set => Set("cABV", true, value); }

    public int ServerAssetBundleVersion
    {
        get => Get("sABV", true, 0);
        set
        {
            // Stored first, because OnUpdate reads the number back through the getter.
            Set("sABV", true, value);
            OnUpdate();
        }
    }

    /// <summary>The version for all versions of the program.</summary>
    public int ClientAssetBundleVersionVer2 { get => Get("cABV", false, -1); set => Set("cABV", false, value); }

    public int ServerAssetBundleVersionVer2
    {
        get => Get("sABV", false, 0);
        set
        {
            Set("sABV", false, value);
            OnUpdateVer2();
        }
    }

    /// <summary>
    /// The first matching arm wins, so a server version of -1 gives Downloading even where no
    /// client version is stored (-2). With client 3 and server 5 the result is Update at 0.
    /// </summary>
    private void OnUpdate() => (State, ProgressDownload) = (ClientAssetBundleVersion, ServerAssetBundleVersion) switch
    {
        (_, -1) => (AssetBundleState.Downloading, 0),
        (-2, _) => (AssetBundleState.Download, 0),
        (-1, _) => (AssetBundleState.Update, 0),
        var (client, server) when client < server => (AssetBundleState.Update, 0),
        var (client, server) when client == server => (AssetBundleState.Downloading, ProgressDownload),
        _ => (AssetBundleState.Download, ProgressDownload),
    };

    /// <summary>
    /// A missing client version reads as -1 here, so a first announcement of 4 gives Update, not
    /// Download.
    /// </summary>
    private void OnUpdateVer2() => (State, ProgressDownload) = (ClientAssetBundleVersionVer2, ServerAssetBundleVersionVer2) switch
    {
        (-2, _) => (AssetBundleState.Download, 0),
        var (client, server) when client < server => (AssetBundleState.Update, 0),
        _ => (AssetBundleState.Download, ProgressDownload),
    };

    /// <summary>
    /// For "Main" under version 1.2 this gives "cABV_1.2_main", or "cABV_main" when shared.
    /// </summary>
    private string Key(string kind, bool isForThisProgram) =>
        kind + "_" + (isForThisProgram ? $"{GameManager.instance.serverConfig.appVersion}_" : "") + PackageName.ToLowerInvariant();

    private int Get(string kind, bool isForThisProgram, int absent) => Preferences.Current.GetInt(Key(kind, isForThisProgram), absent);

    private void Set(string kind, bool isForThisProgram, int value) => Preferences.Current.Set(Key(kind, isForThisProgram), value);
}
