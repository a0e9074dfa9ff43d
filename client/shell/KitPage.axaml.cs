using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Everything that the kit has, in all its states: to look at while working on the kit, and to copy from.</summary>
public partial class KitPage : View
{
    public KitPage()
    {
        InitializeComponent();
        Pages.SelectionChanged += (_, _) => Show(Pages.SelectedIndex);
        Pages.SelectedIndex = 0;
    }

    /// <summary>How many sheets there are.</summary>
    public int Count => Sheets.Children.Count;

    public void Show(int sheet)
    {
        Pages.SelectedIndex = sheet;
        for (int i = 0; i < Count; i++)
        {
            Sheets.Children[i].IsVisible = i == sheet;
        }
    }
}
