namespace Velmora.Protocol;

/// <summary>The boards that the web API knows, by number.</summary>
public static class BoardType
{
    public const int Coin = (int)LeaderboardType.Coin;
    public const int MMR = (int)LeaderboardType.MMR;
    public const int Tournament = 2;
    public const int TournamentOfDate = 3;

    /// <summary>The ratings of the best, to show beside their names.</summary>
    public const int Standing = 4;
    public const int Trophy = 5;
    public const int TrophyTop = 6;
    public const int GiftingTop = 7;
    public const int Hunt = 8;
    public const int LastHunt = 9;
    public const int EventItem = 10;
}
