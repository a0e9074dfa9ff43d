using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>At a private table: the friends who are there, to be asked to the free seats.</summary>
public partial class InviteFriendInroomController : View
{
    public InviteFriendInroomController()
    {
        InitializeComponent();
        IsVisible = false;
        friends.Filter = static f => f.UserOnlineStatus.OnlineStatus != OnlineStatus.Offline;
        panel.Closed += (_, e) =>
        {
            e.Handled = true;
            Hide();
        };
    }

    public void Show() => IsVisible = true;

    public void Hide() => IsVisible = false;
}
