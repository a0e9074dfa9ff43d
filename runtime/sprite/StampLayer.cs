using System.Collections.Concurrent;
using System.Numerics;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Media;
using Avalonia.Rendering.Composition;
using Avalonia.Rendering.SceneGraph;
using Avalonia.Skia;
using SkiaSharp;

namespace Velmora.Runtime;

/// <summary>One picture of a frame: what, and from its pixels to the layer's units. White is its own colour; light adds up.</summary>
internal readonly record struct Stamp(Art Art, Matrix3x2 Place, float Opacity, uint Tint = 0xFFFFFFFF, bool IsLight = false)
{
    public Rect Bounds
    {
        get
        {
            var middle = Vector2.Transform(new Vector2(Art.Width / 2f, Art.Height / 2f), Place);
            double w = ((Math.Abs(Place.M11) * Art.Width) + (Math.Abs(Place.M21) * Art.Height)) / 2;
            double h = ((Math.Abs(Place.M12) * Art.Width) + (Math.Abs(Place.M22) * Art.Height)) / 2;
            return new Rect(middle.X - w, middle.Y - h, 2 * w, 2 * h).Inflate(1.5);
        }
    }
}

/// <summary>
/// Draws many pictures on one layer, straight onto the screen's canvas. Only the part where something has changed is painted again,
/// and nothing at all while nothing changes.
/// </summary>
public abstract class StampLayer : Control
{
    private readonly ConcurrentBag<Frame> spare = [];
    private readonly List<Stamp> last = [];
    private readonly Action commit;
    private readonly Life life;
    private CompositionCustomVisual? visual;
    private Painter? painter;
    private bool asked;
    private bool appears;

    protected StampLayer() => (commit, life) = (Commit, new Life(this, isShown =>
    {
        appears = isShown;
        Touch();
    }));

    /// <summary>A picture of the screen is being taken: what stands on the screen's own canvas is drawn into it.</summary>
    internal static bool IsCaptured { get; set; }

    /// <summary>How far pictures may reach beyond the control.</summary>
    protected virtual double Reach => 0;

    /// <summary>Something has changed: asks for the stamps of the next frame.</summary>
    protected void Touch()
    {
        if (!asked && visual != null)
        {
            asked = true;
            visual.Compositor.RequestCompositionUpdate(commit);
        }
    }

    public override void Render(DrawingContext context)
    {
        if (IsCaptured)
        {
            var stamps = new List<Stamp>();
            Collect(stamps);
            context.Custom(new Still(stamps, new Rect(Bounds.Size).Inflate(Reach)));
        }
    }

