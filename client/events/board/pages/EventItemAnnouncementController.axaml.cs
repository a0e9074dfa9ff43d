/*
 * Keeps an exchange list, a prize table and the choice of tab in step with one event window and
 * the player's items. OnEnabled picks the tab, then listens to the item count, the reset time and
 * the window; all three lead to Draw, which rewrites the count, the badge and the offers. The
 * prize rows are built in OnTexts instead.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The event of the season: what was found at the tables is exchanged for gifts, and the best collectors are paid at the end.</summary>
public partial class EventItemAnnouncementController : View
{
    private const int BoardPage = 1;
    private const int AboutPage = 3;
    private PrizeRow[] shown = [];
    private EventPhase opened;

    public EventItemAnnouncementController()
    {
        InitializeComponent();
        period.Window = Window;
        eventIconImg.Source = Runtime.Content.Picture(ConfigGame.EventItemPicture);
        offers.Setup(static () => new RewardEventItemAnnouncementController(), static (cell, i) => cell.Item = Config.rewardEventItems[i]);
        prizes.Setup(static () => new PrizeRowController(), (row, i) => row.Item = shown[i]);
    }

    private static EventWindow Window => Data.EventItem;
    private static UserEventItem Mine => Me.UserEventItem;

    protected override void OnEnabled()
    {
        Open();
        // Held in locals so that the handlers are taken off the same objects they were put on,
        // even if Me or Data lead to others by then.
        var (mine, window) = (Mine, Window);
        Listen(Draw, h => mine.OnUpdateItem += h, h => mine.OnUpdateItem -= h);
        Listen(Draw, h => mine.OnUpdateTsNextTimeResetReward += h, h => mine.OnUpdateTsNextTimeResetReward -= h);
        Listen(Follow, h => window.Changed += h, h => window.Changed -= h);
        offers.ScrollTo(0);
        prizes.ScrollTo(0);
    }

    protected override void OnTexts()
    {
        shown = PrizeRow.Of(Config.eventItemAnnouncementRewardItems.Select(static r => (r.LastPlace, r.Gifts)));
        prizes.Refresh(shown.Length);
        Draw();
    }

    /// <summary>Opens what matters now.</summary>
    private void Open()
    {
        opened = Window.Phase;
        // Both the time before the start and the time after Ended fall through to the about page.
        tabs.SelectedIndex = opened switch { EventPhase.Running => 0, EventPhase.Ended => BoardPage, _ => AboutPage };
    }

    /// <summary>Who waits for the season to begin sees at once what there is to get.</summary>
    private void Follow()
    {
        // Only a page opened before the start changes its tab by itself; one opened later stays
        // where the player is.
        if (Window.IsRunning && opened < EventPhase.Running)
        {
            Open();
        }

        Draw();
    }

    private void Draw()
    {
        itemTxt.Text = Mine.Item.ToString("N0", CultureInfo.CurrentCulture);
        // During a repair the badge is 0, though the offers stay listed.
        exchangeTab.Badge = Window.IsRepairing ? 0 : Config.rewardEventItems.Count(RewardEventItemAnnouncementController.CanExchange);
        offers.Refresh(Config.rewardEventItems.Count);
    }
}
