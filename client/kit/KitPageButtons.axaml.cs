/*
 * Shows button states side by side by forcing the ones that normally need a pointer.
 */
using Avalonia.Controls;
using Avalonia.Input;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Buttons of every kind, colour, size and state.</summary>
public partial class KitPageButtons : View
{
    public KitPageButtons()
    {
        InitializeComponent();
        Hold(Over, ":pointerover");
        Hold(Down, ":pressed");
    }

    /// <summary>
    /// Focus given as if by Tab also brings up the keyboard focus look.
    /// </summary>
    protected override void OnFirstFrame() => Focused.Focus(NavigationMethod.Tab);

    /// <summary>
    /// Avalonia refuses names with a colon in Classes.Add, hence the cast.
    /// </summary>
    private static void Hold(GameButton button, string state) => ((IPseudoClasses)button.Classes).Add(state);
}
