using Avalonia.Media;

namespace Velmora.Client;

/// <summary>A button of a message box.</summary>
public sealed class ButtonOption
{
    public static readonly Color defaultColorButton = Colors.White;

    public Action? ButtonOnClick { get; set; }
    public string ButtonName { get; set; } = "";
    public Color ButtonNameColor { get; set; } = defaultColorButton;

    /// <summary>What kind of button it is: white leaves that to the box, else the button of the game that comes nearest.</summary>
    public Color ButtonBackgroundColor { get; set; } = defaultColorButton;
}
