namespace Velmora.Protocol;

/// <summary>Numbers of the rules that screens show or ask by, and that the server holds everybody to.</summary>
public static class SharedRules
{
    /// <summary>The rating with which ranked play begins.</summary>
    public const int FirstRating = 1_000;

    /// <summary>Stands for the rating of a player who has not played enough ranked hands for a rank.</summary>
    public const int NotPlaced = -10_000;

    /// <summary>The highest stake of a table, in coins.</summary>
    public const long HighestStake = 5_000_000_000;

    /// <summary>How long a turn at a table takes, in milliseconds.</summary>
    public const int TurnTime = 15_000;

    /// <summary>After so many turns in a row that ran out, the server plays for a player until he shows that he is there.</summary>
    public const int LateTurnsOfAway = 2;

    /// <summary>One point of energy never comes back faster, whatever bonus a player has. In milliseconds.</summary>
    public const int ShortestEnergyPeriod = 5_000;

    /// <summary>The VIP level from which on the VIP wheel can be turned, the gems for a turn, and how many turns can be had at once.</summary>
    public const int VipWheelLevel = 8;
    public const int VipWheelPrice = 100;
    public const int VipWheelTurns = 10;

    /// <summary>How many pig skins can be turned in to the hunter guild at once.</summary>
    public const int MostTurnedIn = 999;

    /// <summary>How many other players somebody can report in a day.</summary>
    public const int ReportsADay = 5;

    /// <summary>How many players a search finds.</summary>
    public const int MostFound = 50;

    /// <summary>Stands for the end of a ban that has none.</summary>
    public const long BannedForGood = long.MinValue;

    /// <summary>The table set that everybody has.</summary>
    public const string UsualTableSet = "TableSet_Default";
}
