using Avalonia.Controls;
using Avalonia.Layout;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A page of rules that scrolls.</summary>
public partial class RulesPage : View
{
    private IReadOnlyList<Rule> rules = [];

    public RulesPage() => InitializeComponent();

    /// <summary>Shows other rules, from their top.</summary>
    public void Show(IReadOnlyList<Rule> shown)
    {
        rules = shown;
        OnTexts();
        scrollRect.ScrollToHome();
    }

    protected override void OnTexts()
    {
        content.Children.Clear();
        content.Children.AddRange(rules.Select(Block));
    }

    private static Border Block(Rule rule)
    {
        var lines = new StackPanel { Spacing = 4 };
        lines.Children.Add(new TextBlock { Classes = { "heading" }, Text = LocalizationManager.GetText(rule.Text + "_title") });
        lines.Children.Add(new TextBlock { Classes = { "wrap" }, Text = LocalizationManager.GetText(rule.Text) });
        if (rule.Cards.Length > 0)
        {
            var cards = new StackPanel { Orientation = Orientation.Horizontal, Spacing = 16, Margin = new(0, 8, 0, 0), Children = { Hand(rule.Cards) } };
            if (rule.Beaten.Length > 0)
            {
                cards.Children.Add(new Icon { Sign = "chevrons-right", Size = 32, Fill = Avalonia.Media.Brushes.White });
                cards.Children.Add(Hand(rule.Beaten, "beaten"));
            }

            lines.Children.Add(cards);
        }

        return new Border { Classes = { "sunk" }, Child = lines };
    }

    private static StackPanel Hand(string cards, params string[] classes)
    {
        var hand = new StackPanel();
        hand.Classes.AddRange([.. classes, "hand"]);
        hand.Children.AddRange(cards.Split(' ').Select(static c => new Image { Source = Runtime.Content.Picture($"card/half/{c}.webp") }));
        return hand;
    }
}
