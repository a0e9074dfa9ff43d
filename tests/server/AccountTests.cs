/*
 * Takes accounts through their life by requests to a test server: registering, restoring by
 * password, PIN or outside proof, changing the password, deleting and forgetting. Two devices
 * start with an account of their own; mostly the one called an owns the account in question and
 * other tries to get into it. A restore doesn't switch accounts by itself: it gives an offer with
 * a signing key, and Open logs in with that key. SendPassword needs an account registered before
 * as AnNguyen with the shared Address. server.Pass takes seconds, while the game's clock counts
 * milliseconds.
 */
using System.Text;
using System.Text.RegularExpressions;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Dorvik = Velmora.Protocol.DorvikAccountErrorCode;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;
using Result = Velmora.Protocol.ConnectAccountReturnCode;

namespace Velmora.Tests;

/// <summary>How players make their account safe, get it back on another device, and leave it.</summary>
public sealed class AccountTests : IDisposable
{
    /// <summary>
    /// Register gives this address to whichever device calls it, so a second registration works
    /// once the first account has let it go.
    /// </summary>
    private const string Address = "an.nguyen@nha.vn";
    private readonly TestServer server = new();
    private readonly Device an;
    private readonly Device other;

    public AccountTests() => (an, other) = (new(server), new(server));

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_user_name_brings_the_account_back_and_a_letter_a_new_password()
    {
        Assert.Equal(Dorvik.Ok, an.Register("AnNguyen", "secret1"));
        Assert.Equal("AnNguyen", server.Game.Accounts.Find(an.Id)!.Username);
        an.Account.ChangeBalance(CurrencyType.Coin, 777, "Test");

        // Taken, whatever the capitals; and so is the address.
        var refused = other.Ask(OperationCode.CreateDorvikAccount, Device.Wish("annguyen", "secret2", Address));
        // Both faults are told in one reply, by the mere presence of their keys.
        Assert.Equal(((short)Dorvik.WrongUserNameOrEmail, true, true), (refused.GetShort(Key.Result), refused.ContainsKey(DorvikAccountFault.UserNameIsTaken), refused.ContainsKey(DorvikAccountFault.EmailIsUsed)));

        Assert.Equal(Result.AccountNotFound, other.Restore("annguyen", "wrong").Result);
        Assert.Equal(Result.AccountNotFound, other.Restore("nobody", "secret1").Result);
        Assert.Equal(Result.AlreadyConnected, an.Restore("annguyen", "secret1").Result);
        // Blanks around the name and other capitals make no difference.
        Assert.Equal(an.Id, other.Open(other.Restore(" annguyen ", "secret1")));

        // Also after a restart of the server.
        server.Kill();
        // After the kill a new call is needed; Begin makes it, with yet another new account.
        other.Begin();
        Assert.Equal(Result.AccountNotFound, other.Restore("annguyen", "wrong").Result);
        an.Return();

        // The old password holds until the new one is used.
        other.Begin();
        // Send reads the return code, where this request puts its answer; Ask would look among the
        // parameters.
        Assert.Equal((short)ForgotPasswordErrorCode.UserDoesNotExists, other.Send(OperationCode.ForgotPassword, new() { [Key.UserEmail] = "who@nha.vn", [Key.Username] = "" }));
        string sent = SendPassword();
        // The first use makes the letter's password the real one: secret1 is refused from then on,
        // and the letter's keeps opening the account and serves as the old password in the change
        // below.
        Assert.Equal(Result.ConnectedToOtherUser, other.Restore("AnNguyen", sent).Result);
        Assert.Equal(Result.AccountNotFound, other.Restore("AnNguyen", "secret1").Result);
        Assert.Equal(an.Id, other.Open(other.Restore("AnNguyen", sent)));
        Assert.Equal(ChangePasswordErrorCode.PasswordWrong, other.ChangePassword("secret1", "secret3"));
        Assert.Equal(ChangePasswordErrorCode.Ok, other.ChangePassword(sent, "secret3"));
        Assert.Equal(Result.ConnectedToOtherUser, new Device(server).Restore("AnNguyen", "secret3").Result);
    }

