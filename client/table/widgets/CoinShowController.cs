/*
 * Shows a signed, coloured amount over a seat. ShowCoins and ShowGain format the number and pass
 * it to Show, which ends the running routine, resets the view and starts Live; Live waits, then
 * lifts and fades the text and hides it.
 */
using System.Globalization;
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

    public void ShowCoins(long coins, double delayTimer) => Show(CommonHelper.CoinToString(coins), coins, delayTimer);

    /// <param name="key">Of the text that says what was gained or lost.</param>
    public void ShowGain(string key, int? gain, double delayTimer)
    {
        // Null means that there is nothing to tell, and what is on screen stays; 0 is shown.
        if (gain is { } value)
        {
            Show(value.ToString("N0", CultureInfo.CurrentCulture), value, delayTimer, key);
        }
    }

    private void Show(string number, long value, double delayTimer, string? key = null)
    {
        // Only a gain gets its sign here, as in "+250"; zero gets neither a plus nor a colour
        // class.
        number = value > 0 ? "+" + number : number;
        txt.Text = key == null ? number : LocalizationManager.GetText(key, ("value", number));
        txt.Classes.Set("good", value > 0);
        txt.Classes.Set("bad", value < 0);
        // The old routine has to end before the reset, or it could still hide the new amount. The
        // reset and full opacity then undo an earlier rise and fade.
        Hide();
        Pose.Of(this).Reset();
        Opacity = 1;
        IsVisible = true;
        // When the view isn't live no routine starts, and the amount stays until Hide or the next
        // Show.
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
        // The time given includes the rise: 3 seconds mean 2.2 standing and 0.8 rising.
        yield return seconds - Rising;
        this.MoveTo(0, -Rise, Rising);
        // The move and the fade run together for the same time, so waiting for the fade covers
        // both.
        yield return Wait.For(this.FadeTo(0, Rising).Ease(Ease.InQuad));
        IsVisible = false;
    }
}
