namespace Velmora.Protocol;

/// <summary>Keys of the operations about friends and blocked players, and of the event that tells a change.</summary>
public static class FriendKey
{
    /// <summary>The player who asks; the server goes by the login.</summary>
    public const byte UserId = 20;

    /// <summary>Friends as rows of id, <see cref="FriendStatus"/> and whether the friendship can be ended; found players as plain ids.</summary>
    public const byte Players = 22;

    /// <summary>A <see cref="FriendStatus"/>.</summary>
    public const byte Status = 25;
    public const byte OtherId = 26;
    public const byte Keyword = 27;
    public const byte Skip = 28;
    public const byte Limit = 29;

    /// <summary>Blocked players as rows of id and time, in true UTC.</summary>
    public const byte Blocked = 30;
}
