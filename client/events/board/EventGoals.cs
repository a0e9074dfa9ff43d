using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization.Metadata;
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
    private EventGoal[] quests = [], tiers = [], milestones = [];

    public EventGoals()
    {
        Table(ConfigGameType.NewYearChallengesConfigVersion, document =>
        {
            var (read, days) = (EventGoal.ReadQuests(document), EventGoal.ReadDays(document));
            return () => (quests, Days) = (read, days);
        });
        Table(ConfigGameType.EventSpendGemsConfigVersion, document =>
        {
            var read = EventGoal.ReadTiers(document);
            return () => tiers = read;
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
        Follow(Code.EventCalendarCheckIn, EventProgressJson.Default.PlayerEventCalendarCheckInData, static told => Data.playerEventCalendarCheckInData = told);
        Follow(Code.NewYearChallenges, EventProgressJson.Default.PlayerDataNewYearChallenges, static told => Data.playerDataNewYear = told);
        Follow(Code.EventSpendGems, EventProgressJson.Default.PlayerDataEventSpendGems, static told => Data.playerDataEventSpendGems = told);
        Follow(Code.MilestoneRewards, EventProgressJson.Default.MilestionRewardsData, static told => Data.milestionRewardsData = told);
    }

    /// <summary>The days of the new year, by their number from 1, and what each pays.</summary>
    public (int Day, Gift[] Rewards)[] Days { get; private set; } = [];

    /// <summary>How many envelopes the calendar has.</summary>
    public int MaxDay { get; private set; }

    public Goal[] Quests => [.. quests.Select(static q => Data.playerDataNewYear?.TodayQuests.Find(t => t.id == q.Id) is { } told ? new Goal(q, told.achievedCount, told.isClaimed) : new(q, 0, false))];

    public Goal[] Tiers => [.. tiers.Select(static t => Data.playerDataEventSpendGems?.tiers.Find(d => Text(d.tier) == t.Id) is { } told ? new Goal(t, told.achievedCount, told.isClaimed) : new(t, 0, false))];

    public Goal[] Milestones
    {
        get
        {
            var mine = Data.milestionRewardsData;
            return [.. milestones.Select(m => new Goal(m, mine.pigCount, mine.listMilestoneClaimed.Exists(c => Text(c.id) == m.Id)))];
        }
    }

    /// <summary>How many rewards wait to be taken: those of a day also while the results of its event can be seen.</summary>
    public int Claimable =>
        (Data.Krostel.IsRunning ? Milestones.Count(static g => g.IsClaimable) : 0)
        + (Data.NewYearChallenges.Phase is EventPhase.Running or EventPhase.Ended ? Quests.Count(static g => g.IsClaimable) : 0)
        + (Data.SpendGems.Phase is EventPhase.Running or EventPhase.Ended ? Tiers.Count(static g => g.IsClaimable) : 0);

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static void Table(ConfigGameType type, Func<ConfigJson, Action> read)
    {
        read(ConfigJson.Parse(ConfigManager.GetBuiltIn(type)))();
        new ConfigTable(type, read).OnUpdate += static () => Data.OnUpdateEventProgress?.Invoke();
    }

    /// <summary>At the table a gain is told under the same key, as numbers; that is no matter here.</summary>
    private static void Follow<T>(byte key, JsonTypeInfo<T> form, Action<T> take)
        where T : class => Api.AddPlayerParameterListener(key, value =>
    {
        if (value is string text && JsonSerializer.Deserialize(text, form) is { } told)
        {
            take(told);
            LoginPopup.CheckAnnouncementNotify();
        }
    });
}

public sealed partial class IngameManager
{
    public EventGoals eventGoals { get; } = new();
}
