namespace Velmora.Protocol;

/// <summary>A picture to put together. Its pieces are the fields of a grid, cut out of it.</summary>
public sealed class PuzzleMiniGame
{
    public const int Columns = 7;
    public const int Rows = 5;

    public static readonly RowMap<PuzzleMiniGame> Keys = new RowMap<PuzzleMiniGame>()
        .Int("Id", static (r, v) => r.Id = v)
        .Text("MainSprName", static (r, v) => r.MainSpr = v, isNeeded: true)
        .Bool("IsFree", static (r, v) => r.IsFree = v)
        .Text("ProductId", static (r, v) => r.ProductId = v)
        .Int("MaxPlayCount", static (r, v) => r.MaxPlayCount = v)
        .Rows("PuzzleItems", PuzzleItem.Keys, static r => r.PuzzleItems, static (r, v) => r.PuzzleItems = v)
        .Rows("Stars", PuzzleMiniGameStar.Keys, static r => r.Stars, static (r, v) => r.Stars = v);

    public int Id { get; private set; }

    /// <summary>The picture's address.</summary>
    public string MainSpr { get; private set; } = "";
    public bool IsFree { get; private set; }

    /// <summary>What the store calls it.</summary>
    public string ProductId { get; private set; } = "";

    /// <summary>A day.</summary>
    public int MaxPlayCount { get; private set; }
    public PuzzleItem[] PuzzleItems { get; private set; } = [];

    /// <summary>From the loosest time to the strictest.</summary>
    public PuzzleMiniGameStar[] Stars { get; private set; } = [];

    public IAPProductType ProductType => ProductId == "com.dorvik.velmora.puzzle099usd" ? IAPProductType._puzzleBundle099 : IAPProductType._puzzleBundle199;

    /// <summary>Refuses the whole list when a puzzle isn't in its place, or hasn't each of its fields exactly once.</summary>
    public static PuzzleMiniGame[] ReadAll(ConfigJson document)
    {
        var all = Keys.Build(document.Rows("Content"));
        foreach (var (place, puzzle) in all.Index())
        {
            if (puzzle.Id != place || puzzle.Stars.Length == 0 || puzzle.PuzzleItems.Length != Columns * Rows
                || puzzle.PuzzleItems.Where(static p => p is { X: >= 0 and < Columns, Y: >= 0 and < Rows }).DistinctBy(static p => (p.X, p.Y)).Count() != Columns * Rows
                || puzzle.PuzzleItems.DistinctBy(static p => p.Id).Count() != Columns * Rows)
            {
                throw new InvalidDataException($"Puzzle {puzzle.Id} at {place} is not whole.");
            }
        }

        return all;
    }

    /// <summary>How many stars so many milliseconds earn: a star's time must be beaten.</summary>
    public int StarsFor(int time) => Stars.TakeWhile(s => s.Timer > time).Count();
}

/// <summary>A piece and its field.</summary>
public sealed class PuzzleItem
{
    public static readonly RowMap<PuzzleItem> Keys = new RowMap<PuzzleItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Int("X", static (r, v) => r.X = v)
        .Int("Y", static (r, v) => r.Y = v);

    public int Id { get; private set; }
    public int X { get; private set; }
    public int Y { get; private set; }
}

public sealed class PuzzleMiniGameStar
{
    public static readonly RowMap<PuzzleMiniGameStar> Keys = new RowMap<PuzzleMiniGameStar>()
        .Int("Timer", static (r, v) => r.Timer = v)
        .Value(static json => json.Gifts("Gifts"), static (r, v) => r.Gifts = v);

    /// <summary>In milliseconds.</summary>
    public int Timer { get; private set; }
    public Gift[] Gifts { get; private set; } = [];
}

/// <summary>What the places of a puzzle's board pay at the end of the season, in <see cref="PrizeGroups"/>.</summary>
public static class PuzzlePrizes
{
    /// <summary>By puzzle, then by group.</summary>
    public static Gift[][][] Read(ConfigJson document) => [.. document.Rows("Content").Select(static p => p.Rows("Rewards").Select(static r => r.Gifts("Gifts")).ToArray())];
}
