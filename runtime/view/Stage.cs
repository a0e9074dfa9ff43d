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
        Back.Children.Add(new Scene { [!Scene.FillProperty] = new DynamicResourceExtension("Felt") });
        Children.AddRange([Back, Views, Hud, Dialogs, Front, Top]);
    }

    /// <summary>The size or shape of the window has changed.</summary>
    public event Action? Fitted;

    /// <summary>Pixels of the screen for a unit of the stage.</summary>
    public double Scale { get; private set; } = 1;

    /// <summary>How far the window goes beyond the stage, in units.</summary>
    public Thickness Reach { get; private set; }

    /// <summary>The default background.</summary>
    public Panel Back { get; } = new();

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

    /// <summary>Tells the stage which window holds it.</summary>
    public void Fit(Size window, double pixels)
    {
        double scale = Math.Min(window.Width / StageWidth, window.Height / StageHeight);
        if (scale > 0)
        {
            Scale = scale * pixels;
            Reach = new Thickness(((window.Width / scale) - StageWidth) / 2, ((window.Height / scale) - StageHeight) / 2);
            Fitted?.Invoke();
        }
    }
}
