using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Input;
using Avalonia.Interactivity;
using Avalonia.VisualTree;

namespace Velmora.Runtime;

/// <summary>
/// A scroll viewer as a game has it: dragged and flung with the mouse, a soft wheel (also sideways), arrow and page keys,
/// and a pull beyond the ends that springs back.
/// </summary>
public class DragScroll : ScrollViewer
{
    private const double Slack = 8;
    private const double PullYield = 0.35;
    private const double FlingDecay = 3.2;
    private const double Snappy = 14;
    private const double WheelStep = 110;
    private const double RestBeforeRelease = 0.08;
    private Tween? glide;
    private double glideTarget;
    private bool pressed;
    private Point grip;
    private double gripPosition;
    private ulong movedAt;
    private double speed;
    private bool isHorizontal;

    public DragScroll()
    {
        Focusable = true;
        IsTabStop = false;
        ApplyDirection();

        // Who drags again and again from the same place presses as quickly as with a double click.
        AddHandler(PointerPressedEvent, OnPress, RoutingStrategies.Tunnel, handledEventsToo: true);
        AddHandler(PointerMovedEvent, OnMove, RoutingStrategies.Tunnel);
        AddHandler(PointerReleasedEvent, OnRelease, RoutingStrategies.Tunnel);
        AddHandler(PointerWheelChangedEvent, OnWheel, RoutingStrategies.Tunnel);
    }

    /// <summary>The pointer has begun to drag the content; it has let go again.</summary>
    public event Action? DragBegan;
    public event Action? DragEnded;

    public bool IsDragging { get; private set; }

    public bool IsHorizontal
    {
        get => isHorizontal;
        set
        {
            isHorizontal = value;
            ApplyDirection();
        }
    }

    /// <summary>What can be seen at once, and all there is, along the scroll direction.</summary>
    public double ViewSize => Along(Viewport);
    public virtual double ContentSize => Along(Extent);

    /// <summary>How far the content is pulled beyond its start (negative) or end.</summary>
    public double Pull { get; private set; }

    /// <summary>Where the view starts in the content, with the pull.</summary>
    public double Position
    {
        get => (IsHorizontal ? Offset.X : Offset.Y) + Pull;
        set
        {
            double inside = Math.Clamp(value, 0, Limit);
            Offset = IsHorizontal ? new Vector(inside, Offset.Y) : new Vector(Offset.X, inside);
            ShowPull(value - inside);
        }
    }

    /// <summary>0 at the start, 1 at the end; below or above while pulled.</summary>
    public double Fraction => Limit > 0 ? Position / Limit : 0;

    protected override Type StyleKeyOverride => typeof(ScrollViewer);

    protected double Limit => Math.Max(0, ContentSize - ViewSize);

    /// <summary>Goes there at once.</summary>
    public virtual void ScrollTo(double fraction)
    {
        Stop();
        Position = fraction * Limit;
    }

    /// <summary>Glides to a place in the content.</summary>
    public void GlideTo(double position) => Glide(position, Snappy);

    protected void Stop() => glide?.Kill();

    protected double Along(Size size) => IsHorizontal ? size.Width : size.Height;

    protected override void OnKeyDown(KeyEventArgs e)
    {
        double? to = e.Key switch
        {
            Key.Up when !IsHorizontal => Target - WheelStep,
            Key.Down when !IsHorizontal => Target + WheelStep,
            Key.Left when IsHorizontal => Target - WheelStep,
            Key.Right when IsHorizontal => Target + WheelStep,
            Key.PageUp => Target - (0.9 * ViewSize),
            Key.PageDown => Target + (0.9 * ViewSize),
            Key.Home => 0,
            Key.End => Limit,
            _ => null,
        };
        if (to == null || e.Handled || Limit <= 0)
        {
            base.OnKeyDown(e);
            return;
        }

        e.Handled = true;
        GlideTo(to.Value);
    }

    protected override void OnPointerCaptureLost(PointerCaptureLostEventArgs e)
    {
        base.OnPointerCaptureLost(e);
        LetGo();
    }

    /// <summary>Where it will rest.</summary>
    public double Target => glide is { Ended: false } ? glideTarget : Position;

    private void ApplyDirection()
    {
        HorizontalScrollBarVisibility = isHorizontal ? ScrollBarVisibility.Auto : ScrollBarVisibility.Disabled;
        VerticalScrollBarVisibility = isHorizontal ? ScrollBarVisibility.Disabled : ScrollBarVisibility.Auto;
    }

