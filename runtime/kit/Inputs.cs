using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>
/// A line or box to write in. A sign may stand before the text; <see cref="Error"/> shows below it what is wrong, until the player writes again.
/// The class password hides the text and adds the eye that shows it; AcceptsReturn makes several lines.
/// </summary>
public class Field : TextBox
{
    public static readonly StyledProperty<string?> SignProperty = GameButton.SignProperty.AddOwner<Field>();
    public static readonly StyledProperty<string?> ErrorProperty = AvaloniaProperty.Register<Field, string?>(nameof(Error));

    private Func<string?>? reason;

    static Field()
    {
        ErrorProperty.Changed.AddClassHandler<Field>(static (field, _) => field.PseudoClasses.Set(":error", !string.IsNullOrEmpty(field.Error)));
        TextProperty.Changed.AddClassHandler<Field>(static (field, _) => field.Refuse(null));
    }

    public Field() => ResourcesChanged += (_, _) =>
    {
        if (reason != null)
        {
            Refuse(reason);
        }
    };

    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }

    /// <summary>What is wrong with the text; none where all is well.</summary>
    public string? Error { get => GetValue(ErrorProperty); set => SetValue(ErrorProperty, value); }

    /// <summary>Gives the address of the picture as which a character is shown; none for those that are text.</summary>
    public Func<char, string?>? PictureOf { get; set; }

    /// <summary>Tells what is wrong with a text, or nothing. Asked when the form is checked; it may look at other fields too.</summary>
    public Func<string, string?>? Rule { get; set; }

    /// <summary>Marks what the form or the server has refused; null takes the mark away. The reason is told anew when the language changes.</summary>
    public void Refuse(Func<string?>? why) => (reason, Error) = (why, why?.Invoke());

    internal bool Check()
    {
        Refuse(() => Rule?.Invoke(Text ?? ""));
        return string.IsNullOrEmpty(Error);
    }
}

/// <summary>
/// Holds what is filled in together: Tab stays inside, Enter presses the button that has IsEnter. Before that button sends anything, it asks
/// <see cref="Check"/>.
/// </summary>
public class Form : Decorator
{
    public Form() => KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Cycle);

    /// <summary>Marks every field whose <see cref="Field.Rule"/> finds something wrong, and leads to the first of them.</summary>
    /// <returns>All is well: it can be sent.</returns>
    public bool Check()
    {
        Field[] wrong = [.. this.GetVisualDescendants().OfType<Field>().Where(static f => f.IsEffectivelyVisible && !f.Check())];
        wrong.FirstOrDefault()?.Focus();
        return wrong.Length == 0;
    }

    protected override void OnKeyDown(KeyEventArgs e)
    {
        base.OnKeyDown(e);
        if (e.Handled || e.Key != Key.Enter)
        {
            return;
        }

        var button = this.GetVisualDescendants().OfType<GameButton>().FirstOrDefault(static b => b.IsEnter && b.IsEffectivelyVisible && b.IsEffectivelyEnabled);
        button?.Press();
        e.Handled = button != null;
    }
}

/// <summary>A number with buttons for more and less, written and read as the language has it: 50.000 or 50,000.</summary>
public class NumberField : NumericUpDown
{
    public NumberField()
    {
        // By itself the control keeps the format of the language that the game began with.
        NumberFormat = NumberFormatInfo.CurrentInfo;
        ResourcesChanged += (_, _) => NumberFormat = NumberFormatInfo.CurrentInfo;
    }

    protected override Type StyleKeyOverride => typeof(NumericUpDown);
}

/// <summary>A slider that tells when it is held, dragged and let go.</summary>
public class CustomSlider : Slider
{
    private bool held;

    public CustomSlider()
    {
        AddHandler(PointerPressedEvent, OnHeld, handledEventsToo: true);
        AddHandler(PointerMovedEvent, OnMoved, handledEventsToo: true);
        AddHandler(PointerReleasedEvent, (_, _) => LetGo(), handledEventsToo: true);
        AddHandler(PointerCaptureLostEvent, (_, _) => LetGo(), handledEventsToo: true);
    }

    public Action? onDrag { get; set; }
    public Action? onPointerDown { get; set; }
    public Action? onPointerUp { get; set; }

    protected override Type StyleKeyOverride => typeof(Slider);

    private void OnHeld(object? sender, PointerPressedEventArgs e)
    {
        if (!held && e.GetCurrentPoint(this).Properties.IsLeftButtonPressed)
        {
            held = true;
            onPointerDown?.Invoke();
        }
    }

    private void OnMoved(object? sender, PointerEventArgs e)
    {
        if (held)
        {
            onDrag?.Invoke();
        }
    }

    private void LetGo()
    {
        if (held)
        {
            held = false;
            onPointerUp?.Invoke();
        }
    }
}

/// <summary>A scrolling area that tells of its drags through callbacks.</summary>
public class CustomScrollRect : DragScroll
{
    public CustomScrollRect()
    {
        DragBegan += () => onBeginDrag?.Invoke();
        DragEnded += () => onEndDrag?.Invoke();
    }

    public Action? onBeginDrag { get; set; }
    public Action? onDrag { get; set; }
    public Action? onEndDrag { get; set; }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == OffsetProperty && IsDragging)
        {
            onDrag?.Invoke();
        }
    }
}
