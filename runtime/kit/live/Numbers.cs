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
