using Velmora.Protocol;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The friends' part of the social screen. It opens again where it was left.</summary>
public partial class SocialFriendController : View
{
    private const int FindTab = 1;

    public SocialFriendController()
    {
        InitializeComponent();
        friendTabController.FindPressed += () => tabs.SelectedIndex = FindTab;
    }

    /// <summary>Who asks the player to be friends.</summary>
    internal static IEnumerable<FriendItem> Requests => Data.FriendDic.Values.Where(static f => f.Status == FriendStatus.NotAccept);

    /// <summary>
    /// Who looks at the friends sees what is new there, also what comes meanwhile: their badge rests, and one on this tab leads on to the
    /// requests that wait. Call it in OnEnabled.
    /// </summary>
    internal static void MarkRequests(View screen, Tab tab)
    {
        var data = Data;
        screen.ListenAndCall(Mark, h => data.OnUpdateFriendDic += h, h => data.OnUpdateFriendDic -= h);

        void Mark()
        {
            NotificationManager.instance.FriendCount = 0;
            tab.SetNotify(Requests.Count());
        }
    }

    protected override void OnEnabled() => MarkRequests(this, requestTab);
}
