/*
 * Asks to join a table over one road and compares what the player then sees with a table of
 * expected outcomes. xUnit makes a new instance for each road, so the constructor gives every case
 * its own server and popup manager. Within a case the test walks through all the answer codes on
 * that one instance, and therefore clears popups, toasts and counters before each join. It then
 * sends the request, lets the server reply, and has Outcome put the state of the screen into
 * words, which must equal the expected words once their text keys are translated.
 */
using System.Text.RegularExpressions;
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>Where a player ends up who wants to join a table, whatever the server answers.</summary>
public sealed partial class PlayJoinTests : IDisposable
{
    /// <summary>
    /// TsClose is set to this before each join. The answer with code 34 carries a value one lower,
    /// so a changed TsClose can be told from an untouched one.
    /// </summary>
    private const long Never = 4_102_444_800_000;
    /// <summary>
    /// Expected outcomes have the form that Outcome returns: "toast " and a text for a floating
    /// text, or header, colon and content for a message box. They hold text keys, which the test
    /// translates before comparing.
    /// </summary>
    private const string Invalid = "toast popup_general_invalid_table";
    private const string NoCoins = "toast popup_general_insufficient_gold";
    private const string NoChips = "toast popup_general_insufficient_chip";
    private const string WrongPassword = "popup_notification_title: popup_tablePass_incorrect";
    private const string Full = "toast popup_general_table_is_full";
    private const string NoRoomToWatch = "toast popup_general_spectate_slot_is_full";
    private const string NotOpen = "popup_notification_title: popup_table_invalid";
    private const string Nobody = "popup_notification_title: popup_table_spectator_full";
    private const string Closing = "popup_error_title: popup_server_close_txt";
    private const string Fault = "popup_error_title: popup_error_occur";

    /// <summary>
    /// A line for each answer: its code, and what follows on each of the <see cref="Roads"/>, in their order. For roads that are left out at the end,
    /// an error follows.
    /// </summary>
    private static readonly (int Code, string[] Outcomes)[] Rows =
    [
        (0, ["table quick", "", "table", "table", "table", "table", "redrawn", "redrawn", "redrawn"]),
        (1, ["table", "table", "table", "", "", "", "", "", ""]),
        (4, [Invalid, Invalid, Invalid, Invalid, Invalid, Invalid, Invalid, Invalid, Invalid]),
        (5, ["offer", "toast popup_ranked_minimum_gold", NoCoins, NoCoins, NoCoins, NoCoins, "offer", NoChips, NoCoins]),
        (6, [WrongPassword, WrongPassword, Fault, WrongPassword, WrongPassword, WrongPassword, WrongPassword, WrongPassword, WrongPassword]),
        (7, [Full, Full, Fault, Full, Full, NoRoomToWatch, Full, Full, NoRoomToWatch]),
        (9, [NotOpen, NotOpen, Fault, NotOpen, NotOpen, NotOpen, NotOpen, NotOpen, NotOpen]),
        (10, ["", "", Fault, "", "", "", "", "", ""]),
        (17, [Fault, Fault, Fault, "popup_notification_title: popup_tour_notstart_in_server"]),
        (18, [Fault, Fault, Fault, ""]),
        (19, [Fault, Fault, Fault, NoChips]),
        (23, [Fault, Fault, Fault, Fault, Fault, Fault, Nobody, Nobody, NoRoomToWatch]),
        (24, [Fault, ""]),
        (25, [Fault, ""]),
        (28, [Fault, "popup_notification_title: popup_rankedplay_refillenergy_ask"]),
        (33, [Fault, Fault, "popup_notification_title: popup_noti_feature_notopen_content"]),
        (34, [Closing, Closing, Closing + " without the dialog", Closing, Closing, Closing, Closing, Closing, Closing]),
        (99, []),
    ];

    /// <summary>
    /// The order here gives the columns of Rows: the test uses the index of a road to pick its
    /// outcome. A road added in the middle shifts every column after it.
    /// </summary>
    private static readonly JoinRoad[] Roads =
    [
        JoinRoad.QuickPlay, JoinRoad.Ranked, JoinRoad.Create, JoinRoad.Tournament, JoinRoad.List, JoinRoad.ListLooker, JoinRoad.Seat, JoinRoad.TournamentSeat, JoinRoad.Watch,
    ];

    /// <summary>
    /// Sent with code 0. The player "me" sits in seat 0 and is also the master client, which agrees
    /// with the user id that the constructor sets. The casts decide the boxed type: without them
    /// the numbers would be stored as int.
    /// </summary>
    private static readonly Map Room = new()
    {
        [RoomKey.RoomId] = 7,
        [RoomKey.MaxPlayer] = (byte)4,
        [RoomKey.Coin] = 10_000L,
        [RoomKey.GameType] = (byte)1,
        [RoomKey.Seats] = new object?[] { new object?[] { "me", (byte)0, false } },
        [RoomKey.MasterClient] = "me",
        [RoomKey.Seat] = (byte)0,
        [RoomKey.CustomRoomProperties] = new Map(),
        [RoomKey.IsVisible] = true,
        [RoomKey.IsOpen] = true,
        [RoomKey.IsStartGame] = false,
    };

    /// <summary>
    /// Field initialisers run before the constructor body, so the stage exists when the popup
    /// manager is built on it.
    /// </summary>
    private readonly PlayedServer server = new();

