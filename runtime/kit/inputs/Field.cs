using System.Text;
using Avalonia;
using Avalonia.Controls;

namespace Velmora.Runtime;

/// <summary>
/// A line or box to write in. A sign may stand before the text; <see cref="Error"/> shows below it what is wrong, until the player writes again.
/// The class password hides the text and adds the eye that shows it; AcceptsReturn makes several lines.
/// </summary>
public class Field : TextBox
{
    public static readonly StyledProperty<string?> SignProperty = GameButton.SignProperty.AddOwner<Field>();
    public static readonly StyledProperty<string?> ErrorProperty = AvaloniaProperty.Register<Field, string?>(nameof(Error));

    private Func<string?>? reason;

    static Field()
    {
        ErrorProperty.Changed.AddClassHandler<Field>(static (field, _) => field.PseudoClasses.Set(":error", !string.IsNullOrEmpty(field.Error)));
        TextProperty.Changed.AddClassHandler<Field>(static (field, _) => field.Refuse(null));
    }

    public Field() => ResourcesChanged += (_, _) =>
    {
        if (reason != null)
        {
            Refuse(reason);
        }
    };

    public string? Sign { get => GetValue(SignProperty); set => SetValue(SignProperty, value); }

    /// <summary>What is wrong with the text; none where all is well.</summary>
    public string? Error { get => GetValue(ErrorProperty); set => SetValue(ErrorProperty, value); }

    /// <summary>What stands here is being written, as in a chat: who comes back to it goes on instead of writing over it.</summary>
    public bool IsDraft { get; set; }

    /// <summary>Gives the address of the picture as which a character is shown; none for those that are text.</summary>
    public Func<char, string?>? PictureOf { get; set; }

    /// <summary>Tells what is wrong with a text, or nothing. Asked when the form is checked; it may look at other fields too.</summary>
    public Func<string, string?>? Rule { get; set; }

    /// <summary>Marks what the form or the server has refused; null takes the mark away. The reason is told anew when the language changes.</summary>
    public void Refuse(Func<string?>? why) => (reason, Error) = (why, why?.Invoke());

    /// <summary>At the field's end a sign of two halves may be cut in two. Nothing can be done with a half, not even compare it.</summary>
    protected override string? CoerceText(string? value) =>
        base.CoerceText(value?.Any(char.IsSurrogate) == true ? string.Concat(value.EnumerateRunes().Where(static r => r != Rune.ReplacementChar)) : value);

    internal bool Check()
    {
        Refuse(() => Rule?.Invoke(Text ?? ""));
        return string.IsNullOrEmpty(Error);
    }
}
