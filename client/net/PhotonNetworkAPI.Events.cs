using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What screens can subscribe to.</summary>
public sealed partial class PhotonNetworkAPI
{
    public Action? OnLogOutSuccess;
    public Action<PhotonPlayer>? OnPlayerJoinRoom;
    public Action<PhotonPlayer>? OnPlayerLeaveRoom;
    public Action<MasterClientKickReason>? OnMasterClientKick;
    public Action? OnRoomInfoChange;
    public Action<CustomParameter>? OnCustomRoomPropertiesChange;
    public Action<PhotonPlayer>? OnMasterClientSwitch;
    public Action? OnRecvRoomList;
    public Action<PhotonPlayer>? OnPlayerReady;
    public Action<CustomParameter>? OnStartGame;
    public Action<CustomParameter>? OnEndGame;
    public Action<CustomParameter>? OnUpdateGame;
    public Action<CustomParameter>? OnBlockTwo;
    public Action<PhotonPlayer, CustomParameter>? OnSendRPCForRoom;

    /// <summary>A line of the table; without a seat it is of somebody who watches.</summary>
    public Action<PhotonPlayer?, string>? OnRoomChat;
    public Action? OnTournamentUpdate;
    public Action? OnRankUpdate;
    public Action? OnKrostelUpdate;
    public Action? OnEventItemUpdate;
    public Action? OnSpecialBundleUpdate;
    public Action? OnGiftingEventUpdate;
    public Action? OnEventCalendarCheckInUpdate;
    public Action<CustomParameter>? OnNewYearChallengesUpdate;
    public Action<CustomParameter>? OnMilestoneRewardsUpdate;
    public Action? OnLuckyWheelUpdate;
    public Action? OnPuzzleUpdate;

    /// <summary>User id and name.</summary>
    public Action<string, string>? OnLookerJoinRoom;
    public Action<string, string>? OnLookerLeaveRoom;
    public Action? OnRoomDestroy;
    public Action<InviteJoinRoomEvent>? OnInviteJoinRoom;
    public Action<CustomParameter>? OnLeaveRoom;

    /// <summary>Found now, found today.</summary>
    public Action<int, int>? OnEventItemFound;
    public Action<int, int, int>? OnUpdateKrostelEvent;
    public Action<PhotonPlayer, short[]?>? OnRoomVoiceChat;

    /// <summary>A rank screen that waits for its moment; whoever runs it clears it.</summary>
    public Action? OnRankChange;
}
