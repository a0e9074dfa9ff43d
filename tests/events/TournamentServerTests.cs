/*
 * Plays tournaments on a test server whose time the tests move on themselves. PassTo brings the
 * season to a phase, the guest's requests go in through helpers such as Register and Join, and the
 * results are read from records, the board, the log and the mail. The season's number moves on
 * when a tournament is over, so a test that looks at finished results has to keep the number
 * beforehand. Restart kills the server and enters again with the same key, which replaces the
 * guest.
 */
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>Tournaments on the server, with one player among the computer players.</summary>
public sealed class TournamentServerTests : IDisposable
{
    /// <summary>
    /// Coins that one registration costs. Coming back with the second registration costs the same
    /// again, and 10 gems.
    /// </summary>
    private const int Fee = 100_000;

    private readonly TableServer server = new(new() { Seed = 1, Tournament = TournamentMinutes.Usual }) { Step = 1 };
    private readonly string key;
    /// <summary>
    /// Restart puts a new Guest here for the same account, so helpers read this field at each call
    /// and tests shouldn't keep the old object.
    /// </summary>
    private Guest guest;

    public TournamentServerTests()
    {
        guest = server.Enter();
        key = guest.Key;
        // Enough for several fees; tests that need an exact balance set it themselves.
        server.Do(() => guest.Account.ChangeBalance(CurrencyType.Coin, 1_000_000, "Test"));
    }

