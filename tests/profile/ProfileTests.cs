/*
 * Drives profiles, friend buttons, reports, gifts, large portraits and the picture card through a
 * World whose client is logged in before each test. Tests change accounts on the server directly
 * or through a second caller, let time pass, and then read the controls of the current popup. Show
 * and Report open another player's profile, Somebody picks a computer player to look at, and Own
 * and Other cast whatever popup is on top. Reports, favourites and answers are remembered on the
 * client, and several tests turn on when that memory is used and when it is not.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>Profiles, as a player who has logged in opens them.</summary>
public sealed class ProfileTests : IDisposable
{
    private readonly World world = new() { ServerSettings = new() { Seed = 3 } };

    public ProfileTests()
    {
        // Cleared before the login, so that a test does not go on as the player of an earlier one.
        StoredIdentity.Clear();
        world.LogIn();
        world.Pass(1);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static PlayerInfomationPopup Own => (PlayerInfomationPopup)PopupManager.currentPopup!;
    /// <summary>
    /// Read anew at each use, so it means the popup on top at that moment and throws if that is of
    /// another kind. A test that goes on past a change of popups keeps its own reference.
    /// </summary>
    private static OtherPlayerInfomationPopup Other => (OtherPlayerInfomationPopup)PopupManager.currentPopup!;

    [AvaloniaFact]
    public void The_numbers_of_others_come_once_in_a_while_and_only_to_their_own_profile()
    {
        var (an, binh) = (Somebody(12), Somebody(34));
        Show(an);
        // No time has passed since the request, so the win count shows dashes and the rank is
        // hidden.
        Assert.Equal(("--", false), (Other.deeds.winCountTxt.Text, Other.deeds.rankTransf.IsVisible));
        // The second profile opens while the answer for the first may still be on its way. If that
        // answer landed here, the count would read 12 instead of 34.
        Show(binh);
        world.Pass(0.5);
        Assert.Equal("34", Other.deeds.winCountTxt.Text);
        an.Edit(PlayerRecords.Statistic).Win = 13;
        Show(an);
        // The numbers are there at once and still say 12, though the server has 13 by now: they
        // come from the earlier answer. Passing time does not change them either, so no new
        // request has been made.
        Assert.Equal(("12", true), (Other.deeds.winCountTxt.Text, Other.deeds.rankTransf.IsVisible));
        world.Pass(0.5);
        Assert.Equal("12", Other.deeds.winCountTxt.Text);

        // So long a frame costs the link, which comes back by itself.
        world.Game.Loop.Step(TimeSpan.FromMinutes(5));
        // Waits for the popup that the client shows once it is back, as the next request needs the
        // link.
        world.StepUntil(static () => PopupManager.currentPopup is CreateDorvikAccountPopup, 30);
        Show(an);
        world.Pass(0.5);
        // Five minutes are long enough for the old answer to be dropped, so the 13 is fetched.
        Assert.Equal("13", Other.deeds.winCountTxt.Text);

        // The own one follows the game while it is open.
        PopupManager.ShowPopup(PopupType.PlayerInfomation);
        // Changed on the client alone and read without a step: the open profile has to listen to
        // the statistic itself.
        Me.UserStatistic.WinCount = 7;
        Assert.Equal("7", Own.deeds.winCountTxt.Text);
    }

    /// <summary>
    /// Plays both ends of a friendship: the client presses buttons, and a second caller sends the
    /// requests of the other player.
    /// </summary>
    [AvaloniaFact]
    public void The_buttons_follow_what_both_sides_do_and_what_the_server_refuses()
    {
        var caller = world.Server.Call();
        string id = caller.Login().GetString(PlayerParameterCode.UserId)!;
        Show(world.Server.Game.Accounts.Find(id)!);
        // Kept because the same popup has to follow all the changes without being opened again.
        var profile = Other;
        GameButton[] all = [profile.addFriendBtn, profile.cancelFriendBtn, profile.acceptFriendBtn, profile.denyFriendBtn, profile.unFriendBtn];
        // Names the visible buttons in the order of the list above, so one string checks at once
        // which are shown and which are hidden.
        string Seen() => string.Join(' ', all.Where(static b => b.IsVisible).Select(static b => b.Name));
        void Press(GameButton button)
        {
            button.Press();
            world.Pass(2.5);
        }

        Assert.Equal("addFriendBtn", Seen());
        Press(profile.addFriendBtn);
        Assert.Equal("cancelFriendBtn", Seen());
        caller.Ask(OperationCode.AcceptFriend, new() { [FriendKey.UserId] = id, [FriendKey.OtherId] = Me.UserId });
        world.Pass(0.5);
        Assert.Equal("unFriendBtn", Seen());
        // Single holds only if no other floating text is still visible, so the text about the
        // accepted request must be the one on screen.
        Assert.Equal(LocalizationManager.GetText("popup_accept_request"), Assert.Single(FloatingTextController.instance!.listFloatingText, static t => t.IsVisible).text.Text);
        caller.Ask(OperationCode.UnFriend, new() { [FriendKey.UserId] = id, [FriendKey.OtherId] = Me.UserId });
        world.Pass(0.5);
        Assert.Equal("addFriendBtn", Seen());
        caller.Ask(OperationCode.AddFriend, new() { [FriendKey.UserId] = id, [FriendKey.OtherId] = Me.UserId });
        world.Pass(0.5);
        Assert.Equal("acceptFriendBtn denyFriendBtn", Seen());

        // Taken back at the other end, but that is not known here yet.
        world.Server.Game.Accounts.Find(Me.UserId)!.Edit(FriendRecord.Document).Players.Remove(id);
        Press(profile.acceptFriendBtn);
        // The request is gone from the server's record, so accepting it is refused. The buttons
        // then stay as they were instead of showing a friendship that does not exist.
        Assert.Equal("acceptFriendBtn denyFriendBtn", Seen());

        Press(profile.blockBtn);
        Assert.Equal((false, true), (profile.blockBtn.IsVisible, profile.unBlockBtn.IsVisible));
    }

    /// <summary>
    /// Two counts are at work: the client notes its reports in the preferences and refuses early,
    /// and the server counts stored ones. The test fills both, then wipes the client's notes to
    /// reach the server's own refusal.
    /// </summary>
    [AvaloniaFact]
    public void Five_players_can_be_reported_on_a_day_each_once_and_only_what_arrives_counts()
    {
        int Stored() => (int)world.Server.Store.First("SELECT count(*) FROM report WHERE made_by=?1", static r => r.GetInt64(0), Me.UserId);
        var players = Enumerable.Range(0, 7).Select(Somebody).ToArray();
        Report("nobody");
        world.Pass(1);
        // A report on an unknown id is not stored, and the client must not note it either, or it
        // would use up one of the five.
        Assert.Equal((0, null), (Stored(), ReportLimits.Refuse("nobody")));
        PopupManager.HideCurrentPopup();

        for (int i = 0; i < 5; i++)
        {
            Report(players[i].Id);
            world.Pass(1);
            // A report that went through closes the profile.
            Assert.IsNotType<OtherPlayerInfomationPopup>(PopupManager.currentPopup);
        }

        Assert.Equal(5, Stored());
        // This player has been reported already, yet the limit of the day is what is told: it
        // takes precedence.
        Assert.Equal("general_report_reachlimit", ReportLimits.Refuse(players[0].Id));
        Report(players[5].Id);
        // Looked at without letting time pass: the client refuses the sixth report itself and the
        // profile stays open.
        Assert.IsType<OtherPlayerInfomationPopup>(PopupManager.currentPopup);

        // The server counts for itself, and begins anew at its own midnight. What it refuses stays to be sent later.
        Preferences.Current.Set("Report_Number", 0);
        Preferences.Current.Set($"Report_{players[0].Id}", 0L);
        // With the client's notes gone both reports reach the server. The sixth player meets the
        // daily limit, while the first one is told that he has been reported already.
        foreach (var (player, told) in new[] { (players[5], "general_report_reachlimit"), (players[0], "general_report_alreadydid") })
        {
            Report(player.Id, "why");
            world.Pass(1);
            // A refusal leaves the count at five and the reason in the form, with the button still
            // usable for another try.
            Assert.Equal((5, "why", true), (Stored(), Other.reportPlayerController.reasonField.Text, Other.reportPlayerController.okBtn.IsEffectivelyEnabled));
            Assert.Contains(FloatingTextController.instance!.listFloatingText, t => t.IsVisible && t.text.Text == LocalizationManager.GetText(told));
        }

        PopupManager.HideCurrentPopup();
        Show(players[0]);
        // The unsent reason is kept for the player it was written about; the next player's form
        // starts empty.
        Assert.Equal("why", Other.reportPlayerController.reasonField.Text);
        Show(players[1]);
        Assert.Equal("", Other.reportPlayerController.reasonField.Text);

        // Noted while the clock was wrong.
        Preferences.Current.Set($"Report_{players[1].Id}", CustomDateTime.Tomorrow0hMillitime() + 1);
        // A note dated after the coming midnight cannot be from today, so it must not block the
        // report.
        Assert.Null(ReportLimits.Refuse(players[1].Id));
        world.Time.Advance(TimeSpan.FromDays(1));
        Assert.Null(ReportLimits.Refuse(players[0].Id));
    }

    /// <summary>What is known of a player at first, nothing, has the same built-in portrait as a photo.</summary>
    [AvaloniaFact]
    public void A_photo_that_becomes_known_later_is_shown()
    {
        var (told, avatar) = (0, new UserAvatar());
        avatar.OnUpdateTexture += () => told++;
        (avatar.AvatarType, avatar.Value) = (UserAvatarType.Facebook, "someone");
        // Type and value are assigned one after the other, yet listeners are to hear it once. A
        // count of 0 would leave the old portrait standing, and 2 would mean telling about a
        // half-changed avatar.
        Assert.Equal(1, told);
    }

    [AvaloniaFact]
    public void Gifts_are_in_the_profile_only_while_they_can_be_sent()
    {
        var timetable = world.Server.Game.Get<Timetable>();
        Show(Somebody(3));
        // Two things can close gifting, the phase of the event and a repair, and each is closed
        // and opened again in turn. The cases depend on their order, since each starts from the
        // state that the one before has left.
        foreach (var (change, isOpen) in new (Action, bool)[]
        {
            (() => timetable.Enter(TimedEvent.Gifting, EventPhase.Over), false),
            (() => timetable.Enter(TimedEvent.Gifting, EventPhase.Running), true),
            (() => timetable.SetTimes(TimedEvent.Gifting, timetable.Current(TimedEvent.Gifting)!.Times, isRepairing: true), false),
            (() => timetable.SetTimes(TimedEvent.Gifting, timetable.Current(TimedEvent.Gifting)!.Times), true),
        })
        {
            // Whoever is just choosing a gift is led back to the profile.
            Other.tabs.SelectedIndex = Other.giftingBtn.IsVisible ? 2 : 0;
            world.Server.Game.Post(change);
            world.Pass(0.5);
            // Tab 0 is expected in all cases: when gifts close, the player is led back to it, and
            // when they open, he is not moved away.
            Assert.Equal((isOpen, 0), (Other.giftingBtn.IsVisible, Other.tabs.SelectedIndex));
        }
    }

    [AvaloniaFact]
    public void A_portrait_from_another_place_is_fetched_large_once_and_only_its_button_closes_it()
    {
        int asked = 0;
        var answer = Http.Local!;
        // Wraps the handler that was there and passes everything on to it, counting just the
        // requests for the large width.
        Http.Local = (method, address, body, options) =>
        {
            asked += address.Query.Contains("width=720", StringComparison.Ordinal) ? 1 : 0;
            return answer(method, address, body, options);
        };
        Show(world.Server.Game.Get<Velmora.Server.Tables>().Computers.All.First(static a => a.Read(PlayerRecords.Profile).AvatarType == UserAvatarType.Facebook));
        world.Pass(0.5);
        // The portrait takes presses here because it is a photo with a larger version to fetch.
        Assert.True(Other.face.portrait.IsHitTestVisible);
        // The second round opens the same portrait again and must do without a request, which the
        // count of 1 below proves.
        for (int i = 0; i < 2; i++)
        {
            Other.face.portrait.RaiseEvent(new(Button.ClickEvent));
            var picture = Assert.IsType<ShowAvatarPopup>(PopupManager.currentPopup);
            Wait(() => picture.avatarImg.Source?.Size.Width == 720);
            PopupManager.instance!.PressBack();
            // The back key leaves this popup open; the close event of its title panel is what ends
            // it.
            Assert.Same(picture, PopupManager.currentPopup);
            picture.panel.RaiseEvent(new(TitlePanel.ClosedEvent));
            Assert.NotSame(picture, PopupManager.currentPopup);
        }

        Assert.Equal(1, asked);
        // A name that leads out of the photo folder must end in a message instead of an endless
        // wait.
        PopupManager.ShowPopup(PopupType.ShowAvatar, ["../config/x"]);
        Wait(static () => PopupManager.currentPopup is MessageBoxPopup);
    }

    [AvaloniaFact]
    public void The_card_shows_up_to_six_favourites_and_remembers_them_for_its_account()
    {
        var frames = IngameManager.instance.avatarFrameConfigGame.avatarFrameItems;
        // Seven frames, one more than the card has places for.
        int[] owned = [35, 3, 13, 19, 24, 28, 30];
        Array.ForEach(owned, id => frames[id].Owned = true);
        var showcase = new Showcase(Me.UserId);
        // Frames lead the list, rarest first and the higher id first within a rarity. The factor
        // of 100 keeps the two apart as long as ids stay below it.
        Assert.Equal(frames.Where(static f => f.Owned).OrderByDescending(static f => ((int)f.Rarity * 100) + f.Id), showcase.Others.TakeWhile(static o => o.FrameItem != null).Select(static o => o.FrameItem!));
        Array.ForEach(owned, id => showcase.Add(showcase.Others.First(o => o.FrameItem?.Id == id)));
        // The places keep the order of adding, and the seventh, frame 30, is not taken.
        Assert.Equal(owned[..6], Frames());
        showcase.Remove(showcase.Shown[0]);
        // Frame 35 was shown first. Once removed it is offered again, and at the head of the list
        // by the order checked above.
        Assert.Equal(35, showcase.Others[0].FrameItem!.Id);
        frames[13].Owned = false;
        // Five were left after the removal; frame 13 drops out because it is no longer owned.
        Assert.Equal([3, 19, 24, 28], Frames());
        Assert.Empty(new Showcase("somebody else").Shown);
        Preferences.Current.Set("DataScreenShot", "{\"userId\":");
        // A stored text that breaks off in the middle counts as no favourites and must not throw.
        Assert.Empty(new Showcase(Me.UserId).Shown);

        PopupManager.ShowPopup(PopupType.ScreenShot);
        world.Step(2);
        var card = (ScreenShotPopup)PopupManager.currentPopup!;
        card.buttonScreenShot.Press();
        Assert.True(card.groupPictureHolder.IsVisible && File.Exists(ScreenshotManager.GetFullPath()));
        card.cancelBtn.Press();

        // There is a way out also where nothing can be written.
        File.Delete(ScreenshotManager.GetFullPath());
        // A folder with the name of the picture file makes writing fail.
        Directory.CreateDirectory(ScreenshotManager.GetFullPath());
        card.buttonScreenShot.Press();
        // After the failed write no picture is shown, and both the way back and the button for
        // another try are there.
        Assert.Equal((false, true, true), (card.groupPictureHolder.IsVisible, card.buttonBack.IsVisible, card.buttonScreenShot.IsVisible));
        Directory.Delete(ScreenshotManager.GetFullPath());

        // Builds a new Showcase each time, so it checks what has been stored and not what the
        // object above still holds.
        int[] Frames() => [.. new Showcase(Me.UserId).Shown.Select(static s => s.FrameItem!.Id)];
    }

    public void Dispose() => world.Dispose();

    private void Wait(Func<bool> done) => world.WaitUntil(done);

    /// <summary>A computer player who has won so many games.</summary>
    private Account Somebody(int wins)
    {
        // The number of wins is also the position among the computer players, so different numbers
        // give different accounts. It has to be smaller than their count, or ElementAt throws.
        var account = world.Server.Game.Get<Velmora.Server.Tables>().Computers.All.ElementAt(wins);
        account.Edit(PlayerRecords.Statistic).Win = wins;
        return account;
    }

    private static void Show(Account account) => PopupManager.ShowPopup(PopupType.OtherPlayerInfomation, [account.Id]);

    /// <summary>
    /// Fills in and sends the form as a player would, with the first report type. It returns right
    /// after the press, so the caller has to let time pass before looking for the server's answer.
    /// </summary>
    private void Report(string id, string reason = "")
    {
        PopupManager.ShowPopup(PopupType.OtherPlayerInfomation, [id]);
        world.Step();
        Other.tabs.SelectedIndex = 1;
        var form = Other.reportPlayerController;
        ((GameButton)form.selectReportTypeBtns.Children[0]).Press();
        form.reasonField.Text = reason;
        form.okBtn.Press();
    }
}
