using System.Globalization;

namespace Velmora.Runtime;

/// <summary>A number that counts to its new value. A newer change goes on from what is shown.</summary>
public sealed class CountUp : ValueText
{
    private long target;
    private Tween? count;

    public CountUp() => Write();

    /// <summary>The number to count to. Setting it shows it at once.</summary>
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