    private Tournaments Tournaments => server.Game.Get<Tournaments>();
    /// <summary>
    /// Read afresh at each use, so it follows the running server after a restart and the next
    /// tournament after an end.
    /// </summary>
    private Season Season => Tournaments.Season!;
    private TournamentRecord Record => guest.Account.Read(PlayerRecords.Tournament);
    private long Coins => guest.Account[CurrencyType.Coin];

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_whole_tournament_makes_and_loses_no_chips_and_pays_its_pools_to_the_places_that_the_board_tells()
    {
        long coins = Coins;
        var info = guest.Ask(OperationCode.GetTournamentInfo);
        Assert.True(info.GetBool(SeasonKey.IsInit) && info.GetInt(SeasonKey.OldTotalPlayerCount) >= TournamentPrizes.LeastPlayers);
        // A new server already has a finished season before the current one, and the total it
        // tells must match that season's rows.
        Assert.Equal(info.GetLong(SeasonKey.OldTotalCoin), Rows(Season.Number - 1).Sum(static r => (long)r["Coin"]!));

        Assert.Equal(TournamentRules.NotRegistered, guest.Login.GetCustomParameters(Key.UserTournamentInfo)!.GetInt(Key.RegisterCount));
        Assert.Equal(RoomErrorCode.TournamentUnStart, Join());
        // The second call is answered with 0 too but buys nothing: the next line finds one fee
        // gone, 60 chips and a count of 1.
        Assert.Equal((0, 0), (Register(), Register()));
        Assert.Equal((coins - Fee, 60, 1), (Coins, Record.Chip, Record.RegisterCount));
        // Tuple members are evaluated from left to right, so the balance and the count are read
        // after the request has been answered.
        Assert.Equal((0, coins, TournamentRules.NotRegistered), ((int)guest.Try(OperationCode.UnRegisterTournament), Coins, Record.RegisterCount));
        Assert.DoesNotContain(Rows(), r => (string?)r["UserId"] == guest.Account.Id);
        Assert.Equal((0, coins - Fee), (Register(), Coins));

        guest.Try(OperationCode.SubscriberTournament);
        guest.Events.Clear();
        PassTo(EventPhase.Running);
        long[] told = [.. guest.Events.Where(static e => e.Code == EventCode.OnTournamentUpdate).Select(static e => e.Ts)];
        // Updates must be at least 5 seconds apart, so that subscribers aren't flooded. The last
        // gap is left out of the check and may be shorter.
        Assert.True(told.Length > 5 && told.Zip(told.Skip(1)).SkipLast(1).All(static t => t.Second - t.First >= 5_000), string.Join(' ', told.Select(t => t - told[0])));
        Assert.Equal((short)TournamentErrorCode.TournamentHasStart, (short)guest.Try(OperationCode.UnRegisterTournament));

        // Without chips there is one way back.
        server.Do(() => guest.Account.Pay(CurrencyType.Gem, guest.Account[CurrencyType.Gem], "Test"));
        // Of the 60 chips 5 remain, which is too few to join. The gems were taken first, so that
        // the way back fails for want of them.
        server.Do(() => Tournaments.AddChips(guest.Account, -55, "Test"));
        Assert.Equal((RoomErrorCode.UserNotEnoughChip, (short)TournamentErrorCode.UserNotEnoughtGem), (Join(), Register(RegisterType.Second)));
        server.Do(() => guest.Account.ChangeBalance(CurrencyType.Gem, 10, "Test"));
        // Asked twice, paid once: 5 chips and 30 new ones make 35, two fees are gone in all, and
        // the 10 gems are down to 0.
        Assert.Equal((0, 0), (Register(RegisterType.Second), Register(RegisterType.Second)));
        Assert.All(new[] { RegisterType.Third, (RegisterType)255 }, t => Assert.Equal(
            ErrorCode.OperationInvalid, guest.Caller.Ask(OperationCode.RegisterTournament, new() { [TournamentKey.RegisterType] = (byte)t }).ReturnCode));
        Assert.Equal((35, 2, coins - (2 * Fee), 0), (Record.Chip, Record.RegisterCount, Coins, guest.Account[CurrencyType.Gem]));

        // Lost chips cost places.
        Assert.Equal(7, (float)Rows().Single(r => (string?)r["UserId"] == guest.Account.Id)["EndPoint"]!);

        // Gives back the 55 that were taken and 1000 more. From here on the chips of all entrants
        // together are what was bought plus 1000.
        server.Do(() => Tournaments.AddChips(guest.Account, 1055, "Test"));
        Assert.Equal(RoomErrorCode.Ok, Join());
        // Kept now, since the guest is taken out of the room at the end.
        var room = server.Tables.RoomOf(guest.Account)!;
        server.PassUntil(() => room.FreeSeats == 0, 15);
        server.PassUntil(() => Season.Phase != EventPhase.Running, 900, () =>
        {
            guest.Act();
            // Checked while hands are being played, not just at the end, so chips that appear or
            // vanish for a moment are noticed as well.
            Assert.Equal(Bought() + 1000, Entrants.Sum(static r => r.Chip));
        });

        // The hand that runs is played to its end; then everybody is told to go.
        server.PassUntil(() => server.Tables.RoomOf(guest.Account) == null, 170, guest.Act);
        Assert.True(guest.Last(EventCode.OnLeaveRoom).GetBool(RoomKey.IsPlayOver));
        Assert.Equal(RoomErrorCode.TournamentUnStart, Join());
        Assert.True(Record.Hands >= 4 && Record.BattleCount == Record.Hands, $"{Record.Hands} hands");

        // A first place, so that there is a letter.
        server.Do(() => Tournaments.AddChips(guest.Account, 10_000, "Test"));
        // Number and pools are kept before the next phase, when Season already means the following
        // tournament.
        int number = Season.Number;
        var pools = Tournaments.PoolsOf(number)!;
        PassTo(EventPhase.Announced);
        server.Pass(70);
        var rows = Rows(number);
        Assert.Equal((pools.Coin, pools.Gem, pools.PigSkin), (rows.Sum(static r => (long)r["Coin"]!), rows.Sum(static r => (int)r["Gem"]!), rows.Sum(static r => (int)r["PigSkin"]!)));
        // Gifts are pairs of a kind and an amount: 0 is coins, 1 gems and 2 pig skins. The guest
        // must have the first row and exactly one letter, with the same amounts as that row.
        Assert.Equal((guest.Account.Id, $"[[0,{rows[0]["Coin"]}],[1,{rows[0]["Gem"]}],[2,{rows[0]["PigSkin"]}]]"), ((string?)rows[0]["UserId"], Assert.Single(Letters())));
        // The record has moved to the new season and is empty, so nothing of the old chips counts
        // there.
        Assert.Equal((number + 1, 0, TournamentRules.NotRegistered), (Record.Season, Record.Chip, Record.RegisterCount));

        // Staff can give chips to anybody, but only who is in has a place, and results stay as they are.
        var absent = server.Tables.Computers.All.First(a => a.Read(PlayerRecords.Tournament).Season == number);
        // This player's record still bears the finished season's number. 50,000 chips would put it
        // first if the old board were worked out again from the records.
        server.Do(() => Tournaments.AddChips(absent, 50_000, "Test"));
        Assert.Equal(rows[0]["UserId"]!.ToString(), Rows(number)[0]["UserId"]!.ToString());
        Assert.DoesNotContain(Rows(), r => (string?)r["UserId"] == absent.Id);
    }

