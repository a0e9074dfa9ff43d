/*
 * Checks the staff's commands on the server itself, without any screens. Two guests enter a fresh
 * server for each test, one as staff and one as the player who feels the effect; a line typed at
 * the server's console gives them their roles. Send passes a command on and returns the answer,
 * while Do also demands success and gathers the events that the player gets, which Heard then
 * reads. To prove that nothing has happened, the tests compare the store before and after, through
 * Changes or Kept. Login tries an address and a device over a link of its own.
 */
using Velmora.Protocol;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>What staff can do to others, and what they can't.</summary>
public sealed class ModerationTests : IDisposable
{
    private const string Phone = "Android_1f";
    /// <summary>
    /// A moderator is refused these, though he may give the other commands that are in use.
    /// </summary>
    private static readonly AdminToolCommand[] ForAdministrators =
        [AdminToolCommand.DestroyRoom, AdminToolCommand.AddPuzzleBundle, AdminToolCommand.EditNewsMessage, AdminToolCommand.DeletePuzzleRecordLeaderboard];

    /// <summary>No screen asks for these.</summary>
    private static readonly AdminToolCommand[] Unused =
    [
        AdminToolCommand.RepairingServer, AdminToolCommand.EditGiftCode, AdminToolCommand.GetIP, AdminToolCommand.BanReport, AdminToolCommand.UnBanReport,
        AdminToolCommand.GetAllBanReport, AdminToolCommand.GetTickLogUser, AdminToolCommand.GetSimulationRoom, AdminToolCommand.GetOtherSimulationRoom, AdminToolCommand.ForceUpdateShuffle,
        AdminToolCommand.SetAllUserIAPFirstTime, AdminToolCommand.SetAUserIAPFirstTime, AdminToolCommand.GetSpecialWeekendIAPDeal, AdminToolCommand.SetSpecialWeekendIAPDeal,
        AdminToolCommand.UpdateSpecialWeekendIAPDeal,
    ];

    private readonly TableServer server = new(new() { Seed = 2 });
    private readonly Guest staff;
    /// <summary>
    /// Not readonly, because some tests let the player enter again with his key and go on with the
    /// new guest.
    /// </summary>
    private Guest player;

    public ModerationTests() => (staff, player) = (server.Enter(), server.Enter());

    public void Dispose() => server.Dispose();

    [Fact]
    public void Each_command_is_done_for_whoever_is_strong_enough_and_else_changes_nothing()
    {
        // A higher value means fewer rights here, so the roles that are refused come first.
        foreach (var role in Enum.GetValues<UserRole>().Reverse())
        {
            server.Type($"role {staff.Account.Id} {role}");
            foreach (var command in Enum.GetValues<AdminToolCommand>())
            {
                long changes = Changes();
                var told = player.Events.Count;
                var answer = Send(command, new() { [AdminKey.UserId] = player.Account.Id });
                // The right is checked before anything else: a plain user gets
                // OperationNotAuthorized even for a command in Unused, and only staff learn that
                // the server doesn't do it. The commands of ForAdministrators are refused to all
                // roles but Administrator.
                var refusal = role > UserRole.Moderazor || (role != UserRole.Administrator && ForAdministrators.Contains(command)) ? ErrorCode.OperationNotAuthorized
                    : Unused.Contains(command) ? ErrorCode.OperationInvalidInServer
                    : ErrorCode.Ok;
                player.Hear();
                // A command that is allowed may still be OperationInvalid, because it gets only a
                // player's id and many need more. For a refused one the code has to match, no row
                // may have changed and the player may have heard nothing.
                Assert.True(
                    refusal == ErrorCode.Ok ? answer.ReturnCode is ErrorCode.Ok or ErrorCode.OperationInvalid : (answer.ReturnCode, changes, told) == (refusal, Changes(), player.Events.Count),
                    $"{role} {command}: {answer.ReturnCode}");
            }

            // No client sends so much in one second.
            server.Pass(1);
        }
    }

