using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The line of <see cref="NotifyGUIManager"/>.</summary>
public partial class NotifyGUIController : View
{
    private const double FadeTime = 0.15;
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

    protected override void OnEnabled()
    {
        Opacity = 0;
        this.FadeTo(1, FadeTime).Real();
    }

    protected override void OnFrame() => IsVisible = Loop.RealTime <= timerHide;
}
