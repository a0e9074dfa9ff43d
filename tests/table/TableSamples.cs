/*
 * Builds table scenes for the samples and for other tests by filling the client's singletons and
 * invoking the events of PhotonNetworkAPI directly, with maps keyed as in a server's message. Sit
 * comes first: it creates the room and its players and opens the table that the other helpers work
 * on. Deal starts a hand, Update tells of a turn and the cards played, and End closes the hand;
 * Play joins Sit, Deal and one Update into a running hand. Seat numbers written as strings serve
 * as user ids throughout, so a sender is found by his seat.
 */
using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>Moments at the table, brought about by what a server tells.</summary>
internal static class TableSamples
{
    /// <summary>
    /// Indexed by seat in Sit, which therefore can fill four seats at most.
    /// </summary>
    private static readonly string[] Names = ["Minh Anh", "Thủy Dương", "Đức Hiếu", "Ngọc Ánh"];
    /// <summary>
    /// The own player's thirteen cards, from the lowest to the highest. Each name must be found in
    /// CustomCard.All, or Ids throws.
    /// </summary>
    private static readonly string[] Hand = ["3S", "4H", "4C", "5D", "6D", "7S", "8H", "9C", "10D", "JH", "QS", "AC", "2H"];

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    internal static ThirteenCardRoomPopup Table => (ThirteenCardRoomPopup)PopupManager.GetPopup(PopupType.ThirteenCardRoom)!;

