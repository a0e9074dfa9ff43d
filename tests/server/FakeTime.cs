using Microsoft.Extensions.Time.Testing;

namespace Velmora.Tests;

/// <summary>Fake time whose timers run also when nobody holds them, as real ones do: without this the garbage collection takes them away.</summary>
public class FakeTime(DateTimeOffset start) : FakeTimeProvider(start)
{
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        ITimer? timer = null;
        timer = base.CreateTimer(Call, state, dueTime, period);
        return timer;

        void Call(object? told)
        {
            callback(told);
            GC.KeepAlive(timer);
        }
    }
}
