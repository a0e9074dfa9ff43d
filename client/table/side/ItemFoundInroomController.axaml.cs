/*
 * Announces a found event item for 6.5 seconds. Show fills the texts and the picture and sets the
 * deadline, OnFrame checks it against the same real-time clock, and Hide starts the closing
 * effect.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Tells that the hand brought an item of the event. Administrators also read how many they have.</summary>
public partial class ItemFoundInroomController : ScaleShowEffect
{
    private const double TIMER_HIDE = 6.5;
    private double end;

    public ItemFoundInroomController()
    {
        InitializeComponent();
        IsVisible = false;
    }

    public void Show(int itemFound, int todayItem)
    {
        var data = Data;
        // Without event data nothing changes, and a panel that is already on screen keeps its old
        // deadline.
        if (!data.EventItem.IsInit)
        {
            return;
        }

        itemFoundCountTxt.Text = LocalizationManager.GetText("event_intable_found_item_txt", ("eventitem", LocalizationManager.GetText(data.EventItemNameKey)));
        // The two counts are filled in for everyone, but only an administrator sees them.
        counts.IsVisible = data.applicationUser.UserRole == UserRole.Administrator;
        totalItemTxt.Text = LocalizationManager.GetText("event_intable_total_txt", ("count", $"{data.applicationUser.UserEventItem.Item:N0}"));
        todayItemTxt.Text = LocalizationManager.GetText("event_intable_today_txt", ("count", $"{todayItem:N0}"));
        eventItemImg.Source = Runtime.Content.Picture(ConfigGame.EventItemPicture);
        end = Loop.Current.RealTime + TIMER_HIDE;
        IsVisible = true;
    }

    public void Hide()
    {
        // OnFrame comes here in each frame that it runs past the deadline; the check lets the
        // effect start only while IsShow holds.
        if (IsShow)
        {
            HideEffect(instantly: false);
        }
    }

    protected override void OnFrame()
    {
        if (Loop.Current.RealTime > end)
        {
            Hide();
        }
    }
}