    /// <summary>The computer players still have most of their hands to play, and others are served in between.</summary>
    [Fact]
    public void A_tournament_that_staff_end_in_the_middle_holds_nobody_up()
    {
        PassTo(EventPhase.Running);
        // The number is kept before staff end the tournament, because Hands counts the hands of
        // that season and Season moves on.
        int number = Season.Number, played = Hands(), most = 0, looks = 1000;
        server.Game.Post(Look);
        Assert.StartsWith("tournament", server.Type("event tournament over"), StringComparison.Ordinal);
        Assert.Equal(number + 1, Season.Number);
        Assert.InRange(played, 300, 1000);
        // The highest number of hands played between two looks. At least 1 shows that Look ran
        // while hands were being played, and at most 8 that other work needn't wait long.
        Assert.InRange(most, 1, 8);
        Assert.Equal(Tournaments.PoolsOf(number)!.Coin, Rows(number).Sum(static r => (long)r["Coin"]!));
        Assert.True(Rows(number).Length >= TournamentPrizes.LeastPlayers);

        // Posts itself again up to 1000 times, so it queues up like any other work. The right side
        // of the assignment is worked out first, so the difference is taken against the count of
        // the look before.
        void Look()
        {
            (most, played) = (Math.Max(most, Hands() - played), Hands());
            if (looks-- > 0)
            {
                server.Game.Post(Look);
            }
        }

        int Hands() => server.Tables.Computers.All.Select(static a => a.Read(PlayerRecords.Tournament)).Where(r => r.Season == number).Sum(static r => r.Hands);
    }

