/*
 * Tests the staff commands end to end against a TestServer: event windows, closing the server,
 * letters, gift codes, notices, bundles, forced updates, logs and statistics. Each test starts
 * with two fresh accounts, one of them made administrator. Staff commands go through Ask, Set or
 * Rows, which all rest on Send; web requests go through Call, and direct changes to the game
 * through Do, which queues an action and runs the queue at once. Time moves when a test calls Pass
 * or Kill, and after a restart callers and accounts are fetched again by their signing keys.
 */
using System.Text.Json;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Phase = Velmora.Protocol.EventPhase;

namespace Velmora.Tests;

/// <summary>Staff set events, close the server and send things to players, on the server.</summary>
public sealed class ScheduleTests : IDisposable
{
    private const long Hour = 3_600_000;
    private const short Ok = (short)AdminErrorCode.Ok;
    private const short Invalid = (short)AdminErrorCode.Invalid;

    /// <summary>
    /// xUnit builds a new instance of the class for every test, so the server and both accounts are
    /// never shared between tests.
    /// </summary>
    private readonly TestServer server = new();
    /// <summary>
    /// Kept because they are the only way back into the same accounts after a restart or a closing.
    /// </summary>
    private readonly string staffKey, playerKey;
    private Caller staff, player;
    private Account me, other;

    public ScheduleTests()
    {
        (staff, me, staffKey) = Enter("");
        (player, other, playerKey) = Enter("");
        // The role is given on the server directly, since neither account could grant it by a
        // staff command yet.
        Do(() => me.SetRole(UserRole.Administrator, "Test"));
    }

    /// <summary>
    /// Fetched from the game at each use, so that no reference is carried across server.Kill.
    /// </summary>
    private Timetable Timetable => server.Game.Get<Timetable>();
    private long Now => server.Game.Clock.Now;

    public void Dispose() => server.Dispose();

