using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The first thing that a player sees: the logo, and then below it how the game loads.</summary>
public partial class SplashScreenPopup : View
{
    /// <summary>Short: whoever starts the game wants to play.</summary>
    private const double FadeTime = 0.35;

    public SplashScreenPopup()
    {
        InitializeComponent();
        loadingPopup.Ended += () => ((Panel)Parent!).Children.Remove(this);
        loadingPopup.Logo = Ground.Logo;
    }

    protected override void OnEnabled()
    {
        Ground.Logo.Opacity = 0;
        Run(OpenLoadingPopup());
    }

    private IEnumerable<Wait> OpenLoadingPopup()
    {
        yield return Wait.For(Ground.Logo.FadeTo(1, FadeTime));
        loadingPopup.IsVisible = true;

        // The window may not have been laid out yet.
        yield return Wait.Until(() => loadingPopup.IsLive);
        loadingPopup.OnCustomShow([]);
    }
}
