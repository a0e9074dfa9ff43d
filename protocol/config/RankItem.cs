namespace Velmora.Protocol;

/// <summary>A rank of ranked play. Its rating lies between the two bounds, both excluded; the bounds of neighbours overlap.</summary>
public sealed class RankItem
{
    public static readonly RowMap<RankItem> Keys = new RowMap<RankItem>()
        .Int("Id", static (r, v) => r.Id = v)
        .Text("Spr", static (r, v) => r.Spr = v)
        .Text("SkinName", static (r, v) => r.SkinName = v)
        .Text("AnimationName", static (r, v) => r.AnimationName = v)
        .Text("NameKey", static (r, v) => r.NameKey = v)
        .Text("WorldChatNameKey", static (r, v) => r.WorldChatNameKey = v)
        .Int("MMRToFallDownToPreviousRank", static (r, v) => r.MMRToFallDownToPreviousRank = v)
        .Int("BaseMMR", static (r, v) => r.BaseMMR = v)
        .Int("MMRReqToMoveUpToNextRank", static (r, v) => r.MMRReqToMoveUpToNextRank = v)
        .Int("CoinReward", static (r, v) => r.RankUpCoinReward = v)
        .Int("GemReward", static (r, v) => r.RankUpGemReward = v)
        .Int("PigSkinReward", static (r, v) => r.RankUpPigSkinReward = v)
        .Int("KeyReward", static (r, v) => r.RankUpKeyReward = v);

    /// <summary>What the last season paid at this rank.</summary>
    public static readonly RowMap<RankItem> SeasonFinal = new RowMap<RankItem>()
        .Int("CoinReward", static (r, v) => r.SeasonFinalCoinReward = v)
        .Int("GemReward", static (r, v) => r.SeasonFinalGemReward = v)
        .Int("PigSkinReward", static (r, v) => r.SeasonFinalPigSkinReward = v)
        .Int("KeyReward", static (r, v) => r.SeasonFinalKeyReward = v);

    /// <summary>Each season is a list of rewards by rank; the last one counts. Returns the action that writes it into the ranks.</summary>
    public static Action ReadSeasonFinal(ConfigJson document, RankItem[] ranks)
    {
        var stores = new List<Action>();
        foreach (var reward in document.Rows("Content") is [.., var season] ? season.Rows("Rewards") : [])
        {
            if (reward.Int("RankId") is { } rank && rank >= 0 && rank < ranks.Length)
            {
                stores.Add(SeasonFinal.Overlay(reward, ranks[rank]));
            }
        }

        return () => stores.ForEach(static store => store());
    }

    /// <summary>Its place in the table.</summary>
    public int Id { get; set; }

    /// <summary>Address of the emblem.</summary>
    public string Spr { get; set; } = "";

    // How the emblem moves: skin and animation of the skeleton "emblem".
    public string SkinName { get; set; } = "";
    public string AnimationName { get; set; } = "";
    public string NameKey { get; set; } = "";
    public string WorldChatNameKey { get; set; } = "";

    /// <summary>The rating at which the next rank begins.</summary>
    public int MMRReqToMoveUpToNextRank { get; set; }

    /// <summary>The rating with which a player enters the rank.</summary>
    public int BaseMMR { get; set; }

    /// <summary>Below it the previous rank applies.</summary>
    public int MMRToFallDownToPreviousRank { get; set; }
    public int RankUpCoinReward { get; set; }
    public int RankUpGemReward { get; set; }
    public int RankUpPigSkinReward { get; set; }
    public int RankUpKeyReward { get; set; }
    public int SeasonFinalCoinReward { get; set; }
    public int SeasonFinalGemReward { get; set; }
    public int SeasonFinalPigSkinReward { get; set; }
    public int SeasonFinalKeyReward { get; set; }
}
