using Microsoft.Data.Sqlite;
using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>
/// When the timed features run: the one place that knows. It leads each of them from phase to phase and from season to season, tells the
/// players and has the places paid. Time only goes forward here, also when the clock of the machine is set back.
/// </summary>
internal sealed class Timetable : Feature
{
    public static readonly Schema Tables = new(
        "timetable",
        """
        -- When the timed features run, by the clock of each: the past seasons, the one at hand and the next, if staff have set it.
        CREATE TABLE season(
            event TEXT NOT NULL,
            number INTEGER NOT NULL,
            watch INTEGER NOT NULL,
            start INTEGER NOT NULL,
            last_entry INTEGER NOT NULL,
            stop INTEGER NOT NULL,
            final INTEGER NOT NULL,
            phase INTEGER NOT NULL,
            is_repairing INTEGER NOT NULL,
            planned INTEGER NOT NULL,
            is_paid INTEGER NOT NULL DEFAULT 0,
            PRIMARY KEY(event, number)
        ) WITHOUT ROWID;
        CREATE INDEX season_open ON season(event, number) WHERE is_paid=0;

        -- What players have reached in a season, and when by the server's clock.
        CREATE TABLE score(
            event TEXT NOT NULL,
            season INTEGER NOT NULL,
            board INTEGER NOT NULL,
            account TEXT NOT NULL,
            score INTEGER NOT NULL,
            ts INTEGER NOT NULL,
            is_paid INTEGER NOT NULL DEFAULT 0,
            PRIMARY KEY(event, season, board, account)
        ) WITHOUT ROWID;
        CREATE INDEX score_place ON score(event, season, board, score DESC, ts, account, is_paid);
        """,
        "CREATE INDEX score_account ON score(account)",
        """
        -- What staff call an event and its items, as keys of texts.
        ALTER TABLE season ADD COLUMN name_key TEXT NOT NULL DEFAULT '';
        ALTER TABLE season ADD COLUMN item_name_key TEXT NOT NULL DEFAULT '';
        """,

        // The table of goals as it was when the season ended.
        "ALTER TABLE season ADD COLUMN goals TEXT NOT NULL DEFAULT ''");

    private const string Columns = "number, watch, start, last_entry, stop, final, phase, is_repairing, planned, name_key, item_name_key, goals";
    private const long Hour = 60 * 60 * 1000;
    private static readonly TimeSpan Minute = TimeSpan.FromMinutes(1);

    /// <summary>Held here, or it would be collected before its time.</summary>
    private ITimer? next;

    public Timetable(GameServer server)
        : base(server) => server.Post(() =>
        {
            // Before the first player comes.
            Array.ForEach(Plans, Follow);
            WaitForNext();
        });

    public override IReadOnlyList<Operation> Operations =>
    [
        .. TimedEvent.All.Where(static e => e.Question != null).Select(e => new Operation(e.Question!.Value, r => r.Answer(0, Info(e, r.Account)), IsForViewers: true)),
    ];

    public override IReadOnlyList<StaffCommand> StaffCommands => EventStaff.Of(this, Server);

    public override IReadOnlyList<ConsoleCommand> ConsoleCommands => EventConsole.Of(this);

    public override void OnGone(Account account) => Server.Store.Write("DELETE FROM score WHERE account=?1", account.Id);

    private EventPlan[] Plans => field ??= [.. Server.Events];

    /// <summary>The season at hand; none while the feature is not set up.</summary>
    public Season? Current(TimedEvent timed) => PlanOf(timed) == null ? null : Find(timed, $"phase<{(int)EventPhase.Over} AND is_paid=0 ORDER BY number");

    /// <summary>A season by its number, also an older one; null when there was none.</summary>
    public Season? Find(TimedEvent timed, int number) => Find(timed, $"number={number}");

    /// <summary>A board of the season at hand, or of an older one.</summary>
    public ScoreBoard Board(TimedEvent timed, int board = 0, int? season = null) => new(Server, timed, season ?? Current(timed)?.Number ?? 0, board);

