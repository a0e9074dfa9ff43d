/*
 * Passes the drag events of its base class on to callbacks, which may be null.
 */
using Avalonia;

namespace Velmora.Runtime;

/// <summary>A scrolling area that tells of its drags through callbacks.</summary>
public class CustomScrollRect : DragScroll
{
    public CustomScrollRect()
    {
        // The callback is looked up when the event comes, so it can be set or replaced after
        // construction.
        DragBegan += () => onBeginDrag?.Invoke();
        DragEnded += () => onEndDrag?.Invoke();
    }

    public Action? onBeginDrag { get; set; }
    public Action? onDrag { get; set; }
    public Action? onEndDrag { get; set; }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        // The offset can also change without a drag; those changes are not reported.
        if (change.Property == OffsetProperty && IsDragging)
        {
            onDrag?.Invoke();
        }
    }
}
