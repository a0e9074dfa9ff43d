/*
 * Tests the staff's forms for schedules, gifts, news and mail, and the screens with statistics and
 * claims, by driving the real popups in a headless window. PlayedServer stands in for the server:
 * the client's messages wait there until a test takes them or answers with a result of its choice.
 * Fill opens a form and writes into its fields, PressOk sends it, Reply gives back what was asked,
 * and Box reads the message then shown. The popups and the player's data are reached through
 * shared instances, so tests hide old popups and set the values they rely on.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;
using Code = Velmora.Protocol.PlayerParameterCode;
using Command = Velmora.Protocol.AdminToolCommand;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>The forms and statistics of the schedules, with a server that answers as a test wants.</summary>
public sealed class ScheduleFormTests : IDisposable
{
    /// <summary>
    /// What the forms send for a field left empty. Which one depends on the form: Max for the times
    /// of the rank, None for the numbers of a tournament, Min for the last two values of the event
    /// items.
    /// </summary>
    private const long Max = long.MaxValue, Min = long.MinValue;
    private const int None = int.MaxValue;
    private const string Done = SetEventPopup.Done, NotDone = SetEventPopup.NotDone;

    private readonly PlayedServer server = new();
    private readonly UserUnit user;

    /// <summary>
    /// Staff are set up as user "me", apart from the player "7" whom the forms are about. TakeAll
    /// at the end throws away what the client sent while starting, so that the tests see only their
    /// own messages.
    /// </summary>
    public ScheduleFormTests()
    {
        (Data.applicationUser.UserId, Data.applicationUser.UserRole) = ("me", UserRole.Administrator);
        user = PhotonNetworkAPI.instance.GetUserUnitFromUserId("7");
        LocalizationManager.UpdateLocalizationFromAssetBundle();
        server.Step(10);
        server.TakeAll();
    }

    private static DataCenter Data => GameManager.instance.dataCenter;
    /// <summary>
    /// The text of the message on top, or null if the current popup is no message box.
    /// </summary>
    private static string? Box => (PopupManager.currentPopup as MessageBoxPopup)?.contentTxt.Text;

    public void Dispose() => server.Dispose();

    /// <summary>
    /// A case without a map to send is one the form must hold back, such as an end of 4 before a
    /// start of 5, whereas 5 and 5 is accepted. Dates are read as UTC: 25/12/2026 becomes
    /// 1,798,156,800,000, and month 13 is refused. Choices out of range, 99 and -1 in the news, go
    /// out as 0. In the gift code, the empty field after 1000 becomes 2,592,001,000, which is
    /// thirty days in milliseconds more.
    /// </summary>
    [AvaloniaFact]
    public void Each_form_sends_what_is_written_and_tells_nothing_wrong_as_done()
    {
        static Map Set(params object?[] values) => new() { [AdminKey.Values] = values };
        // The selectors differ between the two bundle forms: 0 for the special one and 1 for the
        // puzzle, though both get the same text.
        Map Bundle(int id) => new() { [AdminKey.UserId] = "7", [AdminKey.Selector] = id, [AdminKey.Reason] = "r" };
        (PopupType Type, string[] Written, Command Command, Map? Sent, string? Success, string? Failure)[] cases =
        [
            (PopupType.A_SetKrostelInfo, ["", "5"], Command.SetKrostelInfo, null, null, null),
            (PopupType.A_SetKrostelInfo, ["5", "4"], Command.SetKrostelInfo, null, null, null),
            (PopupType.A_SetKrostelInfo, ["12a", "20"], Command.SetKrostelInfo, null, null, null),
            (PopupType.A_SetKrostelInfo, ["5", "5"], Command.SetKrostelInfo, Set(5L, 5L), Done, NotDone),
            (PopupType.A_SetKrostelInfo, ["25/12/2026", "31/13/2026 18:30"], Command.SetKrostelInfo, null, null, null),
            (PopupType.A_SetKrostelInfo, ["25/12/2026", "31/12/2026 18:30"], Command.SetKrostelInfo, Set(1_798_156_800_000, 1_798_741_800_000), Done, NotDone),
            (PopupType.A_SetRankInfo, ["", "1700000000000"], Command.SetRankInfo, null, null, null),
            (PopupType.A_SetRankInfo, ["", "99999999999999999999"], Command.SetRankInfo, null, null, null),
            (PopupType.A_SetRankInfo, ["", ""], Command.SetRankInfo, Set(Max, Max, false), Done, NotDone),
            (PopupType.A_SetTournamentInfo, ["", "", "", "", ""], Command.SetTournamentInfo, null, null, null),
            (PopupType.A_SetTournamentInfo, ["5", "", "", "60", "30"], Command.SetTournamentInfo, null, null, null),
            (PopupType.A_SetTournamentInfo, ["5", "40", "30", "60", "90"], Command.SetTournamentInfo, Set(5L, 40, 30, 60, 90), Done, NotDone),
            (PopupType.A_SetTournamentInfo, ["5", "", "", "", ""], Command.SetTournamentInfo, Set(5L, None, None, None, None), Done, NotDone),
            (PopupType.A_SetEventItemInfo, ["", "5", "9", "", "a", ""], Command.SetEventItemInfo, Set(5L, 9L, "a", "", Min, Min), Done, NotDone),
            (PopupType.A_SetSpecialBundleInfo, ["5", "9", ""], Command.SetSpecialBundleInfo, Set(5L, 9L, Max, false), Done, NotDone),
            (PopupType.A_SetGiftingEventInfo, ["5", "9"], Command.SetGiftingEventInfo, Set(5L, 9L), Done, NotDone),
            (PopupType.A_SetLuckyWheelEventInfo, ["5", "5"], Command.SetLuckyWheelEventInfo, Set(5L, 5L), Done, NotDone),
            (PopupType.A_SetPuzzleInfo, ["5", ""], Command.SetPuzzleInfo, Set(5L, Max, true), Done, NotDone),
            (PopupType.A_SetEventCalendar, ["", ""], Command.SetEventCalendarCheckIn, Set(Max, Max), Done, NotDone),
            (PopupType.A_SetNewYearChallenges, ["5", "9", "12"], Command.SetEventNewYearChallenges, Set(5L, 9L, 12L), Done, NotDone),
            (PopupType.A_SetEventSpendGems, ["5", "9", "12"], Command.SetEventSpendGems, Set(5L, 9L, 12L), Done, NotDone),
            (PopupType.A_SetServerClose, ["", "60"], Command.SetServerClose, null, null, null),
            (PopupType.A_SetServerClose, ["1700000000000", "0"], Command.SetServerClose, null, null, null),
            (PopupType.A_AddNews, ["", "Chào", "0", "0"], Command.AddNewsMessage, null, null, null),
            (PopupType.A_AddNews, ["Velmora", "Chào", "99", "-1"], Command.AddNewsMessage, new() { [AdminKey.News] = new object?[] { new object?[] { "Velmora", "Chào", (byte)0, (byte)0, (byte)0 } } }, Done, NotDone),
            (PopupType.A_NotifyInGame, ["", "Hello", ""], Command.NotifyInGame, null, null, null),
            (PopupType.A_NotifyInGame, ["Chào", "", "7 8"], Command.NotifyInGame, new() { [AdminKey.Notice] = new Map { [39] = "Chào", [10] = "" }, [AdminKey.IsNotice] = true, [AdminKey.UserIds] = new[] { "7", "8" } }, null, NotDone),
            (PopupType.A_CreateGiftCode, ["TETVUIVE2027", "0"], Command.CreateGiftCode, null, null, null),
            (PopupType.A_CreateGiftCode, ["TETVUIVE2027", "2", "", "500", "", "", "1000", "", "Tết"], Command.CreateGiftCode, new()
            {
                [AdminKey.GiftCode] = new Map { [20] = "TETVUIVE2027", [22] = 0, [25] = 1000L, [26] = 2_592_001_000L, [28] = 500, [29] = 0, [30] = 0, [31] = 2 },
                [AdminKey.Reason] = "Tết",
            }, Done, NotDone),
            (PopupType.A_SendMail, ["", "7", "Quà", "", "", "1x"], Command.SendMail, null, null, null),
            (PopupType.A_SendMail, ["", "7  8", "Quà", "", "$a|b|c", "100", "", "", "", "", "", "3 7"], Command.SendMail, new()
            {
                [AdminKey.Mail] = new Map
                {
                    [20] = "", [25] = "", [27] = "Quà", [31] = true, [30] = new object?[] { new object?[] { "$a", "b" } },
                    [26] = new object?[] { new object?[] { (byte)0, 100 }, new object?[] { (byte)5, 3 }, new object?[] { (byte)5, 7 } }, [24] = new[] { "7", "8" },
                },
            }, Done, NotDone),
            (PopupType.A_ForceUpdate, ["new"], Command.ForceUpdateForOneUser, null, null, null),
            (PopupType.A_ForceUpdate, ["128"], Command.ForceUpdateForOneUser, new() { [AdminKey.UserId] = "7", [AdminKey.Version] = 128, [AdminKey.Device] = (byte)0 }, "popup_adtool_forceupd_success", "popup_adtool_forceupd_fail"),
            (PopupType.A_AddSpecialBundleUser, ["r"], Command.AddSpecialBundle, Bundle(0), "popup_adtool_changecurr_success", "popup_adtool_changecurr_fail"),
            (PopupType.A_AddPuzzleBundleUser, ["r"], Command.AddPuzzleBundle, Bundle(1), "popup_adtool_changecurr_success", "popup_adtool_changecurr_fail"),
        ];
        // The puzzle's case expects true as its third value, which none of its written fields
        // gives.
        Data.Puzzle.IsRepairing = true;
        foreach (var (type, written, command, sent, success, failure) in cases)
        {
            // A form that must send nothing is run once. The others are opened and filled twice,
            // to be answered with a failure (1) and with a success (0).
            foreach (short result in (short[])(sent == null ? [0] : [1, 0]))
            {
                // Goes into both sides of the comparisons, so that a failure names its case.
                string what = $"{type} {string.Join('|', written)}";
                Fill(type, written).PressOk();
                server.Step(1);
                // Some forms ask before they send, and that question is answered here. A box that
                // already tells of a failure is left alone, as it is the outcome and not a
                // question.
                if (Box is { } question && question != LocalizationManager.GetText(NotDone))
                {
                    server.Press((MessageBoxPopup)PopupManager.currentPopup!);
                }

                server.Step(5);
                if (sent == null)
                {
                    // Other messages of the client may be waiting; only a staff command would show
                    // that the form was sent.
                    Assert.DoesNotContain(server.TakeAll(), static m => m.Code == (byte)OperationCode.AdminTool);
                    Assert.NotEqual((what, success ?? Done), (what, Box));
                    continue;
                }

                var asked = server.Reply(OperationCode.AdminTool, result);
                // Compared as text, because two maps with the same content are not equal as
                // objects.
                Assert.Equal((what, $"{(byte)command} {ParameterText.Of(sent)}"), (what, $"{asked[AdminKey.Command]} {ParameterText.Of((Map)asked[AdminKey.Parameters]!)}"));
                // Without a text no box at all is expected, as after a notice in the game that
                // succeeded.
                string? told = result == 0 ? success : failure;
                Assert.Equal((what, result, told == null ? null : LocalizationManager.Written(told)), (what, result, Box));
                server.Pass(2.1);
            }
        }
    }

    [AvaloniaFact]
    public void Staff_give_what_is_sold_now()
    {
        Assert.Equal("special_bundle_0", First());
        // The form is opened again after the change, so it has to read the shop's configuration on
        // opening and not keep an earlier list.
        ConfigManager.instance.Find(ConfigGameType.ShopSpecialBundleItemConfigVersion)!.SetDocument(
            ConfigManager.GetBuiltIn(ConfigGameType.ShopSpecialBundleItemConfigVersion).Replace("special_bundle_0", "special_bundle_3", StringComparison.Ordinal));
        Assert.Equal("special_bundle_3", First());

        // The box holds the translated name, so the key is found by translating both candidates.
        // Neither matching gives an empty string, which fails the comparison.
        string First()
        {
            object? first = Fill(PopupType.A_AddSpecialBundleUser).GetVisualDescendants().OfType<Avalonia.Controls.ComboBox>().Single().SelectedItem;
            return Array.Find(["special_bundle_0", "special_bundle_3"], key => LocalizationManager.GetText(key).Equals(first)) ?? "";
        }
    }

    [AvaloniaFact]
    public void Who_closes_the_server_hears_when_the_notice_about_it_could_not_be_written()
    {
        // Refuses whatever is asked over the web, while the game's link goes on answering. That
        // separates the closing, which succeeds, from the notice about it, which does not.
        Http.Local = static (_, _, _, _) => Task.FromResult(new HttpReply(System.Net.HttpStatusCode.Forbidden, "{}"u8.ToArray()));
        Fill(PopupType.A_SetServerClose, "1700000000000", "").PressOk();
        server.Step(1);
        server.Press((MessageBoxPopup)PopupManager.currentPopup!);
        var asked = server.Reply(OperationCode.AdminTool);
        // The length was left empty and goes out as 3600.
        Assert.Equal(ParameterText.Of(new Map { [AdminKey.Values] = new object?[] { 1_700_000_000_000L, 3600 } }), ParameterText.Of((Map)asked[AdminKey.Parameters]!));
        string done = LocalizationManager.GetText(Done);
        Assert.Equal(done, Box);
        // The success is shown first and the failure of the notice replaces it later. The loop
        // ends as soon as the text changes; after 500 rounds it gives up, and the check below
        // fails instead of the test hanging.
        for (int i = 0; i < 500 && Box == done; i++)
        {
            // What comes from the web comes in real time.
            server.Step(4);
            Thread.Sleep(1);
        }

        Assert.Equal(LocalizationManager.GetText("adtool_notice_failed"), Box);
    }

    [AvaloniaFact]
    public void Staff_read_by_which_clock_an_event_runs()
    {
        (Data.EventItem.Start, Data.NewYearChallenges.Start) = (1_700_000_000_000, 1_700_000_000_000);
        foreach (var (caption, start) in ((string, string)[])[("adtool_event_items", "22:13:20 (server time)"), ("adtool_event_newyear", "22:13:20 (UTC)")])
        {
            Assert.Contains($"Start: 14/11/2023 {start}\n", ToolAdminGetEventInfoPopup.Boxes.Single(b => b.Caption == caption).Tell(Data), StringComparison.Ordinal);
        }
    }

    [AvaloniaFact]
    public void Statistics_are_written_as_staff_know_them_also_without_any_count()
    {
        // With no hands the share would be 0 divided by 0; it has to be written as 0.00%.
        Assert.StartsWith("All: 0\nWon right from the deal: 0 (0.00%)", ToolAdminGetStatisticsPopup.Hands([0, 0]), StringComparison.Ordinal);
        Assert.DoesNotContain("NaN", ToolAdminGetStatisticsPopup.LootBoxes(new int[10]), StringComparison.Ordinal);

        var screen = (ToolAdminGetStatisticsPopup)PopupManager.ShowPopup(PopupType.A_GetStatistics)!;
        server.Step(2);
        // Missing rows and rows that are too short are both told as a failure. In the last answer
        // 4 is set against 1 + 8 + 1 = 10, which makes 40.00%.
        foreach (var (answer, told) in ((object?, string)[])[(null, "Failed"), (new object?[] { 1 }, "Failed"), (new object?[] { 1, 8, 1, 4 }, "Players locked: 4 (40.00%)")])
        {
            screen.GetVisualDescendants().OfType<AdminMenuPanel>().Single().GetVisualDescendants().OfType<GameButton>().First().Press();
            server.Reply(OperationCode.AdminTool, 0, new() { [AdminKey.Rows] = answer });
            Assert.Contains(told, Box, StringComparison.Ordinal);
            // Takes the message away so that the same menu can be pressed for the next answer.
            PopupManager.HideCurrentPopup();
            server.Pass(2.1);
        }
    }

    [AvaloniaFact]
    public void The_claims_of_a_player_are_listed_or_the_list_stays_empty()
    {
        // Three rewards for three ways of writing: 1000 is shortened to 1K, type 11 has a name,
        // and type 12 has none, so its number is written behind the value as "5 12". The days are
        // listed before the quests, although the JSON has them the other way round. Result 3 is
        // told as an error, while result 9, broken JSON and a day without rewards just leave the
        // list empty.
        const string Rewards = "\"rewards\":[{\"type\":0,\"value\":1000},{\"type\":11,\"value\":10},{\"type\":12,\"value\":5}],\"timeClaim\":1700000000000";
        (short Result, string? Json, string[] Rows, bool IsError)[] cases =
        [
            (0, $$"""{"QuestsClaimed":[{"questType":1,"day":3,"goalCount":2,{{Rewards}}}],"daysClaimed":[{"day":3,{{Rewards}}}]}""", ["Day 3\n1K Coins, 10 VIP coins, 5 12\n14/11/2023 22:13:20 (UTC)", "Finish first in 2 hands\n1K Coins, 10 VIP coins, 5 12\n14/11/2023 22:13:20 (UTC)"], false),
            (9, null, [], false),
            (3, null, [], true),
            (0, "{", [], false),
            (0, """{"daysClaimed":[{"day":3}]}""", [], false),
        ];
        foreach (var (result, json, rows, isError) in cases)
        {
            PopupManager.HideAllPopup();
            var list = (EventClaimsPopup)PopupManager.ShowPopup(PopupType.A_GetEventNewYearChallenges, [Command.GetEventNewYearChallenges, "7"])!;
            var asked = server.Reply(OperationCode.AdminTool, result, new() { [Code.NewYearChallenges] = json });
            // The number is written out and not taken from the enum, so that a shift of its values
            // is noticed.
            Assert.Equal(("7", (byte)98), (asked[0], asked[AdminKey.Command]));
            Assert.Equal(rows, list.Shown);
            Assert.Equal((json, isError), (json, Box == LocalizationManager.GetText("popup_error_occur")));
            server.Pass(2.1);
        }
    }

    /// <summary>Opens a form and writes into its fields, in their order.</summary>
    private AdminForm Fill(PopupType type, params string[] written)
    {
        // Old popups go first, so that the form and the message read later belong to this call.
        PopupManager.HideAllPopup();
        // The three forms about a single player need him as their argument; the rest open without
        // any.
        var form = (AdminForm)PopupManager.ShowPopup(type, type is PopupType.A_ForceUpdate or PopupType.A_AddSpecialBundleUser or PopupType.A_AddPuzzleBundleUser ? [user] : [])!;
        server.Step(2);
        // Only visible fields are counted, and the pairing stops at the shorter side. Fields
        // beyond the texts keep what the form put there, and surplus texts are dropped without a
        // word. A field in the middle is skipped by writing "", which also empties it.
        foreach (var (field, text) in form.GetVisualDescendants().OfType<Field>().Where(static f => f.IsEffectivelyVisible).Zip(written))
        {
            field.Text = text;
        }

        return form;
    }
}
