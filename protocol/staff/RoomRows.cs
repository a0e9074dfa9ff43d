namespace Velmora.Protocol;

/// <summary>Somebody who is online.</summary>
/// <param name="Room">What is played at the player's table; none in the lobby.</param>
public readonly record struct OnlineRow(string UserId, OnlineRow.Table? Room)
{
    public object?[] Wire =>
    [
        UserId, Room is { } room ? new Dictionary<byte, object?> { [RoomProperty.GameMode] = (byte)room.GameMode, [RoomProperty.PlayMode] = (byte)room.GamePlayMode, [RoomProperty.IsRank] = room.IsRank } : null,
    ];

    public static OnlineRow Read(object?[] row) => new(row.Text(0), row.ElementAtOrDefault(1) is Dictionary<byte, object?> map ? Table.Read(new(map)) : null);

    public readonly record struct Table(ThirteenCardGameMode GameMode, ThirteenCardGamePlayMode GamePlayMode, bool IsRank)
    {
        internal static Table Read(CustomParameter map) =>
            new((ThirteenCardGameMode)map.GetByte(RoomProperty.GameMode), (ThirteenCardGamePlayMode)map.GetByte(RoomProperty.PlayMode), map.GetBool(RoomProperty.IsRank));
    }
}

/// <summary>A table at which nothing goes on although it should.</summary>
/// <param name="TurnId">The seat that doesn't play.</param>
/// <param name="UserDisconnect">Who has lost the link.</param>
public readonly record struct StuckRoomRow(
    int RoomId, int TurnId, int HandCount, string HandId, bool IsStartGame, string RoomName, int PlayerCount, long TsCreate, string UserDisconnect)
{
    public object?[] Wire => [RoomId, TurnId, HandCount, HandId, IsStartGame, RoomName, PlayerCount, TsCreate, UserDisconnect];

    public static StuckRoomRow Read(object?[] row) =>
        new(row.Int(0), row.Int(1), row.Int(2), row.Text(3), row.Flag(4), row.Text(5), row.Int(6), row.Long(7), row.Text(8));
}
