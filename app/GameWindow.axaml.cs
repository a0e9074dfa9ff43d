using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Velmora.Runtime;

namespace Velmora.App;

/// <summary>The window around the stage. It comes back where and how the player left it.</summary>
public partial class GameWindow : Window
{
    private const string Prefix = "Window";
    private readonly Stage stage;
    private readonly bool remembers;
    private readonly ScreenSaver screenSaver = new();
    private WindowState beforeFullScreen;

    public GameWindow(Stage stage, bool remembers)
    {
        (this.stage, this.remembers) = (stage, remembers);
        InitializeComponent();
        Frame.Child = stage;
        if (remembers)
        {
            Recall();
        }
    }

    /// <summary>Does what can wait until the first screen is shown.</summary>
    public void Finish()
    {
        using var icon = Velmora.Runtime.Content.Open("ui/icon.png");
        Icon = icon == null ? null : new WindowIcon(icon);
        Activated += (_, _) => screenSaver.Hold();
        Deactivated += (_, _) => screenSaver.Release();
        if (IsActive)
        {
            screenSaver.Hold();
        }
    }

    protected override void OnResized(WindowResizedEventArgs e)
    {
        base.OnResized(e);
        stage.Fit(e.ClientSize, RenderScaling);
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        if (e.Key == Key.F11)
        {
            e.Handled = true;
            (beforeFullScreen, WindowState) = (WindowState, WindowState == WindowState.FullScreen ? beforeFullScreen : WindowState.FullScreen);
        }

        base.OnKeyDown(e);
    }

    protected override void OnClosing(WindowClosingEventArgs e)
    {
        base.OnClosing(e);
        if (remembers)
        {
            Remember();
        }
    }

    private void Remember()
    {
        var store = Preferences.Current;
        if (WindowState != WindowState.Minimized)
        {
            store.Set(Prefix + "State", (int)WindowState);
        }

        if (WindowState == WindowState.Normal)
        {
            store.Set(Prefix + "Width", ClientSize.Width);
            store.Set(Prefix + "Height", ClientSize.Height);
            store.Set(Prefix + "X", Position.X);
            store.Set(Prefix + "Y", Position.Y);
        }
    }

    private void Recall()
    {
        var store = Preferences.Current;
        if (!store.Has(Prefix + "State"))
        {
            return;
        }

        WindowState = (WindowState)store.GetInt(Prefix + "State");
        Width = store.GetFloat(Prefix + "Width", (float)Width);
        Height = store.GetFloat(Prefix + "Height", (float)Height);

        // A screen that has been unplugged must not keep the window.
        var place = new PixelPoint(store.GetInt(Prefix + "X"), store.GetInt(Prefix + "Y"));
        if (store.Has(Prefix + "X") && Screens.ScreenFromPoint(place) != null)
        {
            (WindowStartupLocation, Position) = (WindowStartupLocation.Manual, place);
        }
    }
}
