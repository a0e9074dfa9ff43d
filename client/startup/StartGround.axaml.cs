using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What stands behind everything before the game: the light and the logo.</summary>
public partial class StartGround : View
{
    public StartGround() => InitializeComponent();
}
