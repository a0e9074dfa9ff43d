/*
 * Takes a cup with one-minute phases through restarts, wrong clocks and staff commands, and checks
 * what is told, ranked and paid. Cup is a feature of the server: it gives the timetable its plan
 * and writes payments into a list of the test, which outlives a server that is killed. Pass lets
 * time go by second by second and notes the tournament messages that the caller hears. Restart
 * kills the server and logs the same player in again, so what follows has to use the new caller
 * and the new Game.
 */
using Microsoft.Extensions.Time.Testing;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Phase = Velmora.Protocol.EventPhase;

namespace Velmora.Tests;

/// <summary>A cup with short seasons, and its players.</summary>
public sealed class TimetableTests : IDisposable
{
    private static readonly TimeSpan Minute = TimeSpan.FromMinutes(1);

    private readonly MachineTime time = new(new(2026, 3, 4, 5, 6, 7, TimeSpan.Zero));
    private readonly TestServer server;
    private readonly List<string> told = [];
    /// <summary>
    /// Kept in the test and not in the server's store, so a payment repeated after a restart would
    /// show up here twice.
    /// </summary>
    private readonly List<(string Player, int Season, int Place)> paid = [];
    private readonly string key;
    private Caller caller;
    private bool isPowerCut;
    private TimeSpan length = Minute;

    public TimetableTests()
    {
        // TestServer keeps the function and hands it to each GameServer it starts, so a restarted
        // server gets a Cup that still writes into this test.
        server = new(time, more: s => new Cup(s, this));
        caller = server.Call();
        key = caller.Login().GetString(Key.SigningKey)!;
    }

    /// <summary>
    /// Looked up at each use, because Kill puts a new GameServer in the place of the old one.
    /// </summary>
    private Timetable Timetable => server.Game.Get<Timetable>();
    private Season Now => Timetable.Current(TimedEvent.Tournament)!;

    public void Dispose() => server.Dispose();

    /// <summary>The computer players' places go by the clock: nobody else could reach what they have on a day that is still to come.</summary>
    [Fact]
    public void A_clock_that_was_ahead_puts_nobody_out_of_reach()
    {
        Pass(60);
        long[] first = Best();
        server.Time.AdjustTime(server.Time.GetUtcNow() + TimeSpan.FromDays(5));
        Pass(60);
        Assert.All(first.Zip(Best()), static s => Assert.True(s.Second > s.First));
        server.Time.AdjustTime(server.Time.GetUtcNow() - TimeSpan.FromDays(5));
        Pass(60);
        // The first scores must come back exactly; scores that could only rise would stay five
        // days ahead.
        Assert.Equal(first, Best());

        long[] Best() => [.. new[] { TimedEvent.EventItem, TimedEvent.Krostel, TimedEvent.Puzzle }.Select(e => Timetable.Board(e).Rows(0, 1)[0].Score)];
    }

    [Fact]
    public void Two_seasons_are_told_and_paid_once_whatever_stops_the_server()
    {
        string[] players = [.. Enumerable.Range(0, 4).Select(_ => server.Call().Login().GetString(Key.UserId)!)];
        (Phase Phase, int Season)[] way =
            [(Phase.Running, 1), (Phase.Ended, 1), (Phase.Coming, 2), (Phase.Announced, 2), (Phase.Running, 2), (Phase.Ended, 2), (Phase.Coming, 3)];
        // A round covers one phase of a minute: 30 seconds, 10 with the clock behind, and 20 up to
        // its end.
        foreach (var (phase, season) in way)
        {
            Assert.Equal((phase, season), (Now.Phase, Now.Number));
            if (phase == Phase.Running)
            {
                // By score, and then by who was first, the order is 1, 0, 2, 3. The plan pays
                // three places, so the last player gets nothing.
                Score((players[0], 5), (players[1], 9), (players[2], 5), (players[3], 1));
            }

            // The power fails in the middle of each phase, and the clock is an hour behind for a while.
            Pass(30);
            Restart();
            time.Set(-60 * Minute);
            Pass(10);
            time.Set(60 * Minute);
            Assert.Equal((phase, season), (Now.Phase, Now.Number));

            // It also fails while the second place is paid.
            isPowerCut = phase == Phase.Ended;
            if (isPowerCut)
            {
                // Payment falls due as Ended runs out, within these 20 seconds, and the exception
                // from Pay comes out through Pass. The switch goes off before the restart, or the
                // repeated payment would fail as well.
                Assert.Throws<IOException>(() => Pass(20));
                isPowerCut = false;
                Restart();
            }
            else
            {
                Pass(20);
            }
        }

        // The server was restarted within each phase, yet none is told twice. Coming isn't told at
        // all.
        Assert.Equal(["Ended 1", "Announced 2", "Running 2", "Ended 2", "Announced 3"], told);
        Assert.Equal([(players[1], 1, 0), (players[0], 1, 1), (players[2], 1, 2), (players[1], 2, 0), (players[0], 2, 1), (players[2], 2, 2)], paid);
        // Two seasons at 100 each on top of 50_000. What players[0] got just before each of the
        // two power cuts must be gone, or 50_400 would stand here.
        Assert.Equal([50_200, 50_200, 50_200, 50_000], players.Select(p => server.Game.Accounts.Find(p)![CurrencyType.Coin]));
    }