    /// <summary>
    /// For each event that has a season, refused values must leave its window untouched and
    /// accepted ones must change only what was given. It then books the next season, ends the
    /// current one and checks that the booking takes over.
    /// </summary>
    [Fact]
    public void What_staff_leave_open_of_a_window_stays_and_nonsense_changes_nothing()
    {
        foreach (var setter in EventSetter.All.Where(s => Timetable.Current(s.Event) != null))
        {
            // Puts each event into the same phase, so that the one list of cases fits them all.
            Do(() => Timetable.Enter(setter.Event, Phase.Running));
            var season = Timetable.Current(setter.Event)!;
            var times = season.Times;
            // The tournament takes its times in another form than the other events, so it has its
            // own three cases and then skips the rest.
            if (setter == EventSetter.Tournament)
            {
                // In minutes from the registration on.
                int start = (int)((times.Start - times.Watch) / 60_000);
                // Refused because the last value, 400 minutes after the start, comes before the
                // 500 of the value in front of it.
                Assert.Equal(Invalid, Ask(setter.Command, (AdminKey.Values, new object?[] { times.Watch, start, start, start + 500, start + 400 })));
                // Here the order is right and only the negative registration time is wrong.
                Assert.Equal(Invalid, Ask(setter.Command, (AdminKey.Values, new object?[] { -1L, start, start, start + 500, start + 600 })));
                // long.MaxValue and NoMinute mean "leave as it is". Minutes count from Watch: with
                // a start 60 minutes after it, start + 500 is minute 560, which is 500 minutes
                // after Start, as expected below.
                Assert.Equal(Ok, Ask(setter.Command, (AdminKey.Values, new object?[] { long.MaxValue, EventSetter.NoMinute, EventSetter.NoMinute, start + 500, start + 600 })));
                Assert.Equal(
                    (season.Number, times with { Stop = times.Start + (500 * 60_000), Final = times.Start + (600 * 60_000) }),
                    (Timetable.Current(setter.Event)!.Number, Timetable.Current(setter.Event)!.Times));
                continue;
            }

            (long? Start, long? Stop, short Answer, long NewStart, long NewStop)[] cases =
            [
                (null, null, Ok, times.Start, times.Stop),
                (null, times.Stop + Hour, Ok, times.Start, times.Stop + Hour),
                (times.Stop, times.Start, Invalid, times.Start, times.Stop + Hour),
                (times.Stop + (2 * Hour), null, Invalid, times.Start, times.Stop + Hour),
                (null, times.Stop * 1000, Invalid, times.Start, times.Stop + Hour),
                (times.Start - Hour, null, Ok, times.Start - Hour, times.Stop + Hour),
            ];
            // The cases build on each other. The second moves the stop by an hour, and the refused
            // ones after it still expect that stop. The fourth is refused because its start, two
            // hours past the old stop, lies behind the stop kept from the second.
            foreach (var (start, stop, answer, newStart, newStop) in cases)
            {
                // The command stands on both sides so that a failure shows which setter it was.
                Assert.Equal((setter.Command, answer), (setter.Command, Set(setter, start, stop)));
                var now = Timetable.Current(setter.Event)!;
                Assert.Equal((season.Number, Phase.Running, newStart, newStop), (now.Number, now.Phase, now.Times.Start, now.Times.Stop));
                Assert.True(now.Times.IsInOrder && now.Times.Final - newStop >= 0);
            }

            // A later window is the next season's; the player hears of each change at once, also after a restart.
            player.Hear();
            // A window that starts ten days after the old stop is accepted without touching the
            // running season, whose number stays.
            Assert.Equal(Ok, Set(setter, In(10), In(12)));
            Assert.Equal(season.Number, Timetable.Current(setter.Event)!.Number);
            // Forgets what was heard so far, so that the event found below can only come from
            // ending the season.
            player.Events.Clear();
            // A stop at this very moment ends the season. It has to be read from the event's own
            // clock, as some events run on UTC.
            Assert.Equal(Ok, Set(setter, null, ClockOf(setter.Event)));
            player.Hear();
            // An open time must not reach players as its placeholder, the largest or smallest
            // long.
            Assert.Contains(player.Events, e => e.Code == (byte)setter.Event.Code && !e.Parameters.ContainsValue(long.MaxValue) && !e.Parameters.ContainsValue(long.MinValue));
            if (Timetable.Current(setter.Event)!.Number == season.Number)
            {
                // Its results are shown for a while.
                Do(() => Timetable.Enter(setter.Event, Phase.Over));
            }

            var next = Timetable.Current(setter.Event)!;
            Assert.Equal((season.Number + 1, In(10), In(12)), (next.Number, next.Times.Start, next.Times.Stop));

            // Counts from the stop the season had at first, not from the one the cases moved.
            long In(int days) => times.Stop + (days * Clock.Day);
        }

        // ToArray takes the values now; a lazy Select would read them only after the restart and
        // compare the timetable with itself.
        var last = EventSetter.All.Select(s => Timetable.Current(s.Event)).ToArray();
        server.Kill();
        // An empty action makes the game work through its queue once before the timetable is read.
        Do(static () => { });
        Assert.Equal(last, EventSetter.All.Select(s => Timetable.Current(s.Event)));
    }

    /// <summary>
    /// Moving the end must keep the season and its scores, and setting a new end after the hunt is
    /// over must not pay the places a second time.
    /// </summary>
    [Fact]
    public void The_end_of_a_hunt_is_moved_and_its_places_are_paid_once()
    {
        Do(() => server.Game.Get<Hunt>().CountPigs(other, 100_000));
        var season = Timetable.Current(TimedEvent.Krostel)!;
        Set(EventSetter.Krostel, season.Times.Start, season.Times.Stop + Hour);
        Assert.Equal((season.Number, 100_000), (Timetable.Current(TimedEvent.Krostel)!.Number, Timetable.Board(TimedEvent.Krostel).Of(other)!.Score));
        // The end is 5000 ms ahead and six seconds pass, so the hunt is over one second later than
        // needed.
        Set(EventSetter.Krostel, season.Times.Start, Now + 5000);
        server.Pass(6);
        Assert.Equal(Phase.Ended, Timetable.Current(TimedEvent.Krostel)!.Phase);
        Set(EventSetter.Krostel, season.Times.Start, Now + 5000);
        // Half an hour in steps of a minute, so that work due on the way gets its turn before the
        // next season is expected.
        for (int i = 0; i < 30; i++)
        {
            server.Pass(60);
        }

        // The player was in the hunt with 100,000 pigs, so exactly one prize letter must exist:
        // none would mean unpaid, two paid again.
        Assert.Equal((season.Number + 1, 1), (Timetable.Current(TimedEvent.Krostel)!.Number, server.Store.First("SELECT count(*) FROM mail_player p JOIN mail m ON m.id=p.mail WHERE p.account=?1 AND m.title='mailbox_krostel_event_title'", static r => r.GetInt32(0), other.Id)));
    }

