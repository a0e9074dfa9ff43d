/*
 * Walks a player through getting a user name and password, one page at a time: entry, form, PIN,
 * success. The checked input of the form is kept in wish, and the PIN request, its repeat and the
 * verification all send wish rather than the fields. Answers go through two tables, created and
 * verified, which lead to success or back to the faulty field. SetActiveGroup switches pages and
 * redraws the texts from wish, so wish must be set before a page is shown.
 */
using Avalonia.Controls;
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>
/// The player gets a user name and a password of his own, tied to an address that a PIN proves. Who closes it in the middle goes on there
/// the next time, but never with what another player has typed.
/// </summary>
public partial class CreateDorvikAccountPopup : PopupBase
{
    private readonly Results created;
    private readonly Results verified;

    /// <summary>The player whose texts stand here.</summary>
    private string? player;

    /// <summary>What waits for its PIN.</summary>
    private (string Username, string Password, string Email) wish;

    public CreateDorvikAccountPopup()
    {
        InitializeComponent();
        // The result code picks the reaction, on top of the letter errors shared in Letters.
        // Confirmed skips the PIN page and goes straight to success.
        created = new Results(AccountLinks.Letters)
        {
            [DorvikAccountErrorCode.WrongUserNameOrEmail] = MarkFaults,
            [DorvikAccountErrorCode.Confirmed] = _ => Succeed(),
        };
        // Builds on created, so it must be assigned after it. A name or address that is refused at
        // the PIN step therefore still leads back to the form through MarkFaults.
        verified = new Results(created)
        {
            [DorvikAccountErrorCode.PinCodeWrong] = _ => ifPinCode.Refuse(static () => LocalizationManager.GetText("popup_pin_wrong")),
            [DorvikAccountErrorCode.ExpiredPinCode] = _ => ifPinCode.Refuse(static () => LocalizationManager.GetText("popup_pin_expired")),
        };

        ifUserName.Rule = static text => AccountRules.IsUserName(text.Trim()) ? null : LocalizationManager.GetText("popup_username_invalid_format");
        ifPw.Rule = PasswordRules.New;
        ifConfirmPw.Rule = text => PasswordRules.Repeated(text, ifPw.Text);
        ifEmail.Rule = static text => AccountRules.IsEmail(text.Trim()) ? null : LocalizationManager.GetText("popup_reg_email_incorrect");
        ifPinCode.Rule = static text => AccountRules.Pin(text).Length == 6 ? null : LocalizationManager.GetText("popup_reg_pin_incorrect");

        laterBtn.Click += (_, _) => Close();
        nextBtn.Click += (_, _) => OnClickNextEntry();
        createBtn.Click += (_, _) => OnClickCreateAccount();
        verifyBtn.Click += (_, _) => OnClickVerify();
        buttonSendPinCode.Pressed += OnClickSendPinAgain;
        backBtn.Click += (_, _) => SetActiveGroup(goCreateAccount);
        successBtn.Click += (_, _) => Close();
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        // The field starts as null, so the first showing resets. Closing resets nothing, so the
        // same player comes back to the same page and texts, while another UserId empties them.
        if (player != Me.UserId)
        {
            player = Me.UserId;
            Reset();
            SetActiveGroup(goEntry);
        }
    }

    protected override void OnTexts()
    {
        bool isProven = Me.UserEmail is { Value.Length: > 0, IsConfirmed: true };
        textNoticeEmail.Text = LocalizationManager.GetText(isProven ? "email_already_confirmed_txt" : "popup_email_require_txt");
        textEmail.Text = LocalizationManager.GetText("account_verify_content", ("email", wish.Email));
        textUserName.Text = LocalizationManager.GetText("account_success_content", ("username", wish.Username));
    }

    private void Reset()
    {
        ifUserName.Text = ifPw.Text = ifConfirmPw.Text = ifEmail.Text = ifPinCode.Text = "";
        wish = ("", "", "");
        buttonSendPinCode.Wake();
    }

    private void SetActiveGroup(Control page)
    {
        foreach (var each in pages.Children)
        {
            each.IsVisible = each == page;
        }

        // The button that led here is gone, and with it the focus.
        Focus();
        OnTexts();
    }

    private void OnClickNextEntry()
    {
        // Comes first, because it would wipe the address filled in below. A confirmed address
        // locks its field; an unconfirmed one is only a proposal that can be edited.
        Reset();
        var email = Me.UserEmail;
        ifEmail.Text = email.Value;
        goVerifiedEmail.IsVisible = email is { Value.Length: > 0, IsConfirmed: true };
        ifEmail.IsEnabled = !goVerifiedEmail.IsVisible;
        SetActiveGroup(goCreateAccount);
        TypeInto(ifUserName);
    }

    private void OnClickCreateAccount()
    {
        if (!goCreateAccount.Check())
        {
            return;
        }

        wish = (ifUserName.Text!.Trim(), ifPw.Text!, ifEmail.Text!.Trim().ToLowerInvariant());
        created.Send((ok, error) => Api.CreateDorvikAccount(wish.Username, wish.Password, wish.Email, ok, error), _ =>
        {
            ifPinCode.Text = "";
            buttonSendPinCode.Rest();
            SetActiveGroup(goVerify);
            TypeInto(ifPinCode);
        });
    }

    private void OnClickVerify()
    {
        if (goVerify.Check())
        {
            verified.Send((ok, error) => Api.VerifyDorvikAccount(wish.Username, wish.Password, wish.Email, AccountRules.Pin(ifPinCode.Text!), ok, error), _ => Succeed());
        }
    }

    /// <summary>Sends name and password again too: the account gets what came with the last request.</summary>
    private void OnClickSendPinAgain()
    {
        buttonSendPinCode.Rest();
        // Sends wish, so edits made in the form since the first request don't count until it is
        // submitted again.
        created.Send((ok, error) => Api.CreateDorvikAccount(wish.Username, wish.Password, wish.Email, ok, error), Results.Toast("popup_send_pin_success"), buttonSendPinCode.Wake);
    }

    /// <summary>What is wrong is mended where it was typed.</summary>
    private void MarkFaults(CustomOperationResponse answer)
    {
        SetActiveGroup(goCreateAccount);
        var faults = answer.ScriptData!;
        // An invalid name outranks a taken one. Both fields are told each time, with null where
        // the answer names no fault: for EmailIsUsed alone, name is null and only the address gets
        // a message.
        string? name = faults.ContainsKey(DorvikAccountFault.UserNameInvalid) ? "popup_username_invalid_format"
            : faults.ContainsKey(DorvikAccountFault.UserNameIsTaken) ? "popup_reg_username_taken" : null;
        ifUserName.Refuse(name == null ? null : () => LocalizationManager.GetText(name));
        ifEmail.Refuse(faults.ContainsKey(DorvikAccountFault.EmailIsUsed) ? static () => LocalizationManager.GetText("popup_reg_email_used") : null);
    }

    /// <summary>
    /// Reached by an accepted PIN or by Confirmed from either table. Only the password is wiped
    /// from wish; the user name must stay, since OnTexts puts it into the success text.
    /// </summary>
    private void Succeed()
    {
        // The name first, because the settings redraw when the address changes.
        Me.Username = wish.Username;
        (Me.UserEmail.Value, Me.UserEmail.IsConfirmed) = (wish.Email, true);
        ifPw.Text = ifConfirmPw.Text = "";
        wish.Password = "";
        SetActiveGroup(goSuccess);
    }
}
