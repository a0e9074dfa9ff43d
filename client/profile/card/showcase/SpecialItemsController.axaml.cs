/*
 * Lets the player pick one item from a list and confirm it. Show stores the list, a pressed cell
 * reports to CellViewSelected, and the confirm button raises OnConfirm with the chosen item, then
 * OnHide.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>All frames and portraits that can still join those on the player's card.</summary>
public partial class SpecialItemsController : View
{
    private IReadOnlyList<SpecialItem> items = [];
    private SpecialItem? currentItem;

    public SpecialItemsController()
    {
        InitializeComponent();
        scroller.Setup(() => new ItemUnEquip(CellViewSelected), (cell, i) => cell.Show(items[i], items[i] == currentItem));
        confirmBtn.Click += (_, _) => OnClickConfirm();
        closeBtn.Click += (_, _) => Hide();
    }

    public event Action<SpecialItem>? OnConfirm;

    public event Action? OnHide;

    public void Show(IReadOnlyList<SpecialItem> offered)
    {
        (items, IsVisible) = (offered, true);
        // Runs after items is set, since it refreshes the grid by their count. Clearing the choice
        // disables the confirm button, so nothing chosen from an earlier list carries over.
        CellViewSelected(null);
        scroller.ScrollTo(0);
    }

    public void Hide()
    {
        IsVisible = false;
        OnHide?.Invoke();
    }

    private void CellViewSelected(SpecialItem? item)
    {
        (currentItem, confirmBtn.IsEnabled) = (item, item != null);
        scroller.Refresh(items.Count);
    }

    private void OnClickConfirm()
    {
        if (currentItem is { } chosen)
        {
            OnConfirm?.Invoke(chosen);
            Hide();
        }
    }
}
