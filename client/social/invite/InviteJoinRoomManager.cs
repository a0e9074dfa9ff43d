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
        Listen(() => api.OnInviteJoinRoom += OnInviteJoinRoom, () => api.OnInviteJoinRoom -= OnInviteJoinRoom);

        // The invitation was not meant for the player who logs in next.
        Listen(() => api.OnLogOutSuccess += inviteJoinRoomController.Hide, () => api.OnLogOutSuccess -= inviteJoinRoomController.Hide);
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
