using System.Runtime.CompilerServices;
using Velmora.Client;
using Velmora.Protocol;

namespace Velmora.Tests;

/// <summary>The event board: each tab with something to take, and the boards of the seasons.</summary>
internal static class BoardSamples
{
    private const long Hour = 3_600_000;

    private static DataCenter Data => GameManager.instance.dataCenter;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("board-1-notice", static w => Open(w, 0)),
        new("board-2-items", static w => Open(w, 1)),
        new("board-2-items-board", static w =>
        {
            Open(w, 1).thgController.tabs.SelectedIndex = 1;
            w.Step(2);
            PopupManager.ShowLoading(false);
        }),
        new("board-2-items-prizes", static w => Open(w, 1).thgController.tabs.SelectedIndex = 2),
        new("board-2-items-about", static w => Open(w, 1).thgController.tabs.SelectedIndex = 3),
        new("board-3-gifting", static w => Open(w, 2)),
        new("board-4-hunt", static w => Open(w, 3)),
        new("board-4-hunt-prizes", static w => Open(w, 3).krostelInfoController.tabs.SelectedIndex = 2),
        new("board-4-hunt-rest", static w =>
        {
            Data.Krostel.Stop = 1;
            Open(w, 3, isOver: true).krostelInfoController.tabs.SelectedIndex = 0;
        }),
        new("board-5-envelopes", static w => Open(w, 4)),
        new("board-6-newyear", static w => Open(w, 5)),
        new("board-7-gems", static w => Open(w, 6)),
        new("board-8-wheel", static w => Open(w, 7)),
        new("board-9-puzzles", static w => Open(w, 8)),
        new("puzzle-1-start", static w => Play(w)),
        new("puzzle-2-begun", static w => Play(w).Begin(new(5))),
        new("puzzle-3-half", static w =>
        {
            var screen = Play(w);
            screen.Begin(new(5));
            w.Step(2);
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
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
        var screen = (PuzzleMinigamePopup)PopupManager.ShowPopup(PopupType.PuzzleMiniGame, [0])!;
        world.Step(2);
        return screen;
    }

    private static AnnouncementBoardPopup Open(World world, int tab, bool isOver = false)
    {
        MainScreenSamples.Be("Nguyễn Thảo Vy", "7", 700, 320_000, 540);
        long now = new DateTimeOffset(2026, 3, 4, 11, 20, 0, TimeSpan.Zero).ToUnixTimeMilliseconds();
        Data.SetCurrentMillitime(now);
        Data.UTCTimeMilliseconds = now;
        EventWindow[] windows = [Data.Krostel, Data.EventItem, Data.GiftingEvent, Data.LuckyWheel, Data.CalendarCheckIn, Data.NewYearChallenges, Data.SpendGems, Data.Puzzle];
        foreach (var (i, window) in windows.Index())
        {
            (window.IsInit, window.Season, window.Watch, window.Start, window.Stop) = (true, 2, now - (90 * Hour), now - (80 * Hour), now + ((10 + (13 * i)) * Hour));
        }

        if (isOver)
        {
            Data.Krostel.Stop = now - Hour;
        }

        var mine = Data.applicationUser.UserEventItem;
        (mine.Item, mine.TotalItem, mine.RewardUserEventItems) = (64, 130, [5, 1, 0, 0, 0, 0, 0, 0, 1]);
        Data.milestionRewardsData = new() { pigCount = 12, listMilestoneClaimed = [new(1, 1), new(2, 1)] };
        Data.playerEventCalendarCheckInData = new() { nextTimeCheckIn = now - 1, checkInInfo = [new(1, 0, 30_000), new(2, 1, 5), new(3, 2, 60)] };
        Data.playerDataNewYear = new()
        {
            DailyHistory = [new(1, true), new(2, false)],
            TodayQuests = [new("hands", 8, false), new("wins", 3, true), new("pigs", 1, false), new("ranked", 0, false), new("videos", 1, false)],
        };
        Data.playerDataEventSpendGems = new() { todaySpendGems = 84, tiers = [new(1, 20, true), new(2, 60, false), new(3, 84, false), new(4, 84, false), new(5, 84, false)] };
        Data.applicationUser.UserPuzzles = [new(0, 2, 187_000, 2, now + Hour)];
        var board = (AnnouncementBoardPopup)PopupManager.ShowPopup(PopupType.AnnouncementBoard)!;
        board.tabs.SelectedIndex = tab;
        world.Step(2);
        PopupManager.ShowLoading(false);
        return board;
    }
}
