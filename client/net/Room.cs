namespace Velmora.Client;

/// <summary>The room that the local player sits in or watches.</summary>
public sealed class Room : RoomBase
{
    /// <summary>The seated players by user id.</summary>
    public Dictionary<string, PhotonPlayer> ClientsRoom { get; } = [];

    /// <summary>The host.</summary>
    public PhotonPlayer? MasterClientRoom;

    public override byte CurrentPlayerCount => (byte)ClientsRoom.Count;
}
