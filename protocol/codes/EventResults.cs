namespace Velmora.Protocol;

/// <summary>Key 0 of the replies about the registration for a tournament.</summary>
public enum TournamentErrorCode : short
{
    Ok = 0,
    TournamentUnInit = 1,
    TournamentUnStart = 2,
    TournamentExpiredRegister = 3,
    UserNotEnoughtCoin = 4,
    TournamentPlayerFull = 5,
    UserNotEnoughtGem = 6,
    TournamentIsRepairing = 7,
    TournamentHasStart = 8,

    /// <summary>In the middle of a hand for coins nobody registers: the fee could be taken back after it.</summary>
    UserIsPlaying = 9,
}

/// <summary>Key 0 of the replies about the check-ins of the event board.</summary>
public enum EventCalendarCheckInReturnCode : short
{
    Ok = 0,
    UserIdIsNull = 1,
    InvalidUser = 2,
    Expired = 3,
    InvalidTime = 4,
    MaxDay = 5,
}

public enum NewYearChallengesReturnCode : short
{
    Ok = 0,
    UserIdIsNull = 1,
    InvalidUser = 2,
    Expired = 3,
    Claimed = 4,
    IdQuestIsNull = 5,
    NotEnoughGoalCount = 6,
    DataQuestIsNull = 7,
    NotExitsDay = 8,
    PlayerDataNull = 9,
}

public enum SpendGemsReturnCode : short
{
    Ok = 0,
    UserIdIsNull = 1,
    InvalidUser = 2,
    Expired = 3,
    Claimed = 4,
    TierIsNull = 5,
    NotEnoughGoalCount = 6,
    DataTierIsNull = 7,
    PlayerDataNull = 8,
}

/// <summary>Of the hunt's milestones.</summary>
public enum MilestoneRewardsReturnCode : short
{
    Ok = 0,
    UserIdIsNull = 1,
    Expired = 2,
    PlayerDataNull = 3,
    Claimed = 4,
    NotEnoughGoalCount = 5,
    IdNotExits = 6,
}

public enum EventItemErrorCode : short
{
    Ok = 0,
    Limit = 1,
    UserNotEnoughtItem = 2,
}

public enum PuzzleErrorCode : short
{
    Ok = 0,
    IdInvalid = 1,
    IdNotUnlock = 2,
    NotEnoughtPlayCount = 3,
    PuzzleNotStart = 4,
    PuzzleRepairing = 5,
}

/// <summary>What the quests of the event ask for, as staff read it.</summary>
public enum EventQuestType
{
    PlayPublicMatch = 0,
    WinPublicMatch = 1,
    FinishFirstInRankedPlay = 2,
    Drummet = 3,
    LockPigInRankPlay = 4,
    FinishFirstWith3SpadeInRankPlay = 5,
    CatchPig = 6,
    WatchVideo = 7,
}
