using Avalonia;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who comes, goes, hosts and watches, what players send each other, and the way out.</summary>
public partial class ThirteenCardRoomPopup
{
    /// <summary>How long the host's no lasts, in ms.</summary>
    private const int KickedFor = 180_000;
    private const double FriendNotice = 3;

    /// <summary>What the player said while the talk at the table is off: only they see it.</summary>
    public void OnSendChatOffline(string msg) => MySeat?.SetChatContent(msg);

    public void OnSendEmojiOffline(byte type, short id) => MySeat?.SetEmoji(type, id);

    public void OnThrowInteractionOffline(short id, string target)
    {
        if (Api.LocalPlayer is { } me)
        {
            Throw(me, id, target);
        }
    }

    private void OnPlayerJoinRoom(PhotonPlayer photonPlayer)
    {
        if (Api.Room is not { } room || SeatOf(photonPlayer.PlayerId) is not { } seat)
        {
            return;
        }

        seat.Item = photonPlayer;
        seat.SetTournament(IsTournament);
        seat.SetRemainCard(null);
        seat.SetTimeBar(0);
        Refresh(seat);
        bool isWatching = !canStartGame || (room.IsStartGame && !photonPlayer.IsStartGame);
        seat.SetEndTurnState(isWatching ? EndTurnState.DANGXEM : EndTurnState.DANGDANH, -1, thirteenCardGameMode);
        RefreshButtons();
        CheckAfterJoinRoomPrivate();
    }

    private void OnPlayerLeaveRoom(PhotonPlayer photonPlayer)
    {
        if (!Api.InRoom || SeatOf(photonPlayer.PlayerId) is not { } seat)
        {
            return;
        }

        seat.SetTimeBar(0);
        seat.SetRemainCard(null);
        seat.HideRemainCard();
        seat.Item = null;
        RefreshButtons();
        ClearReady();
        CheckAfterJoinRoomPrivate();
    }

    private void OnMasterClientSwitch(PhotonPlayer masterClient)
    {
        if (Api.InRoom)
        {
            RefreshButtons();
            ClearReady();
        }
    }

    /// <summary>While results are shown the buttons wait for the next hand.</summary>
    private void RefreshButtons()
    {
        if (canStartGame)
        {
            RefreshStartButtons();
            UpdateLookerStatus();
        }
    }

    private void ClearReady()
    {
        foreach (var seat in thirteenCardPlayerControllers.Where(static s => s.Item != null))
        {
            (seat.Item!.IsReady, seat.Item.IsStartGame) = (false, false);
            Refresh(seat);
        }
    }

    /// <summary>A player who is left alone in a series begins a new one, at the simple stake.</summary>
    private void OnCustomRoomPropertiesChange(CustomParameter changes)
    {
        HandCount = changes.GetByte(RoomProperty.HandCount, HandCount);
        TotalHandCount = changes.GetByte(RoomProperty.TotalHandCount, TotalHandCount);
        OnUpdateHandCount();
        Array.ForEach(thirteenCardPlayerControllers, Refresh);
    }

    private void OnPlayerReady(PhotonPlayer player)
    {
        SeatOf(player.PlayerId)?.OnPlayerReady(thirteenCardGameMode, HandCount);
        if (IsAnnihilation && player == Api.LocalPlayer)
        {
            RefreshStartButtons();
        }
    }

    private void OnMasterClientKick(MasterClientKickReason reason)
    {
        Leave(endTournament: false);
        switch (reason)
        {
            case MasterClientKickReason.UserNotEnoughtCoin:
                OfferCoins();
                break;
            case MasterClientKickReason.UserNotEnoughtChip:
                // Who has bought back in once can't do it again.
                PopupManager.Tell(Me.UserTournamentInfo.RegisterCount > 1 ? "popup_chips_gone" : "popup_notenough_chip_kick");
                break;
            case MasterClientKickReason.UserAFK:
                PopupManager.Tell("popup_afk_message");
                break;
            case MasterClientKickReason.UserNotEnoughtEnergy:
                PopupManager.ShowPopup(PopupType.EnergyShop, [1]);
                break;
            case MasterClientKickReason.UserNotEnoughtMMR:
                PopupManager.Tell("popup_rankedplay_eliminated");
                break;
            case MasterClientKickReason.MasterClientKick:
                TIME_CAN_JOIN_ROOM_DIC[roomId] = Data.CurrentMillitime + KickedFor;
                PopupManager.Tell("popup_table_kicked");
                break;
            case MasterClientKickReason.ServerClose when CachedRole.IsStaff:
                // Players see the maintenance screen.
                PopupManager.TellError("popup_server_close_txt");
                break;
        }
    }

    /// <summary>A refill that is due comes first, below the message about the lost seat.</summary>
    private static void OfferCoins()
    {
        if (!RefillCoinPopup.IsDue && GetCoinPopup.CanShowPopup)
        {
            PopupManager.ShowPopup(PopupType.GetCoin);
            return;
        }

        if (RefillCoinPopup.IsDue)
        {
            PopupManager.ShowPopup(PopupType.RefillCoin);
        }

        PopupManager.Tell("popup_notenough_gold_kick");
    }

