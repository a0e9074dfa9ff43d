namespace Velmora.Protocol;

/// <summary>Keys of room requests, room replies and room events.</summary>
public static class RoomKey
{
    public const byte Act = 2;
    public const byte UserId = 20;
    public const byte RoomId = 21;
    public const byte RoomName = 22;
    public const byte Password = 23;
    public const byte MaxPlayer = 24;
    public const byte Coin = 25;
    public const byte GameType = 26;
    public const byte Seats = 27;
    public const byte MasterClient = 28;
    public const byte Seat = 29;
    public const byte CustomRoomProperties = 30;
    public const byte IsVisible = 31;
    public const byte IsOpen = 32;
    public const byte Skip = 33;
    public const byte Limit = 34;
    public const byte Rooms = 35;
    public const byte IsStartGame = 36;
    public const byte Cards = 37;
    public const byte IsWhite = 38;
    public const byte IsReady = 39;
    public const byte Turn = 41;
    public const byte TurnEnd = 42;
    public const byte Plays = 44;
    public const byte Type = 45;
    public const byte CardCounts = 46;
    public const byte Results = 47;
    public const byte BlockedTwo = 48;
    public const byte DealtPlayers = 49;
    public const byte ServerTime = 50;
    public const byte States = 51;
    public const byte AutoCard = 52;
    public const byte MinCoin = 53;
    public const byte MaxCoin = 54;
    public const byte IsPlayOver = 55;
    public const byte Reason = 56;
    public const byte FriendIds = 57;
    public const byte DisplayName = 58;
    public const byte IsLooker = 59;
    public const byte CurrentLookerCount = 60;
    public const byte MaxLooker = 61;
    public const byte HandId = 62;
    public const byte HandCount = 64;
    public const byte TotalHandCount = 65;
    public const byte PlayerSeat = 69;
    public const byte PlayerIsReady = 70;
}

/// <summary>What a player does in his turn, under <see cref="RoomKey.Act"/>.</summary>
public static class TurnAct
{
    public const byte Play = 0;
    public const byte Pass = 1;
}

/// <summary>Keys of a room's custom properties.</summary>
public static class RoomProperty
{
    public const byte GameMode = 0;
    public const byte PlayMode = 1;
    public const byte IsRank = 2;
    public const byte HandCount = 3;
    public const byte TotalHandCount = 4;

    /// <summary>When the next hand is due, by the server's clock: who comes reads the same countdown as the others.</summary>
    public const byte TsNextHand = 5;
}

/// <summary>Keys of what players send each other across the table.</summary>
public static class SideMessageKey
{
    /// <summary>An <see cref="RPCType"/>.</summary>
    public const byte Type = 20;

    /// <summary>The set that an emoji is from.</summary>
    public const byte Set = 21;
    public const byte Id = 22;
    public const byte Target = 23;
    public const byte IsAnimatedAvatar = 24;
}
