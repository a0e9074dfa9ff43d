/*
 * Turns pointer events into callbacks for one hold at a time: the held flag opens with a left
 * press, lets moves through as drags and closes at release or loss of capture.
 */
using Avalonia.Controls;
using Avalonia.Input;

namespace Velmora.Runtime;

/// <summary>A slider that tells when it is held, dragged and let go.</summary>
public class CustomSlider : Slider
{
    private bool held;

    public CustomSlider()
    {
        // The slider's own parts may mark pointer events as handled; these handlers must hear them
        // all the same.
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
            // Release and loss of capture can both arrive for one hold. Clearing the flag before
            // the callback keeps onPointerUp to one call.
            held = false;
            onPointerUp?.Invoke();
        }
    }
}
