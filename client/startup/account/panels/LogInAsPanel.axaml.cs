using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>For staff who look at the game as another player: there is nothing to do with that account but leave it.</summary>
public partial class LogInAsPanel : View
{
    public LogInAsPanel()
    {
        InitializeComponent();
        backBtn.Click += static (_, _) => LogInAsStrip.Return();
    }

    protected override void OnEnabled() => uIAvatar.Init(Me);

    protected override void OnTexts()
    {
        displayNameTxt.Text = Me.DisplayName;
        userIdTxt.Text = LocalizationManager.GetText("settings_user_id_txt", ("id", Me.UserId));
    }
}