    /// <summary>
    /// What players could reach in a season. One that has ended keeps its goals: whoever comes back later gets what he has reached, though the operator
    /// has put up others for the next.
    /// </summary>
    public T ReadGoals<T>(TimedEvent timed, int season, Func<ConfigJson, T> read) => Find(timed, season) is { Goals: { Length: > 0 } goals }
        ? read(ConfigJson.Parse(goals))
        : Server.Get<Configuration>().Read(PlanOf(timed)!.Goals!.Value, read);

    /// <summary>Sets the times by hand, see <see cref="Change"/>.</summary>
    public bool SetTimes(TimedEvent timed, EventTimes times, bool isRepairing = false) =>
        Current(timed) is { } season && Change(timed, season with { Times = times, IsRepairing = isRepairing });

    /// <summary>
    /// Changes the season at hand. A window that overlaps the season moves it: it keeps its number and its scores. A window that begins after the end
    /// of a season that runs, or whose results are shown, makes the next season. False when the times are out of order, or the feature is not set up.
    /// </summary>
    public bool Change(TimedEvent timed, Season wanted)
    {
        var times = wanted.Times;
        if (!times.IsInOrder || PlanOf(timed) is not { } plan || Current(timed) is not { } season)
        {
            return false;
        }

        if (season.Phase >= EventPhase.Running && times.Start >= season.Times.Stop)
        {
            // Where the next season begins sooner, the results make way.
            long final = Math.Min(season.Times.Final, times.Start);
            long watch = Math.Max(times.Watch, final);
            Save(timed, wanted with
            {
                Number = season.Number + 1,
                Phase = EventPhase.Coming,
                Planned = plan.Running,
                Goals = "",
                Times = times with { Watch = watch, LastEntry = Math.Max(times.LastEntry, watch) },
            });
            if (final == season.Times.Final)
            {
                return true;
            }

            wanted = season with { Times = season.Times with { Final = final } };
        }

        // The last phase is left to the next step, which also brings the next season.
        Save(timed, wanted with { Phase = (EventPhase)Math.Min((int)wanted.Times.At(Now(timed)), (int)EventPhase.Ended) });
        Advance(plan);
        Announce(plan);
        PayPlaces(plan);
        WaitForNext();
        return true;
    }

    /// <summary>Brings a feature into a phase now, of this season or else of the next one.</summary>
    /// <param name="length">How long the phase takes; else as planned, or some minutes where the plan has no such phase.</param>
    public bool Enter(TimedEvent timed, EventPhase phase, TimeSpan? length = null)
    {
        if (PlanOf(timed) is not { } plan || Current(timed) is not { } season)
        {
            return false;
        }

        if (phase <= season.Phase)
        {
            Enter(timed, EventPhase.Over);
        }

        long now = Now(timed);
        var times = phase switch
        {
            EventPhase.Announced => (plan with { Announced = Length(plan.Announced) }).From(now),
            EventPhase.Running => (plan with { Running = Length(plan.Running) }).From(now - EventPlan.Ms(plan.Announced)),
            EventPhase.Ended => (plan with { Ended = Length(plan.Ended) }).From(now - EventPlan.Ms(plan.Announced + plan.Running)),
            _ => plan.From(now - EventPlan.Ms(plan.Announced + plan.Running + plan.Ended)),
        };
        return SetTimes(timed, times, season.IsRepairing);

        TimeSpan Length(TimeSpan planned) => length ?? (planned > TimeSpan.Zero ? planned : 10 * Minute);
    }

    /// <summary>Tells a player anew how an event stands, and how the player stands in it.</summary>
    public void TellEvent(TimedEvent timed, Account account)
    {
        if (PlanOf(timed) is { } plan)
        {
            TellEvent(plan, account);
        }
    }

    /// <summary>Tells each player the times for which no client asks.</summary>
    public override void OnLogin(Account account, Dictionary<byte, object?> reply)
    {
        foreach (var plan in Plans.Where(static p => p.Event.Question == null))
        {
            // Comes after the answer to the login.
            Server.Post(() => TellEvent(plan, account));
        }
    }

