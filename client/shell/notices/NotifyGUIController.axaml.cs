/*
 * Shows one message until a deadline, which Show sets anew at each call and OnFrame checks.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The line of <see cref="NotifyGUIManager"/>.</summary>
public partial class NotifyGUIController : FadeShowEffect
{
    private double timerHide;

    public NotifyGUIController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public void Show(string notifyMsg, float seconds)
    {
        msgTxt.Text = notifyMsg;
        timerHide = Loop.RealTime + seconds;
        IsVisible = true;
    }

    /// <summary>
    /// Shown at 10 for 2.5 seconds, the line hides at the first frame after 12.5.
    /// </summary>
    protected override void OnFrame() => IsVisible = Loop.RealTime <= timerHide;
}
