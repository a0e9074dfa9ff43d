using Avalonia;
using Avalonia.Controls;
using Avalonia.Input;
using Avalonia.Media;
using Avalonia.Media.TextFormatting;

namespace Velmora.Runtime;

/// <summary>
/// Text with colours, sizes, clickable words and pictures in its lines, moving ones too. <see cref="TextBlock.Text"/> is always plain, so that is
/// where words of players go; <see cref="Markup"/> knows tags; <see cref="Pieces"/> mixes both. What was set last is shown.
/// </summary>
public class RichText : TextBlock
{
    public static readonly StyledProperty<string?> MarkupProperty = AvaloniaProperty.Register<RichText, string?>(nameof(Markup));
    public static readonly StyledProperty<double> LineScaleProperty = AvaloniaProperty.Register<RichText, double>(nameof(LineScale), 1);
    public static readonly StyledProperty<double> PictureScaleProperty = AvaloniaProperty.Register<RichText, double>(nameof(PictureScale), 1.4);
    private static readonly Cursor Hand = new(StandardCursorType.Hand);
    private readonly StripClock clock;
    private IReadOnlyList<TextPiece>? pieces;

    static RichText()
    {
        TextWrappingProperty.OverrideDefaultValue<RichText>(TextWrapping.Wrap);
        TextTrimmingProperty.OverrideDefaultValue<RichText>(TextTrimming.CharacterEllipsis);
    }

    public RichText() => clock = new StripClock(this);

    /// <summary>A word with a link was clicked.</summary>
    public event Action<string>? LinkClicked;

    /// <summary>Text of the game with tags; see <see cref="Runtime.Markup"/>.</summary>
    public string? Markup { get => GetValue(MarkupProperty); set => SetValue(MarkupProperty, value); }

    /// <summary>The distance of the lines: 1 as the font has it.</summary>
    public double LineScale { get => GetValue(LineScaleProperty); set => SetValue(LineScaleProperty, value); }

    /// <summary>How high pictures are, as a part of the font size.</summary>
    public double PictureScale { get => GetValue(PictureScaleProperty); set => SetValue(PictureScaleProperty, value); }

    /// <summary>What is shown, piece by piece.</summary>
    public IReadOnlyList<TextPiece> Pieces
    {
        get => pieces ?? [new TextPiece(Composed(Text ?? ""))];
        set
        {
            ClearValue(MarkupProperty);
            Use([.. value.Select(static p => p with { Text = Composed(p.Text) })]);
        }
    }

    /// <summary>The characters as they are laid out, one for each picture.</summary>
    public string PlainText => string.Concat(Pieces.Select(static p => p.Text));

    public int LineCount => TextLayout.TextLines.Count;

    protected override Type StyleKeyOverride => typeof(TextBlock);

    /// <summary>
    /// The size and the number of lines that the text would take at a width. To measure the rows of a list, keep one hidden beside it: fonts come from
    /// the tree.
    /// </summary>
    public (Size Size, int Lines) MeasureAt(double width)
    {
        using var layout = Lay(width, double.PositiveInfinity);
        return (new Size(layout.WidthIncludingTrailingWhitespace, layout.Height).Inflate(Padding), layout.TextLines.Count);
    }

    /// <summary>Where a character stands, in the control.</summary>
    public Rect PlaceOf(int character) => TextLayout.HitTestTextPosition(character).Translate(new Vector(Padding.Left, Padding.Top));

    protected override void OnPropertyChanged(AvaloniaPropertyChangedEventArgs change)
    {
        base.OnPropertyChanged(change);
        if (change.Property == TextProperty && Text != null)
        {
            ClearValue(MarkupProperty);
            Use(null);
        }
        else if (change.Property == MarkupProperty && Markup is { } markup)
        {
            Use(Runtime.Markup.Parse(Composed(markup)));
        }
        else if (change.Property == LineScaleProperty || change.Property == PictureScaleProperty)
        {
            InvalidateTextLayout();
        }
    }

