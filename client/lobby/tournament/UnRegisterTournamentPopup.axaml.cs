/*
 * Asks for confirmation before the player is taken out of the tournament. Cancel only closes; OK
 * closes and then sends the request through Deal.Claim.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Asks who wants out of a tournament before it begins.</summary>
public partial class UnRegisterTournamentPopup : PopupBase
{
    /// <summary>
    /// Starts from the refusals of the registration popup and sets its own toast for a tournament
    /// that has started.
    /// </summary>
    private static readonly Results Refusals = new(RegisterTournamentPopup.Refusals) { [TournamentErrorCode.TournamentHasStart] = Results.Toast("popup_tour_regtime_started") };

    public UnRegisterTournamentPopup()
    {
        InitializeComponent();
        cancelBtn.Click += (_, _) => Close();
        okBtn.Click += (_, _) =>
        {
            Close();
            Deal.Claim(okBtn, static (ok, error) => Api.UnRegisterTournament(ok, error), refusals: Refusals);
        };
    }
}
