using System.Globalization;

namespace Velmora.Protocol;

/// <summary>How a tournament shares out its pools: the lists show it, and the server pays by it.</summary>
public static class TournamentPrizes
{
    /// <summary>Fewer players than this share the prizes as if they were this many.</summary>
    public const int LeastPlayers = 50;

    /// <summary>The lists show them one by one, the later ones in groups with the same prize.</summary>
    public const int FirstPlaces = 10;

    /// <summary>The first row with shares. Above it are the names of the columns, and a line that nobody reads.</summary>
    private const int FirstRow = 2;

    /// <summary>The table of shares as rows and columns. None when a line is longer than the first.</summary>
    public static string[,]? ReadGrid(string[] lines)
    {
        string[][] rows = [.. lines.Select(static l => l.Split(','))];
        if (Array.Exists(rows, r => r.Length > rows[0].Length))
        {
            return null;
        }

        string[,] grid = new string[rows.Length, rows.Length == 0 ? 0 : rows[0].Length];
        for (int row = 0; row < grid.GetLength(0); row++)
        {
            for (int column = 0; column < grid.GetLength(1); column++)
            {
                grid[row, column] = rows[row].ElementAtOrDefault(column) ?? "";
            }
        }

        return grid;
    }

    /// <summary>What each place gets of the pools, in percent, the winner first. None without a table.</summary>
    public static float[]? Percentages(string[,]? grid, int players)
    {
        if (grid == null || grid.GetLength(1) < 2)
        {
            return null;
        }

        int rows = grid.GetLength(0) - FirstRow;
        int places = players < 10 * FirstPlaces ? FirstPlaces : Math.Min(players / 10, rows);
        if (places < 0)
        {
            return null;
        }

        float[] shares = new float[places];
        int column = ColumnOf(grid, players);
        for (int i = 0; i < Math.Min(places, rows) && float.TryParse(grid[i + FirstRow, column], CultureInfo.InvariantCulture, out float share) && share > 0; i++)
        {
            shares[i] = share * 100;
        }

        return shares;
    }

    /// <summary>Shares out a pool. What whole numbers leave over goes to the first places, so that all of it is paid.</summary>
    public static long[] Split(long pool, float[] percentages)
    {
        long[] prizes = [.. percentages.Select(p => (long)(pool * (decimal)p / 100))];
        int places = percentages.Take(FirstPlaces).Count(static p => p > 0);
        long rest = (long)(pool * percentages.Sum(static p => (decimal)p) / 100) - prizes.Sum();
        for (int i = 0; i < places; i++)
        {
            prizes[i] += (rest / places) + (i < rest % places ? 1 : 0);
        }

        return prizes;
    }

    /// <summary>Each column but the last one is named by the most players for whom it holds.</summary>
    private static int ColumnOf(string[,] grid, int players)
    {
        int column = 1;
        while (column < grid.GetLength(1) - 1 && int.TryParse(grid[0, column], CultureInfo.InvariantCulture, out int most) && most < players)
        {
            column++;
        }

        return column;
    }
}
