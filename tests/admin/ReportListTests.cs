/*
 * Opens the staff's list screens in a headless window, plays the server's part by hand and
 * compares the text on screen with what is expected. Most tests open a screen, which sends an
 * admin command, then answer that command and read back the visible rows, the status line or the
 * hint that stands in place of rows. Payments come over HTTP instead, so those tests put their own
 * function in Http.Local and wait in real time. The popups, the players and the configuration are
 * reached through shared singletons, so the constructor sets up the user and the names. Game time
 * moves only as the tests step or pass it.
 */
using System.Collections.Concurrent;
using System.Net;
using System.Text;
using System.Text.Json.Nodes;
using Avalonia.Controls;
using Avalonia.Controls.Documents;
using Avalonia.Headless.XUnit;
using Avalonia.Threading;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>The staff's lists, with a server whose answers the test writes.</summary>
public sealed class ReportListTests : IDisposable
{
    /// <summary>
    /// Unix time in milliseconds. It comes out as 14:05:09 in the expected rows, or 14:05 where a
    /// list leaves out the seconds; the last 123 milliseconds aren't shown.
    /// </summary>
    private const long Ts = 1_709_820_309_123;
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so every test starts with its own
    /// server and Dispose ends it.
    /// </summary>
    private readonly PlayedServer server = new();

    public ReportListTests()
    {
        // The expected texts are written in English, so the language must be set before a screen
        // builds its labels.
        LocalizationManager.ChooseLanguage(SystemLanguage.English);
        // The signed-in user is an administrator, and p1 and p2 get names. Rows carry only ids, so
        // "An" or "Bình" in an expected text shows that the screen has looked the player up.
        var me = GameManager.instance.dataCenter.applicationUser;
        (me.UserId, me.UserRole) = ("me", UserRole.Administrator);
        (An.DisplayName, Api.GetUserUnitFromUserId("p2").DisplayName) = ("An", "Bình");
    }

    private static PhotonNetworkAPI Api => PhotonNetworkAPI.instance;
    private static UserUnit An => Api.GetUserUnitFromUserId("p1");

    public void Dispose() => server.Dispose();

