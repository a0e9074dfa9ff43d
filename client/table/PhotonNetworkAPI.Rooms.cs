/*
 * Turns what the player does about rooms into requests and takes the answers into the shared Room,
 * LocalPlayer and RoomInLobby. Requests whose answer changes that state are built by Ask and given
 * an Apply step; the others go straight to SendOperationRequest with the caller's callbacks.
 * Answers that seat the player end in EnterRoom, which reads all of it before it replaces the
 * current room. Leaving ends in ForgetRoom, and a search for a match is tracked through
 * SetMatching.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Finding a table, sitting down, playing and leaving.</summary>
public sealed partial class PhotonNetworkAPI
{
    /// <summary>Passing twice in a row is no double tap: the table may be back at the player at once.</summary>
    private const int PassWindow = 100;

    /// <summary>
    /// The answer may lack the list of seats. EnterIfOk then takes the room for a new one, with the
    /// player as host and only occupant.
    /// </summary>
    public void CreateRoom(
        string roomName, string password, byte maxPlayer, bool isVisible, bool isOpen, long coin, Dictionary<byte, object?> customProperties, GameRoomType gameRoomType,
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Send(Ask(
            OperationCode.CreateRoom, Wish(roomName, password, maxPlayer, isVisible, isOpen, coin, customProperties, gameRoomType), onCallbackSuccess, onCallbackError, retryTime) with
        {
            Apply = r => EnterIfOk(r, mayBeNew: true),
        });

    /// <summary>
    /// Here mayBeNew stays false, so the answer has to name the seats and the host. Whether the
    /// player ends up as a looker is taken from the answer, not from the isLooker that was sent.
    /// </summary>
    public void JoinRoom(
        int roomId, string password, bool isLooker,
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Send(Ask(
            OperationCode.JoinRoom, new() { [RoomKey.RoomId] = roomId, [RoomKey.Password] = password, [RoomKey.IsLooker] = isLooker }, onCallbackSuccess, onCallbackError, retryTime) with
        {
            Apply = r => EnterIfOk(r),
        });

    /// <summary>Quick play: any table that fits, or a new one.</summary>
    public void JoinOrCreateRoom(
        string roomName, string password, byte maxPlayer, bool isVisible, bool isOpen, long coin, Dictionary<byte, object?> customProperties, GameRoomType gameRoomType,
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Send(Ask(
            OperationCode.JoinOrCreateRoom, Wish(roomName, password, maxPlayer, isVisible, isOpen, coin, customProperties, gameRoomType), onCallbackSuccess, onCallbackError, retryTime) with
        {
            Apply = r => EnterIfOk(r, mayBeNew: true),
        });

    /// <summary>A ranked table with others of about the same rating; they may have to be waited for.</summary>
    public void MatchMaking(
        string roomName, string password, byte maxPlayer, bool isVisible, bool isOpen, long coin, Dictionary<byte, object?> customProperties, GameRoomType gameRoomType,
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Send(Ask(
            OperationCode.MatchMakingVer2, Wish(roomName, password, maxPlayer, isVisible, isOpen, coin, customProperties, gameRoomType), onCallbackSuccess, onCallbackError, retryTime) with
        {
            Apply = TakeMatch,
            OnFailure = static () => SetMatching(false),
        });

    /// <summary>
    /// Apply does not look at the result code: once it is called, the search counts as over.
    /// </summary>
    public void CancelMatchMaking(
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Send(Ask(
            OperationCode.CancelMatchMaking, [], onCallbackSuccess, onCallbackError, retryTime) with
        {
            Apply = static _ => SetMatching(false),
        });

    public void LeaveRoom(
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Leave(OperationCode.LeaveRoom, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>In the middle of a hand this only notes that the player wants to go, or no longer wants to.</summary>
    public void LeaveRoomVer2(
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        Leave(OperationCode.LeaveRoomVer2, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>Fills <see cref="RoomInLobby"/>.</summary>
    public void GetListRoom(
        GameRoomType gameRoomType, int skip, int limit, long minCoin, long maxCoin, bool isVisible,
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        // The server filters and pages by these values. The visibility is also handed on to
        // ListRooms, because the listed rows do not carry it.
        var wish = new Dictionary<byte, object?>
        {
            [RoomKey.GameType] = (byte)gameRoomType,
            [RoomKey.Skip] = skip,
            [RoomKey.Limit] = limit,
            [RoomKey.MinCoin] = minCoin,
            [RoomKey.MaxCoin] = maxCoin,
            [RoomKey.IsVisible] = isVisible,
        };
        // Turns off the spinner and the timeout message that Ask sets, so a refresh of the lobby
        // does not get in the player's way.
        Send(Ask(OperationCode.GetListRoom, wish, onCallbackSuccess, onCallbackError, retryTime) with
        {
            IsShowLoading = false,
            IsReliable = false,
            TellsTimeout = false,
            IsSilentOnFailure = true,
            Apply = r => ListRooms(r, isVisible),
        });
    }

    /// <summary>
    /// Sends no wished state; the server's answer says whether the player is ready now.
    /// </summary>
    public void Ready(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => Send(Ask(
        OperationCode.Ready, [], onCallbackSuccess, onCallbackError, retryTime) with
    {
        TellsTimeout = false,
        Apply = r =>
        {
            if (r.Result == 0)
            {
                // The room may have been forgotten before the answer came, in which case there is
                // no LocalPlayer to mark.
                LocalPlayer?.IsReady = r.ScriptData!.Need<bool>(RoomKey.IsReady);
            }
        },
    });

    /// <summary>Plays cards, by their ids.</summary>
    public void Fight(
        IEnumerable<byte> cards, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(
            new(OperationCode.ThirteenCard, new() { [RoomKey.Act] = TurnAct.Play, [RoomKey.Cards] = cards.Select(static c => (object?)c).ToArray() }),
            false, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>Passes.</summary>
    public void EndTurn(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.ThirteenCard, new() { [RoomKey.Act] = TurnAct.Pass }), false, onCallbackSuccess, onCallbackError, retryTime, PassWindow);

    /// <summary>
    /// Leaves ClientsRoom as it is; a seat is taken out by RemoveSeat.
    /// </summary>
    public void KickPlayerRoom(
        string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.KickPlayerRoom, new() { [RoomKey.UserId] = userId }), true, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>An emoji or something thrown: everybody at the table gets it, with keys of <see cref="SideMessageKey"/>.</summary>
    public void SendRPCForRoom(
        Dictionary<byte, object?> customProperties, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null) =>
        SendOperationRequest(new(OperationCode.SendRPCForRoom, new() { [RoomKey.CustomRoomProperties] = customProperties }), false, onCallbackSuccess, onCallbackError);

    /// <summary>
    /// The ids are copied into an array at once, so a later change to the caller's collection does
    /// not reach the request.
    /// </summary>
    public void InviteFriendJoinRoom(
        IEnumerable<string> friendUserIds, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.InviteFriendJoinRoom, new() { [RoomKey.FriendIds] = friendUserIds.ToArray() }), false, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>The player has seen, or wants to see again, how the annihilation mode is played.</summary>
    public void ShowAnnihilation(
        bool isShowAnnihilation, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1)
    {
        SendOperationRequest(
            new(OperationCode.ShowAnnihilation, new() { [PlayerParameterCode.IsShowAnnihilation] = isShowAnnihilation }), false, onCallbackSuccess, onCallbackError, retryTime);
        // Set right after sending, without looking at the answer, so that the rest of the game
        // goes by the new choice at once.
        Data.applicationUser.IsShowAnnihilation = isShowAnnihilation;
    }

    /// <summary>The own hand once more, for a table that has lost count.</summary>
    public void GetMyCardInRoom(AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.GetMyCardInRoom), false, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>
    /// Does not write to Room itself: the same fields are read back by ReadRoom when ChangeRoom
    /// handles what the server tells. Game type and custom properties are not sent along.
    /// </summary>
    public void ChangeRoomInfo(
        string roomName, string password, byte maxPlayer, bool isVisible, bool isOpen, long coin,
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.ChangeRoomInfo, Wish(roomName, password, maxPlayer, isVisible, isOpen, coin)), true, onCallbackSuccess, onCallbackError, retryTime);

    public void ChangeCustomRoomProperties(
        Dictionary<byte, object?> customProperties,
        AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) => SendOperationRequest(
            new(OperationCode.ChangeCustomRoomProperties, new() { [RoomKey.CustomRoomProperties] = customProperties }), true, onCallbackSuccess, onCallbackError, retryTime);

    public void ChangeMasterClientRoom(
        string userId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.ChangeMasterClientRoom, new() { [RoomKey.MasterClient] = userId }), true, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>A hand that was played, to be looked at again.</summary>
    public void GetSimulationRoom(
        long handId, AnswerCallback? onCallbackSuccess = null, ErrorCallback? onCallbackError = null, int retryTime = 1) =>
        SendOperationRequest(new(OperationCode.GetSimulationRoom, new() { [RoomKey.HandId] = handId }), false, onCallbackSuccess, onCallbackError, retryTime);

    /// <summary>How all questions about rooms go out: with the spinner, and silence is told to the player.</summary>
    private static DirectRequest Ask(
        OperationCode code, Dictionary<byte, object?> parameters, AnswerCallback? onSuccess, ErrorCallback? onError, int retryTime) => new(code, parameters)
        {
            IsShowLoading = true,
            TellsTimeout = true,
            RetryTime = retryTime,
            OnSuccess = onSuccess,
            OnError = onError,
        };

    /// <summary>
    /// Adds the custom properties and the game type to the shorter overload, which ChangeRoomInfo
    /// uses by itself. The compiler tells the two apart by the number of arguments.
    /// </summary>
    private static Dictionary<byte, object?> Wish(
        string roomName, string password, byte maxPlayer, bool isVisible, bool isOpen, long coin, Dictionary<byte, object?> customProperties, GameRoomType gameRoomType)
    {
        var wish = Wish(roomName, password, maxPlayer, isVisible, isOpen, coin);
        (wish[RoomKey.CustomRoomProperties], wish[RoomKey.GameType]) = (customProperties, (byte)gameRoomType);
        return wish;
    }

    private static Dictionary<byte, object?> Wish(string roomName, string password, byte maxPlayer, bool isVisible, bool isOpen, long coin) => new()
    {
        [RoomKey.RoomName] = roomName,
        [RoomKey.Password] = password,
        [RoomKey.MaxPlayer] = maxPlayer,
        [RoomKey.IsVisible] = isVisible,
        [RoomKey.IsOpen] = isOpen,
        [RoomKey.Coin] = coin,
    };

    /// <summary>
    /// Shared by both ways of leaving. Only result 0 forgets the room; with another result Room and
    /// LocalPlayer stay, so the player goes on at the table.
    /// </summary>
    private void Leave(OperationCode code, AnswerCallback? onSuccess, ErrorCallback? onError, int retryTime) =>
        Send(Ask(code, [], onSuccess, onError, retryTime) with
        {
            Apply = r =>
            {
                if (r.Result == 0)
                {
                    ForgetRoom();
                }
            },
        });

    /// <summary>
    /// Takes three results: waiting raises the matching flag, a match found lowers it without
    /// entering a room yet, and Ok enters the room that the answer describes. With another result
    /// nothing is changed here; a failed request lowers the flag through OnFailure in MatchMaking.
    /// </summary>
    private void TakeMatch(CustomOperationResponse response)
    {
        var result = (RoomErrorCode)response.Result;
        if (result is RoomErrorCode.WaitingMatching or RoomErrorCode.MatchingOk)
        {
            Data.StartMatchingAtFloat = Loop.Current.Time;
            // True for WaitingMatching and false for MatchingOk, though the start time above is
            // set for both.
            SetMatching(result == RoomErrorCode.WaitingMatching);
        }
        else if (result == RoomErrorCode.Ok)
        {
            // Done before EnterRoom, whose StopMatching then finds the flag down and does not call
            // the listeners a second time.
            SetMatching(false);
            EnterRoom(response.ScriptData!);
        }
    }

    /// <param name="mayBeNew">It is, if the answer names no players.</param>
    private void EnterIfOk(CustomOperationResponse response, bool mayBeNew = false)
    {
        if (response.Result == 0)
        {
            // An answer without Seats gives isNew true after CreateRoom, but false after JoinRoom,
            // where EnterRoom then insists on the list. With Seats present the room is read in
            // full in both cases.
            EnterRoom(response.ScriptData!, isNew: mayBeNew && !response.ScriptData!.ContainsKey(RoomKey.Seats));
        }
    }

    /// <summary>The room that a reply or event tells of becomes the one that the player is in, whole or not at all.</summary>
    /// <param name="isNew">Nobody else can be there yet.</param>
    private void EnterRoom(CustomParameter told, bool isNew = false)
    {
        string me = Data.applicationUser.UserId;
        // Filled as a local object and put into Room only near the end, so a value that can't be
        // read leaves the former room and LocalPlayer untouched.
        var room = new Room
        {
            GameType = (GameRoomType)told.Need<byte>(RoomKey.GameType),
            CustomRoomProperties = told.Need<Dictionary<byte, object?>>(RoomKey.CustomRoomProperties),
            IsStartGame = told.Need<bool>(RoomKey.IsStartGame),
            CurrentLookerCount = told.GetByte(RoomKey.CurrentLookerCount),
            MaxLooker = told.GetByte(RoomKey.MaxLooker),
        };
        ReadRoom(room, told);
        // An answer about a new room may leave out the seat and the host, so the seat is not
        // insisted on and the player himself is the host.
        byte number = isNew ? told.GetByte(RoomKey.Seat) : told.Need<byte>(RoomKey.Seat);
        string host = isNew ? me : told.Need<string>(RoomKey.MasterClient);
        // A new room gets a single row, the player's own, neither started nor ready. Otherwise the
        // seats are decoded here, before anything shared is changed.
        var rows = isNew ? [(me, number, false, false)] : WireValue.List(told.Need<object>(RoomKey.Seats), ReadSeat);

        // From here on nothing can go wrong.
        KeepHandCounts(room.CustomRoomProperties, told);
        // Made even if no row names the player, so LocalPlayer is set after entering in any case.
        var local = new PhotonPlayer(GetUserUnitFromUserId(me)) { PlayerId = number };
        // Rows without an id are empty seats and get no entry in ClientsRoom.
        foreach (var (id, seat, isStartGame, isReady) in rows.Where(static r => r.Id != null))
        {
            // The own row reuses the object that becomes LocalPlayer, so a change through either
            // is seen through both. Should an id come twice, the later row wins.
            room.ClientsRoom[id!] = id == me ? local : new(GetUserUnitFromUserId(id!)) { PlayerId = seat, IsStartGame = isStartGame, IsReady = isReady };
        }

        // Null if the host is not among the listed seats.
        room.MasterClientRoom = room.ClientsRoom.GetValueOrDefault(host);
        (Room, LocalPlayer, IsLooker) = (room, local, told.GetBool(RoomKey.IsLooker, IsLooker));
        // Being in a room ends a search. It comes after Room is set, so that listeners of the
        // matchmaking flag already find the new room.
        StopMatching();
    }

    /// <summary>
    /// Decodes one seat as id, seat number, started and ready. The fourth cell may be missing and
    /// then means not ready: a row of "u7", 2 and true gives seat 2, started, not ready. A null id
    /// gives the default tuple, which EnterRoom filters out.
    /// </summary>
    private static (string? Id, byte Seat, bool IsStartGame, bool IsReady) ReadSeat(object? value)
    {
        var row = WireValue.Row(value, 3);
        return row[0] == null ? default : (WireValue.Of<string>(row[0]), WireValue.Of<byte>(row[1]), WireValue.Of<bool>(row[2]), row.Length > 3 && WireValue.Of<bool>(row[3]));
    }

    /// <summary>What also changes while a room is open.</summary>
    private static void ReadRoom(Room room, CustomParameter told) =>
        (room.RoomId, room.RoomName, room.Password, room.MaxPlayer, room.IsVisible, room.IsOpen, room.Coin) = (
            told.Need<int>(RoomKey.RoomId),
            told.GetString(RoomKey.RoomName),
            told.GetString(RoomKey.Password),
            told.Need<byte>(RoomKey.MaxPlayer),
            told.Need<bool>(RoomKey.IsVisible),
            told.Need<bool>(RoomKey.IsOpen),
            told.Need<long>(RoomKey.Coin));

    /// <summary>Puts the hand counts among the properties. The reply to a join may tell them beside those.</summary>
    private static void KeepHandCounts(Dictionary<byte, object?> properties, CustomParameter told)
    {
        // Only a count that is really told is written; otherwise a default would replace the one
        // that may already stand among the properties. The total below is treated in the same way,
        // independently of this one.
        if (told.ContainsKey(RoomKey.HandCount))
        {
            properties[RoomProperty.HandCount] = told.GetByte(RoomKey.HandCount);
        }

        if (told.ContainsKey(RoomKey.TotalHandCount))
        {
            properties[RoomProperty.TotalHandCount] = told.GetByte(RoomKey.TotalHandCount);
        }
    }

    private void ListRooms(CustomOperationResponse response, bool isVisible)
    {
        // After a failure the lobby keeps its former rows and its listeners are not called.
        if (response.Result != 0)
        {
            return;
        }

        // All rows are decoded before the first one is written, so an answer that can't be read
        // leaves the lobby as it was.
        var fills = WireValue.List(response.ScriptData!.Need<object>(RoomKey.Rooms), ReadListed);
        for (int i = 0; i < RoomInLobby.Length; i++)
        {
            var row = RoomInLobby[i];
            // The row objects are reused, not replaced. With 3 tables told and 10 rows, rows 0 to
            // 2 are filled and 3 to 9 are marked as not existing; tables beyond the last row are
            // dropped.
            row.HasExists = i < fills.Length && fills[i] != null;
            if (row.HasExists)
            {
                (row.IsVisible, row.IsOpen, row.GameType) = (isVisible, true, GameRoomType.Velmora);
                // Writes the remaining values; the three set above are not told in the row.
                fills[i]!(row);
            }
        }

        // Raised for an empty list too, so that a view can clear its tables.
        OnRecvRoomList?.Invoke();
    }

    /// <summary>Returns the action that fills a row of the lobby. What an older server leaves out of the row stays as it was.</summary>
    private static Action<RoomBase>? ReadListed(object? value)
    {
        // An entry without a table gives no action, and ListRooms marks its row as not existing.
        if (value == null)
        {
            return null;
        }

        var cells = WireValue.Row(value, 8);
        var (id, name, password) = (WireValue.Int(cells[0]), cells[1] as string, cells[2] as string);
        var (seats, players, stake, isStartGame) = (WireValue.Of<byte>(cells[3]), WireValue.Of<byte>(cells[4]), WireValue.Long(cells[5]), WireValue.Of<bool>(cells[6]));
        // The cells from index 8 on are optional. A row of 8 cells gives no looker count, no rank
        // and canShow true; one of 9 adds the lookers, one of 10 the rank, and one of 11 decides
        // canShow itself.
        byte? lookers = cells.Length > 8 ? WireValue.Of<byte>(cells[8]) : null;
        TableRankType? rank = cells.Length > 9 ? (TableRankType)WireValue.Of<byte>(cells[9]) : null;
        // Unlike the two before, a missing value does not keep what the row had: the table is then
        // shown.
        bool canShow = cells.Length <= 10 || WireValue.Of<bool>(cells[10]);
        // The conversions above are finished by now, so the action only assigns. Custom properties
        // of an unexpected type become null.
        return room =>
        {
            (room.RoomId, room.RoomName, room.Password, room.MaxPlayer, room.CurrentPlayerCount) = (id, name, password, seats, players);
            (room.Coin, room.IsStartGame, room.CustomRoomProperties, room.CanShowInTableList) = (stake, isStartGame, cells[7] as Dictionary<byte, object?>, canShow);
            (room.CurrentLookerCount, room.tableRankType) = (lookers ?? room.CurrentLookerCount, rank ?? room.tableRankType);
        };
    }
}