    /// <summary>
    /// The estimated duration is only a guess shown to players: when it has run out, the server
    /// stays closed until staff open it. A repair, by contrast, ends by itself at its time.
    /// </summary>
    [Fact]
    public void A_closed_server_keeps_players_out_until_staff_open_it_whatever_was_guessed()
    {
        (long Close, int Estimate, short Answer)[] cases = [(0, 60, Invalid), (Now + 60_000, 0, Invalid), (Now + 60_000, -5, Invalid), (Now - Hour, 60, Invalid), (Now * 1000, 60, Invalid), (Now + 60_000, 120, Ok)];
        // Only the last case is valid, and it really starts a closing, so it has to stay last.
        Assert.All(cases, c => Assert.Equal(c.Answer, Ask(AdminToolCommand.SetServerClose, (AdminKey.Values, new object?[] { c.Close, c.Estimate }))));
        player.Hear();
        // Single also proves that the five refused tries told players nothing.
        Assert.Equal((Now + 60_000, 120), player.Events.Where(static e => e.Code == (byte)EventCode.OnServerClose).Select(static e => ((long)e.Parameters[Key.TsClose]!, (int)e.Parameters[Key.EstimateMaintenanceTime]!)).Single());

        server.Pass(61);
        // Closing after 60 s plus an estimated 120 s ends 180 s after the command. With 61 s gone,
        // 119 s are left.
        Assert.Equal(Now + 119_000, End());
        server.Pass(200);
        server.Kill(hours: 1);
        // The estimate has run out, so no end is known and the largest long is given instead. The
        // restart in between must not open the server.
        Assert.Equal(long.MaxValue, End());
        (staff, me, _) = Enter(staffKey);

        // The notice can say something else, for staff only.
        string notice = """{"isUnderMaintenance":true,"serverShutDown":true,"estimateTimeInSeconds":60,"startingCloseInMiliseconds":1}""";
        Assert.Equal(403, Post(null, notice).Status);
        Assert.Contains("\"success\":false", Text(Post(me, "{}")), StringComparison.Ordinal);
        Assert.Contains("\"success\":true", Text(Post(me, notice)), StringComparison.Ordinal);
        // Read without an account, and the text must come back exactly as staff posted it.
        Assert.Equal(notice, Text(Call("GET", "files/live/MaintenanceSetting.json", null, "")));

        Assert.Equal(Ok, Ask(AdminToolCommand.StopServerClose));
        (player, other, _) = Enter(playerKey);
        // Opening the server also replaces the notice that staff had written.
        Assert.Contains("\"isUnderMaintenance\":false", Text(Call("GET", "files/live/MaintenanceSetting.json", null, "")), StringComparison.Ordinal);

        // A repair goes on after a restart too, and after a closing that is over sooner.
        long repaired = Now + Hour;
        // The closing's five minutes are over before the repair's hour, and the later end has to
        // win.
        Do(() => server.Game.Get<Closure>().Close(TimeSpan.Zero, TimeSpan.FromMinutes(5)));
        Do(() => server.Game.Get<Closure>().Repair(TimeSpan.FromHours(1)));
        // These 300 s use up the closing's estimate exactly, so only the repair can still keep the
        // server closed.
        server.Pass(300);
        Assert.Equal(repaired, End());
        server.Kill(hours: 0.5);
        Assert.Equal(repaired, End());
        // 300 s, half an hour of standstill and 1500 s make 3600 s, the full hour of the repair,
        // so the player gets in again.
        server.Pass(1500);
        (player, other, _) = Enter(playerKey);

        // Learns the end as a player does, from the reply to a login. Use it only while the server
        // is closed or under repair, as the Repairing group is taken for granted.
        long End() => server.Call().Login((Key.SigningKey, playerKey)).GetCustomParameters(Key.Repairing)!.GetLong(RepairKey.TsEnd);
    }

