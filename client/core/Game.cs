using System.Net;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The running client: the one place that makes what lives for the whole run, and drops it again.</summary>
public sealed class Game : IDisposable
{
    private readonly MainThreadCallbackExecutor callbacks;

    public Game()
    {
        Loop = new Loop();
        callbacks = new MainThreadCallbackExecutor();
        Stage = new Stage();
        LocalizationManager.instance = new LocalizationManager();
        MusicManager.instance = new MusicManager();
        FirebaseManager.instance = new FirebaseManager();
        NotificationManager.instance = new NotificationManager();
        GameManager.instance = new GameManager(Stage);
        IngameManager.instance = new IngameManager(Stage);
        PopupManager.instance = new PopupManager(Stage, Screens.All);
        FloatingTextController.instance = new FloatingTextController(Stage.Front);
        IngameNotifyManager.instance = new IngameNotifyManager(Stage);
        NotifyGUIManager.instance = new NotifyGUIManager(Stage);
    }

    /// <summary>Where the game server answers; not ready before the own one listens. Set by the program.</summary>
    public static Task<DnsEndPoint>? Server { get; set; }

    public Loop Loop { get; }
    public Stage Stage { get; }

    /// <summary>Shows the first screen: the usual one, or another.</summary>
    public void Start(View? first = null)
    {
        LocalizationManager.UpdateLocalizationFromAssetBundle();
        Stage.Views.Children.Add(first ?? new WelcomeScreen());
    }

    public void Dispose()
    {
        Stage.Views.Children.Clear();
        callbacks.Dispose();
        ObjectPool.Clear();
        NotifyGUIManager.instance = null;
        IngameNotifyManager.instance = null;
        FloatingTextController.instance = null;
        PopupManager.instance = null;
        IngameManager.instance = null!;
        GameManager.instance = null!;
        NotificationManager.instance = null!;
        FirebaseManager.instance?.Dispose();
        FirebaseManager.instance = null;
        MusicManager.instance?.Dispose();
        MusicManager.instance = null;
        LocalizationManager.instance = null;
    }
}
