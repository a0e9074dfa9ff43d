using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The banner of a search for opponents: how long it has taken, and the way out.</summary>
public partial class MatchMakingController : View
{
    private const double Interval = 0.2;

    public MatchMakingController()
    {
        InitializeComponent();
        cancelBtn.Click += (_, _) => Cancelled?.Invoke();
    }

    public event Action? Cancelled;

    protected override void OnEnabled() => RunEvery(Interval, () =>
    {
        contentTxt.Text = MatchMakingManager.WaitingText("playnow_matchmaking_inprocess_2");
        Classes.Set("aside", ServerCloseManager.IsNear);
    });
}
