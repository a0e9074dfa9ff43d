using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Helps to find out why a game is slow: shows the link, the frames and the stage over everything. F3 shows and hides it.</summary>
public partial class StatisticDisplayController : View
{
    private const double Interval = 0.5;
    private const double Smoothing = 0.1;
    private double deltaTime;

    public StatisticDisplayController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        TopLevel.GetTopLevel(this)!.KeyDown += OnKey;
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        TopLevel.GetTopLevel(this)?.KeyDown -= OnKey;
        base.OnDetachedFromVisualTree(e);
    }

    protected override void OnEnabled()
    {
        deltaTime = Loop.RealDelta;
        Run(Tell());
    }

    protected override void OnFrame() => deltaTime += (Loop.RealDelta - deltaTime) * Smoothing;

    private void OnKey(object? sender, KeyEventArgs e)
    {
        if (e.Key == Key.F3)
        {
            (e.Handled, IsVisible) = (true, !IsVisible);
        }
    }

    /// <summary>A game at rest takes few frames, and this must not wake it.</summary>
    private IEnumerable<Wait> Tell()
    {
        while (true)
        {
            var config = GameManager.instance.serverConfig;
            double fps = deltaTime > 0 ? Math.Ceiling(1 / deltaTime) : 0;
            Figures.Text = string.Create(
                CultureInfo.InvariantCulture,
                $"PING: {NetworkingPeer.RoundTripTime}ms, FPS: {fps}\nPreview Mode: {config.previewMode}, Debug Mode: {config.debugMode}");
            yield return Wait.Real(Interval);
        }
    }
}
