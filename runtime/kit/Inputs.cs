using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>
/// A line or box to write in. A sign may stand before the text; <see cref="Error"/> shows what is wrong below it.
/// The class password hides the text and adds the eye that shows it; AcceptsReturn makes several lines.
/// </summary>
public class Field : TextBox
{
    public static readonly StyledProperty<string?> SignProperty = GameButton.SignProperty.AddOwner<Field>();
    public static readonly StyledProperty<string?> ErrorProperty = AvaloniaProperty.Register<Field, string?>(nameof(Error));

    static Field() => ErrorProperty.Changed.AddClassHandler<Field>(static (field, _) => field.PseudoClasses.Set(":error", !string.IsNullOrEmpty(field.Error)));

    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }

    /// <summary>What is wrong with the text; none where all is well.</summary>
    public string? Error { get => GetValue(ErrorProperty); set => SetValue(ErrorProperty, value); }
}

/// <summary>Holds what is filled in together: Tab stays inside, Enter presses the button that has IsEnter.</summary>
public class Form : Decorator
{
    public Form() => KeyboardNavigation.SetTabNavigation(this, KeyboardNavigationMode.Cycle);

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
