using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Players, money, progress, and the type scale.</summary>
public partial class KitPagePeople : View
{
    public KitPagePeople() => InitializeComponent();
}
