/*
 * Shows the player's identity and the state of each account link, and starts linking, logout, a
 * fresh start or deletion. The constructor wires the buttons, while ShowLinks draws the link rows
 * from Me. ShowLinks runs from OnTexts and again whenever the email or the external ids report a
 * change, so a link made elsewhere appears without reopening the panel.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Who plays here, what opens the account elsewhere, and the ways out of it.</summary>
public partial class AccountSettingPanel : View
{
    /// <summary>
    /// A result without a handler of its own opens the deletion popup with false; the success
    /// callback on the delete button opens it with true.
    /// </summary>
    private static readonly Results Linked = new() { Else = static _ => PopupManager.ShowPopup(PopupType.DeleteAccount, [false]) };

    public AccountSettingPanel()
    {
        InitializeComponent();
        copyBtn.Click += (_, _) => CopyId();
        informationBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.PersonalInformation);
        linkToSocialPlatform.Pressed += static () =>
            SignInServices.PlayGames.SignIn(static (id, proof) => AccountLinks.Connect(new() { GoogleId = id, SignIn = proof }));
        linkToGoogle.Pressed += static () =>
            SignInServices.Google.SignIn(static (id, proof) => AccountLinks.Connect(new() { GoogleUserId = id, SignIn = proof }));
        // The question depends on whether the account could be opened again: without a way back,
        // the player is warned of losing it.
        refreshBtn.Click += static (_, _) => PopupManager.Ask(AccountLinks.HasWayBack ? "popup_logout_message" : "popup_logout_message_lost", RefreshAccount, "general_confirm_btn");
        logoutBtn.Click += static (_, _) => PopupManager.Ask("popup_account_logout_confirm", static () => LoginPopup.PressLogout("NewSettingPopup"));
        deleteBtn.Click += static (_, _) =>
            Linked.Send(Api.CheckIsLinkedAccount, static _ => PopupManager.ShowPopup(PopupType.DeleteAccount, [true]));
    }

    protected override void OnEnabled()
    {
        // Held in a local so that the handlers are removed from the same object they were added
        // to, even if Me has changed by then.
        var me = Me;
        uIAvatar.Init(me);
        Listen(ShowLinks, h => me.UserEmail.onUpdateEmail += h, h => me.UserEmail.onUpdateEmail -= h);
        Listen(ShowLinks, h => me.UserExternal.onUpdateUserExternal += h, h => me.UserExternal.onUpdateUserExternal -= h);
    }

    protected override void OnTexts()
    {
        displayNameTxt.Text = Me.DisplayName;
        userIdTxt.Text = LocalizationManager.GetText("settings_user_id_txt", ("id", Me.UserId));
        ShowLinks();
    }

    /// <summary>This device begins anew. The account stays at the server, where another way into it may still open it.</summary>
    private static void RefreshAccount() => Results.Plain.Send(Api.RefreshAccount, static _ =>
    {
        // Runs only once the server has agreed. The stored identity must go before the restart, or
        // the game would start with it again.
        StoredIdentity.Clear();
        PopupManager.HideAllPopup();
        Game.Restart();
    });

    private void ShowLinks()
    {
        goNoteAccountSetting.IsVisible = Me.Username.Length == 0;
        linkUsername.Show(Me.Username, "account_create_btn", "account_password_btn");
        // An unconfirmed address is passed as empty, so it shows as not linked and keeps its link
        // button.
        linkEmail.Show(Me.UserEmail.IsConfirmed ? Me.UserEmail.Value : "");
        linkToSocialPlatform.Show(Me.UserExternal.GoogleId.Length > 0 ? LocalizationManager.GetText("play_games_linked") : "");
        linkToGoogle.Show(Me.UserExternal.GoogleUserId.Length > 0 ? LocalizationManager.GetText("google_linked") : "");
        // An unavailable service leaves its button visible but disabled.
        linkToSocialPlatform.linkBtn.IsEnabled = SignInServices.PlayGames.IsAvailable;
        linkToGoogle.linkBtn.IsEnabled = SignInServices.Google.IsAvailable;
    }

    private void CopyId()
    {
        Device.Copy(this, Me.UserId);
        FloatingTextController.ShowFloatingText("general_copy_to_clipboard_txt");
    }
}
