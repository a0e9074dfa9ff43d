/*
 * Drives the console's popups without a real server: a test shows a popup, writes into its fields
 * or presses its buttons, and PlayedServer collects what the client sends and gives the answers
 * that the test chooses. The constructor makes the client an administrator called "me" and
 * prepares one other player with the id "7", and both live in the client's shared state, as do the
 * open popups. Requests are compared as text, through Text and Asked. Time moves only when a test
 * calls Step or Pass, so these calls stand wherever a screen has to be built or a message has to
 * get through. The last tests leave the popups and check how signing keys are kept for each stage
 * and server.
 */
using Avalonia.Headless.XUnit;
using Avalonia.VisualTree;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Xunit;
using Code = Velmora.Protocol.PlayerParameterCode;
using Map = System.Collections.Generic.Dictionary<byte, object?>;

namespace Velmora.Tests;

/// <summary>The screens of the staff's console, with a server that answers as a test wants.</summary>
public sealed class AdminTests : IDisposable
{
    private const byte Chat = Code.BanChat;
    private readonly PlayedServer server = new();
    private readonly UserUnit user;

    public AdminTests()
    {
        (Me.UserId, Me.UserRole) = ("me", UserRole.Administrator);
        // The client hands out the same unit for the same id, so a popup that gets the string "7"
        // and one that gets this object speak of the same player.
        user = PhotonNetworkAPI.instance.GetUserUnitFromUserId("7");
        user.DisplayName = "Thu";
        LocalizationManager.UpdateLocalizationFromAssetBundle();
        server.Step(10);
        // Throws away what the client sent while it started, so that a test sees only requests
        // that it caused itself.
        server.TakeAll();
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;
    private static PopupBase? Top => PopupManager.currentPopup;

    [AvaloniaFact]
    public void Each_form_sends_what_is_written_or_says_what_is_wrong()
    {
        const AdminToolCommand Ban = AdminToolCommand.BanUser, Edit = AdminToolCommand.EditProfileUser;
        // What a ban form has to send, with the length in milliseconds although the form takes
        // minutes: "10" becomes 600,000, "-1" becomes -60,000, and "50000000" becomes
        // 3,000,000,000,000, which no longer fits an int. The keys stand here as numbers, so a
        // changed constant in the protocol makes the test fail.
        Map Banned(byte kind, string reason, long length) => new() { [26] = "7", [27] = new Map { [Code.UserBan] = new Map { [kind] = new Map { [Code.Reason] = reason, [Code.TsExpired] = length } } } };
        Map Edited(params (byte Key, object? Value)[] record) => new() { [26] = "7", [27] = record.ToDictionary(static r => r.Key, static r => r.Value) };
        // A currency is changed by an amount inside the map of its group, next to the reason.
        // Coins may go beyond an int, as the case with 5,000,000,000 shows, while the same amount
        // of gems has to be stopped in the form.
        Map Given(byte group, byte field, object amount, string reason) => Edited((group, new Map { [field] = amount }), (Code.Reason, reason));
        (PopupType Type, object?[] Arguments, string[] Written, AdminToolCommand? Command, Map Sent, bool IsOpen)[] cases =
        [
            (PopupType.A_BanUser, [user, 0], ["10", "spam"], Ban, Banned(Code.BanNormal, "spam", 600_000), false),
            (PopupType.A_BanUser, [user, 1], ["-1", ""], Ban, Banned(Chat, "", -60_000), false),
            (PopupType.A_BanUser, [user, 0], ["50000000", ""], Ban, Banned(Code.BanNormal, "", 3_000_000_000_000), false),
            (PopupType.A_BanUser, [user, 0], ["0", "x"], null, [], false),
            (PopupType.A_BanUser, [user, 0], ["1x", "x"], null, [], true),
            (PopupType.A_BanChatUser, ["7", "Thu", "mua xu"], ["5"], Ban, Banned(Chat, "mua xu", 300_000), false),
            (PopupType.A_BanChatUser, ["7", "Thu", "mua xu"], ["5", ""], null, [], true),
            (PopupType.A_BanIP, [], ["", "r"], AdminToolCommand.BanIP, new() { [32] = "0", [33] = "r" }, true),
            (PopupType.A_BanDeviceInfo, [AdminToolCommand.BanDeviceInfo], ["d", "r"], AdminToolCommand.BanDeviceInfo, new() { [54] = "d", [33] = "r" }, true),
            (PopupType.A_BanDeviceInfo, [AdminToolCommand.BanChatDeviceInfo, "d"], ["d", "-1", "r"], AdminToolCommand.BanChatDeviceInfo, new() { [54] = "d", [33] = "r", [46] = -1L }, true),
            (PopupType.A_BanDeviceInfo, [AdminToolCommand.BanDeviceInfo], ["", "r"], null, [], true),
            (PopupType.A_UnbanDeviceInfo, [AdminToolCommand.UnBanChatDeviceInfo], ["d"], AdminToolCommand.UnBanChatDeviceInfo, new() { [54] = "d" }, false),
            (PopupType.A_UnbanDeviceInfo, [AdminToolCommand.UnBanIP], ["10.0.0.1"], AdminToolCommand.UnBanIP, new() { [32] = "10.0.0.1" }, false),
            (PopupType.A_ChangeCurrencyUser, [user, CurrencyType.Coin], ["5000000000", "r"], Edit, Given(23, 41, 5_000_000_000L, "r"), false),
            (PopupType.A_ChangeCurrencyUser, [user, CurrencyType.Gem], ["-5", "r"], Edit, Given(23, 42, -5, "r"), false),
            (PopupType.A_ChangeCurrencyUser, [user, CurrencyType.EventItem], ["3", ""], Edit, Given(186, 187, 3, ""), false),
            (PopupType.A_ChangeCurrencyUser, [user, CurrencyType.Gem], ["5000000000", "r"], null, [], true),
            (PopupType.A_ChangeCurrencyUser, [user, CurrencyType.Gem], ["0", "r"], null, [], false),
            (PopupType.A_ChangeDisplayNameUser, [user], [], null, [], true),
            (PopupType.A_ChangeDisplayNameUser, [user], ["Thư"], Edit, Edited((Code.DisplayName, "Thư")), false),
            (PopupType.A_ChangeUserRole, [user], ["r"], Edit, Edited((Code.UserRole, (byte)3), (Code.Reason, "r")), false),
        ];
        // Command and IsOpen together tell four outcomes apart. A command with a closed form is
        // the usual success; a command with an open form is one that stays for the next entry,
        // such as the ban of an address. No command and a closed form means that there was nothing
        // to do, as with an amount of "0"; no command and an open form means a mistake that is
        // shown at a field.
        foreach (var (type, arguments, written, command, sent, isOpen) in cases)
        {
            (user.DisplayName, user.UserRole) = ("Thu", UserRole.Moderazor);
            // Forms of earlier cases may still be open, and Top must be the form of this case or
            // its question. The name and the role are set back for the same reason: a case before
            // may have changed them.
            PopupManager.HideAllPopup();
            var form = (AdminForm)PopupManager.ShowPopup(type, arguments)!;
            server.Step(2);
            // Zip ends with the shorter side, so fields for which a case writes nothing keep what
            // the form has put there. That is how the chat ban with only "5" still sends "mua xu"
            // as its reason.
            foreach (var (field, text) in form.GetVisualDescendants().OfType<Field>().Where(static f => f.IsEffectivelyVisible).Zip(written))
            {
                field.Text = text;
            }

            form.PressOk();
            // Some forms ask before they send. The question lies on top of the form and has to be
            // confirmed, or nothing would be sent; forms that don't ask skip this.
            if (Top is MessageBoxPopup question)
            {
                server.Step(1);
                server.Press(question);
            }

            // Stands on both sides of each comparison below, only so that a failure names its
            // case.
            string what = $"{type} {string.Join(' ', written)}";
            Assert.Equal((what, isOpen), (what, Top == form));
            // An error has to be seen at a field exactly when nothing was sent and the form
            // stayed. A form that closes because there is nothing to change must not complain.
            Assert.Equal((what, command == null && isOpen), (what, form.GetVisualDescendants().OfType<Field>().Any(static f => !string.IsNullOrEmpty(f.Error))));
            server.Step(5);
            // Asked also empties the server's list, so the next case begins without the requests
            // of this one.
            Assert.Equal((what, command == null ? "" : Text(command.Value, sent)), (what, Asked()));
        }
    }

    [AvaloniaFact]
    public void A_refused_change_is_told_as_refused_and_taken_back()
    {
        // Result 0 keeps the new name, result 1 brings "Thu" back, and each has its own message.
        foreach (var (result, name, told) in ((short, string, string)[])[(0, "Thư", "popup_adtool_changeinfo_success"), (1, "Thu", "popup_adtool_changeinfo_fail")])
        {
            user.DisplayName = "Thu";
            var form = (AdminForm)PopupManager.ShowPopup(PopupType.A_ChangeDisplayNameUser, [user])!;
            server.Step(2);
            form.GetVisualDescendants().OfType<Field>().First().Text = "Thư";
            form.PressOk();
            // The new name is shown before the server has answered, which is why a refusal has
            // something to take back.
            Assert.Equal("Thư", user.DisplayName);
            server.Reply(OperationCode.AdminTool, result);
            Assert.Equal((name, LocalizationManager.GetText(told)), (user.DisplayName, ((MessageBoxPopup)Top!).contentTxt.Text));
            PopupManager.HideAllPopup();
            server.Pass(2.5);
        }

        // The console below shows the role that somebody has got, and no other.
        foreach (short result in (short[])[1, 0])
        {
            user.UserRole = UserRole.User;
            var form = (AdminForm)PopupManager.ShowPopup(PopupType.A_ChangeUserRole, [user])!;
            server.Step(2);
            // Picks the entry that stands for GameMaster here. The refused round comes first and
            // must leave the role at User; only the accepted one may change it.
            form.Entries.OfType<ChoiceEntry>().Single().Value = 1;
            form.PressOk();
            server.Reply(OperationCode.AdminTool, result);
            Assert.Equal(result == 0 ? UserRole.GameMaster : UserRole.User, user.UserRole);
            PopupManager.HideAllPopup();
            server.Pass(2.5);
        }

        // A switch that the server refuses goes back, without telling the server so.
        var console = (ToolAdmin)PopupManager.ShowPopup(PopupType.A_ToolAdminManager)!;
        server.Step(2);
        var chat = console.GetVisualDescendants().OfType<ServerConsolePanel>().Single().worldChatEnableSwitchToggle;
        Assert.False(chat.Interactable);
        server.Step(5);
        // The request that the console sent on opening is dropped unanswered, so that the reply
        // below belongs to the refresh. Until an answer comes the switch can't be used, as nobody
        // knows its state yet.
        server.TakeAll();
        console.Frame.refreshBtn.Press();
        server.Reply(OperationCode.AdminTool, 0, new() { [AdminKey.IsWorldChatClosed] = false });
        // The switch means the opposite of the field: closed = false shows it on, and pressing it
        // asks for closed = true.
        Assert.Equal((true, true), (chat.Interactable, chat.IsOn));
        chat.Press();
        var asked = server.Reply(OperationCode.AdminTool, 1);
        Assert.Equal((Text(AdminToolCommand.SetIsRepairingWorldChat, new() { [AdminKey.IsWorldChatClosed] = true }), true), (Text(asked), chat.IsOn));
        server.Pass(1);
        // Setting the switch back after the refusal must not count as a press, or the client would
        // send a second command for it.
        Assert.Equal("", Asked());
    }

    [AvaloniaFact]
    public void A_list_shows_the_newest_answer_to_what_it_asks_now()
    {
        var bans = (GetAllBanPopup)PopupManager.ShowPopup(PopupType.A_GetAllBan)!;
        server.Step(10);
        // Keeps the first request back unanswered, to answer it later than the second one.
        var early = server.TakeAll().Single(static m => m.Code == (byte)OperationCode.AdminTool);
        PopupManager.HideCurrentPopup();
        // The list was closed, so the same object is shown again, now for one player. Its state
        // from the first opening is still there, and that is what makes a late answer dangerous.
        Assert.Same(bans, PopupManager.ShowPopup(PopupType.A_GetAllBan, ["7"]));
        server.Reply(OperationCode.AdminTool, 0, new() { [AdminKey.Rows] = new object?[] { new BanRow("7", -1, 1000, "<b>spam</b>", true, "me").Wire } });
        // The old answer arrives last and has no rows. If the list took it, the row of the newer
        // answer would vanish and the checks below would fail.
        server.Answer(early, 0, AdminKey.Rows, Array.Empty<object?>());
        server.Step(3);
        // Text may stand in a block's Inlines or in its Text, so both are read; blocks without
        // either are left out by OfType.
        string[] cells = [.. bans.GetVisualDescendants().OfType<Avalonia.Controls.TextBlock>().Select(static t => t.Inlines is { Count: > 0 } lines ? lines.Text : t.Text).OfType<string>()];
        Assert.Single(bans.Shown);
        // A start of 1000 is one second after the beginning of 1970, and an end of -1 reads "For
        // good". The tags in the reason have to appear as they were written instead of turning the
        // text bold.
        Assert.All(
            ["Thu", "Shown: 1", "Chat ban", "By: me", "Since: 01/01/1970 00:00:01", "Until: For good", "<b>spam</b>"],
            text => Assert.Contains(text, cells));

        // What comes without its rows, or in another shape, is no list.
        foreach (object? rows in (object?[])[null, new object?[] { new object?[] { "7", 5 } }])
        {
            // The first round answers without the key for rows, the second with a row of two
            // values that can't be read as a BanRow. Both have to end in the same message.
            server.Pass(2.5);
            bans.Frame.refreshBtn.Press();
            server.Reply(OperationCode.AdminTool, 0, rows == null ? [] : new() { [AdminKey.Rows] = rows });
            Assert.Contains(bans.GetVisualDescendants().OfType<Avalonia.Controls.TextBlock>(), static t => t.IsEffectivelyVisible && t.Text == "The list could not be loaded");
        }

        // What failed is asked again as soon as somebody wants it. The same once more is not sent.
        server.Pass(0.6);
        bans.Frame.refreshBtn.Press();
        server.Step(2);
        Assert.NotEqual("", Asked());
        bans.Frame.refreshBtn.Press();
        server.Step(2);
        // The second press comes while the first request is still open, so nothing is sent and the
        // list says that it is asking.
        Assert.Equal(("", LocalizationManager.GetText("adtool_list_asking")), (Asked(), ((EmptyState)bans.List.Empty!).Text));
    }

    [AvaloniaFact]
    public void The_way_back_leads_through_all_that_was_opened()
    {
        var all = PopupManager.ShowPopup(PopupType.A_GetAllBan)!;
        PopupManager.ShowPopup(PopupType.OtherPlayerInfomation, ["7"]);
        PopupManager.ShowPopup(PopupType.A_ToolAdminPersionalManager, [user]);
        // Unlike a list that was closed, the first one is still on the way back, so this has to be
        // another object; one shared object would lose that it once showed everybody's bans.
        var his = (ToolAdmin)PopupManager.ShowPopup(PopupType.A_GetAllBan, ["7"])!;
        Assert.Equal((true, user), (his != all, his.userUnit));
        PopupType[] seen = [.. Enumerable.Range(0, 3).Select(static _ =>
        {
            ToolAdmin.PressClose();
            return Top!.popupType;
        })];
        Assert.Equal([PopupType.A_ToolAdminPersionalManager, PopupType.OtherPlayerInfomation, PopupType.A_GetAllBan], seen);
        // The first list comes back as it was, without a player.
        Assert.Equal((all, null), (Top, ((ToolAdmin)Top!).userUnit));

        // Whoever has no right to a screen sees what was there before.
        Me.UserRole = UserRole.User;
        PopupManager.ShowPopup(PopupType.A_ToolAdminManager);
        Assert.Same(all, Top);
    }

    [AvaloniaFact]
    public void The_number_of_a_table_is_typed_plainly_or_as_it_stands_there()
    {
        var console = PopupManager.ShowPopup(PopupType.A_ToolAdminManager)!;
        server.Step(2);
        var panel = console.GetVisualDescendants().OfType<ServerConsolePanel>().Single();
        foreach (string typed in new[] { "1013", "#1,013", "#1.013" })
        {
            panel.roomIdField.Text = typed;
            panel.joinBtn.Press();
            // Each spelling has to ask for table 1013, whether a comma or a point parts the
            // thousands. The server refuses, so the console stays and the next spelling can be
            // typed.
            Assert.Equal(1013, server.Reply(OperationCode.JoinRoom, (short)RoomErrorCode.RoomNotExists)[RoomKey.RoomId]);
            server.Pass(2.5);
        }
    }

    [AvaloniaFact]
    public void A_refused_login_as_somebody_changes_nothing()
    {
        var console = PopupManager.ShowPopup(PopupType.A_ToolAdminManager);
        LoginPopup.LogInAs("7");
        server.Reply(OperationCode.Login, (short)LoginErrorCode.UserWasBanning);
        // The message lies over the console, and the id and the role are still the
        // administrator's: they may change only once a login has succeeded.
        Assert.Equal((LocalizationManager.GetText("popup_account_banned"), "me", UserRole.Administrator), (((MessageBoxPopup)Top!).contentTxt.Text, Me.UserId, Me.UserRole));
        PopupManager.HideCurrentPopup();
        Assert.Same(console, Top);
    }

    [AvaloniaFact]
    public void Each_stage_has_its_own_key()
    {
        var config = GameManager.instance.serverConfig;
        StoredIdentity.KeepKey("live");
        config.SetPreviewMode(true);
        // The preview stage has no key of its own yet and so falls back to the live one.
        Assert.Equal("live", StoredIdentity.SigningKey);
        StoredIdentity.KeepKey("preview");
        Assert.Equal("preview", StoredIdentity.SigningKey);
        StoredIdentity.SetAside();
        // After SetAside the preview stage has no key, and it doesn't fall back to the live one as
        // it did at first. The live key is untouched, as the next check shows.
        Assert.Equal("", StoredIdentity.SigningKey);
        config.SetPreviewMode(false);
        Assert.Equal("live", StoredIdentity.SigningKey);
        StoredIdentity.Clear();
        Assert.Equal("", StoredIdentity.SigningKey);

        // Also when the account of one is deleted; whatever an earlier version has left opens that of all.
        foreach (bool isPreview in (bool[])[true, false])
        {
            config.SetPreviewMode(false);
            StoredIdentity.Replace("live");
            // Written while the live stage is on, and it goes with the live account: Forget on
            // preview leaves "old" in place, Forget on live removes it.
            Preferences.Current.Set("Username", "old");
            config.SetPreviewMode(true);
            StoredIdentity.Replace("preview");
            config.SetPreviewMode(isPreview);
            StoredIdentity.Forget();
            Assert.Equal("", StoredIdentity.SigningKey);
            config.SetPreviewMode(!isPreview);
            // Looks at the stage where Forget was not called. With isPreview = true the preview
            // key is gone and "live" and "old" remain; with false only "preview" remains.
            Assert.Equal((isPreview ? "live" : "preview", isPreview ? "old" : ""), (StoredIdentity.SigningKey, StoredIdentity.Username));
        }

        config.SetPreviewMode(false);

        // Only staff start on the preview stage again: nobody else could leave it.
        foreach (var (role, isPreview) in ((UserRole, bool)[])[(UserRole.Moderazor, true), (UserRole.User, false), (UserRole.Moderazor, false)])
        {
            Preferences.Current.Set("CachedUserRole", role.ToString());
            if (isPreview)
            {
                ServerStage.Switch();
            }

            // The rounds build on each other. The moderator switches to preview and gets it back;
            // the plain user is then sent to live; the last round, again a moderator, expects live
            // too, so by then the preview stage is no longer remembered.
            Assert.Equal((role, isPreview), (role, ServerStage.Recall(false)));
        }
    }

    /// <summary>Who plays on a friend's server for an evening is himself again at home, and the friend's server learns no key.</summary>
    [AvaloniaFact]
    public void Each_server_has_its_own_key()
    {
        StoredIdentity.KeepKey("home");
        // The first visit to the friend finds no key, not "home", and "away" is kept there. From
        // then on each address gives back its own key, however often they change.
        foreach (var (server, kept) in ((string, string)[])[(ServerAddress.Own, "home"), ("friend:4540", ""), (ServerAddress.Own, "home"), ("friend:4540", "away"), (ServerAddress.Own, "home")])
        {
            StoredIdentity.Visit(server);
            Assert.Equal((server, kept), (server, StoredIdentity.SigningKey));
            if (kept.Length == 0)
            {
                StoredIdentity.KeepKey("away");
            }
        }
    }

    public void Dispose() => server.Dispose();

    private static string Text(AdminToolCommand command, Map values) => Text(new() { [AdminKey.Command] = (byte)command, [AdminKey.Parameters] = values });

    /// <summary>
    /// The request id is left out, as it belongs to the single request and not to what is asked.
    /// </summary>
    private static string Text(Map asked) => ParameterText.Of(asked.Where(static p => p.Key != Code.RequestId).ToDictionary());

    /// <summary>The commands that have come since.</summary>
    private string Asked() => string.Join('\n', server.TakeAll().Where(static m => m.Code == (byte)OperationCode.AdminTool).Select(static m => Text(m.Parameters)));
}
