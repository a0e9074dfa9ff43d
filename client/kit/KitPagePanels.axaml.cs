using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Dialog frame, inner areas and tabs.</summary>
public partial class KitPagePanels : View
{
    public KitPagePanels() => InitializeComponent();
}
