using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The way from the splash to the login. Each failure ends in a box from which it can be tried again.</summary>
public partial class LoadingPopup
{
    /// <summary>The preference that the player has agreed to the terms.</summary>
    public const string TermsKey = "TermOfPolicy";

    /// <summary>A server that is just starting gets so many seconds before the player is asked.</summary>
    private const double ConnectTime = 8;
    private const double ConnectPause = 0.5;

    /// <summary>
    /// The longest wait for the configuration; after it the game plays with what it has. A link that is lost meanwhile gets as long to come back.
    /// </summary>
    private const double ConfigTime = 300;

    // How far the bar is when a part is done.
    private const double Found = 0.08;
    private const double Fetched = 0.5;
    private const double Connected = 0.7;
    private Routine? road;

    private static ServerConfig Server => GameManager.instance.serverConfig;

    private static bool CanReach => Server.IsLoopback || Device.IsReachable;

    /// <summary>Goes the way again, from the server on: after a failure, and when maintenance may be over.</summary>
    public void Again()
    {
        road?.Dispose();
        road = Run(Load());
    }

    private IEnumerable<Wait> Loading()
    {
        var language = LocalizationManager.StoredLanguage();
        LocalizationManager.StoreLanguage(language);
        Me.UserSystemLanguage = language;
        yield return Wait.EndOfFrame;
        if (!Preferences.Current.Has(TermsKey))
        {
            ShowTermOfService();
            yield return Wait.Until(static () => Preferences.Current.Has(TermsKey));
        }

        yield return Wait.For(Load());
    }

    /// <summary>The box stays while the player reads.</summary>
    private void ShowTermOfService() => AskPlayer(
        "popup_important_notice_txt",
        LocalizationManager.GetText("popup_terms_service_msg"),
        Button("general_agree_btn", static () => Preferences.Current.Set(TermsKey, 1), Colors.Gold),
        new ButtonOption { ButtonName = LocalizationManager.GetText("popup_tos_head_txt"), ButtonOnClick = () => Run(ReadTerms()), ButtonBackgroundColor = Colors.SkyBlue });

    /// <summary>Shows the terms. They lie on the server, whose address has to be found first.</summary>
    private static IEnumerable<Wait> ReadTerms()
    {
        yield return Wait.For(Find());
        WebPages.Open("terms");
    }

    private static async Task Find()
    {
        if (Game.FindServer is { } find)
        {
            var server = await find();
            Server.SetServer(server, Game.Preview);
            StoredIdentity.Visit(server.Name);
        }
    }

    private IEnumerable<Wait> Load()
    {
        // From the next frame on the routine is known, so that a failure can end it.
        yield return Wait.EndOfFrame;
        IsAsking = false;
        loadingProgressRectTransf.IsVisible = true;
        loadingImg.Value = 0;
        SetCaption("loading_network");
        var server = Find();
        yield return Wait.For(server);
        if (!server.IsCompletedSuccessfully)
        {
            Fail(server.Exception?.GetBaseException() as StartFault);
            yield break;
        }

        Server.SetPreviewMode(ServerStage.Recall(Server.previewMode));
        NetworkingPeer.Init();
        var check = MaintenanceStatus.Check();
        yield return Wait.For(check);
        Data.TsClose = 0;

        // Without a notice that can be read, the game is open.
        if (check.Result is { IsUnderMaintenance: true } notice)
        {
            MaintenancePopup.Follow(notice.TsClose, notice.EstimateInSeconds, notice.IsShutDown);
            if (notice.KeepsOut)
            {
                loadingProgressRectTransf.IsVisible = false;
                PopupManager.ShowPopup(PopupType.MaintenancePopup, [true, notice.IsShutDown]);
                yield break;
            }

            Log.Info("The server is under maintenance, but staff may go on.");
        }

        if (!CanReach)
        {
            Fail();
            yield break;
        }

        GameManager.instance.assetPackages.OnStart();
        yield return Wait.For(FetchContent());
        yield return Wait.For(Connect());
        IngameManager.instance.OnStart();
        Ended?.Invoke();
    }

