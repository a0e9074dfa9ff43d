namespace Velmora.Protocol;

/// <summary>Whether an operation reached its feature at all. What the feature said stands in key 0 of the reply.</summary>
public enum ErrorCode : short
{
    Ok = 0,
    OperationInvalidInServer = 32764,
    OperationTimeout = 32765,
    OperationInvalid = 32766,
    OperationNotAuthorized = 32767,
}

/// <summary>Key 0 of the login reply.</summary>
public enum LoginErrorCode : short
{
    Ok = 0,
    UserDoesNotExists = 1,
    UserHasExists = 2,
    RegisterHasLimit = 3,
    UsernameCharacterNotEnought = 4,
    UserWasBanning = 5,
    IsOldVersion = 6,
    ErrorWhenLoginFacebook = 7,
    UserIsOnline = 8,
    EmailHasExists = 9,
    IPWasBlock = 10,
    SyncAccountOk = 11,
    ServerRepairing = 12,
    DeviceInfoWasBlock = 13,
}

/// <summary>Key 0 of the replies about rooms and play.</summary>
public enum RoomErrorCode : short
{
    Ok = 0,
    UserInRoom = 1,
    UserNotInRoom = 2,
    UserNotMasterClient = 3,
    RoomNotExists = 4,
    UserNotEnoughCoin = 5,
    PasswordWrong = 6,
    RoomIsFull = 7,
    UserIsMe = 8,
    RoomNotOpen = 9,
    UserNotInsideLobby = 10,
    RoomStart = 11,
    RoomNotStart = 12,
    NotMyTurn = 13,
    CardInvalid = 14,
    MustFightThreeSpace = 15,
    UserIsNull = 16,
    TournamentUnStart = 17,
    UserNotRegisterTournament = 18,
    UserNotEnoughChip = 19,
    TournamentNotStart = 20,
    UserNotOnline = 21,
    FriendInRoom = 22,
    PlayerCountMustGTZero = 23,
    WaitingMatching = 24,
    MatchingOk = 25,
    UserRegisterLeaveRoom = 26,
    UserUnRegisterLeaveRoom = 27,
    UserNotEnoughEnergy = 28,
    RankUnStart = 29,
    UserNotEnoughMMR = 30,
    UserRegisterLeaveAnnihilation = 31,
    UserUnRegisterLeaveAnnihilation = 32,
    ModeNotOpen = 33,
    ServerClose = 34,
}

/// <summary>Why a player lost the seat.</summary>
public enum MasterClientKickReason : byte
{
    UserNotEnoughtCoin = 20,
    UserNotEnoughtChip = 21,
    UserAFK = 22,
    UserNotEnoughtEnergy = 23,
    UserNotEnoughtMMR = 24,
    RoomWasAdminDestroy = 25,
    MasterClientKick = 26,
    ServerClose = 27,
}

/// <summary>Key 0 of the replies about friends and blocked players.</summary>
public enum FriendErrorCode : short
{
    Ok = 0,
    UserDoesNotExists = 1,
    RequestNotExists = 2,
    TooManyFriends = 3,
    TooManyRequests = 4,
    TooManyBlocks = 5,
}