    /// <summary>
    /// A letter with any wrong part is refused whole: one unknown receiver among good ones stops it
    /// for everybody. The sender may be left empty or be the staff member, but not another player.
    /// </summary>
    [Fact]
    public void A_letter_is_right_or_nobody_gets_it()
    {
        // A gift is a pair of type and value, and the type must be boxed as a byte.
        object?[] all = [.. new[] { (0, 500), (1, 5), (2, 7), (6, 1), (7, 2), (11, 3), (5, 3), (3, 9), (4, 2) }.Select(static g => (object?)new object?[] { (byte)g.Item1, g.Item2 })];
        (string Sender, string[]? Receivers, string Title, object?[] Gifts, short Answer)[] cases =
        [
            ("", [other.Id], "Xin chào", all, Ok),
            (me.Id, null, "Xin chào", all, Ok),
            ("", ["nobody"], "Xin chào", [], Invalid),
            ("", [other.Id, "nobody"], "Xin chào", [], Invalid),
            ("", [""], "Xin chào", [], Invalid),
            (other.Id, [other.Id], "Xin chào", [], Invalid),
            ("", null, "", [], Invalid),
            ("", null, "Xin chào", [new object?[] { (byte)GiftType.Coin, 0 }], Invalid),
            ("", null, "Xin chào", [new object?[] { (byte)GiftType.AvatarFrame, 9999 }], Invalid),
            ("", null, "Xin chào", [new object?[] { (byte)99, 1 }], Invalid),
        ];
        foreach (var (sender, receivers, title, gifts, answer) in cases)
        {
            var mail = new Dictionary<byte, object?>
            {
                [StaffMailKey.Sender] = sender,
                [StaffMailKey.Title] = title,
                [StaffMailKey.Content] = "",
                [StaffMailKey.Gifts] = gifts,
                [StaffMailKey.IsLocalization] = false,
                [StaffMailKey.Replaces] = Array.Empty<object?>(),
            };
            // Leaving the key out addresses all players, so null must not be sent as a value.
            if (receivers != null)
            {
                mail[StaffMailKey.Receivers] = receivers;
            }

            Assert.Equal((title, answer), (title, Ask(AdminToolCommand.SendMail, (AdminKey.Mail, mail))));

            // Also where a number is of the wrong kind, which is no mistake of the server.
            mail[StaffMailKey.Gifts] = new object?[] { new object?[] { (short)GiftType.Coin, 5 } };
            server.Game.Failed = static e => Assert.Fail(e.Message);
            // Asked directly rather than through Send, which insists on ErrorCode.Ok. A value of
            // the wrong type is refused for the whole operation, not with an AdminErrorCode.
            Assert.Equal(ErrorCode.OperationInvalid, staff.Ask(OperationCode.AdminTool, new()
            {
                [AdminKey.Command] = (byte)AdminToolCommand.SendMail,
                [AdminKey.Parameters] = new Dictionary<byte, object?> { [AdminKey.Mail] = mail },
            }).ReturnCode);
        }

        // Only the two accepted cases may have been stored; refused letters leave no row behind.
        Assert.Equal(2, Letters());
    }

