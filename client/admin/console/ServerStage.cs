using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Switches between the live server, on which everybody plays, and the preview stage, where staff try what is new.</summary>
public static class ServerStage
{
    /// <summary>Where the choice is kept.</summary>
    private const string StoredKey = "IsPreview";
    private const double ConnectTime = 60;

    /// <summary>The button that leads a player back whom the preview stage doesn't let in.</summary>
    public static ButtonOption Return => ButtonOption.Closing("adtool_stage_return", Switch);

    /// <summary>
    /// Whether the game starts on the preview stage. Only staff have a console to leave it by, so everybody else starts on the live server.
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

    /// <summary>Cuts the link without a logout. The watchdog notices, connects to the other server, and the player logs in there.</summary>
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

    /// <summary>The configuration tables of the other stage can only be asked for there.</summary>
    private static IEnumerable<Wait> Renew()
    {
        double end = Loop.Current.Time + ConnectTime;
        yield return Wait.Until(static () => !NetworkingPeer.connected);
        yield return Wait.Until(() => NetworkingPeer.connected || Loop.Current.Time > end);
        Config.GetServerConfig();
    }
}
