/*
 * Breaks into games at a card table, through lost links, closing servers, leaving players and odd
 * messages, and checks what the client then shows. Tests with PlayedTable play hands against a
 * server held by its World, so a disturbance travels from server or link to the screen. Tests with
 * TableSamples feed the client made-up table states, or invoke the callbacks of PhotonNetworkAPI
 * directly, so that one exact moment can be set up. Client state such as the API, PopupManager and
 * GameManager is reached through statics, so each test first creates its world or table and
 * disposes it at the end. Pass and StepUntil move time between a cause and its check.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>What goes wrong at a table, and what changes there while the player looks elsewhere.</summary>
public class TableTroubleTests
{
    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;

    /// <summary>
    /// Takes the two cases in one run, because the second depends on what the first leaves behind:
    /// a client that has come back to a hand must also get over the death of the server and play at
    /// a new table.
    /// </summary>
    [AvaloniaFact]
    public void A_lost_line_leads_back_into_the_hand_and_a_killed_server_to_a_new_one()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PlayToTheMiddle(table);
        table.World.Link!.Dispose();
        // The screen has to be seen going dead first. Waiting at once for a live one would succeed
        // on the old state, before the client had noticed the loss.
        table.StepUntil(() => !table.Screen.IsLive, 10);
        table.StepUntil(() => table.Screen.IsLive, 20);
        table.World.Pass(0.2);
        // A fresh deal would show 13 cards and a failed return none, so 1 to 12 means that the
        // hand under way was restored.
        Assert.InRange(table.Screen.Hand.MyCards.Count, 1, 12);
        table.Check();
        table.PlayHand();

        PlayToTheMiddle(table);
        table.World.Link!.Dispose();
        table.StepUntil(() => !table.Screen.IsLive, 10);
        table.StepUntil(() => table.Screen.IsLive, 20);
        // The kill comes just after a successful return, while the restored hand is still
        // unfinished. Fifteen seconds later the client must have given up both the table and the
        // room.
        table.World.Server.Kill();
        table.World.Pass(15);
        Assert.False(table.Screen.IsLive || Api.InRoom);

        // The hand to which the player had come back never ended: the next one is dealt like any other, and tells how many cards the others hold.
        table.SitDown();
        table.Begin();
        // The wait ends at the first action or when each seat shows 13 cards, whichever comes
        // first. If the counts came late, it would end on an action and the next check would fail.
        table.StepUntil(() => table.Hand!.Actions.Count > 0 || table.Hand.Setup.Players.All(p => table.Screen.SeatOf(p.Seat)!.RemainCard == 13));
        Assert.Empty(table.Hand!.Actions);
        table.PlayHand();
    }

    /// <summary>
    /// A silent loss sets IsCut and leaves the link object undisposed, the other disposes it. No
    /// hand has been begun, and both ways must end outside the room with a message box within 15
    /// seconds.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true)]
    [InlineData(false)]
    public void Who_has_lost_the_seat_with_the_line_is_told_so(bool isSilent)
    {
        using var table = new PlayedTable(ThirteenCardGameMode.AnnihilationMode);
        if (isSilent)
        {
            table.World.Link!.IsCut = true;
        }
        else
        {
            table.World.Link!.Dispose();
        }

        table.World.Pass(15);
        Assert.Equal((false, PopupType.MessageBox), (Api.InRoom, PopupManager.currentPopup!.popupType));
    }

    /// <summary>The server still keeps the seat, but the client has lost its table.</summary>
    [AvaloniaTheory]
    [InlineData(JoinRoad.Create)]
    [InlineData(JoinRoad.List)]
    [InlineData(JoinRoad.QuickPlay)]
    [InlineData(JoinRoad.Ranked)]
    public void Whoever_asks_for_a_table_with_cards_to_play_is_back_at_them(JoinRoad road)
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PlayToTheMiddle(table);
        // Taken before ForgetRoom, because the number is needed afterwards to prove that the
        // player came back to this very table.
        int id = Api.Room!.RoomId;
        Api.ForgetRoom();
        PopupManager.Replace(PopupType.MainScreen, isAll: true);
        table.World.Pass(0.5);
        // Set by hand, since the test calls the API directly instead of going through a screen.
        // The return to the table has to clear it again, which is checked below.
        GameManager.instance.dataCenter.IsMatching = true;
        // The wish is ranked for the Ranked road alone; the table being held is a basic one either
        // way, and must win over the wish.
        var wish = RoomBase.Wish(ThirteenCardGameMode.BasicMode, isRank: road == JoinRoad.Ranked);
        switch (road)
        {
            case JoinRoad.Create:
                Api.CreateRoom("Create", "", 4, true, true, 200, wish, GameRoomType.Velmora, JoinResults.On(road));
                break;
            case JoinRoad.List:
                // Asks for a number other than the held table's: with 7 held the request says 8,
                // and the player must still arrive at 7.
                Api.JoinRoom(id + 1, "", false, JoinResults.On(road));
                break;
            case JoinRoad.QuickPlay:
                Api.JoinOrCreateRoom("Random", "", 4, true, true, 10_000, wish, GameRoomType.Velmora, JoinResults.On(road));
                break;
            // Takes the Ranked road, the one value of the theory that has no case of its own.
            default:
                Api.MatchMaking("Rank", "3", 4, false, true, 10_000, wish, GameRoomType.Velmora, JoinResults.On(road));
                break;
        }

        table.StepUntil(() => table.Screen.IsLive, 5);
        table.World.Pass(0.5);
        // The same number shows that no new table was opened. Playing the hand out afterwards
        // shows that the restored screen still takes moves.
        Assert.Equal((id, false), (Api.Room!.RoomId, GameManager.instance.dataCenter.IsMatching));
        table.PlayHand();
    }

    /// <summary>The question whether to fetch them, and what goes wrong with it, would cover the cards.</summary>
    [AvaloniaFact]
    public void New_files_wait_until_the_hand_is_over()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PlayToTheMiddle(table);
        // Makes local requests throw, so that an attempt to fetch the files fails and leads to the
        // message box awaited at the end.
        Http.Local = static (_, _, _, _) => throw new HttpRequestException("There is no way.");
        // Raised by way of Post, so that the event runs where the server's game does its own work
        // and not in the middle of it from the test.
        table.World.Server.Game.Post(() => table.World.Server.Game.Raise(EventCode.OnForceUpdateAssetBundle, []));
        table.World.Pass(2);
        // Being live is not enough: a popup lying over the table would leave it live, so the
        // topmost popup must be the table itself.
        Assert.True(table.Screen.IsLive && PopupManager.currentPopup == table.Screen);
        table.PlayHand();
        // The notice was put off and not dropped: within ten seconds of the hand's end the message
        // box must appear.
        table.StepUntil(static () => PopupManager.currentPopup is MessageBoxPopup, 10);
    }

    /// <summary>The maintenance screen would cover the table while the server waits for the player's turns.</summary>
    [AvaloniaFact]
    public void When_the_server_closes_the_hand_is_played_to_its_end()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PlayToTheMiddle(table);
        Run("close 0.05 10");
        table.World.Pass(4);
        // Four seconds after the command the table must still be live and uncovered, although
        // closing has begun.
        Assert.Equal((true, false), (table.Screen.IsLive, MaintenancePopup.isShowing));

        // Whoever loses the link comes back to it.
        table.World.Link!.Dispose();
        table.StepUntil(() => !table.Screen.IsLive, 10);
        table.StepUntil(() => table.Screen.IsLive, 20);
        table.PlayHand();
        // Checked at the very end of the hand, before time moves on. The maintenance screen may
        // come only after this, and the next wait gives it ten seconds.
        Assert.False(MaintenancePopup.isShowing);
        table.StepUntil(static () => MaintenancePopup.isShowing, 10);
        Assert.False(table.Screen.IsLive || Api.InRoom);
        Run("open");
        table.StepUntil(static () => !MaintenancePopup.isShowing, 5);
        // After reopening the player lands on the room selection and not at the old table, which
        // was left when maintenance began.
        Assert.Equal(PopupType.ThirteenCardSelectRoom, PopupManager.currentPopup!.popupType);

        // Builds a console for each command and runs it by way of Post. Callers let time pass
        // before they look at the outcome.
        void Run(string line) => table.World.Server.Game.Post(() => new ServerConsole(table.World.Server.Game).Run(line));
    }

    /// <summary>
    /// Unlike closing, a repair does not wait for the hand: the test makes no further move, and ten
    /// seconds later the player is out of the room in mid-hand.
    /// </summary>
    [AvaloniaFact]
    public void A_repair_leads_from_the_table_to_its_own_screen()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PlayToTheMiddle(table);
        table.World.Server.Game.Post(() => new ServerConsole(table.World.Server.Game).Run("repair 10"));
        table.World.Pass(10);
        Assert.Equal((PopupType.Repairing, false), (PopupManager.currentPopup?.popupType, Api.InRoom));
    }

    [AvaloniaFact]
    public void Who_let_two_turns_run_out_is_told_until_a_press_on_a_card_and_plays_on()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        table.Begin();
        // The test makes no move here, so the player's turns run out one by one until the hand
        // counts the seat as away. The long limit leaves room for the other players' turns.
        table.StepUntil(() => table.Hand!.IsAway(table.Seat), 200);
        var notice = table.Screen.FindControl<NotifyInroomController>("notifyCardInvalidInroomController")!;
        // Visible, hidden, visible again: the notice is repeated while the player is away and does
        // not stand there all the time. Each wait needs the one before it, or it could pass on an
        // old state.
        table.StepUntil(() => notice.IsVisible, 1);
        table.StepUntil(() => !notice.IsVisible, 5);
        table.StepUntil(() => notice.IsVisible, 60);
        table.Screen.PressCard(table.Screen.Hand.MyCards[0]);
        table.World.Pass(0.5);
        // Pressing one card is enough to end the absence; nothing has to be played.
        Assert.False(table.Hand!.IsAway(table.Seat));
        table.PlayHand();
        // Leaves time after the hand in which a player still counted as away could be put out,
        // then checks that the seat was kept.
        table.World.Pass(8);
        Assert.True(Api.InRoom);
    }

    [AvaloniaFact]
    public void Who_comes_back_has_his_full_time_even_if_a_turn_had_run_out_before()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        table.Begin();
        byte seat = table.Seat;
        table.StepUntil(() => LateTurns() == 1);
        table.World.Link!.Dispose();
        table.StepUntil(() => !table.Screen.IsLive, 10);
        table.StepUntil(() => table.Screen.IsLive, 20);
        // The second expiry comes after the return. Two in a row would make the seat away, but
        // here one lies on each side of the lost link, so the count must have begun anew.
        table.StepUntil(() => LateTurns() == 2);
        table.World.Pass(0.5);
        Assert.Equal((false, false), (table.Screen.Hand.IsAway, table.Hand!.IsAway(seat)));

        // Counts the actions that the clock made for this seat, which is one for each of the
        // player's turns that ran out.
        int LateTurns() => table.Hand!.Actions.Count(a => a.Kind == HandActionKind.Clock && a.Seat == seat);
    }

    [AvaloniaTheory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_comes_back_before_the_first_play_may_begin_without_the_3_of_spades_only_after_a_win(bool hasWon)
    {
        // The 13 named cards give the player the 3 of spades and high cards besides. The same deck
        // must serve the second hand too, as JD is looked up there after a win.
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode, "3S 2S 2C 2D AS AC AD KS KC KD QS QC JD");
        if (hasWon)
        {
            table.PlayHand();
            // Makes sure of the precondition: without a win in the first hand, the true case would
            // test nothing.
            Assert.Equal(table.Seat, table.Room.LastWinner!.Seat);
        }

        table.Begin();
        table.World.Link!.Dispose();
        table.StepUntil(() => !table.Screen.IsLive, 10);
        // Waits for the turn as well as the live screen, because a card can be judged playable
        // only then. The empty action list proves that the return came before the first play.
        table.StepUntil(() => table.Screen is { IsLive: true, HasTurn: true }, 20);
        Assert.Empty(table.Hand!.Actions);
        // Raises JD alone, leaving the 3 of spades down. That selection may be played if the last
        // hand was won, and not otherwise.
        table.Screen.PressCard(table.Screen.Hand.MyCards.First(static c => c.Name == "JD"));
        Assert.Equal(hasWon, table.IsGolden);
    }

    [AvaloniaFact]
    public void Leaving_waits_for_the_end_of_the_hand_and_can_be_called_off()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        table.Begin();
        table.Screen.PressExit();
        table.World.Pass(0.5);
        // The second press withdraws the first, so the player is still in the room five seconds
        // after the hand. The later hand has a single press and ends outside.
        table.Screen.PressExit();
        table.PlayHand();
        table.World.Pass(5);
        Assert.True(Api.InRoom);

        table.Begin();
        table.Screen.PressExit();
        table.PlayHand();
        table.World.Pass(5);
        Assert.False(Api.InRoom || table.Screen.IsLive);
    }

    /// <summary>
    /// Changes from seat to watcher and back between hands. The hand played at the end proves that
    /// the new seat is a working one and not just a cleared flag.
    /// </summary>
    [AvaloniaFact]
    public void Who_sits_may_watch_and_sit_down_again()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        table.Screen.PressLookerJoinRoom();
        table.World.Pass(0.5);
        Assert.True(Api.IsLooker);
        table.Screen.PressJoinRoom();
        table.World.Pass(0.5);
        Assert.False(Api.IsLooker);
        table.PlayHand();
    }

    /// <summary>
    /// Both cases close the same room and differ in the text alone: a watcher is told that the
    /// table is over, a seated player that it was closed.
    /// </summary>
    [AvaloniaTheory]
    [InlineData(true, "popup_table_over")]
    [InlineData(false, "popup_table_closed")]
    public void Who_watched_hears_nothing_of_a_hand_that_is_lost(bool isLooker, string told)
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        // Fetched while the player still sits, so that both cases close the same room object.
        var room = table.Room;
        if (isLooker)
        {
            table.Screen.PressLookerJoinRoom();
            table.World.Pass(0.5);
        }

        table.World.Server.Do(() => room.Run(room.Close));
        table.World.Pass(0.5);
        // IsType fails if the topmost popup is no message box. The expected text comes from its
        // key, so the wording can change without breaking the test.
        Assert.Contains(LocalizationManager.GetText(told), Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup).GetVisualDescendants().OfType<TextBlock>().Select(static t => t.Text));
    }

    /// <summary>
    /// The first deck names four 2s, which win at once. In the second, the first line is the
    /// player's and the other line holds a run from 3 to K and a pair of 2s: 11 + 2 = 13 cards,
    /// gone in two plays.
    /// </summary>
    [AvaloniaTheory]
    [InlineData("2S 2C 2D 2H", SeatMark.InstantWin, true)]
    [InlineData("4S 4C 6S 7C 9S JC\n3S 4D 5D 6H 7S 8C 9D 10H JS QC KD 2D 2H", SeatMark.Locked, false)]
    public void The_end_of_a_hand_is_told_as_it_was(string deck, SeatMark mark, bool isWon)
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode, deck);
        table.Begin();
        // The condition also acts: whenever the player has the turn it is passed, so no card
        // leaves the hand. It holds once the hand is gone from the table.
        table.StepUntil(() =>
        {
            if (table.Screen.HasTurn)
            {
                table.Screen.PressEndTurn();
            }

            return table.Hand == null;
        });
        table.World.Pass(1.5);
        var seat = table.Screen.SeatOf(table.Seat)!;
        Assert.Equal((mark, isWon), (seat.Result, seat.IsWon));
        // No card was played in either case, so all 13 must lie open, even where the deck named
        // just four of them.
        Assert.Equal(13, seat.Revealed.Count());
    }

    [AvaloniaFact]
    public void Cards_that_lie_on_the_table_have_left_the_hand_although_the_answer_was_lost()
    {
        using var world = new World();
        TableSamples.Play(world);
        var table = TableSamples.Table;
        table.PressCard(Card("7S"));
        // Pressing 7S alone raises the whole run that can answer the table. The names are sorted
        // as text, so the expected list stands in that order.
        Assert.Equal(["5D", "6D", "7S"], PlayedTable.Raised(table).Select(static c => c.Name).Order());
        table.PressFight();
        // Raises another card while the answer to the play is still awaited, to see that the
        // update clears this selection too.
        table.PressCard(Card("AC"));
        TableSamples.Update(1, ThirteenType.Straight, [10, 10, 0, 13], [2, 2, 3, 0], (["4D", "5H", "6C"], 2), (["5D", "6D", "7S"], 0));
        world.Pass(0.5);
        // The update says 10 cards for seat 0 and shows its three on the table. That alone must
        // take them out of the hand, as no answer to the play arrives.
        Assert.Equal(10, table.Hand.MyCards.Count);
        Assert.Empty(PlayedTable.Raised(table));

        // The next play does not wait for the lost answer.
        TableSamples.Update(0, ThirteenType.None, [10, 10, 0, 13], [2, 2, 3, 2]);
        table.PressCard(Card("AC"));
        table.PressFight();
        TableSamples.Update(1, ThirteenType.Single, [9, 10, 0, 13], [2, 2, 3, 2], (["AC"], 0));
        // 10 - 1 = 9 cards: AC went although the earlier play was never answered, and there is
        // still something to sort.
        Assert.Equal((9, true), (table.Hand.MyCards.Count, table.sortBtn.IsVisible));

        // Nor is there anything left to sort after the last ones.
        TableSamples.Update(1, ThirteenType.Single, [0, 10, 0, 13], [4, 2, 3, 2], ([.. table.Hand.MyCards.Select(static c => c.Name)], 0));
        Assert.Equal((0, false), (table.Hand.MyCards.Count, table.sortBtn.IsVisible));
    }

    [AvaloniaFact]
    public void A_moving_portrait_shows_what_a_chopped_2_does_to_its_owner()
    {
        using var world = new World();
        TableSamples.Play(world);
        foreach (string id in new[] { "2", "3" })
        {
            // Gives both seats the moving portrait before waiting for it; a still picture would
            // have no mood to read.
            Api.Room!.ClientsRoom[id].UserUnit.UserAvatar.Value = "100";
        }

        world.StepUntil(static () => Moods() is ["Idle", "Idle"]);
        // The second value of each entry is the change in coins: seat 2 loses 5000 and must look
        // angry, seat 3 gains 5000 and must laugh.
        Api.OnBlockTwo!.Invoke(new(new Map { [RoomKey.BlockedTwo] = new object?[] { new object?[] { (byte)2, -5000L, 1_195_000L }, new object?[] { (byte)3, 5000L, 50_900L } } }));
        world.Pass(0.2);
        Assert.Equal(["Angry", "Laugh"], Moods());
        world.Pass(4);
        Assert.Equal(["Idle", "Idle"], Moods());

        // Collects the moods in the order of seats 2 and 3 and keeps the skin "cool" alone, so
        // other skeletons on the seats do not count. The pattern in the wait also demands exactly
        // two.
        static string[] Moods() =>
            [.. new byte[] { 2, 3 }.SelectMany(static s => TableSamples.Table.SeatOf(s)!.GetVisualDescendants().OfType<SkeletonView>()).Where(static s => s.Skin == "cool").Select(static s => s.Playing!)];
    }

    [AvaloniaTheory]
    [InlineData(ThirteenCardGamePlayMode.Normal)]
    [InlineData(ThirteenCardGamePlayMode.Tournament)]
    public void What_a_chopped_2_brings_is_heard_in_coins_and_in_chips(ThirteenCardGamePlayMode mode)
    {
        using var world = new World();
        TableSamples.Sit(world);
        // The mode is set before the screen opens, so that the table is built for it from the
        // start.
        Api.Room!.CustomRoomProperties![1] = (byte)mode;
        PopupManager.ShowPopup(PopupType.ThirteenCardRoom);
        TableSamples.Deal();
        world.Pass(4);
        object change = mode == ThirteenCardGamePlayMode.Tournament ? 5 : 5L;
        // The first entry is null, so the handler must cope with a message that names just the
        // seat that gains.
        Api.OnBlockTwo!.Invoke(new(new Map { [RoomKey.BlockedTwo] = new object?[] { null, new object?[] { (byte)3, change, change } } }));
        var music = MusicManager.instance!;
        Assert.Contains(music.soundAudioSources, v => v.IsPlaying && v.Clip == music.musicDic[MusicType.CoinsBeingCollectedSFX]);
    }

    [AvaloniaFact]
    public void What_flies_to_a_player_who_has_gone_is_not_counted_for_the_next_one()
    {
        using var world = new World();
        TableSamples.Play(world);
        Api.OnBlockTwo!.Invoke(new(new Map { [RoomKey.BlockedTwo] = new object?[] { null, new object?[] { (byte)3, 5000L, 50_900L } } }));
        world.Pass(0.2);
        var old = Api.Room!.ClientsRoom["3"];
        // The player goes while the coins are still in flight, 0.2 seconds after the event.
        Api.Room.ClientsRoom.Remove("3");
        Api.OnPlayerLeaveRoom!.Invoke(old);
        var user = new UserUnit { UserId = "9", DisplayName = "Lan" };
        user.UserCurrency.Coin = 777;
        // The newcomer takes the same seat number, 3, so a flight that looked up its target by
        // seat on landing would change the 777 coins. The assignment stores the client and hands
        // the same object to the callback.
        Api.OnPlayerJoinRoom!.Invoke(Api.Room.ClientsRoom["9"] = new(user) { PlayerId = 3 });
        world.Pass(1);
        Assert.Equal(777, user.UserCurrency.Coin);
        Assert.Equal(SeatMark.Watching, TableSamples.Table.SeatOf(3)!.EndTurn);
    }

    /// <summary>A bomb on a bomb, at any moment of the first one's being called out.</summary>
    [AvaloniaTheory]
    [InlineData(0.2)]
    [InlineData(1.7)]
    public void Each_strong_play_is_called_out(double between)
    {
        using var world = new World();
        TableSamples.Play(world);
        var caption = TableSamples.Table.FindControl<TextInTableController>("textInTableController")!;
        (string[], byte) pairs = (["5S", "5H", "6S", "6H", "7C", "7H"], 3), four = (["9S", "9C", "9D", "9H"], 1);
        TableSamples.Update(2, ThirteenType.None, [13, 10, 13, 13], [2, 2, 2, 2]);
        // Seat 3 goes from 13 to 7 cards, which are the six of the three pairs. In the next play
        // seat 1 goes from 10 to 6, the four 9s.
        TableSamples.Update(1, ThirteenType.ThreePipePairs, [13, 10, 13, 7], [2, 2, 2, 2], pairs);
        world.Pass(between);
        TableSamples.Update(2, ThirteenType.ComboFour, [13, 6, 13, 7], [2, 2, 2, 2], pairs, four);
        world.Pass(1);
        // With a gap of 1.7 this is 2.7 seconds after the first play. One caption is gone after
        // 2.2, so the first one's end must not take the second away.
        Assert.Equal((true, 1d), (caption.IsVisible, caption.Opacity));
        world.Pass(1.2);
        Assert.False(caption.IsVisible);

        // The last one makes room for the result, which stands in the same place.
        TableSamples.Update(1, ThirteenType.ThreePipePairs, [13, 6, 13, 0], [2, 2, 2, 2], pairs);
        TableSamples.End(0, 2, 1, 3);
        world.Pass(0.9);
        // A caption is still in full view after a second when nothing follows, as checked above.
        // Here it must be gone after 0.9, because the result has taken the place.
        Assert.Equal((true, false), (TableSamples.Table.FindControl<Control>("OwnResult")!.IsVisible, caption.IsVisible));
    }

    [AvaloniaTheory]
    [InlineData(MasterClientKickReason.UserNotEnoughtCoin)]
    [InlineData(MasterClientKickReason.UserNotEnoughtEnergy)]
    [InlineData(MasterClientKickReason.UserNotEnoughtMMR)]
    public void Who_is_put_out_is_told_why(MasterClientKickReason reason)
    {
        using var world = new World();
        TableSamples.Sit(world, isRank: true);
        (Api.Room, Api.LocalPlayer) = (null, null);
        // Room and local player are cleared before the callback, so the handler has to explain the
        // reason without them.
        Api.OnMasterClientKick!.Invoke(reason);
        // Which popup comes depends on the reason, so any of the three will do; what matters is
        // that the player is told something.
        Assert.True(PopupManager.currentPopup!.popupType is PopupType.MessageBox or PopupType.GetCoin or PopupType.EnergyShop);
    }

    [AvaloniaFact]
    public void A_duel_that_the_opponent_leaves_begins_anew()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.AnnihilationMode);
        table.PlayHand();
        table.World.Pass(5);
        var (series, stake) = (table.Screen.FindControl<Border>("starTransf")!, table.Screen.FindControl<TextBlock>("coinWagerTxt")!);
        Assert.Equal((true, "4K"), (series.IsVisible, stake.Text));
        // The opponent is removed on the server by account, and through Run, as the room's own
        // work is.
        table.Room.Run(() => table.Room.Remove(table.Room.Players.First(static p => p.IsComputer).Account));
        table.World.Pass(0.2);
        // One hand had doubled the stake from 2K to 4K and shown the series. With the opponent
        // gone both fall back to the start.
        Assert.Equal((false, "2K"), (series.IsVisible, stake.Text));
    }

    [AvaloniaFact]
    public void The_host_can_put_somebody_out_between_hands_but_not_within_one_whoever_comes_or_goes()
    {
        using var world = new World();
        TableSamples.Sit(world, players: 3);
        var kick = TableSamples.Table.SeatOf(1)!.kickBtn;
        Assert.True(kick.IsVisible);
        TableSamples.Deal();
        // Somebody leaving makes the table look at its seats again; that must not bring the button
        // back while cards are being played.
        Api.Room!.ClientsRoom.Remove("2", out var gone);
        Api.OnPlayerLeaveRoom!.Invoke(gone!);
        Assert.False(kick.IsVisible);
        TableSamples.End(0, 2, 1, 3);
        // The button returns some time after the end and not with it, so the result has time to
        // pass first.
        world.Pass(7);
        Assert.True(kick.IsVisible);
    }

    [AvaloniaFact]
    public void A_watcher_is_told_for_a_moment_that_there_is_no_seat()
    {
        using var world = new World();
        TableSamples.Sit(world, isLooker: true, isRank: true);
        var notice = TableSamples.Table.FindControl<RegisterLeaveRoomController>("for1234NotifyController")!;
        Assert.True(notice.IsVisible);
        world.Pass(3.5);
        Assert.False(notice.IsVisible);
    }

    [AvaloniaFact]
    public void The_hand_is_sorted_once_while_its_cards_turn()
    {
        using var world = new World();
        TableSamples.Play(world);
        var sort = TableSamples.Table.FindControl<GameButton>("sortBtn")!;
        string dealt = Order();
        world.Click(sort);
        string once = Order();
        world.Pass(0.3);
        world.Click(sort);
        // This click comes about 0.3 seconds after the first, while the cards still turn, and must
        // change nothing. After another 0.3 the third click counts and gives a different order.
        Assert.Equal(once, Order());
        Assert.NotEqual(dealt, once);
        world.Pass(0.3);
        world.Click(sort);
        Assert.NotEqual(once, Order());

        static string Order() => string.Join(' ', TableSamples.Table.Hand.MyCards.Select(static c => c.Name));
    }

    [AvaloniaFact]
    public void The_host_can_start_again_after_a_refused_start()
    {
        using var world = new World();
        world.Connect();
        TableSamples.Sit(world);
        var start = TableSamples.Table.FindControl<ThirteenCardStartBtn>("startGameBtn")!;

        // After five seconds the game starts by itself, and is refused: nobody has logged in.
        world.StepUntil(() => !start.IsVisible, 7);
        // The return of the button is the whole proof, so the test rests on this wait reaching its
        // condition in time.
        world.StepUntil(() => start.IsVisible, 2);
    }

    [AvaloniaFact]
    public void What_makes_no_sense_in_a_side_message_is_passed_over()
    {
        using var world = new World();
        TableSamples.Sit(world);
        var sender = Api.Room!.ClientsRoom["1"];
        // Goes from an empty map over absent keys, text or int in place of a byte, numbers far out
        // of range and an unknown player to an unknown kind, 77. Each entry is a different way to
        // trip the handler.
        Map[] payloads =
        [
            [],
            new() { [20] = "0" },
            new() { [20] = (byte)0 },
            new() { [20] = (byte)0, [21] = 1, [22] = (short)2 },
            new() { [20] = (byte)0, [21] = (byte)200, [22] = (short)-7 },
            new() { [20] = (byte)0, [22] = (short)5, [24] = "yes" },
            new() { [20] = (byte)1, [22] = (short)1 },
            new() { [20] = (byte)1, [22] = (short)1, [23] = "nobody" },
            new() { [20] = (byte)1, [22] = 1L, [23] = "2", [24] = true },
            new() { [20] = (byte)77, [22] = (short)1 },
        ];
        // There is nothing to compare: the test fails if the handler throws. Assert.All goes
        // through all the payloads and reports each one that failed.
        Assert.All(payloads, p => Api.OnSendRPCForRoom!.Invoke(sender, new(p)));
    }

    [AvaloniaFact]
    public void Who_was_sent_away_may_not_sit_down_there_again_at_once()
    {
        using var world = new World();
        TableSamples.Sit(world);
        (Api.Room, Api.LocalPlayer) = (null, null);
        // The room is already gone from the API here, yet the handler still has to note when it
        // may be joined again.
        Api.OnMasterClientKick!.Invoke(MasterClientKickReason.MasterClientKick);
        Assert.False(TableSamples.Table.IsLive);
        Assert.Equal(PopupType.MessageBox, PopupManager.currentPopup!.popupType);
        long left = ThirteenCardRoomPopup.TIME_CAN_JOIN_ROOM_DIC[1024] - GameManager.instance.dataCenter.CurrentMillitime;
        // The ban is three minutes, 180,000 milliseconds. The range allows one second for the time
        // between the callback and this line.
        Assert.InRange(left, 179_000, 180_000);
    }

    /// <summary>
    /// Throws on a name that no card has, so a slip in a test shows at once.
    /// </summary>
    private static CustomCard Card(string name) => CustomCard.All.First(c => c.Name == name);

    /// <summary>
    /// Begins a hand and plays the player's turns until 1 to 11 cards are left. Zero keeps the loop
    /// going because the cards are not dealt yet; 12 does too, so at least two cards have been
    /// played on return.
    /// </summary>
    private static void PlayToTheMiddle(PlayedTable table)
    {
        table.Begin();
        while (table.Screen.Hand.MyCards.Count is 0 or > 11)
        {
            table.World.Pass(0.3);
            if (table.Screen.HasTurn)
            {
                table.Act();
            }
        }
    }
}
