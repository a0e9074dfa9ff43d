/*
 * Replaces the player's password after asking for the old one and for the new one twice. Rules on
 * the fields compare their texts, and PressOk sends nothing until the form passes. Success shows a
 * toast and raises Left, as the back button does; a wrong old password only shows a toast, so the
 * player can try again.
 */
using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Another password for the player's own user name.</summary>
public partial class ChangePasswordPanel : View
{
    private static readonly Results Changed = new() { [ChangePasswordErrorCode.PasswordWrong] = Results.Toast("popup_reg_oldPass_incorrect") };

    public ChangePasswordPanel()
    {
        InitializeComponent();
        ifOldPassword.Rule = PasswordRules.Old;
        // The general rules come first; sameness with the old password is tested only when they
        // find nothing.
        ifNewPassword.Rule = text => PasswordRules.New(text) ?? (text == ifOldPassword.Text ? LocalizationManager.GetText("popup_reg_newPass_same") : null);
        ifConfirmPassword.Rule = text => PasswordRules.Repeated(text, ifNewPassword.Text);
        head.Back += () => Left?.Invoke();
        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>The player is done here, or goes back.</summary>
    public event Action? Left;

    protected override void OnEnabled() => ifOldPassword.Text = ifNewPassword.Text = ifConfirmPassword.Text = "";

    private void PressOk()
    {
        if (!form.Check())
        {
            return;
        }

        Changed.Send((ok, error) => Api.ChangePassword(ifOldPassword.Text!, ifNewPassword.Text!, ok, error), _ =>
        {
            FloatingTextController.ShowFloatingText("popup_reg_changePass_success");
            Left?.Invoke();
        });
    }
}
