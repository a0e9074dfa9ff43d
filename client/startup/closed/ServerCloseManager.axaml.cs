using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Watches the time at which the server closes: a banner counts down to it, and then the maintenance screen takes over.</summary>
public partial class ServerCloseManager : View
{
    private const double Interval = 0.3;
    private bool skipForAdministrator;

    /// <summary>Takes the maintenance screen away that this has shown.</summary>
    private Action? reopen;

    public ServerCloseManager() => InitializeComponent();

    /// <summary>Now, by the clock of Vietnam, which also tells when the server closes. It is the server's own as soon as that has spoken: the player's machine may be wrong.</summary>
    public static long GetGMT7Miliseconds() =>
        (Data.HasServerTime ? Data.UTCTimeMilliseconds : CustomDateTime.CurrentMilliTimeUTC()) + (long)CustomDateTime.Vietnam.TotalMilliseconds;

    protected override void OnEnabled() => RunEvery(Interval, Watch);

    private static TimeSpan TimeLeft() => TimeSpan.FromMilliseconds(Data.TsClose - GetGMT7Miliseconds());

    private void Watch()
    {
        long close = Data.TsClose;
        bool isNear = TimeLeft() > TimeSpan.Zero;
        if (isNear && !serverCloseTransf.IsVisible)
        {
            remainTimeTxt.Start(TimeLeft);
        }

        serverCloseTransf.IsVisible = isNear;
        if (close <= 0)
        {
            // The server is open again: players who are still here play on.
            reopen?.Invoke();
            reopen = null;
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
            reopen = PopupManager.ShowPopup(PopupType.MaintenancePopup, [false, Data.EstimateMaintenanceTimeInSeconds <= 0])?.CloseLater();
        }
        else if (!skipForAdministrator)
        {
            skipForAdministrator = true;
            Log.Info("The server is closed, but staff may stay.");
        }
    }
}
