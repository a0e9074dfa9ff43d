/*
 * Registers the pictures of the event board and the puzzle game as named samples, each with an
 * action that brings a fresh world to the state to be shown. Most go through Open, which fills the
 * shared DataCenter by way of Reach and only then shows the popup, so that the board is built on
 * that data. Meet takes the other way: it logs in to a server and lets real answers fill the
 * board. Turn, Part and Explain then act on what is visible, so they need the right tab to be
 * selected and laid out first. Data, configuration and popups are global, so the order of the
 * steps within a sample matters.
 */
using System.Globalization;
using System.Runtime.CompilerServices;
using Avalonia;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Tests;

/// <summary>The event board: each tab with nothing, something and everything done, and the boards of the seasons.</summary>
internal static class BoardSamples
{
    /// <summary>
    /// The numeric value goes into the sample's name in front of the word, so the names sort as
    /// new, half, done and not by the alphabet.
    /// </summary>
    private enum Progress
    {
        New,
        Half,
        Done,
    }

    /// <summary>
    /// In milliseconds, the unit of the event windows and of the current time set in Open.
    /// </summary>
    private const long Hour = 3_600_000;

    private static DataCenter Data => GameManager.instance.dataCenter;

    /// <summary>
    /// The runtime calls this once, before other code of the assembly is used, so the samples are
    /// registered without anyone asking for them.
    /// </summary>
    [ModuleInitializer]
    internal static void Add()
    {
        string[] tabs = ["items", "gifting", "hunt", "envelopes", "newyear", "gems", "wheel", "puzzles"];
        // Names count from 2 and tabs from 1, because tab 0 is the notice. For "hunt" i is 2,
        // which gives names such as "board-4-hunt-1half" and opens tab 3.
        foreach (var (i, name) in tabs.Index())
        {
            foreach (var progress in Enum.GetValues<Progress>())
            {
                // The action runs later than this loop. It still sees its own name, index and
                // progress, as each pass of a foreach has new variables.
                Sample.Add(new Sample($"board-{i + 2}-{name}-{(int)progress}{progress}".ToLowerInvariant(), w =>
                {
                    var board = Open(w, i + 1, progress);
                    if (name == "hunt")
                    {
                        // With every goal reached it opens the leaderboard by itself.
                        Turn(board, 0);
                    }
                }));
            }
        }

        // The numbers in these names follow the same count: "board-4" is tab 3. Those that end in
        // "-board" or "-prices" go through Meet, as their pages are filled by a server.
        Sample.Add(
            new("board-1-notice", static w => Open(w, 0)),
            new("board-2-items-board", static w => Meet(w, 1, 1)),
            new("board-2-items-prizes", static w => Turn(Open(w, 1), 2)),
            new("board-2-items-about", static w => Turn(Open(w, 1), 3)),
            new("board-3-gifting-board", static w => Meet(w, 2, 1)),
            new("board-4-hunt-board", static w => Meet(w, 3, 1)),
            new("board-4-hunt-prizes", static w => Turn(Open(w, 3), 2)),
            new("board-4-hunt-rest", static w => Turn(Open(w, 3, isOver: true), 0)),
            new("board-5-envelopes-open", static w =>
            {
                // The animation is started directly with a made-up gift of 30,000 coins, since a
                // click on the envelope would need a server to answer it.
                var page = Part<EventCalendarCheckInManager>(Open(w, 4));
                page.Run(page.ShowAnim(new(GiftType.Coin, 30_000)));
            })
            { Wait = 20 },
            new("board-2-items-last-call", static w =>
            {
                // The times are changed only after Open, which gives each window a Stop in the
                // future and would overwrite them. Stop is now an hour past while Final is 11
                // hours ahead, so the event is between its two ends. TellChange lets the open
                // board know before the page is turned.
                var board = Open(w, 1);
                (Data.EventItem.Stop, Data.EventItem.Final) = (Data.CurrentMillitime - Hour, Data.CurrentMillitime + (11 * Hour));
                Data.EventItem.TellChange();
                Turn(board, 0);
            }),
            new("board-4-hunt-repair", static w =>
            {
                // The flag is raised while the board is already open, so the sample shows how the
                // page takes the change and not how it starts.
                Open(w, 3);
                Data.Krostel.IsRepairing = true;
                Data.Krostel.TellChange();
            }),
            new("board-5-envelopes-about", static w => Explain(Open(w, 4))),
            new("board-5-envelopes-month", static w =>
            {
                // Must be in place before Open, so that the page is built for 28 days. The list of
                // rewards is empty on purpose: the days have to come out without any.
                ConfigManager.instance.Find(ConfigGameType.EventCalendarCheckInConfigVersion)!.SetDocument("""{"Version": 9, "MaxDay": 28, "Rewards": []}""");
                Open(w, 4);
            }),
            new("board-6-newyear-about", static w => Explain(Open(w, 5))),
            new("board-6-newyear-long", static w =>
            {
                // Twelve days of final rewards, each worth its number followed by four zeros: day
                // 3 becomes {"Day": 3, "Reward": [{"type": 0, "amount": 30000}]}. With two dollar
                // signs only double braces are filled in, and single ones stay as JSON.
                string days = string.Join(", ", Enumerable.Range(1, 12).Select(static d => $$"""{"Day": {{d}}, "Reward": [{"type": 0, "amount": {{d}}0000}]}"""));
                ConfigManager.instance.Find(ConfigGameType.NewYearChallengesConfigVersion)!.SetDocument($$"""{"Version": 9, "FinalRewards": [{{days}}], "CommonQuests": []}""");
                Open(w, 5);
            }),
            new("board-7-gems-about", static w => Explain(Open(w, 6))),
            new("board-8-wheel-prize", static w => Part<WheelView>(Open(w, 7)).Spin(4, isSpecial: true, static () => { })) { Wait = 60 },
            new("board-9-puzzles-prices", static w => Meet(w, 8, 0)),
            new("board-9-puzzles-board", static w => Meet(w, 8, 1)),
            new("board-9-puzzles-prizes", static w => Turn(Open(w, 8), 2)),
            new("board-9-puzzles-about", static w => Turn(Open(w, 8), 3)));
        AddPuzzles();
    }

