using System.Diagnostics;
using System.Runtime.InteropServices;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.Threading;
using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>
/// Steps a loop in real time. While something moves, the painter's callback sets the pace. Where that callback falls silent
/// (a minimised or covered window on some systems), a timer takes over, because the loop also pumps the network. At rest the loop
/// sleeps until something is due or wakes it: a message, a press, a key.
/// </summary>
public sealed class LiveDriver
{
    private static readonly TimeSpan Beat = TimeSpan.FromMilliseconds(40);

    /// <summary>The longest sleep: conditions and hooks may wait for something that wakes nobody, such as the clock.</summary>
    private static readonly TimeSpan Nap = TimeSpan.FromMilliseconds(150);

    /// <summary>After this time without movement, and enough collections of the youngest objects, it is time to tidy up.</summary>
    private static readonly TimeSpan Quiet = TimeSpan.FromSeconds(2);
    private const int Litter = 8;
    private readonly Loop loop;
    private readonly TopLevel top;
    private readonly DispatcherTimer timer;
    private long last = Stopwatch.GetTimestamp();
    private long moved;
    private int tidied = -Litter;
    private bool asked;

    public LiveDriver(Loop loop, TopLevel top)
    {
        (this.loop, this.top, TidyUp) = (loop, top, GiveBack);
        loop.Woken += () => Dispatcher.UIThread.Post(AskForFrame, DispatcherPriority.Render);
        top.AddHandler(InputElement.PointerPressedEvent, OnInput, RoutingStrategies.Tunnel);
        top.AddHandler(InputElement.PointerReleasedEvent, OnInput, RoutingStrategies.Tunnel);
        top.AddHandler(InputElement.KeyDownEvent, OnInput, RoutingStrategies.Tunnel);
        timer = new DispatcherTimer(Beat, DispatcherPriority.Normal, (_, _) => Advance());
        AskForFrame();
    }

    /// <summary>
    /// Gives memory that is free back to the system. It holds the game up for some 30 ms, which nobody sees while nothing moves or a screen opens.
    /// Does nothing until a game runs in real time.
    /// </summary>
    public static Action TidyUp { get; private set; } = static () => { };

    private void AskForFrame()
    {
        if (!asked)
        {
            asked = true;
            top.RequestAnimationFrame(OnPaint);
        }
    }

    private void OnPaint(TimeSpan time)
    {
        asked = false;
        Advance();
    }

    private void OnInput(object? sender, RoutedEventArgs e) => AskForFrame();

    private void Advance()
    {
        long time = Stopwatch.GetTimestamp();
        var elapsed = Stopwatch.GetElapsedTime(last, time);
        last = time;
        loop.Step(elapsed);
        timer.Interval = loop.IsMoving ? Beat : TimeSpan.FromMilliseconds(Math.Clamp(Math.Ceiling(loop.Due * 1000), 1, Nap.TotalMilliseconds));
        if (loop.IsMoving)
        {
            moved = time;
            AskForFrame();
        }
        else if (Stopwatch.GetElapsedTime(moved, time) > Quiet && GC.CollectionCount(0) > tidied + Litter)
        {
            tidied = GC.CollectionCount(0);
            Task.Run(TidyUp);
        }
    }

    private static void GiveBack()
    {
        Art.LetGo();
        GC.Collect(GC.MaxGeneration, GCCollectionMode.Aggressive, blocking: true, compacting: true);

        // The pictures among the garbage are given up by their finalizers.
        GC.WaitForPendingFinalizers();
        SKGraphics.PurgeAllCaches();
        _ = Trim(0);
    }

    [DllImport("libc", EntryPoint = "malloc_trim")]
    private static extern int Trim(nint kept);
}
