/*
 * Tests friendship, invitations, gift notices and blocks by pressing the client's own controls and
 * reading what it then shows. A World holds the game and a server; world.Server.Call gives a
 * further player, whose Ask sends operations as another client would. Most steps follow one path:
 * somebody acts, world.Step, Pass or StepUntil lets the news arrive, and then rows, badges or
 * toasts are compared. Enter logs in and leaves the friends' popup open, Row waits for a person's
 * row, and the client's state is read from static managers.
 */
using Avalonia;
using Avalonia.Headless.XUnit;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Key = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The friends' tabs, with the server and a second player behind them.</summary>
public sealed class FriendTests : IDisposable
{
    /// <summary>
    /// The test framework makes a new instance of the class for each test, so each gets a world of
    /// its own, and Dispose ends it.
    /// </summary>
    private readonly World world = new();

    private static DataCenter Data => GameManager.instance.dataCenter;

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void Whoever_is_meant_comes_first()
    {
        string[] names = ["An Khánh Ngô", "khánh", "Trần Khánh", "Lê KHÁNH An", "Khanhhhh", "Minh Khanh", "xkhanhx", "Khánh", "Bảo"];
        // The last item has no UserUnit at all; the search must put it at the end and not fail on
        // it.
        var found = names.Select(static n => new FriendItem { UserUnit = new UserUnit { DisplayName = n } }).Append(new FriendItem()).ToArray();
        // The exact name comes first, then the one that differs in case, then names with the word
        // among others, in the order they were given. Spellings without the accent follow, and
        // "Bảo", which does not match, stands behind them.
        Assert.Equal(
            ["Khánh", "khánh", "An Khánh Ngô", "Trần Khánh", "Lê KHÁNH An", "Minh Khanh", "xkhanhx", "Khanhhhh", "Bảo", null],
            FoundOrder.Of(found, "Khánh").Select(static f => f.UserUnit?.DisplayName));
    }

    [AvaloniaFact]
    public void An_invitation_holds_for_its_own_time_whatever_became_of_the_one_before()
    {
        world.LogIn();
        var box = world.Game.Stage.GetVisualDescendants().OfType<InviteJoinRoomController>().Single();
        // An invitation has to outlast one Pass(10) but not two. If the unused time of the
        // answered one still ran on, it would be less than ten and close the second box before its
        // first check. The third round tries the same after one that ran out.
        foreach (bool isAnswered in new[] { true, false, true })
        {
            PhotonNetworkAPI.instance.OnInviteJoinRoom!.Invoke(new("friend", "Khánh", 7, "", []));
            world.Pass(10);
            Assert.True(box.IsVisible);
            if (isAnswered)
            {
                box.denyBtn.Press();
            }

            world.Pass(10);
            Assert.False(box.IsVisible);
        }
    }