    /// <summary>
    /// The same player at four stages of one game. The won stage hands the result screen a reply
    /// made by hand, with a time of 187,000 that is also the own best and a best of 141,000, so no
    /// game has to be played for it.
    /// </summary>
    private static void AddPuzzles() => Sample.Add(
        new("puzzle-1-start", static w => Play(w)),
        new("puzzle-2-begun", static w => Play(w).Begin(new(5))),
        new("puzzle-3-half", static w =>
        {
            var screen = Play(w);
            screen.Begin(new(5));
            // The board needs these steps after Begin before its pieces are used below.
            w.Step(2);
            // Lays each chosen piece on its own place, so it counts as solved. What stays loose is
            // the block with Y up to 1 and X up to 4: a piece of (5, 0) is laid, one of (4, 1) is
            // not.
            foreach (var piece in screen.board.Board!.Pieces.Where(static p => p.Item.Y > 1 || p.Item.X > 4))
            {
                screen.board.Lay(piece, piece.Item.X, piece.Item.Y);
            }
        }),
        new("puzzle-4-won", static w => Play(w).ShowData(new(new()
        {
            [PlayerParameterCode.Coin] = 130_000,
            [PlayerParameterCode.Gem] = 6,
            [PlayerParameterCode.Key] = 1,
            [PlayerParameterCode.UserPuzzle] = new Dictionary<byte, object?> { [PuzzleKey.Time] = 187_000, [PuzzleKey.Best] = 141_000, [PuzzleKey.OwnBest] = 187_000, [PuzzleKey.Place] = 11 },
        }))));

    private static PuzzleMinigamePopup Play(World world)
    {
        // The player has to be set before the popup is shown, as in Open.
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
        var screen = (PuzzleMinigamePopup)PopupManager.ShowPopup(PopupType.PuzzleMiniGame, [0])!;
        world.Step(2);
        return screen;
    }