    /// <summary>New content is only fetched when the player agrees.</summary>
    private IEnumerable<Wait> FetchContent()
    {
        SetCaption("loading_server");
        MoveTo(Found, 0.1);
        var assets = GameAssetManager.instance;
        yield return Wait.For(assets.InitAddressableAsync());
        var check = assets.CheckUpdateAssetBundleAsync();
        yield return Wait.For(check);
        if (!check.IsCompletedSuccessfully || check.Result.error)
        {
            Fail();
            yield break;
        }

        if (check.Result.needDownload)
        {
            bool isWanted = false;
            AskPlayer(
                "loading_title",
                LocalizationManager.GetText("loading_update", ("contentSize", check.Result.ToldSize)),
                Button("loading_download_btn", () => isWanted = true, Colors.Gold),
                Button("loading_exit_btn", Game.Quit, Colors.Gray));
            yield return Wait.Until(() => isWanted);
            yield return Wait.For(Download(assets));
        }

        MoveTo(Fetched, 0.1);
        SetCaption("loading_launch");
    }

    private IEnumerable<Wait> Download(GameAssetManager assets)
    {
        SetCaptionText(LocalizationManager.GetText("loading_download", ("pack", LocalizationManager.GetText("loading_resources"))));
        var download = assets.DownloadAssetBundleAsync();
        while (!download.IsCompleted)
        {
            MoveTo(DownloadTarget((float)assets.downloadedSize / assets.downloadSizeTotal), 0.2);
            yield return 0.2;
        }

        if (!download.IsCompletedSuccessfully || !download.Result)
        {
            Fail();
        }
    }

    /// <summary>Where the bar goes for this part of the download; more may come than was announced.</summary>
    internal static double DownloadTarget(float part) => Math.Min(0.8, part <= 1 ? Found + (0.5 * part) : 0.58 + (0.22 * (part - 1)));

    /// <summary>Waits for the link and then for the tables that have changed.</summary>
    private IEnumerable<Wait> Connect()
    {
        yield return Wait.For(WaitForLink(ConnectTime));
        MoveTo(Connected, 0.15);
        Config.OnStart();
        bool hasData = false;
        Config.GetServerConfig(() => hasData = true);
        double end = Loop.Time + ConfigTime;
        yield return Wait.Until(() => hasData || !NetworkingPeer.connected || Loop.Time > end);
        if (!NetworkingPeer.connected)
        {
            SetCaption("loading_server");
            yield return Wait.For(WaitForLink(ConfigTime));
            SetCaption("loading_launch");

            // What has changed may come during the login.
            Config.GetServerConfig();
        }

        MoveTo(1, 0.1);
    }

    private IEnumerable<Wait> WaitForLink(double time)
    {
        double end = Loop.Time + time;
        yield return Wait.Until(IsDecided);
        while (!NetworkingPeer.connected)
        {
            if (Loop.Time > end)
            {
                Fail();
                yield break;
            }

            NetworkingPeer.Reconnect();
            yield return Wait.Until(IsDecided);
            yield return NetworkingPeer.connected ? 0 : ConnectPause;
        }
    }

    private static bool IsDecided() => NetworkingPeer.photonPeer?.State != PeerState.Connecting;

    /// <summary>Ends the way here; the player decides how it goes on, unless the server can be reached meanwhile.</summary>
    private void Fail(StartFault? fault = null)
    {
        road?.Dispose();
        AskPlayer(
            fault?.TitleKey ?? "loading_title",
            fault?.Text ?? LocalizationManager.GetText("loading_error"),
            Button("general_retry_btn", Again, Colors.Gold),
            Button("tutorial_button_exit_txt", Game.Quit, Colors.Gray));
        if (fault == null && NetworkingPeer.photonPeer != null)
        {
            road = Run(AwaitServer());
        }
    }

    private IEnumerable<Wait> AwaitServer()
    {
        for (bool isFirst = true; ; isFirst = false)
        {
            NetworkingPeer.Reconnect();
            yield return Wait.Until(IsDecided);
            if (NetworkingPeer.connected)
            {
                if (!isFirst)
                {
                    Again();
                }

                // Otherwise something else is missing, and would be again.
                yield break;
            }

            yield return NetworkingPeer.BetweenTries;
        }
    }
}
