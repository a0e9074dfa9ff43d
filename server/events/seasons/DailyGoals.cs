using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// An event with goals that begin anew at midnight UTC. They count what the player's record counts anyway, from where it stood when the
/// day began. Whoever is there is told each step.
/// </summary>
internal abstract class DailyGoals(GameServer server, TimedEvent timed, byte key) : Feature(server)
{
    private static readonly Dictionary<string, Func<Account, long>> Counters = new()
    {
        ["hands"] = static a => a.Read(PlayerRecords.Achievement).BattleCount,
        ["wins"] = static a => a.Read(PlayerRecords.Achievement).FirstWin,
        ["pigs"] = static a => a.Read(PlayerRecords.Achievement).CatchPig,
        ["ranked"] = static a => a.Read(PlayerRecords.Statistic).RankWin,
        ["videos"] = static a => a.Read(PlayerRecords.Quest).VideoCount,
        ["gems"] = static a => a.Read(PlayerRecords.Achievement).SpendGem,
    };

    /// <summary>What each player who is there was told last.</summary>
    private readonly Dictionary<Account, string> told = [];

    public override IEnumerable<EventPlan> Events => [Plan with { Tell = (account, info) => info[key] = told[account] = Tell(account) }];

    protected abstract EventPlan Plan { get; }
    protected abstract Document<GoalRecord> Document { get; }
    protected abstract EventGoal[] Goals { get; }

    /// <summary>Claims are taken as long as the results can be seen.</summary>
    protected bool IsOpen => Season is { Phase: EventPhase.Running or EventPhase.Ended, IsRepairing: false };

    private Season? Season => Server.Get<Timetable>().Current(timed);

    public override void OnLeave(Account account) => told.Remove(account);

    public override void OnMinute() => Server.Each(Server.Online, Follow);

    /// <summary>Something was counted: if it moves a goal, the player hears of it.</summary>
    public void Follow(Account account)
    {
        if (account.IsOnline && IsOpen && told.GetValueOrDefault(account) != Tell(account))
        {
            Server.Get<Timetable>().Tell(timed, account);
        }
    }

    protected abstract JsonObject Describe(Account account, GoalRecord record);

    protected string Tell(Account account) => Describe(account, Today(account)).ToJsonString();

    protected GoalRecord Today(Account account)
    {
        var (known, season, utc) = (account.Read(Document), Season?.Number ?? 0, Server.Clock.Utc);
        long stop = Season?.Times.Stop ?? long.MaxValue;

        // The last day stays until the results are gone, so that what was reached on it can be taken.
        var (day, isOver) = (Math.Min(utc, stop - 1) / Clock.Day, stop <= utc);
        bool isSameDay = known.Season == season && known.Day == day;
        if (isSameDay && isOver == (known.Until != null))
        {
            return known;
        }

        var (record, counts) = (account.Edit(Document), Counters.ToDictionary(static c => c.Key, c => c.Value(account)));
        record.Until = isOver ? counts : null;
        if (!isSameDay)
        {
            (record.History, record.Season) = (record.Season == season ? record.History : [], season);
            (record.Day, record.Claimed, record.From) = (day, [], counts);
        }

        return record;
    }

    /// <summary>What counts after the end of a season is no step of it any more.</summary>
    protected static int CountOf(Account account, GoalRecord record, EventGoal goal) =>
        Counters.TryGetValue(goal.Type, out var counter)
            ? (int)Math.Clamp((record.Until?.GetValueOrDefault(goal.Type) ?? counter(account)) - record.From.GetValueOrDefault(goal.Type), 0, int.MaxValue)
            : 0;

    /// <summary>Pays a goal, or says why not.</summary>
    /// <param name="codes">How the event calls it: over, claimed, unknown, not reached.</param>
    protected GoalRecord Claim(Request request, string id, (short Expired, short Claimed, short Unknown, short NotEnough) codes)
    {
        var (account, goal) = (request.Account, Array.Find(Goals, g => g.Id == id));
        var known = Today(account);
        short why = !IsOpen ? codes.Expired
            : goal == null ? codes.Unknown
            : known.Claimed.Contains(id) ? codes.Claimed
            : CountOf(account, known, goal) < goal.GoalCount ? codes.NotEnough
            : (short)0;
        if (why != 0)
        {
            Refuse(account, why);
        }

        var record = account.Edit(Document);
        record.Claimed.Add(id);
        Server.Get<Gifts>().Give(account, goal!.Rewards, $"{timed.Name} {id}");
        return record;
    }

    /// <summary>The player has seen something else than what is: the truth comes along.</summary>
    protected void Refuse(Account account, short why)
    {
        Server.Post(() => Server.Get<Timetable>().Tell(timed, account));
        throw new RefusedException(why);
    }

    protected void Answer(Request request)
    {
        var answer = request.Account.Changes.ToFly();
        answer[key] = told[request.Account] = Tell(request.Account);
        request.Answer(0, answer);
    }
}

internal sealed class GoalRecord
{
    public int Season { get; set; }

    /// <summary>Since 1970, by true UTC.</summary>
    public long Day { get; set; }

    /// <summary>How the counters stood when it began.</summary>
    public Dictionary<string, long> From { get; set; } = [];

    /// <summary>How they stood at the end of the season; none while it runs.</summary>
    public Dictionary<string, long>? Until { get; set; }
    public List<string> Claimed { get; set; } = [];

    /// <summary>The days on which everything was done; true where their own reward was taken.</summary>
    public List<bool> History { get; set; } = [];
}

[JsonSerializable(typeof(GoalRecord))]
internal sealed partial class GoalJson : JsonSerializerContext;