    [Fact]
    public void Staff_move_the_season_at_hand_or_set_the_next_one_and_can_bring_any_phase()
    {
        string[] players = [.. Enumerable.Range(0, 3).Select(_ => server.Call().Login().GetString(Key.UserId)!)];
        Score((players[0], 5), (players[1], 9), (players[2], 5));
        var times = Now.Times;
        long hour = 60 * 60_000;

        // Longer by an hour: the same season, with its scores. Another window after it is the next season's.
        server.Do(() => Assert.True(Timetable.SetTimes(TimedEvent.Tournament, times with { Stop = times.Stop + hour, Final = times.Final + hour })));
        // The first of the five is Watch, five hours after the end of the season at hand. The loop
        // below finds it again as season 2's.
        server.Do(() => Assert.True(Timetable.SetTimes(TimedEvent.Tournament, new(times.Final + (5 * hour), times.Final + (6 * hour), times.Final + (7 * hour), times.Final + (7 * hour), times.Final + (8 * hour)))));
        server.Do(() => Assert.False(Timetable.SetTimes(TimedEvent.Tournament, times with { Stop = times.Start - 1 })));
        // After three minutes the plan alone would have come to season 2; the added hour keeps
        // season 1 running.
        Pass(180);
        Assert.Equal((1, Phase.Running), (Now.Number, Now.Phase));
        Assert.Equal(["9 0", "5 1", "5 2"], players.Select(p => Timetable.Board(TimedEvent.Tournament).Of(server.Game.Accounts.Find(p)!)!).OrderBy(static p => p.Place).Select(static p => $"{p.Score} {p.Place}"));
        Assert.Equal([players[0], players[2]], Timetable.Board(TimedEvent.Tournament).Rows(1, 10).Select(static p => p.Player));

        // A phase that still lies ahead in the season at hand keeps the number; the same or an
        // earlier one belongs to the next season. So Running after Running goes from 2 to 3, and
        // Announced goes from there to 4. Over ends season 1 and leaves season 2 Coming.
        foreach (var (phase, season) in new[] { (Phase.Ended, 1), (Phase.Over, 2), (Phase.Announced, 2), (Phase.Running, 2), (Phase.Running, 3), (Phase.Announced, 4), (Phase.Ended, 4) })
        {
            Assert.StartsWith("tournament ", Type($"event tournament {phase} 2"), StringComparison.Ordinal);
            Assert.Equal((season, phase == Phase.Over ? Phase.Coming : phase), (Now.Number, Now.Phase));
            // Only the round with Over tests something here: the window set above must have become
            // season 2's. The other rounds compare Watch with itself.
            Assert.Equal(season == 2 && phase == Phase.Over ? times.Final + (5 * hour) : Now.Times.Watch, Now.Times.Watch);
            Pass(100);
            Assert.Equal(season, Now.Number);
        }

        // However near the end was set, it is seen at its moment.
        server.Do(() => Timetable.SetTimes(TimedEvent.Tournament, Now.Times with { Final = server.Game.Clock.Now + 8_000 }));
        // Season 4 is in Ended, so a Final eight seconds off has passed after nine, and season 5
        // is at hand.
        Pass(9);
        Assert.Equal(5, Now.Number);

        // These are the three places of season 1; no player scored in the later ones.
        Assert.Equal(3, paid.Count);
        Assert.Contains("under repair", Type("event tournament repair"), StringComparison.Ordinal);
        Assert.True(Now.IsRepairing);
        foreach (string nonsense in new[] { "event tournament coming", "event tournament 2", "event tournament running soon", "event hunt" })
        {
            Assert.Contains("event NAME PHASE", Type(nonsense), StringComparison.Ordinal);
        }

        // Without the Cup there is no plan for a tournament, and the reply has to say so.
        using var other = new TestServer();
        var player = other.Call();
        player.Login();
        Assert.Equal(false, player.Ask(OperationCode.GetTournamentInfo).Parameters[SeasonKey.IsInit]);
    }

    [Fact]
    public void A_clock_that_was_months_ahead_leaves_no_feature_waiting_for_that_day()
    {
        var ahead = TimeSpan.FromDays(100);
        string player = server.Call().Login().GetString(Key.UserId)!;
        Score((player, 5));
        var rank = Timetable.Current(TimedEvent.Rank)!;
        time.Set(ahead);
        // The server has only just started, and the jump counts within 130 seconds. Season 3
        // becomes 4, a single step, although 100 days hold more than three seasons of 28 days.
        Pass(130);
        Assert.Equal(4, Timetable.Current(TimedEvent.Rank)!.Number);
        time.Set(-ahead);
        Pass(730);
        // Back on the old date the ranked season has its old times again, but it keeps the higher
        // number.
        Assert.Equal(rank with { Number = 4 }, Timetable.Current(TimedEvent.Rank));
        Assert.InRange(Now.Times.Start, server.Game.Clock.Now - 200_000, server.Game.Clock.Now + 200_000);
        Assert.Equal([(player, 1, 0)], paid);
    }

