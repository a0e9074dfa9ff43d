/*
 * Registers sample screens for the account page and for the dialogs to create, restore and delete
 * an account. Each sample starts from Link, which writes a made-up player into the client's data,
 * then opens a page or popup and presses or fills it until the wanted state shows. States that
 * would need a server's answer are set by hand. The module initializer does the registering, and a
 * sample's code runs only when that sample is asked for.
 */
using System.Runtime.CompilerServices;
using Avalonia.Controls;
using Velmora.Client;
using Velmora.Protocol;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Tests;

/// <summary>The panels of the account page, and the dialogs that lead into an account and out of it.</summary>
internal static class AccountSamples
{
    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    [ModuleInitializer]
    internal static void Add() => Sample.Add(
        new("account-1-new", static _ => Page(isLinked: false)),
        new("account-2-linked", static _ => Page(isLinked: true)),
        new("account-3-switch", static _ => Page(isLinked: false).goAccountSetting.switchBtn.Press()),
        new("account-4-by-name", static w =>
        {
            var page = Switch();
            page.goSwitchAccount.usernameBtn.Press();
            w.Step();
            // Pressed with nothing typed, to show how the panel answers to empty fields.
            page.goRestoreDorvikAccount.okBtn.Press();
        }),
        new("account-5-by-email", static w =>
        {
            var page = Switch();
            page.goSwitchAccount.emailBtn.Press();
            w.Step();
            page.goRestorePinEmail.ifEmail.Text = "thaovy@nha.vn";
            // The button is put in the state it has after sending, and the PIN field is shown by
            // hand, as no letter is sent here.
            page.goRestorePinEmail.sendBtn.Rest();
            page.goRestorePinEmail.goEnterPin.IsVisible = true;
        }),
        new("account-6-password", static w =>
        {
            var page = Page(isLinked: true);
            // The same button has two ways: with a user name it opens the change of password,
            // without one the dialog to create an account.
            page.goAccountSetting.linkUsername.linkBtn.Press();
            // Not accepted as a password, so that pressing the button shows the error.
            page.goChangePassword.ifNewPassword.Text = "mật khẩu";
            w.Step();
            page.goChangePassword.okBtn.Press();
        }),
        new("account-7-forgotten", static _ =>
        {
            var page = Page(isLinked: true);
            page.goAccountSetting.linkUsername.linkBtn.Press();
            page.goChangePassword.forgotBtn.Press();
        }),
        new("account-8-test-identity", static _ => Switch().goSwitchAccount.buttonRestoreGoogle.Press()),
        new("account-9-log-in-as", static _ =>
        {
            Link(isLinked: false);
            // The session is marked before the page opens, so that the page appears as staff see
            // it.
            LookAs();
            Page(isLinked: false);
        }),
        new("log-in-as-lobby", static _ =>
        {
            Link(isLinked: true);
            LookAs();
        }),
        new("log-in-as-table", static w =>
        {
            Link(isLinked: true);
            TableSamples.Sit(w);
            LookAs();
        }),
        new("register-1-entry", static _ => Register()),
        new("register-2-create", static w =>
        {
            var dialog = Register();
            dialog.nextBtn.Press();
            w.Step();
            dialog.createBtn.Press();
        }),
        new("register-3-pin", static w =>
        {
            var dialog = Register();
            w.Step();
            // The step lets the dialog open on its first page; only then is another one put in its
            // place.
            Show(dialog, dialog.goVerify);
            dialog.textEmail.Text = LocalizationManager.GetText("account_verify_content", ("email", "thaovy.nguyen@nha.vn"));
            dialog.buttonSendPinCode.Rest();
        }),
        new("register-4-done", static w =>
        {
            var dialog = Register();
            w.Step();
            Show(dialog, dialog.goSuccess);
            dialog.textUserName.Text = LocalizationManager.GetText("account_success_content", ("username", "ThaoVy2K"));
        }),
        new("restore-1-found", static _ => Restore(isLinked: true, 0)),
        new("restore-2-warning", static _ => Restore(isLinked: false, 0)),
        new("restore-3-deleted", static _ => Restore(isLinked: true, 1_700_000_000_000)),
        new("delete-1-linked", static _ => Delete(isLinked: true, "Thảo Vy 2K")),
        new("delete-2-not-linked", static _ => Delete(isLinked: false, "thảo vy")));

    /// <summary>Staff look at the game as this player.</summary>
    private static void LookAs() => GameManager.instance.dataCenter.SessionStart = new(new([]), isLogInAs: true);

    /// <summary>
    /// Leaves just the given page visible, which has to be one of the dialog's own pages.
    /// </summary>
    private static void Show(CreateDorvikAccountPopup dialog, Control page)
    {
        foreach (var each in dialog.pages.Children)
        {
            each.IsVisible = each == page;
        }
    }

    /// <summary>
    /// The player is set up before the page is opened, so the page shows the right linked or
    /// unlinked state from the start.
    /// </summary>
    private static AccountPage Page(bool isLinked)
    {
        Link(isLinked);
        var settings = (NewSettingPopup)PopupManager.ShowPopup(PopupType.Setting)!;
        settings.ShowAccount();
        return settings.goContentAccount;
    }

    private static AccountPage Switch()
    {
        var page = Page(isLinked: false);
        page.goAccountSetting.switchBtn.Press();
        return page;
    }

    private static CreateDorvikAccountPopup Register()
    {
        Link(isLinked: false);
        return (CreateDorvikAccountPopup)PopupManager.ShowPopup(PopupType.CreateDorvikAccount)!;
    }

    /// <summary>
    /// Opens the dialog with the values a server would send for a found account. A deletion of 0
    /// stands for an account that is not to be deleted.
    /// </summary>
    private static void Restore(bool isLinked, long deletion)
    {
        Link(isLinked);
        PopupManager.ShowPopup(PopupType.RestoreAccount, [new CustomParameter(new() { [Code.SigningKey] = "key", [Code.DisplayName] = "Hoàng Ánh", [Code.TsDeletion] = deletion })]);
    }

    /// <summary>
    /// The typed name counts only if it equals the display name set by Link. "Thảo Vy 2K" does and
    /// opens the delete button; "thảo vy" does not.
    /// </summary>
    private static void Delete(bool isLinked, string typed)
    {
        Link(isLinked);
        ((DeleteAccountPopup)PopupManager.ShowPopup(PopupType.DeleteAccount, [isLinked])!).inputField.Text = typed;
    }

    /// <summary>
    /// The general player comes first and the account's fields are laid over it. An empty user
    /// name, email and Google id make the account unlinked. Test identities are switched on for the
    /// sample that presses the Google button. The main screen is shown last, to lie beneath what
    /// the sample opens next.
    /// </summary>
    private static void Link(bool isLinked)
    {
        MainScreenSamples.Be("Thảo Vy 2K", "7", 700, 320_000, 540);
        (Me.UserId, Me.Username) = ("48210573", isLinked ? "ThaoVy2K" : "");
        (Me.UserEmail.Value, Me.UserEmail.IsConfirmed) = isLinked ? ("thaovy.nguyen@nha.vn", true) : ("", false);
        Me.UserExternal.GoogleId = isLinked ? "test-1" : "";
        GameManager.instance.dataCenter.HasTestIdentities = true;
        PopupManager.ShowPopup(PopupType.MainScreen);
    }
}
