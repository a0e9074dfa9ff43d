using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Another account by its user name and password.</summary>
public partial class RestoreByNamePanel : View
{
    public RestoreByNamePanel()
    {
        InitializeComponent();
        ifRestoreAccountUsername.Rule = ifRestoreAccountPassword.Rule = static text => text.Trim().Length > 0 ? null : LocalizationManager.GetText("account_field_empty");
        okBtn.Click += (_, _) => PressOk();
    }

    /// <summary>A user name and a password were typed.</summary>
    public event Action<string, string>? Entered;

    /// <summary>It stands in a dialog of its own, without ways to other panels.</summary>
    public bool IsAlone { set => head.IsVisible = others.IsVisible = !value; }

    protected override void OnEnabled() => ifRestoreAccountUsername.Text = ifRestoreAccountPassword.Text = "";

    private void PressOk()
    {
        if (!form.Check())
        {
            return;
        }

        string username = ifRestoreAccountUsername.Text!.Trim();
        if (username.Equals(Me.Username, StringComparison.OrdinalIgnoreCase))
        {
            FloatingTextController.ShowFloatingText("popup_account_alreadyLogin");
            return;
        }

        Entered?.Invoke(username, ifRestoreAccountPassword.Text!);
    }
}