    protected override TextLayout CreateTextLayout(string? text)
    {
        var room = GetMaxSizeFromConstraint();
        return Lay(room.Width, room.Height);
    }

    protected override void OnPointerMoved(PointerEventArgs e)
    {
        base.OnPointerMoved(e);
        if (LinkClicked != null)
        {
            Cursor = LinkAt(e.GetPosition(this)) == null ? null : Hand;
        }
    }

    protected override void OnPointerReleased(PointerReleasedEventArgs e)
    {
        base.OnPointerReleased(e);
        if (!e.Handled && LinkClicked != null && LinkAt(e.GetPosition(this)) is { } link)
        {
            e.Handled = true;
            LinkClicked(link);
        }
    }

    private void Use(IReadOnlyList<TextPiece>? next)
    {
        pieces = next;
        if (next != null)
        {
            // So that the same plain text, set again, is news.
            SetCurrentValue(TextProperty, null);
        }

        clock.Play([.. (next ?? []).Where(static p => p.Address != null).Select(static p => PictureStrip.Find(p.Address!)).Where(static s => s.Frames > 1)]);
        InvalidateTextLayout();
    }

    /// <summary>Joins letters and their marks to single characters, because the fonts misplace separate marks.</summary>
    private static string Composed(string text)
    {
        try
        {
            return text.Normalize();
        }
        catch (ArgumentException)
        {
            // Half a surrogate pair, typed or sent by someone.
            return text;
        }
    }

    private string? LinkAt(Point point)
    {
        var hit = TextLayout.HitTestPoint(point - new Point(Padding.Left, Padding.Top));
        if (pieces == null || !hit.IsInside)
        {
            return null;
        }

        int start = 0;
        foreach (var piece in pieces)
        {
            start += piece.Text.Length;
            if (hit.TextPosition < start)
            {
                return piece.Link;
            }
        }

        return null;
    }

    private TextLayout Lay(double width, double height)
    {
        var face = new Typeface(FontFamily, FontStyle, FontWeight, FontStretch);
        var look = new GenericTextRunProperties(face, FontSize, TextDecorations, Foreground);
        double lineHeight = LineScale == 1 ? LineHeight : LineScale * FontSize * LineOf(face);
        var paragraph = new GenericTextParagraphProperties(FlowDirection, TextAlignment, true, false, look, TextWrapping, lineHeight, 0, LetterSpacing);
        return new TextLayout(new Source(this, Pieces, look), paragraph, TextTrimming, width, height, MaxLines);
    }

    private static double LineOf(Typeface face)
    {
        var metrics = face.GlyphTypeface.Metrics;
        return (double)metrics.LineSpacing / metrics.DesignEmHeight;
    }

    /// <summary>Hands the pieces to the text formatter.</summary>
    private sealed class Source(RichText owner, IReadOnlyList<TextPiece> pieces, GenericTextRunProperties look) : ITextSource
    {
        public TextRun GetTextRun(int textSourceIndex)
        {
            int start = 0;
            foreach (var piece in pieces)
            {
                int inside = textSourceIndex - start;
                if (inside < piece.Text.Length)
                {
                    return piece.Address == null
                        ? new TextCharacters(piece.Text.AsMemory(inside), Look(piece))
                        : new PictureRun(PictureStrip.Find(piece.Address), Look(piece), owner.PictureScale, owner.clock.FrameOf);
                }

                start += piece.Text.Length;
            }

            return new TextEndOfParagraph();
        }

        private GenericTextRunProperties Look(TextPiece piece)
        {
            if (piece is { Brush: null, Size: 0, IsBold: false })
            {
                return look;
            }

            var own = look.Typeface;
            var face = piece.IsBold ? new Typeface(own.FontFamily, own.Style, FontWeight.Bold, own.Stretch) : own;
            double size = piece.Size == 0 ? look.FontRenderingEmSize : piece.IsRelative ? piece.Size * look.FontRenderingEmSize : piece.Size;
            return new GenericTextRunProperties(face, size, look.TextDecorations, piece.Brush ?? look.ForegroundBrush);
        }
    }
}
