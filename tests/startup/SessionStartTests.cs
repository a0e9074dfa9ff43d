/*
 * Plays logins against a PlayedServer whose replies each test sets in answers, and checks the
 * screen reached, the data taken over and the questions asked. LogIn opens the login screen and
 * lets 30 seconds go by in Pass, which steps the client frame by frame and hands each waiting
 * question to Answer. Answer notes the code in asked, keeps the parameters of the latest login and
 * replies from answers, or stays silent. A test must therefore change answers before the time
 * passes in which the question comes. Questions pile up in asked over several logins unless the
 * test clears it.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;
using Code = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>A login and what follows it, with a server that answers as a test wants, or not at all.</summary>
public sealed class SessionStartTests : IDisposable
{
    /// <summary>Stands for no answer at all.</summary>
    private const ErrorCode Silence = ErrorCode.OperationTimeout;
    /// <summary>
    /// Made once and shared by the tests, so it is copied with new(Record) before a value is
    /// changed. Its CurrentMillitime is the server time from which the bans and repairs below are
    /// counted.
    /// </summary>
    private static readonly Map Record = MakeRecord();

    private readonly PlayedServer server = new();
    /// <summary>
    /// In order of arrival, with the questions that got no reply included.
    /// </summary>
    private readonly List<OperationCode> asked = [];
    /// <summary>
    /// Empty until the first login question arrives, so Identity can be read only after one.
    /// </summary>
    private Map lastLogin = [];
    /// <summary>
    /// Enough for a login that ends on MainScreen. A code without an entry is refused with
    /// OperationInvalidInServer, and the tutorial reply reports Tut_New_User as finished so that no
    /// lesson begins.
    /// </summary>
    private readonly Dictionary<OperationCode, (ErrorCode Error, Map Reply)> answers = new()
    {
        [OperationCode.Login] = (ErrorCode.Ok, Record),
        [OperationCode.CheckAppVersion] = (ErrorCode.Ok, new() { [VersionKey.Result] = 1 }),
        [OperationCode.RequestTutorialInfo] = (ErrorCode.Ok, new() { [Code.Value] = """{"TutorialInfo":[{"Id":"Tut_New_User"}]}""" }),
    };

    public SessionStartTests() => Ground.Use(server.Stage);

    private static DataCenter Data => GameManager.instance.dataCenter;

    /// <summary>
    /// Each case spoils one answer of a login. A failed version check or tutorial request does not
    /// hold the player up, a failed return to a table adds a box over MainScreen, and only a failed
    /// login leaves him at SelectLogin. A null result means a reply without content.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(OperationCode.CheckAppVersion, Silence, null, "MainScreen")]
    [InlineData(OperationCode.CheckAppVersion, ErrorCode.OperationInvalidInServer, null, "MainScreen")]
    [InlineData(OperationCode.CheckAppVersion, ErrorCode.Ok, 99, "MainScreen")]
    [InlineData(OperationCode.RequestTutorialInfo, Silence, null, "MainScreen")]
    [InlineData(OperationCode.RequestTutorialInfo, ErrorCode.OperationInvalidInServer, null, "MainScreen")]
    [InlineData(OperationCode.RequestTutorialInfo, ErrorCode.Ok, 5, "MainScreen")]
    [InlineData(OperationCode.JoinRoom, Silence, null, "MessageBox over MainScreen")]
    [InlineData(OperationCode.JoinRoom, ErrorCode.OperationInvalid, null, "MessageBox over MainScreen")]
    [InlineData(OperationCode.JoinRoom, ErrorCode.Ok, (int)RoomErrorCode.RoomNotExists, "MessageBox over MainScreen")]
    [InlineData(OperationCode.JoinRoom, ErrorCode.Ok, (int)RoomErrorCode.UserInRoom, "MainScreen")]
    [InlineData(OperationCode.Login, Silence, null, "MessageBox over SelectLogin")]
    [InlineData(OperationCode.Login, ErrorCode.OperationInvalidInServer, null, "MessageBox over SelectLogin")]
    [InlineData(OperationCode.Login, ErrorCode.Ok, (int)LoginErrorCode.UserDoesNotExists, "MessageBox over SelectLogin")]
    [InlineData(OperationCode.Login, ErrorCode.Ok, (int)LoginErrorCode.UserHasExists, "MessageBox over SelectLogin")]
    [InlineData(OperationCode.Login, ErrorCode.Ok, (int)LoginErrorCode.UserIsOnline, "MessageBox over SelectLogin")]
    [InlineData(OperationCode.Login, ErrorCode.Ok, (int)LoginErrorCode.ServerRepairing, "MessageBox over SelectLogin")]
    [InlineData(OperationCode.Login, ErrorCode.Ok, 99, "MessageBox over SelectLogin")]
    public void Whatever_the_server_answers_the_player_can_go_on(OperationCode code, ErrorCode error, int? result, string seen)
    {
        // The game asks to join only when the login record names an old room.
        if (code == OperationCode.JoinRoom)
        {
            answers[OperationCode.Login] = (ErrorCode.Ok, new(Record) { [Code.OldRoomId] = 7 });
        }

        // The version check carries its result as an int under its own key, the others as a short:
        // Login with 99 becomes a reply with Code.Result = (short)99.
        answers[code] = (error, result == null ? [] : code == OperationCode.CheckAppVersion ? new() { [VersionKey.Result] = result } : new() { [Code.Result] = (short)result });
        LogIn();
        Assert.Equal(seen, Ground.Seen);
        if (code != OperationCode.Login)
        {
            return;
        }

        // From here on the server would let the player in, so what follows tests only how the next
        // login question comes about.
        answers[code] = (ErrorCode.Ok, Record);
        if (error == Silence)
        {
            // A server that speaks again finds the player still asking.
            Pass(30);
            Assert.Equal("MainScreen", Ground.Seen);
            return;
        }

        // An answer is not asked for again by itself. The first button does it, and so does the login screen when the box was closed.
        Assert.Single(asked, OperationCode.Login);
        // Without a result there is only the error, shown as a general message. This branch closes
        // the box and uses the button of the login screen; the other one presses the box itself.
        if (result == null)
        {
            Assert.Equal(LocalizationManager.GetText("popup_error_occur"), ((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text);
            PopupManager.instance!.PressBack();
            ((SelectLoginPopup)PopupManager.currentPopup!).Retry.Press();
        }
        else
        {
            server.Press((MessageBoxPopup)PopupManager.currentPopup!);
        }

        Pass(30);
        Assert.Equal("MainScreen", Ground.Seen);
    }

    /// <summary>
    /// The game may not pile up boxes while it keeps asking: after another minute the box must be
    /// the same object. Once the server speaks, ten seconds are enough to get in without a press.
    /// </summary>
    [AvaloniaFact]
    public void A_server_that_takes_the_link_and_says_nothing_is_asked_until_it_speaks()
    {
        server.IsSilent = true;
        // Comes after IsSilent, so that the new link meets a silent server from its beginning.
        NetworkingPeer.Reconnect();
        LogIn();
        var box = (MessageBoxPopup)PopupManager.currentPopup!;
        Assert.Equal(("MessageBox over SelectLogin", LocalizationManager.GetText("popup_error_timedout")), (Ground.Seen, box.contentTxt.Text));
        Pass(60);
        Assert.Equal(box, PopupManager.currentPopup);
        server.IsSilent = false;
        Pass(10);
        Assert.Equal("MainScreen", Ground.Seen);
    }

    /// <summary>
    /// The press comes 24 seconds in, after unanswered logins and while the server is silent, so
    /// that it meets the game's own attempt.
    /// </summary>
    [AvaloniaFact]
    public void Who_presses_while_the_game_asks_by_itself_comes_in_once()
    {
        answers[OperationCode.Login] = (Silence, []);
        SelectLoginPopup.Begin();
        Pass(22);
        server.IsSilent = true;
        Pass(2);
        server.Press((MessageBoxPopup)PopupManager.currentPopup!);
        Pass(1);
        answers[OperationCode.Login] = (ErrorCode.Ok, Record);
        server.IsSilent = false;
        // Only what is asked once the server speaks again shall count below.
        asked.Clear();
        Pass(10);
        Assert.Equal("MainScreen", Ground.Seen);
        // Two logins are asked, yet the version check that follows a successful login comes once,
        // so only one of them was carried on.
        Assert.Equal((2, 1), (asked.Count(static c => c == OperationCode.Login), asked.Count(static c => c == OperationCode.CheckAppVersion)));
    }

    /// <summary>The box with the refusal is none that goes away by itself, though it takes the place of one.</summary>
    [AvaloniaFact]
    public void Who_comes_back_and_is_refused_is_told_once()
    {
        LogIn();
        answers[OperationCode.Login] = (ErrorCode.Ok, new() { [Code.Result] = (short)LoginErrorCode.IPWasBlock });
        // Set before the link is cut, or the game could be back before any box appears.
        server.IsDown = true;
        server.Server.Dispose();
        while (PopupManager.currentPopup is not MessageBoxPopup)
        {
            Pass(0.5);
        }

        server.IsDown = false;
        // Drops the login from the beginning, so that the count of one below covers only the
        // return. A refusal that was asked again by itself would raise it.
        asked.Clear();
        server.Press((MessageBoxPopup)PopupManager.currentPopup!);
        Pass(10);
        Assert.Equal(("MessageBox over SelectLogin", 1), (Ground.Seen, asked.Count(static c => c == OperationCode.Login)));
    }

    /// <summary>
    /// The faulty records come first, because the checks expect the id, signing key and coins to be
    /// still empty. They fail if a login writes some values before it meets the faulty one.
    /// </summary>
    [AvaloniaFact]
    public void A_faulty_record_changes_nothing_and_a_good_one_is_taken_whole()
    {
        foreach (byte key in Record.Keys.Where(static k => k is Code.UserId or Code.UserCurrency or Code.UserDailyQuest or Code.TsNextTimeRewardVideoGem or Code.OwnedEmoji))
        {
            // A double is put in place of one value at a time; the rest of the record stays good.
            answers[OperationCode.Login] = (ErrorCode.Ok, new(Record) { [key] = 1.5 });
            LogIn();
            Assert.Equal(("MessageBox over SelectLogin", "", "", 0), (Ground.Seen, Data.applicationUser.UserId, StoredIdentity.SigningKey, Data.applicationUser.UserCurrency.Coin));
        }

        answers[OperationCode.Login] = (ErrorCode.Ok, new(Record) { [Code.OwnedEmoji] = new object?[] { 2 }, [Code.WebCredential] = "proof" });
        LogIn();
        Assert.Equal(("MainScreen", Record[Code.UserId], Record[Code.SigningKey], "proof"), (Ground.Seen, Data.applicationUser.UserId, StoredIdentity.SigningKey, AWSManager.Instance.Credential));
        // Position 2 comes from the record; position 0 is owned without being listed there.
        Assert.Equal([true, false, true, false], IngameManager.instance.configGame.setEmojiItems[..4].Select(static s => s.Owned));

        // Staff who look at the game as somebody else stay who they are.
        LoginPopup.OnLoginSuccess(new(new(Record) { [Code.UserId] = "other", [Code.SigningKey] = "another key", [Code.UserRole] = "Administrator" }), isLogInAs: true);
        // The shown player changes, but the stored signing key and role stay those of the login
        // before. Otherwise the next start would log in as the other player.
        Assert.Equal(("other", Record[Code.SigningKey], UserRole.User), (Data.applicationUser.UserId, StoredIdentity.SigningKey, CachedRole.Value));
    }

    /// <summary>
    /// The refusal has to be shown whether or not the request puts up a loading screen, hence both
    /// values.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Staff_who_press_what_is_the_players_to_do_are_told_so_and_nothing_else(bool isShowLoading)
    {
        LogIn();
        LoginPopup.OnLoginSuccess(new(new(Record) { [Code.UserId] = "other" }), isLogInAs: true);
        Pass(5);
        // Only the loot box is refused by a reply of the server; the other two presses are an
        // advertisement and a purchase.
        answers[OperationCode.OpenLootBox] = (ErrorCode.OperationNotAuthorized, []);
        var buyBtn = new StoreButton();
        buyBtn.Sell(1, IAPProductType._099usd, "Test");
        Assert.All<Action>(
            [
                () => Results.Plain.Send((ok, error) => PhotonNetworkAPI.instance.SendOperationRequest(new(OperationCode.OpenLootBox, []), isShowLoading, ok, error)),
                () => GameManager.instance.adsManager.Watch("Test", static () => { }),
                buyBtn.Press,
            ],
            press =>
            {
                press();
                Pass(1);
                Assert.Equal(LocalizationManager.GetText("log_in_as_only_looks"), (PopupManager.currentPopup as MessageBoxPopup)?.contentTxt.Text);
                // One step back must uncover the main screen, so a second box under the first
                // would fail here.
                PopupManager.instance!.PressBack();
                Assert.Equal("MainScreen", Ground.Seen);
            });
    }

    [AvaloniaFact]
    public void A_frame_that_the_player_has_lost_is_taken_off()
    {
        // Both records wear frame 13. Owning it keeps 13 and asks for no change; owning none gives
        // 0 and sends ChangeAvatarFrame. The order matters, as asked is not cleared between the
        // rounds and the first one expects no such question.
        foreach (var (owned, worn) in ((object?[], int)[])[([13], 13), ([], 0)])
        {
            answers[OperationCode.Login] = (ErrorCode.Ok, new(Record) { [Code.AvatarFrame] = 13, [Code.UserAvatarFrameItemJson] = owned });
            LogIn();
            Assert.Equal((worn, worn == 0), (Data.applicationUser.AvatarFrame, asked.Contains(OperationCode.ChangeAvatarFrame)));
        }
    }

    [AvaloniaFact]
    public void A_player_who_sat_at_a_table_comes_back_to_it()
    {
        answers[OperationCode.Login] = (ErrorCode.Ok, new(Record) { [Code.OldRoomId] = 7, [Code.Password] = "pw", [Code.IsRate] = true });
        // Describes the room 7 that the login record names, with a game already running in it.
        answers[OperationCode.JoinRoom] = (ErrorCode.Ok, new()
        {
            [RoomKey.RoomId] = 7,
            [RoomKey.RoomName] = "",
            [RoomKey.Password] = "pw",
            [RoomKey.MaxPlayer] = (byte)4,
            [RoomKey.IsVisible] = true,
            [RoomKey.IsOpen] = true,
            [RoomKey.Coin] = 100L,
            [RoomKey.GameType] = (byte)1,
            [RoomKey.CustomRoomProperties] = new Map(),
            [RoomKey.IsStartGame] = true,
            [RoomKey.Seat] = (byte)0,
            [RoomKey.MasterClient] = "",
            [RoomKey.Seats] = Array.Empty<object?>(),
        });
        LogIn();
        Assert.Equal(("ThirteenCardRoom", 7, true), (Ground.Seen, PhotonNetworkAPI.instance.Room?.RoomId, Data.applicationUser.IsRate));
        // Going straight to the table must not skip the version check or the tutorial state.
        Assert.Contains(OperationCode.CheckAppVersion, asked);
        Assert.True(TutorialManager.GetCompletedTutorialByMainStepID(TutorialMainStep.Tut_New_User));

        // A server that was started anew knows nothing of the table. Who came from there reads that, and gets no lesson instead.
        Data.FinishedChapters = null;
        answers[OperationCode.RequestTutorialInfo] = (ErrorCode.Ok, new() { [Code.Value] = null });
        // This record comes without the room 7 added above, while the client still remembers
        // having been there.
        answers[OperationCode.Login] = (ErrorCode.Ok, Record);
        LogIn();
        Assert.Equal("MessageBox over MainScreen", Ground.Seen);
    }

    /// <summary>
    /// The length is in milliseconds. With 60,000 the ban still stands after the 30 seconds of
    /// LogIn and is over after 60 more; with 0 it has ended already; null stands for a ban for
    /// good, which only the event lifts.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(60_000L, "Ban over SelectLogin")]
    [InlineData(0L, "MainScreen")]
    [InlineData(null, "Ban over SelectLogin")]
    public void A_ban_keeps_the_player_out_until_its_end_or_until_it_is_lifted(long? length, string seen)
    {
        // Taken from the record and not from the machine's clock, as the client gets this same
        // value as the server's time.
        long now = (long)Record[Code.CurrentMillitime]!;
        Map ban = new() { [Code.IsBan] = true, [Code.TsExpired] = length == null ? SharedRules.BannedForGood : now + length, [Code.Reason] = "" };
        answers[OperationCode.Login] = (ErrorCode.Ok, new(Record) { [Code.UserBan] = new Map { [Code.BanNormal] = ban, [Code.BanChat] = new Map { [Code.IsBan] = false, [Code.TsExpired] = 0L, [Code.Reason] = "" } } });
        LogIn();
        Assert.Equal(seen, Ground.Seen);
        answers[OperationCode.Login] = (ErrorCode.Ok, Record);
        Pass(60);
        // The login would succeed by now, so a lasting ban must hold without the server refusing
        // again.
        Assert.Equal(length == null ? seen : "MainScreen", Ground.Seen);

        // Lifts the ban while the player waits. In the other cases he is already in the game, and
        // the event must not move him.
        server.SendEvent(EventCode.OnPlayerInfomationChange, new() { [Code.UserBan] = new Map { [Code.BanNormal] = new Map { [Code.IsBan] = false, [Code.TsExpired] = 0L, [Code.Reason] = "" } } });
        Pass(10);
        Assert.Equal("MainScreen", Ground.Seen);
    }

    [AvaloniaFact]
    public void A_repair_is_waited_for_and_then_the_player_is_asked_in()
    {
        long now = (long)Record[Code.CurrentMillitime]!;
        // The repair ends after 61 seconds: LogIn uses 30 and the next wait 40, so the end falls
        // into that wait.
        answers[OperationCode.Login] = (ErrorCode.Ok, new() { [Code.Result] = (short)LoginErrorCode.ServerRepairing, [Code.CurrentMillitime] = now, [Code.Repairing] = new Map { [RepairKey.TsEnd] = now + 61_000 } });
        LogIn();
        Assert.Equal("Repairing over SelectLogin", Ground.Seen);
        answers[OperationCode.Login] = (ErrorCode.Ok, Record);
        Pass(40);
        // The count is still the one from LogIn: the end of the repair brings a question to the
        // player, and a login only after his press.
        Assert.Equal(("MessageBox over SelectLogin", 1), (Ground.Seen, asked.Count(static c => c == OperationCode.Login)));
        server.Press((MessageBoxPopup)PopupManager.currentPopup!);
        Pass(10);
        Assert.Equal("MainScreen", Ground.Seen);
    }

    /// <summary>
    /// Old plain settings must serve for the first login and then move to the protected store.
    /// Choosing a new account empties what the login sends but keeps the old values under names
    /// that end in ".1".
    /// </summary>
    [AvaloniaFact]
    public void What_earlier_versions_stored_is_used_protected_and_set_aside_for_a_new_account()
    {
        var (plain, safe) = (Preferences.Current, Preferences.Protected);
        foreach (var (key, value) in ((string, string)[])[("_id", "key"), ("userId", "7"), ("Username", "THU"), ("Password", "Secret"), ("LastFBAccessToken", "token")])
        {
            plain.Set(key, value);
        }

        answers[OperationCode.Login] = (ErrorCode.Ok, new() { [Code.Result] = (short)LoginErrorCode.UserDoesNotExists });
        LogIn();
        // The name goes out in small letters and the password as a hash, though both are stored as
        // they were typed.
        Assert.Equal(("key", "7", "thu", MD5.CreateMD5Hash("Secret"), false), Identity());
        Assert.Equal((false, false, false, "Secret"), (plain.Has("_id"), plain.Has("Password"), plain.Has("LastFBAccessToken"), safe.GetText("Password")));

        // The login is still refused as unknown, so the box offers a new account; a second box
        // asks to confirm it.
        server.Press((MessageBoxPopup)PopupManager.currentPopup!, "login_new_btn");
        Pass(1);
        server.Press((MessageBoxPopup)PopupManager.currentPopup!, "general_confirm_btn");
        Pass(30);
        Assert.Equal(("", "", "", MD5.CreateMD5Hash(""), false), Identity());
        Assert.Equal(("key", "THU", false), (safe.GetText("_id.1"), safe.GetText("Username.1"), safe.Has("_id") || plain.Has("userId") || plain.Has("Username")));
    }

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Takes the record from a real login on a TestServer, so it has the keys and value types that
    /// the server sends. The request id belongs to that one question and is removed; Answer adds
    /// the one it replies to.
    /// </summary>
    private static Map MakeRecord()
    {
        using var server = new TestServer();
        var record = server.Call().Login().Parameters;
        record.Remove(Code.RequestId);
        return record;
    }

    /// <summary>
    /// Only the token may be missing from a login; any other missing key throws and fails the test.
    /// </summary>
    private (object? Key, object? Id, object? Name, object? Password, bool HasToken) Identity() =>
        (lastLogin[Code.SigningKey], lastLogin[Code.UserId], lastLogin[Code.Username], lastLogin[Code.Password], lastLogin.ContainsKey(Code.Token));

    /// <summary>
    /// Starts at the login screen, without the loading before it. Its 30 seconds count towards the
    /// times in a test.
    /// </summary>
    private void LogIn()
    {
        SelectLoginPopup.Begin();
        Pass(30);
    }

    /// <summary>At no moment is there nothing on the screen.</summary>
    private void Pass(double seconds)
    {
        for (double time = 0; time < seconds; time += World.Frame.TotalSeconds)
        {
            // The client steps first and its questions are answered afterwards, so a reply can
            // take effect in the next frame at the earliest. The check in between runs on each
            // frame and so also catches a short gap between two popups.
            server.Step(1);
            Assert.True(PopupManager.currentPopup is { IsVisible: true }, "The player stands before nothing.");
            foreach (var question in server.TakeAll())
            {
                Answer(question);
            }
        }
    }

    private void Answer(Message question)
    {
        var code = (OperationCode)question.Code;
        // Noted before the reply is chosen, so unanswered questions are counted too.
        asked.Add(code);
        lastLogin = code == OperationCode.Login ? question.Parameters : lastLogin;
        var (error, reply) = answers.GetValueOrDefault(code, (ErrorCode.OperationInvalidInServer, []));
        // Silence only marks an entry in answers; its error code is not sent.
        if (error != Silence)
        {
            // The reply is copied before the request id goes in, because the same map, often the
            // shared Record, answers many questions.
            server.Server.Send(Message.Reply(code, error, null, new(reply) { [Code.RequestId] = question.Parameters[Code.RequestId] }).ToFrame());
        }
    }
}
