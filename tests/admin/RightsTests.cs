/*
 * Tests what an account may do through the game's link and through the web, depending on its role,
 * on a ban and on whether staff are looking at the game as that player. Open is the measure: it
 * tries a fixed list of roads and names those that work, in the order of the list. The visits
 * begin with a Login by user id on the staff's own link, whose answer carries a web credential for
 * the visited account; after that both the link and the credential must read but not act. Kept
 * takes a picture of the stored account, to compare before and after. The guest named other,
 * entered by the constructor, is the one who is visited.
 */
using System.Text;
using System.Text.Json.Nodes;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>Who may do what, on every road to an account: the game's link, the web, and the eyes of the staff.</summary>
public sealed class RightsTests : IDisposable
{
    /// <summary>
    /// The same names in the same order as the first three roads in Open, since the lists are
    /// compared in sequence.
    /// </summary>
    private static readonly string[] ForTheBanned = ["appeal", "language", "identity"];
    private readonly TableServer server = new(new() { Seed = 2 });
    private readonly Guest other;

    public RightsTests() => other = server.Enter();

    public void Dispose() => server.Dispose();

    /// <summary>
    /// The names after the role are the roads open to it beyond those for the banned, in the order
    /// of Open.
    /// </summary>
    [Theory]
    [InlineData(UserRole.User, "play", "mail", "gift code")]
    [InlineData(UserRole.Moderazor, "play", "mail", "gift code", "console", "payments", "notice")]
    [InlineData(UserRole.Administrator, "play", "mail", "gift code", "console", "payments", "notice", "log in as")]
    public void Who_is_shut_out_can_only_complain_and_open_another_account(UserRole role, params string[] usual)
    {
        var guest = server.Enter();
        string key = guest.Key;
        server.Type($"role {guest.Account.Id} {role}");
        Assert.Equal([.. ForTheBanned, .. usual], Open(guest));
        // For an administrator, trying the last road has turned the link to the other account.
        // Coming in again with the key makes it the guest's own before the ban is tried.
        guest = server.Enter(key);
        // The guest does not log in between the ban and the next check, so the ban has to work on
        // a session that is already open.
        server.Type($"ban {guest.Account.Id} 60");
        Assert.Equal(ForTheBanned, Open(guest));

        // Logging in anew changes nothing, the end of the ban does.
        guest = server.Enter(key);
        Assert.Equal(ForTheBanned, Open(guest));
        // Longer steps bring the 3600 to an end sooner. That is the length of the ban of 60,
        // counted in minutes.
        server.Step = 60;
        server.Pass(3600);
        guest = server.Enter(key);
        Assert.Equal([.. ForTheBanned, .. usual], Open(guest));
    }

    [Fact]
    public void Staff_who_look_at_the_game_as_a_player_leave_the_account_as_it_is()
    {
        var staff = server.Enter();
        server.Type($"role {staff.Account.Id} Administrator");
        server.Do(() =>
        {
            // Cut off before the coins for the first chapter came.
            other.Account.Edit(TutorialRecord.Document).IsPaid = false;
            other.Account.Edit(GameAccountRecord.Document).Logins = 0;
        });
        // Taken after the two edits and before the visit. If the visit paid the first chapter or
        // counted as a login, the stored account would differ from this picture.
        string kept = Kept();
        var login = staff.Ask(OperationCode.Login, (Key.LoginType, (byte)LoginForm.UserId), (Key.UserId, other.Account.Id), (Key.SystemLanguage, 10));
        Assert.Equal(other.Account.Id, login.GetString(Key.UserId));
        // Operations that would change the account or how its owner gets in. They are asked
        // without any parameters, so the refusal has to come before the missing values are
        // noticed.
        OperationCode[] own =
        [
            OperationCode.ConnectAccount, OperationCode.RestoreAccount, OperationCode.RefreshAccount, OperationCode.DeleteAccount, OperationCode.RemovePendingDeletedAccount,
            OperationCode.VerifyEmail, OperationCode.CreateDorvikAccount, OperationCode.VerifyDorvikAccount, OperationCode.ChangePassword, OperationCode.ForgotPassword,
            OperationCode.ChangeDisplayNameVer2, OperationCode.ChangePlayerInfomationSetting, OperationCode.UpdateTutorialInfo, OperationCode.DoneTutorial,
        ];
        Assert.All(own, code => Assert.Equal((code, ErrorCode.OperationNotAuthorized), (code, staff.Caller.Ask(code, []).ReturnCode)));
        Assert.Equal(kept, Kept());
        Assert.Equal(ErrorCode.Ok, staff.Caller.Ask(OperationCode.GetListRoom).ReturnCode);

        // The eyes close with the right to look.
        foreach (var (begin, end) in ((string, string)[])[($"ban {staff.Account.Id} ever", $"unban {staff.Account.Id}"), ($"role {staff.Account.Id} User", $"role {staff.Account.Id} Administrator")])
        {
            server.Type(begin);
            Assert.Equal(ErrorCode.OperationNotAuthorized, staff.Caller.Ask(OperationCode.GetListRoom).ReturnCode);
            Assert.Equal(403, Post($"Mail/{other.Account.Id}", login.GetString(Key.WebCredential)!));
            server.Type(end);
            Assert.Equal(ErrorCode.Ok, staff.Caller.Ask(OperationCode.GetListRoom).ReturnCode);
        }

        staff.Events.Clear();
        // This time the right stays away while time passes, and the link itself is cut. The
        // visited player must not be thrown out along with it.
        server.Type($"role {staff.Account.Id} User");
        server.Pass(60);
        staff.Hear();
        Assert.Contains(EventCode.OnForceDisconnect, staff.Codes);
        Assert.True(other.Account.IsOnline);

        // Back in the own account all is as before.
        staff.Ask(OperationCode.Login, (Key.SigningKey, staff.Key));
        Assert.Equal(ErrorCode.Ok, staff.Caller.Ask(OperationCode.ChangePlayerInfomationSetting, new() { [Key.Fullname] = "Lan" }).ReturnCode);
    }

