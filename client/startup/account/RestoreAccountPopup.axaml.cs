/*
 * Replaces the account open on this device with the one in the offer. OnCustomShow unpacks the
 * offer into fields, and a press that the player confirms leads to Restore. An account awaiting
 * deletion is first kept by a server request and takes over after a pause; any other takes over at
 * once. TakeOver stores the new key and role, then restarts the game.
 */
using System.Globalization;
using Velmora.Protocol;
using Velmora.Runtime;
using Code = Velmora.Protocol.PlayerParameterCode;

namespace Velmora.Client;

/// <summary>The player has proven that another account is his, too: it takes the place of the one that is open here.</summary>
public partial class RestoreAccountPopup : PopupBase
{
    private const double ToastTime = 2;

    /// <summary>How long a deleted account can be restored.</summary>
    private static readonly TimeSpan DeletionTime = TimeSpan.FromDays(15);

    /// <summary>
    /// No code has an entry of its own, so a refusal is shown by the name of its code.
    /// </summary>
    private static readonly Results Kept = new() { Else = static answer => AccountLinks.TellCode((ConnectAccountReturnCode)answer.Result) };

    private string oldOwnerSigningKey = "";
    private string oldOwnerUserId = "";
    private string role = "";
    /// <summary>
    /// Unix time in milliseconds at which the chance to restore ends; zero or less marks an account
    /// that is not deleted.
    /// </summary>
    private long pendingDeletionExpireAt;

    public RestoreAccountPopup()
    {
        InitializeComponent();
        restoreBtn.Click += (_, _) => PressRestoreAccount();
        cancelBtn.Click += (_, _) => Close();
    }

    /// <summary>Once the account is restored it takes over: there is nothing left to cancel.</summary>
    public override bool CanClose => Frame.CanClose;

    /// <param name="data">The answer that offers the account.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        var offer = (CustomParameter)data[0]!;
        oldOwnerSigningKey = offer.GetString(Code.SigningKey, "")!;
        oldOwnerUserId = offer.GetString(Code.UserId, "")!;
        role = offer.GetString(Code.UserRole, "")!;
        pendingDeletionExpireAt = offer.GetLong(Code.TsDeletion);
        textPlayerDisplayName.Text = offer.GetString(Code.DisplayName, "");
        // Taking over removes the open account's key from this device, so the player is warned
        // when nothing else opens it.
        goWarning.IsVisible = !AccountLinks.HasWayBack;
        LetChoose(true);
        OnTexts();
    }

    protected override void OnTexts()
    {
        bool isDeleted = pendingDeletionExpireAt > 0;
        goDes1.Text = LocalizationManager.GetText(isDeleted ? "popup_restore_line_1_deleted_account_txt" : "popup_restore_line_1_txt", ("date", DeletedAt()));
        goDes2.Text = LocalizationManager.GetText(isDeleted ? "popup_restore_line_3_deleted_account_txt" : "popup_restore_line_3_txt");
        restoreBtn.Content = LocalizationManager.GetText(isDeleted ? "account_restore_btn" : "account_open_btn");
    }

    /// <summary>
    /// Counts back from the expiry: one on 20 March gives 5 March, in the device's time zone.
    /// </summary>
    private string DeletedAt() => CustomDateTime.ToPlayer((DateTimeOffset.FromUnixTimeMilliseconds(pendingDeletionExpireAt) - DeletionTime).LocalDateTime);

    private void LetChoose(bool isFree) => (restoreBtn.IsBusy, cancelBtn.IsBusy, Frame.CanClose) = (!isFree, !isFree, isFree);

    private void PressRestoreAccount() => PopupManager.MessageBox(
        LocalizationManager.GetText("popup_notification_title"),
        LocalizationManager.GetText("popup_restore_msg_1_txt"),
        true,
        ButtonOption.Closing("popup_restart_btn", Restore));

    private void Restore()
    {
        if (pendingDeletionExpireAt <= 0)
        {
            TakeOver();
            return;
        }

        Kept.Send((ok, error) => Api.RemovePendingDeletedAccount(oldOwnerUserId, ok, error), _ =>
        {
            // Locks only after the server has agreed, so a refusal leaves both buttons and closing
            // usable.
            LetChoose(false);
            FloatingTextController.ShowFloatingText("popup_success_restore_an_deleted_account");
            Loop.Start(TakeOverLater());
        });
    }

    private IEnumerable<Wait> TakeOverLater()
    {
        yield return Wait.Real(ToastTime);
        TakeOver();
    }

    private void TakeOver()
    {
        // Key and role must be in place before the restart. A role that is empty or unknown falls
        // back to User.
        StoredIdentity.Replace(oldOwnerSigningKey);
        CachedRole.Value = Enum.TryParse(role, out UserRole told) ? told : UserRole.User;
        PopupManager.HideAllPopup();
        Game.Restart();
    }
}
