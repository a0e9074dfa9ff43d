using Avalonia.Media;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Writes a text letter by letter. What is still to come has its place already, unseen, so that no word jumps into the next line.</summary>
internal static class TextWriterEffect
{
    /// <summary>Replaces what is being written there. <see cref="Tween.Finish"/> shows the whole text at once.</summary>
    public static Tween AddWriter(RichText uiText, string textToWrite, double timePerCharacter)
    {
        Tween.Kill(uiText);
        var pieces = Markup.Parse(textToWrite);
        int length = pieces.Sum(static p => p.Text.Length);
        int shown = -1;
        Write(0);
        return uiText.Tween(length * timePerCharacter, Write).Ease(Ease.Linear).Real();

        void Write(double part)
        {
            int next = (int)Math.Ceiling(part * length);
            if (next != shown)
            {
                shown = next;
                uiText.Pieces = [.. Cut(pieces, shown)];
            }
        }
    }

    private static IEnumerable<TextPiece> Cut(IEnumerable<TextPiece> pieces, int shown)
    {
        foreach (var piece in pieces)
        {
            int here = Math.Clamp(shown, 0, piece.Text.Length);
            shown -= here;
            yield return piece with { Text = piece.Text[..here] };
            yield return piece with { Text = piece.Text[here..], Brush = Brushes.Transparent };
        }
    }
}