    [Fact]
    public void What_staff_do_reaches_the_player_at_once()
    {
        server.Type($"role {staff.Account.Id} Administrator");
        // The coins are noted before the edits, as the server is sent a difference and not a new
        // balance.
        var (id, coins) = (player.Account.Id, player.Account[CurrencyType.Coin]);

        Do(AdminToolCommand.BanUser, Ban(Key.BanNormal, 600_000));
        var ban = Heard(Key.UserBan).GetCustomParameters(Key.BanNormal)!;
        Assert.Equal((true, server.Now + 600_000, "Cheats"), (ban.GetBool(Key.IsBan), ban.GetLong(Key.TsExpired), ban.GetString(Key.Reason)));
        // The ban works on the open connection, without a new login.
        Assert.Equal(ErrorCode.OperationNotAuthorized, player.Caller.Ask(OperationCode.GetListRoom).ReturnCode);
        Assert.Equal(new BanRow(id, server.Now + 600_000, server.Now, "Cheats", false, staff.Account.Id), BanRow.Read(Rows(AdminToolCommand.GetAllBan)[0]));
        var unban = new Map { [AdminKey.User] = new Map { [Key.UserBan] = new Map { [Key.BanNormal] = true } } };
        Do(AdminToolCommand.UnBanUser, unban);
        // The ban is already lifted, so the same command now fails with a result other than 0. It
        // leaves no entry in the log either, as the list further down shows.
        Assert.NotEqual((short)0, Send(AdminToolCommand.UnBanUser, new(unban) { [AdminKey.UserId] = id }).Parameters[Key.Result]);
        Assert.False(Heard(Key.UserBan).GetCustomParameters(Key.BanNormal)!.GetBool(Key.IsBan));
        Assert.Equal(ErrorCode.Ok, player.Caller.Ask(OperationCode.GetListRoom).ReturnCode);

        Do(AdminToolCommand.BanUser, Ban(Key.BanChat, -60_000));
        // A negative length bans without an end, and the player is sent long.MinValue instead of a
        // time in the past.
        Assert.Equal(long.MinValue, Heard(Key.UserBan).GetCustomParameters(Key.BanChat)!.GetLong(Key.TsExpired));

        Edit(new() { [Key.DisplayName] = "Lan Anh 99" });
        Assert.Equal("Lan Anh 99", player.Last(EventCode.OnPlayerInfomationChange, Key.DisplayName).GetString(Key.DisplayName));
        Edit(new() { [Key.UserCurrency] = new Map { [Key.Coin] = -500L }, [Key.Reason] = "Bug" });
        Assert.Equal(coins - 500, Heard(Key.UserCurrency).GetLong(Key.Coin));
        Edit(new() { [Key.UserTournamentInfo] = new Map { [Key.Chip] = 70 } });
        Assert.Equal(70, Heard(Key.UserTournamentInfo).GetInt(Key.Chip));
        Edit(new() { [Key.UserRole] = (byte)UserRole.Moderazor });
        Assert.Equal(nameof(UserRole.Moderazor), player.Last(EventCode.OnPlayerInfomationChange, Key.UserRole).GetString(Key.UserRole));
        // Every deed has one entry with its reason, in the order it was done. The lifted ban is
        // the second entry, "Ban " with an empty reason. The name is left out of the query.
        Assert.Equal(
            ["Ban Cheats", "Ban ", "ChatBan Cheats", "Coin Bug", "Chip ", "Role "],
            server.Store.Read("SELECT what || ' ' || reason FROM log WHERE account=?1 AND made_by=?2 AND what<>'DisplayName' ORDER BY id", static r => r.GetString(0), id, staff.Account.Id));

        server.Do(() => player.Account.Edit(PlayerRecords.Offer).GemPacks[2] = 3);
        Do(AdminToolCommand.ResetAllFTB);
        // The entry for pack 2 is sent with its count at 0 rather than dropped, so a client that
        // still holds 3 is corrected.
        Assert.Equal([2, 0], (object?[])player.Last(EventCode.OnPlayerInfomationChange, Key.GemPackPurchaseCounts).GetObjects(Key.GemPackPurchaseCounts)![0]!);

        // Comes last, because the player is offline afterwards and hears nothing more.
        Do(AdminToolCommand.ForceDisconnectUser);
        Assert.Contains(EventCode.OnForceDisconnect, player.Codes);
        Assert.False(player.Account.IsOnline);
    }

