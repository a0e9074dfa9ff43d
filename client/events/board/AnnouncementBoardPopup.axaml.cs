using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The event board: a tab for each event that is on, or soon, and the notice that is always there. Who has opened it has seen them.</summary>
public partial class AnnouncementBoardPopup : PopupBase
{
    private readonly Event[] events;

    public AnnouncementBoardPopup()
    {
        InitializeComponent();
        var data = Data;

        // As the tabs stand, from the second on.
        events =
        [
            new(data.EventItem, EventPhase.Announced, EventPhase.Ended, Priority: 6, static () => Config.rewardEventItems.Count(RewardEventItemAnnouncementController.CanExchange)),
            new(data.GiftingEvent, EventPhase.Coming, EventPhase.Running, Priority: 5, static () => 0),
            new(data.Krostel, EventPhase.Coming, EventPhase.Over, Priority: 1, static () => Data.Krostel.IsRunning ? Waiting(Goals.Milestones) : 0),
            new(data.CalendarCheckIn, EventPhase.Running, EventPhase.Running, Priority: 4, static () => EventCalendarCheckInManager.IsCanOpen ? 1 : 0),
            new(data.NewYearChallenges, EventPhase.Running, EventPhase.Ended, Priority: 3, static () => Waiting(Goals.Quests) + (Data.playerDataNewYear?.DailyHistory.Count(static d => !d.isClaimedLastReward) ?? 0)),
            new(data.SpendGems, EventPhase.Running, EventPhase.Ended, Priority: 2, static () => Waiting(Goals.Tiers)),
            new(data.LuckyWheel, EventPhase.Running, EventPhase.Running, Priority: 0, static () => Data.applicationUser.UserLuckyWheel.TsNextTimeFreeSpin < Data.CurrentMillitime ? 1 : 0),
            new(data.Puzzle, EventPhase.Running, EventPhase.Ended, Priority: 0, static () => 0),
        ];
        tabs.SelectionChanged += (_, _) => Open();
    }

    private static EventGoals Goals => IngameManager.instance.eventGoals;

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        Preferences.Current.Set("AnnouncementVersion", Config.AnnouncementConfigVersion);
        BadgeCounts.SeeEvents(Data);
        LoginPopup.CheckAnnouncementNotify();
        NotificationManager.instance.OnUpdateAnnouncementCount?.Invoke();

        // What is on comes first, else what is announced.
        var best = events.Index().Where(static e => e.Item.IsShown && e.Item.Window.Phase is EventPhase.Announced or EventPhase.Running or EventPhase.Ended)
            .OrderByDescending(static e => e.Item.Window.IsRunning || e.Item.Window == Data.EventItem).ThenByDescending(static e => e.Item.Priority).Select(static e => (int?)e.Index).FirstOrDefault();
        tabs.SelectedIndex = best + 1 ?? 0;
        Open();
    }

    protected override void OnEnabled()
    {
        foreach (var one in events)
        {
            Listen(ShowTabs, h => one.Window.Changed += h, h => one.Window.Changed -= h);
        }

        var (badges, data) = (NotificationManager.instance, Data);
        Listen(ShowWaiting, h => badges.OnUpdateAnnouncementCount += h, h => badges.OnUpdateAnnouncementCount -= h);
        Listen(ShowWaiting, h => data.OnUpdateEventProgress += h, h => data.OnUpdateEventProgress -= h);
        ShowTabs();
    }

    private static int Waiting(Goal[] goals) => goals.Count(static g => g.IsClaimable);

    /// <summary>An event that ends while its tab is open leaves the player at the first one.</summary>
    private void ShowTabs()
    {
        foreach (var (i, one) in events.Index())
        {
            ((Tab)tabs.Items[i + 1]!).IsVisible = one.IsShown;
        }

        if (tabs.SelectedIndex > 0 && !events[tabs.SelectedIndex - 1].IsShown)
        {
            tabs.SelectedIndex = 0;
        }

        ShowWaiting();
    }

    /// <summary>Where there is something to take.</summary>
    private void ShowWaiting()
    {
        foreach (var (i, one) in events.Index())
        {
            ((Tab)tabs.Items[i + 1]!).Badge = one.IsShown ? one.Waits() : 0;
        }
    }

    private void Open()
    {
        thgController.Open();
        krostelInfoController.Open();
    }

    /// <param name="Priority">Which one opens when several are on.</param>
    /// <param name="Waits">How much can be taken there.</param>
    private sealed record Event(EventWindow Window, EventPhase From, EventPhase To, int Priority, Func<int> Waits)
    {
        public bool IsShown => Window.IsInit && Window.Start > 0 && Window.Phase >= From && Window.Phase <= To;
    }
}
