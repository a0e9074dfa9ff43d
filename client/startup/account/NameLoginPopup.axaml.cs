using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>Lets a player in who can't get a new account here, but has one with a user name. Who is in the game finds the same in the settings.</summary>
public partial class NameLoginPopup : PopupBase
{
    private static readonly Results Refused = new()
    {
        [LoginErrorCode.UserDoesNotExists] = Results.Toast("no_existing_acc"),
        Else = static answer => LoginPopup.OnLoginSuccess(answer.ScriptData!),
    };

    public NameLoginPopup()
    {
        InitializeComponent();
        panel.Entered += static (name, password) =>
            Refused.Send((ok, error) => Api.LogIn(name, password, ok, error), static answer => LoginPopup.OnLoginSuccess(answer.ScriptData!));
    }

    public override void OnCustomShow(object?[] data)
    {
        base.OnCustomShow(data);
        TypeInto(panel.ifRestoreAccountUsername);
    }
}