    /// <summary>
    /// A line for each list: the screen and its arguments, what it asks for, a row as the server sends it, and what the list shows of it with its
    /// title.
    /// </summary>
    [AvaloniaFact]
    public void Each_list_asks_for_its_rows_and_shows_them()
    {
        (PopupType Screen, object?[] Arguments, string Asks, object?[] Row, string Shows)[] cases =
        [
            (PopupType.A_GetCCU, [], "1 24=0 25=5000", ["p1", new Map { [0] = (byte)1, [1] = (byte)0, [2] = true }], "An/Card count/Ranked/Shown: 1"),
            (PopupType.A_GetCCU, [], "1 24=0 25=5000", ["p1", new Map { [0] = (byte)0, [1] = (byte)1 }], "An/Classic/Tournament/Shown: 1"),
            (PopupType.A_GetCCU, [], "1 24=0 25=5000", ["p1", null], "An//Lobby/Shown: 1"),
            (PopupType.A_GetAdminUser, [], "56 24=0 25=1000", ["p1", "p2", "Moderazor", "Helps", Ts], "An/Moderator/Helps/By: Bình/07/03/2024 14:05/Shown: 1"),
            (PopupType.A_GetAdminPlayer, [], "66 24=0 25=1000", ["p1", "GameMaster"], "An/Game master/Shown: 1"),
            (PopupType.A_GetAdminSendMail, [], "95 24=0 25=50", ["p1", Array.Empty<string>(), false, Ts, "Have fun!", "A gift", Array.Empty<object?>(), null], "To: All players/Signed as: An/07/03/2024 14:05:09 (server time)/A gift/Have fun!/Shown: 1"),
            (PopupType.A_GetAdminSendMail, [], "95 24=0 25=50", ["p1", (string[])["p1", "p2"], true, Ts, "mailbox_gifting_context", "general_close_btn", null, new object?[] { new object?[] { "$points", "50" } }, "p2", false], "Bình/To: An, Bình/Signed as: An/07/03/2024 14:05:09 (server time)/Close/You have reached 50 gifting points this season. Here is a thank-you for you!/Shown: 1"),
            (PopupType.A_GetAdminCurrencyUserLog, [], "32 24=0 25=1000", [-500L, 1500L, 1000L, "Sorry", 0, Ts, "p2", "p1"], "An/-500/1,500/1,000/Sorry/By: Bình/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetAdminCurrencyUserLog, [An, false], "32 24=0 25=1000 26=p1", [500, 0, 500, null, (byte)1, Ts, "p2", "p1"], "An/500/0/500//By: Bình/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetTickList, [], "54 24=0 25=500 60=0", ["p1", "p2", 0, Ts], "An/07/03/2024 14:05:09/By: Bình/Shown: 1"),
            (PopupType.A_GetHistoryChangeDisplayNameUser, [An], "34 24=0 25=0 26=p1", ["Bé An", Ts], "Bé An/07/03/2024 14:05/Shown: 1"),
            (PopupType.A_GetFeedback, [], "11 24=0 25=50", ["p1", "<b>Hi</b>", 0, Ts], "An/Fault/07/03/2024 14:05:09 (server time)/<b>Hi</b>/Shown: 1"),
            (PopupType.A_GetFeedback, [], "11 24=0 25=50", ["", "Hi", (byte)3, Ts], "Idea/07/03/2024 14:05:09 (server time)/Hi/Shown: 1"),
            (PopupType.A_GetAllReport, [], "44 24=0 25=200", ["9", "p1", (byte)255, "Rude", null, "p2", Ts], "An/Something else/Rude/Bình/07/03/2024 14:05:09 (server time)/Shown: 1"),
            (PopupType.A_GetAllReport, ["p1"], "44 24=0 25=200 26=p1", ["9", "p1", (byte)3, "Rude", "x", "", Ts], "An/3/Rude (x)/07/03/2024 14:05:09 (server time)/Shown: 1"),
            (PopupType.A_GetTopReport, [], "51 24=0 25=500", ["p1", 1200], "An/1,200/Shown: 1"),
            (PopupType.A_GetCurrencyLog, [An, false, "2403"], "6 24=0 25=1000 26=p1 67=2403", [5L, 0L, 5L, "x", (byte)0, Ts], "5/0/5/x/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetCurrencyLog, [An, true], "31 24=0 25=1000 26=p1", [5L, 0L, 5L, null, (byte)250, Ts], "5/0/5//07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_TournamentCurrencyPopup, [An], "38 24=0 25=1000 26=p1", [5L, 0L, 5L, "x", (byte)5, Ts], "5/0/5/x/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetIAPReceipt, [], "15 24=0 25=100", ["p1", (byte)2, "r", "Ok", null, Ts, (byte)1], "An/Bundle $9.99/0/r/Paid/07/03/2024 14:05/Shown: 1"),
            (PopupType.A_GetIAPReceipt, ["p1"], "15 24=0 25=100 26=p1", ["p1", (byte)2, "r", "Ok", 1330, Ts], "An/Gems $4.99/1,330/r/Paid/07/03/2024 14:05/Shown: 1"),
            (PopupType.A_GetGiftCode, [], "24 24=0 25=1000", ["1", "HELLO", 3, "p2", long.MaxValue, Ts, 0L, 1000, 2, 3, 4], "By: Bình/Made: 07/03/2024 14:05/Since: 01/01/1970 00:00/Until: For good/1,000/2/3/4/Type: 3/Shown: 1"),
            (PopupType.A_GetGiftingUser, [AdminToolCommand.GetGiftingUserSend, "p1"], "77 24=0 25=200 26=p1", ["p2", (byte)5, Ts], "Bình/From: An/5/07/03/2024 14:05/Shown: 1"),
            (PopupType.A_GetGiftingUser, [AdminToolCommand.GetGiftingUserRecv, "p1"], "78 24=0 25=200 26=p1", ["p2", (byte)5, Ts], "An/From: Bình/5/07/03/2024 14:05/Shown: 1"),
            (PopupType.A_GetGiftingUserLeaderboard, [AdminToolCommand.GetGiftingUserSendLeaderboard], "80 24=0 25=200 53=-1", ["p1", 1200], "An/1,200/Shown: 1"),
            (PopupType.A_GetFTBUser, [An], "69 26=p1", [1, 2], "Gems $1.99/2/Shown: 1"),
            (PopupType.A_GetUserHandLog, [An], "61 24=0 25=100 26=p1", ["240307_12", Ts], "240307_12/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetAllBanIP, [], "19 24=0 25=200", ["10.0.0.7", "Bot", "p2", true, Ts], "10.0.0.7/Bot/By: Bình/In force/Since: 07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetAllBanDeviceInfo, [AdminToolCommand.GetAllBanDeviceInfo], "41 24=0 25=200", ["d", null, "p2", false, Ts], "/By: Bình/Lifted/Since: 07/03/2024 14:05:09//Shown: 1"),
            (PopupType.A_GetAllBanDeviceInfo, [AdminToolCommand.GetAllBanChatDeviceInfo], "76 24=0 25=200", ["d", "x", "p2", true, Ts, -1L], "x/By: Bình/In force/Since: 07/03/2024 14:05:09/Until: For good/Shown: 1"),
            (PopupType.A_GetAllBanDeviceInfo, [AdminToolCommand.GetAllBanChatDeviceInfo], "76 24=0 25=200", ["d", "x", "p2", true, Ts], "x/By: Bình/In force/Since: 07/03/2024 14:05:09/Until: 01/01/1970 00:00:00/Shown: 1"),
            (PopupType.A_GetAllSparkIPSameIP, [An, AdminToolCommand.GetAllSparkIPSameIP], "27 26=p1", ["p2", (string[])["10.0.0.7", "10.0.0.8"]], "Bình/10.0.0.7\n10.0.0.8/Shown: 1"),
            (PopupType.A_GetAllSparkIPSameIP, [An, AdminToolCommand.GetAllSparkDeviceInfoSameDeviceInfo], "65 26=p1", ["p2", null], "Bình//Shown: 1"),
            (PopupType.A_GetAllBlockMessage, [2], "93 24=0 25=200 68=2", ["p1", (byte)1, "Hi", Ts, true], "An/Hi/At the table/Bad language/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetAllBlockMessage, ["p1", 1], "93 24=0 25=200 26=p1 68=1", ["p1", (byte)9, "Hi", Ts], "An/Hi/9/Selling/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetAllBlockMessage, [0], "93 24=0 25=200 68=0", ["p1", (byte)0, "Hi", Ts, false, true], "An/Hi/World chat/Chat ban/07/03/2024 14:05:09/Shown: 1"),
            (PopupType.A_GetTopBlockMessage, [1], "94 24=0 25=500 68=1", ["p1", 12L], "An/12/Shown: 1"),
        ];
        // In each case the asked text is the command's code and then its values in the order of
        // their keys, as Answer writes them. "11 24=0 25=50" is command 11 with 0 under key 24 and
        // 50 under key 25.
        foreach (var (type, arguments, asks, row, shows) in cases)
        {
            var screen = Open(type, arguments);
            // The count of 7 differs from the single row on purpose of the check: the status line
            // must still say "Shown: 1", the number of rows that the list holds.
            string asked = Answer(new() { [AdminKey.Rows] = new object?[] { row }, [AdminKey.Count] = 7 });
            // The screen's type stands on both sides, so that a failure names the case in which it
            // happened.
            Assert.Equal((type, asks), (type, asked));
            string shown = $"{Texts(screen)}/{screen.Frame.statusTxt.Text}";
            // Without a star the whole text must be equal. With stars, the parts between them must
            // be found in that order: "An*Shown: 1" would accept "An/x/Shown: 1". Once a part is
            // missing, the position stays at -1 to the end and the check fails.
            Assert.True(shows.Split('*').Aggregate(0, (at, part) => at < 0 ? at : shown.IndexOf(part, at, StringComparison.Ordinal)) >= 0 && (shows.Contains('*') || shown == shows), $"{type} shows {shown}, not {shows}");
            PopupManager.HideCurrentPopup();
        }
    }

    /// <summary>
    /// The first answer is a full payment, where an amount of 1499 shows as $14.99. In the second
    /// the missing fields fall back to empty text, $0.00 and "Failed". The third is a good answer
    /// without rows. The last two, one without a status code and one that isn't an object, must
    /// count as failures even though HTTP itself reports success.
    /// </summary>
    [AvaloniaFact]
    public void Payments_come_from_the_web_side()
    {
        (string Answer, string Shows)[] cases =
        [
            ("""{"statusCode":0,"data":[{"userId":"p1","token":"t","bankTransId":"9","gemPackId":"a","gemPackName":"b","amount":1499,"gem":20,"tsCreated":1709820309123,"status":1}]}""",
                "An/t/No.: 9/b/a/$14.99/20/Pending/07/03/2024 14:05/Shown: 1"),
            ("""{"statusCode":0,"data":[{"userId":"p1","tsCreated":1709820309123}]}""", "An////$0.00/0/Failed/07/03/2024 14:05/Shown: 1"),
            ("""{"statusCode":0,"data":[]}""", "Shown: 0"),
            ("""{"data":[{}]}""", ""),
            ("[]", ""),
        ];
        foreach (var (answer, shows) in cases)
        {
            byte[] body = Encoding.UTF8.GetBytes(answer);
            // Replaces the web side with a function that gives the same body to whatever is
            // requested.
            Http.Local = (_, _, _, _) => Task.FromResult(new HttpReply(HttpStatusCode.OK, body));
            var screen = Open(PopupType.A_GetTransactionHistory);
            // Waits for one of two ends: a status text, or the hint that loading failed. After 500
            // rounds it stops anyway, and the checks below then report what is on the screen.
            for (int i = 0; i < 500 && screen.Frame.statusTxt.Text?.Length == 0 && Hint(screen) != "The list could not be loaded"; i++)
            {
                // The web side answers beside the game, in real time.
                Thread.Sleep(1);
                // What the web answer has queued for the UI thread runs only when the test runs
                // it, because the test itself occupies that thread.
                Dispatcher.UIThread.RunJobs();
                server.Step(1);
            }

            server.Step(2);
            string status = screen.Frame.statusTxt.Text!;
            // Where only a status is expected, as with "Shown: 0" or the empty text of a failure,
            // the status is compared alone. Otherwise the rows are put before it.
            Assert.Equal(shows, shows == status ? status : $"{Texts(screen)}/{status}");
            // An empty status goes with the failure hint, a final 0 with the hint for an empty
            // list, and anything else with no hint. Looking at the last digit is enough here
            // because the cases have one row at most; "Shown: 10" would be taken for empty.
            Assert.Equal(status.Length == 0 ? "The list could not be loaded" : status.EndsWith('0') ? "Nothing here yet" : null, Hint(screen));
            PopupManager.HideCurrentPopup();
        }
    }

    /// <summary>The same within two seconds isn't sent again.</summary>
    [AvaloniaFact]
    public void No_list_waits_for_what_was_not_sent()
    {
        var screen = Open(PopupType.A_GetTickList);
        Answer(new() { [AdminKey.Rows] = Array.Empty<object?>() });
        // This refresh follows the first request too closely to be sent. The list must keep its
        // finished result and not go into a loading state that no answer would end.
        screen.Frame.refreshBtn.Press();
        server.Step(2);
        Assert.Equal(("Shown: 0", "Nothing here yet"), (screen.Frame.statusTxt.Text, Hint(screen)));

        screen = Open(PopupType.A_GetGiftingUserLeaderboard, AdminToolCommand.GetGiftingUserSendLeaderboard);
        // The gift cards are tabs, and changing the selected one makes the screen ask for another
        // list.
        var cards = screen.GetVisualDescendants().OfType<Tabs>().First(static t => t.IsEffectivelyVisible);
        Answer(new() { [AdminKey.Rows] = new object?[] { new object?[] { "p1", 3 } } });
        cards.SelectedIndex = 1;
        // An answer without rows is a failure, not an empty list: the status is cleared and the
        // row of the first card is no longer counted.
        Answer([]);
        Assert.Equal(("", "The list could not be loaded"), (screen.Frame.statusTxt.Text, Hint(screen)));
        // Back on the first card, its rows must replace the failure that the second one left
        // behind.
        cards.SelectedIndex = 0;
        Answer(new() { [AdminKey.Rows] = new object?[] { new object?[] { "p1", 3 } } });
        Assert.Equal("An/3/Shown: 1", $"{Texts(screen)}/{screen.Frame.statusTxt.Text}");
    }

    [AvaloniaFact]
    public void Staff_choose_among_the_gift_cards_that_there_are_now()
    {
        // Counted before the change, so the test doesn't depend on how many gifts the built-in
        // configuration has.
        int before = Count();
        var table = JsonNode.Parse(ConfigManager.GetBuiltIn(ConfigGameType.GiftingEventSystemConfigVersion))!;
        table["Content"]!["GiftForMyFriend"]!.AsArray().RemoveAt(0);
        // Puts the shortened document into the running configuration. One tab fewer afterwards
        // proves that the screen reads the gifts when it opens and doesn't keep an earlier set.
        ConfigManager.instance.Find(ConfigGameType.GiftingEventSystemConfigVersion)!.SetDocument(table.ToJsonString());
        Assert.Equal(before - 1, Count());

        int Count()
        {
            // Closes what is open first, so that the screen is really shown again and its tabs are
            // made from the present configuration.
            PopupManager.HideAllPopup();
            return Open(PopupType.A_GetGiftingUserLeaderboard, AdminToolCommand.GetGiftingUserSendLeaderboard).GetVisualDescendants().OfType<Tabs>().First(static t => t.IsEffectivelyVisible).ItemCount;
        }
    }

    [AvaloniaFact]
    public void Longer_lists_go_on_and_what_failed_can_be_asked_again_at_once()
    {
        var screen = Open(PopupType.A_GetFeedback);
        // The first request fails with a server error, which brings up the retry button. The retry
        // must go out at once, although it is the same request as the one just sent.
        server.Reply(OperationCode.AdminTool, error: ErrorCode.OperationInvalidInServer);
        Press("general_retry_btn");
        Assert.Equal("11 24=0 25=50", Answer(new() { [AdminKey.Rows] = Feedback(50) }));
        // Fifty rows fill the page that was asked for, so the list offers more. The next request
        // starts at 50, the number of rows already held.
        Press("adtool_list_more");
        Assert.Equal("11 24=50 25=50", Answer(new() { [AdminKey.Rows] = Feedback(7) }));
        // The second page is added to the first: 50 and 7 make 57. Seven rows are fewer than the
        // fifty asked for, so the button for more must be gone.
        Assert.Equal("Shown: 57", screen.Frame.statusTxt.Text);
        Assert.DoesNotContain(Buttons(), static b => b.Content is "Show more");

        // A refusal is no fault, and asking again changes nothing.
        screen = Open(PopupType.A_GetIAPReceipt, "p1");
        server.Reply(OperationCode.AdminTool, error: ErrorCode.OperationNotAuthorized);
        server.Step(2);
        Assert.Equal("This needs a stronger role than yours", Hint(screen));

        // Another player's list doesn't wait for the pause of the last one.
        PopupManager.HideCurrentPopup();
        // Calls ShowPopup directly, because Open would first let the pause run out and the check
        // would prove nothing.
        PopupManager.ShowPopup(PopupType.A_GetIAPReceipt, ["p2"]);
        server.Step(2);
        Assert.Equal("15 24=0 25=100 26=p2", Answer([]));

        // Builds rows through FeedbackRow's own wire form, with the texts "0", "1" and so on, so
        // that no two are alike.
        object?[] Feedback(int count) => [.. Enumerable.Range(0, count).Select(static i => new FeedbackRow("p1", $"{i}", 0, Ts).Wire)];

        // Searches the screen anew on each use, and follows the variable when it is given another
        // screen.
        IEnumerable<GameButton> Buttons() => screen.GetVisualDescendants().OfType<GameButton>().Where(static b => b.IsEffectivelyVisible);

        void Press(string text)
        {
            // Lets the last answer reach the screen before the button is looked for; First throws
            // if there is no such button.
            server.Step(2);
            Buttons().First(b => b.Content as string == LocalizationManager.GetText(text)).Press();
        }
    }

    /// <summary>The web side is slow, and the screen is open for somebody else by then.</summary>
    [AvaloniaFact]
    public void Payments_stand_under_the_name_of_who_paid()
    {
        // Holds one open request for each player, so the test decides when and in what order they
        // are answered. It is a concurrent dictionary because requests may come in from another
        // thread.
        var answers = new ConcurrentDictionary<string, TaskCompletionSource<HttpReply>>();
        // The player is found as the part of the address path that is exactly p1 or p2. The task
        // given back stays unfinished until Pay completes it.
        Http.Local = (_, address, _, _) => (answers[address.AbsolutePath.Split('/').First(static part => part is "p1" or "p2")] = new()).Task;
        var screen = Open(PopupType.A_GetTransactionHistory, "p1");
        Wait(() => answers.ContainsKey("p1"));
        PopupManager.HideCurrentPopup();
        // The popup is one object used again, which is what makes a late answer dangerous: the
        // reply for p1 arrives at a screen that now belongs to p2.
        Assert.Same(screen, PopupManager.ShowPopup(PopupType.A_GetTransactionHistory, ["p2"]));
        Wait(() => answers.ContainsKey("p2"));
        Pay("p1", 1);
        int frames = 0;
        // Nothing visible is expected to happen, so there is no sign to wait for. The test runs 51
        // rounds to give the late answer time to do harm.
        Wait(() => ++frames > 50);
        // Only the loading text may stand there. A row here would mean that p1's payment was shown
        // under p2's name.
        Assert.Equal("", Texts(screen).Replace("Loading…", "", StringComparison.Ordinal));
        Pay("p2", 2);
        Wait(() => Texts(screen).StartsWith("Bình/t2/", StringComparison.Ordinal));

        void Pay(string player, int number)
        {
            // The row has a token but no user id, so the name beside it can come only from the
            // player for whom the screen was opened.
            byte[] body = Encoding.UTF8.GetBytes($$"""{"statusCode":0,"data":[{"token":"t{{number}}"}]}""");
            answers[player].SetResult(new(HttpStatusCode.OK, body));
        }

        // The web side answers beside the game, in real time.
        void Wait(Func<bool> done) => Assert.True(SpinWait.SpinUntil(
            () =>
            {
                // Each round runs the UI's queued work and one server step before it tests the
                // condition. If a minute goes by without success, SpinUntil gives false and the
                // assertion fails.
                Dispatcher.UIThread.RunJobs();
                server.Step(1);
                return done();
            },
            60_000));
    }

    [AvaloniaFact]
    public void A_stuck_table_goes_when_the_server_has_removed_it()
    {
        var screen = Open(PopupType.A_GetStuckedRoom, 0);
        // The rooms come as lists inside a map, unlike the plain rows of the other screens. Of the
        // nine values only the table's number, 1042, and three others are shown.
        Assert.Equal("108", Answer(new() { [AdminKey.StuckRooms] = new Map { [0] = new object?[] { new object?[] { 1042, 3, 0, "240307_12", true, "Random", 4, Ts, "" } } } }));
        Assert.Equal("1042/3/Random/4/Shown: 1", $"{Texts(screen)}/{screen.Frame.statusTxt.Text}");
        Remove();
        // The answer doesn't say that anything was removed, so the row must stay. Taking it away
        // on the press alone would hide a table that is still stuck.
        Assert.Equal("109 44=1042", Answer([]));
        Assert.Equal("Shown: 1", screen.Frame.statusTxt.Text);
        // Goes past the two seconds in which the same command isn't sent again; otherwise the
        // second removal would never reach the server.
        server.Pass(3);
        Remove();
        Answer(new() { [AdminKey.RemovedRooms] = 1 });
        Assert.Equal("Shown: 0", screen.Frame.statusTxt.Text);

        // Looks only inside the row list, so the screen's other buttons can't be pressed by
        // mistake. With one row, the first visible button is that row's.
        void Remove() => screen.GetVisualDescendants().OfType<RowList>().Single().GetVisualDescendants().OfType<GameButton>().First(static b => b.IsEffectivelyVisible).Press();
    }

    [AvaloniaFact]
    public void Only_the_right_sum_closes_a_table()
    {
        var screen = Open(PopupType.A_DestroyRoom, 1042);
        var field = screen.GetVisualDescendants().OfType<Field>().Single();
        // Throws away what was sent while the screen opened, so that the later check sees only
        // what the wrong answers caused.
        server.TakeAll();
        // An empty answer and a wrong number bring up a message box, while "x" brings up none. The
        // case of 99 relies on the right sum being something else.
        foreach (var (answer, isTold) in ((string, bool)[])[("", true), ("x", false), ("99", true)])
        {
            field.Text = answer;
            ((AdminForm)screen).PressOk();
            server.Step(2);
            Assert.Equal((answer, isTold), (answer, PopupManager.currentPopup is MessageBoxPopup));
            if (isTold)
            {
                // The message must be closed before the next try, or it would still be the current
                // popup and spoil the check for "x".
                PopupManager.HideCurrentPopup();
            }
        }

        // None of the three tries may have sent an admin command, whether or not a message was
        // shown.
        Assert.DoesNotContain(server.TakeAll(), static m => m.Code == (byte)OperationCode.AdminTool);
        // Reads the question from the screen after the wrong tries, so the sum is worked out from
        // what is asked at this moment.
        string sum = screen.GetVisualDescendants().OfType<TextBlock>().Select(static t => t.Text ?? "").First(static t => t.Contains(" + ", StringComparison.Ordinal));
        // Splits at the plus and equals signs and adds the first two parts: "3 + 4 =" gives "3 "
        // and " 4 ", so 7. int.Parse accepts the spaces, but the text must begin with the first
        // number.
        field.Text = $"{sum.Split('+', '=')[..2].Sum(static n => int.Parse(n))}";
        ((AdminForm)screen).PressOk();
        Assert.Equal("28 44=1042", Answer([]));
    }

    /// <summary>
    /// Shows the screen and steps the server twice, so that its first request is on the way when
    /// the test calls Answer.
    /// </summary>
    private ToolAdmin Open(PopupType type, params object?[] arguments)
    {
        // Past every pause between two refreshes.
        server.Pass(11);
        var screen = (ToolAdmin)PopupManager.ShowPopup(type, arguments)!;
        server.Step(2);
        return screen;
    }

    /// <summary>Answers the command that was sent, and gives it with its values.</summary>
    private string Answer(Map answer)
    {
        // Reply answers the admin command that the screen sent and gives back that message, from
        // which the text below is made. Tests therefore call this only after something that sends
        // a command.
        var asked = server.Reply(OperationCode.AdminTool, parameters: answer);
        server.Step(3);
        // Sorted by key, because the order in a dictionary is no promise and the expected texts
        // are compared letter by letter.
        var values = ((Map)asked[AdminKey.Parameters]!).OrderBy(static p => p.Key).Select(static p => $" {p.Key}={p.Value}");
        return $"{asked[AdminKey.Command]}{string.Concat(values)}";
    }

    /// <summary>What stands in place of rows.</summary>
    private static string? Hint(ToolAdmin screen) => screen.GetVisualDescendants().OfType<EmptyState>().SingleOrDefault(static e => e.IsEffectivelyVisible)?.Text;

    /// <summary>
    /// Joins the visible texts of the rows with slashes and leaves out the labels of buttons. A
    /// text without a value still takes its place as an empty part, which is why some expected rows
    /// have two slashes together. Where a block is made of runs, their texts are put together as
    /// one part.
    /// </summary>
    private static string Texts(ToolAdmin screen) => string.Join('/', screen.GetVisualDescendants().OfType<RowList>().Single().GetVisualDescendants().OfType<TextBlock>()
        .Where(static t => t.IsEffectivelyVisible && t.FindAncestorOfType<GameButton>() == null)
        .Select(static t => t.Inlines is { Count: > 0 } inlines ? string.Concat(inlines.OfType<Run>().Select(static r => r.Text)) : t.Text));
}