    /// <summary>The table was closed, because of a fault or by the staff; or the last player has left, and only spectators hear of it.</summary>
    private void OnRoomDestroy()
    {
        bool wasLooker = IsLooker;
        Leave(endTournament: false);
        PopupManager.Tell(wasLooker ? "popup_table_over" : "popup_table_closed");
    }

    private void OnLeaveRoom(CustomParameter data) => Leave(data.GetBool(RoomKey.IsPlayOver));

    private void Leave(bool endTournament)
    {
        OnOutRoom(endTournament);
        DataRateAppController.CalculatePointPlayingSession();
    }

    /// <summary>The one way from the table to where the player came from; once a visit.</summary>
    private void OnOutRoom(bool endTournament)
    {
        if (alreadyCalledOutRoom || GameManager.instance == null)
        {
            return;
        }

        alreadyCalledOutRoom = true;
        bool wasQuickMatch = isQuickMatch;
        PopupManager.HideAllPopup();
        var origin = IsTournament ? PopupType.ThirteenCardPlayRank
            : wasQuickMatch ? PopupType.ThirteenCardPlayNow
            : isRank ? PopupType.UIPlayRanking
            : PopupType.ThirteenCardSelectRoom;

        // If the game doesn't have that screen yet, the main screen takes its place.
        PopupManager.ShowPopup(PopupManager.instance!.popupDic.ContainsKey(origin) ? origin : PopupType.MainScreen);
        if (endTournament && (IsTournament || isRank))
        {
            // Who has run out of chips can buy back in on the screen behind.
            bool canReturn = Me.UserTournamentInfo is { RegisterCount: 1, Chip: < TournamentRules.Stake } && Data.Tournament.IsRunning;
            PopupManager.Tell(!IsTournament ? "popup_rank_play_end" : canReturn ? "popup_notenough_chip_kick" : "popup_tour_waitforprize");
        }
    }

    /// <summary>Somebody at a table wants the player there; if it is this private one, a seat may be taken.</summary>
    private void OnInviteJoinRoom(InviteJoinRoomEvent invitation)
    {
        if (Api.Room is not { MasterClientRoom: not null } room)
        {
            return;
        }

        isCanJoinRoom = true;
        if (invitation.RoomId == room.RoomId && invitation.Password == room.Password)
        {
            UpdateLookerStatus();
        }
    }

    private void OnLookerJoinRoom(string userId, string displayName)
    {
        OnUpdateLookerCount();
        if (Data.IsFriend(userId))
        {
            registerLeaveRoomController.SetMsg(LocalizationManager.GetText("inroom_spectate_friend_join", ("displayname", displayName)), FriendNotice);
        }

        RefreshWatching();
    }

    private void OnLookerLeaveRoom(string userId, string displayName)
    {
        OnUpdateLookerCount();
        RefreshWatching();
    }

    private void RefreshWatching()
    {
        if (canStartGame)
        {
            UpdateLookerStatus();
        }
    }

    /// <summary>The payload comes from another player's client. If a value is missing or of another kind, the message is ignored.</summary>
    private void OnSendRPCForRoom(PhotonPlayer photonPlayer, CustomParameter payload)
    {
        bool isAnimated = payload.GetBool(SideMessageKey.IsAnimatedAvatar);
        short id = payload.GetShort(SideMessageKey.Id, -1);
        if (!payload.ContainsKey(SideMessageKey.Type) || id < 0 || (IngameManager.instance.IsMuteChatInroom && !isAnimated) || SeatOf(photonPlayer.PlayerId) is not { } seat)
        {
            return;
        }

        switch ((RPCType)payload.GetByte(SideMessageKey.Type, byte.MaxValue))
        {
            case RPCType.UseEmoji when isAnimated:
                seat.SetEmojiAnimatedAvatar(id);
                break;
            case RPCType.UseEmoji when payload.Parameters.GetValueOrDefault(SideMessageKey.Set) is byte set:
                seat.SetEmoji(set, id);
                break;
            case RPCType.ThrowTomato:
                Throw(photonPlayer, id, payload.GetString(SideMessageKey.Target, "")!);
                break;
        }
    }

    private void Throw(PhotonPlayer from, short id, string target)
    {
        if (Api.Room?.ClientsRoom.GetValueOrDefault(target) is { } hit && SeatOf(hit.PlayerId) is { } seat)
        {
            SeatOf(from.PlayerId)?.SetThrow(id, Thrown.MiddleOf(seat.AvatarEndTransf));
        }
    }

    /// <summary>A player's words show in a bubble at the seat, a spectator's only in the chat.</summary>
    private void OnRoomChat(PhotonPlayer? playerChat, string msg)
    {
        if (IngameManager.instance.IsMuteChatInroom)
        {
            return;
        }

        if (playerChat != null)
        {
            SeatOf(playerChat.PlayerId)?.SetChatContent(msg);
        }
        else
        {
            goNotifyChatInroom.IsVisible = !chatInRoomController.IsVisible;
        }
    }
}
