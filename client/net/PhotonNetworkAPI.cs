using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// What the game asks of its server and hears from it: the room that the player is in, and the events to which screens subscribe.
/// Operations stand with their features, in parts of this class.
/// </summary>
public sealed partial class PhotonNetworkAPI
{
    public const int MAX_ROOM_LENGTH = 5000;

    /// <summary>There from the start of a game to its end.</summary>
    public static PhotonNetworkAPI instance = null!;

    private readonly Listeners<byte, Action<object?>> playerParameterListener = new();

    /// <summary>The local player's seat; none away from a table.</summary>
    public PhotonPlayer? LocalPlayer { get; internal set; }

    /// <summary>The local player watches instead of playing.</summary>
    public bool IsLooker { get; internal set; }
    public Room? Room { get; internal set; }

    /// <summary>The link went silent while the player sat at a table, and he doesn't know yet what became of the seat.</summary>
    public bool HasLostSeat { get; internal set; }

    /// <summary>The lobby's list: always the same rows, of which those that exist count.</summary>
    public RoomBase[] RoomInLobby { get; } = [.. Enumerable.Range(0, MAX_ROOM_LENGTH).Select(static _ => new RoomBase())];

    /// <summary>Tells the player of failures that nobody else handles.</summary>
    public bool IsShowErrorResponse { get; set; }

    /// <summary>The next tournament answer is the first one.</summary>
    public bool isFirstCallTournamentUpdate { get; set; } = true;

    public bool InRoom => Room != null;

    /// <summary>The player sits at a table, or sat there when the link went silent.</summary>
    public bool HasSeat => HasLostSeat || (InRoom && !IsLooker);
    public bool IsMasterClient => Room != null && LocalPlayer != null && Room.MasterClientRoom == LocalPlayer;

    private static GameCache Cache => GameManager.instance.gameCache;

    /// <summary>Hears the value of a record's key in every answer that brings it. For the whole run.</summary>
    public void AddPlayerParameterListener(byte playerParameterCode, Action<object?> listener) => playerParameterListener.Add(playerParameterCode, listener);

    /// <summary>The player has logged out: no room, no seat.</summary>
    public void OnLogoutSuccess()
    {
        ForgetRoom();

        // What the next player asks is no double tap, and a rank that still waits to be shown is not his.
        pendingRequest.Clear();
        OnRankChange = null;
        OnLogOutSuccess?.Invoke();
        IsLooker = false;
    }

    internal void TellListeners(CustomParameter? reply)
    {
        foreach (var (key, value) in reply?.Parameters.ToArray() ?? [])
        {
            playerParameterListener.CallAll(key, listener => listener(value));
        }
    }
}
