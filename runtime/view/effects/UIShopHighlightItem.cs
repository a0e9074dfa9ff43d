namespace Velmora.Runtime;

/// <summary>Shows what it holds for half a second: a wink at an offer.</summary>
public class UIShopHighlightItem : View
{
    private const double Shown = 0.5;

    public UIShopHighlightItem() => Opacity = 0;

    public void HighLight()
    {
        Tween.Kill(this);
        Opacity = 1;
        this.Tween(Shown, static _ => { }).Done(() => Opacity = 0);
    }
}
