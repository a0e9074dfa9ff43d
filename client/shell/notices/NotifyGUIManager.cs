using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A short word about what the player has just tried. A newer one takes its place.</summary>
public sealed class NotifyGUIManager : SingletonComponent<NotifyGUIManager>
{
    public const float TIMER_HIDE = 2.5f;

    public NotifyGUIManager() => Content = notifyGUIController;

    public NotifyGUIController notifyGUIController { get; } = new();

    /// <summary>For so many seconds of real time.</summary>
    public static void ShowNotify(string notifyMsg, float timerHide = TIMER_HIDE) => Instance?.notifyGUIController.Show(notifyMsg, timerHide);
}
