/*
 * Counts the gems a player spends in a day against tiers and pays each tier on a claim, with the
 * goal handling taken from DailyGoals. Spend and OnReached feed a total for the whole server, kept
 * apart from the players' own records and read only by the staff statistic. A player's progress
 * comes from CountOf, so changing the total does not touch what can be claimed.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>Players who spend gems during the event get something back, each day anew.</summary>
internal sealed class SpentGems(GameServer server) : DailyGoals(server, TimedEvent.SpendGems, Key.EventSpendGems)
{
    /// <summary>
    /// The name under which the day's gems are summed. The other rows of the statistic are tiers,
    /// so no tier may have it as its id.
    /// </summary>
    private const string Total = "";

    private static readonly Document<GoalRecord> Record = new("spent_gems", GoalJson.Default.GoalRecord);

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.EventSpendGemsRequestInfo, Answer, IsForViewers: true),
        new(OperationCode.EventSpendGemsClaimTier, ClaimTier),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands =>
    [
        new(AdminToolCommand.GetEventSpendGems, TellClaims),
        new(AdminToolCommand.GetEventSpendGemsStatistic, r => AnswerTotals(r, static rows => new()
        {
            ["Tiers"] = Group(rows.Where(static t => t.Name != Total).GroupBy(static t => t.Day), static g => $"Day {g.Key}", static g => Group(g, static t => t.Name, static t => t.Count)),
            ["Days"] = Group(rows.Where(static t => t.Name == Total), static t => $"Day {t.Day}", static t => t.Count),
        })),
    ];

    protected override EventPlan Plan => new(TimedEvent.SpendGems, TimeSpan.FromDays(4)) { Goals = ConfigGameType.EventSpendGemsConfigVersion, Ended = TimeSpan.FromDays(1), Pause = TimeSpan.FromDays(1) };
    protected override Document<GoalRecord> Document => Record;
    protected override Letter RestLetter => new("mailbox_gems_rest_title", "mailbox_gems_rest_content", "gems rest");

    /// <summary>Somebody has spent gems.</summary>
    public void Spend(int gems)
    {
        if (IsRunning)
        {
            // OnReached passes only the step from the tier below: with tiers at 100 and 300 it
            // adds 100 and then 200, so the total ends at 300, not 400.
            CountTotal(Total, DayOf(Server.Clock.Utc / Clock.Day), gems);
        }
    }

    protected override EventGoal[] ReadGoals(ConfigJson table) => EventGoal.ReadTiers(table, "gems");

    /// <summary>
    /// Any tier would do for the day's sum, as they all count gems; with none configured it is 0.
    /// It is told uncapped: 250 spent shows as 250 here, but as 100 of 100 and 250 of 300 in the
    /// tiers.
    /// </summary>
    protected override JsonObject Describe(Account account, GoalRecord record) => new()
    {
        ["todaySpendGems"] = Goals is [var first, ..] ? CountOf(account, record, first) : 0,
        ["tiers"] = new JsonArray([.. Goals.Select(g => (JsonNode?)new JsonObject
        {
            // Tier ids must be whole numbers in text: one that is not makes the entire description
            // fail.
            ["tier"] = int.Parse(g.Id, CultureInfo.InvariantCulture), ["achievedCount"] = Math.Min(g.GoalCount, CountOf(account, record, g)), ["isClaimed"] = record.Claimed.Contains(g.Id),
        })]),
    };

    /// <summary>The tiers lie one above the other.</summary>
    protected override void OnReached(EventGoal goal) => Spend(goal.GoalCount - (Goals.TakeWhile(g => g.Id != goal.Id).LastOrDefault()?.GoalCount ?? 0));

    private static void TellClaims(Request request) => request.Answer(0, new()
    {
        [Key.EventSpendGems] = new JsonObject
        {
            ["TierClaimed"] = new JsonArray([.. Staff.Target(request).Read(Record).Claims.Select(static c => (JsonNode?)new JsonObject
            {
                ["tier"] = int.Parse(c.Id, CultureInfo.InvariantCulture), ["day"] = c.Day, ["achievedCount"] = c.AchievedCount, ["goalCount"] = c.GoalCount, ["timeClaim"] = c.Time, ["rewards"] = Describe(c.Rewards),
            })]),
        }.ToJsonString(),
    });

    private void ClaimTier(Request request)
    {
        // The id comes as a byte and is turned into the text that goals are known by, so tiers
        // above 255 cannot be claimed.
        Claim(request, $"{request.Get<byte>(ClaimKey.Id)}");
        Answer(request);
    }
}
