/*
 * Feeds events into the client as raw maps of byte keys and checks what becomes of the room, the
 * friends, the mail and the seasons. SendEvent delivers a map, the handlers set in the constructor
 * and in some tests write to the shared log, and the tests compare that log and the client's state
 * with what is expected. Outside Table the events use bare numbers as keys, so a changed constant
 * in the client shows up as a failure. The rows of a case table run in order on one client, each
 * starting from what the rows before it left.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>What the server tells unasked, in the forms in which it travels.</summary>
public sealed class EventTests : IDisposable
{
    /// <summary>
    /// The loops clear it before each event, so an entry belongs to the event just sent. An
    /// expected empty string means that none of the handlers set here was called.
    /// </summary>
    private readonly List<string> log = [];
    private readonly PlayedServer server = new();

    public EventTests()
    {
        // This id decides which seat is the player's own and whose join is passed over. The clock
        // value on the next line is the base for the last-seen time that is checked further down.
        Data.applicationUser.UserId = "me";
        Data.SetCurrentMillitime(5_000_000);
        Ground.Use(server.Stage);
        Api.OnPlayerJoinRoom = s => log.Add($"join {s.UserUnit.UserId}");
        Api.OnPlayerLeaveRoom = s => log.Add($"leave {s.UserUnit.UserId}");
        Api.OnMasterClientSwitch = s => log.Add($"host {s.UserUnit.UserId}");
        Api.OnPlayerReady = s => log.Add($"ready {s.UserUnit.UserId} {s.IsReady}");
        // InRoom is read inside the callback and so shows whether the room is already gone by
        // then: it is after a kick and after leaving, but not yet when the room is destroyed.
        Api.OnMasterClientKick = r => log.Add($"kick {r} {Api.InRoom}");
        Api.OnRoomInfoChange = () => log.Add("info");
        // Counts the entries of the properties map itself, so two properties under the one key 30
        // log 2.
        Api.OnCustomRoomPropertiesChange = p => log.Add($"properties {p.Parameters.Count}");
        Api.OnStartGame = e => log.Add($"start {e.Parameters.Count}");
        Api.OnUpdateGame = e => log.Add($"update {e.Parameters.Count}");
        Api.OnBlockTwo = e => log.Add($"two {e.Parameters.Count}");
        Api.OnEndGame = e => log.Add($"end {e.Parameters.Count}");
        Api.OnSendRPCForRoom = (s, p) => log.Add($"rpc {s.UserUnit.UserId} {p.GetByte(SideMessageKey.Type)}");
        Api.OnRoomVoiceChat = (s, v) => log.Add($"voice {s.UserUnit.UserId} {v?.Length}");
        Api.OnLookerJoinRoom = (id, name) => log.Add($"looker {id} {name}");
        Api.OnLookerLeaveRoom = (id, name) => log.Add($"looker gone {id} {name}");
        Api.OnRoomDestroy = () => log.Add($"destroyed {Api.InRoom}");
        Api.OnLeaveRoom = _ => log.Add($"left {Api.InRoom}");
        // The quotes make an empty id or password visible: an invitation without a single key is
        // still passed on, with empty texts and zero.
        Api.OnInviteJoinRoom = i => log.Add($"invited by '{i.UserId}' {i.DisplayName} to {i.RoomId} '{i.Password}' {i.RoomCustomProperties.Count}");
    }

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static DataCenter Data => GameManager.instance.dataCenter;

    /// <summary>A table of three; the player has seat 2.</summary>
    private static Map Table => new()
    {
        [RoomKey.RoomId] = 7,
        [RoomKey.RoomName] = "Random",
        [RoomKey.Password] = null,
        [RoomKey.MaxPlayer] = (byte)4,
        [RoomKey.Coin] = 5_000_000_000L,
        [RoomKey.GameType] = (byte)1,
        [RoomKey.Seats] = new object?[] { new object?[] { "an", (byte)0, true, true }, new object?[] { "me", (byte)3, true, true }, new object?[] { "binh", (byte)1, false }, new object?[] { null, (byte)3, false } },
        [RoomKey.MasterClient] = "an",
        [RoomKey.Seat] = (byte)2,
        [RoomKey.CustomRoomProperties] = new Map { [0] = (byte)2 },
        [RoomKey.IsVisible] = true,
        [RoomKey.IsOpen] = true,
        [RoomKey.IsStartGame] = true,
    };

    /// <summary>All that a table screen reads of the room.</summary>
    private static string Seen => Api.Room is not { } room ? "none" :
        $"{room.RoomId} {room.RoomName} {room.MaxPlayer} {room.Coin} {(room.IsStartGame ? "plays" : "waits")} {room.CurrentLookerCount}+{room.MaxLooker}; host {room.MasterClientRoom?.UserUnit.UserId}; " +
        $"{string.Join(' ', room.CustomRoomProperties!.OrderBy(static p => p.Key).Select(static p => $"{p.Key}={p.Value}"))}; " +
        string.Join(' ', room.ClientsRoom.Select(static c => $"{c.Key}{c.Value.PlayerId}{(c.Value.IsStartGame ? "!" : "")}{(c.Value.IsReady ? "+" : "")}{(c.Value == Api.LocalPlayer ? "*" : "")}"));

    /// <summary>
    /// Walks one room through joins, a new host, play, lookers and its end. The order of the rows
    /// counts: "an" must have left before the message from "an" is ignored, and the room must be
    /// gone before "ready" finds nobody. Property changes are merged, and a null removes its key:
    /// 3=1 and 0=null told to a room with 0=2 leave only 3=1.
    /// </summary>
    [AvaloniaFact]
    public void A_room_changes_as_it_is_told()
    {
        // Table lists "me" with seat 3 and both flags set, yet the room shows me2 without them:
        // the player's own seat comes from RoomKey.Seat. The entry with a null id adds nobody, and
        // the one of "binh" gets by without its last flag.
        server.SendEvent(EventCode.OnMatchingOk, Table);
        // In Seen, ! marks who plays, + who is ready and * the player's own seat. The stake is too
        // large for an int on purpose of the check: it must come through as a long.
        Assert.Equal("7 Random 4 5000000000 plays 0+0; host an; 0=2; an0!+ me2* binh1", Seen);
        (EventCode Code, Map Told, string Raised, string Room)[] cases =
        [
            (EventCode.OnPlayerJoinRoom, new() { [20] = "me", [69] = (byte)3, [70] = true }, "", "an0!+ me2* binh1"),
            (EventCode.OnPlayerLeaveRoom, new() { [20] = "nobody" }, "", "an0!+ me2* binh1"),
            (EventCode.OnPlayerReady, new() { [20] = "binh", [70] = true }, "ready binh True", "an0!+ me2* binh1+"),
            (EventCode.OnPlayerJoinRoom, new() { [20] = "chi", [69] = (byte)3, [70] = true }, "join chi", "an0! me2* binh1 chi3+"),
            (EventCode.OnPlayerLeaveRoom, new() { [20] = "an" }, "leave an", "me2* binh1 chi3"),
            (EventCode.OnMasterClientSwitch, new() { [28] = "binh" }, "host binh", "host binh"),
            (EventCode.OnRoomInfoChange, new() { [21] = 8, [22] = "New", [23] = "p", [24] = (byte)2, [31] = false, [32] = true, [25] = 9L }, "info", "8 New 2 9 plays"),
            (EventCode.OnCustomRoomPropertiesChange, new() { [30] = new Map { [3] = (byte)1, [0] = null } }, "properties 2", "; 3=1;"),
            (EventCode.OnCustomRoomPropertiesChange, new() { [30] = new Map { [3] = null, [1] = (byte)0 } }, "properties 2", "; 1=0;"),
            (EventCode.OnEndGame, new() { [47] = 1 }, "end 1", " waits "),
            (EventCode.OnStartGame, new() { [37] = 1, [41] = 2 }, "start 2", " plays "),
            (EventCode.OnUpdateGame, new() { [41] = 2 }, "update 1", " plays "),
            (EventCode.OnBlockTwo, new() { [48] = 2 }, "two 1", " plays "),
            (EventCode.OnSendRPCForRoom, new() { [20] = "binh", [30] = new Map { [20] = (byte)1 } }, "rpc binh 1", ""),
            (EventCode.OnSendRPCForRoom, new() { [20] = "an", [30] = new Map { [20] = (byte)1 } }, "", ""),
            (EventCode.OnVoiceChat, new() { [20] = (byte)1, [21] = new short[] { 1, 2 }, [22] = "binh" }, "voice binh 2", ""),
            (EventCode.OnVoiceChat, new() { [20] = (byte)0, [21] = null, [22] = "binh" }, "", ""),
            (EventCode.OnLookerJoinRoom, new() { [20] = "dan", [58] = "Dan", [60] = (byte)1 }, "looker dan Dan", " 1+0;"),
            (EventCode.OnLookerLeaveRoom, new() { [20] = "dan", [60] = (byte)0 }, "looker gone dan ", " 0+0;"),
            (EventCode.OnRecvRoomList, [], "", "me2*"),
            (EventCode.OnSpecialWeekendDealUpdate, [], "", "me2*"),
            (EventCode.OnRoomDestroy, [], "destroyed True", "none"),
            (EventCode.OnPlayerReady, new() { [20] = "binh", [70] = true }, "", "none"),
            (EventCode.OnMatchingOk, Table, "", "an0!+"),
            (EventCode.OnLeaveRoom, [], "left False", "none"),
            (EventCode.OnMasterClientKick, new() { [56] = (byte)22 }, "kick UserAFK False", "none"),
            (EventCode.OnMasterClientKick, new() { [56] = (byte)27, [202] = 77L }, "kick ServerClose False", "none"),
            (EventCode.OnInviteJoinRoom, new() { [20] = "an", [58] = "An", [21] = 7, [23] = "p", [30] = new Map { [0] = 1 } }, "invited by 'an' An to 7 'p' 1", "none"),
            (EventCode.OnInviteJoinRoom, [], "invited by ''  to 0 '' 0", "none"),
        ];
        // A join and a leave both take readiness back: "an" and "binh" lose their + when "chi"
        // comes in. The newcomer keeps the flag that came with the event, until "an" leaves.
        foreach (var (code, told, raised, room) in cases)
        {
            log.Clear();
            server.SendEvent(code, told);
            Assert.Equal(raised, string.Join(", ", log));
            // Only the part of Seen that the row is about is compared. An empty part fits any
            // room, so the rows for RPCs and voice check the log alone.
            Assert.Contains(room, Seen, StringComparison.Ordinal);
        }

        Assert.Equal(77, Data.TsClose);
        Assert.Null(Api.LocalPlayer);
    }

    /// <summary>Each key of each event is missing once and once of a kind that it never has.</summary>
    [AvaloniaFact]
    public void A_malformed_event_changes_nothing_and_the_next_one_is_heard()
    {
        // A room has to exist first: without one, events about it change nothing anyway, and the
        // test would prove little.
        server.SendEvent(EventCode.OnMatchingOk, Table);
        string before = Seen;
        (EventCode Code, Map Told, byte[] Optional)[] events =
        [
            (EventCode.OnMatchingOk, Table, [RoomKey.RoomName, RoomKey.Password]),
            (EventCode.OnPlayerJoinRoom, new() { [20] = "chi", [69] = (byte)3, [70] = true }, []),
            (EventCode.OnPlayerLeaveRoom, new() { [20] = "an" }, []),
            (EventCode.OnMasterClientSwitch, new() { [28] = "binh" }, []),
            (EventCode.OnRoomInfoChange, new() { [21] = 8, [24] = (byte)2, [31] = false, [32] = true, [25] = 9L }, []),
            (EventCode.OnCustomRoomPropertiesChange, new() { [30] = new Map { [3] = (byte)1 } }, []),
            (EventCode.OnPlayerReady, new() { [20] = "binh", [70] = true }, []),
            (EventCode.OnSendRPCForRoom, new() { [20] = "binh", [30] = new Map() }, []),
            (EventCode.OnLookerJoinRoom, new() { [20] = "dan", [60] = (byte)1 }, []),
            (EventCode.OnFriendUpdate, new() { [25] = (byte)0, [26] = "an" }, []),
            (EventCode.OnReceiveMail, new() { [22] = Mail("m") }, []),
            (EventCode.OnReceiveGifting, new() { [20] = Gift("g") }, []),
            (EventCode.OnServerRepairing, new() { [29] = true, [30] = 5L }, []),
        ];
        foreach (var (code, told, optional) in events)
        {
            // Keys named in Optional are not broken. OnMatchingOk has 13 keys, 2 of them optional,
            // which makes 11 times 3 broken maps.
            foreach (byte key in told.Keys.Except(optional))
            {
                // Three breakages for each key: absent, a double in its place, and an array that
                // holds a double. The maps are copies, so the sound one stays whole for the next
                // key.
                foreach (var broken in new[] { new Map(told.Where(p => p.Key != key)), new Map(told) { [key] = 1.5 }, new Map(told) { [key] = new object?[] { 1.5 } } })
                {
                    log.Clear();
                    server.SendEvent(code, broken);
                    // Both halves are needed: Seen catches a room that was changed halfway before
                    // the bad key was met, the log a callback that was raised all the same.
                    Assert.True(before == Seen && log.Count == 0, $"{code} without a sound key {key}: {Seen} {string.Join(", ", log)}");
                }
            }
        }

        // These lists are not part of Seen and have no handler in this test, so they are checked
        // by their counts.
        Assert.Equal((0, 0, 0), (Data.FriendDic.Count, Data.MailItems.Count, Data.GiftingItems.Count));
        server.SendEvent(EventCode.OnPlayerReady, new() { [20] = "binh", [70] = true });
        Assert.Equal(["ready binh True"], log);
    }

    [AvaloniaFact]
    public void Friends_mail_gifts_and_news_come_in_once()
    {
        var badges = NotificationManager.instance;
        // The badge is read inside the callback, so it must be counted before the callback is
        // raised. It rises with the two new names and stays at 2 when status 3 removes "an".
        Data.OnUpdateFriendDic = () => log.Add($"friends {string.Join(' ', Data.FriendDic.Select(static f => $"{f.Key}:{f.Value.Status}"))} badge {badges.FriendCount}");
        Data.OnUpdateMailItems = () => log.Add($"mails {Data.MailItems.Count}");
        Data.OnUpdateGiftingItems = () => log.Add($"gifts {Data.GiftingItems.Count}");
        Data.OnUpdateNewsMessageItem = () => log.Add($"news {string.Join(' ', Data.NewsMessageItemLst.Select(static n => n.NewsId + n.Name))}");
        // Stands for a player found by search who is not yet a friend. When the server names this
        // id, the same object has to go into FriendDic with CanDelete turned on, not a new one.
        var found = new FriendItem { UserId = "binh", CanDelete = false };
        Data.FriendsFind.Add(found);
        (EventCode Code, Map Told, string Raised)[] cases =
        [
            (EventCode.OnFriendUpdate, new() { [25] = (byte)2, [26] = "an" }, "friends an:NotAccept badge 1"),
            (EventCode.OnFriendUpdate, new() { [25] = (byte)0, [26] = "binh" }, "friends an:NotAccept binh:Ok badge 2"),
            (EventCode.OnFriendUpdate, new() { [25] = (byte)3, [26] = "an" }, "friends binh:Ok badge 2"),
            (EventCode.OnFriendUpdate, new() { [25] = (byte)3, [26] = "nobody" }, "friends binh:Ok badge 2"),
            (EventCode.OnReceiveMail, new() { [22] = Mail("m") }, "mails 1"),
            (EventCode.OnReceiveMail, new() { [22] = Mail("m") }, ""),
            (EventCode.OnReceiveMail, new() { [22] = Mail("n")[..9] }, "mails 2"),
            (EventCode.OnReceiveGifting, new() { [20] = Gift("g") }, "gifts 1"),
            (EventCode.OnReceiveGifting, new() { [20] = Gift("g")[..12] }, ""),
            (EventCode.OnReceiveGifting, new() { [20] = Gift("h")[..12] }, "gifts 2"),
            (EventCode.OnNews, [], ""),
            (EventCode.OnNews, new() { [28] = Array.Empty<object?>() }, ""),
            (EventCode.OnNews, new() { [28] = new object?[] { News("a", "1"), null, News("b", "1") } }, "news a1 b1"),
            (EventCode.OnNews, new() { [28] = new object?[] { News("b", "2"), News("c", "2")[..7] } }, ""),
            (EventCode.OnNews, new() { [28] = new object?[] { News("b", "2") } }, "news a1 b2"),
        ];
        // Mail and gifts are told apart by id, so a second "m" or "g" raises nothing. News is
        // merged by id: a later "b" replaces the old one while "a" stays. A null among the news is
        // skipped, but an entry with 7 of its 8 fields keeps the whole list from being announced.
        foreach (var (code, told, raised) in cases)
        {
            log.Clear();
            server.SendEvent(code, told);
            Assert.Equal(raised, string.Join(", ", log));
        }

        Assert.Same(found, Data.FriendDic["binh"]);
        Assert.True(found.CanDelete);
        // The question for the online status names the accepted friend alone; "an", who was not
        // accepted and then removed, is not in it.
        Assert.Equal(["binh"], Assert.IsType<string[]>(server.Reply(OperationCode.GetUserOnlineStatus)[Key.UserIds]));
        var mail = Data.MailItems[0];
        Assert.Equal(("staff", true, false, 9L, "text", "title", true, "{}"), (mail.UserId, mail.IsRead, mail.IsRecv, mail.TsSend, mail.Content, mail.Title, mail.IsLocalization, mail.Replaces[0]));
        Assert.Equal([new Gift(GiftType.Gem, 5)], mail.Gifts);
        Assert.Equal((false, 0), (Data.MailItems[1].IsLocalization, Data.MailItems[1].Replaces.Length));
        var gift = Data.GiftingItems[0];
        Assert.Equal((3, "an", 2, "card", "small", ""), (gift.GiftId, gift.FriendUserId, gift.Season, gift.CardName, gift.SmallCardName, Data.GiftingItems[1].CardName));
        Assert.Equal([new Gift(GiftType.Gem, 5)], gift.Gifts);
    }

    /// <summary>
    /// The reply fills the unit that was asked for, and the event changes that same object, so one
    /// reference serves all the checks. An unknown role such as "emperor" voids the whole event,
    /// the new name included. An id that is not cached is not added, and an event without key 20
    /// changes nobody.
    /// </summary>
    [AvaloniaFact]
    public void Other_players_change_only_where_they_are_known()
    {
        var an = Api.GetUserUnitFromUserId("an");
        server.Reply(OperationCode.GetUserUnitByUserId, 0, new() { [Key.DisplayName] = "An", [Key.UserTitle] = (byte)1, [Key.IsOnline] = true });
        server.SendEvent(EventCode.OnOtherPlayerInfomationChange, new() { [20] = "an", [21] = "An 2", [122] = 3, [25] = 4, [24] = "moderazor", [22] = new Map { [39] = (byte)0, [40] = "5" }, [144] = false });
        Assert.Equal(("An 2", 3, 4, UserRole.Moderazor, "5", false), (an.DisplayName, an.AvatarFrame, an.UserTitle, an.UserRole, an.UserAvatar.Value, an.IsOnline));
        // Neither the reply nor the event carries this time, so it comes from the client's clock,
        // with 10,000 ms to spare for what passes meanwhile.
        Assert.InRange(an.TsLastSeen, 5_000_000, 5_010_000);
        server.SendEvent(EventCode.OnOtherPlayerInfomationChange, new() { [20] = "an", [21] = "An 3", [24] = "emperor" });
        server.SendEvent(EventCode.OnOtherPlayerInfomationChange, new() { [20] = "binh", [21] = "Binh" });
        server.SendEvent(EventCode.OnOtherPlayerInfomationChange, new() { [21] = "Nobody" });
        Assert.Equal("An 2", an.DisplayName);
        Assert.False(GameManager.instance.gameCache.userUnitCache.ContainsKey("binh"));
    }

    [AvaloniaFact]
    public void Seasons_begin_and_end_as_the_server_says()
    {
        Api.OnTournamentUpdate = () => log.Add("tournament");
        Api.OnKrostelUpdate = () => log.Add("hunt");
        Api.OnMilestoneRewardsUpdate = _ => log.Add("milestones");
        Api.OnGiftingEventUpdate = () => log.Add("gifting");
        Data.OnUpdateGiftingItems = () => log.Add("gifts");
        Api.OnNewYearChallengesUpdate = _ => log.Add("new year");
        Api.OnEventSpendGemsUpdate = _ => log.Add("spend gems");
        Api.OnRankUpdate = () => log.Add("rank");
        // Starts out set, so that the rows can tell two cases apart: broken JSON under key 217
        // keeps it, an update without that key clears it to null.
        Data.playerDataNewYear = new();
        (EventCode Code, Map Told, string Raised, Func<object> Is, object Value)[] cases =
        [
            (EventCode.OnTournamentUpdate, new() { [32] = 300, [34] = 200, [42] = 5, [25] = 1L }, "tournament", () => (Data.TotalCoin, Data.OldTotalCoin, Data.Tournament.Season), (300L, 200L, 5)),
            (EventCode.OnTournamentUpdate, new() { [59] = 5_000_000_000L, [32] = 1 }, "tournament", () => (Data.TotalCoin, Data.OldTotalCoin, Data.Tournament.Watch), (5_000_000_000L, 200L, 1L)),
            (EventCode.OnTournamentUpdate, new() { [42] = 6, [36] = "many" }, "", () => Data.Tournament.Season, 5),
            (EventCode.OnRankUpdate, new() { [41] = true, [47] = 9 }, "rank", () => (Data.Rank.IsRepairing, Data.TimerForOneEnergy, Data.Tournament.IsRepairing), (true, 9, false)),
            (EventCode.OnGiftingEventUpdate, new() { [58] = 100L }, "gifting, gifts", () => Data.GiftingEvent.Final, 900_100L),
            (EventCode.OnKrostelUpdate, new() { [30] = true }, "hunt", () => (Data.Krostel.IsInit, Data.milestionRewardsData.pigCount), (true, 0)),
            (EventCode.OnKrostelUpdate, new() { [220] = """{"pigCount":4,"listMilestoneClaimed":[{"id":1,"time":2}]}""" }, "milestones, hunt", () => (Data.milestionRewardsData.pigCount, Data.milestionRewardsData.listMilestoneClaimed[0].time), (4, 2L)),
            (EventCode.OnKrostelUpdate, new() { [42] = 3, [220] = """{"pigCount":5,"listMilestoneClaimed":null}""" }, "", () => (Data.milestionRewardsData.pigCount, Data.Krostel.Season), (4, 0)),
            (EventCode.OnNewYearChallengesUpdate, new() { [217] = "{" }, "", () => Data.playerDataNewYear != null, true),
            (EventCode.OnNewYearChallengesUpdate, new() { [68] = 7L }, "new year", () => (Data.playerDataNewYear == null, Data.NewYearChallenges.Start), (true, 7L)),
            (EventCode.OnEventSpendGems, new() { [219] = """{"todaySpendGems":6,"tiers":[]}""" }, "spend gems", () => Data.playerDataEventSpendGems!.todaySpendGems, 6),
            (EventCode.OnServerClose, new() { [238] = 60, [202] = 8L }, "", () => (Data.EstimateMaintenanceTimeInSeconds, Data.TsClose), (60, 8L)),
            (EventCode.OnServerClose, [], "", () => (Data.EstimateMaintenanceTimeInSeconds, Data.TsClose), (0, 8L)),
            (EventCode.OnUpdateFreeSpinAmountVipWheel, new() { [206] = 2 }, "", () => Data.applicationUser.FreeSpinAmountVipWheel, 2),
            (EventCode.OnEveryMinute, new() { [20] = 9_000_000L }, "", () => Data.CurrentMillitime / 1000, 9_000L),
            (EventCode.OnEveryMinute, [], "", () => Data.CurrentMillitime / 1000, 9_000L),
        ];
        // One bad value voids the event: season 6 is not taken when key 36 holds a text, nor
        // season 3 when the claimed list is null. A tournament update leaves alone what it does
        // not name. For TotalCoin key 59 wins over key 32, so 5,000,000,000 stands and not 1.
        // GiftingEvent.Final comes out 900,000 above the 100 told under key 58.
        foreach (var (code, told, raised, actual, value) in cases)
        {
            log.Clear();
            server.SendEvent(code, told);
            Assert.Equal(raised, string.Join(", ", log));
            // Read only now, after the event. The clock rows divide by 1000 because the clock may
            // run on by some milliseconds before it is read.
            Assert.Equal(value, actual());
        }
    }

    [AvaloniaFact]
    public void A_lost_match_is_told_only_away_from_a_table()
    {
        (Data.IsMatching, Data.OnUpdateMatchMaking) = (true, () => log.Add($"matching {Data.IsMatching}"));
        server.SendEvent(EventCode.OnMatchingCancel, []);
        Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
        PopupManager.HideAllPopup();
        // Puts the player at a table, where the second cancel must not cover the room with a
        // message box.
        server.SendEvent(EventCode.OnMatchingOk, Table);
        server.SendEvent(EventCode.OnMatchingCancel, []);
        Assert.Equal(PopupType.ThirteenCardRoom, PopupManager.currentPopup?.popupType);
        // Three events, three entries: the match itself also ends the search, and the callback
        // comes even when the flag was already false.
        Assert.Equal(["matching False", "matching False", "matching False"], log);
    }

    [AvaloniaFact]
    public void A_search_for_opponents_ends_with_the_link()
    {
        // Set by hand, and no cancel event is sent, so it must be the lost link that clears the
        // flag.
        Data.IsMatching = true;
        server.IsDown = true;
        server.Server.Dispose();
        server.Step(2);
        Assert.False(Data.IsMatching);
    }

    [AvaloniaFact]
    public void Tables_that_change_again_at_once_are_asked_for_again()
    {
        // The first request gets no answer before the second event comes. Two requests must still
        // go out: the later event may not be swallowed because one is already under way.
        server.SendEvent(EventCode.OnForceUpdateConfigVersion, []);
        server.SendEvent(EventCode.OnForceUpdateConfigVersion, []);
        server.Pass(0.2);
        Assert.Equal(2, server.TakeAll().Count(static m => m.Code == (byte)OperationCode.GetConfigGame));
    }

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Eleven fields, of which the last two, IsLocalization and Replaces, may be missing: cut to
    /// nine, a mail reads as false and an empty list. An attached gift is a pair of type and
    /// amount, so (1, 5) is five gems.
    /// </summary>
    private static object?[] Mail(string id) => [id, "staff", true, false, false, 9L, "text", new object?[] { new object?[] { (byte)1, 5 } }, "title", true, new[] { "{}" }];

    /// <summary>
    /// Fourteen fields. Cutting to twelve drops the two card names, and CardName then reads as
    /// empty.
    /// </summary>
    private static object?[] Gift(string id) =>
        [id, (byte)3, "an", "hi", 2, 9L, false, false, "item", "name", "bundle", new object?[] { new object?[] { (byte)1, 5 } }, "card", "small"];

    private static object?[] News(string id, string name) => [id, name, "text", (byte)99, (byte)99, (byte)0, false, 9L];
}
