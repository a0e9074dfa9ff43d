/*
 * Runs the client's popups without a screen against a test server whose clock stands at or shortly
 * before the moment in question, and checks what they show once time has passed. A test makes the
 * server, then a World on it, logs in, changes the account's records through server.Do, opens a
 * popup with Open and lets time go by with world.Pass. Two midnights matter: days of the calendar
 * and the farms end at midnight in Vietnam, 17:00 UTC, those of the spent gems at midnight UTC.
 */
using Avalonia;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>What every day brings is there again after midnight, for a player whose game stays open.</summary>
public sealed class MidnightTests
{
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    [AvaloniaFact]
    public void The_next_day_can_be_taken_without_a_new_login()
    {
        // 40 seconds before midnight in Vietnam.
        using var server = new TestServer(new(new DateTimeOffset(2026, 3, 4, 16, 59, 20, TimeSpan.Zero)));
        using var world = new World(server: server);
        // CheckIn expects a count of 1, so the player must be new: no identity from before may be
        // left to log in with.
        StoredIdentity.Clear();
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        world.StepUntil(static () => PopupManager.currentPopup is not (null or SelectLoginPopup), 15);
        PopupManager.Replace(PopupType.MainScreen, isAll: true);

        CheckIn(world, day: 1);
        var chest = Open<THGPopup>(world, PopupType.THG).GetVisualDescendants().OfType<DailyCoinController>().First();
        chest.dailyRequestBtn.Press();
        world.StepUntil(static () => NotificationManager.instance.THGDailyCoinBonusCount == 0, 5);
        Assert.False(chest.dailyRequestBtn.IsVisible);
        PopupManager.Replace(PopupType.MainScreen, isAll: true);

        // The clock began 40 seconds before midnight and has moved on since, so 40 more surely
        // lead past it.
        world.Pass(40);
        Assert.Equal(1, NotificationManager.instance.THGDailyCoinBonusCount);
        CheckIn(world, day: 2);
    }

    /// <summary>For some minutes the gift of the day before can still be taken; then the run of days is over, and the calendar says so.</summary>
    [AvaloniaFact]
    public void A_calendar_that_stays_open_over_midnight_shows_what_it_pays()
    {
        using var server = new TestServer(new(new DateTimeOffset(2026, 3, 4, 16, 59, 20, TimeSpan.Zero)));
        using var world = new World(server: server);
        world.LogIn();
        var account = server.Game.Accounts.Find(Me.UserId)!;
        // Twelve days taken, the last one a day ago: the thirteenth gift is due.
        server.Do(() => account.Edit(AttendanceRecord.Document).Boards[AttendanceManager.MainBoard] = new() { Count = 12, TsLast = server.Game.Clock.Now - Clock.Day });
        var calendar = Open<AttendancePopup>(world, PopupType.Attendance);
        Assert.Equal(13, Offered());
        // These 60 seconds end about 20 seconds after midnight, and the 300 that follow more than
        // five minutes after it, when the run is broken and day 1 is offered.
        world.Pass(60);
        Assert.Equal(13, Offered());
        world.Pass(300);
        Assert.Equal(1, Offered());

        // Single also demands that exactly one slot is open to a claim; none or two would throw.
        int Offered() => calendar.attendanceRewardSlotLst.Children.Cast<UIAttendanceDayRewardSlot>().Single(static s => s.isDayClaim).baseData.day;
    }

    /// <summary>It reaches the server when the day is over there, and the reward is on its way by mail.</summary>
    [AvaloniaFact]
    public void A_claim_in_the_very_moment_of_midnight_is_no_error()
    {
        var midnight = new DateTimeOffset(2026, 3, 5, 0, 0, 0, TimeSpan.Zero);
        using var server = new TestServer(new(midnight.AddSeconds(-40)));
        using var world = new World(server: server);
        world.LogIn();
        var account = server.Game.Accounts.Find(Me.UserId)!;
        // Spending 20 gems reaches a goal, without which no claim button further down would be
        // enabled.
        server.Do(() =>
        {
            server.Game.Get<Gifts>().AddCurrency(account, CurrencyType.Gem, 100, "Test");
            server.Game.Get<Till>().Sell(account, CurrencyType.Gem, 20, "Test");
        });
        var board = Open<AnnouncementBoardPopup>(world, PopupType.AnnouncementBoard);
        board.tabs.SelectedIndex = BoardTab.All.ToList().FindIndex(static t => t.Event?.Invoke() == GameManager.instance.dataCenter.SpendGems);
        // Stops in the last frame before midnight: the client still offers the claim, and the
        // request meets a server whose day is over.
        world.StepUntil(() => world.Time.GetUtcNow() + World.Frame >= midnight);
        board.GetVisualDescendants().OfType<GoalItemController>().First(static g => g.buttonClaim is { IsEffectivelyVisible: true, IsEnabled: true }).buttonClaim.Press();
        world.Pass(1);
        // No error box has come on top, the words for a late claim are shown, and the reward lies
        // in exactly one letter.
        Assert.Same(board, PopupManager.currentPopup);
        Assert.True(FloatingTextController.IsShown("event_claim_late"));
        Assert.Equal(1, server.Store.First("SELECT count(*) FROM mail WHERE reason='gems rest'", static r => r.GetInt32(0)));
    }