    /// <summary>Each side sees at once what the other does.</summary>
    [AvaloniaFact]
    public void Asking_accepting_and_ending_show_on_both_sides()
    {
        var screen = Enter();
        var other = world.Server.Call();
        string id = other.Login().GetString(Key.UserId)!;
        // Read from the server's account, so that the row's name is compared with the source and
        // not with the client's own copy.
        string name = world.Server.Game.Accounts.Find(id)!.DisplayName;

        screen.tabs.SelectedIndex = 1;
        world.Step();
        screen.findFriendTabController.keywordField.Text = id[..2];
        world.Step();
        // The first two characters of an id are too little to search for.
        Assert.False(screen.findFriendTabController.searchBtn.IsEnabled);
        screen.findFriendTabController.keywordField.Text = id;
        // Runs the waiting UI jobs, so that the button has reacted to the new text before it is
        // pressed.
        Dispatcher.UIThread.RunJobs();
        screen.findFriendTabController.searchBtn.Press();
        var row = Row(screen.findFriendTabController, id);
        Assert.Equal(name, row.Item!.UserUnit!.DisplayName);
        row.addFriendBtn.Press();
        world.StepUntil(() => row.cancelFriendBtn.IsVisible);
        // Asking must leave the same popup in front, without a further one opening over it.
        Assert.Equal((false, screen), (row.addFriendBtn.IsVisible, PopupManager.currentPopup));
        // OtherId is always seen from the sender: here the second player names this client's user
        // as the one refused.
        other.Ask(OperationCode.DenyFriend, new() { [FriendKey.OtherId] = Data.applicationUser.UserId });
        world.StepUntil(() => row.addFriendBtn.IsVisible);

        other.Ask(OperationCode.AddFriend, new() { [FriendKey.OtherId] = Data.applicationUser.UserId });
        world.StepUntil(() => row.acceptFriendBtn.IsVisible);

        // Who looks at the friends is led to the request, not to the friends.
        Assert.Equal((0, Badge.Alert), (NotificationManager.instance.FriendCount, screen.requestTab.Badge));
        screen.tabs.SelectedIndex = 2;
        Row(screen.requestTabController, id).acceptFriendBtn.Press();
        world.StepUntil(() => Data.FriendDic[id].Status == FriendStatus.Ok);
        // Looks at visible rows, since a row that is no longer needed may stay in the tree hidden.
        Assert.DoesNotContain(screen.requestTabController.GetVisualDescendants().OfType<FriendTabItemController>(), static r => r.IsVisible);
        Assert.Equal((0, 0), (NotificationManager.instance.FriendCount, screen.requestTab.Badge));

        screen.tabs.SelectedIndex = 0;
        world.StepUntil(() => Friends(screen).Contains(id));
        other.Ask(OperationCode.UnFriend, new() { [FriendKey.OtherId] = Data.applicationUser.UserId });
        world.StepUntil(() => !Friends(screen).Contains(id));

        // Both ask at the same time: then they are friends, and nobody is told of a request.
        row.addFriendBtn.IsVisible = true;
        // The last check compares every visible toast, so those from the steps before need time to
        // go.
        world.Pass(7);
        other.Ask(OperationCode.AddFriend, new() { [FriendKey.OtherId] = Data.applicationUser.UserId });
        // The button sends a request, not an acceptance. The friendship must come from the server,
        // which already has the other's request when this one arrives.
        row.addFriendBtn.Press();
        // The entry may be missing after the friendship was ended, so it is looked up without
        // throwing.
        world.StepUntil(() => Data.FriendDic.GetValueOrDefault(id)?.Status == FriendStatus.Ok);
        Assert.Equal([LocalizationManager.GetText("popup_accept_request")], FloatingTextController.instance!.listFloatingText.Where(static t => t.IsVisible).Select(static t => t.text.Text));
    }

    /// <summary>The login after it brings all friends anew, and the search still shows what it found.</summary>
    [AvaloniaFact]
    public void Who_was_found_before_the_link_was_lost_is_followed_afterwards()
    {
        var screen = Enter();
        var other = world.Server.Call();
        string id = other.Login().GetString(Key.UserId)!;
        screen.tabs.SelectedIndex = 1;
        world.Step();
        screen.findFriendTabController.keywordField.Text = id;
        Dispatcher.UIThread.RunJobs();
        screen.findFriendTabController.searchBtn.Press();
        Row(screen.findFriendTabController, id).addFriendBtn.Press();
        // The request must have come through before the link is cut, or there would be nothing for
        // the other to accept.
        world.StepUntil(() => Data.FriendDic.ContainsKey(id));

        world.Link!.Dispose();
        world.Pass(1);
        // Accepted after the cut, so this client has to learn of it from the data that the new
        // login brings.
        other.Ask(OperationCode.AcceptFriend, new() { [FriendKey.OtherId] = Data.applicationUser.UserId });
        world.StepUntil(() => Data.IsFriend(id));
        PopupManager.ShowPopup(PopupType.Friend, [1]);
        // The search is not made again: the row found before must itself have changed from asking
        // to ending the friendship.
        Assert.True(Row(screen.findFriendTabController, id).unFriendBtn.IsVisible);
    }

    [AvaloniaFact]
    public void Who_only_opens_the_chat_still_sees_that_somebody_asks()
    {
        Enter();
        PopupManager.HideCurrentPopup();
        // Opens the friends' tab once and hides it, so that its controls exist while nobody looks
        // at them. A request that arrives then must be counted, and not taken as seen.
        var social = (SocialPopup)PopupManager.ShowPopup(PopupType.Social, [SocialPopup.FriendsTab])!;
        world.Step();
        PopupManager.HideCurrentPopup();
        var other = world.Server.Call();
        other.Login();
        other.Ask(OperationCode.AddFriend, new() { [FriendKey.OtherId] = Data.applicationUser.UserId });
        world.StepUntil(static () => NotificationManager.instance.FriendCount > 0, 5);
        // Shown without naming a tab, so the request has to be noticed by the badge on the
        // friends' button.
        PopupManager.ShowPopup(PopupType.Social);
        world.Step(2);
        Assert.Equal((1, Badge.Alert), (NotificationManager.instance.FriendCount, social.transButtonFriends.Badge));
    }

