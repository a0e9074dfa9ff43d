using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>
/// Many people double-click everything. The second press would hit whatever the first one has brought under the pointer, so it counts only on
/// the control that got the first one; on a button only where quick taps are meant, since others change their meaning: QuickTaps.AreMeant="True".
/// </summary>
public sealed class QuickTaps
{
    public static readonly AttachedProperty<bool> AreMeantProperty = AvaloniaProperty.RegisterAttached<QuickTaps, Button, bool>("AreMeant");

    private QuickTaps()
    {
    }

    public static bool GetAreMeant(Button button) => button.GetValue(AreMeantProperty);

    public static void SetAreMeant(Button button, bool value) => button.SetValue(AreMeantProperty, value);

    /// <summary>Keeps the second presses from all that is in a window.</summary>
    public static void Guard(TopLevel window)
    {
        object? first = null;
        long since = 0;

        // An open menu listens above the window, and would close.
        var root = window.GetVisualAncestors().OfType<Interactive>().LastOrDefault() ?? window;
        root.AddHandler(
            InputElement.PointerPressedEvent,
            (_, e) =>
            {
                object? pressed = (e.Source as Visual)?.GetSelfAndVisualAncestors().FirstOrDefault(static v => v is Button or ComboBox) ?? e.Source;

                // The count goes on while somebody clicks on and on, as to close one box after the other or until a button comes: that is no double click.
                if (e.ClickCount < 2 || (long)e.Timestamp - since > Application.Current!.PlatformSettings!.GetDoubleTapTime(e.Pointer.Type).TotalMilliseconds)
                {
                    (first, since) = (pressed, (long)e.Timestamp);
                }
                else
                {
                    e.Handled = pressed != first || pressed is ComboBox || (pressed is Button button and not RepeatButton && !GetAreMeant(button));
                }
            },
            RoutingStrategies.Tunnel);
    }
}