    [Fact]
    public void Players_hear_of_what_staff_have_the_server_read_again()
    {
        server.Type($"role {staff.Account.Id} Moderazor");
        File.WriteAllText(Path.Combine(server.Game.Settings.ConfigFolder!, "version.txt"), "9 2.1 forced https://example.com/new");
        Do(AdminToolCommand.ForceUpdateAppVersionConfig);
        // A new version is not announced. The player learns of it when he asks, as the next line
        // does; the commands in the cases below do send him an event.
        Assert.Empty(player.Events);
        Assert.Equal("2.1", player.Ask(OperationCode.CheckAppVersion, (VersionKey.AppVersion, 1)).GetString(VersionKey.NewestVersion));
        (AdminToolCommand Command, EventCode Told)[] cases =
        [
            (AdminToolCommand.ForceUpdateConfig, EventCode.OnForceUpdateConfigVersion),
            (AdminToolCommand.ForceUpdateServerLocalization, EventCode.OnForceUpdateConfigVersion),
            (AdminToolCommand.ForceUpdateAssetBundle, EventCode.OnForceUpdateAssetBundle),
        ];
        Assert.All(cases, c =>
        {
            Do(c.Command);
            player.TakeEvents(c.Told);
        });
    }

    [Fact]
    public void What_makes_no_sense_or_goes_too_far_changes_nothing()
    {
        server.Type($"role {staff.Account.Id} GameMaster");
        var other = server.Enter();
        // Wraps one field as an edit of a profile. With it the cases try a role, an empty name, a
        // name that another player has, and amounts that a GameMaster can't give or that would go
        // below nothing.
        Map Record(byte key, object value) => new() { [AdminKey.User] = new Map { [key] = value } };
        (AdminToolCommand Command, Map Parameters)[] cases =
        [
            (AdminToolCommand.BanUser, Ban(Key.BanNormal, 0)),
            (AdminToolCommand.BanIP, new() { [AdminKey.Address] = "somewhere" }),
            (AdminToolCommand.BanDeviceInfo, new() { [AdminKey.DeviceInfo] = "" }),
            (AdminToolCommand.BanChatDeviceInfo, new() { [AdminKey.DeviceInfo] = Phone, [AdminKey.Duration] = 0L }),
            (AdminToolCommand.UnBanDeviceInfo, new() { [AdminKey.DeviceInfo] = Phone }),
            (AdminToolCommand.EditProfileUser, Record(Key.UserRole, (byte)UserRole.Moderazor)),
            (AdminToolCommand.EditProfileUser, Record(Key.DisplayName, "")),
            (AdminToolCommand.EditProfileUser, Record(Key.DisplayName, other.Account.DisplayName)),
            (AdminToolCommand.EditProfileUser, Record(Key.UserCurrency, new Map { [Key.Gem] = 5L })),
            (AdminToolCommand.EditProfileUser, Record(Key.UserCurrency, new Map { [Key.VipCoin] = 5 })),
            (AdminToolCommand.EditProfileUser, Record(Key.UserVip, new Map { [Key.Exp] = -5 })),
        ];
        // Taken once before the loop, since no case may change anything; each round compares with
        // the same text.
        string kept = Kept();
        foreach (var (command, parameters) in cases)
        {
            var answer = Send(command, new(parameters) { [AdminKey.UserId] = player.Account.Id });
            // A refusal may come as the answer's return code or, with the code Ok, as a result
            // other than 0. Either will do, but the store has to be the same.
            Assert.True(answer.ReturnCode != ErrorCode.Ok || (short)answer.Parameters[Key.Result]! != 0, $"{command} was done.");
            Assert.Equal(kept, Kept());
        }

        // What others have decided about a member of the staff is not his to lift.
        server.Type($"mute {staff.Account.Id} ever");
        // The mute was typed at the server's console, and the staff member tries to lift it from
        // himself. The answer doesn't matter, only that he is still muted afterwards.
        Send(AdminToolCommand.UnBanUser, new(Ban(Key.BanChat, 0)) { [AdminKey.UserId] = staff.Account.Id });
        server.Do(() => Assert.True(server.Game.Get<Bans>().IsMuted(staff.Account)));

        server.Type($"role {player.Account.Id} Administrator");
        // The player is an administrator now and so stronger than the one who gives the command.
        Assert.Equal(ErrorCode.OperationNotAuthorized, Send(AdminToolCommand.BanUser, new(Ban(Key.BanNormal, 60_000)) { [AdminKey.UserId] = player.Account.Id }).ReturnCode);
    }

