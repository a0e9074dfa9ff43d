using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A tab of the event board: its title, the picture on its button, its page, which is made when it is first looked at, and when its event is on.</summary>
public sealed record BoardTab(string Title, string Picture, Func<View> Page, Func<EventWindow>? Event = null)
{
    /// <summary>What runs comes before what is announced or over.</summary>
    private const int Running = 10;

    /// <summary>All of them. The first has no event and is always there.</summary>
    public static readonly BoardTab[] All =
    [
        new("event_tab_notice", "object/megaphone.webp", static () => new NoticePage()),
        new("event_item_season", "object/lotus.webp", static () => new EventItemAnnouncementController(), static () => Data.EventItem)
        {
            Named = static () => Data.EventNameKey,
            From = EventPhase.Announced,
            Priority = 20,
            Waits = static () => Config.rewardEventItems.Count(RewardEventItemAnnouncementController.CanExchange),
            AnnouncedKey = "NotifyEventItemSeason",
            SeenKey = "NotifyEventItemActuallyStartSeason",
        },
        new("gifting_event_name", "object/gift.webp", static () => new GiftingPage(), static () => Data.GiftingEvent)
        {
            Named = static () => IngameManager.instance.giftingEventConfigGame.EventNameKey,
            From = EventPhase.Coming,
            To = EventPhase.Running,
            Priority = 6,
            Waits = static () => BadgeCounts.Gifts(Data),
            IsOnBoardOnly = true,
            SeenKey = "NotifyGiftingEventSeason",
        },
        new("event_tab_hunt", "object/pig.webp", static () => new KrostelInfoController(), static () => Data.Krostel)
        {
            From = EventPhase.Coming,
            To = EventPhase.Over,
            Priority = 2,
            Waits = static () => Data.Krostel.IsRunning ? Claimable(Goals.Milestones) : 0,
            SeenKey = "NotifyKrostelSeason",
        },
        new("event_tab_calendar", "object/red-envelope.webp", static () => new EventCalendarCheckInManager(), static () => Data.CalendarCheckIn)
        {
            Priority = 5,
            Waits = static () => EventCalendarCheckInManager.IsCanOpen ? 1 : 0,
            IsOnBoardOnly = true,
            IsBusy = static page => page is EventCalendarCheckInManager { IsOpening: true },
            SeenKey = "NotifyEventCalendarCheckIn",
        },
        new("event_tab_newyear", "object/fireworks.webp", static () => new NewYearPage(), static () => Data.NewYearChallenges)
        {
            Priority = 4,
            Waits = static () => Claimable(Goals.Quests) + (Data.playerDataNewYear?.DailyHistory.Count(static d => !d.isClaimedLastReward) ?? 0),
            SeenKey = "NotifyNewYearChallenges",
        },
        new("event_tab_gems", "object/gem.webp", static () => new SpendGemsPage(), static () => Data.SpendGems)
        {
            Priority = 3,
            Waits = static () => Claimable(IngameManager.instance.spentGems.Tiers),
            SeenKey = "NotifyEventSpendGems",
        },
        new("lucky_wheel_title", "object/ferris-wheel.webp", static () => new LuckyWheelAnnoucementController(), static () => Data.LuckyWheel)
        {
            Waits = static () => Me.UserLuckyWheel.TsNextTimeFreeSpin < Data.CurrentMillitime ? 1 : 0,
            IsOnBoardOnly = true,
            IsBusy = static page => page is LuckyWheelAnnoucementController { IsTurning: true },
            SeenKey = "NotifyLuckyWheelSeason",
        },
        new("puzzle_event_name", "object/puzzle-piece.webp", static () => new PuzzleAnnouncementController(), static () => Data.Puzzle)
        {
            Named = static () => IngameManager.instance.puzzleConfigGame.EventNameTab,
            LastNews = EventPhase.Ended,
            SeenKey = "NotifyPuzzleSeason",
        },
    ];

    // In which phases of its event the tab is there. Most have no results: then they are over when they end.
    public EventPhase From { get; init; } = EventPhase.Running;
    public EventPhase To { get; init; } = EventPhase.Ended;

    /// <summary>The key of a title that the operator has given the event; empty for none.</summary>
    public Func<string> Named { get; init; } = static () => "";

    /// <summary>The title as the player reads it.</summary>
    public string Name => LocalizationManager.GetText(Named() is { Length: > 0 } key ? key : Title);

    /// <summary>Something on its page still goes on: the tab stays until that is over, also when its event has ended.</summary>
    public Func<View, bool> IsBusy { get; init; } = static _ => false;

    /// <summary>Which one opens when several are on.</summary>
    public int Priority { get; init; } = 1;

    /// <summary>How much can be taken there.</summary>
    public Func<int> Waits { get; init; } = static () => 0;

    /// <summary>The same; nothing while the event is under repair.</summary>
    public int Waiting => Event?.Invoke().IsRepairing == true ? 0 : Waits();

    /// <summary>Only the board counts what waits there, not the lobby: it comes back each day, or the lobby has a sign of its own for it.</summary>
    public bool IsOnBoardOnly { get; init; }

    /// <summary>Under which key the season is kept that the player has seen running.</summary>
    public string? SeenKey { get; init; }

    /// <summary>The same, of the season that was announced.</summary>
    public string? AnnouncedKey { get; init; }

    /// <summary>Until when the season is news to who has not seen it.</summary>
    public EventPhase LastNews { get; init; } = EventPhase.Running;

    public bool IsShown => Event?.Invoke() is not { } season || (season.IsInit && season.Start > 0 && season.Phase >= From && season.Phase <= To);

    private static EventGoals Goals => IngameManager.instance.eventGoals;

    /// <summary>The key of what is news now.</summary>
    private string? News => Event?.Invoke().Phase switch
    {
        EventPhase.Announced => AnnouncedKey,
        >= EventPhase.Running and var phase when phase <= LastNews => SeenKey,
        _ => null,
    };

    private int Rank => !IsShown ? -1 : Event?.Invoke().Phase switch
    {
        null => 0,
        EventPhase.Running => Priority + Running,
        EventPhase.Announced or EventPhase.Ended => Priority,
        _ => -1,
    };

    /// <summary>Which one matters most now.</summary>
    public static int Best() => Array.IndexOf(All, All.MaxBy(static t => t.Rank));

    /// <summary>What the lobby says of the board: each event that the player has not looked at, and every reward to take there.</summary>
    /// <param name="seen">The season that the player has seen, by its key.</param>
    public static int CountNews(Func<string, int> seen) =>
        All.Where(static t => t.IsShown).Sum(t => (t.IsOnBoardOnly ? 0 : t.Waiting) + (t.News is { } key && seen(key) != t.Event!().Season ? 1 : 0));

    /// <summary>The player looks at the board. What is over is forgotten, so that the next one is new again.</summary>
    public static void See()
    {
        foreach (var tab in All)
        {
            foreach (string key in new[] { tab.AnnouncedKey, tab.SeenKey }.OfType<string>())
            {
                if (key == tab.News)
                {
                    Preferences.Current.Set(key, tab.Event!().Season);
                }
                else
                {
                    Preferences.Current.Delete(key);
                }
            }
        }
    }

    private static int Claimable(Goal[] goals) => goals.Count(static g => g.IsClaimable);
}
