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
        tabs.SelectionChanged += static (_, _) => ClearBadge();
        friendTabController.FindPressed += () => tabs.SelectedIndex = FindTab;
    }

    /// <summary>Who asks the player to be friends.</summary>
    internal static IEnumerable<FriendItem> Requests => Data.FriendDic.Values.Where(static f => f.Status == FriendStatus.NotAccept);

    /// <summary>The player looks at the friends, and so has seen what is new there.</summary>
    internal static void ClearBadge()
    {
        if (NotificationManager.instance is { FriendCount: > 0 } badges)
        {
            badges.FriendCount = 0;
        }
    }

    /// <summary>The badge of the friends has led here; this one leads on to the requests that wait. Call it in OnEnabled.</summary>
    internal static void MarkRequests(View screen, Tab tab)
    {
        var data = Data;
        screen.ListenAndCall(() => tab.SetNotify(Requests.Count()), h => data.OnUpdateFriendDic += h, h => data.OnUpdateFriendDic -= h);
    }

    protected override void OnEnabled()
    {
        ClearBadge();
        MarkRequests(this, requestTab);
    }
}
