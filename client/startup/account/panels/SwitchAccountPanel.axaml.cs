/*
 * Offers restoring another account through either sign-in service, handing the id and its signed
 * proof to AccountLinks.Restore.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The ways into another account.</summary>
public partial class SwitchAccountPanel : View
{
    public SwitchAccountPanel()
    {
        InitializeComponent();
        buttonRestoreSocialPlatform.Click += static (_, _) =>
            SignInServices.PlayGames.SignIn(static (id, proof) => AccountLinks.Restore(new() { GoogleId = id, SignIn = proof }));
        buttonRestoreGoogle.Click += static (_, _) =>
            SignInServices.Google.SignIn(static (id, proof) => AccountLinks.Restore(new() { GoogleUserId = id, SignIn = proof }));
    }

    /// <summary>
    /// Availability is read each time the panel is enabled, so a service that has changed since is
    /// shown correctly.
    /// </summary>
    protected override void OnEnabled()
    {
        buttonRestoreSocialPlatform.IsEnabled = SignInServices.PlayGames.IsAvailable;
        buttonRestoreGoogle.IsEnabled = SignInServices.Google.IsAvailable;
    }
}
