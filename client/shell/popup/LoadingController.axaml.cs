using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The spinner over everything: while it shows, the player waits. It ends by itself, unless it was told not to.</summary>
public partial class LoadingController : View
{
    private const double Patience = 13;

    /// <summary>Seconds before the spinner is seen, so that quick answers show none. The pointer is blocked from the start.</summary>
    private const double Grace = 0.25;
    private const double FadeTime = 0.2;
    private double hideTimer;
    private bool enableAutoHide = true;

    public LoadingController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public void Show(string msg)
    {
        hideTimer = Loop.RealTime + Patience;
        Appear(msg);
    }

    /// <summary>Until <see cref="Hide"/>.</summary>
    public void ShowWithoutCancel(string msg)
    {
        enableAutoHide = false;
        Appear(msg);
    }

    public void Hide()
    {
        IsVisible = false;
        enableAutoHide = true;
    }

    protected override void OnEnabled()
    {
        Cover.Opacity = 0;
        Cover.FadeTo(1, FadeTime).Delay(Grace).Real();
    }

    protected override void OnFrame()
    {
        if (enableAutoHide && Loop.RealTime > hideTimer)
        {
            Hide();
        }
    }

    private void Appear(string msg)
    {
        loadingTxt.Text = msg;
        IsVisible = true;
    }
}
