using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Hears invitations to tables on every screen.</summary>
public sealed class InviteJoinRoomManager : View
{
    private readonly InviteJoinRoomController inviteJoinRoomController = new();

    public InviteJoinRoomManager() => Content = inviteJoinRoomController;

    protected override void OnEnabled()
    {
        var api = Api;
        Listen(OnInviteJoinRoom, h => api.OnInviteJoinRoom += h, h => api.OnInviteJoinRoom -= h);

        // The invitation was not meant for the player who logs in next.
        Listen(inviteJoinRoomController.Hide, h => api.OnLogOutSuccess += h, h => api.OnLogOutSuccess -= h);
    }

    /// <summary>A banned player is shown no invitations.</summary>
    private void OnInviteJoinRoom(InviteJoinRoomEvent invitation)
    {
        var data = Data;
        if (!data.applicationUser.UserBan.BanNormal.Holds(data.CurrentMillitime))
        {
            inviteJoinRoomController.Show(invitation);
        }
    }
}
