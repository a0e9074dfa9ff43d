/*
 * Shows one badge in a list cell and marks it when selected or worn; a press hands over the badge
 * shown last, because a cell may be given another one.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>One of the player's badges.</summary>
public partial class SelectBadgeItemController : View
{
    private BadgeItem? item;

    public SelectBadgeItemController(Action<BadgeItem> onPress)
    {
        InitializeComponent();
        main.Click += (_, _) => onPress(item!);
    }

    public void Show(BadgeItem shown, bool isSelected)
    {
        item = shown;
        avatarFrame0Img.Source = shown.Frame0;
        (highlightImg.IsVisible, goEquipped.IsVisible) = (isSelected, BadgeSlots.GetSlotIdByIdItem(shown.Id) >= 0);
    }
}
