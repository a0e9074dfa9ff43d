/*
 * Turns paid daily quests into day rewards, on top of the goal handling in DailyGoals. ClaimQuest
 * pays a quest and has OnClaimed look whether the day is now complete; if so, History gains an
 * entry, whose reward ClaimDay pays later. History thus lists completed days, not calendar days:
 * its first entry stands for reward day 1, whenever it was earned. Entries still false yield their
 * gifts through RestOf. Staff are told the noted claims, not History.
 */
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The challenges of the new year: some quests a day, and a reward for each day on which all of them were done.</summary>
internal sealed class NewYear(GameServer server) : DailyGoals(server, TimedEvent.NewYearChallenges, Key.NewYearChallenges)
{
    private static readonly Document<GoalRecord> Record = new("new_year", GoalJson.Default.GoalRecord);

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.NewYearChallengesRequestInfo, Answer, IsForViewers: true),
        new(OperationCode.NewYearChallengesClaimDailyQuest, ClaimQuest),
        new(OperationCode.NewYearChallengesClaimFinalReward, ClaimDay),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetEventNewYearChallenges, TellClaims),
        new(AdminToolCommand.GetChallengesEventStatistic, r => AnswerTotals(r, static rows => new()
        {
            ["dailyQuests"] = Group(rows.Where(static t => t.Name.Length > 0).GroupBy(static t => t.Name), static g => g.Key, static g => Group(g, static t => $"Day {t.Day}", static t => t.Count)),
            ["rewardsClaimed"] = Group(rows.Where(static t => t.Name.Length == 0), static t => $"Day {t.Day}", static t => t.Count),
        })),
    ];

    protected override EventPlan Plan => new(TimedEvent.NewYearChallenges, TimeSpan.FromDays(8)) { Goals = ConfigGameType.NewYearChallengesConfigVersion, Ended = TimeSpan.FromDays(1), Pause = TimeSpan.FromDays(1) };
    protected override Document<GoalRecord> Document => Record;
    protected override Letter RestLetter => new("mailbox_newyear_rest_title", "mailbox_newyear_rest_content", "newyear rest");

    protected override EventGoal[] ReadGoals(ConfigJson table) => EventGoal.ReadQuests(table);

    /// <summary>There are fewer rewards than the event has days, so a player who misses one can still take them all.</summary>
    private (int Day, Gift[] Rewards)[] DaysOf(GoalRecord record) => ReadGoals(record.Season, EventGoal.ReadDays);

    protected override JsonObject Describe(Account account, GoalRecord record) => new()
    {
        ["DailyHistory"] = new JsonArray([.. record.History.Select(static (isClaimed, i) => (JsonNode?)new JsonObject { ["day"] = i + 1, ["isClaimedLastReward"] = isClaimed })]),
        ["TodayQuests"] = new JsonArray([.. Goals.Select(g => (JsonNode?)new JsonObject
        {
            // The count is capped for display: 7 hands towards a goal of 5 are told as 5.
            ["id"] = g.Id, ["achievedCount"] = Math.Min(g.GoalCount, CountOf(account, record, g)), ["isClaimed"] = record.Claimed.Contains(g.Id),
        })]),
    };

    /// <summary>A day counts once all its quests are paid.</summary>
    protected override void OnClaimed(GoalRecord record)
    {
        // The first test stops History at the number of configured rewards: with five of them, a
        // sixth completed day adds nothing. The goals are those of the record's own season, which
        // need not be the current one.
        if (record.History.Count < DaysOf(record).Length && GoalsOf(record.Season).All(g => record.Claimed.Contains(g.Id)))
        {
            record.History.Add(false);
        }
    }

    /// <summary>The gifts of the days that counted.</summary>
    protected override IEnumerable<Gift> RestOf(GoalRecord record)
    {
        var days = DaysOf(record);
        // The position in History plus one is the reward's day: [true, false, false] yields the
        // gifts of days 2 and 3. A day that is no longer configured gives a default tuple with
        // null rewards, hence the empty fallback.
        return record.History.Index().Where(static h => !h.Item).SelectMany(h => Array.Find(days, d => d.Day == h.Index + 1).Rewards ?? []);
    }

    private void ClaimQuest(Request request)
    {
        OnClaimed(Claim(request, request.Text(ClaimKey.Id, 50)));
        Answer(request);
    }

    private void ClaimDay(Request request)
    {
        var (account, day) = (request.Account, request.Get<int>(ClaimKey.Day));
        var record = Today(account);
        var days = DaysOf(record);
        // The order matters: the range test comes before History is indexed, which would throw on
        // day 0 or on a day not yet earned. With two completed days, day 3 is answered as not
        // existing. The test against the configured days also makes sure that the lookup of the
        // gifts below finds a real entry.
        var why = !IsOpen ? NewYearChallengesReturnCode.Expired
            : day < 1 || day > record.History.Count || !Array.Exists(days, d => d.Day == day) ? NewYearChallengesReturnCode.NotExitsDay
            : record.History[day - 1] ? NewYearChallengesReturnCode.Claimed
            : NewYearChallengesReturnCode.Ok;
        if (why != NewYearChallengesReturnCode.Ok)
        {
            // What follows relies on Refuse not returning, for nothing below checks again before
            // the gifts are given.
            Refuse(account, (short)why);
        }

        var gifts = Array.Find(days, d => d.Day == day).Rewards;
        record = account.Edit(Document);
        record.History[day - 1] = true;
        // The claim is noted with its day and gifts but with counts of 0, as a day has no goal of
        // its own to measure.
        Note(record, new("", "", day, 0, 0, gifts, Server.Clock.Utc));
        Server.Get<Gifts>().Give(account, gifts, $"newyear day {day}");
        Answer(request);
    }

    private static void TellClaims(Request request)
    {
        var claims = Staff.Target(request).Read(Record).Claims;
        if (claims.Count == 0)
        {
            throw new RefusedException((short)NewYearChallengesReturnCode.PlayerDataNull);
        }

        // Quest claims and day claims share one list and are told apart by the length of their id:
        // a quest's has characters, a day's has none.
        var told = new JsonObject
        {
            ["questsClaimed"] = new JsonArray([.. claims.Where(static c => c.Id.Length > 0).Select(static c => (JsonNode?)new JsonObject
            {
                ["id"] = c.Id, ["questType"] = (int)KindOf(c.Type), ["day"] = c.Day, ["achievedCount"] = c.AchievedCount, ["goalCount"] = c.GoalCount, ["timeClaim"] = c.Time, ["rewards"] = Describe(c.Rewards),
            })]),
            ["daysClaimed"] = new JsonArray([.. claims.Where(static c => c.Id.Length == 0).Select(static c => (JsonNode?)new JsonObject { ["day"] = c.Day, ["rewards"] = Describe(c.Rewards), ["timeClaim"] = c.Time })]),
        };
        request.Answer(0, new() { [Key.NewYearChallenges] = told.ToJsonString() });
    }

    /// <summary>
    /// The last arm takes whatever is not named above, so a new quest type is told to staff as a
    /// video until it gets an arm of its own.
    /// </summary>
    private static EventQuestType KindOf(string type) => type switch
    {
        "hands" => EventQuestType.PlayPublicMatch,
        "wins" => EventQuestType.WinPublicMatch,
        "ranked" => EventQuestType.FinishFirstInRankedPlay,
        "pigs" => EventQuestType.CatchPig,
        _ => EventQuestType.WatchVideo,
    };
}
