using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The spinner over everything: while it shows, the player waits.</summary>
public partial class LoadingController : View
{
    public LoadingController() => InitializeComponent();

    public void Show(string msg) { }

    /// <summary>Until <see cref="Hide"/>.</summary>
    public void ShowWithoutCancel(string msg) { }

    public void Hide() { }
}
