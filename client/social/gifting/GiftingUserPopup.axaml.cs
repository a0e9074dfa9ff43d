/*
 * Shows the received gifts as a list beside the one that is open. OnUpdate rebuilds the list,
 * newest first, when the gifts or the event change, and chooses what to display; a press on a row
 * goes the same way through OnPressGiftingItem. That method keeps the display, the remembered gift
 * and the reading flags in step.
 */
namespace Velmora.Client;

/// <summary>The gifts that other players have sent.</summary>
public partial class GiftingUserPopup : PopupBase
{
    private GiftingItem[] tempGiftingItems = [];
    /// <summary>
    /// Stays set when the popup hides and the display is emptied, so OnUpdate can find the same
    /// gift next time.
    /// </summary>
    private GiftingItem? lastGiftingItemReading;

    public GiftingUserPopup()
    {
        InitializeComponent();
        // Emptying a row sets its item to null, which ends its subscriptions to the gift.
        list.Setup(MakeRow, (row, i) => row.Item = tempGiftingItems[i], static row => row.Item = null);
    }

    public override void OnCustomHide()
    {
        base.OnCustomHide();

        // What was being looked at opens again with the screen.
        display.Item = null;
        MainScreenPopup.CheckRateApp();
    }

    protected override void OnEnabled()
    {
        var data = Data;
        Listen(OnUpdate, h => data.OnUpdateGiftingItems += h, h => data.OnUpdateGiftingItems -= h);
        Listen(OnUpdate, h => data.GiftingEvent.Changed += h, h => data.GiftingEvent.Changed -= h);
        OnUpdate();
    }

    private GiftingItemController MakeRow()
    {
        var row = new GiftingItemController();
        row.Pressed += OnPressGiftingItem;
        return row;
    }

    /// <summary>What was being looked at stays open as long as it is listed.</summary>
    private void OnUpdate()
    {
        tempGiftingItems = [.. BadgeCounts.VisibleGifts(Data).OrderByDescending(static g => g.TsSend)];
        list.Refresh(tempGiftingItems.Length);
        notGiftTransf.IsVisible = tempGiftingItems.Length == 0;
        all.IsVisible = !notGiftTransf.IsVisible;
        // Compared by id, because a reloaded list holds new objects for the same gifts. If none
        // matches, the newest is taken, or null from an empty list.
        var shown = Array.Find(tempGiftingItems, g => g.GiftOId == lastGiftingItemReading?.GiftOId) ?? tempGiftingItems.FirstOrDefault();
        // Compared by reference: a gift already on display is not set again, which would scroll it
        // back to the top, but a new object for it is.
        if (shown != display.Item)
        {
            OnPressGiftingItem(shown);
        }
    }

    private void OnPressGiftingItem(GiftingItem? gift)
    {
        // The old flag is cleared before the field is overwritten. Pressing the same gift again
        // turns it off and then on, so it ends as being read.
        lastGiftingItemReading?.IsReading = false;
        lastGiftingItemReading = display.Item = gift;
        gift?.IsReading = true;
    }
}
