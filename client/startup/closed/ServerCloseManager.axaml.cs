using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Watches the time at which the server closes: a banner counts down to it, and then the maintenance screen takes over.</summary>
public partial class ServerCloseManager : View
{
    private const double Interval = 0.3;
    private bool skipForAdministrator;

    /// <summary>Tells whether the maintenance screen that this has shown is on top.</summary>
    private Func<bool>? isOnTop;

    public ServerCloseManager() => InitializeComponent();

    /// <summary>The banner stands: the server will close.</summary>
    public static bool IsNear => TimeLeft() > TimeSpan.Zero;

    /// <summary>Now, by the clock of Vietnam, which also tells when the server closes. It is the server's own as soon as that has spoken: the player's machine may be wrong.</summary>
    public static long GetGMT7Miliseconds() =>
        (Data.HasServerTime ? Data.UTCTimeMilliseconds : CustomDateTime.CurrentMilliTimeUTC()) + (long)CustomDateTime.Vietnam.TotalMilliseconds;

    protected override void OnEnabled() => RunEvery(Interval, Watch);

    private static TimeSpan TimeLeft() => TimeSpan.FromMilliseconds(Data.TsClose - GetGMT7Miliseconds());

    private void Watch()
    {
        long close = Data.TsClose;
        bool isNear = IsNear;
        if (isNear && !serverCloseTransf.IsVisible)
        {
            remainTimeTxt.Start(TimeLeft);
        }

        serverCloseTransf.IsVisible = isNear;
        if ((close <= 0 || isNear) && isOnTop?.Invoke() == true)
        {
            // The server is open again, or closes only later: players who are still here play on, as soon as they have read what lies over that screen.
            PopupManager.HideCurrentPopup();
        }

        // The server lets a hand be played to its end, and then sends everybody away from the tables.
        if (!isNear && close > 0 && !MaintenancePopup.isShowing && LoadingPopup.instance == null && !Api.InRoom)
        {
            Close();
        }
    }

    private void Close()
    {
        if (!CachedRole.IsStaff)
        {
            isOnTop = PopupManager.ShowPopup(PopupType.MaintenancePopup, [false, Data.EstimateMaintenanceTimeInSeconds <= 0])?.WatchOnTop();
        }
        else if (!skipForAdministrator)
        {
            skipForAdministrator = true;
            Log.Info("The server is closed, but staff may stay.");
        }
    }
}
