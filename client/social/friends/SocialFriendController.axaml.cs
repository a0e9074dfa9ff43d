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

    /// <summary>The player looks at the friends, and so has seen what is new there.</summary>
    internal static void ClearBadge()
    {
        if (NotificationManager.instance is { FriendCount: > 0 } badges)
        {
            badges.FriendCount = 0;
        }
    }

    protected override void OnEnabled() => ClearBadge();
}
