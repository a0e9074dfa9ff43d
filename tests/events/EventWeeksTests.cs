/*
 * Plays the timed events through the real client and a test server until each has been played in
 * two seasons. Every round first scores in the seasons that have just begun, then compares the
 * board's tabs with the timetable, and then goes to the next change of phase. Where that change
 * pays out places, the server is killed in the middle of paying; otherwise it is down for most of
 * the wait and the client sees the change live. At the end the database must show each season paid
 * in full and nobody paid twice.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Phase = Velmora.Protocol.EventPhase;

namespace Velmora.Tests;

/// <summary>Two weeks on the event board, for a player whose game stays open while the server loses its power now and then.</summary>
public sealed class EventWeeksTests : IDisposable
{
    private const double Hour = 3_600_000;

    /// <summary>In milliseconds: to be back in the game before the next phase begins.</summary>
    private const double Early = 8_000;

    private readonly TestServer server = new();
    private readonly World world;

    /// <summary>As their tabs stand, behind the notice.</summary>
    private readonly Case[] cases;

    /// <summary>
    /// The client needs the server to connect to, and starts without a stored identity, so it logs
    /// in as a new player. The actions in the cases look up the game and the account only when they
    /// run, and so still work after the server has been restarted.
    /// </summary>
    public EventWeeksTests()
    {
        world = new(server: server);
        StoredIdentity.Clear();
        world.Connect();
        PopupManager.ShowPopup(PopupType.SelectLogin);
        OpenBoard();
        cases =
        [
            new(TimedEvent.EventItem, Phase.Announced, Phase.Ended, () => Game.Get<EventItems>().ConsoleCommands[0].Run([Account.Id, "5000"]), static () => Me.UserEventItem.TotalItem, IsPaid: true),
            new(TimedEvent.Gifting, Phase.Coming, Phase.Running, () =>
            {
                // The gems come first, so that the player can afford the gift.
                Game.Get<Gifts>().AddCurrency(Account, CurrencyType.Gem, 1_000, "Test");
                PhotonNetworkAPI.instance.GivingGift(Game.Get<Tables>().Computers.All.First().Id, 0, "", Take);
            }, static () => Me.UserGifting.GiftingPoint),
            new(TimedEvent.Krostel, Phase.Coming, Phase.Ended, () => Game.Get<Hunt>().CountPigs(Account, 5_000), static () => Data.milestionRewardsData.pigCount, IsPaid: true),
            new(TimedEvent.CalendarCheckIn, Phase.Running, Phase.Running,
                static () => PhotonNetworkAPI.instance.EventCalendarCheckIn(OperationCode.EventCalendarCheckIn), static () => Data.playerEventCalendarCheckInData!.checkInInfo.Count),
            new(TimedEvent.NewYearChallenges, Phase.Running, Phase.Ended, () =>
            {
                Account.Edit(PlayerRecords.Achievement).BattleCount++;
                Game.OnCounted(Account);
            }, static () => Data.playerDataNewYear!.TodayQuests.Sum(static q => q.achievedCount)),
            new(TimedEvent.SpendGems, Phase.Running, Phase.Ended, () =>
            {
                // Gives exactly what is spent next, so the balance stays the same while the
                // spending counts.
                Game.Get<Gifts>().AddCurrency(Account, CurrencyType.Gem, 20, "Test");
                Game.Get<Till>().Sell(Account, CurrencyType.Gem, 20, "Test");
                Game.OnCounted(Account);
            }, static () => Data.playerDataEventSpendGems!.todaySpendGems),
            new(TimedEvent.LuckyWheel, Phase.Running, Phase.Running,
                static () => PhotonNetworkAPI.instance.SpinLuckyWheel(true, static (_, _) => { }, Take, static _ => { }), static () => Me.UserLuckyWheel.TsNextTimeFreeSpin > Data.CurrentMillitime ? 1 : 0),
            new(TimedEvent.Puzzle, Phase.Running, Phase.Ended,
                () => Timetable.Board(TimedEvent.Puzzle).SetScore(Account, -90_000), () => Timetable.Board(TimedEvent.Puzzle).Of(Account) == null ? 0 : 1, IsPaid: true),
        ];
    }

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static ApplicationUser Me => Data.applicationUser;
    /// <summary>
    /// Read from the server at each use and not kept in a field, since the server is killed and
    /// started again during the test.
    /// </summary>
    private GameServer Game => server.Game;
    private Timetable Timetable => Game.Get<Timetable>();
    private Account Account => Game.Accounts.Find(Me.UserId)!;

    public void Dispose()
    {
        // The client goes first, while the server it is connected to is still there.
        world.Dispose();
        server.Dispose();
    }

    [AvaloniaFact]
    public void Tabs_come_and_go_places_are_paid_once_and_each_season_begins_at_0()
    {
        // The number of the season last played for each event. A missing entry reads as 0, so the
        // loop runs until every event has reached season 2.
        var played = new Dictionary<TimedEvent, int>();
        var paidSeasons = new List<string>();
        while (cases.Any(c => played.GetValueOrDefault(c.Event) < 2))
        {
            Case[] begun = [.. cases.Where(c => Now(c) is { Phase: Phase.Running } season && played.GetValueOrDefault(c.Event) != season.Number)];
            // Checked before anything is played: a score left over from the season before would
            // show up here.
            Assert.All(begun, static c => Assert.Equal(0, c.Reached()));
            foreach (var one in begun)
            {
                played[one.Event] = Now(one).Number;
                server.Do(one.Play);
                // The score is read from the client's data, so it may take a moment to arrive
                // after the server has counted it.
                world.StepUntil(() => one.Reached() > 0, 5);
            }

            Look();
            // The phase that ends soonest comes next. If two end together, the one that pays goes
            // first, since passing the other would also pass the moment at which the power has to
            // fail.
            var next = cases.OrderBy(Left).ThenByDescending(IsPaying).First();
            double left = Left(next);
            if (IsPaying(next))
            {
                // The power fails while the places are paid.
                server.Kill(hours: (left - 1) / Hour);
                server.Time.Advance(TimeSpan.FromMilliseconds(2));
                server.Kill(turns: 12);
                int[] paid = server.Store.Read("SELECT is_paid FROM score WHERE event=?1 AND season=?2", static r => r.GetInt32(0), next.Event.Name, played[next.Event]).ToArray();
                // At least one place is paid and at least one is not, which proves that the power
                // failed in between. Otherwise the check for double payment at the end would mean
                // little.
                Assert.InRange(paid.Sum(), 1, paid.Length - 1);
                paidSeasons.Add($"{next.Event.Name} {played[next.Event]}");
                OpenBoard();
            }
            else
            {
                var begins = server.Time.GetUtcNow() + TimeSpan.FromMilliseconds(left);
                // With more than 16 seconds to go, the server is down until 8 seconds before the
                // change. With less there is no time for a restart, and the wait below, which
                // allows 16 seconds, covers it.
                if (left > 2 * Early)
                {
                    server.Kill(hours: (left - Early) / Hour);
                    OpenBoard();
                }

                // This phase begins before the player's eyes.
                world.StepUntil(() => server.Time.GetUtcNow() > begins, 2 * Early / 1000);
                // Gives the client half a second to take in the new phase before the tabs are
                // compared.
                world.Pass(0.5);
            }
        }

        // Lets the timetable catch up on whatever the last power failure left unpaid before the
        // database is read.
        server.Do(Timetable.OnMinute);
        Assert.Equal(0, server.Store.First($"SELECT count(*) FROM season WHERE phase={(int)Phase.Over} AND is_paid=0", static r => r.GetInt32(0)));
        // Groups the season mails by account and reason. A group of two would be a place that was
        // paid again after a restart.
        Assert.Empty(server.Store.Read("SELECT m.reason FROM mail_player p JOIN mail m ON m.id=p.mail WHERE m.reason LIKE '% season %' GROUP BY p.account, m.reason HAVING count(*)>1", static r => r.GetString(0)));
        Assert.Equal(["items 1", "krostel 1", "krostel 2", "puzzle 1"], paidSeasons.Order());
        Assert.Equal(
            ["EventItem season 1", "Hunt season 1", "Hunt season 2", "Puzzle 0 season 1"],
            server.Store.Read("SELECT m.reason FROM mail_player p JOIN mail m ON m.id=p.mail WHERE p.account=?1 AND m.reason LIKE '% season %' ORDER BY 1", static r => r.GetString(0), Account.Id));
    }

    /// <summary>
    /// Hands the record in an answer to the client's own data, from which the scores are read.
    /// </summary>
    private static void Take(CustomOperationResponse answer) => PhotonNetworkAPI.instance.TakeRecord(answer.ScriptData!.Parameters);

    /// <summary>The places are paid when this phase is over.</summary>
    private bool IsPaying(Case one) => one.IsPaid && Now(one).Phase == Phase.Ended;

    private Season Now(Case one) => Timetable.Current(one.Event)!;

    /// <summary>How long the phase still takes, in milliseconds.</summary>
    private double Left(Case one) => Now(one) is var season ? season.Times.EndOf(season.Phase) - (one.Event.Clock == EventClock.Utc ? Game.Clock.Utc : Game.Clock.Now) : 0;

    /// <summary>The board shows the tabs of this moment.</summary>
    private void Look()
    {
        var board = Assert.IsType<AnnouncementBoardPopup>(PopupManager.currentPopup);
        // Name and phase are the same on both sides and are there only to make a failure readable.
        // The tab at index 0 is the notice, so case i belongs to tab i + 1.
        Assert.Equal(
            cases.Select(c => (c.Event.Name, Now(c).Phase, Now(c).Phase >= c.From && Now(c).Phase <= c.To)),
            cases.Select((c, i) => (c.Event.Name, Now(c).Phase, ((Tab)board.tabs.Items[i + 1]!).IsVisible)));
    }

    private void OpenBoard()
    {
        // After a restart the client has to reconnect by itself, and a new player may be met by
        // the account popup instead of the main screen.
        world.StepUntil(static () => NetworkingPeer.connected && PopupManager.currentPopup is MainScreenPopup or CreateDorvikAccountPopup, 20);
        // Closes whatever is open, so that the board is built anew and does not show tabs from
        // before the restart.
        PopupManager.Replace(PopupType.MainScreen, isAll: true);
        world.Pass(0.5);
        PopupManager.ShowPopup(PopupType.AnnouncementBoard);
        world.Pass(0.5);
    }

    /// <param name="From">The first phase in which the tab is there.</param>
    /// <param name="To">The last one.</param>
    /// <param name="Play">What brings the player a score.</param>
    /// <param name="Reached">The score, as the player sees it.</param>
    /// <param name="IsPaid">The places are, at the end.</param>
    private sealed record Case(TimedEvent Event, Phase From, Phase To, Action Play, Func<int> Reached, bool IsPaid = false);
}
