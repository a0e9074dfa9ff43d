using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The player deletes the account, and must type its name to do so.</summary>
public partial class DeleteAccountPopup : PopupBase
{
    private string displayName = "";
    private bool linkedAccount;

    public DeleteAccountPopup()
    {
        InitializeComponent();
        inputField.TextChanged += (_, _) => OnValueChanged(inputField.Text ?? "");
        buttonDelete.Click += static (_, _) => HandleDelete();
        cancelBtn.Click += (_, _) => Close();
    }

    /// <param name="data">Whether anything else than this device opens the account: only then it can be restored.</param>
    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        displayName = Me.DisplayName;
        linkedAccount = data is [true, ..];
        inputField.Text = "";
        OnValueChanged("");
        OnTexts();
        TypeInto(inputField);
    }

    protected override void OnTexts()
    {
        textDescription.Text = LocalizationManager.GetText(linkedAccount ? "delete_account_confirm_message" : "delete_account_deviceid");
        nameRow.Header = LocalizationManager.GetText("delete_account_name_txt", ("displayName", displayName));
    }

    /// <summary>Each capital and accent counts, but not how the keyboard has put them together.</summary>
    private void OnValueChanged(string text) => buttonDelete.IsEnabled = text.Normalize() == displayName.Normalize();

    private static void HandleDelete() => Api.DeleteAccount(
        static answer =>
        {
            if (answer.Result != 0)
            {
                PopupManager.Tell("popup_delete_fail_to_delete");
                return;
            }

            Log.Info("Delete success-->QUIT!");
            StoredIdentity.Forget();
            PopupManager.HideAllPopup();
            Game.Quit();
        },
        static _ => PopupManager.Tell("popup_delete_fail_to_delete"));
}