    [Fact]
    public void A_server_that_is_killed_keeps_registrations_chips_and_pools_and_pays_each_prize_once()
    {
        // Goes through Running first, because the current phase may be Announced already; this way
        // the test starts at the beginning of a new one.
        PassTo(EventPhase.Running);
        PassTo(EventPhase.Announced);
        Assert.Equal(0, Register());
        foreach (var phase in new[] { EventPhase.Announced, EventPhase.Running })
        {
            PassTo(phase);
            // Time for computer players to sign up or to play, so that there is something to lose
            // when the server is killed.
            server.Pass(130);
            var (before, pools) = (Board(), Tournaments.PoolsOf(Season.Number));
            Restart();
            Assert.Equal((before, pools, 1), (Board(), Tournaments.PoolsOf(Season.Number), Record.RegisterCount));
            Assert.Equal(Bought(), Entrants.Sum(static r => r.Chip));
        }

        // Puts the guest in first place, whose prize comes by letter.
        server.Do(() => Tournaments.AddChips(guest.Account, 10_000, "Test"));
        PassTo(EventPhase.Ended);
        int number = Season.Number;
        server.Pass(179);
        // Coins logged so far under this tournament's reason; the difference at the end then
        // counts only what is paid from here on, across the restarts.
        long paid = Paid();
        for (int i = 0; i < 3; i++)
        {
            // Each time it dies with some places paid.
            server.Pass(1);
            Restart();
        }

        server.Pass(130);
        Assert.Single(Letters());
        Assert.Equal(Tournaments.PoolsOf(number)!.Coin, Rows(number).Sum(static r => (long)r["Coin"]!));
        // The first prize is taken off because it lies in the guest's letter, which nobody has
        // opened, and so isn't in the log as coins.
        Assert.Equal(Tournaments.PoolsOf(number)!.Coin - (long)Rows(number)[0]["Coin"]!, Paid() - paid);

        // A tournament of which the server has slept through the play has its results all the same.
        (number, int players) = (Season.Number, Tournaments.PoolsOf(Season.Number)!.Players);
        // Nine hours would hold many tournaments, but the number goes up by just one: the one at
        // hand gets its results and the next is set up from the present time.
        Restart(hours: 9);
        Assert.Equal((number + 1, true), (Season.Number, Tournaments.PoolsOf(number)!.Players > Math.Max(players, TournamentPrizes.LeastPlayers - 1)));
        float[] points = [.. Rows(number).Select(static r => (float)r["EndPoint"]!)];
        Assert.Equal(points.OrderDescending(), points);
        // A wide spread between first and last shows that hands were played out for the time
        // asleep, and that entrants weren't just listed with equal points.
        Assert.True(points[0] > 30 && points[^1] < 15, $"{points[0]} {points[^1]}");

        // A player who logs in while a tournament is played finds it under way.
        PassTo(EventPhase.Running);
        PassTo(EventPhase.Announced);
        // 0.4 hours are 24 minutes, which takes the server from the start of Announced into the
        // play. The hands missed meanwhile are caught up, so many entrants have 8 or more soon
        // after.
        Restart(hours: 0.4);
        server.Pass(6);
        Assert.Equal(EventPhase.Running, Season.Phase);
        Assert.True(Entrants.Count(static r => r.Hands >= 8) > 30, string.Join(' ', Entrants.Select(static r => r.Hands)));

        // Uses the value that number has when it is called, so it has to be called before number
        // is set to the next season.
        long Paid() => server.Store.First("SELECT coalesce(sum(amount), 0) FROM log WHERE what='Coin' AND amount>0 AND reason=?1", static r => r.GetInt64(0), $"Tournament {number}");
    }

    /// <summary>The clock was ahead for a moment, or when the server was set up. The tournament at hand doesn't last until that day, with everybody's fees in it.</summary>
    [Theory]
    [InlineData(0.5, 0.5)]
    [InlineData(40, 40)]
    [InlineData(0, 0.5)]
    public void Tournaments_follow_one_another_also_after_the_clock_was_wrong(double forward, double back)
    {
        var timetable = server.Game.Get<Timetable>();
        server.SetClock(TimeSpan.FromDays(forward));
        server.Pass(70);
        // Closes the puzzle while the clock is ahead, leaving its times alone. Putting the
        // timetable right after the clock goes back must not open it again.
        timetable.SetTimes(TimedEvent.Puzzle, timetable.Current(TimedEvent.Puzzle)!.Times, isRepairing: true);
        server.SetClock(TimeSpan.FromDays(-back));
        server.Pass(670);

        // What staff have closed stays closed.
        Assert.True(timetable.Current(TimedEvent.Puzzle)!.IsRepairing);
        int number = Season.Number;
        // The end must lie within 28 minutes of the corrected clock. Times kept from 40 days ahead
        // would be far outside.
        Assert.InRange(Season.Times.Final, server.Now, server.Now + (28 * 60_000));
        server.PassUntil(() => Season.Number > number, 1700);
        Assert.Equal(0, Register());
    }

