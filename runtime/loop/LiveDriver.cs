using System.Diagnostics;
using Avalonia.Controls;
using Avalonia.Threading;

namespace Velmora.Runtime;

/// <summary>
/// Steps a loop in real time. While something moves, the painter's callback sets the pace. At rest, and where that callback
/// falls silent (a minimised or covered window on some systems), a timer keeps a slow beat, because the loop also pumps the network.
/// </summary>
public sealed class LiveDriver
{
    private static readonly TimeSpan Beat = TimeSpan.FromMilliseconds(40);
    private static readonly TimeSpan Patience = TimeSpan.FromMilliseconds(35);
    private readonly Loop loop;
    private readonly TopLevel top;
    private long last = Stopwatch.GetTimestamp();
    private bool asked;

    public LiveDriver(Loop loop, TopLevel top)
    {
        (this.loop, this.top) = (loop, top);
        loop.Woken += () => Dispatcher.UIThread.Post(AskForFrame, DispatcherPriority.Render);
        _ = new DispatcherTimer(Beat, DispatcherPriority.Normal, OnTimer);
        AskForFrame();
    }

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

    private void OnTimer(object? sender, EventArgs e)
    {
        if (Stopwatch.GetElapsedTime(last) > Patience)
        {
            Advance();
        }
    }

    private void Advance()
    {
        long time = Stopwatch.GetTimestamp();
        var elapsed = Stopwatch.GetElapsedTime(last, time);
        last = time;
        loop.Step(elapsed);
        if (loop.IsMoving)
        {
            AskForFrame();
        }
    }
}
