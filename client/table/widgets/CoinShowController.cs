using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a player has won or lost, over the seat: it stands for a while and rises out of sight.</summary>
public sealed class CoinShowController : View
{
    private const double StandsFor = 3;
    private const double Rise = 70;
    private readonly TextBlock txt = new();

    public CoinShowController()
    {
        Content = new Border { Classes = { "glass" }, Padding = new(12, 4), Child = txt };
        txt.Classes.AddRange(["number", "strong"]);
        IsVisible = false;
        IsHitTestVisible = false;
        HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center;
    }

    /// <summary>The end result stands still before it rises.</summary>
    public bool isCoinRecv
    {
        get;
        set
        {
            field = value;
            txt.Classes.Set("big", value);
        }
    }

    /// <param name="isGood">A gain, a loss, or neither.</param>
    public void Show(string valueStr, bool? isGood, double delayTimer)
    {
        txt.Text = valueStr;
        txt.Classes.Set("good", isGood == true);
        txt.Classes.Set("bad", isGood == false);
        Pose.Of(this).Reset();
        Opacity = 1;
        IsVisible = true;
        Tween.Kill(this);
        double stands = isCoinRecv ? Math.Min(StandsFor, delayTimer) : 0;
        this.MoveTo(0, -Rise, delayTimer - stands).Ease(Ease.Linear).Delay(stands).Done(Hide);
    }

    public void Hide() => IsVisible = false;
}
