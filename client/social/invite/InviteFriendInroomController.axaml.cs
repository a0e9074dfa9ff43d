using Velmora.Protocol;

namespace Velmora.Client;

/// <summary>At a private table: the friends who are there, to be asked to the free seats.</summary>
public partial class InviteFriendInroomController : CoverView
{
    public InviteFriendInroomController()
    {
        InitializeComponent();
        friends.Filter = static f => f.UserOnlineStatus.OnlineStatus != OnlineStatus.Offline;
    }

    public void Show() => IsVisible = true;
}
