using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The badges that can go into one slot of the own profile, with an arrow that points at it, until the next press anywhere else.</summary>
public partial class SelectBadgeController : View
{
    /// <summary>None stands for leaving the slot empty.</summary>
    private BadgeItem?[] tempBadgeItems = [];
    private int equipId;

    public SelectBadgeController()
    {
        InitializeComponent();
        scroller.Setup(MakeCell, (cell, i) => cell.Item = tempBadgeItems[i]);
    }

    public event Action? OnHide;

    public void Show(int slot)
    {
        equipId = slot;
        IsVisible = true;
        Grid.SetColumn(transArrow, slot + 1);
        var offered = BadgeSlots.Owned.Where(static b => BadgeSlots.GetSlotIdByIdItem(b.Id) < 0).OrderBy(static b => b.Id).ToArray();
        noBadgeTxt.IsVisible = offered.Length == 0 && BadgeSlots.Worn.ChildIds[slot] == BadgeSlot.Empty;
        tempBadgeItems = noBadgeTxt.IsVisible ? [] : [.. offered, null];
        scroller.Refresh(tempBadgeItems.Length, 0);
    }

    public void Hide()
    {
        IsVisible = false;
        OnHide?.Invoke();
    }

    protected override void OnEnabled() => ListenOutside(Hide);

    private BadgeItemController MakeCell()
    {
        var cell = new BadgeItemController();
        cell.OnPress += SelectBadge;
        return cell;
    }

    private void SelectBadge(int badge)
    {
        BadgeSlots.Equip(equipId, badge);
        Hide();
    }
}