    [Fact]
    public void A_stolen_password_opens_nothing_any_more_once_it_was_changed()
    {
        an.Register("AnNguyen", "secret1");
        var thief = new Device(server);
        Assert.Equal(an.Id, thief.Open(thief.Restore("AnNguyen", "secret1")));
        string stolen = thief.OpenedBy;
        thief.AskPin("thief@cho.vn");
        // The account has had an address since Register, so even the right PIN doesn't add the
        // thief's own.
        Assert.Equal(Result.AlreadyConnected, thief.Connect("thief@cho.vn", server.Pin("thief@cho.vn")).Result);

        // A change leaves only the place where it was made.
        an.Return();
        Assert.Equal(ChangePasswordErrorCode.Ok, an.ChangePassword("secret1", "secret2"));
        // The key that the thief logged in with is dead, while the key of the device that made the
        // change still logs in below.
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, server.Call().Login((Key.SigningKey, stolen)).GetShort(Key.Result));
        an.Return();
        Assert.Equal(an.Id, an.Playing);

        // So does a letter's password at its first use, and whoever plays there is sent away.
        Assert.Equal(an.Id, thief.Open(new Device(server).Restore("AnNguyen", "secret2")));
        string sent = SendPassword();
        Assert.Equal(an.Id, other.Open(other.Restore("AnNguyen", sent)));
        // The thief's call was still open when the letter's password was used, so the event waits
        // there to be heard.
        Assert.Contains(EventCode.OnForceDisconnect, thief.Heard());
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, server.Call().Login((Key.SigningKey, thief.OpenedBy)).GetShort(Key.Result));

        // A letter's password that nobody needed ends with the next change, with a good login and after a day.
        (Action End, string Now)[] ends =
        [
            (() => Assert.Equal(ChangePasswordErrorCode.Ok, other.ChangePassword(sent, "secret3")), "secret3"),
            (() => Assert.Equal(Result.ConnectedToOtherUser, new Device(server).Restore("AnNguyen", "secret3").Result), "secret3"),
            (() => server.Pass(86_401), "secret3"),
        ];
        foreach (var (end, now) in ends)
        {
            // Each round gets a letter of its own whose password isn't used before end has run, so
            // its refusal afterwards is the work of end.
            string unused = SendPassword();
            end();
            Assert.Equal(Result.AccountNotFound, new Device(server).Restore("AnNguyen", unused).Result);
            Assert.Equal(Result.ConnectedToOtherUser, new Device(server).Restore("AnNguyen", now).Result);
        }
    }

    [Fact]
    public void Guessing_at_a_password_becomes_slower_and_slower_but_a_letter_always_opens()
    {
        an.Register("AnNguyen", "secret1");
        // Each guess comes from a new device and with the name in other capitals, so a limit that
        // went by the device or the spelling would not stop it.
        Result Try(string password) => new Device(server).Restore("ANNGUYEN", password).Result;
        Assert.All(Enumerable.Range(0, 10), i => Assert.Equal(Result.AccountNotFound, Try($"guess{i}")));
        // After ten guesses the right password gets the same answer as a wrong one, so the reply
        // doesn't tell a guesser that he has found it.
        Assert.Equal(Result.AccountNotFound, Try("secret1"));
        // Who is already playing isn't held up: the change is accepted, though a login with name
        // and password is refused right after it.
        Assert.Equal(ChangePasswordErrorCode.Ok, an.ChangePassword("secret1", "secret1"));
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, server.Call().Login((Key.Username, "AnNguyen"), (Key.Password, MD5.CreateMD5Hash("secret1"))).GetShort(Key.Result));
        other.AskPin(Address);
        Assert.Equal(Result.ConnectedToOtherUser, other.Restore(Address, server.Pin(Address), isEmail: true).Result);
        // No time has passed since the right password was refused, so the letter's password opens
        // the account while the pause still lasts.
        Assert.Equal(Result.ConnectedToOtherUser, Try(SendPassword()));

        // Minutes until the next one is looked at.
        var guesses = new Guesses(server.Time);
        // The first ten tries are free; after that a try is let through at the end of a pause, and
        // the next pause follows.
        Assert.True(Enumerable.Range(0, 10).All(_ => guesses.MayTry("7")));
        int[] pauses = [.. Enumerable.Range(0, 8).Select(_ =>
        {
            int minutes = 0;
            // A refused try doesn't lengthen the pause, so asking once a minute measures it: in
            // the second round, refusals at 0 and 1 minutes and a pass at 2 give 2.
            for (; !guesses.MayTry("7"); minutes++)
            {
                server.Time.Advance(TimeSpan.FromMinutes(1));
            }

            return minutes;
        })];
        // The pause doubles from one minute and stops at an hour: what would be 64 after 32 is 60.
        Assert.Equal([1, 2, 4, 8, 16, 32, 60, 60], pauses);
        // Tries are counted for each key, so 8 is free while 7 has to wait.
        Assert.True(guesses.MayTry("8"));
    }

    [Fact]
    public void A_PIN_is_good_for_one_address_one_player_five_tries_and_ten_minutes()
    {
        an.AskPin(Address);
        // The wrong PIN must differ from the real one even if that happens to be 000000.
        string pin = server.Pin(Address), wrong = pin == "000000" ? "000001" : "000000";
        Assert.Equal(Result.WrongPinCode, an.Connect(Address, wrong).Result);
        // The right PIN with another address counts as wrong too. The PIN still works below after
        // these two misses, as five are needed to use it up.
        Assert.Equal(Result.WrongPinCode, an.Connect("another@nha.vn", pin).Result);
        Assert.Equal((short)VerifyEmailErrorCode.EmailInvalid, an.AskPin("an@nha.ำ"));
        // The PIN was sent for another player, so this one has none, and that is told as expired.
        Assert.Equal(Result.ExpiredPinCode, other.Connect(Address, pin).Result);
        Assert.Equal(Result.Ok, an.Connect(Address, pin).Result);
        Assert.Equal((short)VerifyEmailErrorCode.EmailIsUsed, an.AskPin(Address));

        other.AskPin(Address);
        // One second more than the ten minutes.
        server.Pass(601);
        other.Return();
        Assert.Equal(Result.ExpiredPinCode, other.Restore(Address, server.Pin(Address), isEmail: true).Result);
        other.AskPin(Address);
        pin = server.Pin(Address);
        // The fifth miss uses the PIN up, so even the right number is then answered as expired.
        // The letter asked for after that brings a PIN that works.
        for (int i = 0; i < 5; i++)
        {
            Assert.Equal(Result.WrongPinCode, other.Restore(Address, pin == "000000" ? "000001" : "000000", isEmail: true).Result);
        }

        Assert.Equal(Result.ExpiredPinCode, other.Restore(Address, pin, isEmail: true).Result);
        other.AskPin(Address);
        Assert.Equal(an.Id, other.Open(other.Restore(Address, server.Pin(Address), isEmail: true)));

        // Nobody's mailbox is flooded.
        var stranger = new Device(server);
        // Just the first and the last answer are checked, so the test doesn't fix after how many
        // letters the refusals begin.
        short[] answers = [.. Enumerable.Range(0, 10).Select(_ => stranger.AskPin(Address))];
        Assert.Equal((0, (short)VerifyEmailErrorCode.TooManyLetters), (answers[0], answers[^1]));

        // Nor are many: a player writes to a few addresses in an hour, and so do all who come from one place.
        short[] Flood(Func<int, Device> who) => [.. Enumerable.Range(0, 100).Select(i => who(i).AskPin($"p{i}@nha.vn"))];
        // 3,601 seconds put the letters from above more than an hour back, so they don't weigh on
        // the counts that follow.
        server.Pass(3601);
        stranger.Begin();
        // The stranger's letters are counted first and the new devices write within the same hour,
        // so the second number is what the place has left after his.
        int ofOne = Flood(_ => stranger).Count(static a => a == 0), ofPlace = Flood(_ => new Device(server)).Count(static a => a == 0);
        Assert.InRange(ofOne, 5, 20);
        Assert.InRange(ofPlace, ofOne, 60);
        server.Pass(3601);
        Assert.Equal(0, new Device(server).AskPin(Address));
    }

    [Fact]
    public void An_account_elsewhere_opens_one_account_and_only_with_its_proof()
    {
        // The proof is bound to the id and the kind, as the refusals below show, but not to the
        // device: other uses the same one and is offered the account.
        string proof = an.Sign("test-1");
        Assert.Equal(Result.IdConnectIsNull, an.Connect(Key.GoogleId, "test-1", "forged").Result);
        Assert.Equal(Result.IdConnectIsNull, an.Connect(Key.GoogleId, "test-2", proof).Result);
        Assert.Equal(Result.IdConnectIsNull, an.Connect(Key.GoogleUserId, "test-1", proof).Result);
        Assert.Equal(Result.Ok, an.Connect(Key.GoogleId, "test-1", proof).Result);
        Assert.Equal(an.Id, other.Open(other.Connect(Key.GoogleId, "test-1", proof)));
        Assert.Equal("test-1", an.Account.Read(PlayerRecords.External).GoogleId);
    }

    [Fact]
    public void A_deleted_account_can_be_restored_for_15_days_and_is_gone_after_them()
    {
        an.Register("AnNguyen", "secret1");
        server.Game.Get<Friends>().Befriend(an.Account, other.Account);
        string key = an.SigningKey;
        Assert.Equal(0, an.Send(OperationCode.DeleteAccount, new() { [Key.UserId] = an.Id }));
        // Deletion shuts out the key at once, long before the account itself is gone.
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, server.Call().Login((Key.SigningKey, key)).GetShort(Key.Result));

        // An hour later it comes back, but only for a player who has proven that it is his.
        server.Pass(3600);
        other.Return();
        // A new device that knows the id but has proven nothing is told that there is no such
        // account.
        Assert.Equal((short)Result.CannnotFindAccount, new Device(server).Send(OperationCode.RemovePendingDeletedAccount, new() { [Key.UserId] = an.Id }));
        var found = other.Restore("AnNguyen", "secret1");
        // The end lies 15 days after the deletion, and that was 3,600 seconds ago, which is
        // 3,600,000 on this clock.
        Assert.Equal(server.Game.Clock.Utc + (15 * Clock.Day) - 3_600_000, found.Reply.GetLong(Key.TsDeletion));
        // The offered key opens nothing while the deletion is pending; once it is taken back, the
        // same offer works.
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, server.Call().Login((Key.SigningKey, found.Reply.GetString(Key.SigningKey))).GetShort(Key.Result));
        Assert.Equal(0, other.Send(OperationCode.RemovePendingDeletedAccount, new() { [Key.UserId] = an.Id }));
        Assert.Equal(an.Id, other.Open(found));

        // Since Open this device plays the restored account, so the request deletes that one a
        // second time. other.Id still names its own first account, which is the friend looked up
        // next.
        other.Ask(OperationCode.DeleteAccount, new() { [Key.UserId] = an.Id });
        var friend = server.Game.Accounts.Find(other.Id)!;
        Assert.Contains(an.Id, friend.Read(FriendRecord.Document).Players.Keys);
        // The console command spares the test the 15 days. Until it runs, the friend's list still
        // has the deleted player.
        server.Game.Post(() => new ServerConsole(server.Game).Run($"forget {an.Id}"));
        server.Pass(60);
        server.Pass(60);

        Assert.Null(server.Game.Accounts.Find(an.Id));
        Assert.DoesNotContain(an.Id, friend.Read(FriendRecord.Document).Players.Keys);
        var stranger = new Device(server);
        Assert.Equal(Result.AccountNotFound, stranger.Restore("AnNguyen", "secret1").Result);
        // The name and the address are both free again, as Register uses the same Address.
        Assert.Equal(Dorvik.Ok, stranger.Register("AnNguyen", "secret2"));
    }

    [Fact]
    public void Who_is_gone_for_good_leaves_no_traces_but_the_log()
    {
        var game = server.Game;
        game.Post(() =>
        {
            game.Get<Chat>().TellWorld(an.Account, "Xin chào!");
            game.Get<Timetable>().Board(TimedEvent.Gifting).SetScore(an.Account, 5);
        });
        // The two report each other, so that the id stands in the reports both as the maker and as
        // the one reported.
        an.Ask(OperationCode.ReportUser, new() { [ReportKey.UserId] = other.Id, [ReportKey.Type] = (byte)ReportType.Cheating, [ReportKey.Reason] = "", [ReportKey.Note] = "" });
        other.Ask(OperationCode.ReportUser, new() { [ReportKey.UserId] = an.Id, [ReportKey.Type] = (byte)ReportType.Cheating, [ReportKey.Reason] = "", [ReportKey.Note] = "" });
        other.Ask(OperationCode.AddBlock, new() { [FriendKey.OtherId] = an.Id });
        game.Web.AnswerAsync("POST", $"api/1/SendFeedback/{an.Id}", an.WebCredential, """{"FeedbackType":"1","Message":"Rất hay!"}""");
        game.RunPending();
        // Superset takes the expected part first: these five tables must be among those found, and
        // others may be there too.
        Assert.Superset(new HashSet<string> { "chat", "score", "report", "document", "feedback" }, Traces());

        an.Ask(OperationCode.DeleteAccount, new() { [Key.UserId] = an.Id });
        game.Post(() => new ServerConsole(game).Run($"forget {an.Id}"));
        server.Pass(60);
        server.Pass(60);
        Assert.Equal(["log"], Traces());
        // The report that the deleted player made is kept, but with an empty maker.
        Assert.Equal(1, server.Store.First("SELECT count(*) FROM report WHERE made_by=''", static r => r.GetInt32(0)));

        HashSet<string> Traces()
        {
            // The names of the tables come from the database itself, so a new table that keeps the
            // id is found without a change here.
            var tables = server.Store.Read("SELECT name FROM sqlite_master WHERE type='table'", static r => r.GetString(0));
            // Values are searched as text and for a part of it, so the id is also found inside a
            // longer document. A table name can't be an SQL parameter, hence the interpolation.
            return [.. tables.Where(t => server.Store.Read($"SELECT * FROM {t}", r => Enumerable.Range(0, r.FieldCount).Any(i => r.GetValue(i).ToString()!.Contains(an.Id, StringComparison.Ordinal))).Contains(true))];
        }
    }

    [Fact]
    public void A_banned_player_gets_into_another_account_and_can_do_nothing_else()
    {
        an.Register("AnNguyen", "secret1");
        server.Game.Post(() => new ServerConsole(server.Game).Run($"ban {other.Id} ever"));
        server.Game.RunPending();
        // The ban refuses ConnectAccount for the banned account itself, while asking for a PIN and
        // restoring another account stay open.
        Assert.Equal((short)ErrorCode.OperationNotAuthorized, other.Send(OperationCode.ConnectAccount, []));
        Assert.Equal(0, other.AskPin(Address));
        Assert.Equal(an.Id, other.Open(other.Restore(Address, server.Pin(Address), isEmail: true)));
    }

    [Fact]
    public void A_user_name_is_offered_once_at_the_second_login()
    {
        string key = an.SigningKey;
        // The device's constructor made the first login, so this loop begins with the second. A
        // missing key gives null, which tells no offer from an offer whose value is false.
        bool?[] offers = [.. Enumerable.Range(0, 3).Select(_ => (bool?)server.Call().Login((Key.SigningKey, key)).Parameters.GetValueOrDefault(Key.IsExitsDorvikAccount))];
        Assert.Equal([false, null, null], offers);
    }

    /// <summary>Somebody has forgotten the password: the one from the letter.</summary>
    private string SendPassword()
    {
        // The address alone finds the account, here in capitals and with a name that isn't the
        // account's.
        Assert.Equal(0, new Device(server).Send(OperationCode.ForgotPassword, new() { [Key.UserEmail] = Address.ToUpperInvariant(), [Key.Username] = "somebody" }));
        string letter = server.Letter(Address)!;
        Assert.Contains("AnNguyen", letter, StringComparison.Ordinal);

        // Receivers refuse a head with other than ASCII letters.
        string head = letter.Split("\r\n\r\n")[0];
        Assert.True(Ascii.IsValid(head));
        Assert.Contains($"<{server.Game.Settings.SupportAddress}>", head, StringComparison.Ordinal);
        // The letter may be in either language. Without a match the group's value is an empty
        // string, not an exception.
        return Regex.Match(letter, "(?:Mật khẩu mới|New password): (\\S+)").Groups[1].Value;
    }

    /// <summary>A device, with an account of its own at first.</summary>
    private sealed class Device
    {
        private readonly TestServer server;
        /// <summary>
        /// Replaced together with the record at each login, so both belong to the account that
        /// plays now, which may not be the one in Id.
        /// </summary>
        private Caller caller = null!;
        private CustomParameter record = null!;

        public Device(TestServer server)
        {
            this.server = server;
            Begin();
            Id = record.GetString(Key.UserId)!;
            SigningKey = record.GetString(Key.SigningKey)!;
        }

        /// <summary>The first account here.</summary>
        public string Id { get; }
        public string SigningKey { get; }
        public string? WebCredential => record.GetString(Key.WebCredential);

        /// <summary>Who plays here now, and the key by which.</summary>
        public string? Playing => record.GetString(Key.UserId);
        public string OpenedBy { get; private set; } = "";
        /// <summary>
        /// Looked up anew each time by the first Id, whoever plays here now; Find gives null once
        /// that account has been forgotten.
        /// </summary>
        public Account Account => server.Game.Accounts.Find(Id)!;

        /// <summary>
        /// The requests carry the MD5 hash of a password, so tests pass it in plain and it is
        /// hashed here.
        /// </summary>
        public static Map Wish(string name, string password, string address) =>
            new() { [Key.Username] = name, [Key.Password] = MD5.CreateMD5Hash(password), [Key.UserEmail] = address };

        /// <summary>Logs in with a new account.</summary>
        public void Begin()
        {
            caller = server.Call();
            record = caller.Login();
        }

        /// <summary>Logs in again with the first account.</summary>
        public void Return()
        {
            caller = server.Call();
            record = caller.Login((Key.SigningKey, SigningKey));
        }

        /// <summary>What the server has told by itself.</summary>
        public EventCode[] Heard()
        {
            // Hear moves the waiting events into the caller's list. Nothing here empties that
            // list, but a login brings a new caller, so the events go back no further than the
            // last login.
            caller.Hear();
            return [.. caller.Events.Select(static e => (EventCode)e.Code)];
        }

        /// <summary>
        /// For requests that put their result among the parameters; Send is for those that tell it
        /// by the return code.
        /// </summary>
        public CustomParameter Ask(OperationCode code, Map parameters) => new(caller.Ask(code, parameters).Parameters);

        public short Send(OperationCode code, Map parameters) => (short)caller.Ask(code, parameters).ReturnCode;

        public short AskPin(string address) => Ask(OperationCode.VerifyEmail, new() { [Key.UserEmail] = address }).GetShort(Key.Result);

        /// <summary>
        /// Asks for the account, then confirms it with the PIN from the letter. The first answer
        /// has to be 0, so a name or address that is taken fails inside here and not through the
        /// returned code.
        /// </summary>
        public Dorvik Register(string name, string password)
        {
            var wish = Wish(name, password, Address);
            // Each request gets a copy of the map, so the PIN put into one doesn't show up in
            // another.
            Assert.Equal(0, Ask(OperationCode.CreateDorvikAccount, new(wish)).GetShort(Key.Result));
            string pin = server.Pin(Address);
            // A wrong PIN goes first, to show that one miss doesn't spoil the right one.
            Assert.Equal((short)Dorvik.PinCodeWrong, Ask(OperationCode.VerifyDorvikAccount, new(wish) { [Key.PinCode] = "none" }).GetShort(Key.Result));
            return (Dorvik)Ask(OperationCode.VerifyDorvikAccount, new(wish) { [Key.PinCode] = pin }).GetShort(Key.Result);
        }

        public ChangePasswordErrorCode ChangePassword(string old, string wish) => (ChangePasswordErrorCode)Ask(
            OperationCode.ChangePassword, new() { [Key.Password] = MD5.CreateMD5Hash(old), [Key.NewPassword] = MD5.CreateMD5Hash(wish) }).GetShort(Key.Result);

        public (Result Result, CustomParameter Reply) Connect(string address, string pin) => Prove(OperationCode.ConnectAccount, new() { [Key.UserEmail] = address, [Key.PinCode] = pin });

        public (Result Result, CustomParameter Reply) Connect(byte kind, string id, string proof) => Prove(OperationCode.ConnectAccount, new() { [kind] = id, [Key.SignInProof] = proof });

        /// <summary>
        /// isEmail picks the pair of keys: an address with the PIN as it is, or a user name with
        /// the hash of the password.
        /// </summary>
        public (Result Result, CustomParameter Reply) Restore(string name, string secret, bool isEmail = false) => Prove(OperationCode.RestoreAccount, new()
        {
            [isEmail ? Key.UserEmail : Key.Username] = name,
            [isEmail ? Key.PinCode : Key.Password] = isEmail ? secret : MD5.CreateMD5Hash(secret),
        });

        /// <summary>Goes on with the account that was offered, as after a restart; gives who that is.</summary>
        public string Open((Result Result, CustomParameter Reply) offer)
        {
            // Any other result, such as that of a wrong password, ends the test here before a
            // login is tried.
            Assert.Equal(Result.ConnectedToOtherUser, offer.Result);
            caller = server.Call();
            OpenedBy = offer.Reply.GetString(Key.SigningKey)!;
            record = caller.Login((Key.SigningKey, OpenedBy));
            return record.GetString(Key.UserId)!;
        }

        /// <summary>The server's word that a made-up account elsewhere is this player's.</summary>
        public string Sign(string id)
        {
            // The answer is a task that the game completes while it runs its pending work, so
            // Result is read after RunPending; read earlier, it could block the test.
            var answer = server.Game.Web.AnswerAsync("POST", $"api/1/TestIdentity/{Id}", WebCredential, $$"""{"Kind":{{Key.GoogleId}},"Id":"{{id}}"}""");
            server.Game.RunPending();
            return Regex.Match(System.Text.Encoding.UTF8.GetString(answer.Result.Body), "\"Proof\":\"(\\w+)\"").Groups[1].Value;
        }

        /// <summary>
        /// Fields that weren't given go out as empty strings, and proof overwrites those it has, so
        /// password and PIN requests have the same keys; an outside id adds its kind and its proof.
        /// The result is the return code.
        /// </summary>
        private (Result Result, CustomParameter Reply) Prove(OperationCode code, Map proof)
        {
            var parameters = new Map { [Key.UserEmail] = "", [Key.PinCode] = "", [Key.Username] = "", [Key.Password] = "", [Key.Device] = "PC_1" };
            foreach (var (key, value) in proof)
            {
                parameters[key] = value;
            }

            var answer = caller.Ask(code, parameters);
            return ((Result)answer.ReturnCode, new(answer.Parameters));
        }
    }
}