    [Fact]
    public void Staff_act_in_their_own_name_only()
    {
        var staff = server.Enter();
        // Both are made administrators, so a refusal below cannot come from the role of either
        // account. It can only come from the visit.
        Array.ForEach([staff, other], s => server.Type($"role {s.Account.Id} Administrator"));
        var login = staff.Ask(OperationCode.Login, (Key.LoginType, (byte)LoginForm.UserId), (Key.UserId, other.Account.Id));
        // A guest made of the staff's link and the visit's login answer, so that Open tries the
        // game and the web with what the visitor holds.
        Assert.DoesNotContain(Open(new(server, staff.Caller, login)), static road => road is "console" or "payments" or "notice");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nobody_notices_that_staff_look_at_the_game_as_a_player(bool isInHand)
    {
        var (staff, friend) = (server.Enter(), server.Enter());
        server.Type($"role {staff.Account.Id} Administrator");
        // The friend is a second one who could be told that the account has come or gone.
        server.Do(() => server.Game.Get<Friends>().Befriend(friend.Account, other.Account));
        if (isInHand)
        {
            other.Room(OperationCode.JoinOrCreateRoom);
            server.PassUntil(() => server.Tables.HandOf(other.Account) != null, 60);
        }

        Guest[] players = [other, friend];
        // Hear fetches what is waiting and Clear then drops it, so that the entering, the
        // friendship and the joining do not count against the visit.
        Array.ForEach(players, static p => p.Hear());
        Array.ForEach(players, static p => p.Events.Clear());
        var login = staff.Ask(OperationCode.Login, (Key.LoginType, (byte)LoginForm.UserId), (Key.UserId, other.Account.Id));
        Assert.Equal(other.Account.Id, login.GetString(Key.UserId));
        Assert.All(
            [OperationCode.JoinOrCreateRoom, OperationCode.LeaveRoom, OperationCode.ThirteenCard, OperationCode.UnsubscriberWorldChat, OperationCode.AttendanceCheckIn],
            code => Assert.Equal((code, ErrorCode.OperationNotAuthorized), (code, staff.Caller.Ask(code, []).ReturnCode)));
        // One operation carries both reading and buying, so the refusal has to depend on the
        // method named inside it. The expected codes stand in the order of the methods.
        Assert.Equal([ErrorCode.Ok, ErrorCode.OperationNotAuthorized], ((string[])["GetMyFarmDetails", "Buy"]).Select(method =>
            staff.Caller.Ask(OperationCode.PigFarmCall, new() { [PigFarmKey.Method] = method, [PigFarmKey.Arguments] = new Dictionary<string, object?> { ["pigstyIndex"] = 0 } }).ReturnCode));
        Assert.Equal(403, Post($"GiftCode/{other.Account.Id}", login.GetString(Key.WebCredential)!, """{"GiftCode":"XYZ"}"""));
        Assert.Equal(200, Post($"Mail/{other.Account.Id}", login.GetString(Key.WebCredential)!, """{"ParameterCode":"CheckNewMail"}"""));
        // The player's own credential must go on working beside the visitor's.
        Assert.Equal(200, Post($"Mail/{other.Account.Id}", other.Login.GetString(Key.WebCredential)!));
        // The visit is ended before the players are heard, so that its end has to go unnoticed as
        // well.
        staff.Ask(OperationCode.Logout);
        Array.ForEach(players, static p => p.Hear());
        Assert.All(players, static p => Assert.Empty(p.Events));
        Assert.Equal(ErrorCode.Ok, other.Caller.Ask(isInHand ? OperationCode.GetMyCardInRoom : OperationCode.GetListRoom).ReturnCode);
    }

    [Fact]
    public void Who_looks_at_the_game_as_a_player_sees_what_changes_until_the_account_goes()
    {
        var staff = server.Enter();
        server.Type($"role {staff.Account.Id} Administrator");
        staff.Ask(OperationCode.Login, (Key.LoginType, (byte)LoginForm.UserId), (Key.UserId, other.Account.Id));
        staff.Events.Clear();
        server.Type($"give {other.Account.Id} gem 5");
        staff.Hear();
        // Exactly one event is expected: the gift may not be told twice, nor bring anything else
        // along.
        Assert.Equal([EventCode.OnPlayerInfomationChange], staff.Codes);

        // The player hears of the first in his answer, and of the second at the table.
        other.Ask(OperationCode.ReceiveDailyCoinBonus);
        Assert.Equal(other.Account[CurrencyType.Coin], CoinsSeen());
        server.Do(() => other.Account.ChangeBalance(CurrencyType.Coin, -700, "Hand"));
        Assert.Equal(other.Account[CurrencyType.Coin], CoinsSeen());
        other.Ask(OperationCode.DeleteAccount);
        server.Pass(60);
        staff.Hear();
        Assert.Contains(EventCode.OnForceDisconnect, staff.Codes);

        // Fetches the waiting events first, then reads the coins from the last change of the
        // player's data. Without Hear it would return the amount seen before.
        long CoinsSeen()
        {
            staff.Hear();
            return staff.Last(EventCode.OnPlayerInfomationChange).GetCustomParameters(Key.UserCurrency)!.GetLong(Key.Coin);
        }
    }

    /// <summary>What the store has of the player, but for the time of the visit.</summary>
    private string Kept() => string.Join('\n', server.Store.Read(
        "SELECT kind || json FROM document WHERE account=?1 UNION ALL SELECT coin || display_name || ts_last_seen FROM account WHERE id=?1 ORDER BY 1", static r => r.GetString(0), other.Account.Id));

    /// <summary>The roads that are open to a player.</summary>
    private string[] Open(Guest guest)
    {
        // The roads are really taken, one after the other, and not just looked up. "log in as" has
        // to stay last: when it succeeds, the link no longer belongs to the guest's own account,
        // and roads tried after it would be judged as a visit. For the payments a readable answer
        // is not enough; the status code in its body must be 0 too.
        string id = guest.Account.Id, credential = guest.Login.GetString(Key.WebCredential)!;
        (string Name, Func<bool> IsOpen)[] roads =
        [
            ("appeal", () => Post($"SendFeedback/{id}", credential, """{"Message":"Tôi không gian lận","FeedbackType":"1"}""") == 200),
            ("language", () => Post($"ChooseLanguage/{id}", credential, """{"systemLanguage":"39"}""") == 200),
            ("identity", () => Post($"TestIdentity/{id}", credential, """{"Kind":1,"Id":"test-1"}""") == 200),
            ("play", () => Asks(OperationCode.GetListRoom, [])),
            ("mail", () => Post($"Mail/{id}", credential) == 200),
            ("gift code", () => Post($"GiftCode/{id}", credential, """{"GiftCode":"XYZ"}""") == 200),
            ("console", () => Asks(OperationCode.AdminTool, new() { [AdminKey.Command] = (byte)AdminToolCommand.GetCCU, [AdminKey.Parameters] = new Map() })),
            ("payments", () => Call("GET", "api/payment/game_tool_admin/get_transaction_history/0/10", credential, "") is { } answer && (int)JsonNode.Parse(answer.Body)!["statusCode"]! == 0),
            ("notice", () => Post("gameconfig/ChangeServerMaintenanceSetting", credential, """{"isUnderMaintenance":false,"serverShutDown":false,"estimateTimeInSeconds":0,"startingCloseInMiliseconds":0}""") == 200),
            ("log in as", () => Asks(OperationCode.Login, new() { [Key.LoginType] = (byte)LoginForm.UserId, [Key.UserId] = other.Account.Id })),
        ];
        return [.. roads.Where(static r => r.IsOpen()).Select(static r => r.Name)];

        bool Asks(OperationCode code, Map parameters) => guest.Caller.Ask(code, parameters).ReturnCode == ErrorCode.Ok;
    }

    private int Post(string path, string credential, string body = "{}") => Call("POST", $"api/1/{path}", credential, body).Status;

    /// <summary>
    /// RunPending stands between the call and its result because the web hands work over to the
    /// game, and nobody else runs that here. Reading Result first could wait for work that this
    /// very thread has still to do.
    /// </summary>
    private WebAnswer Call(string method, string path, string credential, string body)
    {
        var answer = server.Game.Web.AnswerAsync(method, path, credential, body);
        server.Game.RunPending();
        return answer.Result;
    }
}
