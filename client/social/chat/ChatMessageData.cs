using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>One line of a chat, with its sender as he was when he wrote it.</summary>
public sealed class ChatMessageData
{
    /// <summary>Empty when the game itself speaks.</summary>
    public string UserId { get; init; } = "";
    public string displayName { get; init; } = "";

    /// <summary>Plain text with the tokens of emoji and gifts.</summary>
    public string Message { get; init; } = "";

    /// <summary>True UTC in epoch milliseconds; it names the line: no two have the same.</summary>
    public long TsSend { get; init; }
    public bool IsRemove { get; set; }
    public UserAvatarType avatarType { get; init; }
    public string avatarValue { get; init; } = "";
    public int vipExp { get; init; }
    public UserRole userRole { get; init; } = UserRole.User;

    /// <summary>A line of this player that nobody else gets.</summary>
    public static ChatMessageData Own(string message)
    {
        var data = Data;
        var player = data.applicationUser;
        return new ChatMessageData
        {
            UserId = player.UserId,
            displayName = player.DisplayName,
            Message = message,
            TsSend = data.UTCTimeMilliseconds,
            avatarType = player.UserAvatar.AvatarType,
            avatarValue = player.UserAvatar.Value,
            vipExp = player.UserVip.Exp,
            userRole = player.UserRole,
        };
    }
}