    /// <summary>The pictures of this frame, the undermost first.</summary>
    private protected abstract void Collect(List<Stamp> stamps);

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        if (ElementComposition.GetElementVisual(this) is { } element)
        {
            painter = new Painter(spare, Reach);
            visual = element.Compositor.CreateCustomVisual(painter);
            visual.Size = new Avalonia.Vector(Bounds.Width, Bounds.Height);
            visual.ClipToBounds = false;
            ElementComposition.SetElementChildVisual(this, visual);
            last.Clear();
            asked = false;
            Touch();
        }
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        ElementComposition.SetElementChildVisual(this, null);
        visual = null;
    }

    protected override Size ArrangeOverride(Size finalSize)
    {
        if (visual != null)
        {
            visual.Size = new Avalonia.Vector(finalSize.Width, finalSize.Height);
        }

        Touch();
        return base.ArrangeOverride(finalSize);
    }

    private void Commit()
    {
        asked = false;
        if (visual == null)
        {
            return;
        }

        var frame = spare.TryTake(out var old) ? old : new Frame();

        // A hidden layer holds no pictures.
        if (life.IsOn)
        {
            Collect(frame.Stamps);
        }

        (bool isFirst, appears) = (appears, false);
        frame.Changed = Compare(frame.Stamps);
        if (frame.Changed == null)
        {
            PutAside(frame, spare);
            return;
        }

        last.Clear();
        last.AddRange(frame.Stamps);
        if (isFirst)
        {
            painter!.Show([.. frame.Stamps]);
        }

        visual.SendHandlerMessage(frame);
    }

    private static void PutAside(Frame frame, ConcurrentBag<Frame> spare)
    {
        frame.Stamps.Clear();
        spare.Add(frame);
    }

    /// <summary>Where the new frame differs from the last one.</summary>
    private Rect? Compare(List<Stamp> stamps)
    {
        Rect? changed = null;
        for (int i = 0; i < Math.Max(stamps.Count, last.Count); i++)
        {
            if (i < stamps.Count && i < last.Count && stamps[i] == last[i])
            {
                continue;
            }

            if (i < stamps.Count)
            {
                changed = changed?.Union(stamps[i].Bounds) ?? stamps[i].Bounds;
            }

            if (i < last.Count)
            {
                changed = changed?.Union(last[i].Bounds) ?? last[i].Bounds;
            }
        }

        return changed;
    }

    /// <summary>One frame in a picture of the screen.</summary>
    private sealed class Still(List<Stamp> stamps, Rect bounds) : ICustomDrawOperation
    {
        public Rect Bounds => bounds;

        public bool HitTest(Point p) => false;

        public bool Equals(ICustomDrawOperation? other) => other == this;

        public void Render(ImmediateDrawingContext context)
        {
            if (context.TryGetFeature<ISkiaSharpApiLeaseFeature>() is { } feature)
            {
                using var lease = feature.Lease();
                var stills = new Stills();
                Painter.Draw(lease, stamps, stills);
                stills.Finish();
                stills.Finish();
            }
        }

        public void Dispose()
        {
        }
    }

    private sealed class Frame
    {
        public List<Stamp> Stamps { get; } = [];
        public Rect? Changed { get; set; }
    }

    /// <summary>Lives where the screen is painted, which may be another thread: it owns each frame that it was sent.</summary>
    private sealed class Painter(ConcurrentBag<Frame> spare, double reach) : CompositionCustomVisualHandler
    {
        private const int MaxFilters = 200;
        private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);

        /// <summary>One for all layers that a thread paints, for it holds as many pixels as the largest picture.</summary>
        [ThreadStatic]
        private static Turner? turner;
        private readonly Stills stills = new();
        private readonly Dictionary<uint, SKColorFilter> filters = [];
        private readonly SKPaint paint = new() { IsAntialias = true };
        private Frame? frame;
        private Frame? next;
        private List<Stamp>? first;

        public override Rect GetRenderBounds() => base.GetRenderBounds().Inflate(reach);

        /// <summary>
        /// A layer that appears is painted with all around it before the first message comes: until then it shows these, or it would be empty for a
        /// moment. Called from outside.
        /// </summary>
        public void Show(List<Stamp> appearing) => Volatile.Write(ref first, appearing);

        /// <summary>
        /// Messages come when it is settled what the next painting covers: a frame shown at once would be painted only where something else has
        /// changed, and its own part be forgotten for that of the following one.
        /// </summary>
        public override void OnMessage(object message)
        {
            var fresh = (Frame)message;
            if (next != null)
            {
                fresh.Changed = fresh.Changed!.Value.Union(next.Changed!.Value);
                PutAside(next, spare);
            }

            next = fresh;
            RegisterForNextAnimationFrameUpdate();
        }

        public override void OnAnimationFrameUpdate()
        {
            if (next == null)
            {
                return;
            }

            if (frame != null)
            {
                PutAside(frame, spare);
            }

            (frame, next, first) = (next, null, null);
            Invalidate(frame.Changed!.Value);

            // No painting will follow that forgets what was kept for it.
            if (frame.Stamps.Count == 0)
            {
                stills.Finish();
                stills.Finish();
            }
        }

        public override void OnRender(ImmediateDrawingContext drawingContext)
        {
            var stamps = frame is { Stamps.Count: > 0 } ? frame.Stamps : Volatile.Read(ref first);
            if (stamps == null || drawingContext.TryGetFeature<ISkiaSharpApiLeaseFeature>() is not { } feature)
            {
                return;
            }

            using var lease = feature.Lease();
            if (lease.GrContext == null)
            {
                Draw(lease, stamps, stills);
            }
            else
            {
                stamps.ForEach(stamp => Draw(lease.SkCanvas, stamp with { Opacity = stamp.Opacity * (float)lease.CurrentOpacity }));
            }

            stills.Finish();
        }

        /// <summary>Turns and scales the pictures here.</summary>
        public static void Draw(ISkiaSharpApiLease lease, List<Stamp> stamps, Stills stills)
        {
            turner ??= new();
            var m = lease.SkCanvas.TotalMatrix;
            var screen = new Matrix3x2(m.ScaleX, m.SkewY, m.SkewX, m.ScaleY, m.TransX, m.TransY);
            foreach (var stamp in stamps)
            {
                turner.Draw(lease.SkCanvas, stamp with { Opacity = stamp.Opacity * (float)lease.CurrentOpacity, Place = stamp.Place * screen }, stills);
            }
        }

        /// <summary>For a graphics card, which holds the pictures and scales them itself.</summary>
        private void Draw(SKCanvas canvas, in Stamp stamp)
        {
            var m = stamp.Place;
            paint.Color = SKColors.White.WithAlpha((byte)Math.Round(255 * stamp.Opacity));
            paint.ColorFilter = Filter(stamp.Tint);
            paint.BlendMode = stamp.IsLight ? SKBlendMode.Plus : SKBlendMode.SrcOver;
            canvas.Save();
            canvas.Concat(new SKMatrix(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1));
            canvas.DrawImage(stamp.Art.At(1).Image, 0, 0, Smooth, paint);
            canvas.Restore();
        }

        private SKColorFilter? Filter(uint tint)
        {
            if (tint == 0xFFFFFFFF)
            {
                return null;
            }

            if (!filters.TryGetValue(tint, out var filter))
            {
                if (filters.Count >= MaxFilters)
                {
                    filters.Clear();
                }

                filters[tint] = filter = SKColorFilter.CreateBlendMode(new SKColor(tint), SKBlendMode.Modulate);
            }

            return filter;
        }
    }
}
