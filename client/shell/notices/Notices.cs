namespace Velmora.Client;

/// <summary>The banner of the system's messages.</summary>
public static class IngameNotifyManager
{
    public static void ShowNotify(string notifyMsg) { }
}

/// <summary>A short word about what the player has just tried.</summary>
public static class NotifyGUIManager
{
    public const float TIMER_HIDE = 2.5f;

    public static void ShowNotify(string notifyMsg, float timerHide = TIMER_HIDE) { }
}
