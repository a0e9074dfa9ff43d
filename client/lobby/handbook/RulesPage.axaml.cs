using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A page of rules that scrolls.</summary>
public partial class RulesPage : View
{
    private const double TurnTime = 0.2;

    public RulesPage() => InitializeComponent();

    /// <summary>Shows other rules, from their top.</summary>
    /// <param name="isTurned">The player turned to them, so they come softly.</param>
    public void Show(IReadOnlyList<Rule> rules, bool isTurned)
    {
        content.Children.Clear();
        content.Children.AddRange(rules.Select(static r => new RuleBlock(r)));
        scrollRect.ScrollTo(0);
        Tween.Kill(this);
        Rest();
        if (isTurned)
        {
            CacheMode = new BitmapCache { RenderAtScale = this.FindStage()?.Scale ?? 1 };
            Opacity = 0;
            this.FadeTo(1, TurnTime).Real().Done(Rest);
        }
    }

    protected override void OnDisabled() => Rest();

    private void Rest() => (CacheMode, Opacity) = (null, 1);
}
