using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>A short word about what the player has just tried. A newer one takes its place.</summary>
public sealed class NotifyGUIManager
{
    public const float TIMER_HIDE = 2.5f;

    public static NotifyGUIManager? instance;

    public NotifyGUIManager(Stage stage) => stage.Front.Children.Add(notifyGUIController);

    public NotifyGUIController notifyGUIController { get; } = new();

    /// <summary>For so many seconds of real time.</summary>
    public static void ShowNotify(string notifyMsg, float timerHide = TIMER_HIDE) => instance?.notifyGUIController.Show(notifyMsg, timerHide);
}
