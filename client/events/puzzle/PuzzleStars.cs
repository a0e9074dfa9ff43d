/*
 * Draws a fixed row of stars by building the icons anew at each Show, the earned ones in gold
 * first.
 */
using Avalonia.Controls;
using Avalonia.Layout;
using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Three stars, of which some are earned.</summary>
public sealed class PuzzleStars : StackPanel
{
    private const int All = 3;

    public PuzzleStars()
    {
        (Orientation, Spacing) = (Orientation.Horizontal, 4);
        Show(0);
    }

    /// <summary>
    /// Read only while Show builds the icons, so a new size appears at the next Show.
    /// </summary>
    public double Size { get; set; } = 30;

    public void Show(int earned)
    {
        Children.Clear();
        for (int i = 0; i < All; i++)
        {
            // Two earned fill indexes 0 and 1.
            Children.Add(new Icon { Sign = "star", Size = Size, Fill = i < earned ? new SolidColorBrush(Color.Parse("#FFD75A")) : new SolidColorBrush(Color.Parse("#40FFFFFF")) });
        }
    }
}