    /// <summary>The narrow panel shows each request as long as it waits for an answer, and a refusal in words.</summary>
    [AvaloniaFact]
    public void Requests_come_and_go_while_they_are_looked_at()
    {
        Enter();
        var me = world.Server.Game.Accounts.Find(Data.applicationUser.UserId)!;
        var social = (SocialPopup)PopupManager.ShowPopup(PopupType.Social, [SocialPopup.FriendsTab])!;
        social.socialFriendController.tabs.SelectedIndex = 2;
        world.Step();
        // Searches the tree anew on each call, because rows come and go between the checks.
        RequestTabItemController[] Rows() => [.. social.GetVisualDescendants().OfType<RequestTabItemController>().Where(static r => r.IsVisible)];
        string[] Told() => [.. FloatingTextController.instance!.listFloatingText.Where(static t => t.IsVisible).Select(static t => t.text.Text!)];

        var other = world.Server.Call();
        string id = other.Login().GetString(Key.UserId)!;
        // Sends as the second player and waits until the panel shows the given number of requests,
        // so that the next step does not run ahead of the screen.
        void Send(OperationCode code, int rows)
        {
            other.Ask(code, new() { [FriendKey.OtherId] = me.Id });
            world.StepUntil(() => Rows().Length == rows);
        }

        Send(OperationCode.AddFriend, 1);
        // The request is in view, so it adds nothing to the count of unseen ones.
        Assert.Equal((id, 0), (Rows()[0].Item!.UserId, NotificationManager.instance.FriendCount));
        // Ending a friendship that was never accepted takes the request back.
        Send(OperationCode.UnFriend, 0);
        Send(OperationCode.AddFriend, 1);
        Rows()[0].denyFriendBtn.Press();
        world.StepUntil(() => Rows().Length == 0);

        Send(OperationCode.AddFriend, 1);
        // Fills the friends' list in the server's own record, which makes the server refuse the
        // acceptance. The client knows nothing of these 200 and has to show the reason it is
        // given.
        var friends = me.Edit(FriendRecord.Document).Players;
        string[] many = [.. Enumerable.Range(0, 200).Select(static i => $"friend {i}")];
        Array.ForEach(many, f => friends[f] = FriendStatus.Ok);
        Assert.Empty(Told());
        Rows()[0].acceptFriendBtn.Press();
        world.StepUntil(() => Told().Length > 0);
        Assert.Equal([LocalizationManager.GetText("friends_refused_full")], Told());
        // A refusal must not use up the request: once there is room again, the same row is
        // accepted below.
        Assert.Single(Rows());
        Array.ForEach(many, f => friends.Remove(f));
        Rows()[0].acceptFriendBtn.Press();
        world.StepUntil(() => Rows().Length == 0);
        Assert.Equal(FriendStatus.Ok, Data.FriendDic[id].Status);

        // Whoever is about to answer one request must not answer another, because one above has gone.
        foreach (int i in Enumerable.Range(0, 40))
        {
            Data.FriendDic[$"{i}"] = new FriendItem { UserId = $"{i}", Status = FriendStatus.NotAccept };
        }

        Data.OnUpdateFriendDic!();
        var list = social.GetVisualDescendants().OfType<RowList>().Single(static l => l.IsEffectivelyVisible);
        list.ScrollToIndex(20);
        world.Step(2);
        // Measures the row's top within the list. Single also fails if user "22" has been scrolled
        // out of sight.
        double Place() => Rows().Single(static r => r.Item!.UserId == "22").TranslatePoint(default, list)!.Value.Y;
        double before = Place();
        // Request "3" lies above the rows in view. If the list merely kept its offset, "22" would
        // move up by one row, and a press meant for it would hit its neighbour.
        Data.FriendDic.Remove("3");
        Data.OnUpdateFriendDic!();
        world.Step(2);
        Assert.Equal(before, Place());
    }

