/*
 * Takes a player through the account screens against a server in the same process: naming the
 * account, switching, deleting, being refused or banned, and staff looking in as somebody else.
 * The constructor starts the real client, waits for the main screen and opens the account page, so
 * the tests begin as a new, unlinked player. Register makes a second, named account on the server
 * for those that need one. Checks compare the client's StoredIdentity and popups with the server's
 * accounts, and Wait lets the World run until an answer has come.
 */
using Avalonia.Headless.XUnit;
using Velmora.Client;
using Velmora.Protocol;
using Velmora.Runtime;
using Velmora.Server;
using Xunit;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>A player makes the account safe, opens another one, and leaves: as the screens lead there.</summary>
public sealed class AccountScreenTests : IDisposable
{
    /// <summary>
    /// All PINs go to this address, and the server's Pin method reads them back from there.
    /// </summary>
    private const string Address = "an.nguyen@nha.vn";
    private readonly World world = new();
    /// <summary>
    /// The server's own account object, so that checks on it show what was really stored and not
    /// what the client believes.
    /// </summary>
    private readonly Account player;
    private readonly AccountPage page;

    public AccountScreenTests()
    {
        // Set before the start, so that the client goes on to the main screen. The deletion test
        // later expects it to be gone.
        Preferences.Current.Set("TermOfPolicy", 1);
        world.Game.Start();
        Wait(static () => PopupManager.currentPopup is MainScreenPopup);
        player = world.Server.Game.Accounts.Find(Me.UserId)!;
        world.Pass(3);
        page = OpenPage();
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    public void Dispose() => world.Dispose();

    [AvaloniaFact]
    public void A_name_and_the_PIN_from_the_letter_make_an_account_that_can_be_restored()
    {
        world.Click(page.goAccountSetting.linkUsername.linkBtn);
        var dialog = (CreateDorvikAccountPopup)PopupManager.currentPopup!;
        world.Click(dialog.nextBtn);
        world.Step(2);
        (dialog.ifUserName.Text, dialog.ifPw.Text, dialog.ifConfirmPw.Text, dialog.ifEmail.Text) = ("AnNguyen", "mật khẩu", "mật khẩu", Address);
        world.Click(dialog.createBtn);
        // A password with a space and accented letters is refused in its field, and the dialog
        // stays on the same page.
        Assert.Equal(LocalizationManager.GetText("popup_pw_invalid_format"), dialog.ifPw.Error);
        dialog.ifPw.Text = dialog.ifConfirmPw.Text = "secret1";
        world.Click(dialog.createBtn);
        Wait(() => dialog.goVerify.IsVisible);

        // The second letter must not cost the password.
        world.Pass(61);
        world.Click(dialog.buttonSendPinCode.button);
        world.Step(5);
        string pin = world.Server.Pin(Address);
        // A PIN that is sure to be wrong: 000000, or 000001 if the right one happens to be 000000.
        dialog.ifPinCode.Text = pin == "000000" ? "000001" : "000000";
        world.Click(dialog.verifyBtn);
        Wait(() => dialog.ifPinCode.Error == LocalizationManager.GetText("popup_pin_wrong"));
        dialog.ifPinCode.Text = pin;
        world.Click(dialog.verifyBtn);
        Wait(() => dialog.goSuccess.IsVisible);
        world.Click(dialog.successBtn);
        Assert.Equal(("AnNguyen", Address), (player.Username, page.goAccountSetting.linkEmail.stateTxt.Text));

        var other = world.Server.Call();
        other.Login();
        // The name is given in small letters and must be found all the same. The password travels
        // as its MD5 hash. The code returned means that name and password fit an account other
        // than the caller's own.
        Assert.Equal((ErrorCode)ConnectAccountReturnCode.ConnectedToOtherUser, other.Ask(OperationCode.RestoreAccount, new()
        {
            [Code.Username] = "annguyen",
            [Code.Password] = MD5.CreateMD5Hash("secret1"),
            [Code.Device] = "PC_2",
        }).ReturnCode);
    }

    [AvaloniaFact]
    public void Another_account_takes_this_ones_place_only_when_the_player_says_so()
    {
        var friend = Register("BinhTran", "secret2");
        // The key decides which account this device opens. It must stay the same until the player
        // has confirmed the switch.
        string own = StoredIdentity.SigningKey;
        // An old stored name, to see that the switch clears it.
        Preferences.Current.Set("Username", "old");
        page.goAccountSetting.switchBtn.Press();
        page.goSwitchAccount.usernameBtn.Press();
        world.Step(2);
        var panel = page.goRestoreDorvikAccount;
        (panel.ifRestoreAccountUsername.Text, panel.ifRestoreAccountPassword.Text) = ("BinhTran", "secret3");
        world.Click(panel.okBtn);
        // A wrong password brings only a floating text, with the panel left open for another try.
        Wait(() => FloatingTextController.instance!.listFloatingText.Exists(static t => t.IsVisible && t.text.Text == LocalizationManager.GetText("no_existing_acc")));
        panel.ifRestoreAccountPassword.Text = "secret2";
        world.Click(panel.okBtn);
        Wait(static () => PopupManager.currentPopup is RestoreAccountPopup);
        var dialog = (RestoreAccountPopup)PopupManager.currentPopup!;
        Assert.Equal((friend.DisplayName, true), (dialog.textPlayerDisplayName.Text, dialog.goWarning.IsVisible));
        dialog.cancelBtn.Press();
        Assert.Equal(own, StoredIdentity.SigningKey);

        world.Click(panel.okBtn);
        Wait(static () => PopupManager.currentPopup is RestoreAccountPopup);
        // The popup is the same object at its second opening, so the earlier reference still
        // holds. The press leads to one more question, which PressFirst confirms.
        dialog.restoreBtn.Press();
        PressFirst();
        Assert.NotEqual(own, StoredIdentity.SigningKey);
        Assert.Equal("", StoredIdentity.Username);
        // A fresh caller logs in with the stored key alone. The server must take it for the
        // friend.
        Assert.Equal(friend.Id, world.Server.Call().Login((Code.SigningKey, StoredIdentity.SigningKey)).GetString(Code.UserId));
    }

    [AvaloniaTheory]
    [InlineData(LoginErrorCode.RegisterHasLimit)]
    [InlineData(LoginErrorCode.UserDoesNotExists)]
    public void Who_is_not_let_in_comes_in_with_name_and_password(LoginErrorCode refusal)
    {
        var friend = Register("BinhTran", "secret2");
        // Brings the client back to where it has no account: no stored key, logged out, and only
        // the login popup open.
        StoredIdentity.Clear();
        LoginPopup.OnLogoutSuccess();
        PopupManager.HideAllPopup();
        PopupManager.ShowPopup(PopupType.SelectLogin, [false]);
        // The refusal is handed straight to the login handler; the server itself has not refused
        // anybody.
        LoginPopup.OnLoginSuccess(new(new() { [Code.Result] = (short)refusal }));
        ((MessageBoxPopup)PopupManager.currentPopup!).Options.Children.OfType<GameButton>().Single(static b => Equals(b.Content, LocalizationManager.GetText("login_own_btn"))).Press();
        Wait(static () => PopupManager.currentPopup is NameLoginPopup);
        var panel = ((NameLoginPopup)PopupManager.currentPopup!).panel;
        (panel.ifRestoreAccountUsername.Text, panel.ifRestoreAccountPassword.Text) = ("BinhTran", "secret3");
        world.Click(panel.okBtn);
        Wait(() => FloatingTextController.instance!.listFloatingText.Exists(static t => t.IsVisible && t.text.Text == LocalizationManager.GetText("no_existing_acc")));
        panel.ifRestoreAccountPassword.Text = "secret2";
        world.Click(panel.okBtn);
        // Both are awaited, because the player's data and the closing of the popup need not come
        // in the same step.
        Wait(() => Me.UserId == friend.Id && PopupManager.currentPopup is not NameLoginPopup);
        Assert.Equal(friend.Id, world.Server.Call().Login((Code.SigningKey, StoredIdentity.SigningKey)).GetString(Code.UserId));
    }

    [AvaloniaFact]
    public void An_account_is_deleted_only_by_its_exact_name_and_nothing_of_it_stays_here()
    {
        page.goAccountSetting.deleteBtn.Press();
        Wait(static () => PopupManager.currentPopup is DeleteAccountPopup);
        var dialog = (DeleteAccountPopup)PopupManager.currentPopup!;
        Assert.Equal(LocalizationManager.GetText("delete_account_deviceid"), dialog.textDescription.Text);
        // The display name in capitals is not exact enough, and the button stays closed.
        dialog.inputField.Text = player.DisplayName.ToUpperInvariant();
        Assert.False(dialog.buttonDelete.IsEnabled);
        dialog.inputField.Text = player.DisplayName;
        world.Click(dialog.buttonDelete);
        Wait(static () => PopupManager.currentPopup == null);
        // Both the key and the accepted terms are gone, so the next start is that of a new player.
        Assert.Equal(("", false), (StoredIdentity.SigningKey, Preferences.Current.Has("TermOfPolicy")));
    }

    [AvaloniaFact]
    public void A_server_that_does_not_answer_is_no_answer()
    {
        // The server is gone before the press. The button has to ask it first, so an error box
        // comes and not the delete dialog.
        world.Server.Game.Dispose();
        page.goAccountSetting.deleteBtn.Press();
        Wait(static () => PopupManager.currentPopup is MessageBoxPopup);
        Assert.Equal(LocalizationManager.GetText("popup_error_occur"), ((MessageBoxPopup)PopupManager.currentPopup!).contentTxt.Text);
    }

    [AvaloniaFact]
    public void Who_is_shut_out_gets_into_another_account()
    {
        var friend = Register("BinhTran", "secret2");
        PopupManager.HideCurrentPopup();
        world.Server.Game.Post(() => new ServerConsole(world.Server.Game).Run($"ban {player.Id} 60"));
        Wait(static () => PopupManager.currentPopup is BanPopup);
        ((BanPopup)PopupManager.currentPopup!).Switch.Press();
        world.Step(2);
        var panel = page.goRestoreDorvikAccount;
        // Effective visibility includes all parents, so this also proves that the settings and
        // their account page were opened around the panel.
        Assert.True(panel.IsEffectivelyVisible);

        // By the account elsewhere.
        panel.otherBtn.Press();
        world.Step(2);
        var binh = friend.Id;
        // The account is looked up inside the posted work, on the game's own queue. "test-1" is
        // the identity that the first option of the following box gives.
        world.Server.Game.Post(() => world.Server.Game.Get<Identities>().Link(world.Server.Game.Accounts.Find(binh)!, Code.GoogleUserId, "test-1"));
        page.goSwitchAccount.buttonRestoreGoogle.Press();
        PressFirst();
        Wait(static () => PopupManager.currentPopup is RestoreAccountPopup);
        Assert.Equal(friend.DisplayName, ((RestoreAccountPopup)PopupManager.currentPopup!).textPlayerDisplayName.Text);
    }

    [AvaloniaFact]
    public void Staff_who_look_at_the_game_as_a_player_come_back_as_themselves()
    {
        var friend = Register("BinhTran", "secret2");
        var game = world.Server.Game;
        // Both accounts are changed on the game's queue. With no finished lessons the friend would
        // be sent to the tutorial at his own login.
        game.Post(() =>
        {
            new ServerConsole(game).Run($"role {player.Id} Administrator");

            // Somebody who knows nothing yet is taught, but not the staff.
            game.Get<Graduation>().IsOff = true;
            friend.Edit(TutorialRecord.Document).Finished.Clear();
        });
        Wait(static () => Me.UserRole == UserRole.Administrator);
        string key = StoredIdentity.SigningKey;
        LoginPopup.LogInAs(friend.Id);
        // Coming to the main screen under the friend's id shows that staff are not sent to the
        // tutorial.
        Wait(() => PopupManager.currentPopup is MainScreenPopup && Me.UserId == friend.Id);
        OpenPage();
        world.Step(2);
        Assert.Equal([page.goLogInAs], page.panels.Children.Where(static p => p.IsVisible));
        // While staff look in as another player, neither clearing nor replacing the identity may
        // touch the stored key, or they could not come back as themselves.
        StoredIdentity.Clear();
        StoredIdentity.Replace("another");
        Assert.Equal(key, StoredIdentity.SigningKey);

        PopupManager.HideCurrentPopup();
        world.Step(2);
        var strip = world.Game.Stage.Hud.Children.OfType<LogInAsStrip>().Single();
        Assert.Equal((true, friend.DisplayName), (strip.plate.IsVisible, strip.displayNameTxt.Text));
        world.Click(strip.backBtn);
        // The key kept above brings the own account back. The main screen has to be visible again
        // as well, not only the id changed.
        Wait(() => Me.UserId == player.Id && PopupManager.GetPopup(PopupType.MainScreen) is { IsVisible: true });
        Assert.Equal((key, false), (StoredIdentity.SigningKey, strip.plate.IsVisible));
    }

    private static AccountPage OpenPage()
    {
        var settings = (NewSettingPopup)PopupManager.ShowPopup(PopupType.Setting)!;
        settings.ShowAccount();
        return settings.goContentAccount;
    }

    /// <summary>Another player, with a user name.</summary>
    private Account Register(string name, string password)
    {
        var caller = world.Server.Call();
        string id = caller.Login().GetString(Code.UserId)!;
        // A function, so that each request gets a dictionary of its own. The second one repeats
        // all the values and adds the PIN.
        Dictionary<byte, object?> Wish() => new() { [Code.Username] = name, [Code.Password] = MD5.CreateMD5Hash(password), [Code.UserEmail] = Address };
        caller.Ask(OperationCode.CreateDorvikAccount, Wish());
        // The account has its user name only after the PIN is verified, so a failure is caught
        // here and not later in the test.
        Assert.Equal((short)0, caller.Ask(OperationCode.VerifyDorvikAccount, new(Wish()) { [Code.PinCode] = world.Server.Pin(Address) }).Parameters[Code.Result]);
        return world.Server.Game.Accounts.Find(id)!;
    }

    /// <summary>
    /// Steps before the press so that the message box is there, and after it so that the choice
    /// takes effect.
    /// </summary>
    private void PressFirst()
    {
        world.Step(2);
        world.Click(((MessageBoxPopup)PopupManager.currentPopup!).Options.Children[0]);
        world.Step(2);
    }

    private void Wait(Func<bool> done) => world.WaitUntil(done);
}