    /// <summary>
    /// Runs when the module is loaded, before there is any world. Only the delegates are stored
    /// here; each sets up its scene when it is called with a world.
    /// </summary>
    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new Sample("table-1-waiting", static w => Sit(w)),
        new Sample("table-2-dealing", static w =>
        {
            Sit(w);
            Deal();
            // Well short of the 4.5 seconds Play allows for a deal, so the cards are caught on
            // their way.
            w.Pass(1.5);
        }),
        new Sample("table-3-turn", static w =>
        {
            Play(w);
            Table.PressCard(CustomCard.All.First(static c => c.Name == "7S"));
            w.Pass(1.2);
        })
        { Large = true },
        new Sample("table-4-two-beaten", static w =>
        {
            Play(w);
            // An update of type None without plays comes between, so the 2S is not told as an
            // answer to the straights from Play.
            Update(2, ThirteenType.None, [7, 10, 13, 13], [2, 2, 2, 2]);
            Update(1, ThirteenType.ThreePipePairs, [4, 7, 13, 13], [0, 2, 2, 2], (["2S"], 2), (["5S", "5H", "6S", "6H", "7C", "7H"], 3));
            // The amounts continue the coins given in Sit: seat 2 falls from 1,200,000 by 5,000 to
            // 1,195,000, and seat 3 rises from 45,900 by 5,000 to 50,900.
            Api.OnBlockTwo!.Invoke(new(new Map { [RoomKey.BlockedTwo] = new object?[] { new object?[] { (byte)2, -5000L, 1_195_000L }, new object?[] { (byte)3, 5000L, 50_900L, 1, 5 } } }));
        }),
        new Sample("table-5-results", static w =>
        {
            Play(w);
            End(0, 2, 1, 3);
            w.Pass(1.5);
        })
        { Large = true },
        new Sample("table-5-lost", static w =>
        {
            Play(w);
            // Seat 0 is locked here, so End gives it the losing row with the whole hand still
            // held.
            End(5, 0, 1, 2);
            w.Pass(1.5);
        }),
        new("table-5-won-at-once", static w => WinAtOnce(w, 0)) { Wait = 22 },
        new("table-5-lost-at-once", static w => WinAtOnce(w, 2)) { Wait = 22 },
        new Sample("table-6-watching", static w => Sit(w, isLooker: true)),
        new Sample("table-6-staff", static w =>
        {
            Play(w);
            GameManager.instance.dataCenter.applicationUser.UserRole = UserRole.Administrator;
            Table.optionBtn.Press();
        }),
        new Sample("table-7-duel", static w => Sit(w, mode: ThirteenCardGameMode.AnnihilationMode)),
        new Sample("table-8-ranked", static w =>
        {
            Sit(w, isRank: true);
            Deal();
            w.Pass(4);
            End(0, 2, 1, 3);
            w.Pass(2);
        }),
        new Sample("table-8-tournament", static w =>
        {
            Sit(w);
            var (me, player) = (GameManager.instance.dataCenter.applicationUser, Api.LocalPlayer!.UserUnit);
            (me.UserCurrency.PigSkin, player.UserTournamentInfo.Chip, player.UserTournamentInfo.Point) = (5_020, 1_240, 157);
            // Sit fills only the properties 0 and 2, so the play mode is added afterwards and the
            // popup is shown again with it in place.
            Api.Room!.CustomRoomProperties![1] = (byte)ThirteenCardGamePlayMode.Tournament;
            PopupManager.ShowPopup(PopupType.ThirteenCardRoom);
            Deal();
            w.Pass(4);
        }),
        new Sample("table-9-private", static w => Sit(w, players: 2)),
        new("table-9-private-invite", static w =>
        {
            // One friend for each place in the list: two outside any room, one playing and one
            // watching. The sample after this one leaves the step out.
            Befriend(OnlineStatus.OnlineNotInRoom, OnlineStatus.OnlineNotInRoom, OnlineStatus.OnlineInRoomAsPlayer, OnlineStatus.OnlineInRoomAsLooker);
            Sit(w, players: 2);
            Table.inviteFriendInroomController.Show();
        }),
        new("table-9-private-nobody", static w =>
        {
            Sit(w, players: 2);
            Table.inviteFriendInroomController.Show();
        }),
        new("table-side-emoji", static w =>
        {
            Sit(w);
            Table.selectEmojiController.Show();
            SendSide("2", (SideMessageKey.Type, (byte)RPCType.UseEmoji), (SideMessageKey.Set, (byte)0), (SideMessageKey.Id, (short)0));
            w.Pass(0.6);
        }),
        new("table-side-bubbles", TalkAtTable),
        new("table-side-chat", static w =>
        {
            TalkAtTable(w);
            Table.chatBtn.Press();
            w.Pass(0.6);
        }),
        new("table-side-chat-watching", static w =>
        {
            Sit(w, isLooker: true);
            Table.chatBtn.Press();
            w.Pass(0.4);
        }),
        new("table-side-flight", static w => Throw(w, 7, 17, 9)) { Wait = 5 },
        new("table-side-hit", static w => Throw(w, 7, 17, 9)) { Wait = 9, Large = true },
        new("table-side-hit-kind", static w => Throw(w, 2, 13, 16)) { Wait = 10 },
        new("table-side-hit-loud", static w => Throw(w, 6, 15, 11)) { Wait = 9 },
        new("table-side-hit-food", static w => Throw(w, 0, 14, 12)) { Wait = 9 },
        new("table-side-toasts", static w =>
        {
            Sit(w);
            var data = GameManager.instance.dataCenter;
            (data.EventItem.IsInit, data.EventItemNameKey) = (true, "event_item_name");
            Table.krostelUIIngame.Show(3, 128, 12);
            Table.itemFoundInroomController.Show(1, 4);
            var row = IngameManager.instance.configGame.mainAchievementItems[0];
            // The event is invoked without a null check, so somebody must have subscribed by now.
            // That is why the table is opened first.
            row.OnNotifyIngame!();
            w.Pass(1);
        }),
        new("invitation", static w =>
        {
            // Makes "f0" a friend under the same name that the invitation below carries.
            Befriend(OnlineStatus.OnlineInRoomAsPlayer);
            MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
            PopupManager.ShowPopup(PopupType.MainScreen);
            w.Step();
            Api.OnInviteJoinRoom!.Invoke(new("f0", "Thanh Cà Phê", 1024, "", []));
        }));

    /// <summary>The seats 0 to 2 throw something at the next one.</summary>
    private static void Throw(World world, params short[] things)
    {
        Sit(world);
        // Three things make seats 0, 1 and 2 aim at 1, 2 and 3. A fourth would aim at seat 4,
        // which Sit does not fill.
        for (int seat = 0; seat < things.Length; seat++)
        {
            SendSide($"{seat}", (SideMessageKey.Type, (byte)RPCType.ThrowTomato), (SideMessageKey.Id, things[seat]), (SideMessageKey.Target, $"{seat + 1}"));
        }
    }

    /// <summary>
    /// Hands the message to the client as if the player with this id had sent it. He must be in the
    /// room, and no key may occur twice, since ToDictionary throws on a duplicate.
    /// </summary>
    private static void SendSide(string from, params (byte Key, object? Value)[] message) =>
        Api.OnSendRPCForRoom!.Invoke(Api.Room!.ClientsRoom[from], new(message.ToDictionary(static m => m.Key, static m => m.Value)));

    private static void TalkAtTable(World world)
    {
        Sit(world);
        // The lines differ in length, and one holds an emoji mark, so that bubbles of several
        // sizes stand side by side.
        Say("2", "Hi all");
        Say("1", "bài đẹp quá trời {emoji:0,3}");
        Say("0", "Chào cả bàn, hôm nay mình chơi tới khuya luôn nha mọi người");
        Say("3", "gg");
        world.Pass(0.5);
    }

    private static void Say(string from, string text)
    {
        var player = Api.Room!.ClientsRoom[from];
        // The list and the event are fed separately: the one keeps the line for the panel, the
        // other announces it at the table. The count is read before the line is added, so four
        // lines in an empty channel get the times 1, 2, 3 and 4.
        ChatManager.inGameChatChannel.Add(new() { UserId = from, displayName = player.UserUnit.DisplayName, Message = text, TsSend = ChatManager.inGameChatChannel.messages.Count + 1 });
        Api.OnRoomChat!.Invoke(player, text);
    }

    private static void Befriend(params OnlineStatus[] places)
    {
        var data = GameManager.instance.dataCenter;
        // There are four names to choose from, so at most four places can be given.
        for (int i = 0; i < places.Length; i++)
        {
            var friend = new FriendItem { UserId = $"f{i}", Status = FriendStatus.Ok };
            (friend.UserOnlineStatus.OnlineStatus, friend.UserOnlineStatus.GameMode) = (places[i], ThirteenCardGameMode.CardCountMode);
            // Name and picture are set on the unit that the API gives for this id, not on the
            // friend entry.
            var unit = Api.GetUserUnitFromUserId(friend.UserId);
            (unit.DisplayName, unit.UserAvatar.Value) = (new[] { "Thanh Cà Phê", "Bánh Mì Sốt", "Giang Hồ Tứ Xứ", "Mộc Miên" }[i], $"{i + 9}");
            data.FriendDic[friend.UserId] = friend;
        }
    }

    /// <param name="players">With fewer than four it is a private table, except in a duel.</param>
    internal static void Sit(World world, bool isLooker = false, ThirteenCardGameMode mode = ThirteenCardGameMode.BasicMode, bool isRank = false, int players = 4)
    {
        // The own id becomes "0" so that it matches seat 0. A test that has logged in must put its
        // real id back after calling this.
        var me = GameManager.instance.dataCenter.applicationUser;
        (me.UserId, me.IsShowAnnihilation, me.UserEnergy.MaxEnergy) = ("0", true, 100);
        // Visibility follows the players argument, not the number seated: a duel with the default
        // of 4 stays visible although only two sit down. Property 0 holds the mode and 2 whether
        // the game is ranked.
        var room = new Room { RoomId = 1024, MaxPlayer = 4, MaxLooker = 10, CurrentLookerCount = 2, IsVisible = players == 4, Coin = 10_000, CustomRoomProperties = new() { [0] = (byte)mode, [2] = isRank } };
        for (byte i = 0; i < (mode == ThirteenCardGameMode.AnnihilationMode ? 2 : players); i++)
        {
            var user = new UserUnit { UserId = i.ToString(), DisplayName = Names[i], AvatarFrame = new[] { 0, 26, 13, 30 }[i] };
            user.UserAvatar.Value = ((i * 7) + 3).ToString();
            // The results in End and the blocked 2 continue from these amounts, so a change here
            // has to be carried over there.
            user.UserCurrency.Coin = new long[] { 128_450, 86_200, 1_200_000, 45_900 }[i];
            user.UserCurrency.PigSkin = 12;
            room.ClientsRoom[user.UserId] = new(user) { PlayerId = i, IsReady = i == 1 };
        }

        (Api.Room, Api.LocalPlayer, Api.IsLooker) = (room, isLooker ? null : room.ClientsRoom["0"], isLooker);
        // Looked up in the room and not taken from LocalPlayer, which is null for a watcher.
        room.MasterClientRoom = room.ClientsRoom["0"];
        // Shown only now that room, player and watcher flag are set, because the table is opened
        // on them.
        PopupManager.ShowPopup(PopupType.ThirteenCardRoom);
        world.Pass(0.5);
    }

    internal static void Deal()
    {
        Api.Room!.IsStartGame = true;
        // Seat 1 has the turn, so the own player can't play yet. The end of the turn lies 19
        // seconds ahead on the client's clock.
        Api.OnStartGame!.Invoke(new(new Map { [RoomKey.Cards] = Ids(Hand), [RoomKey.Turn] = (byte)1, [RoomKey.TurnEnd] = Now + 19_000, [RoomKey.DealtPlayers] = (byte)4 }));
    }

    internal static void Play(World world)
    {
        Sit(world);
        Deal();
        // Lets the deal run out before the first update comes.
        world.Pass(4.5);
        // Seat 1 played 3-4-5, leaving 13 - 3 = 10 cards, seat 2 went over it with 4-5-6, and the
        // turn is at seat 0. None of the six cards is in Hand.
        Update(0, ThirteenType.Straight, [13, 10, 0, 13], [2, 2, 3, 0], (["3C", "4S", "5C"], 1), (["4D", "5H", "6C"], 2));
        world.Pass(1);
    }

    /// <summary>
    /// Counts and states hold one entry per seat, and a count of 0 is sent as null. Each play
    /// becomes a pair of cards and player, with each card in an array of its own: (["3C", "4S"], 1)
    /// goes out as [[[id of 3C], [id of 4S]], 1].
    /// </summary>
    internal static void Update(byte turn, ThirteenType type, int[] counts, int[] states, params (string[] Cards, byte Player)[] plays) => Api.OnUpdateGame!.Invoke(new(new Map
    {
        [RoomKey.Turn] = turn,
        [RoomKey.TurnEnd] = Now + 11_000,
        [RoomKey.Type] = (byte)type,
        [RoomKey.CardCounts] = counts.Select(static c => c == 0 ? null : (object?)(byte)c).ToArray(),
        [RoomKey.States] = states.Select(static s => (object?)(byte)s).ToArray(),
        [RoomKey.Plays] = plays.Select(static p => (object?)new object?[] { Ids(p.Cards).Select(static id => (object?)new[] { id }).ToArray(), p.Player }).ToArray(),
    }));

    /// <param name="places">Of each seat: 0 to 3, or 5 for a locked player.</param>
    internal static void End(params int[] places)
    {
        Api.Room!.IsStartGame = false;
        // Only the row of seat 0 depends on its place: first gives 128,450 + 10,000 = 138,450 and
        // no cards left, anything else 128,450 - 20,000 = 108,450 and the whole hand. The other
        // rows keep their amounts whatever place is given, for example 86,200 - 5,000 = 81,200 for
        // seat 1.
        Api.OnEndGame!.Invoke(new(new Map
        {
            [RoomKey.DealtPlayers] = (byte)4,
            [RoomKey.Results] = new object?[]
            {
                new object?[] { places[0], places[0] == 0 ? 10_000L : -20_000L, places[0] == 0 ? 138_450L : 108_450L, places[0] == 0 ? [] : Ids(Hand), places[0] == 0 ? 25 : -30, null, 1 },
                new object?[] { places[1], -5000L, 81_200L, Ids("9S", "KD", "2C"), -10 },
                new object?[] { places[2], 5000L, 1_205_000L, Array.Empty<object?>(), 10 },
                new object?[] { places[3], -10_000L, 35_900L, Ids("3H", "3D", "7C", "7H", "8S", "8C", "9D", "9H", "QC", "QD", "AH"), -25 },
            },
        }));
    }

    /// <summary>All cards lie open, and the moving portraits show what their owners feel.</summary>
    private static void WinAtOnce(World world, int winner)
    {
        Sit(world);
        // Replaces the pictures Sit has given, before the deal begins.
        foreach (var (id, player) in Api.Room!.ClientsRoom)
        {
            player.UserUnit.UserAvatar.Value = id == "0" ? "100" : "96";
        }

        Deal();
        world.Pass(4.5);
        Api.Room.IsStartGame = false;
        // The winner's 60,000 are three times the 20,000 that each of the others loses. His cards
        // run without a gap from 3 to 2, while each loser shows Hand.
        Api.OnEndGame!.Invoke(new(new Map
        {
            [RoomKey.DealtPlayers] = (byte)4,
            [RoomKey.IsWhite] = true,
            [RoomKey.Results] = Enumerable.Range(0, 4).Select(seat => (object?)new object?[]
            {
                seat == winner ? 0 : 5, seat == winner ? 60_000L : -20_000L, 100_000L,
                seat == winner ? Ids("3S", "4H", "5C", "6D", "7D", "8S", "9H", "10C", "JD", "QH", "KS", "AC", "2H") : Ids(Hand), 10,
            }).ToArray(),
        }));
        IngameManager.instance.configGame.mainAchievementItems[0].OnNotifyIngame!();
    }

    private static long Now => GameManager.instance.dataCenter.CurrentMillitime;

    /// <summary>
    /// Keeps the order of the names; First throws for a name that no card has.
    /// </summary>
    private static object?[] Ids(params string[] names) => [.. names.Select(static n => (object?)CustomCard.All.First(c => c.Name == n).CardId)];
}
