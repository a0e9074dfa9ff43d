using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The ladder of ranked play, and the stakes.</summary>
public sealed partial class ConfigGame
{
    /// <summary>What a rating exactly between two bands shows: the shipped table has no such gap.</summary>
    private const int RankOfGap = 2;

    private Dictionary<ThirteenCardGameMode, WagerTable> wagers = [];

    public RankItem[] rankItems { get; } = ConfigTable.Author(ConfigGameType.RankItemConfigVersion, RankItem.Keys);

    /// <summary>With fewer coins a player can't play at any table.</summary>
    public long LeastCoins => Wagers(ThirteenCardGameMode.BasicMode).LeastCoins;

    public void SetRankItemConfig(ConfigJson document) => SetTable(ConfigGameType.RankItemConfigVersion, document);
    public void SetRankItemSeasonFinalConfig(ConfigJson document) => SetTable(ConfigGameType.RankItemSeasonFinalConfigVersion, document);
    public void SetWagerLevelConfig(ConfigJson document) => SetTable(ConfigGameType.WagerLevelConfigVersion, document);

    /// <summary>The rank of a rating.</summary>
    public RankItem GetCurrentRankItem(int trophies) =>
        trophies < 0 ? rankItems[0]
        : trophies > rankItems[^1].BaseMMR ? rankItems[^1]
        : Array.Find(rankItems, r => r.MMRToFallDownToPreviousRank < trophies && trophies < r.MMRReqToMoveUpToNextRank) ?? rankItems[RankOfGap];

    public RankItem GetLastRankItemByLevel(int idRank) => idRank > 0 && idRank < rankItems.Length ? rankItems[idRank - 1] : rankItems[0];

    public RankItem GetNextRankItemByLevel(int idRank) => idRank >= 0 && idRank < rankItems.Length - 1 ? rankItems[idRank + 1] : rankItems[^1];

    /// <summary>The stakes that a player with so many coins may choose.</summary>
    public WagerLevelItem GetCurrentWagerLevel(long currentCoin, ThirteenCardGameMode gameMode) => Wagers(gameMode).GetLevel(currentCoin);

    /// <summary>How many times this stake a player must own.</summary>
    public long GetCuocRequireLevelCardCount(long coinForCardCount, ThirteenCardGameMode gameMode) => Wagers(gameMode).GetRequirement(coinForCardCount);

    public List<long> GetWagers(int lowestCuoc, int highestCuoc, ThirteenCardGameMode gameMode) => Wagers(gameMode).GetStakes(lowestCuoc, highestCuoc);

    private void AddRankTables()
    {
        Rows(ConfigGameType.RankItemConfigVersion, rankItems, RankItem.Keys);
        _ = new ConfigTable(ConfigGameType.RankItemSeasonFinalConfigVersion, document => RankItem.ReadSeasonFinal(document, rankItems));
        _ = new ConfigTable(ConfigGameType.WagerLevelConfigVersion, ReadWagers);
    }

    private WagerTable Wagers(ThirteenCardGameMode mode) => wagers.GetValueOrDefault(mode) ?? wagers[ThirteenCardGameMode.AnnihilationMode];

    private Action ReadWagers(ConfigJson document)
    {
        var read = WagerTable.ReadAll(document);
        return () => wagers = read;
    }
}
