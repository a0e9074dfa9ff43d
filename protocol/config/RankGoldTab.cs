namespace Velmora.Protocol;

/// <summary>
/// A tab of the room list: for each game mode the stakes that it shows. No stake lies between two tabs, and whoever has the coins
/// for which a tab opens by itself can pay every table in the tabs before the last.
/// </summary>
/// <param name="MinCoinRequire">With more coins than this the tab opens by itself, if no later one does: with fifty of its lowest stakes.</param>
/// <param name="MinGold">By <see cref="ThirteenCardGameMode"/>.</param>
/// <param name="MaxGold">By mode too. The last tab has no upper end.</param>
public sealed record RankGoldTab(long MinCoinRequire, uint[] MinGold, uint[] MaxGold)
{
    public static readonly RankGoldTab[] All =
    [
        new(0, [0, 0, 0], [19_999, 4_999, 4_999]),
        new(1_000_000, [20_000, 5_000, 5_000], [999_999, 199_999, 199_999]),
        new(50_000_000, [1_000_000, 200_000, 200_000], [uint.MaxValue, uint.MaxValue, uint.MaxValue]),
    ];

    /// <summary>The place of the tab that shows such a table.</summary>
    public static int Of(ThirteenCardGameMode mode, long stake) => Array.FindLastIndex(All, tab => tab.MinGold[(int)mode] <= stake);
}
