using System.Globalization;
using Avalonia;

namespace Velmora.Runtime;

/// <summary>How a countdown writes its time.</summary>
public enum TimeLook : byte
{
    /// <summary>23:05:09, and from one day on 3 days 4 hours: nobody divides by 24.</summary>
    Clock,

    /// <summary>27:06 in hours and minutes; the last minute counts as whole.</summary>
    Hours,

    /// <summary>62:09 in minutes and seconds.</summary>
    Minutes,

    /// <summary>Only the seconds.</summary>
    Seconds,

    /// <summary>Its largest unit: 3 days.</summary>
    Words,

    /// <summary>3 days 4 hours, or 5 minutes 20 seconds.</summary>
    TwoWords,

    /// <summary>3 days 4 hours 12 minutes.</summary>
    ThreeWords,
}

public static class TimeLooks
{
    /// <summary>Writes a time as a countdown does.</summary>
    public static string Write(this TimeLook look, long seconds, string separator = ":")
    {
        long minutes = look == TimeLook.Hours ? (seconds + 59) / 60 : seconds / 60;
        return look switch
        {
            TimeLook.Clock when minutes >= 24 * 60 => TimeLook.TwoWords.Write(seconds),
            TimeLook.Clock => Numbers(minutes / 60, minutes % 60, seconds % 60),
            TimeLook.Hours => Numbers(minutes / 60, minutes % 60),
            TimeLook.Minutes => Numbers(minutes, seconds % 60),
            TimeLook.Seconds => seconds.ToString(CultureInfo.CurrentCulture),
            _ => Words(TimeSpan.FromSeconds(seconds), look - TimeLook.Words + 1),
        };

        string Numbers(params IEnumerable<long> numbers) => string.Join(separator, numbers.Select(static n => n.ToString("00", CultureInfo.CurrentCulture)));
    }

    /// <summary>The largest units that the time has.</summary>
    private static string Words(TimeSpan time, int most)
    {
        (string Name, int Count)[] units = [("day", time.Days), ("hour", time.Hours), ("minute", time.Minutes), ("second", time.Seconds)];
        int first = Array.FindIndex(units, static u => u.Count > 0);
        var told = first < 0 ? units.TakeLast(1) : units.Skip(first).Take(most).Where(static u => u.Count > 0);
        return string.Join(' ', told.Select(static u =>
            Texts.Get(u.Count == 1 ? $"time_{u.Name}" : $"time_{u.Name}s").Replace("{0}", u.Count.ToString(CultureInfo.CurrentCulture), StringComparison.Ordinal)));
    }
}

/// <summary>Counts down once a second while it can be seen, without asking for frames in between.</summary>
public sealed class Countdown : ValueText
{
    public static readonly StyledProperty<TimeLook> LookProperty = AvaloniaProperty.Register<Countdown, TimeLook>(nameof(Look));
    private readonly Life life;
    private Func<TimeSpan>? left;
    private Routine? routine;

    public Countdown() => life = new Life(this, _ => Go());

    public TimeLook Look { get => GetValue(LookProperty); set => SetValue(LookProperty, value); }

    /// <summary>Stands between the numbers.</summary>
    public string Separator { get; set; } = ":";

    /// <summary>Writes the time in a way that no <see cref="Look"/> has.</summary>
    public Func<TimeSpan, string>? Format { get; set; }

    /// <summary>Whole seconds, rounded up: 0 only when it is over.</summary>
    public long Seconds { get; private set; }

    /// <summary>The time is over: told once, and not before someone can see it.</summary>
    public event Action? Ended;

    /// <summary>Counts to a moment of any clock: <paramref name="timeLeft"/> tells how far away it is.</summary>
    public void Start(Func<TimeSpan> timeLeft)
    {
        left = timeLeft;
        Seconds = Count();
        Write();
        Go();
    }

    /// <summary>Counts for so many seconds of real time.</summary>
    public void Start(double seconds)
    {
        double end = Loop.Current.RealTime + seconds;
        Start(() => TimeSpan.FromSeconds(end - Loop.Current.RealTime));
    }

    public void Stop()
    {
        left = null;
        routine?.Dispose();
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == LookProperty)
        {
            Write();
        }
    }

    protected override string ValueToText() => Format?.Invoke(TimeSpan.FromSeconds(Seconds)) ?? Look.Write(Seconds, Separator);

    private long Count() => left == null ? 0 : Math.Max(0, (long)Math.Ceiling(left().TotalSeconds - 1e-6));

    private void Go()
    {
        routine?.Dispose();
        if (life.IsOn && left != null)
        {
            routine = Loop.Current.Start(Tick());
        }
    }

    private IEnumerable<Wait> Tick()
    {
        while (left != null)
        {
            long now = Count();
            if (now != Seconds)
            {
                Seconds = now;
                Write();
            }

            if (now == 0)
            {
                left = null;
                Ended?.Invoke();
                yield break;
            }

            // To the next whole second of that clock, and a hair beyond.
            yield return Wait.Real(left == null ? 0 : left().TotalSeconds - now + 1.001);
        }
    }
}