    /// <summary>
    /// Looks through the whole tree but takes only what can be seen, so a part on a hidden tab is
    /// passed over. It throws if the open tab has no such part.
    /// </summary>
    private static T Part<T>(AnnouncementBoardPopup board)
        where T : Visual => board.GetVisualDescendants().OfType<T>().First(static v => v.IsEffectivelyVisible);

    private static void Explain(AnnouncementBoardPopup board) => Part<EventPeriod>(board).infoBtn.Press();

    /// <summary>Turns to another page of the open tab.</summary>
    private static void Turn(AnnouncementBoardPopup board, int page) =>
        board.GetVisualDescendants().OfType<Tabs>().Where(static t => t.IsEffectivelyVisible).First(t => t != board.tabs && t.Pages != null).SelectedIndex = page;

    /// <summary>Against a real server, where others play too.</summary>
    private static void Meet(World world, int tab, int page)
    {
        // Nothing is set by hand here: the login brings the player and the events. The waits let
        // answers arrive, and the one before Turn also lets the chosen tab appear, because Turn
        // finds only visible tabs.
        world.LogIn();
        world.Pass(1);
        var board = (AnnouncementBoardPopup)PopupManager.ShowPopup(PopupType.AnnouncementBoard)!;
        board.tabs.SelectedIndex = tab;
        world.Pass(0.5);
        Turn(board, page);
        world.Pass(1);
    }

    /// <summary>How far the player is in all of them.</summary>
    private static void Reach(Progress progress, long now)
    {
        // Has to run before the popup is shown. It writes into the player and the DataCenter that
        // all samples share, so it first puts everything back to the start and then fills in what
        // the chosen progress has.
        var (me, config, goals) = (Data.applicationUser, IngameManager.instance.configGame, IngameManager.instance.eventGoals);
        // The next spins of the wheel hang on this time, five hours ahead: a new player waits for
        // none, one halfway only for the free spin, and one who is done for both.
        var (items, wheel, later) = (me.UserEventItem, me.UserLuckyWheel, now + (5 * Hour));
        Data.milestionRewardsData = new();
        // One millisecond in the past, so an envelope can be opened now. Half keeps this and Done
        // replaces it.
        Data.playerEventCalendarCheckInData = new() { nextTimeCheckIn = now - 1 };
        Data.playerDataNewYear = new();
        Data.playerDataEventSpendGems = new();
        me.UserGifting.GiftingPoint = progress switch { Progress.New => 0, Progress.Half => 320, _ => 12_400 };
        (items.Item, items.TotalItem, items.RewardUserEventItems) = (0, 0, new int[config.rewardEventItems.Count]);
        (wheel.TsNextTimeFreeSpin, wheel.TsNextTimeRewardSpin) = (progress == Progress.New ? 0 : later, progress == Progress.Done ? later : 0);
        switch (progress)
        {
            // Numbers by hand, chosen to have claimed, reached and unreached goals next to each
            // other.
            case Progress.Half:
                (items.Item, items.TotalItem, items.RewardUserEventItems) = (64, 130, [5, 1, 0, 0, 0, 0, 0, 0, 1]);
                Data.milestionRewardsData = new() { pigCount = 12, listMilestoneClaimed = [new(1, 1), new(2, 1)] };
                // Adds three opened days to the object made above and leaves its time alone, so
                // the fourth envelope is due.
                Data.playerEventCalendarCheckInData.checkInInfo = [new(1, 0, 30_000), new(2, 1, 5), new(3, 2, 60)];
                Data.playerDataNewYear = new()
                {
                    DailyHistory = [new(1, true), new(2, false)],
                    TodayQuests = [new("hands", 8, false), new("wins", 3, true), new("pigs", 1, false), new("ranked", 0, false), new("videos", 1, false)],
                };
                // With 84 gems spent, the second number of a tier is its own progress: 20 and 60
                // for the first two, and the whole 84 for those above. Only the first has been
                // claimed.
                Data.playerDataEventSpendGems = new() { todaySpendGems = 84, tiers = [new(1, 20, true), new(2, 60, false), new(3, 84, false), new(4, 84, false), new(5, 84, false)] };
                me.UserPuzzles = [new(0, 2, 187_000, 2, later)];
                break;
            // Built from the loaded goals and not from fixed lists, so everything stays complete
            // when the configuration has more or fewer of them.
            case Progress.Done:
                (items.Item, items.TotalItem, items.RewardUserEventItems) = (7, 1_240, [.. config.rewardEventItems.Select(static o => o.Max)]);
                Data.milestionRewardsData = new() { pigCount = 340, listMilestoneClaimed = [.. goals.Milestones.Select(static g => new MilestionRewardsData.ItemClaimed(int.Parse(g.Item.Id, CultureInfo.InvariantCulture), 1))] };
                // The kind of gift goes round by the remainder of three, and the amount follows
                // it: day 3 has kind 0 and 30,000, day 4 has kind 1 and 20.
                Data.playerEventCalendarCheckInData = new() { nextTimeCheckIn = later, checkInInfo = [.. Enumerable.Range(1, goals.MaxDay).Select(static d => new PlayerEventCalendarCheckInData.Opened(d, d % 3, d % 3 == 0 ? 10_000 * d : 5 * d))] };
                Data.playerDataNewYear = new()
                {
                    DailyHistory = [.. goals.Days.Select(static d => new PlayerDataNewYearChallenges.DailyData(d.Day, true))],
                    TodayQuests = [.. goals.Quests.Select(static g => new PlayerDataNewYearChallenges.ToDayQuestData(g.Item.Id, g.Item.GoalCount, true))],
                };
                Data.playerDataEventSpendGems = new() { todaySpendGems = 2_400, tiers = [.. IngameManager.instance.spentGems.Tiers.Select(static g => new PlayerDataEventSpendGems.TierData(int.Parse(g.Item.Id, CultureInfo.InvariantCulture), g.Item.GoalCount, true))] };
                me.UserPuzzles = [new(0, 5, 97_000, 3, later), new(1, 5, 121_000, 3, later), new(2, 5, 143_000, 3, later)];
                break;
            default:
                // The puzzles are the one thing not put back above the switch, so a new player's
                // list is emptied here.
                me.UserPuzzles = [];
                break;
        }
    }

