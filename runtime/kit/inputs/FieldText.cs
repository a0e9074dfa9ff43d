/*
 * Lays out a field's text as a mix of letters and pictures. CreateTextLayout leaves plain text to
 * the base class and otherwise hands a Source to the layout, which asks it for one run after
 * another by index.
 */
using Avalonia.Controls.Presenters;
using Avalonia.Media;
using Avalonia.Media.TextFormatting;

namespace Velmora.Runtime;

/// <summary>What is written in a field. Characters for which a <see cref="Field"/> knows a picture are shown as that.</summary>
public sealed class FieldText : TextPresenter
{
    private const double PictureScale = 1.25;

    protected override TextLayout CreateTextLayout()
    {
        // With what an input method has begun to write.
        string text = (Text ?? "").Insert(Math.Min(CaretIndex, Text?.Length ?? 0), PreeditText ?? "");
        // Empty text also takes the base path, since All is true when there are no characters.
        if (TemplatedParent is not Field { PictureOf: { } pictureOf } || text.All(c => pictureOf(c) == null))
        {
            return base.CreateTextLayout();
        }

        var look = new GenericTextRunProperties(new Typeface(FontFamily, FontStyle, FontWeight, FontStretch), FontSize, null, Foreground);
        return new TextLayout(new Source(text, pictureOf, look), new GenericTextParagraphProperties(look, TextAlignment, TextWrapping, LineHeight, LetterSpacing));
    }

    private sealed class Source(string text, Func<char, string?> pictureOf, GenericTextRunProperties look) : ITextSource
    {
        /// <summary>
        /// Returns the run that starts at the index. If only * has a picture, "hi*you" gives "hi"
        /// at 0, the picture at 2 and "you" at 3.
        /// </summary>
        public TextRun GetTextRun(int textSourceIndex)
        {
            if (textSourceIndex >= text.Length)
            {
                return new TextEndOfParagraph();
            }

            if (pictureOf(text[textSourceIndex]) is { } picture)
            {
                return new PictureRun(PictureStrip.Find(picture), look, PictureScale);
            }

            int end = textSourceIndex + 1;
            // Stops before the next picture, so that it begins a run of its own.
            while (end < text.Length && pictureOf(text[end]) == null)
            {
                end++;
            }

            return new TextCharacters(text.AsMemory(textSourceIndex, end - textSourceIndex), look);
        }
    }
}
