namespace Velmora.Protocol;

/// <summary>Keys of what the server tells about its timed features, when asked and when something changes.</summary>
public static class SeasonKey
{
    public const byte StartRegister = 25;
    public const byte StopRegister = 26;
    public const byte StartTournament = 27;
    public const byte StopTournament = 28;

    /// <summary>When the rewards of the season are given.</summary>
    public const byte FinalResult = 29;

    /// <summary>The feature is set up.</summary>
    public const byte IsInit = 30;
    public const byte TotalPlayerCount = 31;

    /// <summary>As an int; <see cref="TotalCoin"/> holds it whole.</summary>
    public const byte SmallTotalCoin = 32;
    public const byte OldTotalPlayerCount = 33;

    /// <summary>As an int; <see cref="OldTotalCoin"/> holds it whole.</summary>
    public const byte SmallOldTotalCoin = 34;
    public const byte TotalGem = 36;
    public const byte OldTotalGem = 37;
    public const byte TotalPigSkin = 38;
    public const byte OldTotalPigSkin = 39;
    public const byte IsRepairing = 41;
    public const byte Season = 42;
    public const byte LastStartRegister = 43;
    public const byte StartRank = 44;
    public const byte StopRank = 45;
    public const byte TimerForOneEnergy = 47;
    public const byte StartKrostel = 48;
    public const byte StopKrostel = 49;
    public const byte StartEventItem = 50;
    public const byte StopEventItem = 51;
    public const byte EventNameKey = 52;
    public const byte EventItemNameKey = 53;
    public const byte StartSpecialBundle = 54;
    public const byte StopSpecialBundle = 55;
    public const byte WatchEventItem = 56;
    public const byte StartGiftingEvent = 57;
    public const byte StopGiftingEvent = 58;
    public const byte TotalCoin = 59;
    public const byte OldTotalCoin = 60;
    public const byte StartLuckyWheel = 61;
    public const byte StopLuckyWheel = 62;
    public const byte StartPuzzle = 63;
    public const byte StopPuzzle = 64;
    public const byte StopWatchPuzzle = 65;
    public const byte StartEventCalendarCheckIn = 66;
    public const byte StopEventCalendarCheckIn = 67;
    public const byte StartNewYearChallenges = 68;
    public const byte StopNewYearChallenges = 69;
    public const byte FinalResultNewYearChallenges = 70;
    public const byte StartEventSpendGems = 71;
    public const byte StopEventSpendGems = 72;
    public const byte FinalResultEventSpendGems = 73;
}
