using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The way from the server on which all play to the one on which what is new is tried, and back.</summary>
public static class ServerStage
{
    /// <summary>Where the choice is kept.</summary>
    private const string StoredKey = "IsPreview";
    private const double ConnectTime = 60;

    /// <summary>The way back for whom the preview stage doesn't let in.</summary>
    public static ButtonOption Return => ButtonOption.Closing("adtool_stage_return", Switch);

    /// <summary>
    /// Whether the game starts on the preview stage. Without a console nobody could leave it again: who is no staff there comes back to where
    /// all play.
    /// </summary>
    public static bool Recall(bool usual)
    {
        bool isPreview = Preferences.Current.GetBool(StoredKey, usual);
        if (isPreview && !CachedRole.IsStaff)
        {
            Preferences.Current.Set(StoredKey, isPreview = false);
        }

        return isPreview;
    }

    /// <summary>The link is cut without a logout: the watchdog finds it lost and makes one to the other server, where the login follows.</summary>
    public static void Switch()
    {
        var config = GameManager.instance.serverConfig;
        config.SetPreviewMode(!config.previewMode);
        Preferences.Current.Set(StoredKey, config.previewMode);
        NetworkingPeer.ForceDisconnect();
        Config.UpdateConfig();
        GameManager.instance.assetPackages.OnUpdateAssetBundlePackage?.Invoke();
        Loop.Current.Start(Renew());
    }

    /// <summary>What the other stage's tables say is only known there.</summary>
    private static IEnumerable<Wait> Renew()
    {
        double end = Loop.Current.Time + ConnectTime;
        yield return Wait.Until(static () => !NetworkingPeer.connected);
        yield return Wait.Until(() => NetworkingPeer.connected || Loop.Current.Time > end);
        Config.GetServerConfig();
    }
}
