namespace Velmora.Protocol;

/// <summary>The stakes that a player with so many coins may choose: a range of places in the list of stakes.</summary>
public sealed class WagerLevelItem
{
    public static readonly RowMap<WagerLevelItem> Keys = new RowMap<WagerLevelItem>()
        .Int("HighestIndex", static (r, v) => r.HighestCuoc = v)
        .Int("LowestIndex", static (r, v) => r.LowestCuoc = v)
        .Long("MaxCoin", static (r, v) => r.MaxCoin = v)
        .Long("MinCoin", static (r, v) => r.MinCoin = v);

    public long MinCoin { get; set; }
    public long MaxCoin { get; set; }
    public int LowestCuoc { get; set; }
    public int HighestCuoc { get; set; }
}

/// <summary>The stakes of one game mode.</summary>
/// <param name="Levels">By the player's coins.</param>
/// <param name="Stakes">Ascending.</param>
/// <param name="Requirements">How many times the stake a player must own, for each stake.</param>
public sealed record WagerTable(WagerLevelItem[] Levels, long[] Stakes, int[] Requirements)
{
    /// <summary>Up to here the first level holds, whatever the table says.</summary>
    private const long FewCoins = 9999;

    /// <summary>With fewer coins a player can't play at any table of this mode.</summary>
    public long LeastCoins => Stakes.Length == 0 ? 0 : Stakes[0] * GetRequirement(Stakes[0]);

    public static Dictionary<ThirteenCardGameMode, WagerTable> ReadAll(ConfigJson document) => new()
    {
        [ThirteenCardGameMode.BasicMode] = Read(document, "BasicMode"),
        [ThirteenCardGameMode.CardCountMode] = Read(document, "CardCount"),
        [ThirteenCardGameMode.AnnihilationMode] = Read(document, "Annihilation"),
    };

    /// <param name="mode">The end of the document's keys: "BasicMode".</param>
    private static WagerTable Read(ConfigJson document, string mode)
    {
        var table = new WagerTable(WagerLevelItem.Keys.Build(document.Rows($"Content{mode}")), document.Longs($"CuocLevels{mode}"), document.Ints($"CuocRequireLevels{mode}"));
        return table.Levels.Length > 0 && table.Requirements.Length > 0 ? table : throw new InvalidDataException($"There are no stakes for {mode}.");
    }

    public WagerLevelItem GetLevel(long coin) => (coin > FewCoins ? Array.Find(Levels, l => l.MinCoin <= coin && coin <= l.MaxCoin) : null) ?? Levels[0];

    public List<long> GetStakes(int lowest, int highest) => [.. Stakes.Where((_, place) => place >= lowest && place <= highest)];

    /// <summary>The requirement of the bracket in which the stake lies.</summary>
    public int GetRequirement(long stake)
    {
        int bracket = Array.FindLastIndex(Stakes, s => s <= stake);
        return bracket >= 0 && bracket < Stakes.Length - 1 && bracket < Requirements.Length ? Requirements[bracket] : Requirements[^1];
    }
}
