using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The ladder of ranked play.</summary>
public sealed partial class ConfigGame
{
    /// <summary>What a rating exactly between two bands shows: no shipped table has such a gap.</summary>
    private const int RankOfGap = 2;

    public RankItem[] rankItems { get; } = ConfigTable.Author(ConfigGameType.RankItemConfigVersion, RankItem.Keys);

    public void SetRankItemConfig(ConfigJson document) => Set(ConfigGameType.RankItemConfigVersion, document);
    public void SetRankItemSeasonFinalConfig(ConfigJson document) => Set(ConfigGameType.RankItemSeasonFinalConfigVersion, document);

    /// <summary>The rank of a rating.</summary>
    public RankItem GetCurrentRankItem(int trophies) =>
        trophies < 0 ? rankItems[0]
        : trophies > rankItems[^1].BaseMMR ? rankItems[^1]
        : Array.Find(rankItems, r => r.MMRToFallDownToPreviousRank < trophies && trophies < r.MMRReqToMoveUpToNextRank) ?? rankItems[RankOfGap];

    public RankItem GetLastRankItemByLevel(int idRank) => idRank > 0 && idRank < rankItems.Length ? rankItems[idRank - 1] : rankItems[0];

    public RankItem GetNextRankItemByLevel(int idRank) => idRank >= 0 && idRank < rankItems.Length - 1 ? rankItems[idRank + 1] : rankItems[^1];

    /// <summary>Each season is a list of rewards by rank; the last one counts.</summary>
    private Action ReadSeasonFinal(ConfigJson document)
    {
        var stores = new List<Action>();
        foreach (var reward in document.Rows("Content") is [.., var season] ? season.Rows("Rewards") : [])
        {
            if (reward.Int("RankId") is { } rank && rank >= 0 && rank < rankItems.Length)
            {
                stores.Add(RankItem.SeasonFinal.Overlay(reward, rankItems[rank]));
            }
        }

        return () => stores.ForEach(static store => store());
    }
}