    [Fact]
    public void Nobody_but_staff_comes_in_from_an_address_or_a_device_that_is_shut_out()
    {
        server.Type($"role {staff.Account.Id} SuperModerazor");
        Assert.Equal(LoginErrorCode.Ok, Login(player.Key, "10.0.0.1", Phone));
        // Makes a second account at the same address but with another device, so the address is
        // shared and the device isn't; the two lists below have to tell these apart.
        Assert.Equal(LoginErrorCode.Ok, Login(server.Enter().Key, "10.0.0.1", "Android_2"));
        Assert.Equal([Phone], ((object?[])Send(AdminToolCommand.GetDeviceInfoUser, new() { [AdminKey.UserId] = player.Account.Id }).Parameters[AdminKey.Rows]!).Where(static d => d is Phone));
        Assert.Contains(Rows(AdminToolCommand.GetAllSparkIPSameIP).Select(SharedOriginRow.Read), static r => r.IPLst.Contains("10.0.0.1"));
        Assert.Empty(Rows(AdminToolCommand.GetAllSparkDeviceInfoSameDeviceInfo));

        Do(AdminToolCommand.BanIP, new() { [AdminKey.Address] = "10.0.0.1", [AdminKey.Reason] = "Bots" });
        Assert.Equal(LoginErrorCode.IPWasBlock, Login(player.Key, "10.0.0.1", Phone));
        // An empty key stands for somebody new: the ban also holds for those who have no account
        // yet.
        Assert.Equal(LoginErrorCode.IPWasBlock, Login("", "10.0.0.1", "Android_3"));
        Assert.Equal(LoginErrorCode.Ok, Login(player.Key, "10.0.0.2", Phone));
        // Staff get in from the banned address, or they could shut themselves out.
        Assert.Equal(LoginErrorCode.Ok, Login(staff.Key, "10.0.0.1", Phone));
        // The login above used the staff's key on another link, so the guest logs in again before
        // he sends further commands.
        staff.Ask(OperationCode.Login, (Key.SigningKey, staff.Key));
        server.Type("unban 10.0.0.1");
        // A lifted ban stays in the list as a record, with false where it was in force before.
        Assert.Equal(new AddressBanRow("10.0.0.1", "Bots", staff.Account.Id, false, server.Now), AddressBanRow.Read(Rows(AdminToolCommand.GetAllBanIP)[0]));

        Do(AdminToolCommand.BanDeviceInfo, new() { [AdminKey.DeviceInfo] = Phone });
        // The player last came in with this device and is put out at once. The address is open
        // again by now, so the next login fails because of the device alone.
        Assert.False(player.Account.IsOnline);
        Assert.Equal(LoginErrorCode.DeviceInfoWasBlock, Login(player.Key, "10.0.0.1", Phone));
        Do(AdminToolCommand.UnBanDeviceInfo, new() { [AdminKey.DeviceInfo] = Phone });
        Assert.Equal(LoginErrorCode.Ok, Login(player.Key, "10.0.0.1", Phone));
    }

    [Fact]
    public void Only_a_whole_address_from_outside_is_shut_out_and_staff_let_it_in_again()
    {
        server.Type($"role {staff.Account.Id} Moderazor");
        // None of these is one whole address from outside: parts of one, numbers with a leading
        // zero or in hexadecimal, a single number, and the unspecified and loopback addresses,
        // also when written as IPv4 inside IPv6.
        foreach (string wrong in (string[])["", "0", "192.168.1", "010.0.0.1", "10.0.0.0x1", "167772161", "0.0.0.0", "127.0.0.1", "127.9.9.9", "::", "::1", "::ffff:127.0.0.1", "::ffff:0.0.0.0"])
        {
            Assert.Equal((short)AdminErrorCode.Invalid, Send(AdminToolCommand.BanIP, new() { [AdminKey.Address] = wrong }).Parameters[Key.Result]);
            // The server's console has to refuse the same spellings, so a ban can't get in by that
            // way.
            Assert.DoesNotContain("is shut out", server.Type($"ban {wrong} ever"), StringComparison.Ordinal);
        }

        Assert.Empty(Rows(AdminToolCommand.GetAllBanIP));
        // The typed form is brought to one spelling before it is stored: blanks go, IPv4 inside
        // IPv6 becomes plain IPv4, and IPv6 is shortened in small letters. A login from the second
        // form therefore meets the ban, and the typed form lifts it.
        foreach (var (typed, address) in ((string, string)[])[(" 10.0.0.1 ", "10.0.0.1"), ("::ffff:10.0.0.2", "10.0.0.2"), ("2001:DB8:0::1", "2001:db8::1")])
        {
            Do(AdminToolCommand.BanIP, new() { [AdminKey.Address] = typed });
            Assert.Equal(LoginErrorCode.IPWasBlock, Login(player.Key, address, Phone));
            Do(AdminToolCommand.UnBanIP, new() { [AdminKey.Address] = typed });
            Assert.Equal(LoginErrorCode.Ok, Login(player.Key, address, Phone));
            // Nothing is left to lift the second time, so the result is Invalid.
            Assert.Equal((short)AdminErrorCode.Invalid, Send(AdminToolCommand.UnBanIP, new() { [AdminKey.Address] = typed }).Parameters[Key.Result]);
        }
    }

