using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Everything that the kit has, in all its states: to look at while working on the kit, and to copy from.</summary>
public partial class KitPage : View
{
    public KitPage() => InitializeComponent();

    public void Show(int sheet) => Tabs.SelectedIndex = sheet;
}
