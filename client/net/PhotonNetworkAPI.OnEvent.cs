/*
 * Routes what the server sends by its event code, through two tables that are built at first use
 * and then kept. OnEvent looks in Handlers first and turns to RoomHandlers only while a Room is
 * set, so a room event without a room is dropped silently, as is a code in neither table. Most
 * handlers change the stored state and then call the delegates that screens subscribe to. Events
 * of the timed features mostly go through Merge, which does both steps for them.
 */
using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>
/// Takes in what the server tells unasked, before anyone else hears of it. A handler reads all that it needs before it changes
/// anything, so that a malformed event leaves the game as it was; the connection logs it and goes on.
/// </summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>What is heard anywhere.</summary>
    private Dictionary<EventCode, Action<CustomParameter>> Handlers => field ??= new()
    {
        [EventCode.OnMasterClientKick] = BeKicked,
        [EventCode.OnLeaveRoom] = e =>
        {
            // Listeners of OnLeaveRoom run when the room is already forgotten, so they must take
            // what they need from the event. OnRoomDestroy works the other way round.
            ForgetRoom();
            OnLeaveRoom?.Invoke(e);
        },
        [EventCode.OnInviteJoinRoom] = BeInvited,
        [EventCode.OnMatchingCancel] = _ => LoseMatch(),
        [EventCode.OnMatchingOk] = FindMatch,

        [EventCode.OnPlayerInfomationChange] = ChangeOwnRecord,
        [EventCode.OnOtherPlayerInfomationChange] = ChangeOtherRecord,
        [EventCode.OnFriendUpdate] = ChangeFriend,
        [EventCode.OnReceiveMail] = TakeMail,
        [EventCode.OnNews] = TakeNews,
        [EventCode.OnReceiveGifting] = TakeGift,
        [EventCode.OnChatPing] = static _ => NotificationManager.instance.ChatNotSeeCount++,
        [EventCode.OnNewsPing] = static _ => NotificationManager.instance.NewsNotSeeCount++,
        [EventCode.OnReceiveMailPing] = static _ => NotificationManager.instance.MailNotSeeCount++,
        [EventCode.OnUpdateFreeSpinAmountVipWheel] = static e =>
            Data.applicationUser.FreeSpinAmountVipWheel = e.GetInt(PlayerParameterCode.FreeSpinAmountVipWheel, Data.applicationUser.FreeSpinAmountVipWheel),

        [EventCode.OnTournamentUpdate] = e => Merge(TournamentSeason, e, OnTournamentUpdate + Data.Tournament.TellChange),
        [EventCode.OnRankUpdate] = e => Merge(RankSeason, e, OnRankUpdate + Data.Rank.TellChange),
        [EventCode.OnKrostelUpdate] = ChangeKrostel,
        [EventCode.OnEventItemUpdate] = e => Merge(EventItemSeason, e, OnEventItemUpdate + Data.EventItem.TellChange),
        [EventCode.OnSpecialBundleUpdate] = e => Merge(SpecialBundleSeason, e, OnSpecialBundleUpdate + Data.SpecialBundle.TellChange),
        [EventCode.OnGiftingEventUpdate] = e => Merge(GiftingSeason, e, OnGiftingEventUpdate + Data.OnUpdateGiftingItems + Data.GiftingEvent.TellChange),
        [EventCode.OnLuckyWheelUpdate] = e => Merge(LuckyWheelSeason, e, OnLuckyWheelUpdate + Data.LuckyWheel.TellChange),
        [EventCode.OnPuzzleUpdate] = e => Merge(PuzzleSeason, e, OnPuzzleUpdate + Data.Puzzle.TellChange),
        [EventCode.OnEventCalendarCheckInUpdate] = ChangeCalendar,

        [EventCode.OnEveryMinute] = static e => Data.SetCurrentMillitime(e.GetLong(RepairKey.ServerTime, Data.CurrentMillitime)),
        [EventCode.OnForceUpdateVersion] = _ => LookForNewer(),
        [EventCode.OnServerClose] = static e =>
        {
            // With an estimate of 30 the last argument is false; with 0 or less it is true.
            // Without a closing time in the event, the one already in Data is passed on.
            int estimate = e.GetInt(PlayerParameterCode.EstimateMaintenanceTime);
            MaintenancePopup.Follow(e.GetLong(PlayerParameterCode.TsClose, Data.TsClose), estimate, estimate <= 0);
        },
        [EventCode.OnServerRepairing] = BeginRepair,
        [EventCode.OnOtherPlayerConnect] = static _ => EndForOtherLogin(),
        [EventCode.OnForceDisconnect] = static _ => EndForDisconnect(),
        [EventCode.OnForceUpdateConfigVersion] = static _ =>
        {
            // Emptied before the tables are asked for again, so that no avatar loaded under the
            // old tables outlives them.
            GameAssetManager.instance.loadedAvatarAssetDic.Clear();
            Config.GetServerConfig();
        },
        [EventCode.OnForceUpdateAssetBundle] = _ => UpdateContent(),
    };

    /// <summary>Events that only matter to a player who is in a room.</summary>
    private Dictionary<EventCode, Action<Room, CustomParameter>> RoomHandlers => field ??= new()
    {
        [EventCode.OnPlayerJoinRoom] = AddSeat,
        [EventCode.OnPlayerLeaveRoom] = RemoveSeat,
        [EventCode.OnMasterClientSwitch] = (room, e) => WithSeat(room, e, RoomKey.MasterClient, seat =>
        {
            // Set before the listeners are told, so that whoever reads the room in the callback
            // finds the new master.
            room.MasterClientRoom = seat;
            OnMasterClientSwitch?.Invoke(seat);
        }),
        [EventCode.OnRoomInfoChange] = ChangeRoom,
        [EventCode.OnCustomRoomPropertiesChange] = (room, e) =>
        {
            // Listeners get only the properties that this event brought; the full set is in the
            // room, which is merged by then.
            var changes = e.Need<Dictionary<byte, object?>>(RoomKey.CustomRoomProperties);
            room.MergeProperties(changes);
            OnCustomRoomPropertiesChange?.Invoke(new(changes));
        },
        [EventCode.OnStartGame] = (room, e) =>
        {
            // The flag turns before the listeners run, here and in OnEndGame, so a screen that
            // asks the room gets the new state.
            room.IsStartGame = true;
            OnStartGame?.Invoke(e);
        },
        [EventCode.OnUpdateGame] = (_, e) => OnUpdateGame?.Invoke(e),
        [EventCode.OnBlockTwo] = (_, e) => OnBlockTwo?.Invoke(e),
        [EventCode.OnEndGame] = (room, e) =>
        {
            room.IsStartGame = false;
            OnEndGame?.Invoke(e);
        },
        [EventCode.OnPlayerReady] = (room, e) => WithSeat(room, e, RoomKey.UserId, seat =>
        {
            // The value is read before the assignment takes place; if reading throws, the seat
            // keeps its old state and nobody is told.
            seat.IsReady = e.Need<bool>(RoomKey.PlayerIsReady);
            OnPlayerReady?.Invoke(seat);
        }),
        [EventCode.OnSendRPCForRoom] = (room, e) => WithSeat(room, e, RoomKey.UserId, seat =>
            OnSendRPCForRoom?.Invoke(seat, new(e.Need<Dictionary<byte, object?>>(RoomKey.CustomRoomProperties)))),
        [EventCode.OnVoiceChat] = (room, e) => WithSeat(room, e, VoiceKey.Speaker, seat =>
        {
            // Only a flag of exactly 1 reaches the listeners; any other value is dropped. The
            // samples may be null even then, so a listener has to check them.
            if (e.Need<byte>(VoiceKey.Flag) == 1)
            {
                OnRoomVoiceChat?.Invoke(seat, e.Get<short[]?>(VoiceKey.Samples, null));
            }
        }),
        [EventCode.OnLookerJoinRoom] = (room, e) => CountLookers(room, e, OnLookerJoinRoom),
        [EventCode.OnLookerLeaveRoom] = (room, e) => CountLookers(room, e, OnLookerLeaveRoom),
        [EventCode.OnRoomDestroy] = (_, _) =>
        {
            // If a listener throws, the room is forgotten all the same, and the exception still
            // goes on to the caller.
            try
            {
                // Before the room is forgotten, because listeners still need it.
                OnRoomDestroy?.Invoke();
            }
            finally
            {
                ForgetRoom();
            }
        },
    };

    /// <summary>
    /// A code that stood in both tables would only ever reach Handlers. The room is taken once and
    /// handed over, so a handler works on the same room to its end, even if Room changes meanwhile.
    /// Exceptions are not caught here.
    /// </summary>
    public void OnEvent(EventCode code, CustomParameter parameters)
    {
        if (Handlers.TryGetValue(code, out var handle))
        {
            handle(parameters);
        }
        else if (Room is { } room && RoomHandlers.TryGetValue(code, out var handleInRoom))
        {
            handleInRoom(room, parameters);
        }
    }

    /// <summary>
    /// The caller joins the delegates with + each time an event comes, so those subscribed at that
    /// moment are told, in the order they are joined. For the tournament the screens hear first and
    /// TellChange runs last; a listener that throws keeps the later ones from running. The merge
    /// comes first, so all of them see the new values.
    /// </summary>
    private static void Merge(RecordMap<DataCenter> season, CustomParameter e, Action? told)
    {
        season.Merge(Data, e.Parameters);
        told?.Invoke();
    }
}