    [Fact]
    public void No_command_reaches_somebody_stronger_by_whatever_name()
    {
        const string Address = "10.0.0.9";
        server.Type($"role {staff.Account.Id} SuperModerazor");
        server.Type($"role {player.Account.Id} GameMaster");
        string id = player.Account.Id, key = player.Key;
        player = server.Enter(key, Address);
        // Logs in once more to tell the server the device. Address and device are now both tied to
        // the player, so commands that name only one of them could hit him too.
        player.Ask(OperationCode.Login, (Key.SigningKey, key), (Key.Device, Phone));
        string kept = Kept(id);
        foreach (var command in Enum.GetValues<AdminToolCommand>())
        {
            foreach (byte kind in (byte[])[Key.BanNormal, Key.BanChat])
            {
                player.Events.Clear();
                // Every command gets all the parameters at once, so whichever one it reads to find
                // its target, it finds the stronger player. Both kinds of ban are tried, as a
                // command may treat them differently.
                Send(command, new(Ban(kind, -1))
                {
                    [AdminKey.UserId] = id,
                    [AdminKey.UserIds] = new[] { id },
                    [AdminKey.DeviceInfo] = Phone,
                    [AdminKey.Address] = Address,
                    [AdminKey.Duration] = -1L,
                    [AdminKey.IsTicked] = true,
                    [AdminKey.Selector] = 1,
                    [AdminKey.Version] = 99,
                    [AdminKey.Device] = (byte)0,
                    [AdminKey.Notice] = new Map { [ChatKey.Vietnamese] = "Đi đi", [ChatKey.English] = "" },
                    [AdminKey.Mail] = new Map
                    {
                        [StaffMailKey.Sender] = "",
                        [StaffMailKey.Receivers] = new[] { id },
                        [StaffMailKey.Title] = "Đi đi",
                        [StaffMailKey.Content] = "Đi đi",
                        [StaffMailKey.Gifts] = Array.Empty<object?>(),
                        [StaffMailKey.IsLocalization] = false,
                    },
                });
                player.Hear();
                // His records are as before and he is still online. The command stands on both
                // sides only to name it in a failure.
                Assert.Equal((command, kept, true), (command, Kept(id), player.Account.IsOnline));
                // Only news that goes to everybody may reach him; an event about himself would
                // mean that a command got through.
                Assert.True(player.Codes.All(static c => c is EventCode.OnForceUpdateConfigVersion or EventCode.OnForceUpdateAssetBundle or EventCode.OnServerClose), $"{command}: {string.Join(' ', player.Codes)}");
            }

            // So much in one second comes from no client.
            server.Pass(1);
        }

        server.Do(() => Assert.False(server.Game.Get<Bans>().IsMuted(player.Account)));
        Assert.Equal(LoginErrorCode.Ok, Login(key, Address, Phone));
        // The bans of the address and the device did get into the lists. The checks above would
        // prove little if the server had simply turned them down for bad parameters.
        Assert.All([AdminToolCommand.GetAllBanIP, AdminToolCommand.GetAllBanDeviceInfo, AdminToolCommand.GetAllBanChatDeviceInfo], c => Assert.NotEmpty(
            (object?[])Send(c, []).Parameters[AdminKey.Rows]!));
    }

