namespace Velmora.Client;

/// <summary>The content that is fetched while the game runs.</summary>
public static class GameAssetManager
{
    /// <summary>The server has newer content.</summary>
    public static Task ForceUpdateAssetBundleAsync() => Task.CompletedTask;
}
