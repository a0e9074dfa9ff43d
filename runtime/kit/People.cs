using System.Globalization;
using Avalonia;
using Avalonia.Controls;
using Avalonia.Controls.Primitives;
using Avalonia.Interactivity;
using Avalonia.Media;

namespace Velmora.Runtime;

/// <summary>A round portrait in a gold ring, or in a frame picture that reaches beyond it; with a dot for who is online and a level if wanted.</summary>
public class AvatarRing : TemplatedControl
{
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<AvatarRing>();
    public static readonly StyledProperty<IImage?> FrameProperty = AvaloniaProperty.Register<AvatarRing, IImage?>(nameof(Frame));
    public static readonly StyledProperty<bool> IsOnlineProperty = AvaloniaProperty.Register<AvatarRing, bool>(nameof(IsOnline));
    public static readonly StyledProperty<int> LevelProperty = AvaloniaProperty.Register<AvatarRing, int>(nameof(Level));

    static AvatarRing() => AffectsRender<AvatarRing>(PictureProperty, FrameProperty, BackgroundProperty, BorderBrushProperty);

    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }

    /// <summary>Takes the place of the gold ring; drawn a quarter larger than the portrait.</summary>
    public IImage? Frame { get => GetValue(FrameProperty); set => SetValue(FrameProperty, value); }

    public bool IsOnline { get => GetValue(IsOnlineProperty); set => SetValue(IsOnlineProperty, value); }

    /// <summary>Not shown at 0.</summary>
    public int Level { get => GetValue(LevelProperty); set => SetValue(LevelProperty, value); }

    public override void Render(DrawingContext context)
    {
        double size = Math.Min(Bounds.Width, Bounds.Height);
        var box = new Rect((Bounds.Width - size) / 2, (Bounds.Height - size) / 2, size, size);
        double line = Frame == null ? Math.Max(2, size / 22) : 0;
        SoftShadow.Draw(context, box.Translate(new Vector(0, size / 24)), size / 2, Math.Max(3, size / 12), Color.FromArgb(0x80, 0, 0x10, 0x0A));
        context.DrawEllipse(Background, null, box.Deflate(line / 2));
        var inside = box.Deflate(line);
        if (Picture is { } picture)
        {
            using (context.PushGeometryClip(new EllipseGeometry(inside)))
            {
                context.DrawImage(picture, inside);
            }
        }

        if (Frame is { } frame)
        {
            context.DrawImage(frame, box.Inflate(size / 8));
        }
        else
        {
            context.DrawEllipse(null, new Pen(BorderBrush, line), box.Deflate(line / 2));
        }
    }
}

/// <summary>A player's name and what they have, on dark glass: below a portrait at the table.</summary>
public class NamePlate : TemplatedControl
{
    public static readonly StyledProperty<string?> TitleProperty = AvaloniaProperty.Register<NamePlate, string?>(nameof(Title));
    public static readonly StyledProperty<string?> AmountProperty = AvaloniaProperty.Register<NamePlate, string?>(nameof(Amount));
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<NamePlate>();

    public string? Title { get => GetValue(TitleProperty); set => SetValue(TitleProperty, value); }

    /// <summary>The second line, in gold.</summary>
    public string? Amount { get => GetValue(AmountProperty); set => SetValue(AmountProperty, value); }

    /// <summary>What the amount is of.</summary>
    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
}

/// <summary>A currency in the top bar: picture, amount and, if <see cref="CanAdd"/>, a plus. It is one button.</summary>
public class CurrencyPill : Button
{
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<CurrencyPill>();
    public static readonly StyledProperty<long> AmountProperty = AvaloniaProperty.Register<CurrencyPill, long>(nameof(Amount));
    public static readonly StyledProperty<bool> CanAddProperty = AvaloniaProperty.Register<CurrencyPill, bool>(nameof(CanAdd), true);

    public CurrencyPill() => Write();

    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
    public long Amount { get => GetValue(AmountProperty); set => SetValue(AmountProperty, value); }
    public bool CanAdd { get => GetValue(CanAddProperty); set => SetValue(CanAddProperty, value); }

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == AmountProperty)
        {
            Write();
        }
    }

    private void Write() => Content = Amount.ToString("N0", CultureInfo.CurrentCulture);
}

/// <summary>Says why there is nothing here, with a picture and, if it has a ButtonText, what to do about it.</summary>
public class EmptyState : TemplatedControl
{
    public static readonly StyledProperty<IImage?> PictureProperty = GameButton.PictureProperty.AddOwner<EmptyState>();
    public static readonly StyledProperty<string?> TextProperty = AvaloniaProperty.Register<EmptyState, string?>(nameof(Text));
    public static readonly StyledProperty<string?> ButtonTextProperty = AvaloniaProperty.Register<EmptyState, string?>(nameof(ButtonText));

    public event Action? Pressed;

    public IImage? Picture { get => GetValue(PictureProperty); set => SetValue(PictureProperty, value); }
    public string? Text { get => GetValue(TextProperty); set => SetValue(TextProperty, value); }
    public string? ButtonText { get => GetValue(ButtonTextProperty); set => SetValue(ButtonTextProperty, value); }

    protected override void OnApplyTemplate(TemplateAppliedEventArgs e)
    {
        base.OnApplyTemplate(e);
        e.NameScope.Get<Button>("button").Click += (_, _) => Pressed?.Invoke();
    }
}

/// <summary>A label (Header) above what it names; by class line: at its left.</summary>
public class FormRow : HeaderedContentControl
{
}
