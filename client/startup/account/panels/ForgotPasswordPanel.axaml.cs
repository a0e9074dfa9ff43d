using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A letter with a new password, for this account or for one that the player wants to open here.</summary>
public partial class ForgotPasswordPanel : View
{
    private static readonly Results Sent = new(AccountLinks.Letters)
    {
        [ForgotPasswordErrorCode.UserDoesNotExists] = Results.Notice("account_forgot_unknown"),
    };

    public ForgotPasswordPanel()
    {
        InitializeComponent();
        ifForgotPassword_Email.Rule = static text =>
            text.Trim().Length == 0 ? LocalizationManager.GetText("popup_account_blank_email") : AccountRules.IsEmail(text.Trim()) ? null : LocalizationManager.GetText("popup_reg_email_incorrect");
        head.Back += () => Left?.Invoke();
        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>The letter is on its way, or the player goes back.</summary>
    public event Action? Left;

    /// <summary>It is about the account that is played here.</summary>
    public bool IsOwn { get; set; }

    private static UserEmail MyEmail => Me.UserEmail;

    protected override void OnEnabled()
    {
        ifForgotPassword_Email.Text = IsOwn ? MyEmail.Value : "";
        ifForgotPassword_Email.IsEnabled = !IsOwn || !MyEmail.IsConfirmed;
    }

    protected override void OnTexts() => goDesForgotPassword.Text = LocalizationManager.GetText(IsOwn ? "account_forgot_own" : "account_forgot_other");

    private void PressOk()
    {
        if (!form.Check())
        {
            return;
        }

        Sent.Send((ok, error) => Api.ForgotPassword(ifForgotPassword_Email.Text!.Trim(), ok, error), _ =>
        {
            PopupManager.Tell("popup_newPass_sent");
            Left?.Invoke();
        });
    }
}
