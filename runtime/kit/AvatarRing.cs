using Avalonia;
using Avalonia.Controls.Primitives;
using Avalonia.Media;
using Avalonia.Media.Imaging;

namespace Velmora.Runtime;

/// <summary>What an <see cref="AvatarRing"/> draws, where something moves between the portrait's ground and the ring.</summary>
public enum RingPart
{
    Whole, Ground, Cover,
}

/// <summary>
/// A round portrait in a gold ring, or in a frame picture that reaches beyond it; with a dot for who is online and a level if wanted.
/// Each portrait is painted once for all places of the same size: a frame only copies it.
/// </summary>
public class AvatarRing : TemplatedControl
{
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<AvatarRing>();
    public static readonly StyledProperty<IImage?> FrameProperty = AvaloniaProperty.Register<AvatarRing, IImage?>(nameof(Frame));
    public static readonly StyledProperty<RingPart> PartProperty = AvaloniaProperty.Register<AvatarRing, RingPart>(nameof(Part));
    public static readonly StyledProperty<bool> IsOnlineProperty = AvaloniaProperty.Register<AvatarRing, bool>(nameof(IsOnline));
    public static readonly StyledProperty<int> LevelProperty = AvaloniaProperty.Register<AvatarRing, int>(nameof(Level));

    private const int MostPainted = 200;
    private static readonly Dictionary<Look, RenderTargetBitmap> Painted = [];
    private Stage? stage;

    static AvatarRing() => AffectsRender<AvatarRing>(PictureProperty, FrameProperty, PartProperty, BackgroundProperty, BorderBrushProperty);

    public AvatarRing() => RenderOptions.SetBitmapInterpolationMode(this, BitmapInterpolationMode.LowQuality);

    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }

    /// <summary>Takes the place of the gold ring; drawn a quarter larger than the portrait.</summary>
    public IImage? Frame { get => GetValue(FrameProperty); set => SetValue(FrameProperty, value); }

    public RingPart Part { get => GetValue(PartProperty); set => SetValue(PartProperty, value); }

    public bool IsOnline { get => GetValue(IsOnlineProperty); set => SetValue(IsOnlineProperty, value); }

    /// <summary>Not shown at 0.</summary>
    public int Level { get => GetValue(LevelProperty); set => SetValue(LevelProperty, value); }

    public override void Render(DrawingContext context)
    {
        double size = Math.Min(Bounds.Width, Bounds.Height);
        if (size <= 0)
        {
            return;
        }

        var look = new Look(Picture, Frame, Part, Background, BorderBrush, size, stage?.Scale ?? 1);
        if (!Painted.TryGetValue(look, out var painted))
        {
            if (Painted.Count >= MostPainted)
            {
                Painted.Clear();
            }

            Painted[look] = painted = look.Paint();
        }

        context.DrawImage(painted, new Rect(painted.Size), new Rect(Bounds.Size).CenterRect(new Rect(painted.Size / look.Scale)));
    }

    protected override void OnAttachedToVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnAttachedToVisualTree(e);
        stage = this.FindStage();
        if (stage != null)
        {
            stage.Fitted += InvalidateVisual;
        }
    }

    protected override void OnDetachedFromVisualTree(VisualTreeAttachmentEventArgs e)
    {
        base.OnDetachedFromVisualTree(e);
        if (stage != null)
        {
            stage.Fitted -= InvalidateVisual;
        }
    }

    /// <summary>All that a painted portrait depends on.</summary>
    private sealed record Look(IImage? Picture, IImage? Frame, RingPart Part, IBrush? Ground, IBrush? Ring, double Size, double Scale)
    {
        public RenderTargetBitmap Paint()
        {
            // Room for what reaches beyond the ring: the frame and the shadow, which is never thinner than that.
            double room = Math.Max(6, Size / 6);
            int pixels = (int)Math.Ceiling((Size + (2 * room)) * Scale);
            var bitmap = new RenderTargetBitmap(new PixelSize(pixels, pixels));
            using var context = bitmap.CreateDrawingContext();
            using var scaled = context.PushTransform(Matrix.CreateScale(Scale, Scale));
            using var smooth = context.PushRenderOptions(new RenderOptions { BitmapInterpolationMode = BitmapInterpolationMode.HighQuality });
            double edge = ((pixels / Scale) - Size) / 2;
            var box = new Rect(edge, edge, Size, Size);
            double line = Frame == null ? Math.Max(2, Size / 22) : 0;
            if (Part != RingPart.Cover)
            {
                DrawPortrait(context, box, line);
            }

            if (Part != RingPart.Ground && Frame != null)
            {
                context.DrawImage(Frame, box.Inflate(Size / 8));
            }
            else if (Part != RingPart.Ground)
            {
                context.DrawEllipse(null, new Pen(Ring, line), box.Deflate(line / 2));
            }

            return bitmap;
        }

        private void DrawPortrait(DrawingContext context, Rect box, double line)
        {
            SoftShadow.Draw(context, box.Translate(new Vector(0, Size / 24)), Size / 2, Math.Max(3, Size / 12), Color.FromArgb(0x80, 0, 0x10, 0x0A));
            context.DrawEllipse(Ground, null, box.Deflate(line / 2));
            if (Picture != null)
            {
                // A picture that is no square shows its middle.
                double side = Math.Min(Picture.Size.Width, Picture.Size.Height);
                using (context.PushGeometryClip(new EllipseGeometry(box.Deflate(line))))
                {
                    context.DrawImage(Picture, new Rect(Picture.Size).CenterRect(new Rect(0, 0, side, side)), box.Deflate(line));
                }
            }
        }
    }
}
