using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What screens can subscribe to.</summary>
public sealed partial class PhotonNetworkAPI
{
    public event Action? OnLogOutSuccess;
    public event Action<PhotonPlayer>? OnPlayerJoinRoom;
    public event Action<PhotonPlayer>? OnPlayerLeaveRoom;
    public event Action<MasterClientKickReason>? OnMasterClientKick;
    public event Action? OnRoomInfoChange;
    public event Action<CustomParameter>? OnCustomRoomPropertiesChange;
    public event Action<PhotonPlayer>? OnMasterClientSwitch;
    public event Action? OnRecvRoomList;
    public event Action<PhotonPlayer>? OnPlayerReady;
    public event Action<CustomParameter>? OnStartGame;
    public event Action<CustomParameter>? OnEndGame;
    public event Action<CustomParameter>? OnUpdateGame;
    public event Action<CustomParameter>? OnBlockTwo;
    public event Action<PhotonPlayer, CustomParameter>? OnSendRPCForRoom;
    public event Action<PhotonPlayer, string>? OnRoomChat;
    public event Action? OnTournamentUpdate;
    public event Action? OnRankUpdate;
    public event Action? OnKrostelUpdate;
    public event Action? OnEventItemUpdate;
    public event Action? OnSpecialBundleUpdate;
    public event Action? OnGiftingEventUpdate;
    public event Action? OnEventCalendarCheckInUpdate;
    public event Action<CustomParameter>? OnNewYearChallengesUpdate;
    public event Action<CustomParameter>? OnMilestoneRewardsUpdate;
    public event Action<CustomParameter>? OnEventSpendGemsUpdate;
    public event Action? OnLuckyWheelUpdate;
    public event Action? OnPuzzleUpdate;

    /// <summary>User id and name.</summary>
    public event Action<string, string>? OnLookerJoinRoom;
    public event Action<string, string>? OnLookerLeaveRoom;
    public event Action? OnRoomDestroy;
    public event Action<InviteJoinRoomEvent>? OnInviteJoinRoom;
    public event Action<CustomParameter>? OnLeaveRoom;

    /// <summary>Found now, found today.</summary>
    public event Action<int, int>? OnEventItemFound;
    public event Action<int, int, int>? OnUpdateKrostelEvent;
    public event Action<PhotonPlayer, short[]?>? OnRoomVoiceChat;

    /// <summary>A rank screen that waits for its moment; whoever runs it clears it.</summary>
    public Action? OnRankChange { get; set; }
}
