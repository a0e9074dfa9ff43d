using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Headless;
using Avalonia.Input;
using Avalonia.Media.Imaging;
using Avalonia.Rendering.Composition;
using Velmora.Protocol;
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

/// <summary>
/// A new player's client in a window, and a server as soon as a test asks for one, on fake time: nothing happens outside <see cref="Step"/>,
/// which also lays the window out, so that a screen lives with all that is in it.
/// </summary>
public sealed class World : IDisposable
{
    public static readonly TimeSpan Frame = TimeSpan.FromMilliseconds(16);

    private readonly bool isServerKept;
    private readonly ConcurrentQueue<(Task<Velmora.Server.WebAnswer> Answer, TaskCompletionSource<HttpReply> Reply)> asked = [];
    private readonly Queue<(Task<Bitmap?> Read, TaskCompletionSource<Bitmap?> Picture)> pictures = [];
    private TestServer? server;
    private Point pressed;

    /// <param name="preferences">What an earlier run has left; without it this is the first run.</param>
    /// <param name="secrets">The same, of what opens the account.</param>
    /// <param name="server">One that has been running and goes on after this world.</param>
    public World(double scale = 1, Dial? dial = null, Preferences? preferences = null, Preferences? secrets = null, TestServer? server = null)
    {
        (this.server, isServerKept) = (server, server != null);
        Time = server?.Time ?? new(new DateTimeOffset(2026, 3, 4, 5, 6, 7, TimeSpan.Zero));
        (Preferences.Current, Preferences.Protected) = (preferences ?? new(), secrets ?? new());

        // As in the program: the window stands before the game.
        var stage = new Stage();
        Window = new Window { Width = Stage.StageWidth * scale, Height = Stage.StageHeight * scale, Content = scale == 1 ? stage : new Viewbox { Child = stage } };
        stage.Fit(new Size(Window.Width, Window.Height), 1);
        Window.Show();
        Game = new Game(stage, Time, dial ?? Dial);
        IngameManager.instance.configGame.UpdateConfig();
        Http.Local = Fetch;
        Runtime.Content.Beside = Read;
    }

    public FakeTime Time { get; }
    public Game Game { get; }
    public Window Window { get; }
    public TestServer Server => server ??= new(Time, ServerSettings);

    /// <summary>For the server that the first connection starts.</summary>
    public Velmora.Server.ServerSettings? ServerSettings { get; init; }

    /// <summary>Nobody answers at the server's address.</summary>
    public bool IsServerDown { get; set; }

    /// <summary>The client's end of the newest link.</summary>
    public MemoryLink? Link { get; private set; }

    /// <summary>Connects the client to the server.</summary>
    public void Connect()
    {
        NetworkingPeer.Init();
        StepUntil(static () => NetworkingPeer.connected, 10);
    }

    /// <summary>Connects, logs in and waits for the main screen.</summary>
    public void LogIn()
    {
        Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        StepUntil(static () => PopupManager.currentPopup is MainScreenPopup, 20);
    }

