using System.Globalization;
using Avalonia;
using Avalonia.Controls;

namespace Velmora.Runtime;

/// <summary>Shows the first characters of a text, as a reader counts them: a letter with its accents is one, and so is an emoji.</summary>
public sealed class CustomShowCharacterText : TextBlock
{
    static CustomShowCharacterText() => TextProperty.OverrideMetadata<CustomShowCharacterText>(new StyledPropertyMetadata<string?>(coerce: Cut));

    public int numCharacter
    {
        get;
        set
        {
            field = value;
            CoerceValue(TextProperty);
        }
    } = 10;

    protected override Type StyleKeyOverride => typeof(TextBlock);

    private static string? Cut(AvaloniaObject block, string? text)
    {
        var characters = new StringInfo(text ?? "");
        int most = ((CustomShowCharacterText)block).numCharacter;
        return characters.LengthInTextElements > most ? characters.SubstringByTextElements(0, most) + "…" : text;
    }
}