    /// <summary>
    /// Each list mixes accepted and refused input. Rows run in order and some need that, like the
    /// second gift code, which is refused because the first already exists.
    /// </summary>
    [Fact]
    public void Codes_notices_news_bundles_and_updates_are_refused_when_they_make_no_sense()
    {
        (string Code, int Count, int Coin, long Start, long End, short Answer)[] codes =
        [
            ("TETVUIVE2027", 2, 500, 0, Clock.Day, Ok),
            ("TETVUIVE2027", 2, 500, 0, Clock.Day, Invalid),
            ("SHORT", 2, 500, 0, Clock.Day, Invalid),
            (new string('X', 31), 2, 500, 0, Clock.Day, Invalid),
            ("", 3, 500, 0, Clock.Day, Ok),
            ("", 0, 500, 0, Clock.Day, Invalid),
            ("", 100_000, 500, 0, Clock.Day, Invalid),
            ("", 1, 0, 0, Clock.Day, Invalid),
            ("", 1, -5, 0, Clock.Day, Invalid),
            ("", 1, 500, Clock.Day, 0, Invalid),
            ("", 1, 500, -2 * Clock.Day, -Clock.Day, Invalid),
        ];
        // An empty code lets the server make up as many as Count says. The whole case is part of
        // the comparison, so a failure shows its values.
        Assert.All(codes, c => Assert.Equal((c, c.Answer), (c, Ask(AdminToolCommand.CreateGiftCode, (AdminKey.GiftCode, new Dictionary<byte, object?>
        {
            [GiftCodeKey.Code] = c.Code,
            [GiftCodeKey.Count] = c.Count,
            [GiftCodeKey.Type] = 0,
            [GiftCodeKey.Coin] = c.Coin,
            [GiftCodeKey.Gem] = 0,
            [GiftCodeKey.PigSkin] = 0,
            [GiftCodeKey.Start] = Now + c.Start,
            [GiftCodeKey.End] = Now + c.End,
        })))));
        // The code was made for two uses, so the third account gets nothing. It is typed in small
        // letters, which must not matter.
        Assert.Equal([true, true, false], new[] { me, other, Enter("").Account }.Select(a => Text(Call("POST", $"api/1/GiftCode/{a.Id}", a, """{"giftCode":"tetvuive2027"}""")).Contains("\"Error\":null", StringComparison.Ordinal)));

        (string Vietnamese, string English, string[]? Receivers, short Answer)[] notices =
            [("Bảo trì lúc 9 giờ", "Maintenance at 9", null, Ok), ("Chào bạn", "", [other.Id], Ok), ("", "Hello", null, Invalid), ("Chào", "", ["nobody"], Invalid), ("Chào", "", [], Invalid)];
        player.Hear();
        // Drops earlier events, so that only the notices sent below are compared.
        player.Events.Clear();
        foreach (var (vietnamese, english, receivers, answer) in notices)
        {
            (byte, object?) texts = (AdminKey.Notice, new Dictionary<byte, object?> { [ChatKey.Vietnamese] = vietnamese, [ChatKey.English] = english });
            // Without UserIds the notice goes to all, while an empty list is refused and not taken
            // for all.
            Assert.Equal((vietnamese, answer), (vietnamese, receivers == null ? Ask(AdminToolCommand.NotifyInGame, texts) : Ask(AdminToolCommand.NotifyInGame, texts, (AdminKey.UserIds, receivers))));
        }

        player.Hear();
        // Where the English text is empty, the Vietnamese one is sent in its place. A missing
        // IsKept counts as true, and the notice to a single player must say false.
        Assert.Equal([("Maintenance at 9", true), ("Chào bạn", false)], player.Events.Where(static e => e.Code == (byte)EventCode.OnChat)
            .Select(static e => (((Dictionary<byte, object?>)e.Parameters[ChatKey.Texts]!)[ChatKey.English], e.Parameters.GetValueOrDefault(ChatKey.IsKept, true))));

        (string Name, string Message, byte Language, short Answer)[] news = [("Velmora", "Sự kiện mới", 0, Ok), ("", "Sự kiện mới", 0, Invalid), ("Velmora", " ", 1, Invalid), ("Velmora", "Hello", 7, Invalid)];
        Assert.All(news, n => Assert.Equal((n, n.Answer), (n, Ask(AdminToolCommand.AddNewsMessage, (AdminKey.News, new object?[] { new object?[] { n.Name, n.Message, (byte)0, (byte)1, n.Language } })))));

        (AdminToolCommand Command, int Id, short Answer)[] bundles =
            [(AdminToolCommand.AddSpecialBundle, 0, Ok), (AdminToolCommand.AddSpecialBundle, 99, Invalid), (AdminToolCommand.AddPuzzleBundle, 1, Ok), (AdminToolCommand.AddPuzzleBundle, -1, Invalid)];
        long coins = other[CurrencyType.Coin];
        Assert.All(bundles, b => Assert.Equal((b, b.Answer), (b, Ask(b.Command, (AdminKey.UserId, other.Id), (AdminKey.Selector, b.Id), (AdminKey.Reason, "Đền bù")))));
        Assert.True(other[CurrencyType.Coin] > coins && other.Read(PlayerRecords.Puzzle).Puzzles.Exists(static p => p.Id == 1));

        (int Version, short Answer, bool MustUpdate)[] versions = [(7, Ok, true), (-1, Invalid, true), (5, Ok, false), (0, Ok, false)];
        // The version asked for lasts until the next accepted one. The player's app is 5, so 7
        // demands an update, the refused -1 leaves the 7 in force, and 5 or 0 ask for nothing.
        foreach (var (version, answer, mustUpdate) in versions)
        {
            Assert.Equal(answer, Ask(AdminToolCommand.ForceUpdateForOneUser, (AdminKey.UserId, other.Id), (AdminKey.Version, version), (AdminKey.Device, (byte)0)));
            Assert.Equal(mustUpdate, player.Ask(OperationCode.CheckAppVersion, new() { [VersionKey.AppVersion] = 5 }).Parameters.ContainsKey(VersionKey.Link));
            // The demand is for one player, so staff with the same version must not see it.
            Assert.False(staff.Ask(OperationCode.CheckAppVersion, new() { [VersionKey.AppVersion] = 5 }).Parameters.ContainsKey(VersionKey.Link));
        }
    }

