using System.Globalization;
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>A goal of an event, and how far the player is.</summary>
public sealed record Goal(EventGoal Item, int Reached, bool IsClaimed)
{
    public bool IsClaimable => !IsClaimed && Reached >= Item.GoalCount;
}

/// <summary>What the events of the board ask and pay, and how far the player is in them: whatever answer tells of that, it is taken in here.</summary>
public sealed class EventGoals
{
    private EventGoal[] quests = [], milestones = [];

    public EventGoals()
    {
        Table(ConfigGameType.NewYearChallengesConfigVersion, document =>
        {
            var (read, days) = (EventGoal.ReadQuests(document), EventGoal.ReadDays(document));
            return () => (quests, Days) = (read, days);
        });
        Table(ConfigGameType.MilestoneRewardsConfigVersion, document =>
        {
            var read = EventGoal.ReadMilestones(document);
            return () => milestones = read;
        });
        Table(ConfigGameType.EventCalendarCheckInConfigVersion, document =>
        {
            int days = document.Int("MaxDay") ?? MaxDay;
            return () => MaxDay = days;
        });
        Api.AddProgressListener(Code.EventCalendarCheckIn, EventProgressJson.Default.PlayerEventCalendarCheckInData, static told => Data.playerEventCalendarCheckInData = told);
        Api.AddProgressListener(Code.MilestoneRewards, EventProgressJson.Default.MilestionRewardsData, static told => Data.milestionRewardsData = told);
        Api.AddEvent(
            TimedEvent.NewYearChallenges,
            static d => d.NewYearChallenges,
            Code.NewYearChallenges,
            EventProgressJson.Default.PlayerDataNewYearChallenges,
            static told => Data.playerDataNewYear = told,
            static e =>
            {
                if (Data.NewYearChallenges.Phase > EventPhase.Running)
                {
                    NewYearChallengesManager.ForgetNotices();
                }

                Api.OnNewYearChallengesUpdate?.Invoke(e);
            });
    }

    /// <summary>The days of the new year, by their number from 1, and what each pays.</summary>
    public (int Day, Gift[] Rewards)[] Days { get; private set; } = [];

    /// <summary>How many envelopes the calendar has.</summary>
    public int MaxDay { get; private set; }

    public Goal[] Quests => [.. quests.Select(static q => Data.playerDataNewYear?.TodayQuests.Find(t => t.id == q.Id) is { } told ? new Goal(q, told.achievedCount, told.isClaimed) : new(q, 0, false))];

    public Goal[] Milestones
    {
        get
        {
            var mine = Data.milestionRewardsData;
            return [.. milestones.Select(m => new Goal(m, mine.pigCount, mine.listMilestoneClaimed.Exists(c => Text(c.id) == m.Id)))];
        }
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    /// <summary>A table of an event. The one that ships with the game counts until the server tells another.</summary>
    internal static void Table(ConfigGameType type, Func<ConfigJson, Action> read)
    {
        read(ConfigJson.Parse(ConfigManager.GetBuiltIn(type)))();
        new ConfigTable(type, read).OnUpdate += static () => Data.OnUpdateEventProgress?.Invoke();
    }
}

public sealed partial class IngameManager
{
    public EventGoals eventGoals { get; } = new();
}
