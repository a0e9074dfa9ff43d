using System.Globalization;
using System.Text;
using Avalonia.Media;
using Avalonia.Media.Immutable;

namespace Velmora.Runtime;

/// <summary>A stretch of text in one look, or a picture within the text.</summary>
public sealed record TextPiece(string Text)
{
    /// <summary>What stands in the text for a picture.</summary>
    public const string Picture = "\uFFFC";

    public IBrush? Brush { get; init; }

    /// <summary>In units, or as a part of the text's own size when <see cref="IsRelative"/>; 0 as the text around.</summary>
    public double Size { get; init; }
    public bool IsRelative { get; init; }
    public bool IsBold { get; init; }

    /// <summary>Given to the listeners when the player clicks here.</summary>
    public string? Link { get; init; }

    /// <summary>The address of a picture to show instead of text; one that has a strip moves.</summary>
    public string? Address { get; init; }

    public static TextPiece PictureOf(string address) => new(Picture) { Address = address };
}

/// <summary>
/// Tags in texts of the game: &lt;color=#RRGGBB&gt; (or #RRGGBBAA, or a name), &lt;size=20&gt; or &lt;size=150%&gt;, &lt;b&gt;, &lt;link=ID&gt;, each closed by
/// &lt;/...&gt;, and &lt;img=ADDRESS&gt;. What is not a whole, known tag in its place is text.
/// </summary>
public static class Markup
{
    public static List<TextPiece> Parse(string text)
    {
        var pieces = new List<TextPiece>();
        var open = new Stack<(string Name, TextPiece Before)>();
        var look = new TextPiece("");
        var words = new StringBuilder();
        for (int i = 0; i < text.Length; i++)
        {
            int end = text[i] == '<' ? text.IndexOf('>', i) : -1;
            if (end < 0 || Apply(text[(i + 1)..end], look, open) is not { } next)
            {
                words.Append(text[i]);
                continue;
            }

            Flush(pieces, words, look);
            if (next.Address != null)
            {
                pieces.Add(next);
            }
            else
            {
                look = next;
            }

            i = end;
        }

        Flush(pieces, words, look);
        return pieces;
    }

    /// <summary>The look after the tag; none if it isn't one.</summary>
    private static TextPiece? Apply(string tag, TextPiece look, Stack<(string Name, TextPiece Before)> open)
    {
        if (tag.StartsWith('/'))
        {
            return open.TryPeek(out var last) && last.Name == tag[1..] ? open.Pop().Before : null;
        }

        int equals = tag.IndexOf('=');
        var (name, value) = equals < 0 ? (tag, "") : (tag[..equals], tag[(equals + 1)..].Trim('"'));
        if (name == "img")
        {
            return value.Length > 0 ? look with { Text = TextPiece.Picture, Address = value } : null;
        }

        var next = name switch
        {
            "b" when equals < 0 => look with { IsBold = true },
            "color" when ColourOf(value) is { } colour => look with { Brush = new ImmutableSolidColorBrush(colour) },
            "size" => Sized(look, value),
            "link" when value.Length > 0 => look with { Link = value },
            _ => null,
        };
        if (next != null)
        {
            open.Push((name, look));
        }

        return next;
    }

    private static void Flush(List<TextPiece> pieces, StringBuilder words, TextPiece look)
    {
        if (words.Length > 0)
        {
            pieces.Add(look with { Text = words.ToString() });
            words.Clear();
        }
    }

    private static TextPiece? Sized(TextPiece look, string value)
    {
        bool relative = value.EndsWith('%');
        return double.TryParse(value.AsSpan().TrimEnd('%'), NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out double size) && size is > 0 and <= 1000
            ? look with { Size = relative ? size / 100 : size, IsRelative = relative }
            : null;
    }

    private static Color? ColourOf(string value)
    {
        if (!value.StartsWith('#'))
        {
            return value.Length > 0 && value.All(char.IsAsciiLetter) && Color.TryParse(value, out var named) ? named : null;
        }

        return value.Length is 7 or 9 && uint.TryParse(value.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint number)
            ? Color.FromUInt32(value.Length == 7 ? number | 0xFF000000 : (number >> 8) | (number << 24))
            : null;
    }
}