    /// <summary>The store is locked for a while. Afterwards computer players sign up and talk again, and a closed server opens.</summary>
    [Fact]
    public void What_goes_on_by_itself_goes_on_after_an_error()
    {
        // Each text is the trigger's event, its name and its error message at once: "INSERT ON
        // log" gives a trigger that fails BEFORE INSERT ON log and says so, which lets the faults
        // be told apart.
        string[] writes = ["INSERT ON log", "INSERT ON chat", "DELETE ON closure"];
        var faults = new List<string>();
        // Comes before the triggers, so that the closing itself succeeds and only the opening,
        // which deletes from closure, runs into the error.
        server.Type("close 0 1");
        server.Game.Failed = e => faults.Add(e.Message);
        Array.ForEach(writes, w => server.Store.Write($"CREATE TEMP TRIGGER [{w}] BEFORE {w} BEGIN SELECT RAISE(FAIL, '{w}'); END"));
        server.Pass(120);
        // Each kind of write must have failed at least once, or the rest would prove nothing about
        // going on after an error.
        Assert.All(writes, w => Assert.Contains(faults, f => f.Contains(w, StringComparison.Ordinal)));
        Array.ForEach(writes, w => server.Store.Write($"DROP TRIGGER [{w}]"));
        int players = Tournaments.PoolsOf(Season.Number)!.Players;
        int lines = Lines();
        server.Pass(240);
        Assert.True(Tournaments.PoolsOf(Season.Number)!.Players > players);
        Assert.True(Lines() > lines);
        // 0 means that the player isn't refused, so the server has opened although its first
        // attempt failed.
        Assert.Equal(0, server.Refuse(key));

        int Lines() => server.Store.First("SELECT count(*) FROM chat", static r => r.GetInt32(0));
    }

    /// <summary>Who is about to lose would take the coins back from there after the hand.</summary>
    [Fact]
    public void Nobody_hides_coins_in_a_tournament_while_they_are_played_for()
    {
        guest.Room(OperationCode.JoinOrCreateRoom);
        guest.Try(OperationCode.Ready);
        long coins = Coins;
        Assert.Equal(((short)TournamentErrorCode.UserIsPlaying, coins), (Register(), Coins));

        // Nor in a pig.
        guest.Caller.Ask(OperationCode.PigFarmCall, new() { [1] = "Buy", [2] = new Dictionary<string, object?> { ["pigstyIndex"] = 0 } });
        Assert.Equal(coins, Coins);

        // Computer players neither, also when nobody else is left to sign up.
        var room = server.Tables.RoomOf(guest.Account)!;
        // The computer players at the guest's table, who are in the same hand.
        Account[] company = [.. room.Players.Where(static p => p.IsComputer).Select(static p => p.Account)];
        server.Do(() =>
        {
            // All other computer players are banned for a day, so only those at the table are left
            // to sign up. Without this, others might sign up and the check would pass by luck.
            foreach (var other in server.Tables.Computers.All.Except(company))
            {
                other.Edit(PlayerRecords.Ban).Normal = new() { IsBan = true, TsExpired = server.Now + Clock.Day };
            }
        });
        int[] before = Registered();
        server.PassUntil(() => room.Hand == null, 900, () =>
        {
            guest.Act();
            // The counts may change only once the hand is over; until then they must stay as they
            // were before.
            Assert.True(room.Hand == null || before.SequenceEqual(Registered()));
        });
        Assert.Equal(0, Register());

        int[] Registered() => [.. company.Select(static a => a.Read(PlayerRecords.Tournament).RegisterCount)];
    }

