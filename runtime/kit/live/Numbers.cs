using System.Globalization;
using System.Text.RegularExpressions;
using Avalonia;

namespace Velmora.Runtime;

/// <summary>Text made from a value: follows the language, and can stand within other words through its pattern.</summary>
public abstract partial class ValueText : GameText
{
    public static readonly StyledProperty<string> PatternProperty = AvaloniaProperty.Register<ValueText, string>(nameof(Pattern), "{0}");

    protected ValueText() => ResourcesChanged += (_, _) => Write();

    /// <summary>"{0}" or "$anyName" stands for the value: "+{0}", or a text of the game such as <c>{k:Text offer_ends}</c>.</summary>
    public string Pattern { get => GetValue(PatternProperty); set => SetValue(PatternProperty, value); }

    protected abstract string ValueToText();

    protected void Write() => Text = Pattern == "{0}" ? ValueToText() : Slot().Replace(Pattern, _ => ValueToText());

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == PatternProperty)
        {
            Write();
        }
    }

    [GeneratedRegex(@"\{0\}|\$[A-Za-z]\w*")]
    private static partial Regex Slot();
}

/// <summary>A number that counts to its new value. A newer change goes on from what is shown.</summary>
public sealed class CountUp : ValueText
{
    private long target;
    private Tween? count;

    public CountUp() => Write();

    /// <summary>Where it counts to. Set: shown at once.</summary>
    public long Value
    {
        get => target;
        set
        {
            count?.Kill();
            target = value;
            Show(value);
        }
    }

    /// <summary>What can be read now.</summary>
    public long Shown { get; private set; }

    /// <summary>How the number is written; unset with its thousands apart, as the language has it.</summary>
    public Func<long, string>? Format { get; set; }

    /// <summary>The number has moved: for ticks and sounds.</summary>
    public event Action<long>? Counted;

    public Tween CountTo(long value, double seconds = 0.8)
    {
        count?.Kill();
        (long from, target) = (Shown, value);
        count = this.Tween(seconds, t => Show(t >= 1 ? value : from + (long)((value - (decimal)from) * (decimal)t)));
        return count;
    }

    protected override string ValueToText() => Format?.Invoke(Shown) ?? Shown.ToString("N0", CultureInfo.CurrentCulture);

    private void Show(long value)
    {
        bool moved = value != Shown;
        Shown = value;
        Write();
        if (moved)
        {
            Counted?.Invoke(value);
        }
    }
}

/// <summary>How a countdown writes its time.</summary>
public enum TimeLook : byte
{
    /// <summary>04:09 or 12:04:09, from a day on with the days before it.</summary>
    Clock,

    /// <summary>Its largest unit in words: 3 days.</summary>
    Words,

    /// <summary>Only the seconds.</summary>
    Seconds,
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

    /// <summary>Whole seconds, rounded up: 0 only when it is over.</summary>
    public long Seconds { get; private set; }

    /// <summary>Another second is gone.</summary>
    public event Action<long>? Ticked;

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

    protected override string ValueToText()
    {
        var time = TimeSpan.FromSeconds(Seconds);
        return Look switch
        {
            TimeLook.Seconds => Seconds.ToString(CultureInfo.CurrentCulture),
            TimeLook.Words => Words(time),
            _ when time.Days > 0 => $"{Words(time)} {time:hh\\:mm\\:ss}",
            _ => time.ToString(time.Hours > 0 ? "hh\\:mm\\:ss" : "mm\\:ss", CultureInfo.InvariantCulture),
        };
    }

    private static string Words(TimeSpan time)
    {
        var (unit, count) = time switch
        {
            { Days: > 0 } => ("day", time.Days),
            { Hours: > 0 } => ("hour", time.Hours),
            { Minutes: > 0 } => ("minute", time.Minutes),
            _ => ("second", time.Seconds),
        };
        return Texts.Get($"time_{unit}{(count == 1 ? "" : "s")}").Replace("{0}", count.ToString(CultureInfo.CurrentCulture), StringComparison.Ordinal);
    }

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
                Ticked?.Invoke(now);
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
