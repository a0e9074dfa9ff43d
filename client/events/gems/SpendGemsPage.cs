using System.Globalization;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who spends gems gets something back, each day anew.</summary>
public sealed class SpendGemsPage : View
{
    public SpendGemsPage()
    {
        var period = new EventPeriod { Window = Data.SpendGems };
        var resets = new DayResets { Window = Data.SpendGems };
        DockPanel.SetDock(period, Dock.Top);
        DockPanel.SetDock(resets, Dock.Top);
        var tiers = new GoalList
        {
            Goals = static () => IngameManager.instance.spentGems.Tiers,
            Send = static (id, ok, error) => Api.EventSpendGemsClaimTier(byte.Parse(id, CultureInfo.InvariantCulture), ok, error),
        };
        Content = new DockPanel { VerticalSpacing = 12, Children = { period, resets, tiers } };
    }

    protected override void OnEnabled() => Api.EventSpendGemsRequestInfo();
}
