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

        // Who comes next was not asked.
        Listen(() => api.OnLogOutSuccess += inviteJoinRoomController.Hide, () => api.OnLogOutSuccess -= inviteJoinRoomController.Hide);
    }

    /// <summary>Who is shut out is not asked.</summary>
    private void OnInviteJoinRoom(InviteJoinRoomEvent invitation)
    {
        var data = Data;
        if (!data.applicationUser.UserBan.BanNormal.Holds(data.CurrentMillitime))
        {
            inviteJoinRoomController.Show(invitation);
        }
    }
}