    /// <summary>Where the friends are is asked for again and again: the list must not run away from who reads it.</summary>
    [AvaloniaFact]
    public void The_friends_stay_where_they_are_read()
    {
        var screen = Enter();
        foreach (int i in Enumerable.Range(0, 40))
        {
            // Each name begins with "An", so the keyword typed later still fits them and the list
            // stays long enough to scroll.
            Data.FriendDic[$"{i}"] = new FriendItem { UserId = $"{i}", UserUnit = new UserUnit { DisplayName = $"An {i}" } };
        }

        Data.OnUpdateFriendDic!();
        var list = screen.friendTabController.GetVisualDescendants().OfType<RowList>().Single();
        world.Step(2);
        // Goes to the very end, where a list that starts over when the friends' whereabouts arrive
        // would show it most clearly.
        list.ScrollTo(1);
        world.Pass(7);
        Assert.Equal(1, list.Fraction);
        screen.friendTabController.keywordField.Text = "an";
        Dispatcher.UIThread.RunJobs();
        world.Step(2);
        // A new keyword makes another list, and that one is read from the top.
        Assert.Equal(0, list.Fraction);
    }

    [AvaloniaFact]
    public void Gifts_and_new_friends_are_told_once_also_after_a_table_and_a_time_away()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.LogIn();
        world.Pass(3);
        var (api, server) = (PhotonNetworkAPI.instance, world.Server);
        string me = Data.applicationUser.UserId;
        var others = Enumerable.Range(0, 3).Select(_ => server.Call()).ToArray();
        var accounts = Array.ConvertAll(others, o => server.Game.Accounts.Find(o.Login().GetString(Key.UserId)!)!);
        // Giving costs currency, so the givers get gems first, on the server and through its Do.
        server.Do(() => Array.ForEach(accounts, a => server.Game.Get<Gifts>().AddCurrency(a, CurrencyType.Gem, 1_000, "Test")));
        string first = LocalizationManager.GetText("friends_gift_txt", ("name", accounts[0].DisplayName)), two = LocalizationManager.GetText("friends_gifts_txt", ("count", 2));

        Assert.Equal([first], Told(() => Give(0)));
        // Two gifts close together make one toast with their number, not two with names.
        Assert.Equal([two], Told(() => Give(0, 1)));
        Assert.Equal([LocalizationManager.GetText("friends_asked_txt", ("name", accounts[1].DisplayName))], Told(() => others[1].Ask(OperationCode.AddFriend, new() { [FriendKey.OtherId] = me })));

        // While the gifts themselves are on screen, a toast about them would say nothing new.
        PopupManager.ShowPopup(PopupType.GiftingUser);
        Assert.Empty(Told(() => Give(0)));
        PopupManager.HideCurrentPopup();
        // Empties the name in the client's cache to reach the wording for an unknown giver. It is
        // put back afterwards, because later checks expect the name again.
        api.GetUserUnitFromUserId(accounts[0].Id).DisplayName = "";
        Assert.Equal([LocalizationManager.GetText("friends_gift_txt", ("name", LocalizationManager.GetText("friends_somebody_txt")))], Told(() => Give(0)));
        api.GetUserUnitFromUserId(accounts[0].Id).DisplayName = accounts[0].DisplayName;

        api.AddBlock(accounts[2].Id);
        world.StepUntil(() => Data.BlockItemDic.ContainsKey(accounts[2].Id));
        Assert.Empty(Told(() => Give(2)));

        Sit();
        // At the table nothing is told, yet the gift is kept. On leaving, the toast names the
        // first giver alone; had the blocked third one been counted, it would speak of two.
        Assert.Empty(Told(() => Give(0, 2)));
        Assert.Equal([first], Told(() => api.LeaveRoom()));

        // The first time away brings three gifts, one of them from the blocked player, and so a
        // toast for two. The second brings just a blocked one and must stay silent, which also
        // shows that the earlier gifts are not told again.
        foreach (string[] news in (string[][])[[two], []])
        {
            // Keeps the client from coming back before the gifts have been given; the lambda below
            // lifts it once they have.
            world.IsServerDown = true;
            world.Link!.Dispose();
            world.Pass(1);
            Assert.Equal(news, Told(() =>
            {
                Give(news.Length > 0 ? [0, 1, 2] : [2]);
                world.IsServerDown = false;
                world.StepUntil(static () => NetworkingPeer.connected);
            }));
        }

