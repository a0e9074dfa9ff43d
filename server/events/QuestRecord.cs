using System.Text.Json.Serialization;
using Velmora.Protocol;
using static Velmora.Server.OwnRecord;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The quests, each with its place among a player's counters.</summary>
public enum QuestType
{
    LoginD0,
    RewardVideoD0,
    CardCountD0,
    BasicD0,
    FirstWinW0,
    WinRankD1,
    GoWhiteW1,
    VessokD2,
    CatchPigD2,
    WinTournamentW2,
}

/// <summary>The quests of the day and of the week.</summary>
public sealed class QuestRecord : IAwaiting
{
    /// <summary>By <see cref="QuestType"/>.</summary>
    public Quest[] Quests { get; set; } = [.. Enum.GetValues<QuestType>().Select(static _ => new Quest())];

    /// <summary>The reward for having done them all.</summary>
    public Quest All { get; set; } = new();

    /// <summary>The last tier of the guild whose quests are asked for today: a higher rank adds its own from the next day on.</summary>
    public int Tier { get; set; }

    /// <summary>The day before, for claims that come some minutes late.</summary>
    public Day? Before { get; set; }
    public long TsNextDaily { get; set; }
    public long TsNextWeekly { get; set; }
    public int GuildPigSkin { get; set; }

    /// <summary>All that were ever watched for a reward.</summary>
    public int VideoCount { get; set; }

    internal Day Today => new([.. Quests], All, Tier);

    void IAwaiting.Correct(Clock clock) => (TsNextDaily, TsNextWeekly) = (Clock.Awaited(TsNextDaily, clock.Now), Clock.Awaited(TsNextWeekly, clock.Now, 7 * Clock.Day));

    public void CountQuest(QuestType quest, int count = 1)
    {
        Quests[(int)quest].Count += count;
        VideoCount += quest == QuestType.RewardVideoD0 ? count : 0;
    }

    /// <summary>The quests of one day.</summary>
    public sealed record Day(Quest[] Quests, Quest All, int Tier);

    public sealed class Quest
    {
        public int Count { get; set; }
        public bool IsDone { get; set; }
        public bool IsDoneNormal { get; set; }
        public bool IsDoneX2 { get; set; }
    }
}

public static partial class PlayerRecords
{
    public static readonly Document<QuestRecord> Quest = new("quest", QuestJson.Default.QuestRecord);

    internal static readonly OwnPart[] QuestParts =
    [
        Quest.Part(Key.UserHunterGuild, static x => Map((Key.PigSkin, x.GuildPigSkin))),
        Quest.Part(Key.UserDailyQuest, Quests),
    ];

    /// <summary>Each quest has a counter with its done flag behind it, and two flags for the rewards taken.</summary>
    private static Dictionary<byte, object?> Quests(QuestRecord x)
    {
        var map = Map((QuestKey.Tier, x.Tier), (Key.AllDIsDone, x.All.IsDone), (Key.TsNextDaily, x.TsNextDaily), (Key.TsNextWeekly, x.TsNextWeekly));
        for (int i = 0; i < x.Quests.Length; i++)
        {
            map[(byte)(Key.LoginD0 + (2 * i))] = x.Quests[i].Count;
            map[(byte)(Key.LoginD0IsDone + (2 * i))] = x.Quests[i].IsDone;
            map[(byte)(2 * i)] = x.Quests[i].IsDoneNormal;
            map[(byte)((2 * i) + 1)] = x.Quests[i].IsDoneX2;
        }

        map[QuestKey.AllIsDoneNormal] = x.All.IsDoneNormal;
        map[QuestKey.AllIsDoneX2] = x.All.IsDoneX2;
        return map;
    }
}

[JsonSerializable(typeof(QuestRecord))]
internal sealed partial class QuestJson : JsonSerializerContext;