    [Fact]
    public void A_device_that_may_not_chat_for_a_while_hears_when_that_is_over()
    {
        server.Type($"role {staff.Account.Id} Moderazor");
        player.Ask(OperationCode.Login, (Key.SigningKey, player.Key), (Key.Device, Phone));
        Do(AdminToolCommand.BanChatDeviceInfo, new() { [AdminKey.DeviceInfo] = Phone, [AdminKey.Duration] = 300_000L });
        Assert.True(IsMuted());
        server.Step = 1;
        // The ban lasts 300 seconds: after 280 it still holds, and 80 more bring the time to 360,
        // past its end.
        server.Pass(280);
        Assert.True(IsMuted());
        server.Pass(80);
        Assert.False(IsMuted());

        // Reads what the player was last told, not what the server thinks. It can turn false only
        // if the server sends him word when the time is over, as nobody asks for it here.
        bool IsMuted() => Heard(Key.UserBan).GetCustomParameters(Key.BanChatDevice)!.GetBool(Key.IsBan);
    }

    [Fact]
    public void A_computer_player_who_is_shut_out_gets_up_after_the_hand_and_stays_away()
    {
        server.Type($"role {staff.Account.Id} Moderazor");
        player.Room(OperationCode.JoinOrCreateRoom);
        player.Try(OperationCode.Ready);
        var room = server.Tables.RoomOf(player.Account)!;
        var banned = room.Players.First(static p => p.IsComputer).Account;
        server.Pass(3);
        Assert.NotNull(room.Hand);
        Do(AdminToolCommand.BanUser, Ban(Key.BanNormal, -1), banned);
        // The hand is still being played, and a ban must not tear a player out of it, so he keeps
        // his seat for now.
        Assert.NotNull(room.Find(banned));
        // The player acts for himself until the game ends, within 900 seconds at most; after that
        // the banned one has 4 to get up.
        server.PassUntil(() => player.Codes.Contains(EventCode.OnEndGame), 900, player.Act);
        server.PassUntil(() => room.Find(banned) == null, 4);
        // Asks for as many computer players as there are, so he would be among them if he could
        // still be chosen.
        server.Do(() => Assert.DoesNotContain(banned, server.Tables.Computers.TakePlayers(server.Tables.Computers.All.Count, 0)));
        Assert.False(server.Game.Get<Presence>().IsOnline(banned));
    }

    [Fact]
    public void A_computer_player_plays_on_while_staff_look_at_the_game_as_it()
    {
        server.Type($"role {staff.Account.Id} Administrator");
        player.Room(OperationCode.JoinOrCreateRoom);
        player.Try(OperationCode.Ready);
        var room = server.Tables.RoomOf(player.Account)!;
        var seat = room.Players.First(static p => p.IsComputer);
        server.Pass(3);
        var login = staff.Ask(OperationCode.Login, (Key.LoginType, (byte)LoginForm.UserId), (Key.UserId, seat.Account.Id));
        // The login works as the computer player, yet the answer names no room to return to and
        // gives no signing key. So staff don't take over his seat, nor can they come back later
        // with his key.
        Assert.Equal((seat.Account.Id, false, false), (login.GetString(Key.UserId), login.ContainsKey(Key.OldRoomId), login.ContainsKey(Key.SigningKey)));
        Assert.True(seat.IsComputer);
        server.PassUntil(() => player.Codes.Contains(EventCode.OnEndGame), 900, player.Act);
        staff.Ask(OperationCode.Logout);
        // Logging out as him must not take him from the table either.
        Assert.Same(room, server.Tables.RoomOf(seat.Account));
    }

    [Fact]
    public void The_world_is_silent_while_staff_have_closed_it()
    {
        server.Type($"role {staff.Account.Id} Moderazor");
        Do(AdminToolCommand.SetIsRepairingWorldChat, new() { [AdminKey.IsWorldChatClosed] = true });
        Assert.Equal((short)ChatErrorCode.WorldChatIsRepairing, Say());
        player.Hear();
        int pings = player.Pings;
        server.Pass(120);
        // No further ping may arrive in 120 seconds while the chat is closed.
        Assert.Equal(pings, player.Pings);
        server.Kill();
        player = server.Enter(player.Key);
        // The server was killed and the player entered again; the chat is still closed, so its
        // state has to be stored and not only held in memory.
        Assert.Equal((short)ChatErrorCode.WorldChatIsRepairing, Say());

        short Say() => player.Ask(OperationCode.Chat, (ChatKey.Type, (byte)ChatType.All), (ChatKey.Text, "Chào"), (ChatKey.Channel, ChatKey.World)).GetShort(Key.Result);
    }