    private void OnPress(object? sender, PointerPressedEventArgs e)
    {
        // Touch has a gesture of its own. What drags for itself keeps its drag.
        if (e.Pointer.Type != PointerType.Mouse || !e.GetCurrentPoint(this).Properties.IsLeftButtonPressed || !IsMine(e.Source) || DragsItself(e.Source))
        {
            return;
        }

        Stop();
        (pressed, speed, grip, gripPosition, movedAt) = (true, 0, e.GetPosition(this), Position, e.Timestamp);
    }

    private void OnMove(object? sender, PointerEventArgs e)
    {
        if (!pressed)
        {
            return;
        }

        var way = e.GetPosition(this) - grip;
        double along = IsHorizontal ? way.X : way.Y;
        if (!IsDragging && (Math.Abs(along) < Slack || Math.Abs(along) < Math.Abs(IsHorizontal ? way.Y : way.X)))
        {
            return;
        }

        if (!IsDragging)
        {
            // Taking the pointer tells the button below it that this is no click.
            e.Pointer.Capture(this);
            (IsDragging, grip, along) = (true, e.GetPosition(this), 0);
            DragBegan?.Invoke();
        }

        double before = Position;
        double free = gripPosition - along;
        double inside = Math.Clamp(free, 0, Limit);
        Position = inside + ((free - inside) * PullYield);
        double time = Math.Max(1, e.Timestamp - movedAt) / 1000.0;
        speed += ((Position - before) / time - speed) * Math.Min(1, time / 0.04);
        movedAt = e.Timestamp;
        e.Handled = true;
    }

    private void OnRelease(object? sender, PointerReleasedEventArgs e)
    {
        if (!IsDragging)
        {
            pressed = false;
            return;
        }

        if ((e.Timestamp - movedAt) / 1000.0 > RestBeforeRelease)
        {
            speed = 0;
        }

        e.Handled = true;
        e.Pointer.Capture(null);
        LetGo();
    }

    private void LetGo()
    {
        pressed = false;
        if (!IsDragging)
        {
            return;
        }

        IsDragging = false;
        if (Pull != 0)
        {
            GlideTo(Position);
        }
        else if (Math.Abs(speed) > 40)
        {
            // At an end it arrives faster instead of stopping short.
            double way = Math.Clamp(Position + (speed / FlingDecay), 0, Limit) - Position;
            Glide(Position + way, Math.Abs(speed / (way == 0 ? speed : way)));
        }

        DragEnded?.Invoke();
    }

    private void OnWheel(object? sender, PointerWheelEventArgs e)
    {
        double turn = IsHorizontal && e.Delta.X != 0 ? e.Delta.X : e.Delta.Y;
        double to = Math.Clamp(Target - (turn * WheelStep), 0, Limit);

        // At its end a list leaves the wheel to what it stands in.
        if (turn != 0 && to != Target && IsMine(e.Source))
        {
            e.Handled = true;
            GlideTo(to);
        }
    }

    /// <summary>Moves fast at first and settles softly, as something that slides on felt.</summary>
    private void Glide(double position, double rate)
    {
        Stop();
        glideTarget = Math.Clamp(position, 0, Limit);
        double from = Position;
        double way = glideTarget - from;
        if (Math.Abs(way) < 1)
        {
            Position = glideTarget;
            return;
        }

        double seconds = Math.Log(Math.Abs(way) / 0.5) / rate;
        double whole = 1 - Math.Exp(-rate * seconds);
        glide = this.Tween(seconds, t => Position = from + (way * (1 - Math.Exp(-rate * seconds * t)) / whole)).Ease(Ease.Linear).Real();
    }

    private void ShowPull(double pull)
    {
        if (Pull != pull && Content is Control content)
        {
            Pull = pull;
            var pose = Pose.Of(content);
            (pose.X, pose.Y) = IsHorizontal ? (-pull, 0d) : (0d, -pull);
        }
    }

    private bool IsMine(object? source) => (source as Visual)?.FindAncestorOfType<ScrollViewer>(includeSelf: true) == this;

    private bool DragsItself(object? source)
    {
        for (var at = source as Visual; at != null && at != this; at = at.GetVisualParent())
        {
            if (at is Thumb or RangeBase or TextBox)
            {
                return true;
            }
        }

        return false;
    }
}