    /// <summary>The sixth gift has no video: who presses without looking, where the button was the days before, takes it too.</summary>
    [AvaloniaFact]
    public void A_press_where_the_gift_was_yesterday_takes_todays()
    {
        using var server = new TestServer(new(new DateTimeOffset(2026, 3, 4, 6, 0, 0, TimeSpan.Zero)));
        using var world = new World(server: server);
        world.LogIn();
        var account = server.Game.Accounts.Find(Me.UserId)!;
        var calendar = Show(days: 4);
        Point[] places = [MiddleOf(calendar.buttonClaim), MiddleOf(calendar.buttonWatchAds)];
        calendar.Close();
        calendar = Show(days: 5);
        Assert.False(calendar.buttonWatchAds.IsVisible);
        // Each point is carried over into the claim button's own coordinates, where the button
        // begins at 0, 0; hence the Rect of its size alone.
        Assert.All(places, place => Assert.True(new Rect(calendar.buttonClaim.Bounds.Size).Contains(world.Window.TranslatePoint(place, calendar.buttonClaim)!.Value)));

        AttendancePopup Show(int days)
        {
            // A last gift one day ago keeps the run alive, so Count = 4 offers the fifth gift and
            // 5 the sixth.
            server.Do(() => account.Edit(AttendanceRecord.Document).Boards[AttendanceManager.MainBoard] = new() { Count = days, TsLast = server.Game.Clock.Now - Clock.Day });
            return Open<AttendancePopup>(world, PopupType.Attendance);
        }

        Point MiddleOf(Visual button) => button.TranslatePoint(new(button.Bounds.Width / 2, button.Bounds.Height / 2), world.Window)!.Value;
    }

    [AvaloniaFact]
    public void Friends_farms_that_stay_open_offer_what_is_to_be_done_there_now()
    {
        using var server = new TestServer(new(new DateTimeOffset(2026, 3, 4, 16, 59, 0, TimeSpan.Zero)));
        using var world = new World(server: server);
        world.LogIn();
        var account = server.Game.Accounts.Find(Me.UserId)!;
        var friend = server.Game.Accounts.Find(server.Call().Login().GetString(PlayerParameterCode.UserId)!)!;
        server.Do(() =>
        {
            account.Edit(FriendRecord.Document).Players = new() { [friend.Id] = FriendStatus.Ok };
            // Both pigs get hungry in 10 seconds but are grown up in a day, so that none comes of
            // age during the test.
            friend.Edit(FarmRecord.Document).Pens =
                [.. Enumerable.Range(0, 2).Select(_ => new FarmRecord.Pen { IsOpen = true, TsGrown = server.Game.Clock.Now + Clock.Day, TsHungry = server.Game.Clock.Now + 10_000 })];
        });
        var farm = Open<PigFarmPopup>(world, PopupType.PigFarm);
        farm.tabs.SelectedIndex = 1;
        world.Pass(1);
        var farms = farm.friendFarms;
        Assert.Equal((1, false), (farms.list.Count, farms.deeds.IsVisible));

        world.Pass(12);
        Assert.True(farms.deeds.IsVisible);
        int skins = Me.UserCurrency.PigSkin;
        farms.helpBtn.Press();
        world.Pass(2);
        // One press helps one pig for 2 skins, and the button goes although the other has not been
        // helped.
        Assert.Equal((false, skins + 2), (farms.deeds.IsVisible, Me.UserCurrency.PigSkin));

        // The other pig is for the next day.
        world.Pass(80);
        Assert.True(farms.deeds.IsVisible);
    }

    [AvaloniaFact]
    public void A_pig_that_grows_up_while_friends_farms_are_looked_at_can_be_taken_on_the_way_back()
    {
        using var server = new TestServer(new(new DateTimeOffset(2026, 3, 4, 6, 0, 0, TimeSpan.Zero)));
        using var world = new World(server: server);
        world.LogIn();
        var account = server.Game.Accounts.Find(Me.UserId)!;
        // The times are milliseconds: one pig is grown after 20 seconds, the other after an hour.
        server.Do(() => account.Edit(FarmRecord.Document).Pens =
            [.. new[] { 20, 3600 }.Select(s => new FarmRecord.Pen { IsOpen = true, TsGrown = server.Game.Clock.Now + (s * 1000), TsHungry = server.Game.Clock.Now + 3_600_000 })]);
        var farm = Open<PigFarmPopup>(world, PopupType.PigFarm);
        var pens = farm.listPigstyFarm.Children.Cast<PigstyFarmController>().ToArray();
        Assert.Equal((false, false), (pens[0].actBtn.IsVisible, pens[1].actBtn.IsVisible));

        farm.tabs.SelectedIndex = 1;
        world.Pass(30);
        farm.tabs.SelectedIndex = 0;
        world.Pass(1);
        Assert.Equal((true, false), (pens[0].actBtn.IsVisible, pens[1].actBtn.IsVisible));
        // 3600 less the 0.5 of Open, 30 among the friends and 1 after makes 3568.5: the countdown
        // went on while it was out of sight.
        Assert.InRange(pens[1].textTimeHarvest.Seconds, 3560, 3570);
    }

    /// <summary>Opens the calendar twice in quick succession, as after a login, and takes the gift.</summary>
    private static void CheckIn(World world, int day)
    {
        Open<AttendancePopup>(world, PopupType.Attendance).Close();
        var calendar = Open<AttendancePopup>(world, PopupType.Attendance);
        calendar.buttonClaim.Press();
        world.StepUntil(() => IngameManager.instance.attendanceManager.Info(AttendanceManager.MainBoard) is { canCheckIn: false } info && info.checkInCount == day, 5);
        calendar.Close();
    }

    /// <summary>It is on top, without a box that tells of an error.</summary>
    private static T Open<T>(World world, PopupType type)
        where T : PopupBase
    {
        PopupManager.ShowPopup(type);
        // Lets the popup and answers from the server arrive; these 0.5 seconds count in the times
        // of the tests. IsType wants exactly T, so a message box on top fails here.
        world.Pass(0.5);
        return Assert.IsType<T>(PopupManager.currentPopup);
    }
}
