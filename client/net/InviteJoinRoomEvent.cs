namespace Velmora.Client;

/// <summary>A friend asks the player to a table.</summary>
public sealed record InviteJoinRoomEvent(string UserId, string DisplayName, int RoomId, string Password, Dictionary<byte, object?> RoomCustomProperties);
