/*
 * Applies room events from the server to Room, its seats and the matchmaking flag, then tells
 * listeners. The handlers change the state first and raise their event afterwards, so a listener
 * reads the new state. Seats live in ClientsRoom under the user id, while LocalPlayer is held
 * beside them. FindMatch relies on EnterRoom from the other half of the class, which in turn calls
 * StopMatching here.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>What the server tells about the room, and about the way into one.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>
    /// Runs the action on the seat whose user id stands under the given key; an id that has no seat
    /// is passed over silently.
    /// </summary>
    private static void WithSeat(Room room, CustomParameter e, byte key, Action<PhotonPlayer> action)
    {
        if (room.ClientsRoom.TryGetValue(e.Need<string>(key), out var seat))
        {
            action(seat);
        }
    }

    /// <summary>Nobody counts as ready any more, because the company at the table has changed.</summary>
    private void ClearReady(Room room)
    {
        foreach (var seat in room.ClientsRoom.Values)
        {
            seat.IsReady = false;
        }

        // Cleared separately, since EnterRoom makes a LocalPlayer even when the player is not
        // among the listed seats.
        LocalPlayer?.IsReady = false;
    }

    private void AddSeat(Room room, CustomParameter e)
    {
        var (id, number, isReady) = (e.Need<string>(RoomKey.UserId), e.Need<byte>(RoomKey.PlayerSeat), e.Need<bool>(RoomKey.PlayerIsReady));
        // The own seat was set up by EnterRoom; a second object here would part ClientsRoom from
        // LocalPlayer.
        if (id == Data.applicationUser.UserId)
        {
            return;
        }

        // Comes before the newcomer is added, so that the ready state told in the event survives.
        ClearReady(room);
        var seat = new PhotonPlayer(GetUserUnitFromUserId(id)) { PlayerId = number, IsReady = isReady };
        GetUserBaseFromUserId(id);
        room.ClientsRoom[id] = seat;
        OnPlayerJoinRoom?.Invoke(seat);
    }

    private void RemoveSeat(Room room, CustomParameter e)
    {
        // The ready marks fall only if somebody was really removed; an unknown id changes nothing.
        if (room.ClientsRoom.Remove(e.Need<string>(RoomKey.UserId), out var seat))
        {
            ClearReady(room);
            OnPlayerLeaveRoom?.Invoke(seat);
        }
    }

    private void ChangeRoom(Room room, CustomParameter e)
    {
        ReadRoom(room, e);
        OnRoomInfoChange?.Invoke();
    }

    private static void CountLookers(Room room, CustomParameter e, Action<string, string>? told)
    {
        string id = e.Need<string>(RoomKey.UserId);
        room.CurrentLookerCount = e.Need<byte>(RoomKey.CurrentLookerCount);
        told?.Invoke(id, e.GetString(RoomKey.DisplayName, "")!);
    }

    private void BeKicked(CustomParameter e)
    {
        // Without a reason that makes sense the seat is lost all the same.
        ForgetRoom();
        var reason = (MasterClientKickReason)e.Need<byte>(RoomKey.Reason);
        if (reason == MasterClientKickReason.ServerClose)
        {
            // Without a new closing time in the event, the one already known is kept.
            Data.TsClose = e.GetLong(PlayerParameterCode.TsClose, Data.TsClose);
        }

        OnMasterClientKick?.Invoke(reason);
    }

    private void BeInvited(CustomParameter e) => OnInviteJoinRoom?.Invoke(new(
        e.GetString(RoomKey.UserId, "")!,
        e.GetString(RoomKey.DisplayName, "")!,
        e.GetInt(RoomKey.RoomId),
        e.GetString(RoomKey.Password, "")!,
        e.Get<Dictionary<byte, object?>>(RoomKey.CustomRoomProperties, [])));

    private void FindMatch(CustomParameter e)
    {
        // Lowered first, so that StopMatching inside EnterRoom finds nothing to do and listeners
        // are told once.
        SetMatching(false);
        EnterRoom(e);
        foreach (string id in Room!.ClientsRoom.Keys)
        {
            GetUserBaseFromUserId(id);
        }

        PopupManager.HideAllPopup();
        PopupManager.ShowPopup(PopupType.ThirteenCardRoom);
    }

    private void LoseMatch()
    {
        SetMatching(false);
        // Somebody who already sits in a room is not told that no table was found.
        if (!InRoom)
        {
            PopupManager.Tell("playnow_matchmaking_notable");
        }
    }

    internal void ForgetRoom() => (Room, LocalPlayer, HasLostSeat) = (null, null, false);

    /// <summary>The server no longer searches, whether it says so or not.</summary>
    internal static void StopMatching()
    {
        // Without this test listeners would be called although nothing had changed.
        if (Data.IsMatching)
        {
            SetMatching(false);
        }
    }

    private static void SetMatching(bool isMatching)
    {
        Data.IsMatching = isMatching;
        Data.OnUpdateMatchMaking?.Invoke();
    }
}
