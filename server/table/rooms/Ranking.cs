using Velmora.Protocol;

namespace Velmora.Server;

/// <summary>The rating of ranked hands, and what they cost.</summary>
internal static class Ranking
{
    /// <summary>Has played, and lost all.</summary>
    public static bool HasLost(Account account) => account.Read(PlayerRecords.Statistic).RankBattle > 0 && account[CurrencyType.MMR] <= 0;

    public static bool HasEnergy(Account account, long now) => Energy.Now(account.Read(PlayerRecords.Energy), now) >= -Payments.RankedEnergy;

    public static int Of(Account account) => account.Read(PlayerRecords.Statistic).RankBattle == 0 && account[CurrencyType.MMR] == 0 ? SharedRules.FirstRating : (int)account[CurrencyType.MMR];
}
