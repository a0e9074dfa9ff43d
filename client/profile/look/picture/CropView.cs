/*
 * Shows a square part of a picture under a round window and cuts that part out as a bitmap. The
 * state is the centre of the part, in the picture's own units, and Zoom; Part derives the square
 * from both, and Render and Cut draw from it, so what is cut matches what is seen. Dragging and
 * zooming go through MoveTo, which keeps the square inside the picture.
 */
using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Velmora.Client;

/// <summary>A square part of a picture, with a round window over it: drag it, and zoom with the wheel or from outside.</summary>
public sealed class CropView : Control
{
    public const double MaxZoom = 6;
    public static readonly StyledProperty<Bitmap?> PictureProperty = AvaloniaProperty.Register<CropView, Bitmap?>(nameof(Picture));
    public static readonly StyledProperty<double> ZoomProperty = AvaloniaProperty.Register<CropView, double>(nameof(Zoom), 1, coerce: static (_, v) => Math.Clamp(v, 1, MaxZoom));

    private const int Side = 512;
    private static readonly IBrush Mask = new SolidColorBrush(Color.FromArgb(0xA8, 0, 0x14, 0x0E));
    private static readonly IPen Ring = new Pen(new SolidColorBrush(Color.FromRgb(0xFF, 0xD7, 0x6B)), 3);
    private Point centre;
    private Point held;
    private bool isHeld;

    static CropView() => AffectsRender<CropView>(PictureProperty, ZoomProperty);

    public Bitmap? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }

    /// <summary>1 shows as much as fits.</summary>
    public double Zoom { get => GetValue(ZoomProperty); set => SetValue(ZoomProperty, value); }

    /// <summary>The part of the picture that is seen.</summary>
    private Rect Part
    {
        get
        {
            // Needs a picture. One of 800 by 600 at zoom 2 gives a side of 600 / 2 = 300; around
            // the centre (400, 300) the part runs from (250, 150) to (550, 450).
            double side = Math.Min(Picture!.Size.Width, Picture.Size.Height) / Zoom;
            return new Rect(centre.X - (side / 2), centre.Y - (side / 2), side, side);
        }
    }

    /// <summary>What the round window shows; clear around it.</summary>
    public Bitmap Cut()
    {
        var cut = new RenderTargetBitmap(new PixelSize(Side, Side));
        // Disposed on return, after the clip and the options declared below it, so the caller gets
        // a finished bitmap.
        using var context = cut.CreateDrawingContext();
        var area = new Rect(0, 0, Side, Side);
        using var smooth = context.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = BitmapInterpolationMode.HighQuality });
        using var round = context.PushGeometryClip(new EllipseGeometry(area));
        context.DrawImage(Picture!, Part, area);
        return cut;
    }

    public override void Render(DrawingContext context)
    {
        if (Picture == null)
        {
            return;
        }

        var area = new Rect(Bounds.Size);
        context.DrawImage(Picture, Part, area);
        var window = new EllipseGeometry(area.Deflate(2));
        // The mask covers the whole area except the window, which leaves the corners dark and the
        // circle clear.
        context.DrawGeometry(Mask, null, new CombinedGeometry(GeometryCombineMode.Exclude, new RectangleGeometry(area), window));
        context.DrawGeometry(null, Ring, window);
    }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == PictureProperty)
        {
            // If this changes the zoom, MoveTo runs at once with the old centre; the next line
            // then puts the new picture in the middle.
            Zoom = 1;
            centre = Picture == null ? default : new Rect(Picture.Size).Center;
        }
        else if (change.Property == ZoomProperty)
        {
            // Zooming out makes the part larger, so a centre near the edge has to be moved inwards
            // again.
            MoveTo(centre);
        }
    }

    protected override void OnPointerPressed(PointerPressedEventArgs e)
    {
        base.OnPointerPressed(e);
        (isHeld, held) = (true, e.GetPosition(this));
        // Moves keep coming here while the button is held, even when the pointer leaves the view.
        e.Pointer.Capture(this);
    }

    protected override void OnPointerMoved(PointerEventArgs e)
    {
        base.OnPointerMoved(e);
        if (isHeld && Picture != null)
        {
            var now = e.GetPosition(this);
            // Turns view distance into picture distance: with a part of 300 in a view 600 wide, a
            // drag of 20 to the right moves the centre 10 to the left, and the picture stays under
            // the pointer.
            MoveTo(centre - ((now - held) * (Part.Width / Bounds.Width)));
            held = now;
        }
    }

    protected override void OnPointerReleased(PointerReleasedEventArgs e)
    {
        base.OnPointerReleased(e);
        isHeld = false;
    }

    protected override void OnPointerWheelChanged(PointerWheelEventArgs e)
    {
        base.OnPointerWheelChanged(e);
        // Steps multiply, so one up and one down cancel out within the limits; the property's
        // coercion holds the result between 1 and MaxZoom.
        Zoom *= Math.Pow(1.15, e.Delta.Y);
        e.Handled = true;
    }

    /// <summary>No further than the picture goes.</summary>
    private void MoveTo(Point point)
    {
        if (Picture is { } picture)
        {
            double half = Part.Width / 2;
            // For 800 by 600 at zoom 2, half is 150: x stays in 150 to 650 and y in 150 to 450. At
            // zoom 1, y can only be 300.
            centre = new(Math.Clamp(point.X, half, picture.Size.Width - half), Math.Clamp(point.Y, half, picture.Size.Height - half));
            InvalidateVisual();
        }
    }
}
