using Avalonia;
using Avalonia.Controls;
using Avalonia.Markup.Xaml.MarkupExtensions;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>The one root of everything on screen: layers of 1280 x 720 units, scaled into the window as a whole.</summary>
public sealed class Stage : Panel
{
    public const double StageWidth = 1280;
    public const double StageHeight = 720;

    public Stage()
    {
        (Width, Height) = (StageWidth, StageHeight);

        // Letters with coloured edges look dirty on gradients, and change when what holds them begins to move.
        TextOptions.SetTextRenderingMode(this, TextRenderingMode.Antialias);
        Children.AddRange([Back, Views, Hud, Dialogs, Front, Top]);
    }

    /// <summary>The default background. It goes on beyond the stage, to the edges of the window.</summary>
    public Panel Back { get; } = new() { [!Panel.BackgroundProperty] = new DynamicResourceExtension("Felt") };

    /// <summary>Full screens.</summary>
    public Panel Views { get; } = new();

    /// <summary>What several screens share: portrait, currency bar, back and chat button, bottom bar.</summary>
    public Panel Hud { get; } = new();

    /// <summary>Dialogs with the dimmed backdrop below the top one.</summary>
    public Panel Dialogs { get; } = new();

    /// <summary>Toasts, notices, flying coins: never in the pointer's way.</summary>
    public Panel Front { get; } = new() { IsHitTestVisible = false };

    /// <summary>The loading spinner, over everything.</summary>
    public Panel Top { get; } = new();

    /// <summary>Lets the background fill a window of another shape than the stage's.</summary>
    public void Reach(Size window)
    {
        double scale = Math.Min(window.Width / StageWidth, window.Height / StageHeight);
        Back.Margin = scale > 0 ? new Thickness((StageWidth - (window.Width / scale)) / 2, (StageHeight - (window.Height / scale)) / 2) : default;
    }
}
