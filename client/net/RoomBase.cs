using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>A room as the lobby lists it.</summary>
public class RoomBase
{
    /// <summary>This row of the lobby holds a room.</summary>
    public bool HasExists;
    public int RoomId;
    public string? RoomName;
    public string? Password;
    public byte MaxPlayer;
    public byte MaxLooker;
    public byte CurrentLookerCount;
    public bool IsVisible;
    public bool CanShowInTableList;
    public bool IsOpen;

    /// <summary>The stake.</summary>
    public long Coin;
    public bool IsStartGame;

    /// <summary>By <see cref="RoomProperty"/>.</summary>
    public Dictionary<byte, object?>? CustomRoomProperties;
    public GameRoomType GameType;
    public TableRankType tableRankType;

    public virtual byte CurrentPlayerCount { get; set; }

    /// <summary>Neither ranked nor of a tournament.</summary>
    public bool IsPlain => CustomRoomProperties?.GetValueOrDefault(RoomProperty.PlayMode) is not (byte)ThirteenCardGamePlayMode.Tournament && CustomRoomProperties?.GetValueOrDefault(RoomProperty.IsRank) is not true;

    /// <summary>What a player wants of a table, as the server expects it in the properties.</summary>
    public static Dictionary<byte, object?> Wish(ThirteenCardGameMode mode, bool isRank, ThirteenCardGamePlayMode playMode = ThirteenCardGamePlayMode.Normal) => new()
    {
        [RoomProperty.GameMode] = (byte)mode,
        [RoomProperty.PlayMode] = (byte)playMode,
        [RoomProperty.IsRank] = isRank,
    };

    /// <summary>Takes over what an event tells: a value of null takes the property away.</summary>
    public void MergeProperties(Dictionary<byte, object?> changes)
    {
        CustomRoomProperties ??= [];
        foreach (var (key, value) in changes)
        {
            if (value == null)
            {
                CustomRoomProperties.Remove(key);
            }
            else
            {
                CustomRoomProperties[key] = value;
            }
        }
    }
}
