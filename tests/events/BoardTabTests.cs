/*
 * Walks one player through the event board while the events change on the server. The test drives
 * both sides: Do runs something on the server and gives the client time to hear of it, while Go,
 * Claim and the clicks act as the player. After each reward Same compares the server's balances
 * with those the client holds. The parts build on each other, as all use the same account and the
 * same open board, so their order can't be changed freely.
 */
using Avalonia.Controls;
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;

namespace Velmora.Tests;

/// <summary>The event board, as a player goes through it.</summary>
public sealed class BoardTabTests
{
    [AvaloniaFact]
    public void An_envelope_shows_its_gift_a_late_claim_is_refused_in_words_and_a_tab_goes_with_its_event()
    {
        using var table = new PlayedTable(ThirteenCardGameMode.BasicMode);
        PopupManager.HideAllPopup();
        var (world, data) = (table.World, GameManager.instance.dataCenter);
        var (server, me) = (world.Server.Game, data.applicationUser);
        var account = server.Accounts.Find(me.UserId)!;
        var board = (AnnouncementBoardPopup)PopupManager.ShowPopup(PopupType.AnnouncementBoard)!;
        world.Pass(1);
        // Nobody chose a tab: the board itself opened on this one.
        Assert.Equal(1, board.tabs.SelectedIndex);

        // A friend's gift waits: the board tells where. The lobby has a sign of its own for it and doesn't count it twice.
        var badges = NotificationManager.instance;
        // Taken before the gift is added, so the check below holds whatever else is waiting in the
        // lobby.
        int lobby = badges.AnnouncementCount;
        // Put straight into the client's list, past the server. It carries the season of the
        // running event, and the two calls after it count the badges anew.
        data.GiftingItems.Add(new() { Season = data.GiftingEvent.Season });
        LoginPopup.CheckGiftingCountNotify();
        LoginPopup.CheckAnnouncementNotify();
        Assert.Equal((1, lobby), (((Tab)board.tabs.Items[2]!).Badge, badges.AnnouncementCount));

        // The envelope shows what is in it, also the very first one.
        var calendar = Go<EventCalendarCheckInManager>(4);
        world.Click(calendar.buttonOpen);
        world.Pass(0.5);
        // Looked at half a second after the click: the gift is shown large, and its entry in the
        // list must not be visible yet.
        Assert.True(calendar.goDetailReward.IsVisible);
        Assert.DoesNotContain(calendar.listItemEvent.GetVisualDescendants().OfType<GiftMailItemController>(), static c => c.IsEffectivelyVisible);
        world.Pass(1);
        // What was drawn is read from the server's record and not assumed. Single also proves that
        // one click opened only one envelope.
        var gift = account.Read(EnvelopeRecord.Document).Opened.Single();
        Assert.True(board.Counter(gift._GiftType.Currency()!.Value) is { IsEffectivelyVisible: true });
        Assert.Equal($"x{CommonHelper.CoinToString(gift.Value)}", calendar.textValueDetaileReward.Text);

        // The event ends meanwhile: the gift can still be taken, and then the tab goes.
        Do(() => server.Get<Timetable>().Enter(TimedEvent.CalendarCheckIn, EventPhase.Over));
        world.Pass(1);
        // The event is over, yet the tab has to stay while the gift is unclaimed, or the player
        // would lose sight of it.
        Assert.Equal(4, board.tabs.SelectedIndex);
        world.Click(calendar.claimBtn);
        world.Pass(2);
        Same();
        // Once the gift is claimed, the board falls back to tab 0 and hides tab 4.
        Assert.Equal((0, false), (board.tabs.SelectedIndex, ((Tab)board.tabs.Items[4]!).IsVisible));

        // A milestone, and one that comes too late.
        Do(() => server.Get<Hunt>().CountPigs(account, 3));
        Go<KrostelInfoController>(3).tabs.SelectedIndex = 0;
        world.Pass(0.5);
        Claim();
        world.Pass(2);
        Same();
        Assert.Single(data.milestionRewardsData.listMilestoneClaimed);
        // Keeps the times of the event and changes only the repair flag, so a refusal can't come
        // from the event being over.
        Do(() => server.Get<Timetable>().SetTimes(TimedEvent.Krostel, server.Get<Timetable>().Current(TimedEvent.Krostel)!.Times, isRepairing: true));
        world.Pass(0.5);
        // Needs a second goal that can be claimed: three pigs reach more than the one taken above.
        // The button is still enabled, so it is the server that refuses.
        Claim();
        world.Pass(0.5);
        var answer = Assert.IsType<MessageBoxPopup>(PopupManager.currentPopup);
        string repairing = LocalizationManager.GetText("popup_currently_is_repairing_txt");
        Assert.Contains(answer.GetVisualDescendants().OfType<TextBlock>(), t => t.Text == repairing);
        PopupManager.HideCurrentPopup();
        world.Pass(0.5);

        // The wheel ends while it turns: the player still sees what it brings, and then the tab goes.
        var wheel = Go<LuckyWheelAnnoucementController>(7);
        world.Click(wheel.freeSpinBtn);
        // One second into the turn. The end of the event then reaches the client while the wheel
        // is moving.
        world.Pass(1);
        Do(() => server.Get<Timetable>().Enter(TimedEvent.LuckyWheel, EventPhase.Over));
        world.Pass(5);
        // About six seconds after the click the prize is visible and the tab still there. Three
        // seconds later the board has left it.
        Assert.Equal((7, true), (board.tabs.SelectedIndex, wheel.wheelObj.prize.IsVisible));
        Same();
        world.Pass(3);
        Assert.Equal((0, false), (board.tabs.SelectedIndex, ((Tab)board.tabs.Items[7]!).IsVisible));

        // The page is looked up only after its tab is selected and a second has passed. Single
        // fails if there is none or more than one.
        T Go<T>(int tab)
            where T : View
        {
            board.tabs.SelectedIndex = tab;
            world.Pass(1);
            return board.GetVisualDescendants().OfType<T>().Single();
        }

        // Takes the first goal whose button can be seen and pressed, so a second call goes on to
        // the next one. It throws if nothing can be claimed.
        void Claim() => world.Click(board.GetVisualDescendants().OfType<GoalItemController>().First(static g => g.buttonClaim is { IsEffectivelyVisible: true, IsEnabled: true }).buttonClaim);

        // Post only queues the action. It runs, and its messages arrive, while the world passes.
        void Do(Action action)
        {
            server.Post(action);
            world.Pass(0.3);
        }

        // The currency is part of both pairs, so a failure names the one that differs.
        void Same() => Assert.All(
            [CurrencyType.Coin, CurrencyType.Gem, CurrencyType.PigSkin, CurrencyType.Key, CurrencyType.EventItem], c => Assert.Equal((c, account[c]), (c, Balance.All[c].Get(me))));
    }
}
