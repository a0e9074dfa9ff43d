/*
 * Stacks the period of the event and its daily resets above a list of goals. Enabling the page
 * asks the server for the player's progress.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who spends gems gets something back, each day anew.</summary>
public sealed class SpendGemsPage : View
{
    public SpendGemsPage()
    {
        var period = new EventPeriod { Window = GameManager.instance.dataCenter.SpendGems };
        var resets = new DayResets { Window = GameManager.instance.dataCenter.SpendGems };
        DockPanel.SetDock(period, Dock.Top);
        DockPanel.SetDock(resets, Dock.Top);
        // Goal ids are text, but a tier is sent as a byte: "3" goes out as 3, and an id outside 0
        // to 255 throws.
        var tiers = new GoalList
        {
            Goals = static () => IngameManager.instance.eventGoals.Tiers,
            Send = static (id, ok, error) => PhotonNetworkAPI.instance.EventSpendGemsClaimTier(byte.Parse(id, CultureInfo.InvariantCulture), ok, error),
        };
        Content = new DockPanel { VerticalSpacing = 12, Children = { period, resets, tiers } };
    }

    protected override void OnEnabled() => PhotonNetworkAPI.instance.EventSpendGemsRequestInfo();
}