    /// <summary>Ranks and places of everybody hang on it.</summary>
    [Fact]
    public void A_date_that_is_mistyped_while_the_server_runs_ends_no_season_and_one_that_stays_does()
    {
        // The clock runs evenly for eleven minutes before it jumps. After that, 130 seconds on
        // another date change nothing, while the 730 seconds below are enough to end the seasons.
        Pass(660);
        int?[] first = Seasons();
        foreach (int days in (int[])[40, -40])
        {
            time.Set(TimeSpan.FromDays(days));
            Pass(130);
            Assert.Equal(first, Seasons());
        }

        time.Set(TimeSpan.FromDays(40));
        Pass(730);
        Assert.Equal(first.Select(static n => n + 1), Seasons());

        // The cup is left out because its one-minute phases would bring new seasons during the
        // wait anyway. An event without a season gives null, and null + 1 stays null.
        int?[] Seasons() => [.. TimedEvent.All.Where(static e => e != TimedEvent.Tournament).Select(e => Timetable.Current(e)?.Number)];
    }

    [Fact]
    public void What_nobody_asks_for_follows_the_login_and_a_season_follows_its_setting()
    {
        // The bare link shows the frames in the order they were sent, and the reply has to be the
        // first.
        var link = server.Call().Link;
        link.Send(Message.Request(OperationCode.Login, []).ToFrame());
        server.Game.RunPending();
        Assert.True(link.TryReceive(out byte[] answer) && Message.FromFrame(answer).Kind == MessageKind.Reply);
        var events = new List<Message>();
        while (link.TryReceive(out byte[] frame))
        {
            events.Add(Message.FromFrame(frame));
        }

        var told = Assert.Single(events, static e => e.Code == (byte)EventCode.OnNewYearChallengesUpdate);
        Assert.Contains("TodayQuests", (string)told.Parameters[Key.NewYearChallenges]!, StringComparison.Ordinal);
        Assert.Equal(server.Time.GetUtcNow().ToUnixTimeMilliseconds(), told.Parameters[SeasonKey.StartNewYearChallenges]);

        // The third 28 days since Monday, 5 January 2026, as ranked seasons have always been counted.
        var rank = Timetable.Current(TimedEvent.Rank)!;
        Assert.Equal((3, new DateTime(2026, 3, 2)), (rank.Number, DateTime.UnixEpoch.AddMilliseconds(rank.Times.Start)));

        long start = Now.Times.Start;
        // Cup reads the length when its Events are asked for. After the restart the season keeps
        // its number and start, and Stop lies 420_000 milliseconds after the start.
        length = 7 * Minute;
        Restart();
        Assert.Equal((1, start, start + (7 * 60_000)), (Now.Number, Now.Times.Start, Now.Times.Stop));
    }

    /// <summary>One after the other.</summary>
    private void Score(params (string Player, long Score)[] scores)
    {
        foreach (var (player, score) in scores)
        {
            server.Do(() => Timetable.Board(TimedEvent.Tournament).SetScore(server.Game.Accounts.Find(player)!, score));
            // The millisecond puts equal scores in order: whoever reached the score earlier takes
            // the better place.
            server.Pass(0.001);
        }
    }

    private string Type(string line)
    {
        string answer = "";
        server.Do(() => answer = new ServerConsole(server.Game).Run(line));
        return answer;
    }

    private void Restart()
    {
        server.Kill();
        // The old caller was linked to the server that is gone. The key brings back the same
        // player, not a new one.
        caller = server.Call();
        caller.Login((Key.SigningKey, key));
    }

    private void Pass(int seconds)
    {
        // A message is noted with the phase that holds when it is read, so one long jump over
        // several phases would note the last of them for all.
        for (int i = 0; i < seconds; i++)
        {
            server.Pass(1);
            caller.AskAll(Message.KeepAlive(0));
            foreach (var message in caller.Events.Where(static e => (EventCode)e.Code == EventCode.OnTournamentUpdate))
            {
                told.Add($"{Now.Phase} {message.Parameters[SeasonKey.Season]}");
            }

            // Otherwise the next second would note the same messages again.
            caller.Events.Clear();
        }
    }

    /// <summary>Takes the place of the tournaments, which this server doesn't hold.</summary>
    private sealed class Cup(GameServer server, TimetableTests test) : Feature(server)
    {
        public override IReadOnlyList<Operation> Operations => [];

        public override IEnumerable<EventPlan> Events =>
        [
            new(TimedEvent.Tournament, test.length) { Pause = Minute, Announced = Minute, Ended = Minute, Places = 3, Pay = Pay },
        ];

        private void Pay(Account account, EventPlace place)
        {
            // The coins come before the throw, so that the power fails with a payment half done.
            // Places count from 0, so 1 is the second place.
            account.ChangeBalance(CurrencyType.Coin, 100, "Cup");
            if (test.isPowerCut && place.Place == 1)
            {
                throw new IOException("The power failed.");
            }

            test.paid.Add((account.Id, place.Season, place.Place));
        }
    }
}
