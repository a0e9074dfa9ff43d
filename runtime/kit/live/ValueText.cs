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
