using Avalonia.Controls;
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>Leads to the social screen, from screens that have no way there of their own. Marked while somebody wants to be a friend.</summary>
public sealed class ButtonChatController : View
{
    private readonly IconButton button = new() { Sign = "chat", Classes = { "round" } };

    public ButtonChatController()
    {
        Content = button;
        button.Click += (_, _) => PressSocial();
    }

    public bool IsLarge { set => button.Classes.Set("large", value); }

    public static void PressSocial()
    {
        FabricTrackingManager.CustomEvent("MainScreenPopup", ("Method", nameof(PressSocial)));
        PopupManager.ShowPopup(PopupType.Social);
    }

    protected override void OnEnabled()
    {
        var badges = NotificationManager.instance;
        ListenAndCall(OnUpdateSocialCount, h => badges.OnUpdateSocialCount += h, h => badges.OnUpdateSocialCount -= h);
    }

    private void OnUpdateSocialCount() => button.SetNotify(NotificationManager.instance.FriendCount);
}
