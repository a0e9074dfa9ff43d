using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What a tournament is played for, and by how many.</summary>
/// <param name="Opened">When its registration opened, by the server's clock.</param>
public readonly record struct TournamentSums(long Opened, int Players, long Coin, int Gem, int PigSkin)
{
    /// <summary>The day on which it was opened, for texts that name it.</summary>
    public (string, object)[] Day => CustomDateTime.HereAt(Opened) is var date && CustomDateTime.DayAndMonth(date) is var (day, month) ? [("dd", day), ("mm", month), ("yyyy", date.Year)] : [];

    /// <summary>What the places win. Places with the same prize share a row, except for the first ten.</summary>
    /// <param name="isWhole">Also gems and pig skins.</param>
    public IReadOnlyList<PrizeRow> Prizes(bool isWhole)
    {
        if (Shares is not { } shares)
        {
            return [];
        }

        long[] coins = TournamentPrizes.Split(Coin, shares), gems = TournamentPrizes.Split(isWhole ? Gem : 0, shares), skins = TournamentPrizes.Split(isWhole ? PigSkin : 0, shares);
        var rows = new List<PrizeRow>();
        int first = 0;
        for (int i = 0; i < coins.Length && (i < TournamentPrizes.FirstPlaces || coins[i] > 0); i++)
        {
            if (i < TournamentPrizes.FirstPlaces || i == coins.Length - 1 || coins[i + 1] != coins[i])
            {
                rows.Add(new(first + 1, i + 1, [Gift(GiftType.Coin, coins[i]), Gift(GiftType.Gem, gems[i]), Gift(GiftType.PigSkin, skins[i])]));
                first = i + 1;
            }
        }

        return rows;
    }

    /// <summary>The coins of one place, from 0; null when the place wins nothing.</summary>
    public long? PrizeOf(int? place) => place >= 0 && Shares is { } shares && place < shares.Length ? TournamentPrizes.Split(Coin, shares)[place.Value] : null;

    private float[]? Shares => TournamentPrizes.Percentages(
        TournamentPrizes.ReadGrid(ConfigManager.GetCSVConfigGameCacheServer(ConfigGameType.TournamentParticipantsConfigVersion)), Math.Max(Players, TournamentPrizes.LeastPlayers));

    private static Gift Gift(GiftType type, long amount) => new(type, int.CreateSaturating(amount));
}

public sealed partial class DataCenter
{
    /// <summary>
    /// The screens show this tournament from when its registration opens until its prizes are given. Before and after they show the last one.
    /// </summary>
    public bool IsTournamentOpen => Tournament.Phase is > EventPhase.Coming and < EventPhase.Over;

    public TournamentSums ThisTournament => new(Tournament.Watch, TotalPlayerCount, TotalCoin, TotalGem, TotalPigSkin);
    public TournamentSums LastTournament => new(LastStartRegisterMillisecond, OldTotalPlayerCount, OldTotalCoin, OldTotalGem, OldTotalPigSkin);
    public TournamentSums ShownTournament => IsTournamentOpen ? ThisTournament : LastTournament;

    /// <summary>The name under which the server knows the last tournament's board.</summary>
    public string LastTournamentKey => $"{CustomDateTime.GetDateTime(LastStartRegisterMillisecond):d-M-yyyy}_{Tournament.Season - 1}";
}
