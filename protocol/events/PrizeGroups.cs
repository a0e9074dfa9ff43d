namespace Velmora.Protocol;

/// <summary>The best places of a season's board are paid in groups: in the event of the season, and for each puzzle.</summary>
public static class PrizeGroups
{
    /// <summary>The place with which each group ends, from 1; it begins behind the group before it.</summary>
    public static readonly int[] LastPlaces = [1, 2, 3, 10, 25, 50, 100];
}
