/*
 * Blocks a banned player with a popup that can't be closed, showing the reason and the remaining
 * time. OnCustomShow sets up the display and starts WaitForEnd, which leads back to login once the
 * ban no longer holds. Until then the buttons offer feedback, logout or another account.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player is shut out: why, for how long, and what can be done.</summary>
public partial class BanPopup : PopupBase
{
    public BanPopup()
    {
        InitializeComponent();
        Feedback.Click += static (_, _) => PressFeedback();
        Logout.Click += static (_, _) => LoginPopup.PressLogout("BanPopup");
        Switch.Click += static (_, _) => SwitchAccount();
    }

    public override bool CanClose => false;

    private static UserBan.Ban Ban => Me.UserBan.BanNormal;

    public static void PressFeedback() => PopupManager.ShowPopup(PopupType.Feedback, [1]);

    public static void SwitchAccount() => ((NewSettingPopup?)PopupManager.ShowPopup(PopupType.Setting))?.ShowAccount();

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        long end = Ban.TsExpired;
        // A permanent ban has a marker value instead of a real end, so no countdown is started for
        // it.
        foreverTxt.IsVisible = end == SharedRules.BannedForGood;
        remainTimeTxt.IsVisible = !foreverTxt.IsVisible;
        if (remainTimeTxt.IsVisible)
        {
            remainTimeTxt.Start(() => TimeSpan.FromMilliseconds(end - Data.CurrentMillitime));
        }

        OnTexts();
        Run(WaitForEnd());
    }

    protected override void OnTexts()
    {
        reasonTxt.Text = LocalizationManager.GetText("popup_ban_reason", ("reason", Ban.Reason));
        reasonTxt.IsVisible = Ban.Reason.Length > 0;
    }

    /// <summary>The time is over, or staff let the player in again.</summary>
    private static IEnumerable<Wait> WaitForEnd()
    {
        // Ban is read anew at each test, so a ban lifted early ends the wait, although the
        // countdown keeps the end it started with.
        yield return Wait.Until(static () => !Ban.Holds(Data.CurrentMillitime));
        SelectLoginPopup.Begin();
    }
}