        // Who is sent away from the table for a repair has other things to read.
        Sit();
        Assert.Empty(Told(() =>
        {
            Give(0);
            world.Pass(1);
            server.Do(() => new ServerConsole(server.Game).Run("repair 5"));
        }));
        // Makes sure the repair did end the stay at the table, as the silence would otherwise
        // prove nothing.
        Assert.False(api.InRoom);

        void Sit()
        {
            api.JoinOrCreateRoom("Random", "", 4, true, true, 2000, new() { [0] = (byte)0, [1] = (byte)0, [2] = false }, GameRoomType.Velmora);
            world.StepUntil(() => api.InRoom);
        }

        void Give(params int[] givers) =>
            Array.ForEach(givers, i => others[i].Ask(OperationCode.GivingGift, new() { [GiftingKey.FriendId] = me, [GiftingKey.GiftId] = 0, [GiftingKey.Message] = "" }));

        // Hides old toasts, lets something happen and returns the texts still visible after
        // Pass(4). A notice given twice would appear twice, so comparing with one text also proves
        // that it came once.
        string[] Told(Action happens)
        {
            var toasts = FloatingTextController.instance!.listFloatingText;
            toasts.ForEach(static t => t.IsVisible = false);
            happens();
            world.Pass(4);
            return [.. toasts.Where(static t => t.IsVisible).Select(static t => t.text.Text!)];
        }
    }

    [AvaloniaFact]
    public void A_block_is_told_as_long_ago_as_it_was()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        world.Step(2);
        (double Hours, string Age)[] cases =
            [(36, "Muted 2 days ago"), (24, "Muted 1 day ago"), (12.5, "Muted 1 day ago"), (10, "Muted 10 hours ago"), (1.5, "Muted 2 hours ago"), (45 / 3600.0, "Muted 1 minute ago"), (20 / 3600.0, "Muted 20 seconds ago"), (0.0001, ""), (-7, "")];
        // The largest unit that rounds to at least one is used: 12.5 hours are 0.52 days and
        // become 1 day, while 10 hours are 0.42 days and stay hours. In the same way 45 seconds
        // become a minute and 20 do not. Less than half a second, or a time in the future, gives
        // no text.
        Assert.All(cases, static c => Assert.Equal(c.Age, UIBlockedUserItem.Age((long)(c.Hours * 3_600_000))));

        Enter();
        // Needs an account that already has somebody in FriendDic after the login; First throws
        // otherwise.
        string someone = Data.FriendDic.Keys.First();
        PhotonNetworkAPI.instance.AddBlock(someone);
        world.StepUntil(() => Data.BlockItemDic.ContainsKey(someone));
        // The server's stamp and the client's clock may differ by five seconds either way. A stamp
        // in another unit or time zone would fall far outside.
        Assert.InRange(Data.UTCTimeMilliseconds - Data.BlockItemDic[someone].TsCreate, -5000, 5000);
    }

    private static string[] Friends(FriendPopup screen) =>
        [.. screen.friendTabController.GetVisualDescendants().OfType<FriendTabItemVer2Controller>().Where(static r => r.IsVisible).Select(static r => r.Item!.UserId)];

    /// <summary>
    /// Waits for a visible row of this user whose name has arrived, as the row can appear before
    /// its UserUnit is filled. It searches once more at the end, so the caller gets the row as it
    /// is now.
    /// </summary>
    private FriendTabItemController Row(View tab, string id)
    {
        FriendTabItemController? Find() => tab.GetVisualDescendants().OfType<FriendTabItemController>().FirstOrDefault(r => r.IsVisible && r.Item?.UserId == id && r.Item.UserUnit!.DisplayName.Length > 0);
        world.StepUntil(() => Find() != null);
        return Find()!;
    }

    /// <summary>
    /// Waits for the rank data as the sign that the login is through, and then lets more time pass
    /// before the popup opens. Tests that need no popup in front must hide this one or use
    /// world.LogIn instead.
    /// </summary>
    private FriendPopup Enter()
    {
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => Data.Rank.IsInit, 20);
        world.Pass(6);
        var screen = (FriendPopup)PopupManager.ShowPopup(PopupType.Friend)!;
        world.Step(2);
        return screen;
    }
}
