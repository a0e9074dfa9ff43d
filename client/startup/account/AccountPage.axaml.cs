using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The settings' page for the account itself.</summary>
public partial class AccountPage : View
{
    public AccountPage()
    {
        InitializeComponent();
        copyBtn.Click += (_, _) => CopyId();
        informationBtn.Click += static (_, _) => PopupManager.ShowPopup(PopupType.PersonalInformation);
        logoutBtn.Click += static (_, _) => PopupManager.Ask("popup_account_logout_confirm", BanPopup.PressLogout);
    }

    private static ApplicationUser Me => GameManager.instance.dataCenter.applicationUser;

    /// <summary>The settings have been opened.</summary>
    public void Begin()
    {
        uIAvatar.Init(Me);
        displayNameTxt.Text = Me.DisplayName;
        OnTexts();
    }

    protected override void OnTexts() => userIdTxt.Text = LocalizationManager.GetText("settings_user_id_txt", ("id", Me.UserId));

    private void CopyId()
    {
        Device.Copy(this, Me.UserId);
        FloatingTextController.ShowFloatingText("general_copy_to_clipboard_txt");
    }
}
