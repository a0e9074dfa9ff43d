/*
 * Shows the gifting event on the announcement board: its period, the player's points, the reward
 * tiers and a badge for received gifts. While enabled it listens to the points, the event's
 * configuration and the badge count; the first two and a change of texts lead to a full Draw, the
 * last touches only the button.
 */
using System.Globalization;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The gifting event on the board: when it runs, and what giving brings.</summary>
public partial class GiftingEventAnnoucementController : View
{
    public GiftingEventAnnoucementController()
    {
        InitializeComponent();
        period.Window = Data.GiftingEvent;
        receivedBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.GiftingUser);
    }

    private static UserGifting Mine => Me.UserGifting;
    private static GiftingEventConfigGame Table => IngameManager.instance.giftingEventConfigGame;

    protected override void OnEnabled()
    {
        // Held in locals so that each handler is removed from the very object it was added to.
        var (mine, config) = (Mine, Table);
        Listen(Draw, h => mine.OnUpdateGiftingPoint += h, h => mine.OnUpdateGiftingPoint -= h);
        Listen(Draw, h => config.OnUpdateGifting += h, h => config.OnUpdateGifting -= h);
        var badges = NotificationManager.instance;
        ListenAndCall(ShowGiftCount, h => badges.OnUpdateGiftingCount += h, h => badges.OnUpdateGiftingCount -= h);
        // The two Listen calls for Draw only register it, so what changed while the view was
        // hidden is caught up here.
        Draw();
    }

    protected override void OnTexts() => Draw();

    private void ShowGiftCount() => receivedBtn.Badge = NotificationManager.instance.GiftingCount;

    private void Draw()
    {
        int points = Mine.GiftingPoint;
        cardImg.Asset = Table.CardNameSpr;
        giftingPointTxt.Text = points.ToString("N0", CultureInfo.CurrentCulture);
        // Rows are only added and then reused. If the table shrinks from 5 tiers to 3, rows 0 to 2
        // are filled and rows 3 and 4 are hidden.
        while (giftTransformLst.Children.Count < Table.GiftForMeItemLst.Count)
        {
            giftTransformLst.Children.Add(new GiftGiftingEventAnnouncementItemController());
        }

        foreach (var (i, row) in giftTransformLst.Children.Cast<GiftGiftingEventAnnouncementItemController>().Index())
        {
            // Decided before the tier is read, because a surplus row has no entry at its index.
            row.IsVisible = i < Table.GiftForMeItemLst.Count;
            if (row.IsVisible)
            {
                row.Show(Table.GiftForMeItemLst[i], points);
            }
        }
    }
}
