using Avalonia.Controls;
using Avalonia.Input;

namespace Velmora.Runtime;

/// <summary>Who comes to a line finds its text selected: what is typed takes its place, instead of landing in front of it.</summary>
internal static class TypeOver
{
    /// <summary>Who had the focus last, also while another window has it.</summary>
    private static object? last;

    /// <summary>For every line of text, also those inside other controls.</summary>
    public static void Begin() => InputElement.GotFocusEvent.AddClassHandler<InputElement>(static (element, e) =>
    {
        if (element != e.Source)
        {
            return;
        }

        // Who comes back from another window goes on writing.
        bool isBack = last == element;
        last = element;
        if (isBack || element is not TextBox { AcceptsReturn: false } box || box is Field { IsDraft: true })
        {
            return;
        }

        if (e.NavigationMethod == NavigationMethod.Pointer)
        {
            // The press itself still sets the caret.
            box.AddHandler(InputElement.PointerReleasedEvent, OnReleased, handledEventsToo: true);
        }
        else
        {
            box.SelectAll();
        }
    });

    private static void OnReleased(object? sender, PointerReleasedEventArgs e)
    {
        var box = (TextBox)sender!;
        box.RemoveHandler(InputElement.PointerReleasedEvent, OnReleased);
        if (box.SelectionStart == box.SelectionEnd)
        {
            box.SelectAll();
        }
    }
}
