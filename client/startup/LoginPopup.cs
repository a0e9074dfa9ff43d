namespace Velmora.Client;

/// <summary>What a login and a logout do to the client.</summary>
public static partial class LoginPopup
{
    /// <summary>The player is logged out here; the server is told by whoever asked for it.</summary>
    public static void OnLogoutSuccess()
    {
        PhotonNetworkAPI.instance.OnLogoutSuccess();
        GameManager.instance.dataCenter.Logout();
    }
}
