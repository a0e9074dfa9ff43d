using Avalonia.Input;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Buttons of every kind, colour, size and state.</summary>
public partial class KitPageButtons : View
{
    public KitPageButtons() => InitializeComponent();

    protected override void OnFirstFrame() => Focused.Focus(NavigationMethod.Tab);
}