    public override void OnMinute()
    {
        foreach (var plan in Plans)
        {
            // A piece of its own: if it fails, the other features go on all the same.
            Server.Post(() => Follow(plan));
        }

        Server.Post(WaitForNext);
    }

    private long Now(TimedEvent timed) => timed.Clock == EventClock.Utc ? Server.Clock.Utc : Server.Clock.Now;

    private EventPlan? PlanOf(TimedEvent timed) => Array.Find(Plans, p => p.Event == timed);

    private void Follow(EventPlan plan)
    {
        if (Advance(plan))
        {
            Announce(plan);
        }

        PayPlaces(plan);
    }

    /// <summary>Goes on to the phase and the season at hand. True: something is new.</summary>
    private bool Advance(EventPlan plan)
    {
        long now = Now(plan.Event);
        var known = Current(plan.Event);
        var season = known == null ? After(plan, null, now) : Server.Clock.IsSteady ? Corrected(plan, known, now) : known;
        if (season.Planned != plan.Running)
        {
            season = season with { Times = plan.From(season.Times.Watch), Planned = plan.Running };
        }

        while (season.Times.At(now) == EventPhase.Over)
        {
            Save(plan.Event, WithGoals(plan, season with { Phase = EventPhase.Over }));
            season = Find(plan.Event, season.Number + 1) ?? After(plan, season, now);
        }

        season = WithGoals(plan, season with { Phase = (EventPhase)Math.Max((int)season.Phase, (int)season.Times.At(now)) });
        if (season == known)
        {
            return false;
        }

        Save(plan.Event, season);
        return true;
    }

    /// <summary>From its end on a season keeps its goals: on the days of the results the operator may already put up those of the next.</summary>
    private Season WithGoals(EventPlan plan, Season season) => season with
    {
        Goals = plan.Goals is not { } goals || season.Phase < EventPhase.Ended ? ""
            : season.Goals.Length > 0 ? season.Goals
            : Server.Get<Configuration>().Read(goals, static d => d.ToString()),
    };

    /// <summary>
    /// A clock that was days ahead for a while has ended seasons too soon, or has begun the one at hand on a day that is still to come. What is over stays
    /// over, but the one at hand goes by the right time.
    /// </summary>
    private Season Corrected(EventPlan plan, Season season, long now)
    {
        var last = Find(plan.Event, season.Number - 1);
        bool hasBegunAhead = season.Phase > EventPhase.Coming && season.Times.Watch > now + Hour;
        if (!hasBegunAhead && !(last?.Times.Final >= now + Clock.Day))
        {
            return season;
        }

        if (last != null)
        {
            Save(plan.Event, last with { Times = last.Times with { Final = Math.Min(last.Times.Final, now) } });
        }

        return season with { Times = After(plan, null, now).Times, Phase = EventPhase.Coming, Planned = plan.Running };
    }

    /// <summary>The season that follows by itself. Seasons that would be over by now, because the server did not run, are left out.</summary>
    private static Season After(EventPlan plan, Season? last, long now)
    {
        long watch = last != null ? last.Times.Final + EventPlan.Ms(plan.Pause)
            : plan.First is { } first && first <= now ? first
            : now - EventPlan.Ms(plan.Announced);
        long cycle = EventPlan.Ms(plan.Pause + plan.Announced + plan.Running + plan.Ended);
        long late = now - plan.From(watch).Final;
        long missed = late < 0 ? 0 : (late / cycle) + 1;
        int number = last == null ? (int)missed + 1 : last.Number + 1;
        return new(number, plan.From(watch + (missed * cycle)), EventPhase.Coming, last?.IsRepairing ?? false, plan.Running)
        {
            NameKey = last?.NameKey ?? "",
            ItemNameKey = last?.ItemNameKey ?? "",
        };
    }