    /// <summary>
    /// Every gift by staff must be traceable to giver, receiver and reason, from the staff's logs
    /// as well as from the player's own.
    /// </summary>
    [Fact]
    public void Who_gave_what_to_whom_and_why_can_be_read()
    {
        Assert.Equal(Ok, Ask(AdminToolCommand.EditProfileUser, (AdminKey.UserId, other.Id), (AdminKey.User, new Dictionary<byte, object?> { [Key.UserCurrency] = new Dictionary<byte, object?> { [Key.Coin] = 500L }, [Key.Reason] = "Lost a hand" })));
        Assert.Equal(Ok, Ask(AdminToolCommand.AddSpecialBundle, (AdminKey.UserId, other.Id), (AdminKey.Selector, 0), (AdminKey.Reason, "Bought in vain")));
        var changes = Rows(AdminToolCommand.GetAdminCurrencyLogUser, StaffCurrencyLogRow.Read, (AdminKey.UserId, other.Id));
        Assert.All(changes, c => Assert.Equal((me.Id, other.Id), (c.AdminUserId, c.UserId)));
        // The newest change comes first. Distinct is needed because one bundle can write several
        // rows with the same reason.
        Assert.Equal(["Bought in vain", "Lost a hand"], changes.Select(static c => c.Change.Log).Distinct());
        Assert.Contains(changes, static c => c.Change is { Log: "Bought in vain", CurrencyType: CurrencyType.Gem, Amount: > 0 });

        // A code for whoever types it, and one of many.
        Assert.Equal(Ok, Ask(AdminToolCommand.CreateGiftCode, (AdminKey.Reason, "For the fair"), (AdminKey.GiftCode, new Dictionary<byte, object?>
        {
            [GiftCodeKey.Code] = "",
            [GiftCodeKey.Count] = 300,
            [GiftCodeKey.Coin] = 700,
            [GiftCodeKey.Start] = Now,
            [GiftCodeKey.End] = Now + Clock.Day,
        })));
        var codes = Rows(AdminToolCommand.GetGiftCode, GiftCodeRow.Read);
        // The first code is compared with all, itself included, so the 300 must be known as one
        // batch.
        Assert.Equal(300, codes.Count(codes[0].IsMadeWith));
        Call("POST", $"api/1/GiftCode/{other.Id}", other, $$"""{"giftCode":"{{codes[7].GiftCode}}"}""");
        // Position 7 is read again after use, which relies on the list keeping its order.
        var used = Rows(AdminToolCommand.GetGiftCode, GiftCodeRow.Read)[7];
        Assert.Equal((me.Id, "For the fair", 1, other.Id), (used.UserIdCreated, used.Reason, used.UsedCount, Assert.Single(used.UserIds)));

        // A letter without a name under it.
        Assert.Equal(Ok, Ask(AdminToolCommand.SendMail, (AdminKey.Mail, new Dictionary<byte, object?>
        {
            [StaffMailKey.Receivers] = (string[])[other.Id],
            [StaffMailKey.Title] = "For you",
            [StaffMailKey.Content] = "Have fun",
            [StaffMailKey.IsLocalization] = false,
            [StaffMailKey.Gifts] = new object?[] { new object?[] { (byte)GiftType.Gem, 40 } },
        })));
        // The highest id is that of the letter just sent. Receiving it is what writes its gems
        // into the currency log read next.
        Call("POST", $"api/1/Mail/{other.Id}", other, $$"""{"ParameterCode":"ReceiveMail","mailId":"{{server.Store.First("SELECT max(id) FROM mail", static r => r.GetInt64(0))}}"}""");
        // Newest first: the letter, then the gift code. The bundle and the edited profile come
        // after these two.
        Assert.Equal(
            [$"Thư của nhân viên “For you” (do {me.DisplayName} gửi)", $"Mã quà {used.GiftCode} (do {me.DisplayName} tạo)"],
            Rows(AdminToolCommand.GetCurrencyLogUser, CurrencyLogRow.Read, (AdminKey.UserId, other.Id)).Take(2).Select(static r => r.Log));

        // Even when the account is gone it was a letter to one player.
        Do(() => server.Game.Get<Mail>().OnGone(other));
        var letter = Rows(AdminToolCommand.GetHistorySendMail, SentMailRow.Read)[0];
        Assert.Equal((me.Id, "", false, other.Id), (letter.AdminUserId, letter.UserIdSend, letter.IsForAll, Assert.Single(letter.UserIds)));
    }

