/*
 * Turns one number into what a corner badge shows. A change of Count runs OnPropertyChanged, which
 * derives the text, the visibility and the :dot pseudo-class from it. Others can only read Text,
 * so Count is the value to set.
 */
using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;

namespace Velmora.Runtime;

/// <summary>The red count on a corner: hidden at 0, "99+" above 99, and two values that are no count.</summary>
public class Badge : TemplatedControl
{
    /// <summary>Shows "!" instead of a count.</summary>
    public const int Alert = -1;

    /// <summary>Shows a plain dot.</summary>
    public const int Dot = -2;

    public static readonly StyledProperty<int> CountProperty = AvaloniaProperty.Register<Badge, int>(nameof(Count));
    public static readonly DirectProperty<Badge, string> TextProperty = AvaloniaProperty.RegisterDirect<Badge, string>(nameof(Text), static b => b.Text);

    /// <summary>
    /// Count starts at 0 without a change being raised, so hidden has to be the default.
    /// </summary>
    static Badge() => IsVisibleProperty.OverrideDefaultValue<Badge>(false);

    public int Count { get => GetValue(CountProperty); set => SetValue(CountProperty, value); }

    /// <summary>What it says.</summary>
    public string Text { get; private set; } = "";

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == CountProperty)
        {
            string old = Text;
            Text = Words(Count);
            RaisePropertyChanged(TextProperty, old, Text);
            SetCurrentValue(IsVisibleProperty, Count != 0);
            PseudoClasses.Set(":dot", Count == Dot);
        }
    }

    /// <summary>
    /// Alert is tested before the other numbers below 1, which give no text, Dot among them; 7
    /// gives "7" and 100 gives "99+".
    /// </summary>
    private static string Words(int count) => count switch
    {
        Alert => "!",
        <= 0 => "",
        > 99 => "99+",
        _ => count.ToString(CultureInfo.InvariantCulture),
    };
}
