using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The quests of the day and of the week.</summary>
public sealed class UserDailyQuest
{
    public static readonly RecordMap<UserDailyQuest> Keys = MakeKeys();

    /// <summary>Tier and number of the mission that each quest counts for.</summary>
    private static readonly (int Tier, int Id)[] Missions = [(0, 0), (0, 1), (0, 2), (0, 3), (0, 4), (1, 0), (1, 1), (2, 0), (2, 1), (2, 2)];

    public UserDailyQuest() => Quests =
        [LoginD0, RewardVideoD0, CardCountD0, BasicD0, FirstWinW0, WinRankD1, GoWhiteW1, VessokD2, CatchPigD2, WinTournamentW2];

    public Quest LoginD0 { get; } = new();
    public Quest RewardVideoD0 { get; } = new();
    public Quest CardCountD0 { get; } = new();
    public Quest BasicD0 { get; } = new();
    public Quest FirstWinW0 { get; } = new();
    public Quest WinRankD1 { get; } = new();
    public Quest GoWhiteW1 { get; } = new();
    public Quest VessokD2 { get; } = new();
    public Quest CatchPigD2 { get; } = new();
    public Quest WinTournamentW2 { get; } = new();

    /// <summary>All of them, in the order of their keys.</summary>
    public Quest[] Quests { get; }

    /// <summary>The last tier of the guild whose quests count for the reward for all of them today. The rank may be higher by now.</summary>
    public int Tier { get; set; } = int.MaxValue;
    public long TsNextDaily { get; set; }
    public long TsNextWeekly { get; set; }

    /// <summary>How far the player is in a mission of the hunter guild; none for the one that asks for all others.</summary>
    public Quest? Of(THGMissionItem mission) =>
        !mission.IsAll && Array.IndexOf(Missions, (mission.MainHunterGuildType, mission.Id)) is >= 0 and int place ? Quests[place] : null;

    /// <summary>The times of the next quests stay.</summary>
    public void Reset()
    {
        foreach (var quest in Quests)
        {
            (quest.Count, quest.IsDone, quest.IsDoneNormal, quest.IsDoneX2) = (0, false, false, false);
        }
    }

    /// <summary>The keys of a quest: a counter with its done flag right behind it, and in another range two flags for the rewards.</summary>
    private static RecordMap<UserDailyQuest> MakeKeys()
    {
        var keys = new RecordMap<UserDailyQuest>();
        for (int i = 0; i < new UserDailyQuest().Quests.Length; i++)
        {
            int place = i;
            keys.Int((byte)(Code.LoginD0 + (2 * i)), r => r.Quests[place].Count, (r, v) => r.Quests[place].Count = v)
                .Bool((byte)(Code.LoginD0IsDone + (2 * i)), r => r.Quests[place].IsDone, (r, v) => r.Quests[place].IsDone = v)
                .Bool((byte)(2 * i), r => r.Quests[place].IsDoneNormal, (r, v) => r.Quests[place].IsDoneNormal = v).OrKept()
                .Bool((byte)((2 * i) + 1), r => r.Quests[place].IsDoneX2, (r, v) => r.Quests[place].IsDoneX2 = v).OrKept();
        }

        return keys
            .Int(QuestKey.Tier, static r => r.Tier, static (r, v) => r.Tier = v).OrKept()
            .Long(Code.TsNextDaily, static r => r.TsNextDaily, static (r, v) => r.TsNextDaily = v)
            .Long(Code.TsNextWeekly, static r => r.TsNextWeekly, static (r, v) => r.TsNextWeekly = v);
    }

    public sealed class Quest
    {
        public int Count { get; set; }

        /// <summary>Reached.</summary>
        public bool IsDone { get; set; }

        /// <summary>The usual reward was taken.</summary>
        public bool IsDoneNormal { get; set; }

        /// <summary>The doubled reward was taken.</summary>
        public bool IsDoneX2 { get; set; }
    }
}