    /// <summary>
    /// Compares statistics before and after one player's claims, since they already hold counts of
    /// others, and then checks that player's own log and record.
    /// </summary>
    [Fact]
    public void What_players_take_in_the_two_events_is_counted_and_can_be_looked_up()
    {
        Assert.Equal((short)NewYearChallengesReturnCode.PlayerDataNull, Log(AdminToolCommand.GetEventNewYearChallenges, Key.NewYearChallenges).Code);

        // Others take part too.
        int[] before = Totals();
        // Eight battles meet the goal of the "hands" quest, and the 100 gems are added first so
        // that 65 can be spent.
        Do(() =>
        {
            other.Edit(PlayerRecords.Achievement).BattleCount += 8;
            server.Game.Get<Gifts>().AddCurrency(other, CurrencyType.Gem, 100, "Test");
            server.Game.Get<Till>().Sell(other, CurrencyType.Gem, 65, "Test");
        });
        player.Ask(OperationCode.NewYearChallengesClaimDailyQuest, new() { [ClaimKey.Id] = "hands" });
        player.Ask(OperationCode.EventSpendGemsClaimTier, new() { [ClaimKey.Id] = (byte)1 });
        // Only the beginning is compared; what follows in the text is left open.
        Assert.StartsWith("""{"questsClaimed":[{"id":"hands","questType":0,"day":1,"achievedCount":8,"goalCount":8,""", Log(AdminToolCommand.GetEventNewYearChallenges, Key.NewYearChallenges).Text, StringComparison.Ordinal);
        Assert.Equal(1, JsonDocument.Parse(Log(AdminToolCommand.GetEventSpendGems, Key.EventSpendGems).Text).RootElement.GetProperty("TierClaimed").GetArrayLength());
        Assert.All(before, static n => Assert.True(n > 0));
        // One more quest claim, one more tier claim and 65 more gems spent, in the order Totals
        // lists them.
        Assert.Equal([1, 1, 65], Totals().Zip(before, static (now, then) => now - then));

        // This login supplies the device, version and language expected below, where "Android_x"
        // appears only as "Android".
        player.Ask(OperationCode.Login, new() { [Key.SigningKey] = playerKey, [Key.Device] = "Android_x", [Key.AppVersion] = 128, [Key.SystemLanguage] = 39 });
        var all = Send(AdminToolCommand.GetPlayerStat, (AdminKey.UserId, other.Id));
        Assert.Equal((other[CurrencyType.Coin], 65), (all.GetCustomParameters(StatKey.Currency)!.GetLong(Key.Coin), all.GetCustomParameters(StatKey.Achievement)!.GetInt(Key.SpendGem)));
        Assert.Equal((object?[])["Android", 128, 39], [.. (object?[])all.GetObjects(StatKey.Versions)![0]!, all.GetInt(StatKey.Language)]);

        (short Code, string Text) Log(AdminToolCommand command, byte key) => Send(command, (AdminKey.UserId, other.Id)) is var reply ? (reply.GetShort(Key.Result), reply.GetString(key, "")!) : default;

        int[] Totals() =>
        [
            Total(AdminToolCommand.GetChallengesEventStatistic, "dailyQuests", "hands", "Day 1"),
            Total(AdminToolCommand.GetEventSpendGemsStatistic, "Tiers", "Day 1", "1"),
            Total(AdminToolCommand.GetEventSpendGemsStatistic, "Days", "Day 1"),
        ];

        // Follows the names down through the JSON one level at a time. GetProperty throws if one
        // is missing, so the counts must exist before the player takes part.
        int Total(AdminToolCommand command, params string[] way) =>
            way.Aggregate(JsonDocument.Parse(Send(command, (AdminKey.Selector, 0)).GetString(AdminKey.Rows)!).RootElement, static (at, name) => at.GetProperty(name)).GetInt32();
    }

