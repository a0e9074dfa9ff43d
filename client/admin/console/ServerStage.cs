using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The way from the server on which all play to the one on which what is new is tried, and back.</summary>
public static class ServerStage
{
    /// <summary>Where the choice is kept; the start of the game reads it.</summary>
    public const string StoredKey = "IsPreview";
    private const double ConnectTime = 60;

    /// <summary>The link is cut without a logout: the watchdog finds it lost and makes one to the other server, where the login follows.</summary>
    public static void Switch()
    {
        var config = GameManager.instance.serverConfig;
        config.SetPreviewMode(!config.previewMode);
        Preferences.Current.Set(StoredKey, config.previewMode);
        NetworkingPeer.ForceDisconnect();
        IngameManager.instance.configGame.UpdateConfig();
        GameManager.instance.assetPackages.OnUpdateAssetBundlePackage?.Invoke();
        Loop.Current.Start(Renew());
    }

    /// <summary>What the other stage's tables say is only known there.</summary>
    private static IEnumerable<Wait> Renew()
    {
        double end = Loop.Current.Time + ConnectTime;
        yield return Wait.Until(static () => !NetworkingPeer.connected);
        yield return Wait.Until(() => NetworkingPeer.connected || Loop.Current.Time > end);
        IngameManager.instance.configGame.GetServerConfig();
    }
}