    public PlayJoinTests()
    {
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        Data.applicationUser.UserId = "me";
        // The real entries of these three types are taken out before the StandIn entries are
        // added, so that each type has one entry. The create dialog keeps being a Dialog, which
        // lies over the list, while the others are Views.
        PopupType[] own = [PopupType.ThirteenCardRoom, PopupType.ThirteenCardSelectRoom, PopupType.ThirteenCardCreateRoom];
        PopupManager.instance = new(
            server.Stage,
            Screens.All.ExceptBy(own, static s => s.popupType)
                .Concat(own.Select(static t => new PopupItem(t, static () => new StandIn(), t == PopupType.ThirteenCardCreateRoom ? ShowType.Dialog : ShowType.View))));
    }

    public static TheoryData<JoinRoad> AllRoads => [.. Roads];

    private static DataCenter Data => GameManager.instance.dataCenter;
    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;

    /// <summary>
    /// All codes run inside one case. A failing code therefore ends the case, and later codes on
    /// that road aren't tried.
    /// </summary>
    [AvaloniaTheory]
    [MemberData(nameof(AllRoads))]
    public void Every_answer_leads_somewhere(JoinRoad road)
    {
        // For Tournament this is 3, so code 17 gives the notice about the tournament. For List it
        // is 4, past the four outcomes of that row, and Fault is expected.
        int column = Array.IndexOf(Roads, road);
        // On these roads the player is at a table already, so the screen beneath is the table and
        // a good answer redraws it instead of opening another.
        bool isAtTable = road is JoinRoad.Seat or JoinRoad.TournamentSeat or JoinRoad.Watch;
        foreach (var (code, outcomes) in Rows)
        {
            PopupManager.HideAllPopup();
            // Showing the start screen may raise its counter, so Shows goes back to zero before
            // the join. What Outcome counts afterwards comes from the answer.
            var start = (StandIn)PopupManager.ShowPopup(isAtTable ? PopupType.ThirteenCardRoom : PopupType.ThirteenCardSelectRoom, ["before"])!;
            // Stays null on the other roads, where Outcome then has no dialog to report on.
            var dialog = road == JoinRoad.Create ? PopupManager.ShowPopup(PopupType.ThirteenCardCreateRoom) : null;
            (start.Shows, Data.TsClose) = (0, Never);
            // A toast left from the previous code would be found first by Outcome and taken for
            // the new answer.
            FloatingTextController.instance!.listFloatingText.ForEach(static t => t.IsVisible = false);

            // Another room each time: the same question twice in a row is taken for a double tap.
            Api.JoinRoom(code, "", false, JoinResults.On(road));
            // The code travels as the return code. Code 0 brings the room, 34 brings the closing
            // time, and all others come without parameters.
            server.Reply(OperationCode.JoinRoom, (short)code, code == 0 ? Room : code == 34 ? new() { [PlayerParameterCode.TsClose] = Never - 1 } : null);

            // The keys inside the outcome become text in the current language, so the table
            // doesn't depend on the wording. Outcomes without a key, such as "table quick", pass
            // through as they are.
            string expected = TextKey().Replace(column < outcomes.Length ? outcomes[column] : Fault, static key => LocalizationManager.GetText(key.Value));
            // The code stands on both sides so that a failure message tells which row broke.
            Assert.Equal($"{code} {expected}", $"{code} {Outcome(start, isAtTable, dialog)}");
            Assert.Equal(code == 34 ? Never - 1 : Never, Data.TsClose);
        }
    }

    public void Dispose() => server.Dispose();

    /// <summary>
    /// Looks from the most specific sign to the least: a toast, then the popup on top, then whether
    /// the start screen was shown again. It also asserts whether the start screen is still visible,
    /// which the returned words don't say.
    /// </summary>
    private static string Outcome(StandIn start, bool isAtTable, PopupBase? dialog)
    {
        var toast = FloatingTextController.instance!.listFloatingText.Find(static t => t.IsVisible);
        if (toast != null)
        {
            Assert.True(start.IsVisible);
            return "toast " + toast.text.Text;
        }

        switch (PopupManager.currentPopup)
        {
            // A null dialog doesn't match the pattern, so the addition can appear on the Create
            // road alone. Code 34 must close the dialog there, while Fault must leave it open.
            case MessageBoxPopup box:
                Assert.True(start.IsVisible);
                return $"{box.Box.Header}: {box.contentTxt.Text}" + (dialog is { IsVisible: false } ? " without the dialog" : "");
            case GetCoinPopup:
                Assert.True(start.IsVisible);
                return "offer";
            // On the roads that begin at a table, the popup on top is of this type before anything
            // happens. The condition sends those to the default branch, where the counter decides.
            case StandIn { popupType: PopupType.ThirteenCardRoom } table when !isAtTable:
                Assert.False(start.IsVisible);
                // The list pattern needs exactly these three values in this order. Just quick play
                // is expected to open the table with them.
                return table.Data is ["", true, true] ? "table quick" : "table";
            default:
                // An empty result means that the answer left no visible trace, as code 10 does on
                // every road but Create.
                return start.Shows > 0 ? "redrawn" : "";
        }
    }

    /// <summary>
    /// The match ends at a colon or a space, so a header and a content in one outcome are
    /// translated as two keys.
    /// </summary>
    [GeneratedRegex(@"popup_\w+")]
    private static partial Regex TextKey();

    /// <summary>
    /// Takes the place of a real screen and records the data of the last show and how often it was
    /// shown, which is all that Outcome needs to tell opened from redrawn.
    /// </summary>
    private sealed class StandIn : PopupBase
    {
        public object?[] Data { get; private set; } = [];
        public int Shows { get; set; }

        public override void OnCustomShow(object?[] data)
        {
            base.OnCustomShow(data);
            Data = data;
            Shows++;
        }
    }
}
