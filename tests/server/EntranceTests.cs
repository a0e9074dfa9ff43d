/*
 * Exercises the login of the game server through test clients: by signing key, by name and
 * password, by another user's id and as a new guest. A test opens a link with `Call`, sends a form
 * with `Login` and reads the record that comes back, while `Ask` shows by its return code whether
 * that link is still logged in. Work on accounts goes through the game's own queue with `Post` or
 * `Do`. Time is a fake clock that moves on with `Pass`, so limits and day ends can be checked to
 * the millisecond.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

public sealed class EntranceTests : IDisposable
{
    /// <summary>
    /// xUnit makes a new instance for each test, so no test sees another's accounts or limits. The
    /// first account created here becomes administrator, which makes the order of the first logins
    /// matter.
    /// </summary>
    private readonly TestServer server = new(settings: new() { Seed = 1, IsFirstPlayerAdministrator = true });

    public void Dispose() => server.Dispose();

    [Fact]
    public void A_guest_comes_back_by_key_after_the_server_was_killed_and_by_nothing_else()
    {
        // A guest's first login creates the account and hands out its signing key, which the
        // client must keep, since a login by that key does not bring it again.
        var record = server.Call().Login((Key.Device, "PC_1"));
        string key = record.GetString(Key.SigningKey)!;
        string id = record.GetString(Key.UserId)!;
        Assert.InRange(record.GetString(Key.DisplayName)!.Length, 3, 15);
        server.Kill();

        var back = server.Call().Login((Key.SigningKey, key));
        Assert.False(back.ContainsKey(Key.SigningKey));
        // These entries may differ between two logins to one account, so they are taken out of
        // both records before the rest is compared. Removing one that is absent does no harm.
        foreach (byte own in new[] { Key.SigningKey, Key.RequestId, Key.WebCredential, Key.IsExitsDorvikAccount })
        {
            record.Parameters.Remove(own);
            back.Parameters.Remove(own);
        }

        // The whole record is compared as text, the times in it included, so the clock must not be
        // moved between the two logins.
        Assert.Equal(record.ToString(), back.ToString());

        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, server.Call().Login((Key.SigningKey, key + "x")).GetShort(Key.Result));
        // An id and a device name prove nothing: from a new link they lead to a fresh account with
        // another id and key.
        var stranger = server.Call().Login((Key.UserId, id), (Key.Device, "PC_1"), (Key.SigningKey, ""));
        Assert.NotEqual(id, stranger.GetString(Key.UserId));
        Assert.NotEqual(key, stranger.GetString(Key.SigningKey));
    }

    /// <summary>The client stops the login at the first of these that is missing or of another kind.</summary>
    [Fact]
    public void The_login_brings_all_that_the_client_needs()
    {
        var record = server.Call().Login();
        Check<string>(record, Key.UserId, Key.Username, Key.DisplayName, Key.Fullname, Key.UserRole, Key.UserSex, Key.Bio, Key.City, Key.ReferralCode);
        Check<long>(record, Key.TsBirthday, Key.TsDailyCoinBonus, Key.CurrentMillitime, Key.UTCTimeMilliseconds, Key.TsNextTimeRewardVideoCoin, Key.TsNextTimeRewardVideoGem);
        Check<byte>(record, Key.UserTitle);
        Check<int>(record, Key.AvatarFrame);
        Check<object[]>(record, Key.OwnedEmoji);
        Check<Dictionary<byte, object?>>(record, Key.UserExternal);
        Check<byte>(Inner(record, Key.UserAvatar), Key.AvatarType);
        Check<string>(Inner(record, Key.UserAvatar), Key.Value);
        Check<long>(Inner(record, Key.UserCurrency), Key.Coin);
        Check<int>(Inner(record, Key.UserCurrency), Key.Gem, Key.PigSkin, Key.Key);
        Check<long>(Inner(record, Key.UserEnergy), Key.TsLastUpdate);
        Check<int>(Inner(record, Key.UserEnergy), Key.BonusEnergy);
        Check<int>(Inner(record, Key.UserVip), Key.Exp);
        Check<string>(Inner(record, Key.UserPhoneNumber), Key.Value);
        Check<bool>(Inner(record, Key.UserPhoneNumber), Key.IsConfirmed);
        Check<string>(Inner(record, Key.UserEmail), Key.Value);
        Check<bool>(Inner(record, Key.UserEmail), Key.IsConfirmed);
        Check<int>(Inner(record, Key.UserStatistic), Key.OldMMR, Key.MMR);
        // A new player has no rank yet, which the record tells as -1 and not by leaving the entry
        // out.
        Assert.Equal(-1, Inner(record, Key.UserStatistic).GetInt(Key.RankMMR));
        Check<int>(
            Inner(record, Key.UserAchievement), Key.Vessok, Key.BattleCount, Key.CatchPig, Key.FirstWin, Key.GoWhite, Key.SpendGem, Key.TournamentWin, Key.HighestMMR);
        Check<long>(Inner(record, Key.UserAchievement), Key.GainCoin);
        Check<int>(Inner(record, Key.UserHunterGuild), Key.PigSkin);
        var quests = Inner(record, Key.UserDailyQuest);
        // Ten pairs run from 96 to 115, an int at the even key and a bool at the odd key after it.
        // The bools at 117, 0 and 19 stand outside these pairs.
        Check<int>(quests, 96, 98, 100, 102, 104, 106, 108, 110, 112, 114);
        Check<bool>(quests, 97, 99, 101, 103, 105, 107, 109, 111, 113, 115, 117, 0, 19);
        Check<long>(quests, Key.TsNextDaily, Key.TsNextWeekly);
        Check<int>(Inner(record, Key.UserEventItem), Key.Item, Key.TotalItem);
        Check<string>(Inner(record, Key.UserReferralCode), Key.ReferralCode, Key.UserId);
        Check<int>(Inner(record, Key.UserTournamentInfo), Key.Chip, Key.Point, Key.RegisterCount);
        // Both bans must be there in full even for a player who is not banned.
        foreach (byte ban in new[] { Key.BanNormal, Key.BanChat })
        {
            Check<bool>(Inner(Inner(record, Key.UserBan), ban), Key.IsBan);
            Check<long>(Inner(Inner(record, Key.UserBan), ban), Key.TsExpired);
            Check<string>(Inner(Inner(record, Key.UserBan), ban), Key.Reason);
        }

        // 5:06:07 in the morning in UTC is seven hours later in Vietnam; the day ends at midnight there, the week on Monday.
        long utc = record.GetLong(Key.UTCTimeMilliseconds);
        Assert.Equal(server.Time.GetUtcNow().ToUnixTimeMilliseconds(), utc);
        // Seven hours are 25,200,000 ms. The record carries both clocks, the true UTC one and this
        // shifted one.
        Assert.Equal(utc + (7 * 3_600_000), record.GetLong(Key.CurrentMillitime));
        // The zero offset is right: the expected time is counted on the shifted clock, like
        // `CurrentMillitime`. Midnight in Vietnam is 17:00 in UTC, so a true UTC value would be
        // 25,200,000 ms smaller.
        Assert.Equal(new DateTimeOffset(2026, 3, 5, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds(), quests.GetLong(Key.TsNextDaily));
        Assert.Equal(new DateTimeOffset(2026, 3, 9, 0, 0, 0, TimeSpan.Zero).ToUnixTimeMilliseconds(), quests.GetLong(Key.TsNextWeekly));
    }

    [Fact]
    public void A_name_opens_its_account_only_with_the_password()
    {
        string id = server.Call().Login().GetString(Key.UserId)!;
        // Accounts are changed in the game's queue, not directly from the test. The logins below
        // rely on this work having run before them.
        server.Game.Post(() =>
        {
            var account = server.Game.Accounts.Find(id)!;
            account.Username = "lan123";
            server.Game.Accounts.SetPassword(account, Passwords.Hash("0a1b"));
        });
        var caller = server.Call();
        // A wrong password and an unknown name get the same answer, so the answer does not tell
        // which names exist. The link outlives both failures and is used again for the right pair.
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, caller.Login((Key.Username, "lan123"), (Key.Password, "0a1c")).GetShort(Key.Result));
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, caller.Login((Key.Username, "lan124"), (Key.Password, "0a1b")).GetShort(Key.Result));
        var record = caller.Login((Key.Username, "lan123"), (Key.Password, "0a1b"));
        Assert.Equal(id, record.GetString(Key.UserId));
        // A login by password brings the signing key, and that key works from another link. This
        // login also takes the account away from `caller`, who therefore has to log in again
        // below.
        Assert.Equal(id, server.Call().Login((Key.SigningKey, record.GetString(Key.SigningKey))).GetString(Key.UserId));

        // A caller who hangs up while the password is checked is not logged in, and throws nobody out.
        caller.Login((Key.SigningKey, record.GetString(Key.SigningKey)));
        var gone = server.Call();
        // The frame is sent raw because nothing may wait for the answer here: the hang-up has to
        // be queued right behind the request, before the login is complete.
        gone.Link.Send(Message.Request(OperationCode.Login, new() { [Key.Username] = "lan123", [Key.Password] = "0a1b" }).ToFrame());
        server.Game.Post(gone.Link.Dispose);
        server.Game.RunPending();
        // `caller` would be refused here if the abandoned login had taken the account over.
        Assert.Equal(ErrorCode.Ok, caller.Ask(OperationCode.RequestTutorialInfo).ReturnCode);
    }

    [Fact]
    public void Who_logs_in_elsewhere_is_told_at_the_first_place_and_out_there()
    {
        var first = server.Call();
        string key = first.Login().GetString(Key.SigningKey)!;
        var second = server.Call();
        second.Login((Key.SigningKey, key));
        // Events reach `Events` only when the client listens, so `Hear` must come before they are
        // counted.
        first.Hear();
        Assert.Single(first.Events, static e => e.Code == (byte)EventCode.OnOtherPlayerConnect);
        Assert.True(first.Link.IsOpen);
        // The link stays open but no longer belongs to an account: the same request that is
        // refused here succeeds on the second link.
        Assert.Equal(ErrorCode.OperationNotAuthorized, first.Ask(OperationCode.RequestTutorialInfo).ReturnCode);
        Assert.Equal(ErrorCode.Ok, second.Ask(OperationCode.RequestTutorialInfo).ReturnCode);
        Assert.Equal(ErrorCode.Ok, second.Ask(OperationCode.Logout).ReturnCode);
        Assert.Equal(ErrorCode.OperationNotAuthorized, second.Ask(OperationCode.RequestTutorialInfo).ReturnCode);
    }

    [Fact]
    public void Only_an_administrator_logs_in_as_another_and_never_gets_the_key()
    {
        var (boss, player) = (server.Call(), server.Call());
        // `boss` has to log in before `player`, since the first account is the one that becomes
        // administrator.
        string bossId = boss.Login().GetString(Key.UserId)!;
        string id = player.Login().GetString(Key.UserId)!;
        (byte, object?) form = (Key.LoginType, (byte)LoginForm.UserId);
        // Two callers are refused: a player who is logged in without the role, and a link that is
        // not logged in at all. The refusal is in the return code, whereas an id that does not
        // exist is told to the administrator in `Result`.
        Assert.Equal(ErrorCode.OperationNotAuthorized, player.Ask(OperationCode.Login, new() { [Key.LoginType] = (byte)LoginForm.UserId, [Key.UserId] = bossId }).ReturnCode);
        Assert.Equal(ErrorCode.OperationNotAuthorized, server.Call().Ask(OperationCode.Login, new() { [Key.LoginType] = (byte)LoginForm.UserId, [Key.UserId] = id }).ReturnCode);
        Assert.Equal((short)LoginErrorCode.UserDoesNotExists, boss.Login(form, (Key.UserId, "1")).GetShort(Key.Result));
        var record = boss.Login(form, (Key.UserId, id));
        Assert.Equal(id, record.GetString(Key.UserId));
        // The role is that of the player entered, not the administrator's own.
        Assert.Equal("User", record.GetString(Key.UserRole));
        Assert.False(record.ContainsKey(Key.SigningKey));
    }

    /// <summary>Each new account brings coins.</summary>
    [Fact]
    public void New_accounts_are_few_for_a_link_a_device_and_an_address()
    {
        // A client that has missed the answer asks again: it gets the same account.
        var caller = server.Call();
        var first = caller.Login();
        caller.Ask(OperationCode.Logout);
        var again = caller.Login();
        // The account is remembered for the link, even after a logout, so a repeated request
        // neither makes a second account nor brings its coins twice.
        Assert.Equal((first.GetString(Key.UserId), first.GetString(Key.SigningKey)), (again.GetString(Key.UserId), again.GetString(Key.SigningKey)));

        // When nothing opens that account any more, the player may begin anew without starting the game again.
        server.Do(() => server.Game.Accounts.EndKeys(server.Game.Accounts.Find(first.GetString(Key.UserId)!)!));
        first = caller.Login();
        // The second half compares the new id with the old one and must be false: the login
        // succeeded, but with another account.
        Assert.Equal((LoginErrorCode.Ok, false), ((LoginErrorCode)first.GetShort(Key.Result), first.GetString(Key.UserId) == again.GetString(Key.UserId)));

        (string Name, Func<int, Caller> Call, Func<int, string> Device, int Least, int Most)[] cases =
        [
            ("this machine", _ => server.Call(), static _ => "PC_1", 100, 100),
            ("a device", i => server.Call($"10.0.{i}.1"), static _ => "PC_2", 3, 10),
            ("an address", _ => server.Call("10.1.0.1"), static i => $"PC_3{i}", 10, 50),
            ("a household with many addresses", i => server.Call($"2001:db8:0:1::{i + 1:x}"), static i => $"PC_4{i}", 10, 50),
        ];
        // Each case varies what it does not test: the device case changes the address on every
        // call, the address case changes the device. The household's addresses differ only in
        // their last part and still share one allowance. Callers from this machine have no limit,
        // hence 100 of 100.
        foreach (var (name, call, device, least, most) in cases)
        {
            LoginErrorCode[] answers = [.. Enumerable.Range(0, 100).Select(i => (LoginErrorCode)call(i).Login((Key.Device, device(i))).GetShort(Key.Result))];
            int made = answers.Count(static a => a == LoginErrorCode.Ok);
            Assert.True(made >= least && made <= most, $"{name}: {made}");
            // As `made` counts the successes, this also proves that they all came first: after the
            // first refusal nothing gets through. For 100 successes the rest is empty and the
            // check passes.
            Assert.All(answers[made..], static a => Assert.Equal(LoginErrorCode.RegisterHasLimit, a));
        }

        // Whoever has an account comes in all the same, and a day later there may be new ones.
        Assert.Equal(LoginErrorCode.Ok, (LoginErrorCode)server.Call("10.1.0.1").Login((Key.SigningKey, first.GetString(Key.SigningKey))).GetShort(Key.Result));
        // One second more than a day. The login after it uses a device and an address that had
        // both run into their limits.
        server.Pass(86_401);
        Assert.Equal(LoginErrorCode.Ok, (LoginErrorCode)server.Call("10.1.0.1").Login((Key.Device, "PC_2")).GetShort(Key.Result));
    }

    private static CustomParameter Inner(CustomParameter map, byte key) => map.GetCustomParameters(key)!;

    /// <summary>
    /// `IsType` wants exactly this type, so an int where a long is due fails, as do null and a
    /// missing key.
    /// </summary>
    private static void Check<T>(CustomParameter map, params byte[] keys) =>
        Assert.All(keys, key => Assert.IsType<T>(map.Parameters[key]));
}
