/*
 * Counts the pigs that players catch in a season, pays milestones on the way and mails rewards for
 * the final places. The season's board holds the pig totals, while HuntRecord holds only which
 * milestones were claimed. CountPigs raises the total and tells the player; Claim compares that
 * total with a milestone and pays it. When RecordOf meets a record of another season, it starts a
 * new one and mails what was reached but not claimed, so unclaimed milestones are paid on the
 * first look after the season changes.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Server;

/// <summary>The hunt: a player who beats 2s with a special combination catches pigs. They count for a season, with milestones on the way.</summary>
internal sealed class Hunt(GameServer server) : Feature(server)
{
    /// <summary>What a player catches on average.</summary>
    private const double PigsAHand = 0.063;

    /// <summary>How long the results can be seen. Meanwhile clients ask for this season as the one before.</summary>
    private static readonly TimeSpan Results = TimeSpan.FromMinutes(15);

    public override IReadOnlyList<Operation> Operations =>
    [
        new(OperationCode.MilestoneRewardsRequestInfo, r => r.Answer(0, new() { [Key.MilestoneRewards] = Describe(r.Account) }), IsForViewers: true),
        new(OperationCode.MilestoneRewardsClaim, Claim),
    ];

    public override IEnumerable<EventPlan> Events =>
    [
        new(TimedEvent.Krostel, TimeSpan.FromDays(6))
        {
            // Announced and Ended add up to exactly one day, 23 h 45 min and 15 min, and still do
            // if Results changes. Each reward row stands for one place.
            Announced = TimeSpan.FromDays(1) - Results, Ended = Results, Places = Rewards.Length, Pay = Pay, Goals = ConfigGameType.MilestoneRewardsConfigVersion,
            Tell = (account, info) => info[Key.MilestoneRewards] = Describe(account), Changed = _ => OnMinute(),
        },
    ];

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands => [new("pigs PLAYER N", "let a player hunt so many pigs more this season, which the table tells", Count)];

    /// <summary>
    /// Reads the first row of Content, so the table must have one.
    /// </summary>
    private KrostelSeasonFinalRewardItem[] Rewards =>
        Server.Get<Configuration>().Read(ConfigGameType.KrostelSeasonFinalRewardConfigVersion, static d => KrostelSeasonFinalRewardItem.Keys.Build(d.Rows("Content")[0].Rows("Rewards")));

    private Season? Season => Server.Get<Timetable>().Current(TimedEvent.Krostel);

    /// <summary>A player has caught pigs: the table shows it.</summary>
    public void CountPigs(Account account, int pigs)
    {
        // Pigs caught outside the running phase, or during a repair, are dropped and not made up
        // for later.
        if (Season is not { Phase: EventPhase.Running, IsRepairing: false })
        {
            return;
        }

        var board = Server.Get<Timetable>().Board(TimedEvent.Krostel);
        // Capped because the total is sent as an int below and PigsOf casts it to one.
        long total = Math.Min(int.MaxValue, board.ScoreOf(account) + pigs);
        board.Reach(account, total);
        // The place is read after Reach so that it includes this catch, and it counts from 0. Here
        // the key carries an array of gain, total and place, whereas in the info answer the same
        // key carries the JSON text from Describe.
        account.Raise(EventCode.OnPlayerInfomationChange, new() { [Key.MilestoneRewards] = new object?[] { pigs, (int)total, board.Of(account)!.Place } });
    }

    public override void OnMinute() => Company.Collect(Server, TimedEvent.Krostel, PigsAHand);

    private string? Count(string[] words)
    {
        // NumberStyles.None takes digits only, so "-5" and "+5" are refused and a total can't be
        // lowered this way.
        if (words is not [var who, var count] || Server.Accounts.Find(who) is not { } account || !int.TryParse(count, NumberStyles.None, CultureInfo.InvariantCulture, out int pigs))
        {
            return null;
        }

        CountPigs(account, pigs);
        // Reads the board again instead of repeating the input, so the reply shows the total after
        // the cap. Without a place on the board, the hunt is reported as not running.
        return Server.Get<Timetable>().Board(TimedEvent.Krostel).Of(account) is { } place ? $"{account.DisplayName}: {place.Score} pigs, place {place.Place + 1}" : "The hunt does not run.";
    }

    private HuntRecord RecordOf(Account account)
    {
        int season = Season?.Number ?? 0;
        var known = account.Read(HuntRecord.Document);
        if (known.Season != season)
        {
            // Both are kept before the reset overwrites them, as PayRest needs the old season and
            // its claims.
            var (last, claimed) = (known.Season, known.Claimed);
            var record = account.Edit(HuntRecord.Document);
            (record.Season, record.Claimed) = (season, []);
            // Comes after the record has got its new season: a further call then finds the seasons
            // equal and pays nothing twice.
            PayRest(account, last, claimed);
        }

        return account.Read(HuntRecord.Document);
    }

    /// <summary>The milestones that a player reached in an earlier season and didn't claim come by mail.</summary>
    private void PayRest(Account account, int season, SortedDictionary<int, long> claimed)
    {
        // Names the season, because the current board holds other totals.
        long pigs = Server.Get<Timetable>().Board(TimedEvent.Krostel, season: season).ScoreOf(account);
        // With milestones at 10, 30 and 60, a total of 40 and the first one claimed, only the
        // gifts of the second are sent. Milestone ids have to be whole numbers, or the parsing
        // throws.
        var gifts = Server.Get<Timetable>().ReadGoals(TimedEvent.Krostel, season, EventGoal.ReadMilestones)
            .Where(g => g.GoalCount <= pigs && !claimed.ContainsKey(int.Parse(g.Id, CultureInfo.InvariantCulture))).SelectMany(static g => g.Rewards);
        Unclaimed.Send(Server, account, new("mailbox_hunt_rest_title", "mailbox_hunt_rest_content", $"Hunt milestones {season}") { Replaces = [("$season", $"{season}")], Gifts = gifts });
    }

    private int PigsOf(Account account) => (int)Server.Get<Timetable>().Board(TimedEvent.Krostel).ScoreOf(account);

    /// <summary>
    /// More than a read: through RecordOf, the first call in a new season resets the record and may
    /// send mail.
    /// </summary>
    private string Describe(Account account) => new JsonObject
    {
        ["pigCount"] = PigsOf(account),
        ["listMilestoneClaimed"] = new JsonArray([.. RecordOf(account).Claimed.Select(static c => (JsonNode?)new JsonObject { ["id"] = c.Key, ["time"] = c.Value })]),
    }.ToJsonString();

    private void Claim(Request request)
    {
        var (account, id) = (request.Account, request.Get<int>(ClaimKey.Id));
        // Ids are compared as text, so 7 finds "7" but not "07".
        var goal = Array.Find(Server.Get<Configuration>().Read(ConfigGameType.MilestoneRewardsConfigVersion, EventGoal.ReadMilestones), g => g.Id == $"{id}");
        // Claims are taken only while the season runs; what is left goes through PayRest. The test
        // for a missing goal has to come before its GoalCount is read.
        var why = Season is not { Phase: EventPhase.Running, IsRepairing: false } ? MilestoneRewardsReturnCode.Expired
            : goal == null ? MilestoneRewardsReturnCode.IdNotExits
            : RecordOf(account).Claimed.ContainsKey(id) ? MilestoneRewardsReturnCode.Claimed
            : PigsOf(account) < goal.GoalCount ? MilestoneRewardsReturnCode.NotEnoughGoalCount
            : MilestoneRewardsReturnCode.Ok;
        if (why != MilestoneRewardsReturnCode.Ok)
        {
            throw new RefusedException((short)why);
        }

        // RecordOf has run in the checks above, so this entry lands in the record of the current
        // season. It is made before the gift is given, and Describe below then lists it as
        // claimed.
        account.Edit(HuntRecord.Document).Claimed[id] = Server.Clock.Now;
        Server.Get<Gifts>().Give(account, goal!.Rewards, $"Hunt {id}");
        var answer = account.Changes.ToFly();
        answer[Key.MilestoneRewards] = Describe(account);
        request.Answer(0, answer);
    }

    private void Pay(Account account, EventPlace place)
    {
        // The reward's Id is matched with the place counted from 0, so Id 0 pays the winner, whose
        // mail says rank 1. A place without a row gets no mail.
        if (Array.Find(Rewards, r => r.Id == place.Place) is { } reward)
        {
            Server.Get<Mail>().Send(
                new("mailbox_krostel_event_title", "mailbox_krostel_event_content", $"Hunt season {place.Season}")
                {
                    Replaces = [("$season", $"{place.Season}"), ("$rank", $"{place.Place + 1}"), ("$score", $"{place.Score}")],
                    Gifts =
                    [
                        new(GiftType.Coin, (int)Math.Min(int.MaxValue, reward.CoinReward)), new(GiftType.Gem, reward.GemReward),
                        new(GiftType.PigSkin, reward.PigSkinReward), new(GiftType.Key, reward.KeyReward),
                    ],
                },
                account);
        }
    }
}

/// <summary>
/// Holds no pig count; changing a total means changing the board.
/// </summary>
internal sealed class HuntRecord
{
    public static readonly Document<HuntRecord> Document = new("hunt", HuntJson.Default.HuntRecord);

    /// <summary>
    /// 0 when the record was last used without a current season, or not yet used.
    /// </summary>
    public int Season { get; set; }

    /// <summary>The milestones that were paid, and when by the server's clock.</summary>
    public SortedDictionary<int, long> Claimed { get; set; } = [];
}

[JsonSerializable(typeof(HuntRecord))]
internal sealed partial class HuntJson : JsonSerializerContext;
