using System.Text.Json.Serialization;

namespace Velmora.Client;

// How far the player is in the events. They travel as JSON with these very names.

/// <summary>The milestones of the hunt.</summary>
public sealed class MilestionRewardsData
{
    public int pigCount { get; set; }
    public List<ItemClaimed> listMilestoneClaimed { get; set; } = [];

    public sealed record ItemClaimed(int id, long time);
}

/// <summary>The envelopes of the calendar that were opened, and when the next one can be.</summary>
public sealed class PlayerEventCalendarCheckInData
{
    public long nextTimeCheckIn { get; set; }
    public List<Opened> checkInInfo { get; set; } = [];

    public sealed record Opened(int day, int type, int value);
}

/// <summary>The challenges of the new year.</summary>
public sealed class PlayerDataNewYearChallenges
{
    public List<DailyData> DailyHistory { get; set; } = [];
    public List<ToDayQuestData> TodayQuests { get; set; } = [];

    public sealed record DailyData(int day, bool isClaimedLastReward);

    public sealed record ToDayQuestData(string id, int achievedCount, bool isClaimed);
}

[JsonSourceGenerationOptions(RespectNullableAnnotations = true)]
[JsonSerializable(typeof(MilestionRewardsData))]
[JsonSerializable(typeof(PlayerEventCalendarCheckInData))]
[JsonSerializable(typeof(PlayerDataNewYearChallenges))]
public sealed partial class EventProgressJson : JsonSerializerContext;
