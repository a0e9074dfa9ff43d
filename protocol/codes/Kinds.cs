namespace Velmora.Protocol;

/// <summary>The lower, the more power.</summary>
public enum UserRole : int
{
    Administrator = 0,
    GameMaster = 1,
    SuperModerazor = 2,
    Moderazor = 3,
    User = 100,
    UserNonActivate = 101,
}

/// <summary>As the player says.</summary>
public enum UserSex : byte
{
    Other = 0,
    Male = 1,
    Female = 2,
}

/// <summary>Where a portrait comes from.</summary>
public enum UserAvatarType : byte
{
    Basic = 0,
    Facebook = 1,
    Custom = 2,
    Firebase = 3,
}

/// <summary>How two players stand to each other.</summary>
public enum FriendStatus : byte
{
    Ok = 0,
    NotOk = 1,
    NotAccept = 2,
    Who = 3,
}

/// <summary>Where a player is.</summary>
public enum OnlineStatus : byte
{
    Offline = 0,
    OnlineNotInRoom = 1,
    OnlineInRoomAsPlayer = 2,
    OnlineInRoomAsLooker = 3,
}

/// <summary>The kind of a room: one card game so far.</summary>
public enum GameRoomType : byte
{
    None = 0,
    Velmora = 1,
}

/// <summary>For whom a table is listed.</summary>
public enum TableRankType : byte
{
    Common = 0,
    Newbie = 1,
    Skilled = 2,
}

/// <summary>What ends a hand and what it pays.</summary>
public enum ThirteenCardGameMode : byte
{
    BasicMode = 0,
    CardCountMode = 1,
    AnnihilationMode = 2,
}

/// <summary>Coins or chips.</summary>
public enum ThirteenCardGamePlayMode : byte
{
    Normal = 0,
    Tournament = 1,
}

/// <summary>The combinations; none is a free lead.</summary>
public enum ThirteenType : byte
{
    None = 0,
    Single = 1,
    Pair = 2,
    ComboThree = 3,
    ComboFour = 4,
    Straight = 5,
    ThreePipePairs = 6,
    FourPipePairs = 7,
}

/// <summary>How a player stands in the hand that runs.</summary>
public enum EndTurnState : byte
{
    /// <summary>Has passed.</summary>
    BOLUOT = 0,

    /// <summary>Only watches.</summary>
    DANGXEM = 1,

    /// <summary>Plays.</summary>
    DANGDANH = 2,

    /// <summary>Was the first to be out of cards; after him come the second and the third.</summary>
    NHAT = 3,
    NHI = 4,
    BA = 5,

    /// <summary>Is locked: had played no card when the first was out.</summary>
    CONG = 6,
}

/// <summary>What players send each other across the table.</summary>
public enum RPCType : byte
{
    UseEmoji = 0,
    ThrowTomato = 1,
}

/// <summary>The steps in the log of a hand.</summary>
public enum HandLogEventCode : byte
{
    OnStartGame = 0,
    OnUpdateGame = 1,
    OnEndGame = 2,
    OnSendRPCForRoom = 3,
    OnChat = 4,
    OnPlayerJoinRoom = 5,
    OnPlayerLeaveRoom = 6,
    OnLookerJoinRoom = 7,
    OnLookerLeaveRoom = 8,
    OnBlockTwo = 9,
    Dealing = 10,
    EndTurn = 11,
    Fight = 12,
}

/// <summary>The boards of the main screen.</summary>
public enum LeaderboardType : byte
{
    Coin = 0,
    MMR = 1,
}

/// <summary>What a client runs on, as the protocol counts.</summary>
public enum Platform : byte
{
    PC = 0,
    Android = 1,
    iOS = 2,
    WebGL = 3,
    Other = 255,
}

/// <summary>What can be owned, won and paid with.</summary>
public enum CurrencyType : int
{
    NotDefined = -1,
    Coin = 0,
    Gem = 1,
    PigSkin = 2,
    GoldCard = 3,
    Exp = 4,
    Chip = 5,
    MMR = 6,
    Key = 7,
    Point = 8,
    VipExp = 9,
    Star = 10,
    EventItem = 11,
    SpecialBundle = 12,
    Trophy = 13,
    VipCoin = 14,
    Energy = 15,
    DailyChest = 16,
    StarterPack = 18,
    GemPack = 19,
}

/// <summary>The steps of proving an e-mail address.</summary>
public enum UserForgotType : byte
{
    GetPinCode = 0,
    EnterPinCode = 1,
    GetLinkConfirm = 2,
}

/// <summary>How a login proves who it is; the usual one names no form.</summary>
public enum LoginForm : byte
{
    Account = 0,
    Facebook = 1,
    Device = 2,
    UserId = 4,
}

/// <summary>How a player enters a tournament: at first, and again after having lost all chips.</summary>
public enum RegisterType : byte
{
    First = 0,
    Second = 1,
    Third = 2,
}
