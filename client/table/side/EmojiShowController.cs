/*
 * Shows an emoji strip for 2.5 seconds: SetEmoji sets the deadline and makes the view visible, and
 * OnFrame hides it once that time is reached.
 */
using Avalonia.Media;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The emoji that a player shows, over the portrait. A newer one takes its place.</summary>
public sealed class EmojiShowController : View
{
    private const double timerHide = 2.5;
    private const double Swelling = 0.25;
    private readonly StripView strip = new() { Loops = -1 };
    private readonly ScaleTransform size = new();
    private double end;

    public EmojiShowController()
    {
        (Content, RenderTransform, IsHitTestVisible, IsVisible) = (strip, size, false, false);
    }

    public void SetEmoji(EmojiItem emojiItem)
    {
        // A newer emoji moves the deadline too, so it gets its own full 2.5 seconds.
        end = Loop.Time + timerHide;
        strip.Address = emojiItem.spr;
        IsVisible = true;
        // The scale runs from 0.4 at part 0 to 1 at part 1; OutBack overshoots, so it passes 1 for
        // a moment.
        Tween.Run(this, Swelling, part => size.ScaleX = size.ScaleY = 0.4 + (0.6 * part)).Ease(Ease.OutBack);
    }

    protected override void OnFrame()
    {
        if (Loop.Time >= end)
        {
            IsVisible = false;
        }
    }
}
