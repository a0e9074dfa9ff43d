using Avalonia.VisualTree;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The settings' page for the account: one panel at a time, and here stands how they lead to each other.</summary>
public partial class AccountPage : View
{
    public AccountPage()
    {
        InitializeComponent();
        goAccountSetting.linkEmail.Pressed += () => Show(goLinkEmail);
        goAccountSetting.linkUsername.Pressed += PressUsername;
        goAccountSetting.switchBtn.Click += (_, _) => Show(goSwitchAccount);

        goSwitchAccount.head.Back += Begin;
        goSwitchAccount.usernameBtn.Click += (_, _) => Show(goRestoreDorvikAccount);
        goSwitchAccount.emailBtn.Click += (_, _) => Show(goRestorePinEmail);

        goRestoreDorvikAccount.head.Back += LeaveRestore;
        goRestoreDorvikAccount.Entered += static (name, password) => AccountLinks.Restore(new() { Username = name, Password = password });
        goRestoreDorvikAccount.otherBtn.Click += (_, _) => Show(goSwitchAccount);
        goRestoreDorvikAccount.forgotBtn.Click += (_, _) => ShowForgotPassword(isOwn: false);
        goRestorePinEmail.Left += () => Show(goSwitchAccount);
        goLinkEmail.Left += ShowSettings;

        goChangePassword.Left += ShowSettings;
        goChangePassword.forgotBtn.Click += (_, _) => ShowForgotPassword(isOwn: true);
        goForgotPassword.Left += () => Show(goForgotPassword.IsOwn ? goChangePassword : goRestoreDorvikAccount);
    }

    /// <summary>A player who is banned for a while can only use the ways into another account.</summary>
    private static bool IsShutOut => Data.CurrentMillitime < Me.UserBan.BanNormal.TsExpired;

    /// <summary>The settings have been opened.</summary>
    public void Begin() => Show(Data.IsLogInAs ? goLogInAs : IsShutOut ? goRestoreDorvikAccount : goAccountSetting);

    private void ShowSettings() => Show(goAccountSetting);

    /// <summary>Each panel begins anew when it is shown.</summary>
    private void Show(View panel)
    {
        foreach (var each in panels.Children)
        {
            each.IsVisible = each == panel;
        }

        Loop.Post(TakeKeys);
    }

    /// <summary>Takes the keyboard, because the button that had it is gone, and keys must not reach the screens below.</summary>
    private void TakeKeys()
    {
        if (PopupManager.currentPopup is not NewSettingPopup settings)
        {
            return;
        }

        UpdateLayout();
        if (this.GetVisualDescendants().OfType<Field>().FirstOrDefault(static f => f is { IsEffectivelyVisible: true, IsEffectivelyEnabled: true }) is { } field)
        {
            field.Focus();
            return;
        }

        settings.Focus();
    }

    private void PressUsername()
    {
        if (Me.Username.Length > 0)
        {
            Show(goChangePassword);
            return;
        }

        PopupManager.ShowPopup(PopupType.CreateDorvikAccount);
    }

    private void ShowForgotPassword(bool isOwn)
    {
        goForgotPassword.IsOwn = isOwn;
        Show(goForgotPassword);
    }

    private void LeaveRestore()
    {
        if (IsShutOut)
        {
            PopupManager.HideCurrentPopup();
            return;
        }

        Show(goSwitchAccount);
    }
}
