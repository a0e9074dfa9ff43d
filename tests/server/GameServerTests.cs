/*
 * Checks the core of the server: what it refuses, how a failed action is undone, what outlives a
 * kill, and how links and stored data are guarded. Requests go in as a client's messages through
 * `Ask`, while `Post` and `Do` run work inside the game, where an exception undoes the whole
 * action. `Kill` ends the running game and brings it up again on the same store, so an account
 * looked up afterwards shows what was really kept. The last test uses `Store` alone, with a file
 * of its own.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public sealed class GameServerTests : IDisposable
{
    private readonly TestServer server = new();

    public void Dispose() => server.Dispose();

    [Fact]
    public void What_cannot_be_done_is_refused_and_changes_nothing()
    {
        var caller = server.Call();
        // Before the login even an operation the server does not offer is answered with "not
        // authorized". After it the same request gets `OperationInvalidInServer` and leaves a line
        // that names it.
        Assert.Equal(ErrorCode.OperationNotAuthorized, caller.Ask(OperationCode.Test).ReturnCode);
        // A number where text belongs, and below it a text that is too long. Both are refused
        // before an account is made or a line is written.
        Assert.Equal(ErrorCode.OperationInvalid, caller.Ask(OperationCode.Login, new() { [Key.SigningKey] = 5 }).ReturnCode);
        Assert.Equal(ErrorCode.OperationInvalid, caller.Ask(OperationCode.Login, new() { [Key.Device] = new string('x', 10_000) }).ReturnCode);
        Assert.False(server.Game.Accounts.HasAny());
        Assert.Empty(server.Lines);
        string id = caller.Login().GetString(Key.UserId)!;
        Assert.Equal(ErrorCode.OperationInvalidInServer, caller.Ask(OperationCode.Test).ReturnCode);
        Assert.Contains("Test", Assert.Single(server.Lines));

        // The ban lasts 20,000 ms and hits a player who is already logged in. Nothing here resets
        // `IsBan`: 20 seconds later the time alone has ended it.
        server.Game.Post(() => server.Game.Accounts.Find(id)!.Edit(PlayerRecords.Ban).Normal = new() { IsBan = true, TsExpired = server.Game.Clock.Now + 20_000 });
        Assert.Equal(ErrorCode.OperationNotAuthorized, caller.Ask(OperationCode.RequestTutorialInfo).ReturnCode);
        server.Pass(20);
        Assert.Equal(ErrorCode.Ok, caller.Ask(OperationCode.RequestTutorialInfo).ReturnCode);
    }

    [Fact]
    public void An_action_that_fails_leaves_no_trace()
    {
        var caller = server.Call();
        string id = caller.Login().GetString(Key.UserId)!;
        caller.Hear();
        // The login brings events of its own. They are dropped so that the check below sees only
        // what the failed action sent.
        caller.Events.Clear();
        var account = server.Game.Accounts.Find(id)!;
        // Counted after the login, so that whatever the new account has logged does not matter.
        int lines = Logged();
        // `Failed` is given the exceptions of the game's work. This one is thrown on purpose and
        // needs no report.
        server.Game.Failed = static _ => { };
        server.Game.Post(() =>
        {
            account.ChangeBalance(CurrencyType.Coin, 1000, "Test");
            account.Edit(PlayerRecords.Profile).Bio = "Hello";
            account.DisplayName = "Lan";
            // Telling comes before the exception, yet the client must hear nothing: messages go
            // out only once the action has succeeded.
            account.TellParts(Key.UserCurrency);
            server.Game.Accounts.Create("Nobody", UserRole.User);
            throw new InvalidOperationException();
        });
        server.Game.RunPending();
        caller.Hear();
        Assert.Empty(caller.Events);
        Assert.Equal((50_000L, "", lines), (account[CurrencyType.Coin], account.Read(PlayerRecords.Profile).Bio, Logged()));
        Assert.NotEqual("Lan", account.DisplayName);
        // The account created in the failed action must be missing from the store itself, not only
        // from memory.
        Assert.Equal(0, server.Store.First("SELECT count(*) FROM account WHERE display_name='Nobody'", static r => r.GetInt32(0)));

        // `Failed` still swallows exceptions, so an assertion that fails in here shows only
        // through the balances checked after the kill, because the action is then undone.
        server.Game.Post(() =>
        {
            // The player has 50,000 coins. `Pay` takes all or nothing, so 50,001 is refused, and
            // 49,999 leaves 1.
            Assert.False(account.Pay(CurrencyType.Coin, 50_001, "Test"));
            Assert.True(account.Pay(CurrencyType.Coin, 49_999, "Test"));
            // `ChangeBalance` stops at zero and returns what really changed: of the 5 coins asked
            // for, only the last 1 goes.
            Assert.Equal(-1, account.ChangeBalance(CurrencyType.Coin, -5, "Test"));
            Assert.Equal(long.MaxValue, account.ChangeBalance(CurrencyType.Coin, long.MaxValue, "Test"));
            // Gems end at `int.MaxValue`. The player had 100, so only `int.MaxValue` - 100 are
            // added, and the sum does not overflow.
            Assert.Equal(int.MaxValue - 100, account.ChangeBalance(CurrencyType.Gem, long.MaxValue, "Test"));
            account.Edit(PlayerRecords.Profile).Bio = "Hello";
            account.TellParts(Key.UserCurrency);
        });
        server.Game.RunPending();
        server.Kill();
        account = server.Game.Accounts.Find(id)!;
        Assert.Equal((long.MaxValue, int.MaxValue, "Hello"), (account[CurrencyType.Coin], account[CurrencyType.Gem], account.Read(PlayerRecords.Profile).Bio));
        // One row for the payment and one for each of the three changes. The refused payment
        // writes none.
        Assert.Equal(lines + 4, Logged());
        int Logged() => server.Store.First("SELECT count(*) FROM log", static r => r.GetInt32(0));
    }

    /// <summary>The disk fails twice: what was done can't be kept, and what was there before can't be read.</summary>
    [Fact]
    public void What_could_not_be_undone_at_once_is_undone_before_the_player_does_anything_else()
    {
        var faults = new List<Exception>();
        var caller = server.Call();
        var account = server.Game.Accounts.Find(caller.Login().GetString(Key.UserId)!)!;
        server.Game.Failed = faults.Add;
        // In SQLite a temporary view hides a table of the same name. While it exists, `document`
        // can be neither written nor read as the game expects, which stands in for a failing disk.
        server.Store.Write("CREATE TEMP VIEW document AS SELECT 1 AS x");
        server.Do(() =>
        {
            account.ChangeBalance(CurrencyType.Coin, 500, "Test");
            throw new InvalidOperationException();
        });

        // Others go on meanwhile; this player loses nothing and gains nothing.
        var other = server.Call();
        // The earlier action is still not undone, so this one must not go through either: its 30
        // coins may not appear in the end.
        server.Do(() => account.ChangeBalance(CurrencyType.Coin, 30, "Test"));
        Assert.Equal(2, faults.Count);
        server.Store.Write("DROP VIEW temp.document");
        // With the table visible again the undo is made up for first, then this coin is added:
        // 50,000 + 1, without the 500 or the 30.
        server.Do(() => account.ChangeBalance(CurrencyType.Coin, 1, "Test"));
        Assert.Equal(50_001, account[CurrencyType.Coin]);
        server.Kill();
        Assert.Equal(50_001, server.Game.Accounts.Find(account.Id)![CurrencyType.Coin]);
    }

    [Fact]
    public void Everything_about_a_player_lasts()
    {
        string id = server.Call().Login().GetString(Key.UserId)!;
        string before = "";
        server.Game.Post(() =>
        {
            // Values are set that a new account does not have, so that a record which is not
            // stored shows up as a difference. A new kind of record is covered only once it is
            // changed here too.
            var account = server.Game.Accounts.Find(id)!;
            account.SetRole(UserRole.GameMaster, "Test");
            account.Edit(PlayerRecords.Profile).Badges = [3, -1, 4, -1];
            account.Edit(PlayerRecords.Profile).Email.Value = "lan@example.com";
            account.Edit(PlayerRecords.External).AppleId = "apple";
            account.Edit(PlayerRecords.Owned).Emoji.Add(7);
            account.Edit(PlayerRecords.Statistic).Win = 8;
            account.Edit(PlayerRecords.Achievement).Done.Add([1, 2]);
            account.Edit(PlayerRecords.Quest).Quests[(int)QuestType.VessokD2].IsDone = true;
            account.Edit(PlayerRecords.Energy).Bonus = 9;
            account.Edit(PlayerRecords.Reward).TsFreeSpin = 10;
            account.Edit(PlayerRecords.Puzzle).Puzzles.Add(new() { Id = 11, TsNextTimeReset = 12 });
            account.Edit(PlayerRecords.Tournament).TopCoinWin = long.MaxValue;
            account.Edit(PlayerRecords.Offer).GemPacks[2] = 13;
            account.Edit(PlayerRecords.Offer).Daily = [new() { Id = "item" }];
            account.Edit(PlayerRecords.Offer).Weekly = new() { Status = "Bought" };
            account.Edit(PlayerRecords.Ban).Chat = new() { IsBan = true, TsExpired = SharedRules.BannedForGood, Reason = "Spam" };
            // Taken at the end of the action, after all the changes, as one text that can be
            // compared after the restart.
            before = ParameterText.Of(OwnRecord.All(account));
        });
        server.Game.RunPending();
        server.Kill();
        Assert.Equal(before, ParameterText.Of(OwnRecord.All(server.Game.Accounts.Find(id)!)));
    }

    [Fact]
    public void What_the_operator_wrote_wrongly_is_told_at_the_start()
    {
        server.Publish(ConfigGameType.ChatSetting, "{ nonsense");
        server.Publish(ConfigGameType.LuckyWheelSystemConfigVersion, """{"Version": 1}""");
        // The second entry has neither day nor reward. The message counts from zero and so calls
        // it `FinalRewards[1]`.
        server.Publish(ConfigGameType.NewYearChallengesConfigVersion, """{"FinalRewards": [{"Day": 1, "Reward": []}, {}]}""");
        File.WriteAllText(Path.Combine(server.Game.Settings.ConfigFolder!, "version.txt"), "version 2 1.1 optional velmora-1.1.tar.gz\n");
        // The files are judged when the server starts, so the restart is what brings the messages.
        server.Kill();
        Assert.Contains(server.Lines, static l => l.Contains("ChatSetting.json is passed over", StringComparison.Ordinal));
        Assert.Contains(server.Lines, static l => l.Contains("NewYearChallengesConfigVersion.json is passed over: FinalRewards[1] is empty.", StringComparison.Ordinal));
        Assert.Contains(server.Lines, static l => l.Contains("LuckyWheelSystemConfigVersion.json counts for nothing", StringComparison.Ordinal));
        Assert.Contains(server.Lines, static l => l.Contains("version.txt is passed over: There is no velmora-1.1.tar.gz", StringComparison.Ordinal));
    }

    [Fact]
    public void Each_minute_brings_the_time_and_silence_ends_a_link()
    {
        var (talker, silent) = (server.Call(), server.Call());
        talker.Login();
        string id = silent.Login().GetString(Key.UserId)!;
        for (int i = 0; i < 60; i++)
        {
            Assert.Equal(i, Assert.Single(talker.AskAll(Message.KeepAlive(i))).Sent);
            server.Pass(1);
        }

        talker.Hear();
        // The clock starts seven seconds past a full minute. After 60 steps of one second it is
        // again seven seconds past, so the one full minute in between lies 7,000 ms back.
        Assert.Equal(server.Game.Clock.Now - 7_000, Assert.Single(talker.Events, static e => e.Code == (byte)EventCode.OnEveryMinute).Parameters[RepairKey.ServerTime]);
        Assert.True(talker.Link.IsOpen);
        // The silent player sent nothing after the login. The server closed the link and took the
        // player offline.
        Assert.False(silent.Link.IsOpen);
        Assert.False(server.Game.Accounts.Find(id)!.IsOnline);
    }

    [Fact]
    public void A_flood_ends_only_its_own_link()
    {
        var (good, bad) = (server.Call(), server.Call());
        good.Login();
        var flood = Enumerable.Range(0, 2000).Select(static _ => Message.Request(OperationCode.CheckRepairing, [])).ToArray();
        // The wide range leaves room to tune the limit: ordinary use must fit in, but the link has
        // to end well before 2,000 answers.
        Assert.InRange(bad.AskAll(flood).Count, 100, 1000);
        Assert.False(bad.Link.IsOpen);
        bad = server.Call();
        // Keep-alives are no way around the limit. A new link is needed, as the first flood closed
        // the old one.
        Assert.InRange(bad.AskAll([.. Enumerable.Range(0, 2000).Select(static i => Message.KeepAlive(i))]).Count, 100, 1000);
        Assert.Equal(ErrorCode.Ok, good.Ask(OperationCode.CheckRepairing).ReturnCode);
    }

    /// <summary>Engineers add steps side by side, so a store meets them in any order.</summary>
    [Fact]
    public void Each_feature_has_its_own_steps_and_data_of_a_newer_version_is_left_alone()
    {
        var mail = new Schema("mail", "CREATE TABLE mail(id INTEGER PRIMARY KEY)");
        // Steps are only ever added at the end, since a store remembers how many of them it has
        // been through.
        var longerMail = mail with { Steps = [.. mail.Steps, "ALTER TABLE mail ADD COLUMN text TEXT NOT NULL DEFAULT ''"] };
        var score = new Schema("score", "CREATE TABLE score(mail INTEGER)");
        string path = Path.GetTempFileName();
        Open(mail);
        Open(score, mail);
        Open(longerMail, score);
        // Opening again must not repeat a step: adding the same column twice would fail.
        Open(longerMail, score);
        using (var store = new Store(path, [longerMail, score]))
        {
            Assert.Equal(2, store.Write("INSERT INTO mail(text) VALUES('one'), ('two')"));
        }

        // The store has been through two steps of `mail` and this schema knows one. Below, `score`
        // is not known at all. Either way the data is newer than the program, and opening is
        // refused.
        Assert.Throws<InvalidDataException>(() => Open(mail, score));
        Assert.Throws<InvalidDataException>(() => Open(longerMail));
        using (var store = new Store(path, [longerMail, score]))
        {
            store.Write("PRAGMA user_version=1000");
        }

        Assert.Throws<InvalidDataException>(() => Open(longerMail, score));
        File.Delete(path);

        void Open(params Schema[] schemas) => new Store(path, schemas).Dispose();
    }
}