    public void Step(int frames = 1)
    {
        for (int i = 0; i < frames; i++)
        {
            Time.Advance(Frame);
            server?.Game.RunPending();
            BringAnswers();
            BringPictures();
            Game.Loop.Step(Frame);
            Window.UpdateLayout();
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

    /// <summary>
    /// The same, and leaves real time to what goes on beside the frames: calls to the web, and files that are read or written. The longer it takes the
    /// more each frame leaves, half a minute in all: also on a very busy machine the other side has its turn before.
    /// </summary>
    public void WaitUntil(Func<bool> done)
    {
        int frames = 0;
        StepUntil(() =>
        {
            Thread.Sleep(1 + (frames++ / 250));
            return done();
        });
    }

    /// <summary>Clicks once. Two clicks of a fast test are no double click: they are a little apart, also where the target has moved meanwhile.</summary>
    public void Click(Visual target)
    {
        var middle = MiddleOf(target);
        pressed = middle + new Point(pressed.X > middle.X ? -3 : 3, 0);
        Press(pressed);
    }

    /// <summary>Clicks twice on the same place, and hits what has come there meanwhile. A test can be too slow for a real double click.</summary>
    /// <param name="apart">Milliseconds between the two; the clicks of a long series can be further apart than those of a double click.</param>
    public void DoubleClick(Visual target, ulong apart = 120) => DoubleClick(MiddleOf(target), apart);

    public void DoubleClick(Point p, ulong apart = 120)
    {
        Draw();
        Press(p, 0, 1);
        Pass(0.2);
        Draw();
        Press(p, apart, 2);
        Step();
    }

    private void Press(Point p, ulong time, int count)
    {
        var hit = (InputElement)Window.InputHitTest(p)!;
        var mouse = new Pointer(Pointer.GetNextFreeId(), PointerType.Mouse, isPrimary: true);
        hit.RaiseEvent(new PointerPressedEventArgs(hit, mouse, Window, p, time, new(RawInputModifiers.LeftMouseButton, PointerUpdateKind.LeftButtonPressed), KeyModifiers.None, count));
        hit.RaiseEvent(new PointerReleasedEventArgs(hit, mouse, Window, p, time, new(RawInputModifiers.None, PointerUpdateKind.LeftButtonReleased), KeyModifiers.None, MouseButton.Left));
    }

    private Point MiddleOf(Visual target)
    {
        Draw();
        return target.TranslatePoint(new Point(target.Bounds.Width / 2, target.Bounds.Height / 2), Window)!.Value;
    }

    private void Press(Point p)
    {
        Window.MouseMove(p);
        Window.MouseDown(p, MouseButton.Left);
        Window.MouseUp(p, MouseButton.Left);
    }

    /// <summary>Lays the window out and draws it: presses are aimed at what was drawn, which after a change can take more than one frame.</summary>
    private void Draw()
    {
        var drawn = ElementComposition.GetElementVisual(Window)!.Compositor.RequestCommitAsync();
        while (!drawn.IsCompleted)
        {
            Window.CaptureRenderedFrame();
        }
    }

    private Task<ILink> Dial(string host, int port, CancellationToken cancel)
    {
        if (IsServerDown)
        {
            return Task.FromException<ILink>(new SocketException((int)SocketError.ConnectionRefused));
        }

        (Link, var end) = MemoryLink.Pair();
        Server.Game.Add(end);
        return Task.FromResult<ILink>(Link);
    }

    private Task<HttpReply> Fetch(HttpMethod method, Uri address, string body, HttpOptions options)
    {
        if (IsServerDown)
        {
            throw new HttpRequestException("Nobody answers.");
        }

        var reply = new TaskCompletionSource<HttpReply>();
        asked.Enqueue((Server.Game.Web.AnswerAsync(method.Method, address.AbsolutePath, options.Headers?.GetValueOrDefault("Authorization")?["Bearer ".Length..], body), reply));
        return reply.Task;
    }

    /// <summary>Brings the server's answers within the same frame: fake time would not wait for another thread to bring them.</summary>
    private void BringAnswers()
    {
        while (asked.TryPeek(out var next) && next.Answer.IsCompleted)
        {
            asked.TryDequeue(out _);
            var answer = next.Answer.Result;
            next.Reply.SetResult(new HttpReply((HttpStatusCode)answer.Status, answer.Body));
        }
    }

    private Task<Bitmap?> Read(Func<Bitmap?> read)
    {
        var picture = new TaskCompletionSource<Bitmap?>();
        pictures.Enqueue((Task.Run(read), picture));
        return picture.Task;
    }

    /// <summary>Waits for what was to be read since the last frame.</summary>
    private void BringPictures()
    {
        while (pictures.TryDequeue(out var next))
        {
            next.Picture.SetResult(next.Read.Result);
        }
    }

    public void Dispose()
    {
        // The window goes first, as in the program.
        Window.Close();
        Http.Local = null;
        Runtime.Content.Beside = Task.Run;
        Game.Dispose();
        if (!isServerKept)
        {
            server?.Dispose();
        }
    }
}