    private static AnnouncementBoardPopup Open(World world, int tab, Progress progress = Progress.Half, bool isOver = false)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
        GameManager.instance.iapManager.OnLogin();
        // A fixed moment, so that countdowns look the same on every run.
        long now = new DateTimeOffset(2026, 3, 4, 11, 20, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        Data.SetCurrentMillitime(now);
        Data.UTCTimeMilliseconds = now;
        EventWindow[] windows = [Data.Krostel, Data.EventItem, Data.GiftingEvent, Data.LuckyWheel, Data.CalendarCheckIn, Data.NewYearChallenges, Data.SpendGems, Data.Puzzle];
        // Every window is open, but each ends 13 hours after the one before it: the first in 10
        // hours, the second in 23, the last in 101. The order of the array therefore decides what
        // the countdowns show.
        foreach (var (i, window) in windows.Index())
        {
            (window.IsInit, window.Season, window.Watch, window.Start, window.Stop) = (true, 2, now - (90 * Hour), now - (80 * Hour), now + ((10 + (13 * i)) * Hour));
        }

        // Comes after the loop, which would set Stop to the future again. Only the hunt is ended,
        // so the flag matters just for tab 3.
        if (isOver)
        {
            Data.Krostel.Stop = now - Hour;
        }

        Reach(progress, now);
        var board = (AnnouncementBoardPopup)PopupManager.ShowPopup(PopupType.AnnouncementBoard)!;
        board.tabs.SelectedIndex = tab;
        world.Step(2);
        // No server answers the requests of the opened tab, so the loading sign would stay over
        // the picture.
        PopupManager.ShowLoading(false);
        return board;
    }
}