    /// <summary>
    /// The length is in milliseconds from now, negative for a ban without an end. The reason is
    /// fixed, and the tests look for "Cheats" in events, rows and the log.
    /// </summary>
    private static Map Ban(byte kind, long length) =>
        new() { [AdminKey.User] = new Map { [Key.UserBan] = new Map { [kind] = new Map { [Key.Reason] = "Cheats", [Key.TsExpired] = length } } } };

    private Message Send(AdminToolCommand command, Map parameters) =>
        staff.Caller.Ask(OperationCode.AdminTool, new() { [AdminKey.Command] = (byte)command, [AdminKey.Parameters] = parameters });

    /// <summary>
    /// The events are cleared first, so that Heard afterwards finds only what this command caused.
    /// The parameters are copied before the id is added, which lets a test use the same map twice.
    /// A test that expects a refusal has to call Send instead, as both codes must be 0 here.
    /// </summary>
    private void Do(AdminToolCommand command, Map? parameters = null, Account? to = null)
    {
        player.Events.Clear();
        var answer = Send(command, new(parameters ?? []) { [AdminKey.UserId] = (to ?? player.Account).Id });
        Assert.Equal((ErrorCode.Ok, (short)0), (answer.ReturnCode, answer.Parameters[Key.Result]));
        player.Hear();
    }

    private void Edit(Map record) => Do(AdminToolCommand.EditProfileUser, new() { [AdminKey.User] = record });

    private object?[][] Rows(AdminToolCommand command) =>
        [.. ((object?[])Send(command, new() { [AdminKey.UserId] = player.Account.Id }).Parameters[AdminKey.Rows]!).Cast<object?[]>()];

    /// <summary>
    /// Fails if the player has had no such event, so it also proves that he was told.
    /// </summary>
    private CustomParameter Heard(byte part) => player.Last(EventCode.OnPlayerInfomationChange, part).GetCustomParameters(part)!;

    /// <summary>
    /// Logs in over a new link, whose address has to be set before the game gets it. RunPending
    /// lets the server work through the request; other messages may come before the reply and are
    /// skipped. Without a reply it throws, so that silence is not taken for a result.
    /// </summary>
    private LoginErrorCode Login(string key, string address, string device)
    {
        var (client, end) = MemoryLink.Pair();
        end.Address = address;
        server.Game.Add(end);
        client.Send(Message.Request(OperationCode.Login, new() { [Key.SigningKey] = key, [Key.Device] = device }).ToFrame());
        server.Game.RunPending();
        while (client.TryReceive(out byte[] frame))
        {
            if (Message.FromFrame(frame) is { Kind: MessageKind.Reply } answer)
            {
                return (LoginErrorCode)(short)answer.Parameters[Key.Result]!;
            }
        }

        throw new InvalidOperationException("The login was not answered.");
    }

    /// <summary>How many rows the store has ever changed.</summary>
    private long Changes() => server.Store.First("SELECT total_changes()", static r => r.GetInt64(0));

    /// <summary>
    /// Everything the store holds about one account, as one text. Sorting by the content keeps it
    /// the same whatever order the rows come in.
    /// </summary>
    private string Kept(string id) => string.Join('\n', server.Store.Read(
        """
        SELECT kind || json FROM document WHERE account=?1 UNION ALL SELECT 'account' || coin || gem || role || display_name FROM account WHERE id=?1
        UNION ALL SELECT 'tick' FROM tick WHERE account=?1 UNION ALL SELECT 'mail' || mail FROM mail_player WHERE account=?1 UNION ALL SELECT 'log' || what FROM log WHERE account=?1 ORDER BY 1
        """,
        static r => r.GetString(0), id));

    /// <summary>
    /// Whole tables instead of one account, so a change to anybody is noticed, and bans of
    /// addresses or devices too.
    /// </summary>
    private string Kept() => string.Join('\n', ((string[])["account", "document", "log", "ban", "tick"]).SelectMany(table => server.Store.Read(
        $"SELECT * FROM {table}", static r => string.Join('|', Enumerable.Range(0, r.FieldCount).Select(r.GetValue)))));
}
