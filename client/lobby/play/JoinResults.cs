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

    /// <summary>Who watches sits down.</summary>
    Seat,
    TournamentSeat,

    /// <summary>Who sits gives up the seat to watch.</summary>
    Watch,

    /// <summary>Back to the table at which the last session broke off; the main screen tells why not.</summary>
    Return,
}

/// <summary>What follows the answer to a player who wants to a table.</summary>
public enum JoinAction
{
    None,

    /// <summary>The table opens in place of everything else.</summary>
    Table,

    /// <summary>The same, and the way back leads to quick play.</summary>
    QuickTable,

    /// <summary>The table that is open is drawn anew: the player has another part there.</summary>
    Redraw,
    Toast,
    Notice,
    Error,

    /// <summary>A way to new coins; a toast as long as there is none.</summary>
    OfferCoins,

    /// <summary>An error, and the time at which the server closes.</summary>
    ServerClose,

    /// <summary>The same, after the dialog in which the player asked.</summary>
    ServerCloseDialog,
}

/// <param name="Text">The key of what the player is told.</param>
public readonly record struct JoinResult(JoinAction Action, string Text = "");

/// <summary>What each answer means to a player who wants to a table: one map for all roads.</summary>
public static class JoinResults
{
    private static readonly JoinResult Silence = new(JoinAction.None);
    private static readonly JoinResult Unknown = Error("popup_error_occur");

    private static readonly Dictionary<RoomErrorCode, JoinResult> Common = new()
    {
        [RoomErrorCode.Ok] = new(JoinAction.Table),
        [RoomErrorCode.UserInRoom] = Silence,
        [RoomErrorCode.RoomNotExists] = Toast("popup_general_invalid_table"),
        [RoomErrorCode.UserNotEnoughCoin] = Toast("popup_general_insufficient_gold"),
        [RoomErrorCode.PasswordWrong] = Notice("popup_tablePass_incorrect"),
        [RoomErrorCode.RoomIsFull] = Toast("popup_general_table_is_full"),
        [RoomErrorCode.RoomNotOpen] = Notice("popup_table_invalid"),
        [RoomErrorCode.UserNotInsideLobby] = Silence,
        [RoomErrorCode.ServerClose] = new(JoinAction.ServerClose, "popup_server_close_txt"),
    };

    /// <summary>Where a road differs.</summary>
    private static readonly Dictionary<JoinRoad, Dictionary<RoomErrorCode, JoinResult>> Own = new()
    {
        [JoinRoad.QuickPlay] = new()
        {
            [RoomErrorCode.Ok] = new(JoinAction.QuickTable),
            [RoomErrorCode.UserInRoom] = new(JoinAction.Table),
        },

        // The table opens when the server has found opponents.
        [JoinRoad.Ranked] = new()
        {
            [RoomErrorCode.Ok] = Silence,
            [RoomErrorCode.UserInRoom] = new(JoinAction.Table),
            [RoomErrorCode.UserNotEnoughCoin] = Toast("popup_ranked_minimum_gold"),
            [RoomErrorCode.WaitingMatching] = Silence,
            [RoomErrorCode.MatchingOk] = Silence,
            [RoomErrorCode.UserNotEnoughEnergy] = Notice("popup_rankedplay_refillenergy_ask"),
        },
        [JoinRoad.Create] = new()
        {
            [RoomErrorCode.UserInRoom] = new(JoinAction.Table),
            [RoomErrorCode.PasswordWrong] = Unknown,
            [RoomErrorCode.RoomIsFull] = Unknown,
            [RoomErrorCode.RoomNotOpen] = Unknown,
            [RoomErrorCode.UserNotInsideLobby] = Unknown,
            [RoomErrorCode.ModeNotOpen] = Notice("popup_noti_feature_notopen_content"),
            [RoomErrorCode.ServerClose] = new(JoinAction.ServerCloseDialog, "popup_server_close_txt"),
        },
        [JoinRoad.Tournament] = new()
        {
            [RoomErrorCode.TournamentUnStart] = Notice("popup_tour_notstart_in_server"),
            [RoomErrorCode.UserNotRegisterTournament] = Silence,
            [RoomErrorCode.UserNotEnoughChip] = Toast("popup_general_insufficient_chip"),
        },
        [JoinRoad.List] = [],
        [JoinRoad.ListLooker] = new() { [RoomErrorCode.RoomIsFull] = Toast("popup_general_spectate_slot_is_full") },
        [JoinRoad.Seat] = new()
        {
            [RoomErrorCode.Ok] = new(JoinAction.Redraw),
            [RoomErrorCode.UserNotEnoughCoin] = new(JoinAction.OfferCoins, "popup_general_insufficient_gold"),
            [RoomErrorCode.PlayerCountMustGTZero] = Notice("popup_table_spectator_full"),
        },
        [JoinRoad.TournamentSeat] = new()
        {
            [RoomErrorCode.Ok] = new(JoinAction.Redraw),
            [RoomErrorCode.UserNotEnoughCoin] = Toast("popup_general_insufficient_chip"),
            [RoomErrorCode.PlayerCountMustGTZero] = Notice("popup_table_spectator_full"),
        },
        [JoinRoad.Watch] = new()
        {
            [RoomErrorCode.Ok] = new(JoinAction.Redraw),
            [RoomErrorCode.RoomIsFull] = Toast("popup_general_spectate_slot_is_full"),
            [RoomErrorCode.PlayerCountMustGTZero] = Toast("popup_general_spectate_slot_is_full"),
        },
        [JoinRoad.Return] = new() { [RoomErrorCode.UserNotEnoughCoin] = Notice("popup_game_gold_insufficient") },
    };

