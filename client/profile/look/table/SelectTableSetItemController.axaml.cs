/*
 * Shows one table set in a list cell, with marks for selected, equipped and not owned; a press
 * hands over the set shown last, because a cell may be given another one.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A table set, shown by the back of its cards.</summary>
public partial class SelectTableSetItemController : View
{
    private TableSetItemData? item;

    public SelectTableSetItemController(Action<TableSetItemData> onPress)
    {
        InitializeComponent();
        main.Click += (_, _) => onPress(item!);
    }

    public void Show(TableSetItemData shown, bool isSelected)
    {
        item = shown;
        imageCardBack.Source = Runtime.Content.Picture(shown.spriteCardBack);
        (rectImageSelect.IsVisible, goEquipped.IsVisible, goLock.IsVisible) = (isSelected, shown.isEquipped, !shown.isOwned);
    }
}
