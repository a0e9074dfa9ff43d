using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Velmora.Client;
using Velmora.Runtime;
using Xunit;

[assembly: AvaloniaTestApplication(typeof(Velmora.Tests.TestApp))]

// A running client is reached through static fields: two at a time would mix.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Velmora.Tests;

public static class TestApp
{
    public static AppBuilder BuildAvaloniaApp() =>
        AppBuilder.Configure<GameApp>().UseSkia().UseHeadless(new AvaloniaHeadlessPlatformOptions { UseHeadlessDrawing = false });
}

/// <summary>The client in a window, and a server as soon as a test asks for one, on fake time: nothing happens outside <see cref="Step"/>.</summary>
public sealed class World : IDisposable
{
    public static readonly TimeSpan Frame = TimeSpan.FromMilliseconds(16);

    private TestServer? server;

    public World(double scale = 1)
    {
        Window = new Window { Width = Stage.StageWidth * scale, Height = Stage.StageHeight * scale, Content = scale == 1 ? Game.Stage : new Viewbox { Child = Game.Stage } };
        Game.Stage.Fit(new Size(Window.Width, Window.Height), 1);
        Window.Show();
    }

    public Game Game { get; } = new();
    public Window Window { get; }
    public TestServer Server => server ??= new();

    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            server?.Pass(Frame.TotalSeconds);
            Game.Loop.Step(Frame);
        }
    }

    public void Pass(double seconds) => Step((int)Math.Ceiling(seconds / Frame.TotalSeconds));

    public int StepUntil(Func<bool> done, double seconds = 60)
    {
        int frames = 0;
        for (; !done(); frames++)
        {
            Assert.True(frames * Frame.TotalSeconds < seconds, "It did not happen in time.");
            Step();
        }

        return frames;
    }

    public void Click(Visual target)
    {
        Window.CaptureRenderedFrame();
        var p = target.TranslatePoint(new Point(target.Bounds.Width / 2, target.Bounds.Height / 2), Window)!.Value;
        Window.MouseMove(p);
        Window.MouseDown(p, MouseButton.Left);
        Window.MouseUp(p, MouseButton.Left);
    }

    public void Dispose()
    {
        Game.Dispose();
        Window.Close();
        server?.Dispose();
    }
}