    private void Announce(EventPlan plan)
    {
        plan.Changed?.Invoke(Current(plan.Event)!);
        Server.Each(Server.Online, account => TellEvent(plan, account));
    }

    private void TellEvent(EventPlan plan, Account account) => account.Raise(plan.Event.Code, Info(plan.Event, account));

    private Dictionary<byte, object?> Info(TimedEvent timed, Account account)
    {
        if (Current(timed) is not { } season)
        {
            return new() { [SeasonKey.IsInit] = false };
        }

        var info = new Dictionary<byte, object?>
        {
            [SeasonKey.IsInit] = true,
            [SeasonKey.IsRepairing] = season.IsRepairing,
            [SeasonKey.Season] = season.Number,
        };
        foreach (var (key, time) in timed.Keys(season.Times))
        {
            info[key] = time;
        }

        PlanOf(timed)!.Tell?.Invoke(account, info);
        return info;
    }

    private void PayPlaces(EventPlan plan)
    {
        foreach (var season in Server.Store.Read($"SELECT {Columns} FROM season WHERE event=?1 AND phase={(int)EventPhase.Over} AND is_paid=0", Read, plan.Event.Name))
        {
            Server.Each(StepsToPay(plan, season), static step => step());
        }
    }

    /// <summary>Each place is a piece of its own, so a server that was stopped goes on with the next one.</summary>
    private IEnumerable<Action> StepsToPay(EventPlan plan, Season season)
    {
        foreach (var step in plan.Finish(season))
        {
            yield return step;
        }

        ScoreBoard[] boards = [.. Enumerable.Range(0, plan.Boards).Select(b => Board(plan.Event, b, season.Number))];
        foreach (var place in boards.SelectMany(b => b.Best(plan.Places)))
        {
            yield return () =>
            {
                if (boards[place.Board].MarkPaid(place.Player) && Server.Accounts.Find(place.Player) is { } account)
                {
                    plan.Pay!(account, place);
                }
            };
        }

        yield return () =>
        {
            if (boards.All(b => b.IsPaid(plan.Places)))
            {
                Server.Store.Write("UPDATE season SET is_paid=1 WHERE event=?1 AND number=?2", plan.Event.Name, season.Number);
            }
        };
    }

    /// <summary>Players see a phase begin at its very moment, not some time within the minute.</summary>
    private void WaitForNext()
    {
        long left = Plans.Min(LeftOf) ?? long.MaxValue;
        next?.Dispose();
        next = left < EventPlan.Ms(Minute) ? Server.After(TimeSpan.FromMilliseconds(left), OnMinute) : null;
    }

    private long? LeftOf(EventPlan plan)
    {
        long now = Now(plan.Event);
        return Current(plan.Event)?.Times is { } times ? times.EndOf(times.At(now)) - now : null;
    }

    private Season? Find(TimedEvent timed, string which) =>
        Server.Store.First($"SELECT {Columns} FROM season WHERE event=?1 AND {which} LIMIT 1", Read, timed.Name);

    private static Season Read(SqliteDataReader row) => new(
        row.GetInt32(0),
        new(row.GetInt64(1), row.GetInt64(2), row.GetInt64(3), row.GetInt64(4), row.GetInt64(5)),
        (EventPhase)row.GetInt32(6),
        row.GetBoolean(7),
        TimeSpan.FromMilliseconds(row.GetInt64(8)))
    { NameKey = row.GetString(9), ItemNameKey = row.GetString(10), Goals = row.GetString(11) };

    private void Save(TimedEvent timed, Season season) => Server.Store.Write(
        $"INSERT OR REPLACE INTO season(event, {Columns}) VALUES(?1, ?2, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?13)",
        timed.Name,
        season.Number,
        season.Times.Watch,
        season.Times.Start,
        season.Times.LastEntry,
        season.Times.Stop,
        season.Times.Final,
        (int)season.Phase,
        season.IsRepairing,
        EventPlan.Ms(season.Planned),
        season.NameKey,
        season.ItemNameKey,
        season.Goals);
}
