namespace Velmora.Client;

/// <summary>What a notification has asked for.</summary>
public partial class MainScreenPopup
{
    /// <summary>Does what the notification asks for, once there is a main screen. Unknown actions are dropped.</summary>
    public static void CheckActionInNotification()
    {
        if (instance == null || FirebaseManager.ActionInNotification is not { } action)
        {
            return;
        }

        FirebaseManager.ActionInNotification = null;
        if (action.ActionCode == ActionInNotification.OPEN_GIFT_CODE)
        {
            PopupManager.ShowPopup(PopupType.Giftcode, [action.Sub]);
        }
    }
}
