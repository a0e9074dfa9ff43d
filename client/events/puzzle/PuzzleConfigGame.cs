using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The puzzles and what their boards pay.</summary>
public sealed class PuzzleConfigGame
{
    public PuzzleConfigGame()
    {
        Read(ConfigJson.Parse(ConfigManager.GetBuiltIn(ConfigGameType.PuzzleSystemConfigVersion)))();
        Prizes = PuzzlePrizes.Read(ConfigJson.Parse(ConfigManager.GetBuiltIn(ConfigGameType.PuzzleSeasonFinalRewardConfigVersion)));
        new ConfigTable(ConfigGameType.PuzzleSystemConfigVersion, Read).OnUpdate += TellPuzzles;
        new ConfigTable(ConfigGameType.PuzzleSeasonFinalRewardConfigVersion, document =>
        {
            var read = PuzzlePrizes.Read(document);
            return () => Prizes = read;
        }).OnUpdate += TellPuzzles;

        // Bought, played, or begun anew at midnight.
        Api.AddPlayerParameterListener(PlayerParameterCode.UserPuzzle, _ => TellPuzzles());
    }

    public event Action? OnPuzzleConfigGameUpdate;

    public PuzzleMiniGame[] PuzzleMiniGames { get; private set; } = [];

    // Keys of texts: what the event and its tab are called, and what it is about.
    public string EventName { get; private set; } = "";
    public string EventNameTab { get; private set; } = "";
    public string EventDescription { get; private set; } = "";

    /// <summary>By puzzle, then by group of places.</summary>
    public Gift[][][] Prizes { get; private set; }

    public static UserPuzzle? MineOf(PuzzleMiniGame puzzle) => Array.Find(Me.UserPuzzles, p => p.Id == puzzle.Id);

    public static bool IsOwned(PuzzleMiniGame puzzle) => puzzle.IsFree || MineOf(puzzle) != null;

    /// <summary>The plays that are left today.</summary>
    public static int PlaysLeft(PuzzleMiniGame puzzle) =>
        MineOf(puzzle) is { } mine && mine.TsNextTimeReset > Data.CurrentMillitime ? Math.Max(0, puzzle.MaxPlayCount - mine.PlayCount) : puzzle.MaxPlayCount;

    /// <summary>Minutes and seconds; "--" where there is no time yet.</summary>
    public static string Write(int milliseconds) => milliseconds is 0 or int.MaxValue ? "--" : $"{milliseconds / 60_000:00}:{milliseconds / 1000 % 60:00}";

    private Action Read(ConfigJson document)
    {
        var read = PuzzleMiniGame.ReadAll(document);
        var (name, tab, about) = (document.Text("EventName") ?? "", document.Text("EventNameTab") ?? "", document.Text("EventDescription") ?? "");
        return () => (PuzzleMiniGames, EventName, EventNameTab, EventDescription) = (read, name, tab, about);
    }

    public void TellPuzzles() => OnPuzzleConfigGameUpdate?.Invoke();

    /// <summary>For views that show the plays that are left: at midnight there are new ones.</summary>
    public IEnumerable<Wait> FollowDay()
    {
        var data = Data;
        for (long told = data.CurrentMillitime; ; told = data.CurrentMillitime)
        {
            yield return Wait.Real(1);
            if (Array.Exists(data.applicationUser.UserPuzzles, p => told < p.TsNextTimeReset && p.TsNextTimeReset <= data.CurrentMillitime))
            {
                TellPuzzles();
            }
        }
    }
}

public sealed partial class IngameManager
{
    public PuzzleConfigGame puzzleConfigGame { get; } = new();
}
