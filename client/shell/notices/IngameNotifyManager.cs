/*
 * Puts one scrolling banner on screen as its content and hands it messages from static callers,
 * which queue there.
 */
using Velmora.Runtime;

namespace Velmora.Client;

/// <summary>The banner for the system's messages.</summary>
public sealed class IngameNotifyManager : SingletonComponent<IngameNotifyManager>
{
    public IngameNotifyManager() => Content = ingameNotifyController;

    public IngameNotifyController ingameNotifyController { get; } = new();

    /// <summary>
    /// While there is no instance, the message is dropped, not kept for later.
    /// </summary>
    public static void ShowNotify(string notifyMsg) => Instance?.ingameNotifyController.Show(notifyMsg);
}
