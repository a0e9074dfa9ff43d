using Avalonia.Media;

namespace Velmora.Client;

/// <summary>A button of a message box.</summary>
public sealed class ButtonOption
{
    public static readonly Color defaultColorButton = Colors.White;

    public Action? ButtonOnClick { get; set; }
    public string ButtonName { get; set; } = "";
    public Color ButtonNameColor { get; set; } = defaultColorButton;

    /// <summary>Decides the kind of button: the one of the game whose colour is nearest. With white the box decides.</summary>
    public Color ButtonBackgroundColor { get; set; } = defaultColorButton;

    /// <summary>One that closes its box before it does its work.</summary>
    /// <param name="name">The key of its text.</param>
    public static ButtonOption Closing(string name, Action? onChosen = null) => new()
    {
        ButtonName = LocalizationManager.GetText(name),
        ButtonOnClick = () =>
        {
            PopupManager.HideCurrentPopup();
            onChosen?.Invoke();
        },
    };
}
