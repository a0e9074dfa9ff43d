/*
 * Tells a banned player the reason and the time left, and offers feedback, logout and the
 * settings. OnEnabled starts CountDown, which rewrites the time every half second and opens the
 * login selection once the ban has run out. Ban is looked up anew at each use, so a changed expiry
 * shows at the next round.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player is shut out: why, for how long, and what can be done.</summary>
public partial class BanPopup : PopupBase
{
    private const double Interval = 0.5;

    public BanPopup()
    {
        InitializeComponent();
        Feedback.Click += static (_, _) => PressFeedback();
        Logout.Click += static (_, _) => PressLogout();
        Switch.Click += static (_, _) => SwitchAccount();
    }

    private static UserBan.Ban Ban => GameManager.instance.dataCenter.applicationUser.UserBan.BanNormal;

    public static void PressFeedback() => PopupManager.ShowPopup(PopupType.Feedback, [1]);

    public static void SwitchAccount() => PopupManager.ShowPopup(PopupType.Setting);

    public static void PressLogout()
    {
        FabricTrackingManager.LogLogout("BanPopup PressLogout", true, "");
        PhotonNetworkAPI.instance.Logout(static _ =>
        {
            // Runs in the logout callback; the stored login type and the local session are cleared
            // before Begin starts the login again.
            SelectLoginPopup.LastLoginType = LoginType.NONE;
            LoginPopup.OnLogoutSuccess();
            SelectLoginPopup.Begin();
        });
    }

    protected override void OnEnabled() => Run(CountDown());

    protected override void OnTexts()
    {
        reasonTxt.Text = LocalizationManager.GetText("popup_ban_reason").Replace("$reason", Ban.Reason, StringComparison.Ordinal);
        reasonTxt.IsVisible = Ban.Reason.Length > 0;
        ShowTime();
    }

    private static string TimeLeft()
    {
        var time = TimeSpan.FromMilliseconds(Ban.TsExpired - GameManager.instance.dataCenter.CurrentMillitime);
        // Days are folded into the hours: 1 day, 2 hours, 3 minutes and 4 seconds give 26:03:04.
        return string.Create(CultureInfo.InvariantCulture, $"{(long)time.TotalHours:00}:{time.Minutes:00}:{time.Seconds:00}");
    }

    /// <summary>
    /// Forever is tested first, so that marker never reaches the subtraction in TimeLeft.
    /// </summary>
    private void ShowTime() => remainTimeTxt.Text = Ban.TsExpired == UserBan.Forever
        ? LocalizationManager.GetText("popup_ban_permanent")
        : LocalizationManager.GetText("popup_ban_remainingtime").Replace("$time", TimeLeft(), StringComparison.Ordinal);

    private IEnumerable<Wait> CountDown()
    {
        // A permanent ban keeps the loop running; one that has already expired skips it and goes
        // straight to the login.
        while (Ban.TsExpired == UserBan.Forever || GameManager.instance.dataCenter.CurrentMillitime < Ban.TsExpired)
        {
            ShowTime();
            yield return Interval;
        }

        SelectLoginPopup.Begin();
    }
}
