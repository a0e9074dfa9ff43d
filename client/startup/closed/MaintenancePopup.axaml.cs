using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The server can't be played on now: tells for how long, if that is known.</summary>
public partial class MaintenancePopup : PopupBase
{
    private bool fromLoadingScene;
    private bool serverIsShutDown;

    public MaintenancePopup()
    {
        InitializeComponent();
        remainTimeTxt.Ended += OnTimeOver;
        goButtonRefresh.Click += static (_, _) => Refresh();
        Quit.Click += static (_, _) => OnQuit();
    }

    public override bool CanClose => false;

    /// <summary>While it is, nobody tries to connect.</summary>
    public static bool isShowing => PopupManager.GetPopup(PopupType.MaintenancePopup) is { IsVisible: true };

    public static void OnQuit() => Game.Quit();

    /// <summary>Takes over when the server closes and for how long. Both may change while players wait.</summary>
    public static void Follow(long tsClose, int estimateInSeconds, bool isShutDown)
    {
        var data = Data;
        (data.TsClose, data.EstimateMaintenanceTimeInSeconds) = (tsClose, estimateInSeconds);

        // An end that has passed tells them nothing.
        if (isShowing && tsClose > 0 && (isShutDown || TimeLeft() > TimeSpan.Zero))
        {
            ((MaintenancePopup)PopupManager.GetPopup(PopupType.MaintenancePopup)!).Begin(isShutDown);
        }
    }

    /// <summary>Nothing, or whether the game is only loading and whether the server is down without an end in sight.</summary>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        (fromLoadingScene, bool isShutDown) = data is [bool isLoading, bool isDown] ? (isLoading, isDown) : (false, false);
        Begin(isShutDown);
    }

    protected override void OnEnabled() => Run(RepairingPopup.AskAgain(() => Run(Check())));

    /// <summary>The server may open sooner than announced, or later. It tells those who are logged in by itself.</summary>
    private static IEnumerable<Wait> Check()
    {
        if (NetworkingPeer.connected && Data.SessionStart != null)
        {
            yield break;
        }

        var check = MaintenanceStatus.Check();
        yield return Wait.For(check);
        if (check.Result is { KeepsOut: true } notice)
        {
            Follow(notice.TsClose, notice.EstimateInSeconds, notice.IsShutDown);
        }
        else if (check.Result != null)
        {
            Refresh();
        }
    }

    private static void Refresh()
    {
        PopupManager.HideCurrentPopup();
        if (LoadingPopup.instance is { } loading)
        {
            loading.Again();
            return;
        }

        // The answer to the login tells whether the server is open again.
        Data.TsClose = 0;
        SelectLoginPopup.Begin();
    }

    private void Begin(bool isShutDown)
    {
        serverIsShutDown = isShutDown;
        Show(isOver: isShutDown);
        if (!isShutDown)
        {
            remainTimeTxt.Start(TimeLeft);
        }
    }

    private void Show(bool isOver)
    {
        textServerRestart.IsVisible = remainTimeTxt.IsVisible = !isOver;
        textCountDownCompleted.IsVisible = goButtonRefresh.IsVisible = isOver;
        textContentServerShutDown.IsVisible = serverIsShutDown;
    }

    private static TimeSpan TimeLeft()
    {
        var data = Data;
        return TimeSpan.FromMilliseconds(data.TsClose + (data.EstimateMaintenanceTimeInSeconds * 1000L) - ServerCloseManager.GetGMT7Miliseconds());
    }

    private void OnTimeOver()
    {
        if (fromLoadingScene)
        {
            Show(isOver: true);
        }
        else if (Data.TsClose > 0)
        {
            Log.Info("The maintenance is over: the game starts anew.");
            Game.Restart();
        }
    }
}
