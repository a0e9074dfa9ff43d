using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>What several screens share: back button, portrait, currency bar, chat button, bottom bar.</summary>
public partial class HudView : View
{
    public HudView() => InitializeComponent();
}
