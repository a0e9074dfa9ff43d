using Velmora.Protocol;
using Result = Velmora.Protocol.ConnectAccountReturnCode;

namespace Velmora.Client;

/// <summary>Links the account to something that opens it everywhere, and opens another one by that. What turns out to lead elsewhere is offered.</summary>
internal static class AccountLinks
{
    private static readonly Results Connected = new()
    {
        [Result.ConnectedToOtherUser] = Offer,
        [Result.WrongPinCode] = Results.Notice("popup_pin_wrong"),
        [Result.ExpiredPinCode] = Results.Notice("popup_pin_expired"),
        [Result.IdConnectIsNull] = Results.Notice("popup_sign_in_refused"),
        Else = static answer => TellCode((Result)answer.Result),
    };

    private static readonly Results Restored = new()
    {
        [Result.ConnectedToOtherUser] = Offer,
        [Result.AlreadyConnected] = Results.Toast("popup_account_alreadyLogin"),
        Else = Results.Toast("no_existing_acc"),
    };

    /// <summary>Letters with a PIN or a password.</summary>
    public static readonly Results Letters = new()
    {
        [VerifyEmailErrorCode.EmailInvalid] = Results.Notice("popup_reg_email_incorrect"),
        [VerifyEmailErrorCode.TooManyLetters] = Results.Notice("popup_letters_too_many"),
    };

    /// <summary>Something besides this device opens the account.</summary>
    public static bool HasWayBack => Me.Username.Length > 0 || Me.UserEmail is { Value.Length: > 0, IsConfirmed: true } || Me.UserExternal.GoogleId.Length > 0 || Me.UserExternal.GoogleUserId.Length > 0;

    public static void Connect(AccountProof proof, Action? onLinked = null) => Connected.Send((ok, error) => Api.ConnectAccount(proof, ok, error), _ =>
    {
        if (proof.GoogleId.Length > 0)
        {
            Me.UserExternal.GoogleId = proof.GoogleId;
            FloatingTextController.ShowFloatingText("popup_link_googleId_success");
        }
        else if (proof.GoogleUserId.Length > 0)
        {
            Me.UserExternal.GoogleUserId = proof.GoogleUserId;
            FloatingTextController.ShowFloatingText("popup_link_google_success");
        }
        else
        {
            (Me.UserEmail.Value, Me.UserEmail.IsConfirmed) = (proof.Email, true);
            FloatingTextController.ShowFloatingText("popup_email_confirmed");
        }

        onLinked?.Invoke();
    });

    public static void Restore(AccountProof proof) =>
        Restored.Send((ok, error) => Api.RestoreAccount(proof, ok, error), Results.Toast("no_existing_acc"));

    /// <summary>Shows the name of a result for which there is no text: support can make something of it.</summary>
    public static void TellCode(Enum code) => PopupManager.MessageBox(
        LocalizationManager.GetText("popup_error_title"), $"{LocalizationManager.GetText("popup_error_occur")}\n ErroCode: {code}", true);

    /// <summary>Without its key the other account can't be opened, and this one must not be left.</summary>
    private static void Offer(CustomOperationResponse answer)
    {
        if (answer.ScriptData!.GetString(PlayerParameterCode.SigningKey) is { Length: > 0 })
        {
            PopupManager.ShowPopup(PopupType.RestoreAccount, [answer.ScriptData]);
            return;
        }

        PopupManager.TellError();
    }
}
