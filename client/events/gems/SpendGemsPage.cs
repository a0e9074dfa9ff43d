/*
 * Puts the event's period above its daily resets and goals, with an explanation that shares their
 * place. Enabling the page asks the server for the player's progress, and a claim sends the goal's
 * id back as a tier number.
 */
using System.Globalization;
using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who spends gems gets something back, each day anew.</summary>
public sealed class SpendGemsPage : View
{
    /// <summary>
    /// Kept as a field because OnTexts sets its text again, while the page itself is built just
    /// once.
    /// </summary>
    private readonly EventAbout about = new() { Picture = Runtime.Content.Picture("object/gem.webp") };

    public SpendGemsPage()
    {
        var period = new EventPeriod { Window = Data.SpendGems, HasLastCall = true };
        var resets = new DayResets { Window = Data.SpendGems };
        DockPanel.SetDock(period, Dock.Top);
        DockPanel.SetDock(resets, Dock.Top);
        var tiers = new GoalList
        {
            Window = Data.SpendGems,
            Goals = static () => IngameManager.instance.spentGems.Tiers,
            Send = static (id, ok, error) => Api.EventSpendGemsClaimTier(byte.Parse(id, CultureInfo.InvariantCulture), ok, error),
        };
        var rest = new DockPanel { VerticalSpacing = 12, Children = { resets, tiers } };
        // Both views lie in one panel below, in the same space, and the period is handed the two
        // of them.
        period.Explain(rest, about);
        Content = new DockPanel { VerticalSpacing = 12, Children = { period, new Panel { Children = { rest, about } } } };
    }

    protected override void OnTexts() => about.Text = LocalizationManager.GetText("event_gems_about_txt");

    protected override void OnEnabled() => Api.EventSpendGemsRequestInfo();
}
