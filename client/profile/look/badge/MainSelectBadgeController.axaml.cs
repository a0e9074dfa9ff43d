/*
 * Lists the player's wearable badges and shows the picked one large, with a button to put it on or
 * take it off. OnUpdateUserBadgeEquip rebuilds the list and corrects the selection; a press on a
 * cell changes only the selection. The buttons send through BadgeSlots, and the view follows the
 * event of the worn badges rather than the press.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The badges that the player has earned, to wear up to four of them.</summary>
public partial class MainSelectBadgeController : View
{
    private BadgeItem[] tempBadgeItems = [];
    private BadgeItem? currentBadge;

    public MainSelectBadgeController()
    {
        InitializeComponent();
        scroller.Setup(() => new SelectBadgeItemController(OnSelectBadgeItem), (cell, i) => cell.Show(tempBadgeItems[i], tempBadgeItems[i] == currentBadge));
        buttonEquip.Click += (_, _) => Send(buttonEquip, BadgeSlots.GetSlotIdEmpty(), currentBadge!.Id);
        buttonUnEquip.Click += (_, _) => Send(buttonUnEquip, BadgeSlots.GetSlotIdByIdItem(currentBadge!.Id), BadgeSlot.Empty);
    }

    protected override void OnEnabled()
    {
        // Kept in a local so that the handler is removed from the same object it was added to.
        var worn = BadgeSlots.Worn;
        currentBadge = null;
        ListenAndCall(OnUpdateUserBadgeEquip, h => worn.OnUpdateUserBadgeEquip += h, h => worn.OnUpdateUserBadgeEquip -= h);
        scroller.ScrollTo(0);
    }

    protected override void OnTexts() => OnUpdateUserBadgeEquip();

    private void OnUpdateUserBadgeEquip()
    {
        tempBadgeItems = [.. BadgeSlots.Owned];
        (goList.IsVisible, goEmpty.IsVisible) = (tempBadgeItems.Length > 0, tempBadgeItems.Length == 0);
        // The selection survives as long as its badge is still in the list. Otherwise the first
        // badge takes over, or null when the list is empty.
        currentBadge = tempBadgeItems.Contains(currentBadge) ? currentBadge : tempBadgeItems.FirstOrDefault();
        scroller.Refresh(tempBadgeItems.Length);
        ShowCurrent();
    }

    private void OnSelectBadgeItem(BadgeItem item)
    {
        currentBadge = item;
        scroller.Refresh(tempBadgeItems.Length);
        ShowCurrent();
    }

    private void ShowCurrent()
    {
        if (currentBadge is not { } badge)
        {
            return;
        }

        bool isWorn = BadgeSlots.GetSlotIdByIdItem(badge.Id) >= 0;
        // With every slot taken, a badge that isn't worn gets the lock instead of the equip
        // button; a worn one can still be taken off.
        bool hasPlace = BadgeSlots.GetSlotIdEmpty() >= 0;
        (buttonUnEquip.IsVisible, buttonEquip.IsVisible, goLockEquip.IsVisible) = (isWorn, !isWorn && hasPlace, !isWorn && !hasPlace);
        var kind = IngameManager.instance.badgeConfigGame.GetBadgeTitleItem(badge.TitleId);
        (imageBadge.Source, titleImg.Source, titleTxt.Text) = (badge.Frame0, kind.Spr, LocalizationManager.GetText(kind.NameKey));
        (keyTxt.Text, descriptionTxt.Text) = (LocalizationManager.GetText(badge.NameKey), LocalizationManager.GetText(badge.DescriptionKey));
    }

    private static void Send(GameButton pressed, int slot, int badge)
    {
        // Both slot lookups give -1 when they find nothing. Then nothing is sent, and the button
        // doesn't get stuck as busy.
        if (slot >= 0)
        {
            pressed.IsBusy = true;
            // Equip runs this after an answer and hands it on for a refusal too, so the button is
            // freed either way.
            BadgeSlots.Equip(slot, badge, () => pressed.IsBusy = false);
        }
    }
}
