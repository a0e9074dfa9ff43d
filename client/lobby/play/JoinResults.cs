using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>The roads to a table.</summary>
public enum JoinRoad
{
    QuickPlay,
    Ranked,
    Create,
    Tournament,

    /// <summary>A table of the room list, to play or to watch.</summary>
    List,
    ListLooker,

    /// <summary>A spectator takes a seat.</summary>
    Seat,
    TournamentSeat,

    /// <summary>A player gives up the seat to watch.</summary>
    Watch,

    /// <summary>Back to the table at which the last session broke off. If that fails, the main screen tells why.</summary>
    Return,

    /// <summary>To watch a friend.</summary>
    Friend,

    /// <summary>A friend has asked the player there.</summary>
    Invitation,

    /// <summary>Staff look in from their console.</summary>
    Staff,
}

/// <summary>What each answer means to a player who wants to a table: one map for all roads.</summary>
public static class JoinResults
{
    private static readonly Results Common = new()
    {
        [RoomErrorCode.Ok] = static _ => OpenTable(),
        [RoomErrorCode.UserInRoom] = Results.Silence,
        [RoomErrorCode.RoomNotExists] = Results.Toast("popup_general_invalid_table"),
        [RoomErrorCode.UserNotEnoughCoin] = Results.Toast("popup_general_insufficient_gold"),
        [RoomErrorCode.PasswordWrong] = Results.Notice("popup_tablePass_incorrect"),
        [RoomErrorCode.RoomIsFull] = Results.Toast("popup_general_table_is_full"),
        [RoomErrorCode.RoomNotOpen] = Results.Notice("popup_table_invalid"),
        [RoomErrorCode.UserNotInsideLobby] = Results.Silence,
        [RoomErrorCode.ServerClose] = TellClose,
    };

    /// <summary>Where a road differs.</summary>
    private static readonly Dictionary<JoinRoad, Results> Own = new()
    {
        // The way back from the table leads to quick play.
        [JoinRoad.QuickPlay] = new(Common)
        {
            [RoomErrorCode.Ok] = static _ => OpenTable("", true, true),
            [RoomErrorCode.UserInRoom] = static _ => OpenTable(),
            [RoomErrorCode.UserNotEnoughCoin] = static _ => GetCoinPopup.Offer(),
        },

        // The table opens when the server has found opponents.
        [JoinRoad.Ranked] = new(Common)
        {
            [RoomErrorCode.Ok] = Results.Silence,
            [RoomErrorCode.UserInRoom] = static _ => OpenTable(),
            [RoomErrorCode.UserNotEnoughCoin] = Results.Toast("popup_ranked_minimum_gold"),
            [RoomErrorCode.WaitingMatching] = Results.Silence,
            [RoomErrorCode.MatchingOk] = Results.Silence,
            [RoomErrorCode.UserNotEnoughEnergy] = Results.Notice("popup_rankedplay_refillenergy_ask"),
        },
        [JoinRoad.Create] = new()
        {
            [RoomErrorCode.Ok] = static _ => OpenTable(),
            [RoomErrorCode.UserInRoom] = static _ => OpenTable(),
            [RoomErrorCode.RoomNotExists] = Results.Toast("popup_general_invalid_table"),
            [RoomErrorCode.UserNotEnoughCoin] = Results.Toast("popup_general_insufficient_gold"),
            [RoomErrorCode.ModeNotOpen] = Results.Notice("popup_noti_feature_notopen_content"),
            [RoomErrorCode.ServerClose] = static answer =>
            {
                if (PopupManager.currentPopup is { popupType: PopupType.ThirteenCardCreateRoom } dialog)
                {
                    dialog.Close();
                }

                TellClose(answer);
            },
        },
        [JoinRoad.Tournament] = new(Common)
        {
            [RoomErrorCode.TournamentUnStart] = Results.Notice("popup_tour_notstart_in_server"),
            [RoomErrorCode.UserNotRegisterTournament] = Results.Silence,
            [RoomErrorCode.UserNotEnoughChip] = Results.Toast("popup_general_insufficient_chip"),
        },
        [JoinRoad.List] = Common,
        [JoinRoad.ListLooker] = new(Common) { [RoomErrorCode.RoomIsFull] = Results.Toast("popup_general_spectate_slot_is_full") },
        [JoinRoad.Seat] = new(Common)
        {
            [RoomErrorCode.Ok] = Redraw,
            [RoomErrorCode.UserNotEnoughCoin] = static _ => GetCoinPopup.Offer(),
            [RoomErrorCode.PlayerCountMustGTZero] = Results.Notice("popup_table_spectator_full"),
        },
        [JoinRoad.TournamentSeat] = new(Common)
        {
            [RoomErrorCode.Ok] = Redraw,
            [RoomErrorCode.UserNotEnoughCoin] = Results.Toast("popup_general_insufficient_chip"),
            [RoomErrorCode.PlayerCountMustGTZero] = Results.Notice("popup_table_spectator_full"),
        },
        [JoinRoad.Watch] = new(Common)
        {
            [RoomErrorCode.Ok] = Redraw,
            [RoomErrorCode.RoomIsFull] = Results.Toast("popup_general_spectate_slot_is_full"),
            [RoomErrorCode.PlayerCountMustGTZero] = Results.Toast("popup_general_spectate_slot_is_full"),
        },
        [JoinRoad.Friend] = new(Common) { [RoomErrorCode.PlayerCountMustGTZero] = Results.Toast("popup_general_spectate_slot_is_full") },
        [JoinRoad.Staff] = new(Common) { [RoomErrorCode.PlayerCountMustGTZero] = Results.Toast("popup_general_spectate_slot_is_full") },
        [JoinRoad.Invitation] = new(Common) { [RoomErrorCode.RoomIsFull] = Results.Toast("popup_general_spectate_slot_is_full") },
        [JoinRoad.Return] = new(Common)
        {
            [RoomErrorCode.RoomNotExists] = Results.Notice("popup_general_invalid_table"),
            [RoomErrorCode.UserNotEnoughCoin] = Results.Notice("popup_game_gold_insufficient"),
            [RoomErrorCode.RoomIsFull] = Results.Notice("popup_general_table_is_full"),
        },
    };

    /// <summary>Hears the answer of a join on this road and does what follows.</summary>
    public static AnswerCallback On(JoinRoad road) => Own[road].FollowAnswer;

    /// <param name="table">What the table is opened with.</param>
    public static AnswerCallback On(JoinRoad road, params object?[] table) => answer =>
    {
        if (answer.Result == (short)RoomErrorCode.Ok)
        {
            OpenTable(table);
            return;
        }

        Own[road].FollowAnswer(answer);
    };

    private static void OpenTable(params object?[] data) => PopupManager.Replace(PopupType.ThirteenCardRoom, data, isAll: true);

    /// <summary>The table that is open is drawn anew: the player has another part there.</summary>
    private static void Redraw(CustomOperationResponse answer) => PopupManager.GetPopup(PopupType.ThirteenCardRoom)?.OnCustomShow([]);

    /// <summary>The server tells when it closes with its refusal.</summary>
    private static void TellClose(CustomOperationResponse answer)
    {
        var data = Data;
        data.TsClose = answer.ScriptData!.GetLong(PlayerParameterCode.TsClose, data.TsClose);
        PopupManager.TellError("popup_server_close_txt");
    }
}