    [Fact]
    public void A_fee_that_can_be_taken_back_is_no_lost_money()
    {
        server.Do(() => guest.Account.ChangeBalance(CurrencyType.VipExp, 100, "Test"));
        // Leaves exactly one fee: with 1,000,000 coins the change is -900,000. After registering
        // the balance is 0, which would otherwise look like a player who has lost everything.
        server.Do(() => guest.Account.ChangeBalance(CurrencyType.Coin, Fee - Coins, "Test"));
        Assert.Equal(((short)0, 0L), (Register(), Coins));
        Assert.Equal(((short)PlayerInfomationErrorCode.TimeInvalid, 0L), ((short)guest.Try(OperationCode.RefillCoin), Coins));
        PassTo(EventPhase.Running);
        // Once the tournament runs the fee can't be taken back by unregistering, so now the empty
        // balance counts and the refill is granted.
        Assert.Equal(0, (short)guest.Try(OperationCode.RefillCoin));
    }

    [Fact]
    public void Who_has_played_stays_in_also_when_staff_postpone_the_tournament()
    {
        Register();
        PassTo(EventPhase.Running);
        Assert.Equal(RoomErrorCode.Ok, Join());
        server.PassUntil(() => Record.Hands > 0, 600, guest.Act);
        guest.Try(OperationCode.LeaveRoomVer2);
        // Waits until the guest is out of the room, since a hand still running could change the
        // record after it is noted down.
        server.PassUntil(() => server.Tables.RoomOf(guest.Account) == null, 600, guest.Act);
        var (chips, points, hands, times) = (Record.Chip, Record.Point, Record.Hands, Season.Times);
        server.Do(() => Assert.True(server.Game.Get<Timetable>().SetTimes(TimedEvent.Tournament, times with { Start = server.Now + 600_000, LastEntry = server.Now + 900_000, Stop = server.Now + 1_200_000, Final = server.Now + 1_300_000 })));
        Assert.Equal(EventPhase.Announced, Season.Phase);
        // The phase is Announced again, but the hands played still count. Otherwise a player could
        // lose chips and then have the whole fee back.
        Assert.Equal((short)TournamentErrorCode.TournamentHasStart, (short)guest.Try(OperationCode.UnRegisterTournament));
        Assert.Equal((chips, points, hands, 1), (Record.Chip, Record.Point, Record.Hands, Record.RegisterCount));
    }

    /// <summary>The server was off, or closed, while the tournament was played: who won no prize has the fee back, and who had no hand has no place.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_could_not_play_gets_the_fee_back(bool isOff)
    {
        long coins = Coins;
        PassTo(EventPhase.Running);
        PassTo(EventPhase.Announced);
        var (other, winner) = (server.Enter(), server.Enter());
        Assert.Equal(0, Register());
        foreach (var player in (Guest[])[other, winner])
        {
            server.Do(() => player.Account.ChangeBalance(CurrencyType.Coin, Fee, "Test"));
            Assert.Equal(0, (short)player.Try(OperationCode.RegisterTournament, (TournamentKey.RegisterType, (byte)RegisterType.First)));
            // Marks both as having played a hand and spent 10 gems without playing. With the chips
            // below, one ends with 60 - 59 = 1 chip and no prize, the other with 9,060 and a
            // prize; the guest has no hand at all.
            server.Do(() => (player.Account.Edit(PlayerRecords.Tournament).Hands, player.Account.Edit(PlayerRecords.Tournament).Gems) = (1, 10));
        }

        server.Do(() => Tournaments.AddChips(other.Account, -59, "Test"));
        server.Do(() => Tournaments.AddChips(winner.Account, 9_000, "Test"));
        int number = Season.Number;
        if (isOff)
        {
            // 0.6 hours are 36 minutes, longer than a whole tournament, so the play passes while
            // the server is off.
            Restart(hours: 0.6);
        }
        else
        {
            server.Type("close 5 30");
            server.PassUntil(() => Season.Number > number, 3000);
            server.Pass(120);
            server.Type("open");
            // Enters again after the closure with the same key. The other two are only looked up
            // by account from here on.
            guest = server.Enter(key);
        }

        server.Pass(60);
        Assert.Equal(number + 1, Season.Number);
        Assert.Equal([$"[[0,{Fee}]]"], Mails(guest.Account, "mailbox_tournament_refund_title"));
        Assert.Equal([$"[[0,{Fee}],[1,10]]"], Mails(other.Account, "mailbox_tournament_refund_title"));
        Assert.Equal((0, 1), (Mails(winner.Account, "mailbox_tournament_refund_title").Count, Mails(winner.Account, "mailbox_tournament_title").Count));
        Assert.DoesNotContain(Rows(number), r => (string?)r["UserId"] == guest.Account.Id);
        Assert.Contains(Rows(number), r => (string?)r["UserId"] == other.Account.Id);
        // The refund lies in the mail and hasn't been taken, so the balance is still short of the
        // fee.
        Assert.Equal(coins - Fee, Coins);
    }

