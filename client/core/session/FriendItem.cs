using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A friend, or someone who may become one.</summary>
public sealed class FriendItem
{
    public event Action? OnUpdateFriendStatus;

    /// <summary>Raised by whoever fills <see cref="UserOnlineStatus"/>.</summary>
    public Action? OnUpdateUserOnlineStatus;

    public string UserId { get; set; } = "";

    /// <summary>The record that all of the client shares.</summary>
    public UserUnit? UserUnit { get; set; }
    public FriendStatus Status { get; set => Observable.Set(ref field, value, OnUpdateFriendStatus); }
    public UserOnlineStatus UserOnlineStatus { get; } = new();
    public bool CanDelete { get; set; } = true;

    /// <summary>When the friend may be invited again, by the game's time in seconds.</summary>
    public double delayInviteTimer { get; set; }
}

/// <summary>Where a friend is, and the table if he sits at one.</summary>
public sealed class UserOnlineStatus
{
    public OnlineStatus OnlineStatus { get; set; }
    public long TsLastSeen { get; set; }
    public int RoomId { get; set; }
    public string Password { get; set; } = "";
    public ThirteenCardGameMode GameMode { get; set; }
    public ThirteenCardGamePlayMode GamePlayMode { get; set; }

    /// <summary>The stake.</summary>
    public long Coin { get; set; }
    public bool IsRank { get; set; }
}

/// <summary>A player whom this one does not want to hear.</summary>
public sealed class BlockItem
{
    public string UserId { get; set; } = "";
    public UserRole UserRole { get; set; } = UserRole.User;
    public long TsCreate { get; set; }
}
