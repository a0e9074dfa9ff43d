/*
 * Tests the social popup, world chat and leaderboards, with a real client and server in one World.
 * The constructor lets new players talk, logs in the player and a second caller, and opens the
 * chat, so every test starts there. Lines come in by Say, straight from the server, or by Write,
 * through the field and the send button; Heard shows what reached the second caller. The remaining
 * helpers find controls in the current popup and match the list's rows with the channel's
 * messages, so they work only while that popup is open.
 */
using System.Globalization;
using Avalonia;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The world chat as a player uses it, with others on the same server.</summary>
public sealed class SocialScreenTests : IDisposable
{
    /// <summary>
    /// The fixed seed makes the server's random choices the same in each run.
    /// </summary>
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };
    /// <summary>
    /// A second client on the same server. It tells a line that was really sent from one that only
    /// its writer sees.
    /// </summary>
    private readonly Caller other;

    public SocialScreenTests()
    {
        // A new player has played no hands, so the minimum must be 0 for him to talk. It is
        // published and given time to take effect before the login.
        world.Server.Publish(ConfigGameType.ChatSetting, """[{"Name": "minHandsForChatWorld", "Value": 0}]""");
        world.Server.Pass(61);
        LocalizationManager.ChooseLanguage(SystemLanguage.Vietnamese);
        world.LogIn();
        other = world.Server.Call();
        other.Login();
        // World chat goes to subscribers; without this Heard would stay empty.
        other.Ask(OperationCode.SubscriberWorldChat);
        PopupManager.ShowPopup(PopupType.Chat);
        world.Pass(1);
    }

    private static DataCenter Data => GameManager.instance.dataCenter;
    /// <summary>
    /// Looked up at each use, because tests close the popup and open it again.
    /// </summary>
    private static RowList List => Find<ChatContentController>().GetVisualDescendants().OfType<RowList>().First();
    private static Field Field => Find<Field>();

    /// <summary>What others have heard of this player.</summary>
    private string[] Heard
    {
        // Events pile up in the caller, so this returns all lines since the subscription, oldest
        // first, and not just the new ones.
        get
        {
            other.Hear();
            return [.. other.Events.Where(static e => e.Parameters.GetValueOrDefault(ChatKey.UserId) as string == Data.applicationUser.UserId).Select(static e => (string)e.Parameters[ChatKey.Text]!)];
        }
    }

    [AvaloniaFact]
    public void The_board_of_the_richest_follows_what_its_players_have()
    {
        var boards = Find<SocialTopContentController>();
        boards.Show();
        boards.PressSelectType(2);
        world.Step();
        var board = Find<CoinLeaderboardController>();
        // Waits for more rows than the main screen's board has, so that a list of that shorter
        // length is not taken for the full one.
        world.StepUntil(() => board.list.Count > MainScreenLeaderboardController.Places);
        world.Pass(0.1);
        var first = board.list.GetVisualDescendants().OfType<CoinLeaderboardItemController>().First(static r => r.Item?.RankId == 1);
        Assert.Equal(CommonHelper.CoinToString(first.Item!.Special), first.coinTxt.Text);
        // The row watches the shared user object: setting its balance changes the text at once,
        // 1,250 to 1.25K, with no request and no step.
        PhotonNetworkAPI.instance.GetUserUnitFromUserId(first.Item.UserId).UserCurrency.Coin = 1_250;
        Assert.Equal("1.25K", first.coinTxt.Text);

        // Others get richer too.
        var rising = world.Server.Game.Accounts.Find(board.list.GetVisualDescendants().OfType<CoinLeaderboardItemController>().First(static r => r.Item?.RankId == 4).Item!.UserId)!;
        world.Server.Do(() => rising.ChangeBalance(CurrencyType.Coin, 9_000_000_000, "Test"));
        world.Pass(31);
        // The same row control now shows another player. Only the first digit is compared, since
        // the 9 billion are added to whatever the account had before.
        Assert.Equal((rising.Id, "9"), (first.Item!.UserId, first.coinTxt.Text![..1]));

        var mine = board.mineCoinLeaderboardItemController;
        Data.applicationUser.UserCurrency.Coin = 77;
        Assert.Equal((true, "77"), (mine.Item!.RankId > 10, mine.coinTxt.Text));
    }

    [AvaloniaFact]
    public void The_back_key_closes_first_what_was_opened_beside_and_over_the_chat()
    {
        var (chat, best) = (Find<SocialChatController>(), Find<SocialTopContentController>());
        best.Show();
        chat.emojiPanel.IsVisible = true;
        // The flags are emoji panel, board and popup. One press of the back key may change only
        // one of them, from the innermost outwards.
        foreach (var expected in new[] { (false, true, true), (false, false, true), (false, false, false) })
        {
            PopupManager.instance!.PressBack();
            Assert.Equal(expected, (chat.emojiPanel.IsVisible, best.IsVisible, PopupManager.currentPopup is SocialPopup));
        }
    }

    [AvaloniaFact]
    public void New_lines_come_into_view_at_the_end_and_leave_who_reads_further_up_alone()
    {
        Assert.InRange(List.Count, 20, ChatManager.MAX_MESSAGE_ITEM_COUNT_TO_SHOW);
        var talker = world.Server.Game.Get<Tables>().Computers.All.First();
        for (int i = 0; i < 5; i++)
        {
            Say(talker, $"line {i}");
            world.Pass(i % 2 == 0 ? 0.1 : 1);
        }

        world.Pass(1);
        Assert.Equal(List.Count - 1, List.LastVisible);
        Assert.Equal("line 4", LineOf(List.LastVisible).Message);

        // Also when the oldest have to make room.
        List.ScrollTo(0.4);
        world.Pass(0.1);
        // Text and place of a row near the top. Both must stay the same with each new line, even
        // when old rows are removed above it.
        var (read, place) = Top();
        for (int i = 0; i < 5; i++)
        {
            Say(talker, $"more {i}");
            world.Pass(0.2);
            Assert.Equal((read, place), Top());
        }

        Data.BlockItemDic[talker.Id] = new() { UserId = talker.Id };
        // Changing the dictionary alone tells nobody; the event makes the chat filter its lines
        // again.
        Data.OnUpdateBlockDic?.Invoke();
        world.Pass(0.1);
        // LineOf already leaves out blocked players. A list that still held their rows would have
        // more rows than there are lines left, and ElementAt would throw.
        Assert.DoesNotContain(Enumerable.Range(0, List.Count), i => LineOf(i).UserId == talker.Id);
    }

    [AvaloniaFact]
    public void Friends_who_write_get_buttons_and_can_be_read_alone()
    {
        var chat = Find<SocialChatController>();
        // The first two become friends, the third stays a stranger and must get no button.
        var talkers = world.Server.Game.Get<Tables>().Computers.All.Take(3).ToArray();
        Data.FriendDic.Clear();
        foreach (var friend in talkers[..2])
        {
            Data.FriendDic[friend.Id] = new() { UserId = friend.Id, Status = FriendStatus.Ok };
        }

        Data.OnUpdateFriendDic!();
        Assert.False(chat.selectPanel.IsVisible);

        // The first button leaves the lines where they are, the next ones leave the buttons.
        List.ScrollTo(0.4);
        world.Pass(0.1);
        var read = LineOf(List.LastVisible);
        // Measured before the first button appears. The panel takes room from the list, which has
        // to scroll by as much to keep the line where it was.
        double? place = PlaceOf(read);
        Say(talkers[0], "first");
        world.Pass(0.2);
        Assert.Equal((place, true), (PlaceOf(read), chat.selectPanel.IsVisible));
        Say(talkers[2], "stranger");
        Say(talkers[1], "second");
        Say(talkers[0], "third");
        world.Pass(0.2);
        // Buttons stand in the order in which friends first wrote. The third line comes from the
        // first friend again and neither adds nor moves a button.
        Assert.Equal([talkers[0].Id, talkers[1].Id], Buttons().Select(static b => b.Item!.UserId));

        Press(1);
        Say(talkers[0], "fourth");
        Say(talkers[1], "fifth");
        world.Pass(0.2);
        // Two rows are left, "second" and "fifth". The chosen button can't be pressed again, and
        // the one for all lines can.
        Assert.Equal((2, false, true), (List.Count, Buttons()[1].mainBtn.IsHitTestVisible, chat.allBtn.mainBtn.IsHitTestVisible));

        // What is said goes to everybody, and is seen there.
        Write("hay quá");
        world.Pass(0.5);
        // Sending a line leaves the friend's view: all lines are shown again, scrolled down to the
        // new one.
        Assert.Equal(("hay quá", List.Count - 1, false), (LineOf(List.Count - 1).Message, List.LastVisible, chat.allBtn.mainBtn.IsHitTestVisible));

        // Who is no friend any more, or not to be heard, takes his choice along.
        int all = List.Count;
        Press(1);
        Data.FriendDic.Remove(talkers[1].Id);
        Data.OnUpdateFriendDic!();
        world.Pass(0.1);
        // The chosen friend's button goes with the friendship, and the list falls back to all
        // lines. His own lines stay.
        Assert.Equal((all, 1), (List.Count, Buttons().Length));
        Press(0);
        Data.BlockItemDic[talkers[0].Id] = new() { UserId = talkers[0].Id };
        Data.OnUpdateBlockDic!();
        world.Pass(1);
        // The blocked friend had said "first", "third" and "fourth", so three rows go. With no
        // button left the panel closes.
        Assert.Equal((all - 3, false), (List.Count, chat.selectPanel.IsVisible));

        // Button controls without an Item are not in use. Sorting by X gives the order on screen,
        // which the visual tree need not have.
        SelectChatButtonController[] Buttons() => [.. chat.GetVisualDescendants().OfType<SelectChatButtonController>().Where(static b => b.Item != null).OrderBy(static b => b.Bounds.X)];

        void Press(int button)
        {
            chat.PressChatItem(Buttons()[button].Item);
            world.Pass(0.1);
        }

        // Measured against the whole chat and not the list, so that a move of the list itself
        // counts too.
        double? PlaceOf(ChatMessageData line) => List.GetVisualDescendants().OfType<ChatMessageItemController>()
            .First(r => r.IsVisible && r.chatMessageData == line).TranslatePoint(default, chat)?.Y;
    }

    [AvaloniaFact]
    public void A_line_reaches_others_unless_it_was_just_said_or_holds_a_bad_word()
    {
        Write($"Hay quá {AnimationText.SignOf(0, 0)}{AnimationText.SignOf(2, 1)}");
        // The second sign is taken from set 2 but reaches others as sign 1 of set 0.
        Assert.Equal(["Hay quá {emoji:0,0}{emoji:0,1}"], Heard);
        Assert.Equal("", Field.Text);

        // Only this player sees it again.
        int lines = Own();
        world.Pass(7);
        Write($"Hay quá {AnimationText.SignOf(0, 0)}{AnimationText.SignOf(2, 1)}");
        // The repeated line is added to the writer's own chat, but the other caller still has just
        // the one. The waits of 7 between lines outlast the client's delay.
        Assert.Equal((1, lines + 1), (Heard.Length, Own()));
        world.Pass(7);
        Write($"oh {IngameManager.instance.configGame.messageBan[0]} no");
        Assert.Equal((1, lines + 2), (Heard.Length, Own()));
        for (int i = 0; i < 3; i++)
        {
            // A client that is silent for long counts as gone.
            world.Pass(11);
            // Three rounds of 11 make 33, after which the same line may be said again. Asking in
            // each round keeps the other caller connected.
            other.Ask(OperationCode.SubscriberWorldChat);
        }

        Write($"Hay quá {AnimationText.SignOf(0, 0)}{AnimationText.SignOf(2, 1)}");
        Assert.Equal(2, Heard.Length);

        // What can't be said stays in the field, and one line with a long number is enough for ten minutes, unless it was refused.
        world.Pass(7);
        Write("日本");
        Assert.Equal("日本", Field.Text);
        Write("số nè");
        // With the client's own delay out of the way the next line is still refused: it stays in
        // the field, a popup opens, and the others' last line is "số nè".
        EliminateAccountSpamManager.Instance.delayTimer = 0;
        Write("0901 234 567");
        PopupManager.HideCurrentPopup();
        Assert.Equal(("0901 234 567", "số nè"), (Field.Text, Heard[^1]));
        world.Pass(7);
        Write("0901 234 567");
        world.Pass(7);
        Write("gọi 0901 234 567");
        // The refused try did not use up the number, so the same line went out on the second
        // attempt. "gọi 0901 234 567" came soon after it and was not passed on.
        Assert.Equal("0901 234 567", Heard[^1]);
    }

    [AvaloniaFact]
    public void Staff_who_were_away_for_long_miss_no_line_between()
    {
        Data.applicationUser.UserRole = UserRole.Administrator;
        PopupManager.HideCurrentPopup();
        world.Pass(1);
        var talker = world.Server.Game.Get<Tables>().Computers.All.First();
        // Said while the chat is closed, and more than it fetches when it opens again.
        for (int i = 0; i < 100; i++)
        {
            Say(talker, $"line {i}");
        }

        PopupManager.ShowPopup(PopupType.Chat);
        world.Pass(2);
        string[] lines = [.. ChatManager.worldChatChannel.messages.Select(static l => l.Message)];
        int first = int.Parse(lines.First(static l => l.StartsWith("line ", StringComparison.Ordinal))[5..], CultureInfo.InvariantCulture);
        Assert.True(first > 0 && lines[0] == $"line {first}", $"{lines[0]}, then line {first}");
    }

    [AvaloniaFact]
    public void Who_has_played_too_few_hands_to_talk_keeps_his_line()
    {
        world.Server.Publish(ConfigGameType.ChatSetting, """[{"Name": "minHandsForChatWorld", "Value": 5}]""");
        world.Pass(61);
        Write("Xin chào");
        Assert.Equal((5, "Xin chào"), (IngameManager.instance.configBanChat.minHandsForChatWorld, Field.Text));
    }

    /// <summary>At its end the field takes only one half of a sign.</summary>
    [AvaloniaFact]
    public void Half_an_emoji_keeps_no_line_back()
    {
        // A high surrogate without its second half is no character and has no valid UTF-8 form. It
        // is dropped together with the space before it, and the rest is sent.
        Write("Hay \ud83d");
        Assert.Equal(["Hay"], Heard);
    }

    [AvaloniaFact]
    public void Both_boards_are_full_from_the_start_and_name_the_own_place()
    {
        var player = world.Server.Game.Accounts.Find(Data.applicationUser.UserId)!;
        world.Server.Game.Post(() =>
        {
            player.Edit(PlayerRecords.Gifting).GiftingPoint = 1_000_000;
            player.ChangeBalance(CurrencyType.Trophy, 1, "Test");
        });

        // The chat has just asked the same.
        world.Pass(3);
        foreach (int type in (int[])[BoardType.TrophyTop, BoardType.GiftingTop])
        {
            bool isHere = false;
            // Asks for the places from 0 to 100 of one board; the callback only marks that the
            // answer has come.
            LeaderBoardManager.SendRequest_GetLeaderBoard(type, 0, 100, "", false, _ => isHere = true);
            world.WaitUntil(() => isHere);
        }

        Assert.Equal((100, 100), (Data.TrophiesMemberDic.Count, Data.GiftingMemberDic.Count));
        // Players with more than 1 trophy stand ahead, and so do those with exactly 1 and an id
        // that sorts higher by ordinal comparison. Ranks count from 0, so the number of players
        // ahead is the rank.
        int before = world.Server.Game.Get<Tables>().Computers.All.Count(a => a[CurrencyType.Trophy] > 1 || (a[CurrencyType.Trophy] == 1 && string.CompareOrdinal(a.Id, player.Id) > 0));
        Assert.Equal((before, 1), (Data.MineTrophiesMember.Rank, Data.MineTrophiesMember.Score));
        Assert.Equal((0, 1_000_000), (Data.MineGiftingMember.Rank, Data.MineGiftingMember.Score));
        int[] scores = [.. Data.GiftingMemberDic.Values.OrderBy(static r => r.Rank).Select(static r => r.Score)];
        Assert.Equal(scores.OrderDescending(), scores);
    }

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Takes the first match in the current popup. With no popup, or no such control in it, the
    /// test fails right here.
    /// </summary>
    private static T Find<T>()
        where T : Visual => PopupManager.currentPopup!.GetVisualDescendants().OfType<T>().First();

    private static int Own() => ChatManager.worldChatChannel.messages.Count(static l => l.UserId == Data.applicationUser.UserId);

    /// <summary>
    /// Counts as the list does when all lines are shown, without blocked players. It knows nothing
    /// of a chosen friend, so it fits only while no friend's button is chosen.
    /// </summary>
    private static ChatMessageData LineOf(int index) =>
        ChatManager.worldChatChannel.messages.Where(static l => !Data.BlockItemDic.ContainsKey(l.UserId)).ElementAt(index);

    private static (string Line, double Place) Top()
    {
        // The first visible row may be cut off at the edge, so the next one is taken. Its place is
        // its top less the scroll position, rounded so that fractions of a pixel do not matter.
        int first = List.FirstVisible + 1;
        return (LineOf(first).Message, Math.Round(List.RowOf(first)!.Bounds.Top - List.Position));
    }

    /// <summary>
    /// Speaks on the server itself, past the checks a client's line goes through, so a talker may
    /// say many lines in a row.
    /// </summary>
    private void Say(Account talker, string text)
    {
        world.Server.Game.Post(() => world.Server.Game.Get<Chat>().TellWorld(talker, text));
        world.Step();
    }

    /// <summary>
    /// Goes the player's way, through field and button, with the client's checks. A line that is
    /// refused is still in the field afterwards.
    /// </summary>
    private void Write(string text)
    {
        Field.Text = text;
        Find<SocialChatController>().PressSend();
        world.Pass(0.2);
    }
}