    private T[] Rows<T>(AdminToolCommand command, Func<object?[], T> read, params (byte Key, object? Value)[] values) =>
        [.. Send(command, values).GetObjects(AdminKey.Rows)!.Cast<object?[]>().Select(read)];

    private static string Text(WebAnswer answer) => System.Text.Encoding.UTF8.GetString(answer.Body);

    /// <summary>
    /// An empty key makes a new account; any other logs into the account it belongs to. If the
    /// reply brings no signing key, the given one is returned.
    /// </summary>
    private (Caller Caller, Account Account, string Key) Enter(string key)
    {
        var caller = server.Call();
        var reply = key.Length == 0 ? caller.Login() : caller.Login((Key.SigningKey, key));
        return (caller, server.Game.Accounts.Find(reply.GetString(Key.UserId)!)!, reply.GetString(Key.SigningKey, key)!);
    }

    private long ClockOf(TimedEvent timed) => timed.Clock == EventClock.Utc ? server.Game.Clock.Utc : Now;

    /// <summary>
    /// Values come in the order the setter lists them. A null start or stop becomes NoTime, which
    /// keeps the present value, and so does every other time.
    /// </summary>
    private short Set(EventSetter setter, long? start, long? stop) => Ask(setter.Command, (AdminKey.Values, setter.Values.Select(object? (value) => value switch
    {
        ScheduleValue.Start => start ?? setter.NoTime,
        ScheduleValue.Stop => stop ?? setter.NoTime,
        ScheduleValue.IsRepairing => false,
        ScheduleValue.EventName or ScheduleValue.ItemName => "",
        _ => setter.NoTime,
    }).ToArray()));

    /// <summary>
    /// Gives -1 when the reply holds no result.
    /// </summary>
    private short Ask(AdminToolCommand command, params (byte Key, object? Value)[] values) => Send(command, values).GetShort(Key.Result, -1);

    /// <summary>
    /// A reply has two levels: ReturnCode says whether the operation was understood, which is
    /// asserted here, and Result inside it says whether the command was accepted. Naming a key
    /// twice throws in ToDictionary.
    /// </summary>
    private CustomParameter Send(AdminToolCommand command, params (byte Key, object? Value)[] values)
    {
        var reply = staff.Ask(OperationCode.AdminTool, new() { [AdminKey.Command] = (byte)command, [AdminKey.Parameters] = values.ToDictionary(static v => v.Key, static v => v.Value) });
        Assert.Equal((command, ErrorCode.Ok), (command, (ErrorCode)reply.ReturnCode));
        return new(reply.Parameters);
    }

    private WebAnswer Post(Account? account, string body) => Call("POST", "api/1/gameconfig/ChangeServerMaintenanceSetting", account, body);

    /// <summary>
    /// A null account sends the request without a credential; otherwise a new one is made for each
    /// call.
    /// </summary>
    private WebAnswer Call(string method, string path, Account? account, string body)
    {
        string? credential = null;
        if (account != null)
        {
            var reply = new Dictionary<byte, object?>();
            Do(() => server.Game.Get<WebEntrance>().OnLogin(account, reply));
            credential = (string)reply[Key.WebCredential]!;
        }

        var answer = server.Game.Web.AnswerAsync(method, path, credential, body);
        // Runs what the request has queued in the game before Result is read, which would block
        // the test if the answer were still waiting for it.
        server.Game.RunPending();
        return answer.Result;
    }

    /// <summary>
    /// Counts by who made the letter, so those with an empty sender are included.
    /// </summary>
    private int Letters() => server.Store.First("SELECT count(*) FROM mail WHERE made_by=?1", static r => r.GetInt32(0), me.Id);

    /// <summary>
    /// Both steps belong together: Post only queues the action, and RunPending carries it out
    /// before Do returns.
    /// </summary>
    private void Do(Action action)
    {
        server.Game.Post(action);
        server.Game.RunPending();
    }
}