    public static JoinResult Of(JoinRoad road, RoomErrorCode code) =>
        Own[road].TryGetValue(code, out var own) ? own : Common.GetValueOrDefault(code, Unknown);

    /// <summary>Hears the answer of a join on this road and does what follows.</summary>
    public static AnswerCallback On(JoinRoad road) => answer => Follow(Of(road, (RoomErrorCode)answer.Result), answer);

    /// <summary>The server tells when it closes with its refusal.</summary>
    public static void KeepCloseTime(CustomOperationResponse answer)
    {
        var data = GameManager.instance.dataCenter;
        data.TsClose = answer.ScriptData!.GetLong(PlayerParameterCode.TsClose, data.TsClose);
    }

    private static void Follow(JoinResult result, CustomOperationResponse answer)
    {
        switch (result.Action)
        {
            case JoinAction.Table:
                OpenTable();
                break;
            case JoinAction.QuickTable:
                OpenTable("", true, true);
                break;
            case JoinAction.Redraw:
                PopupManager.GetPopup(PopupType.ThirteenCardRoom)?.OnCustomShow([]);
                break;
            case JoinAction.OfferCoins when PopupManager.instance!.popupDic.ContainsKey(PopupType.GetCoin):
                PopupManager.ShowPopup(PopupType.GetCoin);
                break;
            case JoinAction.Toast or JoinAction.OfferCoins:
                FloatingTextController.ShowFloatingText(result.Text);
                break;
            case JoinAction.Notice:
                PopupManager.Tell(result.Text);
                break;
            case JoinAction.Error:
                PopupManager.TellError(result.Text);
                break;
            case JoinAction.ServerClose:
                TellClose(result, answer);
                break;
            case JoinAction.ServerCloseDialog:
                PopupManager.HideCurrentPopup();
                TellClose(result, answer);
                break;
        }
    }

    private static void OpenTable(params object?[] data) => PopupManager.Replace(PopupType.ThirteenCardRoom, data, isAll: true);

    private static void TellClose(JoinResult result, CustomOperationResponse answer)
    {
        KeepCloseTime(answer);
        PopupManager.TellError(result.Text);
    }

    private static JoinResult Toast(string text) => new(JoinAction.Toast, text);
    private static JoinResult Notice(string text) => new(JoinAction.Notice, text);
    private static JoinResult Error(string text) => new(JoinAction.Error, text);
}
