/*
 * Checks how the client's room, lobby, friend and player records change with the server's answers.
 * Most tests start a call with Ask, let PlayedServer.Reply wait for that question and answer it
 * with a hand-made map, and then compare the log of callbacks and the state printed by Seen. The
 * room maps are built anew at each use, so one case cannot spoil the next. Room, lobby and caches
 * live on in the client between the steps of a test, so the order of steps and table rows matters.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>The ways into a room and out of it, and what the client learns of other players.</summary>
public sealed class RoomTests : IDisposable
{
    private readonly List<string> log = [];
    private readonly PlayedServer server = new();

    /// <summary>
    /// Field initialisers run before the constructor's body, so the client is already set up and
    /// connected when its user id is written. The tests rely on "me" to find the local player in a
    /// room.
    /// </summary>
    public RoomTests() => Data.applicationUser.UserId = "me";

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static DataCenter Data => GameManager.instance.dataCenter;
    /// <summary>
    /// Puts the room on one line so that a single comparison covers it: "7 host an seat 1, 0=1 3=2
    /// 4=7, an me" means room 7 hosted by an, the local player on seat 1, three custom properties,
    /// and the players present. A star marks the local player as host.
    /// </summary>
    private static string Seen => Api.Room is not { } room ? "none" : $"{room.RoomId} host {room.MasterClientRoom?.UserUnit.UserId}{(Api.IsMasterClient ? "*" : "")} seat {Api.LocalPlayer!.PlayerId}{(Api.IsLooker ? " watching" : "")}, " +
        $"{string.Join(' ', room.CustomRoomProperties!.Select(static p => $"{p.Key}={p.Value}"))}, {string.Join(' ', room.ClientsRoom.Keys)}";

    /// <summary>
    /// The answer for a room the player has just made: it names no seats, host or own seat, so the
    /// client has to put itself in as host on seat 0.
    /// </summary>
    private static Map Alone => new()
    {
        [RoomKey.RoomId] = 7,
        [RoomKey.RoomName] = "Random",
        [RoomKey.Password] = "",
        [RoomKey.MaxPlayer] = (byte)4,
        [RoomKey.Coin] = 10L,
        [RoomKey.GameType] = (byte)1,
        [RoomKey.CustomRoomProperties] = new Map { [0] = (byte)1 },
        [RoomKey.IsVisible] = true,
        [RoomKey.IsOpen] = true,
        [RoomKey.IsStartGame] = false,
    };

    /// <summary>
    /// The answer for a room with others in it. A seat row holds user id, seat number and a flag;
    /// the copy keeps the entries of Alone and adds three.
    /// </summary>
    private static Map Company => new(Alone)
    {
        [RoomKey.Seats] = new object?[] { new object?[] { "an", (byte)0, true }, new object?[] { "me", (byte)1, false } },
        [RoomKey.MasterClient] = "an",
        [RoomKey.Seat] = (byte)1,
    };

    [AvaloniaFact]
    public void Each_way_into_a_room_reads_its_own_answer()
    {
        // A watcher is missing from the seats. His seat number 0 is also an's, so only the
        // IsLooker entry tells the two apart.
        Map watching = new(Company) { [RoomKey.Seats] = new object?[] { new object?[] { "an", (byte)0, true } }, [RoomKey.Seat] = (byte)0, [RoomKey.IsLooker] = true };
        (OperationCode Code, Map Told, short Result, string Room)[] cases =
        [
            (OperationCode.CreateRoom, Alone, 5, "none"),
            (OperationCode.CreateRoom, Alone, 0, "7 host me* seat 0, 0=1, me"),
            (OperationCode.JoinRoom, new(Company) { [64] = (byte)2, [65] = (byte)7 }, 0, "7 host an seat 1, 0=1 3=2 4=7, an me"),
            (OperationCode.JoinRoom, watching, 0, "7 host an seat 0 watching, 0=1, an"),
            (OperationCode.JoinOrCreateRoom, new(Alone) { [RoomKey.IsLooker] = false }, 0, "7 host me* seat 0, 0=1, me"),
            (OperationCode.JoinOrCreateRoom, Company, 0, "7 host an seat 1, 0=1, an me"),
            (OperationCode.MatchMakingVer2, Company, 0, "7 host an seat 1, 0=1, an me"),
            (OperationCode.LeaveRoomVer2, [], 26, "7 host an seat 1, 0=1, an me"),
            (OperationCode.LeaveRoomVer2, [], 0, "none"),
        ];
        // The rows build on each other: the refused leave, result 26, must keep the room entered
        // by the row before it, and the last row empties it. JoinOrCreateRoom appears with both
        // kinds of answer, because it may end in a new room or in one with others.
        foreach (var (code, told, result, room) in cases)
        {
            Ask(code);
            server.Reply(code, result, told);
            // A refusal by result, such as 5 or 26, still comes through the success callback, and
            // exactly once.
            Assert.Equal($"{code} {result}", Assert.Single(log));
            Assert.Equal(room, Seen);
            log.Clear();
        }
    }

    [AvaloniaFact]
    public void A_malformed_room_leaves_the_player_where_he_is_and_ends_as_a_failure()
    {
        Ask(OperationCode.JoinRoom);
        server.Reply(OperationCode.JoinRoom, 0, Company);
        string before = Seen;
        log.Clear();
        // Makes one map for each required key by leaving it out: 13 keys less name and password
        // give 11. The twelfth is complete but carries the text "true" where a seat needs a bool.
        var broken = Company.Keys.Except([RoomKey.RoomName, RoomKey.Password]).Select(static key => new Map(Company.Where(p => p.Key != key)))
            .Append(new(Company) { [RoomKey.RoomId] = 9, [RoomKey.Seats] = new object?[] { new object?[] { "binh", (byte)0, "true" } } }).ToArray();
        foreach (var told in broken)
        {
            Ask(OperationCode.JoinRoom);
            server.Reply(OperationCode.JoinRoom, 0, told);
            // The twelfth map names room 9 and binh, so a room that was replaced before its seats
            // had been checked would show here.
            Assert.Equal(before, Seen);
        }

        Assert.Equal(Enumerable.Repeat("JoinRoom failed", broken.Length), log);
    }

    [AvaloniaFact]
    public void Waiting_for_a_match_ends_however_it_ends()
    {
        // Logs each change of the waiting state, which makes its order relative to the request's
        // callback visible.
        Data.OnUpdateMatchMaking = () => log.Add($"matching {Data.IsMatching}");
        Ask(OperationCode.MatchMakingVer2);
        server.Reply(OperationCode.MatchMakingVer2, (short)RoomErrorCode.WaitingMatching);
        Api.CancelMatchMaking();
        // Result 2 is no success, and the waiting ends all the same.
        server.Reply(OperationCode.CancelMatchMaking, 2);
        Assert.Equal(["matching True", "MatchMakingVer2 24", "matching False"], log);
        log.Clear();
        Ask(OperationCode.MatchMakingVer2, retryTime: 2);
        // The first of two tries runs out after about 20 seconds. The waiting is reported as
        // ended, but the caller hears nothing yet because the second try is on its way.
        server.Pass(20.5);
        Assert.Equal(["matching False"], log);
        // Both tries are still queued at the server's end. This reply takes the first one, whose
        // time is over, and is dropped; the next reply reaches the live try, so "matching True"
        // appears once.
        server.Reply(OperationCode.MatchMakingVer2, 24);
        server.Reply(OperationCode.MatchMakingVer2, 24);
        Assert.Equal(["matching False", "matching True", "MatchMakingVer2 24"], log);
    }

    [AvaloniaFact]
    public void Ready_follows_the_answer_and_tells_every_failure()
    {
        Ask(OperationCode.JoinRoom);
        server.Reply(OperationCode.JoinRoom, 0, Company);
        log.Clear();
        (short Result, bool IsReady, ErrorCode Error, string Told)[] cases =
        [
            (3, true, ErrorCode.Ok, "Ready 3 False"), (0, true, ErrorCode.Ok, "Ready 0 True"), (0, false, ErrorCode.Ok, "Ready 0 False"),
            (0, true, ErrorCode.OperationInvalid, "Ready failed False"), (0, true, ErrorCode.OperationNotAuthorized, "Ready failed False"),
        ];
        // The state carries over from row to row: result 3 leaves it False, result 0 takes the
        // value from the answer, and both errors leave it False although their answers say true.
        foreach (var (result, isReady, error, told) in cases)
        {
            Ask(OperationCode.Ready);
            server.Reply(OperationCode.Ready, result, new() { [RoomKey.IsReady] = isReady }, error);
            Assert.Equal(told, $"{log[^1]} {Api.LocalPlayer!.IsReady}");
        }
    }

    [AvaloniaFact]
    public void The_lobby_lists_what_the_server_lists()
    {
        // The length cuts columns off the end: 11 is a full row, and 8 lacks the number of
        // watchers, the rank type and the flag for showing the table.
        object?[] Row(int id, int length) => new object?[] { id, "Random", null, (byte)4, (byte)2, 10L, true, null, (byte)3, (byte)1, false }[..length];
        // Counts by HasExists and not by the length of the list, because records are reused and
        // may outlive the rooms they described.
        Api.OnRecvRoomList = () => log.Add($"list {Api.RoomInLobby.Count(static r => r.HasExists)}");
        void List(short result, object?[] rows)
        {
            Ask(OperationCode.GetListRoom);
            server.Reply(OperationCode.GetListRoom, result, new() { [RoomKey.Rooms] = rows });
        }

        // The null row is skipped, which leaves two rooms.
        List(0, [Row(1, 11), null, Row(3, 11)]);
        var first = Api.RoomInLobby[0];
        Assert.Equal((1, 2, 3, TableRankType.Newbie, false, true), (first.RoomId, first.CurrentPlayerCount, first.CurrentLookerCount, first.tableRankType, first.CanShowInTableList, first.IsOpen));
        List(0, [Row(4, 8)]);
        // The same record now describes room 4. The short row leaves watchers and rank at their
        // former values, while CanShowInTableList goes back to true.
        Assert.Equal((4, 3, TableRankType.Newbie, true), (first.RoomId, first.CurrentLookerCount, first.tableRankType, first.CanShowInTableList));
        List(5, []);
        List(0, [Row(5, 8), Row(6, 7)]);
        // A row of seven columns is too short and fails the whole answer. Room 4 is still in
        // place, so the good row 5 before it was not applied either.
        Assert.Equal(4, first.RoomId);
        // Of 6000 rows, 5000 end up as existing rooms.
        List(0, [.. Enumerable.Range(0, 6000).Select(i => Row(i, 8))]);
        List(0, []);
        // For a list that was taken over, the list event comes before the request's callback; a
        // refused or unreadable one raises no list event.
        Assert.Equal(
            ["list 2", "GetListRoom 0", "list 1", "GetListRoom 0", "GetListRoom 5", "GetListRoom failed", "list 5000", "GetListRoom 0", "list 0", "GetListRoom 0"], log);
        log.Clear();
        Ask(OperationCode.GetListRoom);
        server.Reply(OperationCode.GetListRoom, error: ErrorCode.OperationInvalid);
        // With an error code neither callback runs and the list is not reported.
        Assert.Empty(log);
    }

    [AvaloniaFact]
    public void A_player_is_looked_up_once_and_everybody_shares_the_record()
    {
        Data.BlockItemDic["an"] = new() { UserId = "an" };
        Data.OnUpdateBlockDic = () => log.Add($"blocked {Data.BlockItemDic["an"].UserRole}");
        // Returns a record at once and fills it when the answer comes. The second call gets the
        // same object and sends nothing, which the empty TakeAll below confirms.
        var an = Api.GetUserUnitFromUserId("an");
        Assert.Same(an, Api.GetUserUnitFromUserId("an"));
        server.Reply(OperationCode.GetUserUnitByUserId, 0, new()
        {
            [Key.DisplayName] = "An",
            [Key.UserRole] = "GameMaster",
            [Key.UserTitle] = (byte)4,
            [Key.AvatarFrame] = (byte)5,
            [Key.UserVip] = new Map { [Key.Exp] = 6 },
            [Key.UserCurrency] = new Map { [Key.Coin] = 7L },
        });
        // Text and bytes become an enum and ints: "GameMaster" is read by name, and the coins
        // arrive as a long.
        Assert.Equal(("An", UserRole.GameMaster, 4, 5, 6, 7), (an.DisplayName, an.UserRole, an.UserTitle, an.AvatarFrame, an.UserVip.Exp, an.UserCurrency.Coin));
        server.Step(5);
        Assert.Empty(server.TakeAll());

        // A refused profile tells nothing; one that lacks the title takes it away.
        UserBase? profile = null;
        Api.GetUserBaseFromUserId("an", true, p => profile = p);
        server.Reply(OperationCode.GetUserBaseByUserId, 1);
        Assert.Equal((null, "An", 7), (profile, an.DisplayName, an.UserCurrency.Coin));
        // The same request would be held back within two seconds of the last one, so the test
        // waits a little longer before repeating it.
        server.Pass(2.1);
        Api.GetUserBaseFromUserId("an", true, p => profile = p);
        server.Reply(OperationCode.GetUserBaseByUserId, 0, new()
        {
            [Key.DisplayName] = "An 2",
            [Key.UserStatistic] = new Map { [Key.MMR] = 8, [Key.RankMMR] = 9 },
            [Key.UserCurrency] = new Map { [Key.Coin] = 10L, [Key.Gem] = 11 },
        });
        Assert.Equal((8, 9, "an"), (profile!.UserStatistic.MMR, profile.UserStatistic.RankMMR, profile.UserId));
        // Of the entries missing in this answer, only the title falls back to 0; frame and role
        // keep their values.
        Assert.Equal(("An 2", 0, 5, 10, 11, UserRole.GameMaster), (an.DisplayName, an.UserTitle, an.AvatarFrame, an.UserCurrency.Coin, an.UserCurrency.Gem, an.UserRole));
        // The entry in the block list took over the role when the first answer came, and the later
        // profile did not report it again.
        Assert.Equal(["blocked GameMaster"], log);

        // After half an hour the record is asked for again; a failure lets the next one try anew.
        GameManager.instance.gameCache.userUnitCache["an"].SetTimeOut(-1);
        Assert.Same(an, Api.GetUserUnitFromUserId("an"));
        server.Reply(OperationCode.GetUserUnitByUserId, error: ErrorCode.OperationInvalid);
        // Still the same object after expiry and failure, so whoever holds it sees "An 3" without
        // asking again.
        Assert.Same(an, Api.GetUserUnitFromUserId("an"));
        server.Reply(OperationCode.GetUserUnitByUserId, 0, new() { [Key.DisplayName] = "An 3" });
        Assert.Equal("An 3", an.DisplayName);
    }

    [AvaloniaFact]
    public void Friends_are_found_where_they_are()
    {
        foreach (string id in new[] { "an", "binh", "chi", "dan" })
        {
            Data.FriendDic[id] = new() { UserId = id };
        }

        // Statuses are matched to the ids by place. The second one belongs to the stranger, who is
        // no friend, and is dropped; binh gets the third and chi the fourth. Nothing is left for
        // dan, who reads as offline.
        Api.GetUserOnlineStatus(["an", "stranger", "binh", "chi", "dan"], r => log.Add($"answer {r.Result}"));
        server.Reply(OperationCode.GetUserOnlineStatus, 0, new()
        {
            [Key.OnlineStatuses] = new object?[]
            {
                new object?[] { (byte)0, 9L }, new object?[] { (byte)1 }, new object?[] { (byte)2, 7, "p", (byte)1, (byte)0, 10L, true }, new object?[] { (byte)1 },
            },
        });
        Assert.Equal(
            ["Offline 9 0", "OnlineInRoomAsPlayer 0 7", "OnlineNotInRoom 0 0", "Offline 0 0"],
            Data.FriendDic.Values.Select(static f => $"{f.UserOnlineStatus.OnlineStatus} {f.UserOnlineStatus.TsLastSeen} {f.UserOnlineStatus.RoomId}"));
        var binh = Data.FriendDic["binh"].UserOnlineStatus;
        // A friend in a room brings the details of that room along, here its password, mode, coins
        // and rank flag.
        Assert.Equal(("p", ThirteenCardGameMode.CardCountMode, 10, true), (binh.Password, binh.GameMode, binh.Coin, binh.IsRank));
        Assert.Equal(["answer 0"], log);
    }

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Starts the call that belongs to the code and logs its end as "code result" or "code failed".
    /// A code without a case of its own falls through to match making, the only call that uses
    /// retryTime, so a new operation needs its own case.
    /// </summary>
    private void Ask(OperationCode code, int retryTime = 1)
    {
        void Answered(CustomOperationResponse r) => log.Add($"{code} {r.Result}");
        void Failed(CustomOperationResponse? r) => log.Add($"{code} failed");
        switch (code)
        {
            case OperationCode.JoinRoom:
                Api.JoinRoom(7, "", false, Answered, Failed);
                break;
            case OperationCode.LeaveRoomVer2:
                Api.LeaveRoomVer2(Answered, Failed);
                break;
            case OperationCode.Ready:
                Api.Ready(Answered, Failed);
                break;
            case OperationCode.GetListRoom:
                Api.GetListRoom(GameRoomType.Velmora, 0, 5000, 0, long.MaxValue, true, Answered, Failed);
                break;
            case OperationCode.CreateRoom:
                Api.CreateRoom("Random", "", 4, true, true, 10, [], GameRoomType.Velmora, Answered, Failed);
                break;
            case OperationCode.JoinOrCreateRoom:
                Api.JoinOrCreateRoom("Random", "", 4, true, true, 10, [], GameRoomType.Velmora, Answered, Failed);
                break;
            default:
                Api.MatchMaking("Random", "", 4, true, true, 10, [], GameRoomType.Velmora, Answered, Failed, retryTime);
                break;
        }
    }
}
