using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One rule, with the cards or the picture that show it.</summary>
public partial class RuleBlock : View
{
    private const int MostCardsBeside = 8;
    private readonly Rule rule;

    public RuleBlock(Rule rule)
    {
        InitializeComponent();
        this.rule = rule;
        picture.IsVisible = rule.Picture.Length > 0;
        picture.Source = picture.IsVisible ? Runtime.Content.Picture(rule.Picture) : null;
        Lay(cards, rule.Cards);
        Lay(beaten, rule.Beaten);
        beats.IsVisible = beaten.IsVisible;
        bool isSaid = rule.Text.Length == 0;
        frame.Classes.Set("sunk", !isSaid);
        lines.Classes.Set("said", isSaid);
        text.IsVisible = !isSaid;
        example.Classes.Set("below", cards.Children.Count + beaten.Children.Count > MostCardsBeside);
    }

    protected override void OnTexts()
    {
        title.Text = LocalizationManager.GetText(rule.Title);
        // Only a bomb beats what has another number of cards, and that has a word of its own.
        beats.Text = LocalizationManager.GetText(cards.Children.Count == beaten.Children.Count ? "rules_beats" : "rules_chops");
        text.Text = text.IsVisible ? LocalizationManager.GetText(rule.Text) : null;
    }

    private static void Lay(StackPanel hand, string cards)
    {
        hand.IsVisible = cards.Length > 0;
        hand.Children.AddRange(cards.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static c => new Image { Source = Runtime.Content.Picture($"card/half/{c}.webp") }));
    }
}