    /// <summary>
    /// Computer players and the guest who are registered in the current season. Records can still
    /// belong to an earlier season, so the number is checked too. Players entered separately in a
    /// test aren't counted.
    /// </summary>
    private IEnumerable<TournamentRecord> Entrants =>
        server.Tables.Computers.All.Append(guest.Account).Select(static a => a.Read(PlayerRecords.Tournament)).Where(r => r.Season == Season.Number && r.RegisterCount != TournamentRules.NotRegistered);

    /// <summary>All chips that were given out.</summary>
    private int Bought() => Entrants.Sum(static r => r.RegisterCount == 1 ? 60 : 90);

    /// <summary>
    /// The whole board as text, so that one comparison before and after a restart covers every row
    /// shown.
    /// </summary>
    private string Board() => Tournaments.Board(guest.Account, null, 0, 2000).ToJsonString();

    /// <summary>
    /// Result is itself a text of JSON and has to be parsed again. Rows come in order of place, so
    /// index 0 is the first; without a season it is the current one.
    /// </summary>
    private JsonNode[] Rows(int? season = null) => [.. JsonNode.Parse((string)Tournaments.Board(guest.Account, season, 0, 2000)["Result"]!)!.AsArray().Select(static r => r!)];

    private List<string> Letters() => Mails(guest.Account, "mailbox_tournament_title");

    /// <summary>The gifts in a player's letters with this title.</summary>
    private List<string> Mails(Account account, string title) => server.Store.Read(
        "SELECT m.gifts FROM mail_player p JOIN mail m ON m.id=p.mail WHERE p.account=?1 AND m.title=?2", static r => r.GetString(0), account.Id, title);

    /// <summary>
    /// Gives the bare number, because the answer is compared with 0 and with codes of different
    /// enums.
    /// </summary>
    private short Register(RegisterType type = RegisterType.First) => (short)guest.Try(OperationCode.RegisterTournament, (TournamentKey.RegisterType, (byte)type));

    private RoomErrorCode Join() => guest.Try(
        OperationCode.JoinOrCreateRoom,
        (RoomKey.RoomName, "Tournament"),
        (RoomKey.Password, "1"),
        (RoomKey.MaxPlayer, (byte)4),
        (RoomKey.IsVisible, false),
        (RoomKey.IsOpen, true),
        (RoomKey.Coin, 0L),
        (RoomKey.GameType, (byte)1),
        (RoomKey.CustomRoomProperties, new Dictionary<byte, object?> { [0] = (byte)0, [1] = (byte)1, [2] = false }));

    /// <summary>
    /// 1700 seconds are a little more than the 28 minutes within which a tournament must end. A
    /// phase that is already there satisfies the condition, so reaching the next one of the same
    /// kind takes a step through another phase.
    /// </summary>
    private void PassTo(EventPhase phase) => server.PassUntil(() => Season.Phase == phase, 1700);

    /// <summary>
    /// Stops the server without an orderly end and starts it again after the given hours. Only what
    /// was stored survives, and objects taken from the old server shouldn't be used afterwards.
    /// </summary>
    private void Restart(double hours = 0)
    {
        server.Kill(hours);
        guest = server.Enter(key);
    }
}
