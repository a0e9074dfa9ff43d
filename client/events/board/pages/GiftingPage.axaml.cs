using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The season of the cards that players send each other.</summary>
public partial class GiftingPage : View
{
    public GiftingPage() => InitializeComponent();
}
