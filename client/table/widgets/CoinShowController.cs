using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What a player has won or lost, over the seat: it stands for a while and rises out of sight.</summary>
public sealed class CoinShowController : View
{
    private const double Rise = 36;
    private const double Rising = 0.8;
    private readonly TextBlock txt = new();
    private Routine? showing;

    public CoinShowController()
    {
        Content = new Border { Classes = { "glass" }, Padding = new(12, 4), Child = txt };
        txt.Classes.AddRange(["number", "strong"]);
        IsVisible = false;
        IsHitTestVisible = false;
        HorizontalAlignment = Avalonia.Layout.HorizontalAlignment.Center;
    }

    /// <summary>The coins of the whole hand are the largest.</summary>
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
        Hide();
        Pose.Of(this).Reset();
        Opacity = 1;
        IsVisible = true;
        if (IsLive)
        {
            showing = Run(Live(delayTimer));
        }
    }

    public void Hide()
    {
        showing?.Dispose();
        IsVisible = false;
    }

    private IEnumerable<Wait> Live(double seconds)
    {
        yield return seconds - Rising;
        this.MoveTo(0, -Rise, Rising);
        yield return Wait.For(this.FadeTo(0, Rising).Ease(Ease.InQuad));
        IsVisible = false;
    }
}
