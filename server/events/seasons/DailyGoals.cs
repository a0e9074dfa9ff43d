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

    private const int MostClaims = 200;
    private const int Participants = 30;

    /// <summary>What each player who is there was told last.</summary>
    private readonly Dictionary<Account, string> told = [];

    public override IEnumerable<EventPlan> Events => [Plan with { Tell = (account, info) => info[key] = DescribeNow(account), Changed = _ => Accompany() }];

    protected abstract EventPlan Plan { get; }
    protected abstract Document<GoalRecord> Document { get; }

    /// <summary>What a player has reached and didn't claim comes with it.</summary>
    protected abstract Letter RestLetter { get; }

    /// <summary>Those of the season at hand.</summary>
    protected EventGoal[] Goals => GoalsOf(Season?.Number ?? 0);

    /// <summary>Claims are taken as long as the results can be seen.</summary>
    protected bool IsOpen => Season is { Phase: EventPhase.Running or EventPhase.Ended, IsRepairing: false };

    protected bool IsRunning => Season is { Phase: EventPhase.Running, IsRepairing: false };

    private Season? Season => Server.Get<Timetable>().Current(timed);

    public override void OnLeave(Account account) => told.Remove(account);

    public override void OnMinute()
    {
        Server.Each(Server.Online, OnCounted);
        Accompany();
    }

    /// <summary>If it moves a goal, the player hears of it.</summary>
    public override void OnCounted(Account account)
    {
        if (account.IsOnline && IsOpen && told.GetValueOrDefault(account) != Describe(account))
        {
            Server.Get<Timetable>().TellEvent(timed, account);
        }
    }

    protected abstract JsonObject Describe(Account account, GoalRecord record);

    protected abstract EventGoal[] ReadGoals(ConfigJson table);

    protected EventGoal[] GoalsOf(int season) => ReadGoals(season, ReadGoals);

    /// <inheritdoc cref="Timetable.ReadGoals"/>
    protected T ReadGoals<T>(int season, Func<ConfigJson, T> read) => Server.Get<Timetable>().ReadGoals(timed, season, read);

    protected string Describe(Account account) => Describe(account, Today(account)).ToJsonString();

    /// <summary>For an answer or an event. Of who is away, as when staff look at the game as a player, nothing is held.</summary>
    private string DescribeNow(Account account)
    {
        string now = Describe(account);
        if (account.IsOnline)
        {
            told[account] = now;
        }

        return now;
    }

    protected GoalRecord Today(Account account)
    {
        var (known, season, utc) = (account.Read(Document), Season?.Number ?? 0, Server.Clock.Utc);
        var (start, stop) = Season is { Times: var times } ? (times.Start, times.Stop) : (0, long.MaxValue);

        // What was done before the start, be it on the same day, belongs to no day of the season. The last day stays until the results are gone, so
        // that what was reached on it can be taken.
        var (day, isOver) = (utc < start ? 0 : Math.Min(utc, stop - 1) / Clock.Day, stop <= utc);
        bool isSameDay = known.Season == season && known.Day == day;

        // A clock that is behind for a moment brings no earlier day back.
        bool isBehind = known.Season == season && day < known.Day && !Server.Clock.IsSteady;
        if (isBehind || (isSameDay && isOver == (known.Until != null)))
        {
            return known;
        }

        var (record, counts) = (account.Edit(Document), Counters.ToDictionary(static c => c.Key, c => c.Value(account)));
        if (!isSameDay)
        {
            PayRest(account, record, isLast: record.Season != season);
        }

        record.Until = isOver ? counts : null;
        if (!isSameDay)
        {
            (record.History, record.Season) = (record.Season == season ? record.History : [], season);
            (record.Day, record.Claimed, record.From) = (day, [], counts);
        }

        return record;
    }

    /// <summary>What a player has reached on a day that is over, and didn't claim, comes by mail.</summary>
    private void PayRest(Account account, GoalRecord record, bool isLast)
    {
        if (Server.Get<Tables>().Computers.Has(account))
        {
            return;
        }

        // Day 0 was before the start.
        EventGoal[] rest = [.. GoalsOf(record.Season).Where(g => record.Day > 0 && !record.Claimed.Contains(g.Id) && CountOf(account, record, g) >= g.GoalCount)];
        record.Claimed.AddRange(rest.Select(static g => g.Id));
        if (rest.Length > 0)
        {
            OnClaimed(record);
        }

        var gifts = rest.SelectMany(static g => g.Rewards).Concat(isLast ? RestOf(record) : []);
        Unclaimed.Send(Server, account, RestLetter with { Gifts = gifts });
    }

    /// <summary>A player has got what a goal pays, or several.</summary>
    protected virtual void OnClaimed(GoalRecord record)
    {
    }

    /// <summary>What else is left at the end of a season.</summary>
    protected virtual IEnumerable<Gift> RestOf(GoalRecord record) => [];

    /// <summary>The progress in the season: what is counted after its end no longer belongs to it.</summary>
    protected static int CountOf(Account account, GoalRecord record, EventGoal goal) =>
        Counters.TryGetValue(goal.Type, out var counter)
            ? (int)Math.Clamp((record.Until?.GetValueOrDefault(goal.Type) ?? counter(account)) - record.From.GetValueOrDefault(goal.Type), 0, int.MaxValue)
            : 0;

    /// <summary>Pays a goal, or says why not: all these events do so with the same numbers.</summary>
    protected GoalRecord Claim(Request request, string id)
    {
        var (account, goal) = (request.Account, Array.Find(Goals, g => g.Id == id));
        var known = Today(account);
        var why = !IsOpen ? NewYearChallengesReturnCode.Expired
            : goal == null ? NewYearChallengesReturnCode.IdQuestIsNull
            : known.Claimed.Contains(id) ? NewYearChallengesReturnCode.Claimed
            : CountOf(account, known, goal) < goal.GoalCount ? NewYearChallengesReturnCode.NotEnoughGoalCount
            : NewYearChallengesReturnCode.Ok;
        if (why != NewYearChallengesReturnCode.Ok)
        {
            Refuse(account, (short)why);
        }

        return Take(account, goal!, CountOf(account, known, goal!));
    }

    /// <summary>A computer player has reached a goal.</summary>
    protected virtual void OnReached(EventGoal goal)
    {
    }

    /// <summary>Computer players take part, now and then one of them; when a season begins, some at once.</summary>
    private void Accompany()
    {
        if (!IsRunning)
        {
            return;
        }

        var (goals, random) = (Goals, Server.Random);
        Account[] all = [.. Server.Get<Tables>().Computers.All.Take(Participants)];
        bool isNew = Server.Get<Tally>().Of(timed.Name, Season!.Number).Count == 0;
        foreach (var account in isNew ? all : random.Next(3) == 0 ? [all[random.Next(all.Length)]] : [])
        {
            var claimed = Today(account).Claimed;
            if (Array.Find(goals, g => !claimed.Contains(g.Id)) is { } goal)
            {
                OnReached(goal);
                Take(account, goal, goal.GoalCount);
            }
        }
    }

    private GoalRecord Take(Account account, EventGoal goal, int reached)
    {
        var record = account.Edit(Document);
        record.Claimed.Add(goal.Id);
        Note(record, new(goal.Id, goal.Type, DayOf(record.Day), reached, goal.GoalCount, goal.Rewards, Server.Clock.Utc));
        Server.Get<Gifts>().Give(account, goal.Rewards, $"{timed.Name} {goal.Id}");
        return record;
    }

    /// <summary>Something was claimed: staff can look it up.</summary>
    protected void Note(GoalRecord record, GoalClaim claim)
    {
        record.Claims.Add(claim);
        record.Claims.RemoveRange(0, Math.Max(0, record.Claims.Count - MostClaims));
        CountTotal(claim.Id, claim.Day);
    }

    /// <summary>Adds to the totals of the season.</summary>
    protected void CountTotal(string name, int day, long amount = 1) => Server.Get<Tally>().Count(timed.Name, name, amount, Season?.Number ?? 0, day);

    /// <summary>The totals of the season, in groups with their numbers.</summary>
    protected void AnswerTotals(Request request, Func<List<(int Day, string Name, long Count)>, JsonObject> describe)
    {
        int season = Season?.Number ?? 0;
        var told = describe(Server.Get<Tally>().Of(timed.Name, season));
        told.Insert(0, "Season", season);
        request.Answer(0, new() { [AdminKey.Rows] = told.ToJsonString() });
    }

    protected static JsonObject Group<T>(IEnumerable<T> rows, Func<T, string> name, Func<T, JsonNode?> value) => new(rows.Select(r => KeyValuePair.Create(name(r), value(r))));

    protected static JsonArray Describe(Gift[] gifts) => new([.. gifts.Select(static g => (JsonNode?)new JsonObject { ["type"] = (int)g._GiftType, ["value"] = g.Value })]);

    /// <summary>Which day of the season it is, from 1.</summary>
    /// <param name="day">Since 1970, by true UTC.</param>
    protected int DayOf(long day) => Season == null ? 0 : (int)(day - (Season.Times.Start / Clock.Day)) + 1;

    /// <summary>Refuses a claim that an outdated screen has sent, and tells the player how things stand.</summary>
    protected void Refuse(Account account, short why)
    {
        Server.Post(() => Server.Get<Timetable>().TellEvent(timed, account));
        throw new RefusedException(why);
    }

    protected void Answer(Request request)
    {
        var answer = request.Account.Changes.ToFly();
        answer[key] = DescribeNow(request.Account);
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

    /// <summary>All that was taken, also in older seasons, the oldest first.</summary>
    public List<GoalClaim> Claims { get; set; } = [];

    /// <summary>The days on which everything was done; true where their own reward was taken.</summary>
    public List<bool> History { get; set; } = [];
}

/// <summary>A reward that was taken.</summary>
/// <param name="Id">Empty for the reward of a whole day.</param>
/// <param name="Day">Of the season, from 1.</param>
/// <param name="Time">True UTC.</param>
internal sealed record GoalClaim(string Id, string Type, int Day, int AchievedCount, int GoalCount, Gift[] Rewards, long Time);

[JsonSerializable(typeof(GoalRecord))]
internal sealed partial class GoalJson : JsonSerializerContext;
